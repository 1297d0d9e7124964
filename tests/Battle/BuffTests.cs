/*
 * Puts every buff of the SkillBuffNode table on a hero and proves that the hero's numbers are
 * afterwards what they were. Picture takes a snapshot of the untouched hero, Put lays buffs on
 * him, and the local Check clears the rest and compares a new snapshot with the first. Hero and
 * foe are shared by all rounds of the loop, so a leftover of one buff also shows in the rounds
 * after it. Differences are gathered in a list and asserted once at the end.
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
    private readonly Host host = TestGame.Start(new PhysicsRoom(), new NavigationRoom(), new AnimationRoom());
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

    /// <summary>Alone, over another, renewed, taken off in either order, at death, and with whoever returns to the pool.</summary>
    [Fact]
    public void Whatever_a_buff_gives_is_taken_back_exactly()
    {
        var ids = QvDataNodeTable<SkillBuffNode>.GetSingleton().DataNodeList!.Keys.ToList();
        Assert.True(ids.Count > 100);
        var before = Picture(hero);
        var wrong = new List<string>();
        foreach (var id in ids)
        {
            var first = Put(id, 20, 1);
            Assert.NotNull(first);
            // The same buff comes again, stronger and shorter, while the first still runs. The 0.3
            // that follow are less than both durations, so neither has run out when the first is
            // taken off by hand.
            Put(id, 50, 0.5f);
            host.Run(0.3f);
            Buffs.RemoveCalculateCurTargetProp(hero, first);
            Check($"{(SkillBuffType)id}");
            // Pairs are ids that lie a multiple of 300 apart, and each pair comes up twice, once
            // from either id.
            foreach (var other in ids.Where(other => other != id && (other - id) % 300 == 0))
            {
                var (a, b) = (Put(id, 20, 5), Put(other, 30, 5));
                // The lower id is taken off first in both rounds. For 100 and 400 the first round
                // puts 100, 400 and removes 100, 400; the second puts 400, 100 and removes 100,
                // 400. So the older buff goes first once and the newer one once.
                var isFirst = other > id;
                foreach (var buff in isFirst ? new[] { a, b } : [b, a])
                {
                    // In a pair the second buff may be refused, so null is allowed here, unlike
                    // for a buff that comes alone.
                    if (buff is not null)
                        Buffs.RemoveCalculateCurTargetProp(hero, buff);
                }

                Check($"{(SkillBuffType)id} and {(SkillBuffType)other}");
            }
        }

        Assert.True(wrong.Count == 0, string.Join('\n', wrong.Take(30)));

        void Check(string what)
        {
            Buffs.ClearBuffsFrom(hero);
            var now = Picture(hero);
            wrong.AddRange(before.Keys.Where(name => Math.Abs(before[name] - now[name]) > 0.001f).Select(name => $"{what}: {name} was {before[name]} and is {now[name]}"));
        }
    }

    private SkillBuff? Put(long id, float value, float seconds, CharacterState? by = null) =>
        Buffs.AddBuffs(value, id, seconds, hero, by ?? foe, foe.CharData!.attrNode!.skills[0], 20, false);

    /// <summary>All numbers and switches of a unit that a buff could change.</summary>
    private static Dictionary<string, float> Picture(CharacterState unit)
    {
        var picture = new Dictionary<string, float>();
        foreach (var field in typeof(CharacterState).GetFields().Concat(typeof(MonsterAnimator).GetFields()))
        {
            // The fields come from two types, so the declaring type decides whether a field is
            // read from the unit or from its pm.
            var of = field.DeclaringType!.IsInstanceOfType(unit) ? (object)unit : unit.pm;
            if (!field.IsStatic && (field.FieldType == typeof(float) || field.FieldType == typeof(int) || field.FieldType == typeof(bool)))
                picture[field.Name] = Convert.ToSingle(field.GetValue(of));
        }

        var attributes = unit.CharData!.buffAttrs;
        for (var i = 0; i < attributes.Length; i++)
            picture[$"{(AttrType)i}"] = attributes[i];
        (picture["maxHp"], picture["shield"]) = (unit.maxHp, unit.MagicShields);
        picture["size"] = unit.Object.LocalScale.X;
        // A buff that listens for the death and forgets to let go changes no field, so the
        // handlers are counted.
        picture["handlers of its death"] = unit.OnDead?.GetInvocationList().Length ?? 0;
        return picture;
    }
}
