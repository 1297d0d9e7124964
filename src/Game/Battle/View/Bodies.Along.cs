using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// Friends play along with a guest's own trick, whichever it is: they cheer after a right answer, can't look after a wrong one, duck where the hero creeps, leap aside when he rushes past,
// and show whoever doesn't move where they are wanted. None of it changes anything. Where they stand then is in Player_ManyPeopleAI.Along.cs, or his turn says it.
public sealed partial class Bodies
{
    /// <summary>One after the other they answer, not later than this, and not each time where one right thing follows another.</summary>
    private const float OneByOne = 0.14f, AtTheLatest = 1.1f, BetweenAnswers = 1.7f;

    /// <summary>Whoever hasn't moved for so long is shown where to go, and again after so many seconds.</summary>
    private const float Lost = 3.5f, ShownAgain = 3;

    /// <summary>He comes so near, and so fast in a second.</summary>
    private const float Rushes = 2.5f, RushesBy = 1.7f, BetweenLeaps = 1.2f;

    /// <summary>From so near they reach him.</summary>
    private const float Reaches = 2.4f;

    private const string Ducks = "creeps", Dodges = "dodge";

    private static readonly string[] Right = ["hurray", "jig", "claps"], Wrong = ["winces"];

    private readonly HashSet<ModelRenderer> answered = [];
    private (float At, bool IsRight) answer;
    private float pointsAt, leapsAt;
    private int answers;
    private Vector3 guestWas;

    /// <summary>His friends have something better to do than to wave.</summary>
    private bool PlayAlong()
    {
        if (Guest.Alive() is not { } guest || guest.GetComponent<Boss_AI>().Alive() is not { } mind)
            return false;
        var step = BattleUtil.Flat(guest.Object.Position - guestWas);
        guestWas = guest.Object.Position;
        Creep(mind);
        if (AnswerTo(mind))
            return true;
        if (!mind.IsAway)
            return false;
        StrikeAlong(mind, guest);
        if (step.Length() > Rushes * Time.Delta && Time.Seconds > leapsAt)
            LeapAside(guest, step);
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

    private bool AnswerTo(Boss_AI mind)
    {
        if (mind.Answer != answer && (Time.Seconds > answer.At + BetweenAnswers || answer.IsRight && !mind.Answer.IsRight))
        {
            answer = mind.Answer;
            answered.Clear();
            answers++;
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

    /// <summary>Where the player's blows are the answer, friends who stand there strike with them.</summary>
    private void StrikeAlong(Boss_AI mind, CharacterState guest)
    {
        if (mind.Turn is not { TakesBlows: true } || mind.WantsBlow != null || CharacterManager.Steered is not { mCurSkillStatus: >= SkillStatus.attack1 and <= SkillStatus.skill4 })
            return;
        foreach (var body in friends.Skip(1))
        {
            if (!body.IsActing && BattleUtil.V3ToV2Dis(body.Foot, guest.Object.Position) < Reaches && body.GetComponent<CharacterState>() is { } friend && Stands(friend, 0))
                body.Act("attack1");
        }
    }

    private void LeapAside(CharacterState guest, Vector3 step)
    {
        for (var i = 1; i < friends.Count; i++)
        {
            var way = BattleUtil.Flat(friends[i].Foot - guest.Object.Position);
            if (way.Length() > RushesBy || Vector3.Dot(way, step) <= 0 || !friends[i].Act(Dodges, isQuick: true))
                continue;
            leapsAt = Time.Seconds + BetweenLeaps;
        }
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
