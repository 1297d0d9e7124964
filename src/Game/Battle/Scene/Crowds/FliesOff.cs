using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>That was it for somebody: they fly off in a high arc that one can follow, across the picture and best beyond the edge of the ground. Water swallows them with a splash; on the ground they come down flat, with all their weight, bounce once, and lie there. Each goes in a way of their own (<see cref="Knack"/>).</summary>
public sealed class FliesOff : Component
{
    /// <summary>They fly at least so far, and so far beyond the edge; further than that they come down on the ground.</summary>
    private const float Least = 3, Beyond = 1.3f, Farthest = 8;

    /// <summary>A pace takes so long, and the shortest flight so long: nobody hangs in the air.</summary>
    private const float SecondsOfPace = 0.12f, Shortest = 0.6f, Turns = 1.25f;

    /// <summary>Who lies there is so thick. For so long they stay flat where they came down; then they bounce, for so long, so high and so far on.</summary>
    private const float Thick = 0.15f, Holds = 0.08f, BounceSeconds = 0.24f, BounceHigh = 0.3f, BouncesOn = 0.6f, Lies = 9;

    /// <summary>The highest goes so much higher than asked for.</summary>
    private const float Raised = 0.25f;

    /// <summary>Whom one blow sends off go one after another. Whoever waits leans back first.</summary>
    private const float Next = 0.09f, LeansBack = 0.05f;

    /// <summary>So many degrees from where they were struck to they may fly, in such steps: each costs so much, and so does a place that lies dry, or that somebody else comes down on. Nobody comes down on the hero.</summary>
    private const float MostBent = 90, Bends = 15, BendCosts = 0.25f, Dry = 0.7f, Taken = 3, Apart = 1.6f;

    /// <summary>Whoever lies there takes so many times their height. Where a place is taken the next one is so far behind or before it, up to so many rows.</summary>
    private const float Lain = 1.2f;
    private const int Rows = 3;

    /// <summary>From beside the hero one sees so far across the picture and into it, in paces. Towards oneself they hardly fly: they would hide the hero.</summary>
    private const float SeesAcross = 5.5f, SeesInto = 3.8f, SeesNear = 0.6f;

    /// <summary>So long before the end of their way they begin to grow small.</summary>
    private const float Shrinks = 0.18f;

    /// <summary>After this share of it they are drawn where the picture has room for them.</summary>
    private const float IsSeen = 0.45f;

    private CharacterState unit = null!, hero = null!;
    private Vector3 from, to;
    private float high, since, seconds, begins;
    private Knack own;
    private bool isOff, isLeaving, isGone, isWet;

    /// <param name="way">To which side.</param>
    /// <param name="lifted">So high above the ground it begins.</param>
    /// <param name="begins">Turned over so far already.</param>
    /// <param name="isStraight">That way and no other.</param>
    public static void Begin(CharacterState unit, CharacterState hero, Vector3 way, float high = 1.8f, float lifted = 0, float begins = 0, bool isStraight = false)
    {
        if (unit.Alive() is not { isDie: false } || unit.GetComponent<FliesOff>() != null)
            return;
        var (others, place, knack) = (World.FindComponents<FliesOff>().Where(static one => !one.isGone).ToArray(), unit.Object.Position, Knack.Of(unit));
        var made = unit.Object.AddComponent<FliesOff>();
        (made.unit, made.hero, made.own, made.from, made.to) = (unit, hero, knack, place + Vector3.UnitY * lifted, ComesDown(place, Vector3.Normalize(BattleUtil.Flat(way)), hero.Object.Position, others, isStraight ? 0 : MostBent, Math.Max(Apart, ThirdCamera.HeightOf(unit.Object) * Lain)));
        var far = BattleUtil.V3ToV2Dis(place, made.to);
        (made.high, made.begins, made.since, made.seconds) = (high * (knack.High + Raised), begins, others.Select(static one => one.since + Next).Append(Time.Seconds).Max(), Math.Max(Shortest, far * SecondsOfPace));
        if (Navigation.IsBeyond(made.to))
            made.to.Y -= FieldSight.Below;
        Lofted.SetOutOfReach(unit, true);
        unit.GetComponent<Monster_AI>()?.StartEscape(unit.Object);
        unit.GetComponent<Tumble>().Alive()?.Enabled = false;
        unit.GetComponent<Toppled>().Alive()?.Enabled = false;
        if (unit.pm is { nav: { } feet })
            feet.Enabled = false;
        FightSounds.Tell("spring", unit);
    }

    /// <summary>From 0 to 1 as they set off: from then on it only matters that one sees them.</summary>
    internal float Leaves { get; private set; }

    protected override void OnFrame()
    {
        if (isGone)
        {
            if (!isWet)
                Bounce();
            return;
        }

        var share = Math.Clamp((Time.Seconds - since) / seconds, 0, 1);
        Leaves = Maths.Smooth(share / IsSeen);
        Object.Position = Maths.Arc(from, to, high, share);
        if (share > 0 && !isOff)
        {
            isOff = true;
            unit.Gesture(own.Limbs);
            if (hero == CharacterManager.Steered && !GameLibrary.CheckSceneType(SceneType.TD) && IsLast)
                Bang.HoldFrame(CharacterState.LastOfWave);
        }

        Turn(share > 0 ? share : -LeansBack / Turns, 0);
        if (!isLeaving && (1 - share) * seconds < Shrinks && IsOverWater)
        {
            isLeaving = true;
            unit.Leave(Shrinks);
        }

        if (share < 1 && !unit.isDie)
            return;
        (isGone, isWet) = (true, isLeaving);
        unit.Gesture(null);
        if (isWet)
        {
            CharacterState.Splash(Seen with { Y = to.Y });
            GameLibrary.SetCsInvisible(unit, true);
        }
        else
        {
            unit.Thud();
            foreach (var skin in unit.GetSkins())
                skin.Alive()?.Break(Wreck.Limp, Lies);
        }

        FightSounds.Tell("bump", unit);
        (unit.Invincible, unit.Keeps, unit.Braced, unit.Paced) = (false, 0, 1, 1);
        unit.Hp(unit.maxHp, HUDType.DamagePlayer, false, hero, false);
    }

    protected override void OnReturnedToPool()
    {
        Lofted.SetOutOfReach(unit, false);
        GameLibrary.SetCsInvisible(unit, false);
        unit.Lean(Vector3.UnitZ, 0);
        unit.GetComponent<Monster_AI>()?.StartEscape(null);
        Destroy();
    }

    /// <summary>Turned over so far that they come down flat, on their back or their face: there all of them is on the ground.</summary>
    private void Turn(float share, float up)
    {
        var ends = MathF.Floor(begins) + Turns + own.MoreTurns;
        var lower = (ThirdCamera.HeightOf(Object) / 2 - Thick) * share * share;
        unit.Pose(Vector3.Transform(to - from, Maths.Turn(begins == 0 ? own.Aside : 0, Vector3.UnitY)), begins + (ends - begins) * share, up - lower);
    }

    /// <summary>What is left of the flight once they have touched the ground.</summary>
    private void Bounce()
    {
        var share = Math.Clamp((Time.Seconds - since - seconds - Holds) / BounceSeconds, 0, 1);
        Object.Position = to + Vector3.Normalize(BattleUtil.Flat(to - from)) * (BouncesOn * share);
        Turn(1, BounceHigh * Maths.Thrown(share));
        Enabled = share < 1;
    }

    private Vector3 Seen => unit.GetComponent<ModelRenderer>()?.Foot ?? to;

    private bool IsOverWater => FieldSight.Below > 0 && Navigation.IsBeyond(Seen);

    /// <summary>Nobody is left of their wave: one sees one's best blow land.</summary>
    private bool IsLast => SceneBaseManager.instance.Alive()?.enemy.Exists(other => other != unit && other.IsStanding() && other.GetComponent<FliesOff>() is not { isOff: true }) == false;

    /// <summary>About there, where one sees it: nobody flies out of the picture.</summary>
    private static Vector3 ComesDown(Vector3 place, Vector3 way, Vector3 hero, FliesOff[] others, float most, float room)
    {
        var (best, least) = (place + way * Least, float.MaxValue);
        var (into, right) = (ThirdCamera.Into, Maths.RightOf(ThirdCamera.Into));
        for (var bent = -most; bent <= most; bent += Bends)
        {
            var to = Vector3.Transform(way, Maths.Turn(bent, Vector3.UnitY));
            var isWet = Navigation.Ray(place, place + to * Farthest, out var edge);
            var far = isWet ? Math.Max(Least, BattleUtil.V3ToV2Dis(edge.Position, place) + Beyond) : Farthest;
            const float step = 0.4f;
            while (far > Least && Outside(place + to * far) > 0)
                (far, isWet) = (far - step, false);
            for (var row = 0; row < Rows; row++)
            {
                var end = place + to * (isWet ? far + row * room : Math.Max(Least, far - row * room));
                var cost = Outside(end) + BendCosts * (MathF.Abs(bent) / Bends + row) + (isWet ? 0 : Dry) + (BattleUtil.ReachPos(hero, end, Apart) ? Farthest : 0)
                    + others.Sum(one => Math.Max(0, 1 - BattleUtil.V3ToV2Dis(one.to, end) / room)) * Taken;
                if (cost < least)
                    (best, least) = (end, cost);
            }
        }

        return best;

        float Outside(Vector3 there)
        {
            var off = there - hero;
            var (deep, aside) = (Vector3.Dot(off, into), MathF.Abs(Vector3.Dot(off, right)));
            return Math.Max(0, aside - SeesAcross) + Math.Max(0, Math.Max(deep - SeesInto, -deep - SeesNear));
        }
    }
}
