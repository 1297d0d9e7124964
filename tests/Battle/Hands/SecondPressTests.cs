/*
 * Checks that pressing a skill's key again leads on to its second part. The hero is taken from one
 * spawn point to the next until a foe appears, set behind it, and made to cast; then the same key
 * is tapped repeatedly while the id of the current skill is noted in each frame.
 */
using Harbour.Client;
using Harbour.Engine;
using Harbour.Game;

namespace Harbour.Battle.Tests;

/// <summary>Skills with a second part: the player's own key gives both.</summary>
public sealed class SecondPressTests : IDisposable
{
    private readonly InputDevice hands = new();
    private readonly Host host;

    public SecondPressTests() => host = TestGame.Start([hands, new TouchRouter(), .. EngineRoom.ForUnits]);

    public void Dispose() => host.Dispose();

    [Theory]
    [InlineData("yx_023", Key.D4, 3010023071)]
    [InlineData("yx_025", Key.D1, 3010025041)]
    [InlineData("yx_032", Key.D2, 3010032051)]
    [InlineData("yx_033", Key.D1, 3010033041)]
    [InlineData("yx_035", Key.D1, 3010035041)]
    [InlineData("yx_038", Key.D3, 3010038061)]
    [InlineData("yx_039", Key.D3, 3010039061)]
    public void The_same_key_goes_on_with_the_skill(string model, Key key, long second)
    {
        const float patience = 60, secondPress = 1.2f;
        using var level = new LevelTrial(host, 101, model + " 40");
        host.Run(0.5f);
        var hero = CharacterManager.playerCS!;
        // Foes appear only when the hero comes near, so each spawn point gets up to 6 seconds.
        foreach (var spawn in level.Scene.spwanList)
        {
            if (level.Scene.enemy.Count > 0)
                break;
            Fight.Put(hero, spawn.Object.Position);
            host.RunUntil(() => level.Scene.enemy.Count > 0, patience / 10);
        }

        var foe = level.Scene.enemy[0];
        foe.maxHp = foe.currentHp = 1_000_000;
        Fight.Put(hero, foe.Object.Position - foe.Object.Forward * 0.6f);
        host.Run(0.3f);
        host.Tap(hands, key);
        host.Run(secondPress);
        var cast = new List<long>();
        // Up to six taps of 15 frames each, since the moment at which the second part is accepted
        // differs. A frame without a skill is noted as 0.
        for (var tries = 0; tries < 6 && !cast.Contains(second); tries++)
        {
            host.Tap(hands, key);
            for (var i = 0; i < 15; i++)
            {
                host.Frame();
                cast.Add(hero.mCurSkillNode?.skill_id ?? 0);
            }
        }

        Assert.True(cast.Contains(second), string.Join(' ', cast.Distinct()));
    }
}
