/*
 * Reads promises out of the text of a skill and holds them against what a cast really does. The
 * test makes one Trial for each of four sites of 43 heroes. The constructor of a Trial does the
 * whole experiment: it places the units, works out the promised numbers, casts, and watches frame
 * by frame, filling `hits`, `wounds` and `buffs`. Faults only compares these records with the text
 * and the row afterwards. As the trials share one fight, Clear must empty it before the next
 * begins.
 */
using System.Numerics;
using System.Text.RegularExpressions;
using Harbour.Client;
using Harbour.Engine;
using Harbour.Game;

namespace Harbour.Battle.Tests;

/// <summary>
/// The text of a skill is a promise: every skill of every hero is cast among eight foes and a friend, and must hurt, help and last as its
/// text says, in the numbers that the text shows for that hero.
/// </summary>
public sealed partial class PromiseTests : IDisposable
{
    /// <summary>
    /// Seconds of game time: how long the effects are watched at the end, and how long after the
    /// cast a second press comes.
    /// </summary>
    private const float Patience = 7, SecondPress = 0.9f;

    private readonly Host host = TestGame.Start(EngineRoom.ForUnits);
    private readonly Fight fight;

    public PromiseTests() => fight = new Fight(running: host);

    public void Dispose()
    {
        fight.Dispose();
        host.Dispose();
    }

    [Theory]
    [InlineData(1)]
    [InlineData(60)]
    public void Every_skill_does_what_its_text_says(int level)
    {
        var broken = new List<string>();
        foreach (var hero in Enumerable.Range(1, 42).Append(45))
        {
            for (var site = 1; site <= 4; site++)
            {
                var trial = new Trial(this, $"yx_{hero:000}", level, site);
                // Faults is lazy; AddRange runs it here, while the units of the trial still stand.
                broken.AddRange(trial.Faults().Select(fault => $"{trial.Row.skill_id} [{trial.Row.skill_type}] {fault}: {trial.Row.des}"));
                trial.Clear();
            }
        }

        // Asserted only at the end, so that one run names the broken promises of all the heroes.
        Assert.True(broken.Count == 0, $"{broken.Count} promises are broken:\n" + string.Join('\n', broken));
    }

    /// <summary>One skill, cast once: what it did to whom.</summary>
    private sealed partial class Trial
    {
        /// <summary>
        /// Seven stand within a pace of the middle and the last one 3.3 away, far behind them. The
        /// first is the target, straight ahead of the caster, who stands at -0.4.
        /// </summary>
        private static readonly (float X, float Z)[] Places =
            [(0, 0.4f), (0.45f, 0.55f), (-0.45f, 0.55f), (0.7f, 0.1f), (-0.7f, 0.1f), (0.25f, 0.9f), (-0.25f, 0.9f), (0, 3.3f)];

        private readonly PromiseTests test;
        private readonly CharacterState caster, friend;
        private readonly CharacterState[] foes;
        /// <summary>
        /// Damage as the foes' own event reports it, blow by blow; a foe who was never hit has no
        /// entry.
        /// </summary>
        private readonly Dictionary<CharacterState, List<float>> hits = [];
        /// <summary>
        /// By id of the state: the first one seen, and everybody who has carried such a state.
        /// </summary>
        private readonly Dictionary<long, (SkillBuff Buff, HashSet<CharacterState> On)> buffs = [];
        /// <summary>
        /// `wounds` counts the frames in which a foe lost health, so several blows within one frame
        /// count once; `health` is what the foe had a frame ago.
        /// </summary>
        private readonly Dictionary<CharacterState, int> wounds = [], health = [];
        private readonly float worth;
        private readonly float[] values;

        public Trial(PromiseTests test, string model, int level, int site)
        {
            this.test = test;
            caster = Stand(model, 1, level, new Vector3(0, 0, -0.4f));
            friend = Stand("yx_003", 1, level, new Vector3(0.4f, 0, -0.8f));
            foes = Array.ConvertAll(Places, place => Stand("yx_002", 0, level, new Vector3(place.X, 0, place.Z)));
            test.host.Run(0.1f);
            foreach (var foe in foes)
            {
                // So much health that foes outlast the whole trial and go on reporting their hits.
                foe.maxHp = foe.currentHp = 100_000_000;
                foe.tdHeroAddSkillDamage += (who, damage) => (hits.TryGetValue(who, out var all) ? all : hits[who] = []).Add(damage);
            }

            // Caster and friend start hurt, since a healing skill could do nothing for the unhurt.
            caster.SetCurrentHp(caster.maxHp / 2);
            friend.SetCurrentHp(friend.maxHp / 3);
            caster.Object.LookAt(caster.Object.Position + Vector3.UnitZ);
            caster.SetAttackTargetTo(foes[0]);
            Row = EffectEmission.GetSkillNodeByKey("skill" + site, caster)!;
            // Worked out before the cast, because states that the skill itself gives could change
            // the caster's values and with them the promise.
            worth = Row.GetSkillBattleValue(caster.CharData);
            values = [.. (Row.add_state ?? []).Select((_, i) => Row.GetBuffBattleValue(i, caster.CharData))];
            Cast(Row);
            Watch(SecondPress);
            if (Says("press again|second part"))
                PressAgain(site);
            if (Says("harpoon also|next three blows"))
                WatchBlows();
            Watch(Patience);
        }

        public SkillNode Row { get; }

        public IEnumerable<string> Faults()
        {
            // A text without NM promises no amount of damage, so only its states are checked.
            if (Row.des.Contains("NM", StringComparison.Ordinal))
            {
                foreach (var fault in Damage())
                    yield return fault;
            }

            for (var i = 0; i < values.Length; i++)
            {
                if (Buff(i) is { } fault)
                    yield return fault;
            }
        }

        public void Clear()
        {
            // Loops over a copy, so that the list itself may change while units are taken away.
            foreach (var unit in test.fight.Scene.agents.ToArray())
                EffectPool.Instance.Despawn(unit.Object, true);
            foreach (var list in new[] { test.fight.Scene.agents, test.fight.Scene.enemy, test.fight.Scene.friendly })
                list.Clear();
            test.host.Run(0.3f);
        }

        private IEnumerable<string> Damage()
        {
            // One per cent and a little for rounding: a worth of 200 allows 197.99 to 202.01.
            // Words such as "up to NM" lower the least to 0, and "at least NM" raises the most to
            // 600.
            var (least, most) = (Says("up to NM|fights on|fainter") ? 0 : worth * 0.99f - 0.01f, Says("at least NM|more the more") ? worth * 3 : worth * 1.01f + 0.01f);
            if (hits.Count == 0)
            {
                yield return "nobody is hit";
                yield break;
            }

            // FirstOrDefault gives 0 when no hit is out of bounds, and the pattern `> 0` then
            // reports nothing.
            if (hits.Values.SelectMany(static all => all).FirstOrDefault(hit => hit < least || hit > most) is > 0 and var wrong)
                yield return $"hits for {wrong:0.0}, not {worth:0.0}";
            if (hits.Count < Least())
                yield return $"{hits.Count} are hit, not {Least()}";
            // Asks `wounds` and not `hits`, because several blows in one frame are not yet "again
            // and again". One foe wounded in two frames is enough.
            if (Says(@"again and again|at every\b|several times|at intervals") && wounds.Values.All(static times => times < 2))
                yield return "hits only once";
            if (Row.isSingle && Row.target_ceiling == 0 && hits.Count > 1)
                yield return $"hits {hits.Count}";
        }

        private string? Buff(int i)
        {
            var id = Row.add_state![i];
            if (!buffs.TryGetValue(id, out var found))
                return $"nobody gets {(SkillBuffType)id}";
            // The text counts from one: S1 and B1 are the time and strength of the state at index
            // 0. Where they don't appear, the number isn't compared.
            if (Row.des.Contains($"S{i + 1}", StringComparison.Ordinal) && !Is(found.Buff.existTime, Row.buff_add_time![i]))
                return $"{(SkillBuffType)id} lasts {found.Buff.existTime}, not {Row.buff_add_time[i]}";
            // Where the text says "of his" or "of their", the strength is a share of something
            // else, so it isn't held against the caster's value.
            if (Row.des.Contains($"B{i + 1}", StringComparison.Ordinal) && !Says("of (his|their)") && !Is(found.Buff.baseValue, values[i]))
                return $"{(SkillBuffType)id} is {found.Buff.baseValue:0.0}, not {values[i]:0.0}";
            return Says("every ally|allies|the team|whole team|her side|everyone nearby eats|friends inside") && !found.On.Contains(friend) ? "the friend gets nothing" : null;
        }

        /// <summary>Pavo's luck makes things half as much again, now and then.</summary>
        private bool Is(float value, float promised) => Math.Abs(value - promised) <= promised * 0.01f + 0.01f
            || caster.mCurMobalId == MobaObjectID.HeroLanpang && Math.Abs(value - promised * 1.5f) <= promised * 0.01f + 0.01f;

        /// <summary>How many of them must be hit.</summary>
        private int Least() => UpTo().Match(Row.des) is { Success: true } most
            ? Array.IndexOf(["", "", "two", "three", "four", "five", "six"], most.Groups[1].Value)
            : Says("everyone around|everybody|all round|everyone there|everyone near") ? 4 : 1;

        private bool Says(string words) => Regex.IsMatch(Row.des, words);

        private void PressAgain(int site)
        {
            // Saved first, because the next line looks up the second part for this site; without
            // one, nothing more is cast.
            caster.SaveMultiSegmentSkill(site);
            if (GameLibrary.GetMultiSegmentSkillNodeByCs(caster, site) is { } second)
                Cast(second);
        }

        private void WatchBlows()
        {
            for (var end = Time.Seconds + 3; Time.Seconds < end;)
            {
                test.fight.Order(caster, "attack", foes[0]);
                // Zero seconds still run one frame, so the attack is ordered anew frame by frame
                // for three seconds.
                Watch(0);
            }
        }

        private void Cast(SkillNode row) => caster.attack!.Attack(AttackOccasion.Natural, row, null);

        private void Watch(float seconds)
        {
            var end = Time.Seconds + seconds;
            // The condition comes last, so at least one frame runs, whatever the time asked for.
            do
            {
                test.host.Frame();
                foreach (var foe in foes)
                {
                    // A foe not seen before counts as having had 0, so the first look only notes
                    // its health and is no wound.
                    if (foe.currentHp < health.GetValueOrDefault(foe))
                        wounds[foe] = wounds.GetValueOrDefault(foe) + 1;
                    health[foe] = foe.currentHp;
                }

                foreach (var unit in (CharacterState[])[caster, friend, .. foes])
                {
                    foreach (var buff in unit == null ? [] : SkillBuffManager.GetInst().GetSkillBuffListByCs(unit))
                    {
                        // The first state seen under an id supplies the time and strength that
                        // Buff compares; later ones only add to those who carry it.
                        if (!buffs.TryGetValue(buff.id, out var found))
                            buffs.Add(buff.id, found = (buff, []));
                        found.On.Add(unit!);
                    }
                }
            }
            while (Time.Seconds < end);
        }

        private CharacterState Stand(string model, uint side, int level, Vector3 place)
        {
            var unit = test.fight.Add(model, side, level);
            unit.DisableScripts(false);
            Fight.Put(unit, place);
            return unit;
        }

        /// <summary>
        /// "up to three times" counts blows and not foes, hence the exclusion. Least takes the
        /// word's place in its list as the number: two empty entries put "two" at 2 and "six" at 6.
        /// </summary>
        [GeneratedRegex("up to (two|three|four|five|six) (?!times)")]
        private static partial Regex UpTo();
    }
}
