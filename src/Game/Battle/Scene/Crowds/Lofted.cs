using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Somebody goes up into the air, turns over and comes down elsewhere, and each of several in a way of their own (<see cref="Knack"/>). Nobody meets a foe up there; what it does to them is said by whoever has sent them.</summary>
internal sealed class Lofted : Component
{
    /// <summary>Whoever stands there a little longer leans back first, by this share of a turn.</summary>
    private const float LeansBack = 0.05f;

    private CharacterState unit = null!;
    private Vector3 way;
    private float since, seconds, gone, high, from, to, turns;
    private Action? lands;
    private Knack? own;

    /// <param name="way">How far along the ground.</param>
    /// <param name="seconds">By then they have landed.</param>
    /// <param name="from">How high they begin.</param>
    /// <param name="to">How high what they land on is.</param>
    /// <param name="isOneOfMany">Others go up right before or after them.</param>
    public static void Begin(CharacterState unit, Vector3 way, float high, float seconds, float turns, Action? lands = null, float from = 0, float to = 0, bool isOneOfMany = false)
    {
        var made = unit.Object.GetOrAddComponent<Lofted>();
        (made.unit, made.way, made.high, made.seconds, made.gone, made.turns, made.lands, made.from, made.to, made.since, made.own, made.Enabled) = (unit, BattleUtil.Flat(way), high, seconds, 0, turns, lands, from, to, Time.Seconds, null, true);
        SetOutOfReach(unit, true);
        if (isOneOfMany)
            made.TakeOwnWay();
    }

    /// <summary>For those who strike, foes in the air aren't there.</summary>
    public static void SetOutOfReach(CharacterState unit, bool isUp)
    {
        if (unit.state == Modestatus.Monster)
            unit.SetOutOfReach(isUp);
    }

    protected override void OnFrame()
    {
        if (gone == 0 && own == null && unit.state == Modestatus.Monster && World.FindComponents<Lofted>().Any(other => other != this && other.Enabled && other.since == since))
            TakeOwnWay();
        var (airtime, late) = own is { } knack ? (knack.Airtime, knack.Late) : (1, 0);
        var flight = (Time.Seconds - since) / seconds;
        var share = Math.Clamp((flight - (1 - airtime) * late) / airtime, 0, 1);
        if (!unit.isDie)
            unit.pm?.FastMove(way * (share - gone), false);
        gone = Math.Max(share, float.Epsilon);
        var ahead = way == default ? Vector3.UnitZ : way;
        if (own is { } its && turns % 1 == 0)
            ahead = Vector3.Transform(ahead, Maths.Turn(its.Aside, Vector3.UnitY));
        unit.Pose(ahead, share > 0 ? turns * share : -LeansBack * flight / Math.Max(1 - airtime, 0.01f), Maths.Lerp(from, to, share) + high * Maths.Thrown(share));
        if (share < 1 && !unit.isDie)
            return;
        Come();
        if (unit.isDie)
            return;
        Rolling.Dust(Object.Position);
        FightSounds.Tell("bowled", unit);
        if (to == 0 && turns % 1 == 0)
            unit.Stumble(way);
        lands?.Invoke();
    }

    protected override void OnReturnedToPool()
    {
        Come();
        Destroy();
    }

    /// <summary>One bang has sent several of them up: they are no block.</summary>
    private void TakeOwnWay()
    {
        var knack = Knack.Of(unit);
        (own, high) = (knack, high * knack.High);
        if (turns >= 1)
            turns += knack.MoreTurns;
        unit.Gesture(knack.Limbs);
    }

    private void Come()
    {
        Enabled = false;
        SetOutOfReach(unit, false);
        if (own != null)
            unit.Gesture(null);
        unit.Lean(Vector3.UnitZ, 0);
    }
}
