using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// While somebody steers a guest fights around the middle of his own floor, and follows nobody to its rim. After each row of marks, and after each trick, he takes another place there:
// beyond the hero, as one sees it. The fight comes with him.
public partial class Boss_AI
{
    /// <summary>So far behind the middle of his floor he waits for whoever comes, but not at the end of a chase.</summary>
    private const float BehindMiddle = 1.5f;

    /// <summary>So far from the middle he follows whom he fights, and so far from it his places lie, in so many directions.</summary>
    private const float Follows = 2.2f, Round = 1.3f;
    private const int Directions = 8;

    /// <summary>A new place is so far from the last one; so close past the hero no way leads there.</summary>
    private const float Step = 1, PastHero = 0.8f, Deep = 0.4f, Near = 0.3f;

    /// <summary>He hurries there, and gives up after so long if somebody holds him. After a trick he marks nothing for a moment.</summary>
    private const float Hurries = 1.7f, StepSeconds = 3, AfterTrick = 2.2f;

    /// <summary>Where something is guarded he hurries, too, until he is no further away than this: nobody waits for a speck.</summary>
    private const float FarOff = 4;

    /// <summary>Who stands so near before the hero, as one sees it, and no further aside than half his width, hides them: he steps to their side, and minds it again after so long.</summary>
    private const float Before = 2.6f, Beside = 0.9f, MindsAgain = 4;

    private Vector3? place;
    private float stepSeconds, asideUntil, mindsAt;

    /// <summary>Before he marks the ground again he goes to another place.</summary>
    private bool hasToStep;

    /// <summary>As it is painted.</summary>
    internal Vector3 MiddleOfFloor { get; private set; }

    /// <summary>The middle of where he fights: what he came for, if something is guarded.</summary>
    internal Vector3 Place => Floor?.Middle ?? MiddleOfFloor;

    /// <summary>Whoever chases somebody follows them anywhere.</summary>
    internal bool IsChasing { get; set; }

    private bool HasFloor => !IsChasing && CharacterManager.IsSteered && StoryRules.IsStory && !HasWard;

    /// <summary>He follows nobody further than this.</summary>
    protected virtual (Vector3 Middle, float Far)? Floor => HasFloor ? (MiddleOfFloor, Follows) : null;

    /// <summary>He may run wherever he likes, until he fights again.</summary>
    internal void LeaveFloor() => aiSkillHandler.Bounds = null;

    /// <summary>True while he is on his way to another place.</summary>
    internal bool TakesTheFloor()
    {
        aiSkillHandler.Bounds = Floor;
        if (HasWard)
            thisCs.Haste = CharacterManager.Steered is { } hero && !BattleUtil.ReachPos(hero.Object.Position, Object.Position, FarOff) ? Hurries : 1;
        if (!hasToStep || Time.Seconds < marksEnd + 2 * Together || !MayTurn)
        {
            stepSeconds = StepSeconds;
            return !hasToStep && HasFloor && MayTurn && StepsAside();
        }

        place ??= NextPlace();
        stepSeconds -= Time.Delta;
        hasToStep = HasFloor && stepSeconds > 0 && !BattleUtil.ReachPos(Object.Position, place.Value, Near);
        thisCs.Haste = hasToStep ? Hurries : 1;
        if (hasToStep)
            aiSkillHandler.WalkTo(place.Value);
        else
            place = null;
        return hasToStep;
    }

    /// <summary>True while he makes way for the player's look at their own hero.</summary>
    private bool StepsAside()
    {
        if (CharacterManager.Steered is not { } hero || ThirdCamera.instance.Alive() is not { } camera)
            return false;
        var (right, half) = (Maths.RightOf(camera.IntoPicture), ThirdCamera.HalfOf(Object));
        var way = Object.Position - hero.Object.Position;
        var (before, aside) = (-Vector3.Dot(way, camera.IntoPicture), Vector3.Dot(way, right));
        var isHiding = before > 0 && before < Before && Math.Abs(aside) < half;
        if (isHiding && Time.Seconds >= mindsAt)
            (asideUntil, mindsAt) = (Time.Seconds + StepSeconds / 2, Time.Seconds + MindsAgain);
        var isStepping = isHiding && Time.Seconds < asideUntil;
        thisCs.Haste = isStepping ? Hurries : 1;
        if (isStepping)
        {
            // On the side that is nearer to the middle of his floor he has room.
            var inwards = Vector3.Dot(MiddleOfFloor - hero.Object.Position, right);
            aiSkillHandler.WalkTo(hero.Object.Position + right * MathF.CopySign(half + Beside, Math.Abs(aside) > half / 2 ? aside : inwards));
        }

        return isStepping;
    }

    private Vector3 NextPlace()
    {
        if (CharacterManager.Steered is not { } hero || ThirdCamera.instance.Alive() is not { } camera)
            return Object.Position;
        var (here, best, most) = (Object.Position, MiddleOfFloor, float.MinValue);
        for (var n = 0; n < Directions; n++)
        {
            var spot = MiddleOfFloor + Maths.Towards(n * 360f / Directions, Round);
            var way = (spot - here) with { Y = 0 };
            if (way.Length() is var far && far < Step || thisCs.pm!.nav.Ray(spot, out _))
                continue;
            var (toHero, toSpot) = ((hero.Object.Position - here) with { Y = 0 }, (spot - hero.Object.Position) with { Y = 0 });
            var isPast = Vector3.Distance(toHero, way * Math.Clamp(Vector3.Dot(toHero, way) / (far * far), 0, 1)) < PastHero;
            var follows = toSpot / Math.Max(toSpot.Length(), PastHero); // there the hero strikes him from
            var worth = Math.Clamp(Vector3.Dot(follows, camera.IntoPicture), -Deep, Deep) - BattleUtil.V3ToV2Dis(spot - follows * PastHero, MiddleOfFloor) / 2 - far / Directions - (isPast ? 1 : 0);
            if (worth > most)
                (best, most) = (spot, worth);
        }

        return best;
    }
}
