using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Somebody goes up into the air, turns over and comes down elsewhere. Nobody meets a foe up there; what it does to them is said by whoever has sent them.</summary>
internal sealed class Lofted : Component
{
    private CharacterState unit = null!;
    private Vector3 way;
    private float seconds, left, high, from, to, turns;
    private Action? lands;

    /// <param name="way">How far along the ground.</param>
    /// <param name="from">How high they begin.</param>
    /// <param name="to">How high what they land on is.</param>
    public static void Begin(CharacterState unit, Vector3 way, float high, float seconds, float turns, Action? lands = null, float from = 0, float to = 0)
    {
        var made = unit.Object.GetOrAddComponent<Lofted>();
        (made.unit, made.way, made.high, made.seconds, made.left, made.turns, made.lands, made.from, made.to, made.Enabled) = (unit, BattleUtil.Flat(way), high, seconds, seconds, turns, lands, from, to, true);
        SetOutOfReach(unit, true);
    }

    /// <summary>For those who strike, foes in the air aren't there.</summary>
    public static void SetOutOfReach(CharacterState unit, bool isUp)
    {
        if (unit.state == Modestatus.Monster)
            (unit.Invincible, unit.Invisible) = (isUp, isUp);
    }

    protected override void OnFrame()
    {
        var step = Math.Min(left, Time.Delta);
        left -= step;
        if (!unit.isDie)
            unit.pm?.FastMove(way * (step / seconds), false);
        var share = 1 - left / seconds;
        unit.Pose(way == default ? Vector3.UnitZ : way, turns * share, Maths.Lerp(from, to, share) + 4 * high * share * (1 - share));
        if (left > 0 && !unit.isDie)
            return;
        Come();
        if (unit.isDie)
            return;
        Rolling.Dust(Object.Position);
        FightSounds.Tell("bowled", unit);
        lands?.Invoke();
    }

    protected override void OnReturnedToPool()
    {
        Come();
        Destroy();
    }

    private void Come()
    {
        Enabled = false;
        SetOutOfReach(unit, false);
        unit.Lean(Vector3.UnitZ, 0);
    }
}
