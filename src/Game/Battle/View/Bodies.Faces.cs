using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// A guest's face is the best thing about him: the player sees it whoever he fights, wherever he goes, and from above.
public sealed partial class Bodies
{
    /// <summary>He looks past the player by no more degrees than this, and by fewer while he is out of breath or tells how he likes something.</summary>
    private const float PastPlayer = 35, PastPlayerOpen = 12;

    /// <summary>So far he turns, as he stands, to what he has an eye on.</summary>
    private const float PastPlayerToMind = 55;

    /// <summary>While he walks or is at work one sees him from the side: he looks past the player by so much at most.</summary>
    internal const float FromTheSide = 72;

    /// <summary>From the side whoever is so many times as wide as deep is a plank, as a moth: he looks past the player by no more than this, whatever he is about.</summary>
    private const float Flat = 2, PastPlayerFlat = 45;

    /// <summary>So far he turns for it while he strikes, if one sees him from the side then, and so quickly; to where a skill goes at once.</summary>
    private const float MostWhileStriking = 55, GuestsPace = 270, SkillsPace = 540;

    /// <summary>Whose face is on his body leans back by so many degrees, times how much longer than high he is: a ship hides hers below her bow. So quickly he does. Who is turned over further than this (1 is once round) rolls, and looks nowhere.</summary>
    private const float LeansBack = 20, LeastLeaning = 10, MostLeaning = 30, LeaningPace = 60, Rolls = 0.15f;

    /// <summary>The guest who looks up at the player, and where the rules last had him look.</summary>
    private ModelRenderer? looksUp;
    private float looked;

    private void ShowFace(CharacterState guest, ModelRenderer body)
    {
        if (guest.isDie || cheering.ContainsKey(guest.Object) || ThirdCamera.instance.Alive() is not { } camera)
        {
            StandStraight();
            return;
        }

        var past = PastPlayerBy(guest, body);
        if (body.Model.Alive() is { Plain: var shape } && shape.High.X - shape.Low.X > Flat * (shape.High.Z - shape.Low.Z) && Math.Abs(body.TurnedOver) < Rolls)
            past = Math.Min(past, PastPlayerFlat);
        var left = body.TurnTowards(-camera.Object.Forward);
        if (Math.Abs(left) > AwayFromPlayer && left * body.Turned < 0)
            left -= MathF.CopySign(360, left); // whose back is turned stays on the side on which he has opened up
        var goal = Past(left, past);
        if (guest.mCurSkillStatus is >= SkillStatus.attack1 and < SkillStatus.skill1 && past == PastPlayer)
            goal = MathF.MaxMagnitude(Math.Clamp(goal, -MostWhileStriking, MostWhileStriking), Past(left, FromTheSide));
        var minds = past < 180 ? MindedBy(guest) : null;
        if (minds != null && Stands(guest, GuestsPatience))
            goal = left + Math.Clamp(MathF.IEEERemainder(body.TurnTowards(minds.Position - body.Foot) - left, 360), -PastPlayerToMind, PastPlayerToMind);
        ComeRound(body, left, goal, past);
        looksUp = body;
        var isLooking = past < 180 && Math.Abs(body.TurnedOver) < Rolls;
        body.Gaze = isLooking ? minds.Alive()?.Position ?? camera.Object.Position : null;
        body.Leans = Maths.MoveTowards(body.Leans, isLooking && !body.HasOwnHead && body.Model.Alive() is { Plain: var looks } ? Math.Clamp(LeansBack * (looks.High.Z - looks.Low.Z) / looks.High.Y, LeastLeaning, MostLeaning) : 0, LeaningPace * Time.Delta);

        static float Past(float left, float most) => left - Math.Clamp(left, -most, most);
    }

    /// <summary>The rules turn him round at once. One sees him come round with his face past the player, never with his back.</summary>
    private void ComeRound(ModelRenderer body, float toPlayer, float goal, float past)
    {
        var looks = Maths.Bearing(body.Object.Forward);
        var turned = body == looksUp ? body.Turned - Maths.DeltaAngle(looked, looks) : body.Turned;
        looked = looks;
        var (from, to) = (MathF.IEEERemainder(turned - toPlayer, 360), MathF.IEEERemainder(goal - toPlayer, 360));
        if (past >= 180 && MathF.Abs(to - from) > 180)
            to += MathF.CopySign(360, from);
        body.Turned = MathF.IEEERemainder(toPlayer + Maths.MoveTowards(from, to, (past >= 180 ? SkillsPace : GuestsPace) * Time.Delta), 360);
    }

    /// <summary>By how many degrees he may look past the player now; 180 is wherever he wants to. While a skill goes somewhere he looks there.</summary>
    private static float PastPlayerBy(CharacterState guest, ModelRenderer body)
    {
        var mind = guest.GetComponent<Boss_AI>();
        if (mind.Alive() is { ShowsFace: true })
            return PastPlayerOpen;
        if (mind.Alive() is { Turn.LooksAway: true } || guest.mCurSkillStatus is >= SkillStatus.skill1 and <= SkillStatus.skill4)
            return 180;
        if (mind.Alive() is { IsAway: true })
            return Math.Abs(body.TurnedOver) < Rolls ? FromTheSide : 180;
        return guest.mCurSkillStatus == SkillStatus.run ? FromTheSide : guest.IsOpen ? PastPlayerOpen : PastPlayer;
    }

    /// <summary>For talks and for his last blow he stands as he is.</summary>
    private void StandStraight()
    {
        if (looksUp.Alive() is { } body)
            (body.Gaze, body.Leans) = (null, 0);
        looksUp = null;
    }
}
