using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// His body: where he runs and leaps, how he lies, and how large he is. Some marks are himself: whoever has stepped aside finds him there, out of breath.
public partial class Boss_AI
{
    private const float GrowSeconds = 0.5f, Low = 0.3f;

    private const string Arrives = "Effect/Prefabs/Monster/Boss/";

    /// <summary>Who lies flat isn't flat.</summary>
    private const float Thick = 0.15f;

    /// <summary>His size before anything has changed it.</summary>
    private Vector3 usual;
    private bool isDrawnUp;

    /// <summary>How long he is on his way: along the ground, and in the air. He takes off so that he lands with his blow.</summary>
    private const float RunSeconds = 0.45f, RollSeconds = 0.7f, LeapSeconds = 0.9f, HighEnough = 1.5f, High = 2, Flat = 0.1f;

    private const float BeforeEdge = 0.4f, Back = 0.2f;

    /// <summary>While somebody steers he runs and flies no faster than an eye follows, in paces a second, and takes no longer for a way than this.</summary>
    private const float Followed = 6.5f, LongestWay = 0.75f;

    private Leap? leap;

    /// <summary>So fast he turns aside for the player's hero.</summary>
    private const float Swerves = 7, HerosHalf = 0.35f;

    /// <summary>In his last stand he runs all along what he has marked, and what strikes there comes up behind his heels.</summary>
    private bool IsAlongRed(float high) => IsAtHisStand && high is > 0 and < HighEnough;

    /// <summary>Who rolls fills his lane from this share of his way on.</summary>
    private const float InLaneFrom = 0.25f;

    /// <summary>Where he is on the middle of his lane.</summary>
    internal Vector3 OnLane { get; private set; }

    /// <summary>He draws himself up, and comes down there so soon.</summary>
    internal void ComeAlong(float high, int turns, Vector3 place, float lands)
    {
        var from = Object.Position;
        if (Navigation.Ray(from, place, out var edge, Navigation.WalkMask))
            place = edge.Position - Vector3.Normalize(place - from) * BeforeEdge;
        // Who runs gets past the hero, and then no further than the rim of his floor, where one sees him; in his last stand no further at all, so that he is open right there.
        // Who rolls stays in his lane, and comes to rest where all of him is beside them: both faces are seen.
        var past = turns > 0 && CharacterManager.IsSteered ? Math.Max(PastHero, ThirdCamera.HalfOf(Object) + HerosHalf) : PastHero;
        var (way, least) = (Vector3.Normalize(place - from), CharacterManager.Steered is { } hero ? Vector3.Distance(hero.Object.Position, from) + past : 0);
        for (var length = Vector3.Distance(from, place); high < HighEnough && length > least && (IsAtHisStand || Turn is null && Floor is var (middle, far) && !BattleUtil.ReachPos(place, middle, far)); length -= Back)
            place = from + way * length;
        if (!Navigation.Nearest(place, out var to, 1))
            return;
        OnLane = from;
        var nearer = turns > 0 && CharacterManager.IsSteered && to != from && Navigation.Nearest(to + Bodies.InLane(ThirdCamera.HeightOf(Object), to - from), out var seen, 1) ? seen - to : Vector3.Zero;
        var seconds = high > HighEnough ? LeapSeconds : turns > 0 ? RollSeconds : SecondsFor(from, to);
        if (IsAlongRed(high) && turns > 0)
        {
            // Who rolls has reached whoever stands there as it comes down, and is past them a moment later; who runs is at the end of his red by then.
            lands += seconds * Math.Min(1, past / Vector3.Distance(from, to));
            marksEnd = Time.Seconds + lands;
        }

        leap = new Leap(from, to, high, Time.Seconds + lands - seconds, Time.Seconds + lands) { Rolls = turns, Nearer = nearer, Swerve = turns > 0 ? null : Vector3.Zero };
        thisCs.pm!.RotateTo(to);
    }

    /// <summary>Who flies needs no way: he arrives right there so soon, whatever stands between.</summary>
    internal void FlyInto(Vector3 place, float high, float lands)
    {
        leap = new Leap(Object.Position, place, high, Time.Seconds + lands - SecondsFor(Object.Position, place), Time.Seconds + lands);
        thisCs.pm!.RotateTo(place);
    }

    /// <summary>How long he takes for a way, and at least.</summary>
    internal static float SecondsFor(Vector3 from, Vector3 to, float least = RunSeconds) => CharacterManager.IsSteered ? Math.Max(least, Math.Min(Vector3.Distance(from, to) / Followed, LongestWay)) : least;

    /// <summary>Where he comes down next, from the moment in which he draws himself up for it.</summary>
    public Vector3? LandsAt => leap?.To + (leap?.Swerve ?? leap?.Nearer);

    /// <summary>So high he is on his way there.</summary>
    internal float LeapsUp => leap?.High ?? 0;

    /// <summary>When he sets out for it.</summary>
    internal float? SetsOffAt => leap?.Begins;

    /// <summary>He has set out for it.</summary>
    internal bool IsOnTheWay => leap is { Begins: var begins } && Time.Seconds >= begins;

    /// <summary>He can't wait any longer for what he has marked, and sets out now.</summary>
    internal void SetOff(EffectBossWarn lane)
    {
        if (leap is not { Begins: var begins } || begins <= Time.Seconds)
            return;
        var sooner = begins - Time.Seconds;
        leap = leap with { Begins = Time.Seconds, Lands = leap.Lands - sooner };
        marksEnd -= sooner;
        lane.Hasten(sooner);
    }

    /// <summary>Whoever has left his lane is to be seen beside him: where it ends too early for that he comes to rest before he has passed them.</summary>
    internal void RollNoFurther(EffectBossWarn lane)
    {
        if (leap is not { Rolls: > 0 } || BesideHero(leap.To + leap.Nearer) == leap.To + leap.Nearer)
            return;
        var (way, seconds) = (leap.To - leap.From, leap.Lands - leap.Begins);
        for (var share = 1f; share * seconds > Time.Seconds - leap.Begins; share -= Back / way.Length())
        {
            var rest = leap.From + way * share + leap.Nearer;
            if (BesideHero(rest) != rest)
                continue;
            var sooner = seconds * (1 - share);
            leap = leap with { To = leap.From + way * share, Lands = leap.Lands - sooner };
            marksEnd -= sooner;
            lane.Hasten(sooner);
            return;
        }
    }

    /// <summary>He leaps somewhere at once, and nothing is marked there.</summary>
    internal void LeapTo(Vector3 place, float high) => leap = new Leap(Object.Position, place, high, Time.Seconds, Time.Seconds + LeapSeconds);

    /// <summary>Whoever has to dance does so on the ground, where one can strike him, and leaps on afterwards.</summary>
    private void ComeDown()
    {
        if (leap is not { High: > 0, To.Y: var ground })
            return;
        var here = Object.Position;
        Object.Position = here with { Y = ground };
        thisCs.HopFrom(here);
    }

    /// <summary>True until he has landed.</summary>
    private bool ComesAlong()
    {
        if (leap is not var (from, to, high, begins, lands))
            return false;
        if (Time.Seconds < begins)
        {
            aiSkillHandler.Stand(true);
            return true;
        }

        thisCs.pm!.nav.Enabled = false;
        if (leap.Swerve is { } aside)
            to += (leap.Swerve = Maths.MoveTowards(aside, BesideHero(to) - to, Swerves * Time.Delta)).Value;
        var gone = Math.Min(1, (Time.Seconds - begins) / (lands - begins));
        OnLane = Maths.Arc(from, to, high, gone);
        Object.Position = OnLane + leap.Nearer * Maths.Smooth(Math.Min(1, gone / InLaneFrom));
        for (; IsAlongRed(high) && leap.Blows < Vector3.Distance(from, to) * gone / BetweenBlows; leap.Blows++)
            EffectPool.Instance.Show(OnMarks, OnLane, LookSeconds);
        if (leap.Rolls > 0)
            Roll(to - from, gone * leap.Rolls); // who is round turns over on his way
        if (gone < 1)
            return true;
        Land();
        return false;
    }

    /// <summary>Where he would stand on the player's hero, or between them and whoever looks on, he goes on past them, or to their side.</summary>
    private Vector3 BesideHero(Vector3 rest)
    {
        if (CharacterManager.Steered is not { } hero || ThirdCamera.instance.Alive() is not { } camera)
            return rest;
        var (here, into, half) = (hero.Object.Position, camera.IntoPicture, ThirdCamera.HalfOf(Object) + HerosHalf);
        var (right, way) = (Maths.RightOf(into), BattleUtil.Flat(rest - here));
        var (deep, aside) = (Vector3.Dot(way, into), Vector3.Dot(way, right));
        if (deep > half || deep < -Before || Math.Abs(aside) > half)
            return rest;
        Vector3[] free = [rest + right * (half - aside), rest - right * (half + aside), rest + into * (half - deep)];
        return free.Where(place => !Navigation.Ray(rest, place, out _)).DefaultIfEmpty(rest).MinBy(place => Vector3.Distance(place, rest));
    }

    /// <summary>He is seen turned over that way, so high above his place; without a turn he stands again.</summary>
    /// <returns>How soon he touches the ground, if he <paramref name="falls"/> there.</returns>
    internal float Roll(Vector3 way, float turns, float high = 0, bool falls = false) =>
        thisCs.GetSkins().Max(skin => skin.Alive()?.Roll(way, turns, ThirdCamera.HeightOf(Object) / 2, high, falls)) ?? 0;

    private void Land()
    {
        if (LandsAt is not { } to || leap is not { Begins: var begins, Rolls: var rolls })
            return;
        leap = null;
        if (rolls > 0)
            Roll(Vector3.UnitZ, 0);
        if (Time.Seconds < begins)
            return;
        Object.Position = to;
        thisCs.pm!.nav.Enabled = true;
        Rolling.Dust(to);
        ThirdCamera.Shake(ActShake);
    }

    /// <summary>Until he is himself again he is seen turned over: he falls there, and gets up.</summary>
    /// <param name="way">Where he has fallen.</param>
    /// <param name="turns">A quarter lies flat, a half stands on his head.</param>
    internal void Lie(Vector3 way, float turns)
    {
        var middle = ThirdCamera.HeightOf(Object) / 2;
        var lands = Roll(way, turns, turns == 0 ? 0 : -middle * (1 - MathF.Abs(MathF.Cos(turns * MathF.Tau))) + Thick, falls: true);
        if (turns != 0)
            CallLater(Thud, lands);
    }

    private void Thud()
    {
        Rolling.Dust(Object.Position);
        FightSounds.Tell("bump", thisCs);
        ThirdCamera.Shake(1);
    }

    /// <summary>Goes on somewhere else.</summary>
    internal void Move(Vector3 place)
    {
        PutUp(place);
        thisCs.pm!.nav.Enabled = true;
    }

    /// <summary>Stands where nobody can walk to. He is seen to leap there.</summary>
    internal void PutUp(Vector3 place)
    {
        thisCs.pm!.nav.Enabled = false;
        var from = Object.Position;
        Object.Position = place;
        thisCs.HopFrom(from);
        Rolling.Dust(place);
    }

    /// <summary>Comes out of the ground, with a bang.</summary>
    internal void Rise()
    {
        foreach (var skin in thisCs.GetSkins())
            skin.Alive()?.Stay();
        Swell(usual * Low, usual);
        EffectPool.Instance.Show(Arrives + thisCs.GetMobaName(), Object.Position, LookSeconds);
        ThirdCamera.Shake(ActShake);
    }

    /// <summary>While somebody steers no guest is smaller than this: it is his evening.</summary>
    private void DrawHimselfUp()
    {
        const float least = 1.45f, most = 1.4f;
        if (isDrawnUp || IsChasing || !StoryRules.IsFirstTwo || !CharacterManager.IsSteered)
            return;
        isDrawnUp = true;
        if (ThirdCamera.HeightOf(Object) is > 0 and < least and var tall)
            Swell(Object.LocalScale, usual *= Math.Min(least / tall, most));
    }

    /// <summary>From now on he is so many times as large as usual; calm again, he is as he was, unless he stays like that.</summary>
    internal void Grow(float times, bool stays = false)
    {
        Swell(Object.LocalScale, usual * times);
        if (!stays)
            thisCs.OnDead += Shrink;

        void Shrink(CharacterState calm)
        {
            calm.OnDead -= Shrink;
            TakeOwnSize(); // the cut to his last blow hides it, and measures him
        }
    }

    /// <summary>For good: from now on so much of him is as large as he usually is.</summary>
    internal void Dwindle(float share) => Swell(Object.LocalScale, usual *= share);

    /// <summary>What has weighed on him is gone: he springs back to his own size, also while the world holds its breath.</summary>
    internal void SpringBack(float seconds) => Swell(Object.LocalScale, usual, seconds, isHeld: true);

    /// <summary>From this picture on he is as large as ever.</summary>
    internal void TakeOwnSize() => Swell(usual, usual);

    /// <summary>What he was in was small: for so long so much of him sits there, and then he has his own size again.</summary>
    internal void SitSmall(float share, float seconds)
    {
        const float springs = 0.25f;
        Swell(usual * share, usual * share, 0);
        thisCs.CallLater(() => Swell(usual * share, usual, springs), seconds);
    }

    private void Swell(Vector3 from, Vector3 to, float seconds = GrowSeconds, bool isHeld = false)
    {
        var tween = Object.GetOrAddComponent<GrowTween>();
        (tween.From, tween.To, tween.Seconds, tween.FollowsGameTime) = (from, to, seconds, !isHeld);
        tween.Replay();
    }

    /// <summary>From one place to another, along the ground or through the air.</summary>
    private sealed record Leap(Vector3 From, Vector3 To, float High, float Begins, float Lands)
    {
        /// <summary>Who is round turns over so often.</summary>
        public int Rolls { get; init; }

        /// <summary>Who rolls is seen to fill his lane: so far nearer to the eye than its middle.</summary>
        public Vector3 Nearer { get; init; }

        /// <summary>So far beside that place he comes to rest, if he would hide the player's hero there. Nothing where he leaps to an exact place, or stays in his lane.</summary>
        public Vector3? Swerve { get; set; }

        /// <summary>So often it has struck behind his heels.</summary>
        public int Blows { get; set; }
    }
}
