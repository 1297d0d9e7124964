/*
 * Moves a cart's health up and down over 22 seconds and notes, for each second, whether the mark
 * above it grew.
 */
using System.Numerics;
using Harbour.Engine;
using Harbour.Game;

namespace Harbour.Battle.Tests;

/// <summary>What hangs over somebody who has to be kept safe.</summary>
public sealed class MarkTests
{
    [Fact]
    public void The_mark_over_a_cart_beats_for_two_seconds_after_it_was_hurt()
    {
        using var host = TestGame.Start(new PhysicsRoom());
        UiRoot.Make();
        SceneUIManager.Create();
        new SceneObject("Eye") { Position = new Vector3(0, 0, -5) }.AddComponent<Camera>();
        var cart = new SceneObject("Cart").AddComponent<CharacterState>();
        cart.currentHp = 100;
        HUDAndHPBarManager.instance!.AddPrompt(new SceneObject("UIPrompt", cart.Object));
        var mark = SceneUIManager.instance!.Object.GetComponentsBelow<UIFollowTarget>(withInactive: true)[0].Object;

        var beats = new bool[22];
        for (var second = 0; second < beats.Length; second++)
        {
            // The falls at seconds 3 and 13 set off the mark, with beats expected in seconds 5 and
            // 6 and again in 15 and 16; the rise at 8 brings none.
            cart.currentHp = second switch { < 3 => 100, < 8 => 50, < 13 => 90, _ => 70 }; // hurt, mended, hurt again
            for (var frame = 0; frame < 30; frame++)
            {
                host.Frame();
                // One frame above 1.05 within the second is enough to count it.
                beats[second] |= mark.LocalScale.X > 1.05f;
            }
        }

        Assert.Equal("0000011000000001100000", string.Concat(beats.Select(static beat => beat ? '1' : '0')));
    }
}
