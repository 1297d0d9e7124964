/*
 * Starts a level with auto mode off, kills each standing foe as soon as it appears and notes the
 * time of the latest kill. The boss's entrance flag must then rise within three seconds of that
 * kill.
 */
using Harbour.Client;
using Harbour.Engine;
using Harbour.Game;

namespace Harbour.Battle.Tests;

/// <summary>Whoever steers has nobody left to strike: the guest comes before the road is long, also to who only stands there.</summary>
public sealed class EmptyRoadTests
{
    private const float Longest = 3;

    [Theory]
    [InlineData(101)]
    [InlineData(117)]
    [InlineData(203)]
    [InlineData(301)]
    public void A_guest_comes_soon_after_the_last_of_the_others(int level)
    {
        using var host = TestGame.Start(EngineRoom.ForUnits);
        UiRoot.Make();
        using var trial = new LevelTrial(host, level, "yx_010 12, yx_009 12");
        trial.Scene.RunTime();
        CharacterManager.GetOrCreate().SwitchAutoMode(false);
        var last = Time.Seconds;
        Assert.True(host.RunUntil(() =>
        {
            // The array is a copy, so a death may take a foe out of the list while the loop runs.
            foreach (var foe in trial.Scene.enemy.Where(static foe => foe.IsStanding()).ToArray())
            {
                // Set anew at each kill, so the gap is measured from the last foe and not from the
                // start of the level.
                last = Time.Seconds;
                foe.HandleDieLogic(null, false);
            }

            return GameLibrary.isBossChuChang;
        }, 60));
        Assert.InRange(Time.Seconds - last, 0, Longest);
    }
}
