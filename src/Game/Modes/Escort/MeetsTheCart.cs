using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// Who waits for a cart that somebody drives. The first stand across the road, hold hands, and are sure that it will brake; the next go for its wheels; the last have heard of it, and run. Whom it has passed before they were in its way
/// come up again before it.
/// </summary>
/// <param name="gate">From 0 on.</param>
internal sealed class MeetsTheCart(CartRide ride, int gate) : CrowdAct
{
    private const int Stand = 0, Fight = 1;
    private const float Larger = 1.15f, Gap = 0.82f, Ripples = 0.08f, Scared = 6.5f, Heard = 6.5f;

    /// <summary>So near the cart one would take their words for the driver's.</summary>
    private const float TooNear = 2;

    /// <summary>So long they run; then they are out of breath, and wait for it.</summary>
    private const float Runs = 2.4f;

    /// <summary>Nobody waits for longer than this for a cart that doesn't come, and no longer than that before one that has stopped, whoever has flown already: then they are foes like any other.</summary>
    private const float Dawdles = 7, SeesItStand = 1.2f;

    /// <summary>They fly over the cart, one after another, each pair further out, and land behind it.</summary>
    private const float FliesHigh = 1.5f, FlySeconds = 1, FliesFar = 4f, FliesAside = 2.8f, Fans = 0.25f, Laughs = 1.2f, OnlyStrikes = 60;

    /// <summary>Whom the pony meets sticks to its nose for so long, flat, before they fly.</summary>
    private const float Sticks = 0.06f;

    /// <summary>So far before the cart they come up again, and for so long nobody is passed then.</summary>
    private const float Before = 7, Rises = 1;

    /// <summary>Whom it has passed throw something after it, as long as one sees who does: it is on its way for so long, and they reach so far. It comes down where the cart will be if it goes straight on, on red ground so wide: who steers round it is missed. All but the first throw one before it is there, too.</summary>
    private const float ThrowSeconds = 1.2f, ThrowsHigh = 2.6f, Reaches = 12, BallSize = 1.2f, BallWide = 1.9f, BallCosts = 0.2f, BallBruises = 0.05f;
    private const string Ball = "beach_ball";

    /// <summary>Who goes for its wheels runs to where it is so soon, and strikes from so near.</summary>
    private const float Soon = 0.5f, AtWheels = 2.4f;

    private readonly HashSet<CharacterState> threw = [], there = [];
    private SceneObject? ball;
    private Vector3 ballFrom, ballTo;
    private float thrownAt = float.MinValue;

    private readonly List<CharacterState> flown = [];
    private Vector3 middle, way;
    private int all;
    private bool hasSpoken, isLoose;
    private CharacterState? speaker;
    private float flewAt = float.MinValue, ranFrom = float.MaxValue, roseAt = float.MinValue, stands;

    public override float RoomAbove => 2.2f;

    protected override string? Tip => IsPassed ? null : "DriveIntoThem";

    protected override int Least => 1;

    protected override float Reads => 0;

    protected override bool IsAnswered => flown.Count > 0;

    /// <summary>However long it takes: whoever is before the pony flies.</summary>
    protected override float Longest => float.MaxValue;

    protected override float Patience => float.MaxValue;

    /// <summary>The cart has gone past all who are left, and they are after its wheels.</summary>
    public bool IsPassed { get; private set; }

    /// <summary>Somebody has flown.</summary>
    public bool IsMet => flown.Count > 0;

    /// <summary>All have.</summary>
    public bool IsSwept => IsDecided;

    protected override void Begin()
    {
        all = Crowd.Count;
        Grow(Crowd, Larger);
        if (gate == Fight)
        {
            var (here, ahead) = (Middle, ride.Way);
            for (var n = 0; n < all; n++)
                Put(Crowd[n], here + InRanks(n, (all + 1) / 2, Gap, ahead));
            GoForWheels();
            return;
        }

        (middle, way) = RowAt((all - 1) * Gap / 2);
        for (var n = 0; n < all; n++)
            Put(Crowd[n], PlaceOf(n));
    }

    protected override void Play(CharacterState hero)
    {
        var isBehind = !Crowd.All(flown.Contains) && Crowd.Except(flown).All(ride.HasPassed);
        if (isBehind && gate != Fight && !IsMet)
            ComeUpAgain(hero);
        else
            IsPassed |= IsSeen && isBehind;
        if (IsPassed || gate >= Fight && IsSeen && !IsMet || ball.Alive() != null)
            ThrowAt(hero);
        stands = ride.HasStopped && hasSpoken ? stands + Time.Delta : 0;
        if (!isLoose && (IsPassed || Since > Dawdles || stands > SeesItStand))
        {
            GoForWheels();
            if (gate == Stand && ride.HasStopped && Nearest(Crowd) is { } pleased)
                Say(pleased, "CartBraked");
        }

        foreach (var one in Crowd.Except(flown).ToArray())
        {
            if (ride.Meets(one))
            {
                if (Time.Seconds >= flewAt + Ripples) // else it meets them again in the next picture
                    Bowl(one, hero, isTouched: true);
            }
            else if (isLoose)
                RunAtWheels(one, hero);
            else if (gate > Fight && Time.Seconds < ranFrom + Runs && BattleUtil.ReachPos(one, hero, Scared))
                Flee(one, hero);
            else if (gate != Fight)
                one.pm?.RotateTo(hero.Object.Position);
        }

        if (!hasSpoken && Nearest(Crowd) is { } first && BattleUtil.ReachPos(first, hero, Heard) && !(gate == Fight && BattleUtil.ReachPos(first, hero, TooNear)))
        {
            (hasSpoken, speaker) = (true, first);
            Say(first, gate == Stand ? "CartWillBrake" : gate == Fight ? "CartWheels" : "CartAgain");
        }

        if (gate == Fight && speaker.Alive() is { } caller && BattleUtil.ReachPos(caller, hero, TooNear) && FightBubble.Standing is { } line && line.Speaker == caller.Object)
            line.End();

        if (flown.Count >= all || Crowd.All(flown.Contains))
            Decide(FlySeconds + Laughs);
    }

    /// <summary>Nobody drives round those who stand in the way, nor past the last of them.</summary>
    private void ComeUpAgain(CharacterState hero)
    {
        if (Time.Seconds < roseAt + Rises || !Navigation.Nearest(hero.Object.Position + ride.Way * Before, out var ground, Before / 2))
            return;
        (roseAt, ranFrom, isLoose, hasSpoken) = (Time.Seconds, float.MaxValue, false, true);
        (middle, way) = (ground, Maths.RightOf(ride.Way));
        for (var n = 0; n < Crowd.Count; n++)
        {
            Put(Crowd[n], PlaceOf(n));
            Rolling.Dust(Crowd[n].Object.Position);
        }

        Say(Crowd[Crowd.Count / 2], "CartNotReady");
    }

    /// <summary>Nobody drives past a crowd for nothing, nor straight at one that is ready.</summary>
    private void ThrowAt(CharacterState hero)
    {
        if (ball.Alive() is { } flies)
        {
            var gone = Math.Min(1, (Time.Seconds - thrownAt) / ThrowSeconds);
            flies.Position = Maths.Arc(ballFrom, ballTo, ThrowsHigh, gone);
            if (gone < 1)
                return;
            flies.Destroy();
            ball = null;
            Rolling.Dust(ballTo);
            return;
        }

        if (!ride.IsOn || !ride.MayThrow || Crowd.Except(flown).FirstOrDefault(one => one.IsStanding() && !threw.Contains(one) && BattleUtil.ReachPos(one, hero, Reaches) && BattleUtil.IsInView(one.Object.Position)) is not { } next)
            return;
        threw.Add(next);
        (thrownAt, ballFrom, ballTo) = (Time.Seconds, next.Object.Position + Vector3.UnitY, ride.In(ThrowSeconds));
        ball = Show(Ball, ballFrom, BallSize);
        next.GetComponent<ModelRenderer>()?.Act("attack1");
        if (ride.NoteBall(IsPassed) is { } word)
            Say(next, word, ThrowSeconds);
        AimAt(hero, next, ballTo, ThrowSeconds, isMet =>
        {
            if (!isMet)
                return;
            FightSounds.Tell("bump", hero);
            ThirdCamera.Shake(1);
            ride.Suffer(BallCosts);
        }, new Vector2(BallWide), costs: BallBruises);
    }

    private void GoForWheels()
    {
        isLoose = true;
        foreach (var one in Crowd.Except(flown))
        {
            LetGo(one);
            one.GetComponent<Monster_AI>().Alive()?.aiSkillHandler.Hold(OnlyStrikes); // who is told to drive into them isn't to find marked ground there
        }
    }

    /// <summary>To where the cart is about to be: nobody waits for it where they stand.</summary>
    private void RunAtWheels(CharacterState one, CharacterState hero)
    {
        if (gate != Fight || IsPassed || there.Contains(one))
            return;
        if (ride.IsOn && IsSeen && !BattleUtil.ReachPos(one, hero, AtWheels))
        {
            Station(one, ride.In(Soon));
            return;
        }

        if (!IsSeen)
            return;
        there.Add(one);
        LetGo(one);
    }

    /// <summary>Across the road, every other one a step behind: each has room.</summary>
    private Vector3 PlaceOf(int n) => middle + way * ((n - (all - 1) / 2f) * Gap) + Maths.RightOf(way) * (n % 2 * MathF.Sqrt(MathF.Max(0, Elbows * Elbows - Gap * Gap)));

    private void Flee(CharacterState one, CharacterState hero)
    {
        ranFrom = Math.Min(ranFrom, Time.Seconds);
        var off = Vector3.Normalize(Way(hero.Object.Position, one.Object.Position, ride.Way) + ride.Way);
        Station(one, one.Object.Position + off);
    }

    private void Bowl(CharacterState one, CharacterState hero, bool isTouched = false)
    {
        if (flown.Contains(one) || one == null || one.isDie)
            return;
        flewAt = Time.Seconds;
        flown.Add(one);
        FightSounds.Tell("bowled", one);
        var right = Maths.RightOf(ride.Way);
        var side = right * ((Vector3.Dot(one.Object.Position - hero.Object.Position, right) > 0 ? FliesAside : -FliesAside) * (1 + flown.Count / 2 * Fans)); // never over the cart
        var isLast = flown.Count == all;
        if (isTouched)
        {
            if (gate == Stand && FightBubble.Standing is { } line && Crowd.Any(other => other.Object == line.Speaker))
                line.End(); // the cart is the answer, and nothing lies over it
            ride.Bump(one, Sticks, isFirst: flown.Count == 1);
            one.CallLater(Fly, Sticks);
        }
        else
        {
            Fly();
        }

        if (gate != Stand)
            return;
        // They hold hands: where one goes all go.
        foreach (var (n, other) in Crowd.Except(flown).OrderBy(other => BattleUtil.V3ToV2Dis(other.Object.Position, one.Object.Position)).ToArray().Index())
            other.CallLater(() => Bowl(other, hero), Sticks + (n + 1) * Ripples);

        void Fly() => Lofted.Begin(one, ride.Way * FliesFar + side, FliesHigh, FlySeconds, 2, () =>
        {
            ride.NoteBump();
            if (isLast && gate != Fight)
                Say(one, gate == Stand ? "CartDidntBrake" : "WhyOnTheRoad", Laughs);
            one.CallLater(() => Calm(one, hero), isLast ? Laughs : 0.1f);
        }, isOneOfMany: !isTouched);
    }
}
