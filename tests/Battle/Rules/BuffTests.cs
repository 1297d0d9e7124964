/*
 * Puts buffs from the table on one hero through Put and compares snapshots of him to prove that
 * they leave nothing behind. Picture turns his numbers, switches and attributes into a dictionary,
 * and Changes lists what differs between an earlier picture and now. Around this pair the tests
 * vary how a buff ends: taken off by hand, used up, run out after renewal, or lost with its unit.
 * The snapshot has to be taken before the first buff goes on.
 */
using Harbour.Client;
using Harbour.Engine;
using Harbour.Game;
using Oremond;
using static Harbour.Game.SkillBuffType;

namespace Harbour.Battle.Tests;

/// <summary>What a buff does to its unit, and that nothing of it stays.</summary>
public sealed class BuffTests : IDisposable
{
    private readonly Host host = TestGame.Start(EngineRoom.ForUnits);
    private readonly Fight fight;
    private readonly CharacterState hero, foe;

    public BuffTests()
    {
        fight = new Fight(running: host);
        (hero, foe) = (fight.Add("yx_010", side: 1, level: 20), fight.Add("gw_001", side: 0, level: 20));
        host.Run(0.2f);
    }

    private static SkillBuffManager Buffs => SkillBuffManager.GetInst();

    public void Dispose()
    {
        fight.Dispose();
        host.Dispose();
    }

    /// <summary>Alone, and beside every other that was there before or came after; whichever goes first.</summary>
    [Fact]
    public void Whatever_a_buff_gives_is_taken_back_exactly()
    {
        var before = Picture(hero);
        var wrong = new List<string>();
        foreach (var id in Ids)
        {
            // The hero wears nothing at this point, so Put returns a new buff and not the null
            // that a renewal gives.
            Buffs.RemoveCalculateCurTargetProp(hero, Put(id, 20)!);
            Check($"{id}");
            foreach (var other in Ids.Where(other => other != id))
            {
                // The strengths differ, so a buff that takes back the other one's amount shows up
                // as a change.
                var (first, second) = (Put(id, 20), Put(other, 30));
                // The smaller id goes first in both passes over a pair. For ids 1 and 2 the pass
                // (1, 2) removes the one put on first, and the pass (2, 1) removes the one put on
                // last, so both orders are covered.
                foreach (var buff in id < other ? new[] { first, second } : [second, first])
                {
                    if (buff is not null)
                        Buffs.RemoveCalculateCurTargetProp(hero, buff);
                }

                Check($"{id} and {other}");
            }
        }

        Assert.True(wrong.Count == 0, $"{wrong.Count} leave something:\n" + string.Join('\n', wrong.Take(30)));

        void Check(string what)
        {
            // What is left is noted first; only then are states cleared and health refilled, so
            // the next pair isn't blamed for them.
            if (Buffs.GetSkillBuffListByCs(hero).Count > 0)
                wrong.Add($"{what}: still there");
            wrong.AddRange(Changes(before, hero).Select(change => $"{what}: {change}"));
            Buffs.ClearBuffsFrom(hero);
            hero.currentHp = hero.maxHp;
        }
    }

    /// <summary>A moment's cure doesn't hide the shield that comes with it.</summary>
    [Fact]
    public void At_one_place_the_most_important_state_is_seen_and_the_next_comes_back()
    {
        const long cure = 401001000, shield = 401002500;
        foreach (var order in new[] { new[] { cure, shield }, [shield, cure] })
        {
            var given = order.ToDictionary(id => id, id => Put(id, 20)!);
            // Both buffs stay in force, but only the shield's object is shown, whichever came
            // first. Once the shield goes, the cure's object must be active again.
            Assert.Equal((true, false), (given[shield].buffGo!.Active, given[cure].buffGo!.Active));
            Buffs.RemoveCalculateCurTargetProp(hero, given[shield]);
            Assert.True(given[cure].buffGo!.Active);
            Buffs.ClearBuffsFrom(hero);
        }
    }

    /// <summary>Also the same one again, and one whose place another has taken.</summary>
    [Fact]
    public void A_shield_ends_when_it_is_used_up_and_makes_room_for_the_next()
    {
        const long shield = 401002500, other = 401005800;
        foreach (var (id, strength) in new[] { (shield, 20), (shield, 30), (other, 10), (shield, 20), (other, 20), (shield, 20) })
        {
            var worn = Put(id, strength)!;
            // A new shield replaces what was left of the last one: after the other shield of 10
            // has taken 9, the next of 20 must give 20, not 21.
            Assert.Equal(strength, hero.MagicShields);
            // One point is left on purpose, so the shield still has to be there. The blow of 19
            // below then uses it up; the other kind skips that blow and is left with its last
            // point for its successor to replace.
            hero.Hp(strength - 1, HUDType.DamagePlayer, false, foe, false);
            Assert.NotNull(worn.buffGo);
            if (id == other)
                continue;
            hero.Hp(19, HUDType.DamagePlayer, false, foe, false);
            Assert.Equal((null, 0f), (worn.buffGo, hero.MagicShields));
            Assert.Empty(Buffs.GetSkillBuffListByCs(hero));
        }
    }

    [Fact]
    public void Renewed_buffs_end_with_their_new_time_and_leave_nothing()
    {
        var before = Picture(hero);
        foreach (var id in Ids)
            Put(id, 20, 0.5f);
        host.Run(0.3f);
        // Only buffs still worn after 0.3 seconds are renewed, since some ids may not have stayed
        // beside the others.
        var worn = Buffs.GetSkillBuffListByCs(hero).ConvertAll(static buff => buff.id);
        // Guards against an empty list, with which the checks below would pass without testing
        // anything.
        Assert.True(worn.Count > 80);
        // Null means that the worn buff was renewed and no second one added. Renewed at 0.3 for 1
        // second, they outlive their first end at 0.5, are all there at 1.2 and gone at 1.7. The
        // value of 99 must leave no trace either.
        Assert.All(worn, id => Assert.Null(Put(id, 99, 1)));
        host.Run(0.9f);
        Assert.Equal(worn.Count, Buffs.GetSkillBuffListByCs(hero).Count);
        host.Run(0.5f);
        Assert.Empty(Buffs.GetSkillBuffListByCs(hero));
        Assert.Empty(Changes(before, hero));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Nothing_stays_with_who_falls_or_leaves(bool falls)
    {
        // Sixty seconds is far longer than the test runs, so only the fall or the leaving can end
        // them.
        foreach (var id in Ids)
            Put(id, 20, 60);
        // Both are kept from before the end, as the record and the body are examined after the
        // unit is gone.
        var (record, body) = (hero.CharData!, hero.Object);
        host.Run(0.1f);
        if (falls)
            hero.HandleDieLogic(foe, true);
        else
            EffectPool.Instance.Despawn(body, true);
        host.Run(0.3f);
        Assert.All(record.buffAttrs, static value => Assert.Equal(0, value, 0.001f));
        Assert.DoesNotContain(hero, Buffs.CharBuffs.Keys);
        host.Run(1);
        // Inactive renderers are included because a body that was put away may be switched off. It
        // must be neither stone nor see-through when it is used again.
        Assert.All(body.GetComponentsBelow<ModelRenderer>(withInactive: true), static skin => Assert.Equal((0, 1), (skin.Stone, skin.Tint.A)));
    }

    private static List<long> Ids => [.. QvDataNodeTable<SkillBuffNode>.GetSingleton().DataNodeList!.Keys];

    /// <summary>
    /// Returns null when the id is already worn and is merely renewed. The foe is the giver, with
    /// his first skill as the source.
    /// </summary>
    private SkillBuff? Put(long id, float value, float seconds = 5) =>
        Buffs.AddBuffs(value, id, seconds, hero, foe, foe.CharData!.attrNode!.skills[0], 20, false);

    private static IEnumerable<string> Changes(Dictionary<string, float> before, CharacterState unit)
    {
        // The picture is taken at the call, though the comparison runs only when the result is
        // read.
        var now = Picture(unit);
        return before.Keys.Where(name => Math.Abs(before[name] - now[name]) > 0.001f).Select(name => $"{name} was {before[name]} and is {now[name]}");
    }

    /// <summary>All numbers and switches of a unit that a buff could change.</summary>
    private static Dictionary<string, float> Picture(CharacterState unit)
    {
        var picture = new Dictionary<string, float>();
        foreach (var field in typeof(CharacterState).GetFields().Concat(typeof(MonsterAnimator).GetFields()))
        {
            // Fields of the animator are read from the unit's pm, the others from the unit itself.
            var of = field.DeclaringType!.IsInstanceOfType(unit) ? (object)unit : unit.pm;
            // Switches become 0 or 1, so one comparison of numbers covers all three types.
            if (!field.IsStatic && (field.FieldType == typeof(float) || field.FieldType == typeof(int) || field.FieldType == typeof(bool)))
                picture[field.Name] = Convert.ToSingle(field.GetValue(of));
        }

        var attributes = unit.CharData!.buffAttrs;
        for (var i = 0; i < attributes.Length; i++)
            picture[$"{(AttrType)i}"] = attributes[i];
        (picture["maxHp"], picture["shield"]) = (unit.maxHp, unit.MagicShields);
        picture["size"] = unit.Object.LocalScale.X;
        // Counting the handlers reveals a buff that subscribed to the death and never let go; no
        // handlers at all count as 0.
        picture["handlers of its death"] = unit.OnDead?.GetInvocationList().Length ?? 0;
        return picture;
    }
}
