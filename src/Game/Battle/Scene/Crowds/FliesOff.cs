using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>That was it for somebody: they fly off in a high arc that one can follow, beyond the edge of the ground. There they are gone, with a splash where there is water.</summary>
public sealed class FliesOff : Component
{
    /// <summary>They fly at least so far, and so far beyond the edge; further than that they come down on the ground.</summary>
    private const float Least = 3.6f, Beyond = 1.3f, Farthest = 8;

    /// <summary>A pace takes so long, and the shortest flight so long.</summary>
    private const float SecondsOfPace = 0.2f, Shortest = 0.9f, Turns = 1.5f;

    /// <summary>Whom one blow sends off go one after another, and each a way of their own, so many degrees beside the last: one sees who flies where. Whoever waits leans back first.</summary>
    private const float Next = 0.11f, Fan = 16, LeansBack = 0.05f;

    /// <summary>So long before the end of their way they begin to grow small.</summary>
    private const float Leaves = 0.18f;

    private CharacterState unit = null!, hero = null!;
    private Vector3 from, to;
    private float high, since, seconds, begins;
    private bool isLeaving, isGone;

    /// <param name="way">To which side.</param>
    /// <param name="lifted">So high above the ground it begins.</param>
    /// <param name="begins">Turned over so far already.</param>
    public static void Begin(CharacterState unit, CharacterState hero, Vector3 way, float high = 1.8f, float lifted = 0, float begins = 0)
    {
        if (unit.Alive() is not { isDie: false } || unit.GetComponent<FliesOff>() != null)
            return;
        var (others, place, to) = (World.FindComponents<FliesOff>().Where(static one => !one.isGone).ToArray(), unit.Object.Position, Vector3.Normalize(BattleUtil.Flat(way)));
        if (others.Count(one => Vector3.Dot(Vector3.Normalize(BattleUtil.Flat(one.to - one.from)), to) > MathF.Cos(Fan / 2 * Maths.Radians)) is > 0 and var same)
            to = Vector3.Transform(to, Maths.Turn((same % 2 == 0 ? -1 : 1) * ((same + 1) / 2) * Fan, Vector3.UnitY));
        var made = unit.Object.AddComponent<FliesOff>();
        var far = Navigation.Ray(place, place + to * Farthest, out var edge) ? Math.Max(Least, BattleUtil.V3ToV2Dis(edge.Position, place) + Beyond) : Farthest;
        (made.unit, made.hero, made.from, made.to) = (unit, hero, place + Vector3.UnitY * lifted, place + to * far);
        (made.high, made.begins, made.since, made.seconds) = (high, begins, others.Select(static one => one.since + Next).Append(Time.Seconds).Max(), Math.Max(Shortest, far * SecondsOfPace));
        if (Navigation.IsBeyond(made.to))
            made.to.Y -= FieldSight.Below;
        ThirdCamera.Follow(place, made.to, high, made.since + made.seconds - Time.Seconds);
        Lofted.SetOutOfReach(unit, true);
        unit.GetComponent<Monster_AI>()?.StartEscape(unit.Object);
        unit.GetComponent<Tumble>().Alive()?.Enabled = false;
        if (unit.pm is { nav: { } feet })
            feet.Enabled = false;
        FightSounds.Tell("spring", unit);
    }

    protected override void OnFrame()
    {
        if (isGone)
            return;
        var share = Math.Clamp((Time.Seconds - since) / seconds, 0, 1);
        Object.Position = Maths.Arc(from, to, high, share);
        unit.Pose(to - from, begins + (share > 0 ? Turns * share : -LeansBack), 0);
        if (!isLeaving && (1 - share) * seconds < Leaves)
        {
            isLeaving = true;
            unit.Leave(Leaves);
        }

        if (share < 1 && !unit.isDie)
            return;
        isGone = true;
        if (FieldSight.Below > 0 && Navigation.IsBeyond(to))
            CharacterState.Splash(to);
        else
            Rolling.Dust(to);
        FightSounds.Tell("bump", unit);
        GameLibrary.SetCsInvisible(unit, true);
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
}
