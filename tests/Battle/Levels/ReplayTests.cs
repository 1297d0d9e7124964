/*
 * Records an arena fight between two teams, plays the record on a second host with another seed,
 * and compares the two. Begin prepares a host, TeamOf builds the teams, and Watch runs either
 * fight to its end and notes deaths, blows, casts and damage in a Fought. The recorder has to be
 * set up before the scene changes, and its text is read only after the fight is over. A second
 * test feeds broken records and expects that nothing starts.
 */
using Harbour.Engine;
using Harbour.Game;
using Xunit.Abstractions;

namespace Harbour.Battle.Tests;

/// <summary>A fight of the stage that is watched again is the fight that was.</summary>
public sealed class ReplayTests(ITestOutputHelper output)
{
    private const int Level = 30, SeaWall = 2;

    /// <summary>
    /// Each array holds six hero numbers in seat order. The last row sets the second team of the
    /// first row against the first team of the third.
    /// </summary>
    [Theory]
    [InlineData(1, new[] { 13, 22, 15, 26, 36, 16 }, new[] { 4, 6, 30, 40, 8, 33 })]
    [InlineData(2, new[] { 10, 7, 30, 12, 16, 35 }, new[] { 9, 14, 27, 1, 10, 30 })]
    [InlineData(3, new[] { 3, 21, 5, 11, 25, 39 }, new[] { 2, 18, 23, 32, 20, 24 })]
    [InlineData(4, new[] { 4, 6, 30, 40, 8, 33 }, new[] { 3, 21, 5, 11, 25, 39 })]
    public void A_fight_is_watched_as_it_was(int seed, int[] own, int[] theirs)
    {
        // Comes before the teams, since Begin loads the tables and TeamOf builds heroes with
        // level, grade and equipment.
        using var host = Begin(seed);
        JsonMap mine = TeamOf(own), others = TeamOf(theirs);
        ReplaySystem.Create().RecordInit((int)OpenSourceType.Arena, mine, others);
        var heroes = new ReplayConvert().GetHerosDataByDict(mine, 7);
        // The player's list takes only real heroes, while the line-up below keeps a missing one as
        // 0, so that the others stay in their seats.
        playerData.GetInstance().herodataList.AddRange(heroes.OfType<HeroData>());
        Global.ArenaChallengeTeamInfo.Reset(SeaWall, [.. heroes.Select(static hero => hero?.id ?? 0)]);
        Global.EnemyArenahero = new ArenaHero { nm = "Marigold", lvl = Level, formation_type = SeaWall, herolist = new ReplayConvert().GetHerosDataByDict(others, 7) };
        (Global.mCurSceneType, Global.abattoirBattleType) = (SceneType.PVP3, AbattoirBattleType.Abattoir);
        SceneManage.Instance.ChangeScene(EnumSceneID.Juedouchang, 0, false, null, null);
        var fought = Watch(host);
        var text = ReplaySystem.Instance!.GetRecordData();
        output.WriteLine($"{text.Length} letters");
        Assert.InRange(text.Length, 1000, 1 << 20);

        // Somebody else watches, with other luck.
        using var elsewhere = Begin(seed + 100);
        // No scene is chosen here: loading the record must itself lead to the fight that Watch
        // waits for.
        ReplaySystem.Create().LoadRecord(text);
        var seen = Watch(elsewhere);

        output.WriteLine($"won {fought.IsWon} / {seen.IsWon}\n{string.Join(' ', fought.Deaths)}\n{string.Join(' ', seen.Deaths)}");
        foreach (var (blow, times) in fought.Blows.OrderBy(static blow => blow.Key))
            output.WriteLine($"{blow}: {times} / {seen.Blows.GetValueOrDefault(blow)}");
        Assert.Equal(fought.IsWon, seen.IsWon);
        Assert.Equal(fought.Deaths.Select(static death => death.Who), seen.Deaths.Select(static death => death.Who));
        // Zip stops at the shorter list, but the check above has already made sure that both are
        // equally long.
        Assert.All(fought.Deaths.Zip(seen.Deaths), static death => Assert.Equal(death.First.Seconds, death.Second.Seconds, 0.15f));
        // Damage is compared hero by hero in whole numbers, as the fractions are cut off in Watch.
        Assert.Equal(fought.Damage, seen.Damage);

        // Luck moves who is pushed where: a cast may end a moment later, or miss.
        var same = fought.Casts.Count(hero => seen.Casts.GetValueOrDefault(hero.Key) == hero.Value);
        output.WriteLine($"{same} of {fought.Casts.Count} cast the same in the same order");
        // Up to three heroes may differ in their casts: of twelve, nine have to match exactly.
        Assert.InRange(same, fought.Casts.Count - 3, fought.Casts.Count);
        Assert.InRange(seen.Blows.Values.Sum(), fought.Blows.Values.Sum() * 0.8, fought.Blows.Values.Sum() * 1.2);
    }

    /// <summary>
    /// The last two texts have the full shape, a list and an object joined by an ampersand, and are
    /// wrong only inside: a word where a coordinate belongs, and a bare number as an entry.
    /// </summary>
    [Theory]
    [InlineData("")]
    [InlineData("[")]
    [InlineData("[]&{}")]
    [InlineData("{\"init\":null}")]
    [InlineData("[{\"ti\":1,\"id\":\"1_1_1\",\"ty\":9,\"lTr\":{\"x\":\"far\"}}]&{\"ty\":10,\"oh\":{},\"eh\":{}}")]
    [InlineData("[7]&{\"ty\":10,\"oh\":{},\"eh\":{}}")]
    public void A_broken_record_leads_nowhere(string text)
    {
        using var host = Begin(1);
        var scene = SceneManage.Instance.SceneID;
        ReplaySystem.Create().LoadRecord(text);
        // Gives a change of scene time to show itself before the scene is compared with the one
        // noted above.
        host.Run(1);
        Assert.Equal((false, scene), (ReplaySystem.Instance!.isReplayMode, SceneManage.Instance.SceneID));
    }

    /// <summary>
    /// Deaths are in the order they happened, Blows counts hits by attacker and skill, and Casts
    /// holds for each hero the sequence of skills as one string.
    /// </summary>
    private sealed record Fought(bool IsWon, List<(string Who, float Seconds)> Deaths, Dictionary<string, int> Blows, SortedDictionary<string, string> Casts, string Damage);

    /// <summary>Lets the fight happen, and notes what one sees of it.</summary>
    private static Fought Watch(Host host)
    {
        // The cast on the next line relies on this wait, which ends only when the scene is a team
        // fight with heroes in its damage list.
        Assert.True(host.RunUntil(static () => SceneBaseManager.instance.Alive() is TeamFightScene { damageHeroList.Count: > 0 }, 30));
        var battle = (TeamFightScene)SceneBaseManager.instance!;
        var (known, deaths, blows, casts) = (new HashSet<CharacterState>(), new List<(string, float)>(), new Dictionary<string, int>(), new SortedDictionary<string, string>(StringComparer.Ordinal));
        // Times are counted from here, so that two hosts whose clocks read differently can be
        // compared.
        var (start, doing) = (Time.Seconds, new Dictionary<CharacterState, SkillStatus>());
        Assert.True(host.RunUntil(() =>
        {
            // Add is true only the first time, so each unit gets its handlers once, even one that
            // joins later.
            foreach (var unit in battle.agents.Where(known.Add))
            {
                unit.OnDead += dead =>
                {
                    // Units without a replay id have no name to compare by, and are left out here
                    // and among the blows.
                    if (NameOf(dead).Length > 0)
                        deaths.Add((NameOf(dead), Time.Seconds - start));
                };
                unit.OnEndAttack += struck =>
                {
                    if (struck.LastAttackBy is { } by && NameOf(by).Length > 0)
                        blows[$"{NameOf(by)} {struck.LastBlow?.skill_id}"] = blows.GetValueOrDefault($"{NameOf(by)} {struck.LastBlow?.skill_id}") + 1;
                };
            }

            foreach (var unit in known)
            {
                var now = unit.mCurSkillStatus;
                // Only a change of status counts: skill1 seen in two checks running is one cast,
                // but skill1, something else and skill1 again are two.
                if (now != doing.GetValueOrDefault(unit) && now.ToString().StartsWith("skill", StringComparison.Ordinal))
                    casts[NameOf(unit)] = casts.GetValueOrDefault(NameOf(unit), "") + " " + now;
                doing[unit] = now;
            }

            return battle.isDungeonsEnd;
        }, 320));
        return new Fought(battle.isWin, deaths, blows, casts, string.Join(' ', battle.damageHeroList.Select(static hero => (int)hero.damage)));
    }

    /// <summary>
    /// A unit without the component, or without an id in it, gets an empty name.
    /// </summary>
    private static string NameOf(CharacterState unit) => unit.GetComponent<ReplayElementBase>()?.replayId ?? "";

    /// <summary>
    /// The caller owns the host and has to dispose of it.
    /// </summary>
    private static Host Begin(int seed)
    {
        var host = TestGame.Start(new HostOptions { Seed = seed }, EngineRoom.ForUnits);
        TestGame.AddFlow();
        Client.StageTrial.LoadTables(host);
        host.Run(1);
        return host;
    }

    /// <summary>A team as the server tells it.</summary>
    private static JsonMap TeamOf(int[] numbers)
    {
        var team = new JsonMap { ["formation_type"] = SeaWall };
        // Seats count from 1: number 13 in the first place becomes hero 201001300 under the key 1.
        foreach (var (seat, number) in numbers.Index())
        {
            var hero = new HeroData(201000000 + 100 * number, Level, 8, 2, true);
            hero.AddFakeEquips(Level, 8);
            // Follows the equipment, so that the attributes sent along include it.
            hero.RefreshAttr();
            team[$"{seat + 1}"] = new JsonMap { ["id"] = hero.id, ["lv"] = Level, ["grade"] = 8, ["star"] = 2, ["attr"] = hero.finalAttrs.ToArray() };
        }

        return team;
    }
}
