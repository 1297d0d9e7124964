/*
 * Runs team matches on a host of their own, started with a seed so that a match can be repeated.
 * One test plays twenty matches to their end in auto mode and judges wins and length over all of
 * them. The others begin a match, change one thing by hand (a tower falls, another hero is taken
 * over, the hero is moved), let the host run on and look at the outcome. Side 1 is blue, the
 * player's, and side 0 is red.
 */
using System.Numerics;
using Harbour.Engine;
using Harbour.Game;
using Xunit.Abstractions;

namespace Harbour.Battle.Tests;

/// <summary>Matches of three a side on the Sand Courts, all six heroes fighting by themselves.</summary>
public sealed class TeamMatchTests(ITestOutputHelper output)
{
    private const int Matches = 20;

    [Fact]
    public void Twenty_matches_end_in_time_for_either_side()
    {
        // The array makes the matches run here, once. A lazy query would play all twenty again for
        // the loop, the average and both counts.
        var matches = Enumerable.Range(0, Matches).Select(Play).ToArray();
        foreach (var (seed, (isWon, seconds, story)) in matches.Index())
            output.WriteLine($"{seed}: {(isWon ? "won" : "lost")} after {seconds} s, {story}");
        var average = matches.Average(static match => match.Seconds); // many end only when their time does: the median of so few would leap
        output.WriteLine($"{matches.Count(static match => match.IsWon)} of {Matches} won, {average:0} s each");
        // Neither side may win more than three quarters of the matches: 5 to 15 of 20.
        Assert.InRange(matches.Count(static match => match.IsWon), 5, 15);
        Assert.InRange(average, 120, 270);
    }

    [Fact]
    public void A_tower_stands_as_long_as_the_one_before_it_and_the_base_as_long_as_both_roads()
    {
        using var host = Start(1);
        var match = Client.CourtTrial.BeginTeams(host, 1);
        var (outer, inner, camp) = (match.towersRedLeft[0], match.towersRedLeft[1], match.CampRed!);
        // At the start only the outer tower can be hurt. The second of running after each fall
        // gives the match time to pass that on.
        Assert.Equal([false, true, true], [outer.Invincible, inner.Invincible, camp.Invincible]);
        outer.HandleDieLogic(null, false);
        host.Run(1);
        // The fall opens the next tower on the same road only; the one on the right road and the
        // base stay closed.
        Assert.Equal([false, true, true], [inner.Invincible, match.towersRedRight[1].Invincible, camp.Invincible]);
        inner.HandleDieLogic(null, false);
        host.Run(1);
        // One open road is enough for the base: both towers on the right still stand. The other
        // side's base is not affected.
        Assert.Equal([false, true], [camp.Invincible, match.CampBlue!.Invincible]);
        camp.HandleDieLogic(null, false);
        host.Run(1);
        Assert.True(match is { IsOver: true, IsWon: true });
    }

    [Fact]
    public void Who_taps_a_mate_goes_on_with_their_hero_also_after_a_fall()
    {
        using var host = Start(1);
        var match = Client.CourtTrial.BeginTeams(host, 1);
        host.Run(1);
        var (own, mate) = (match.herosBlue[0]!, match.herosBlue[1]!);
        // The names are kept from before the change, because the two heroes swap them: the name
        // stays with the player and not with the body.
        var (name, other) = (own.CharData!.fakeMobaPlayerName, mate.CharData!.fakeMobaPlayerName);
        match.ChangeControllerPlayer(1, true);
        Assert.Equal(mate, CharacterManager.playerCS);
        // The hero who was left gets a mind of its own, and the one now steered loses it.
        Assert.Equal([true, false], [own.GetComponent<AIPve3V3>()!.Enabled, mate.GetComponent<AIPve3V3>()!.Enabled]);
        Assert.Equal((other, name), (own.CharData.fakeMobaPlayerName, mate.CharData.fakeMobaPlayerName));

        mate.HandleDieLogic(null, false);
        host.Run(2);
        match.ChangeControllerPlayer(0, true); // nobody has to wait for their own
        Assert.Equal(own, CharacterManager.playerCS);
        host.Run(match.RebornCD);
        Assert.Equal(own, CharacterManager.playerCS);
        // The place in the team is read again, so that the check holds for whichever object fills
        // it after the return. The fallen mate must be back and thinking for itself, while the
        // player keeps the hero they changed to.
        Assert.True(match.herosBlue[1] is { isDie: false } back && back.GetComponent<AIPve3V3>()!.Enabled);
    }

    [Fact]
    public void Camps_beside_the_road_are_left_alone_until_somebody_goes_there()
    {
        using var host = Start(1);
        var match = Client.CourtTrial.BeginTeams(host, 1);
        Assert.True(host.RunUntil(() => match.agents.Exists(static unit => Minds.IsCamp(unit.groupIndex)), 60));
        var (hero, camp) = (CharacterManager.playerCS!, match.agents.Find(static unit => Minds.IsCamp(unit.groupIndex))!);
        var skill = hero.CharData!.attrNode!.skills.First(static skill => skill is { site: 1 })!;
        // Well within the hero's range, at nine tenths of it, neither way of finding a target
        // picks the camp; from 2 away both do.
        Assert.Equal((null, null), Targets(0.9f * hero.TargetRange));
        Assert.Equal((camp, camp), Targets(2));

        (CharacterState? Held, CharacterState? Skill) Targets(float distance)
        {
            hero.Object.Position = camp.Object.Position + distance * Vector3.UnitX;
            // Clears the target of the call before, which would otherwise pass for a new one. The
            // first result is what a search by range finds, the second what the skill's own search
            // has set on the hero.
            hero.SetAttackTargetTo(null);
            GameLibrary.SetCsAttackTargetBySkillNode(skill, hero);
            return (CharacterManager.GetOrCreate().GetAttackTarget(hero.TargetRange, hero), hero.attackTarget);
        }
    }

    private static Host Start(int seed) =>
        TestGame.Start(new HostOptions { Seed = seed }, EngineRoom.ForUnits);

    /// <summary>
    /// Plays one match with the seed used for both the host and the teams. It must end by itself
    /// within 310 seconds, or the test fails here.
    /// </summary>
    private static (bool IsWon, int Seconds, string Story) Play(int seed)
    {
        using var host = Start(seed);
        var match = Client.CourtTrial.BeginTeams(host, seed);
        CharacterManager.GetOrCreate().SwitchAutoMode(true);
        Assert.True(host.RunUntil(() => match.IsOver, 310));
        return (match.IsWon, match.battleTime, $"{match.ScoreBlue} : {match.ScoreRed}, towers {Left(match, 1)} : {Left(match, 0)}");
    }

    /// <summary>
    /// Counts the towers of a side that are neither gone nor dead.
    /// </summary>
    private static int Left(SceneMoba3 match, uint side) =>
        match.TowerList.Count(tower => tower != null && tower.GetComponent<CharacterState>() is { isDie: false } unit && unit.groupIndex == side);
}
