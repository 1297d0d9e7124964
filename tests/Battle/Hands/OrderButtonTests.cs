/*
 * Starts six levels with the same two companions, lets half a second pass so that the controls are
 * up, and reads which order buttons are active in the tree. The table holds the rule: neither
 * button up to 115, the fire button alone at 117, and both from 119 on.
 */
using Harbour.Client;
using Harbour.Engine;
using Harbour.Game;

namespace Harbour.Battle.Tests;

/// <summary>The buttons for orders to companions come with the levels that explain them.</summary>
public sealed class OrderButtonTests : IDisposable
{
    private readonly Host host = TestGame.Start([new InputDevice(), new TouchRouter(), .. EngineRoom.ForUnits]);

    public void Dispose() => host.Dispose();

    [Theory]
    [InlineData(105, false, false)]
    [InlineData(113, false, false)]
    [InlineData(115, false, false)]
    [InlineData(117, true, false)]
    [InlineData(119, true, true)]
    [InlineData(201, true, true)]
    public void An_order_has_its_button_from_its_lesson_on(int number, bool focus, bool gather)
    {
        using var level = new LevelTrial(host, number, "yx_015 8, yx_010 8");
        host.Run(0.5f);
        var controls = FightTouch._instance!;
        Assert.Equal((focus, gather), (controls.setFireBtn!.Object.ActiveInTree, controls.clumpBtn!.Object.ActiveInTree));
    }
}
