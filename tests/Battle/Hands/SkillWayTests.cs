/*
 * Casts four skills for several heroes at a foe placed in four directions around them, and
 * measures how far the drawn body is turned away from that foe. Directions are counted from the
 * camera's, so a skill that follows the view instead of its target fails in some of them.
 */
using Harbour.Client;
using Harbour.Engine;
using Harbour.Game;

namespace Harbour.Battle.Tests;

/// <summary>Body, weapon and light of a skill go one way: at whom it strikes, wherever one looks from.</summary>
public sealed class SkillWayTests : IDisposable
{
    /// <summary>Whoever has run into the hero is drawn beside them: no way leads there.</summary>
    private const float InEachOther = 0.2f;

    /// <summary>
    /// Up to 45 degrees aside are allowed, looked at 0.15 seconds after the skill has begun, when
    /// the body has had time to turn.
    /// </summary>
    private const float MostAside = 45, SeenAfter = 0.15f;

    private readonly InputDevice hands = new();
    private readonly Host host;

    public SkillWayTests()
    {
        host = TestGame.Start([hands, new TouchRouter(), .. EngineRoom.ForUnits]);
        UiRoot.Make();
    }

    public void Dispose() => host.Dispose();

    [Theory]
    [InlineData("yx_007")]
    [InlineData("yx_009")]
    [InlineData("yx_010")]
    [InlineData("yx_011")]
    [InlineData("yx_013")]
    [InlineData("yx_014")]
    [InlineData("yx_015")]
    public void Nobody_turns_their_back_on_whom_their_skill_is_for(string name)
    {
        using var level = new LevelTrial(host, 101, name + " 60");
        level.Scene.RunTime();
        // The hero may do only what the keys say.
        CharacterManager.GetOrCreate().SwitchAutoMode(false);
        Assert.True(host.RunUntil(() => level.Scene.enemy.Count >= 4, 20));
        var hero = CharacterManager.playerCS!;
        var (body, home) = (hero.GetComponent<ModelRenderer>()!, hero.Object.Position);
        hero.maxHp = hero.currentHp = 10_000_000;
        var wrong = new List<string>();
        foreach (var (skill, key) in (ReadOnlySpan<(int, Key)>)[(1, Key.D1), (2, Key.D2), (3, Key.D3), (4, Key.D4)])
        {
            for (var way = 0; way < 360; way += 90)
            {
                Fight.Put(hero, home);
                var at = home + Maths.Towards(Maths.Bearing(ThirdCamera.Into) + way, 1.5f);
                foreach (var (n, one) in level.Scene.enemy.Index())
                {
                    one.maxHp = one.currentHp = 10_000_000;
                    // The first foe stands 1.5 away and the others 12, fanned out by 40 degrees,
                    // so that the near one is the natural target.
                    Fight.Put(one, n == 0 ? at : home + Maths.Towards(n * 40, 12));
                }

                host.Tap(hands, key);
                if (!host.RunUntil(() => hero.mCurSkillStatus == SkillStatus.skill1 + skill - 1, 2))
                    continue; // for friends, say
                host.Run(SeenAfter);
                // Who leaps from foe to foe turns in the air.
                if (!body.IsHopping && hero.attackTarget is { } foe && !BattleUtil.ReachPos(foe.Object.Position, hero.Object.Position, InEachOther) && BattleUtil.Flat(foe.GetComponent<ModelRenderer>()!.Foot - body.Foot) is var there && there.Length() > 0.8f)
                {
                    // The body's own turn is added to the hero's heading. The remainder brings the
                    // difference between -180 and 180: 350 degrees become -10, a small miss and
                    // not a huge one.
                    var off = MathF.IEEERemainder(Maths.Bearing(there) - Maths.Bearing(hero.Object.Forward) - body.Turned, 360);
                    if (MathF.Abs(off) > MostAside)
                        wrong.Add($"skill {skill} towards {way}: {off:0} degrees past them, turned {body.Turned:0}");
                }

                // Readies the skills again, as each is cast once for every direction.
                FightTouch.OfferAgain();
                host.Run(0.5f);
                // The next cast is recognised by its status, so the last one must have left it
                // first.
                host.RunUntil(() => hero.mCurSkillStatus is < SkillStatus.skill1 or > SkillStatus.skill4, 6); // a beam shines on
            }
        }

        Assert.True(wrong.Count == 0, string.Join("\n", wrong));
    }
}
