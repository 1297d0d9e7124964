using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// Friends play along with whatever is asked, by a guest's own trick or a crowd: they cheer as the player gets one further, can't look as they are hit, duck where the hero creeps and as somebody is swung over them,
// step off red ground, and show whoever doesn't move where they are wanted. None of it changes anything. Where they stand then is in Player_ManyPeopleAI.Along.cs, or his turn says it.
public sealed partial class Bodies
{
    /// <summary>One after the other they answer, not later than this, and not each time where one right thing follows another.</summary>
    private const float OneByOne = 0.14f, AtTheLatest = 1.1f, BetweenAnswers = 1.7f;

    /// <summary>Whoever hasn't moved for so long is shown where to go, and again after so many seconds.</summary>
    private const float Lost = 3.5f, ShownAgain = 3;

    /// <summary>From so near they reach him, and one of his people.</summary>
    private const float Reaches = 2.4f, ReachesOthers = 1.5f;

    private const string Ducks = "creeps", Dodges = "dodge";

    private static readonly string[] Right = ["hurray", "jig", "claps"], Wrong = ["winces"];

    /// <summary>A hit that takes so much of all health is one to wince at.</summary>
    private const float Felt = 0.04f;

    /// <summary>So far, in steps of that, they look for a place that isn't red, and so much beside the rim.</summary>
    private const float MostOffRed = 2.1f, OffRedBy = 0.7f, BesideRed = 0.3f;

    private readonly HashSet<ModelRenderer> answered = [], ducked = [];
    private (float At, bool IsRight) answer;
    private float pointsAt;
    private int answers;
    private (CharacterState? Who, float Share) health;
    private float hitAt;

    /// <summary>His friends have something better to do than to wave.</summary>
    private bool PlayAlong()
    {
        if (Guest.Alive() is not { } guest || guest.GetComponent<Boss_AI>().Alive() is not { } mind)
            return AnswerTo(default);
        Creep(mind);
        if (mind.Turn is { GoesRound: > 0 })
            DuckUnder(guest);
        if (AnswerTo(mind.Answer))
            return true;
        if (!mind.IsAway)
            return false;
        StrikeAlong(mind, guest);
        PointOut(mind);
        return mind.IsWatching;
    }

    /// <summary>Whoever creeps up on somebody ducks, and so do their friends.</summary>
    private void Creep(Boss_AI mind)
    {
        foreach (var body in friends)
        {
            if (mind.IsDancing || mind.Turn is not { IsCreptUpOn: true })
                body.StopActing(Ducks);
            else if (!body.IsActing)
                body.Act(Ducks, isQuick: true, hold: Lost);
        }
    }

    /// <summary>Whoever is swung round passes over their heads, and they cheer as he is past.</summary>
    private void DuckUnder(CharacterState guest)
    {
        const float under = 2.4f, seconds = 0.3f;
        foreach (var body in friends.Skip(1))
        {
            if (!BattleUtil.ReachPos(body.Foot, guest.Object.Position, under) || body.GetComponent<CharacterState>() is not { } friend || !Stands(friend, 0))
                ducked.Remove(body);
            else if (ducked.Add(body))
                body.Act(Ducks, isQuick: true, hold: seconds);
        }
    }

    /// <param name="latest">What the guest has felt, or done to them.</param>
    private bool AnswerTo((float At, bool IsRight) latest)
    {
        if (CharacterManager.Steered is { } hero)
        {
            if (health.Who == hero && hero.hpPercent < health.Share - Felt)
                hitAt = Time.Seconds;
            health = (hero, hero.hpPercent);
        }

        if (MathF.Max(DeedLine.SteppedAt, OneStep.ToldAt) is var steppedAt && steppedAt > latest.At)
            latest = (steppedAt, true);
        if (hitAt > latest.At)
            latest = (hitAt, false);
        if (latest.At > answer.At && (Time.Seconds > answer.At + BetweenAnswers || answer.IsRight && !latest.IsRight))
        {
            answer = latest;
            answered.Clear();
            answers++;
            Benches.Answer(answer.IsRight);
        }

        if (answer.At == 0 || Time.Seconds > answer.At + AtTheLatest)
            return false;
        var ways = answer.IsRight ? Right : Wrong;
        for (var i = 1; i < friends.Count; i++)
        {
            if (Time.Seconds > answer.At + i * OneByOne && friends[i].GetComponent<CharacterState>() is { } friend && Stands(friend, 0) && answered.Add(friends[i]))
                friends[i].Act(ways[(answers + i) % ways.Length]);
        }

        return true;
    }

    /// <summary>Whoever only looks on is seen beside red ground, not in it: they leap off as it appears. For the rules they stand where they stood.</summary>
    private Vector3 OffRed(ModelRenderer unit, Vector3 place)
    {
        if (friends.IndexOf(unit) <= 0 || !IsRed(place) || unit.GetComponent<CharacterState>() is not { mCurSkillStatus: < SkillStatus.attack1 or > SkillStatus.skill4 })
            return place;
        for (var far = OffRedBy; far <= MostOffRed; far += OffRedBy)
        {
            var (best, least) = (place, float.MaxValue);
            for (var way = 0; way < WaysAround; way++)
            {
                var aside = place + Maths.Towards(way * 360f / WaysAround, far);
                if (!IsRed(aside) && Navigation.Surface?.Contains(aside) != false && Vector3.Distance(aside, unit.Foot) is var steps && steps < least)
                    (best, least) = (aside, steps);
            }

            if (best == place)
                continue;
            if (least > OffRedBy / 2 && !unit.IsActing)
                unit.Act(Dodges, isQuick: true);
            return best;
        }

        return place;

        static bool IsRed(Vector3 place)
        {
            foreach (var mark in EffectBossWarn.Shown)
            {
                if (mark.IsSeen && mark.Covers(place, BesideRed))
                    return true;
            }

            return false;
        }
    }

    /// <summary>What somebody who looks on shows the player: what there is to go for, else the next foe. Not what one has to guess.</summary>
    private Vector3? PointsAt(ModelRenderer friend)
    {
        if (SceneBaseManager.GuestLetsGuess)
            return null;
        if (SceneBaseManager.instance.Alive()?.Beckons.Alive() is { } goal)
            return goal.Position + Vector3.UnitY * LooksUp;
        var (found, least) = ((Vector3?)null, float.MaxValue);
        foreach (var (body, foot, _) in crowd)
        {
            if ((foot - friend.Foot).Length() is var far && far < least)
                (found, least) = (body.Face, far);
        }

        return found ?? Matter;
    }

    /// <summary>Where the player's blows are the answer, friends who stand there strike with them: at him, or at whoever of his people is beside them.</summary>
    private void StrikeAlong(Boss_AI mind, CharacterState guest)
    {
        if (mind.Turn is not { IsGuess: false } turn || mind.WantsBlow != null || CharacterManager.Steered is not { mCurSkillStatus: >= SkillStatus.attack1 and <= SkillStatus.skill4 })
            return;
        foreach (var body in friends.Skip(1))
        {
            if (!body.IsActing && (turn.TakesBlows && BattleUtil.V3ToV2Dis(body.Foot, guest.Object.Position) < Reaches || BesideThem(body) != null) && body.GetComponent<CharacterState>() is { } friend && Stands(friend, 0))
                body.Act("attack1");
        }
    }

    /// <summary>The nearest of a crowd whom somebody reaches.</summary>
    private Vector3? BesideThem(ModelRenderer friend)
    {
        var (found, least) = ((Vector3?)null, ReachesOthers);
        foreach (var (body, foot, _) in crowd)
        {
            if (BattleUtil.V3ToV2Dis(foot, friend.Foot) is var far && far < least)
                (found, least) = (body.Face, far);
        }

        return found;
    }

    /// <summary>The nearest friend shows what the arrow leads to. Not while one has to wait for the right moment.</summary>
    private void PointOut(Boss_AI mind)
    {
        if (Time.Seconds < pointsAt || mind.IsWatching || mind.Turn is { IsGuess: true } || mind.WantsBlow == false || mind.Beckons.Alive() is not { } goal || CharacterManager.Steered is not { } hero || !Stands(hero, Lost))
            return;
        foreach (var body in friends.Skip(1).OrderBy(body => (body.Foot - friends[0].Foot).LengthSquared()))
        {
            if (body.GetComponent<CharacterState>() is not { } friend || !Stands(friend, 0) || !body.Act("point", at: goal.Position + Vector3.UnitY * LooksUp))
                continue;
            pointsAt = Time.Seconds + ShownAgain;
            break;
        }
    }

    /// <summary>Their faces are to him, or to the player's hero where he hides, and never their backs to whoever looks on.</summary>
    private float TurnToMatter(ModelRenderer body, Vector3 matter)
    {
        var goal = Maths.Bearing(BossTurn.FromTheSide(matter - body.Foot)) - Maths.Bearing(body.Object.Forward);
        return MathF.IEEERemainder(body.Turned + Maths.MoveTowards(0, MathF.IEEERemainder(goal - body.Turned, 360), TurnPace * Time.Delta), 360);
    }
}
