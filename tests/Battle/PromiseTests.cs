/*
 * Casts skills in a staged fight and compares what happens with the skill's text and row. Report
 * goes through the heroes, two levels and four skills; Check sets up the units, casts, and records
 * hits and buffs; Faults turns the differences into lines, which Report writes to a file. The
 * casts share one host and one fight, so Check has to clear the field before the next one begins.
 */
using System.Globalization;
using System.Numerics;
using System.Text.RegularExpressions;
using Harbour.Client;
using Harbour.Engine;
using Harbour.Game;

namespace Harbour.Battle.Tests;

/// <summary>Each skill of each hero does what its text says, in the numbers that its text shows.</summary>
public sealed partial class PromiseTests : IDisposable
{
    /// <summary>
    /// Seconds for which a skill is watched after it has been cast; a hit or buff that comes later
    /// is missed.
    /// </summary>
    private const float Patience = 7;

    private readonly Host host = TestGame.Start(new PhysicsRoom(), new NavigationRoom(), new AnimationRoom());
    private readonly Fight fight;

    public PromiseTests() => fight = new Fight(running: host);

    public void Dispose()
    {
        fight.Dispose();
        host.Dispose();
    }

    [Fact]
    public void Report()
    {
        var lines = new List<string>();
        foreach (var hero in Heroes())
        {
            foreach (var level in new[] { 1, 60 })
            {
                for (var site = 1; site <= 4; site++)
                    lines.AddRange(Check(hero, level, site).Select(fault => $"{hero} level {level} skill {site}: {fault}"));
            }
        }

        File.WriteAllLines("/tmp/promises.txt", lines);
        Assert.Empty(lines);
    }

    /// <summary>
    /// Gives 43 names, yx_001 to yx_045 without 43 and 44.
    /// </summary>
    private static IEnumerable<string> Heroes() => Enumerable.Range(1, 45).Where(static n => n is not (43 or 44)).Select(static n => $"yx_{n:000}");

    private List<string> Check(string model, int level, int site)
    {
        // The caster stands just behind the origin and will face along Z. Seven foes are spread
        // before and beside them, the nearest straight ahead 0.8 away, and a friend stands behind
        // to the side, so that narrow, wide and friendly skills all find somebody.
        var caster = Stand(model, 1, level, new Vector3(0, 0, -0.4f));
        var row = EffectEmission.GetSkillNodeByKey("skill" + site, caster)!;
        var foes = new[] { (0f, 0.4f), (0.45f, 0.55f), (-0.45f, 0.55f), (0.7f, 0.1f), (-0.7f, 0.1f), (0.25f, 0.9f), (-0.25f, 0.9f) }
            .Select(at => Stand("yx_002", 0, 60, new Vector3(at.Item1, 0, at.Item2))).ToList();
        var friend = Stand("yx_003", 1, 60, new Vector3(0.4f, 0, -0.8f));
        host.Run(0.1f);
        var hits = new Dictionary<CharacterState, List<float>>();
        foreach (var foe in foes)
        {
            // So much health keeps the foes alive through the whole skill. Each hit is noted under
            // the unit it struck, in a list made at its first hit.
            foe.maxHp = foe.currentHp = 100_000_000;
            foe.tdHeroAddSkillDamage += (who, worth) => (hits.TryGetValue(who, out var all) ? all : hits[who] = []).Add(worth);
        }

        // Caster and friend are at half health, so that healing has something to fill.
        caster.SetCurrentHp(caster.maxHp / 2);
        friend.SetCurrentHp(friend.maxHp / 2);
        caster.Object.LookAt(caster.Object.Position + Vector3.UnitZ);
        caster.SetAttackTargetTo(foes[0]);
        var debug = $"can {caster.pm!.CanSkillState()} status {caster.mCurSkillStatus} sw {caster.pm.canSkillSwitch} ctl {caster.pm.canControlSwitch} state {caster.pm.GetCurrentState()} ani {caster.pm.ani!.Enabled} {caster.pm.ani.Current().State?.Name}";
        caster.attack!.Attack(AttackOccasion.Natural, row, null);
        host.Run(0.1f);
        debug += $" -> {caster.mCurSkillStatus} {caster.pm.ani.Current().State?.Name} {caster.pm.ani.IsInTransition()} sys {caster.animatorSystem != null}";
        // The expected numbers come from the skill's row and the caster's own data, one for the
        // damage and one for each state the skill adds. A row without states gives an empty array.
        var worth = row.GetSkillBattleValue(caster.CharData);
        var values = (row.add_state ?? []).Select((_, i) => row.GetBuffBattleValue(i, caster.CharData)).ToArray();
        var buffs = new Dictionary<(CharacterState, long), SkillBuff>();
        var units = new List<CharacterState>([caster, friend, .. foes]);
        for (var end = Time.Seconds + Patience; Time.Seconds < end;)
        {
            // Looks after every frame, because a short buff may be gone again before the time is
            // up. Only the first buff of a kind is kept for each unit.
            host.Frame();
            foreach (var unit in units.Where(unit => unit != null))
            {
                foreach (var buff in SkillBuffManager.GetInst().GetSkillBuffListByCs(unit))
                    buffs.TryAdd((unit, buff.id), buff);
            }
        }

        var faults = Faults(row, caster, friend, worth, values, hits, buffs);
        faults.Add("DEBUG " + debug);
        // Loops over a copy, as units may leave the list while they are despawned. Then the lists
        // are emptied, so that nobody from this cast is struck in the next.
        foreach (var unit in fight.Scene.agents.ToArray())
            EffectPool.Instance.Despawn(unit.Object, true);
        fight.Scene.agents.Clear();
        fight.Scene.enemy.Clear();
        fight.Scene.friendly.Clear();
        host.Run(0.3f);
        return faults;
    }

    private static List<string> Faults(SkillNode row, CharacterState caster, CharacterState friend, float worth, float[] values,
        Dictionary<CharacterState, List<float>> hits, Dictionary<(CharacterState, long), SkillBuff> buffs)
    {
        var faults = new List<string>();
        var text = row.des;
        // The text promises damage where it contains NM. In the same way S1 stands for how long
        // the first added state lasts and B1 for its strength, S2 and B2 for the second.
        if (text.Contains("NM", StringComparison.Ordinal))
        {
            if (hits.Count == 0)
                faults.Add($"[{row.skill_type}] nobody is hit: {text}");
            // A hit may be off by one percent and 0.01: for 200 expected, 202 passes and 203 is
            // reported. At most two different wrong values are listed per skill.
            foreach (var wrong in hits.Values.SelectMany(static all => all).Where(hit => Math.Abs(hit - worth) > worth * 0.01f + 0.01f).Distinct().Take(2))
                faults.Add($"[{row.skill_type}] hits for {wrong:0.0}, not {worth:0.0}: {text}");
            faults.Add($"INFO [{row.skill_type}] {hits.Count} struck, {string.Join(',', hits.Values.Select(static all => all.Count))} times: {text}");
        }
        else if (hits.Values.Any(static all => all.Any(static hit => hit > 0)))
        {
            faults.Add($"hits without saying so: {text}");
        }

        for (var i = 0; i < values.Length; i++)
        {
            // The states, their times and the expected values are matched by position, so the
            // three must keep the same order.
            var id = row.add_state![i];
            var who = buffs.Where(pair => pair.Key.Item2 == id).Select(pair => pair.Key.Item1).ToArray();
            if (who.Length == 0)
            {
                faults.Add($"[{row.skill_type}] nobody gets {(SkillBuffType)id}: {text}");
                // Without anybody who got the state there is no buff to compare, and who[0] below
                // would fail.
                continue;
            }

            // Time and strength are compared for one receiver only, the first one found.
            var buff = buffs[(who[0], id)];
            if (text.Contains("S" + (i + 1), StringComparison.Ordinal) && Math.Abs(buff.existTime - row.buff_add_time![i]) > 0.01f)
                faults.Add($"{(SkillBuffType)id} lasts {buff.existTime}, not {row.buff_add_time[i]}: {text}");
            if (text.Contains("B" + (i + 1), StringComparison.Ordinal) && Math.Abs(buff.baseValue - values[i]) > values[i] * 0.01f + 0.01f)
                faults.Add($"{(SkillBuffType)id} is {buff.baseValue:0.0}, not {values[i]:0.0}: {text}");
            faults.Add($"INFO {(SkillBuffType)id} for {string.Join(' ', who.Select(unit => unit == caster ? "self" : unit == friend ? "friend" : "foe").Distinct())}: {text}");
        }

        return faults;
    }

    private CharacterState Stand(string model, uint side, int level, Vector3 place)
    {
        var unit = fight.Add(model, side, level);
        unit.DisableScripts(false);
        Fight.Put(unit, place);
        return unit;
    }
}
