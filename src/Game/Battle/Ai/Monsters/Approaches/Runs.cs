using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Draws back, and runs along a lane, past everybody. Some don't know when to stop, and come back again.</summary>
internal sealed class Runs : Approach
{
    private const float LaneWidth = 0.6f, Beyond = 1.2f, Pace = 9, DrawsBack = 0.8f;

    /// <summary>How long he glares before, and before he comes back.</summary>
    private const float Glares = 1.5f, GlaresAgain = 1.05f;

    private int times;
    private Vector3 way;
    private float left, glares, runsAt;
    private EffectBossWarn mark = null!;

    public Runs(CharacterState unit, CharacterState hero, int times)
        : base(unit, hero)
    {
        this.times = times;
        Aim(Glares);
    }

    public override bool Play()
    {
        if (Since < runsAt)
        {
            Unit.pm!.RotateTo(Unit.Object.Position + way);
            Unit.pm.FastMove(-way * (DrawsBack / glares * Time.Delta), false);
            return false;
        }

        var step = Math.Min(left, Pace * Time.Delta);
        left -= step;
        Unit.pm!.FastMove(way * step, false);
        if (mark.Meets(Hero) && BattleUtil.ReachPos(Unit.Object.Position, Hero.Object.Position, LaneWidth))
            Strike();
        if (left > 0)
            return false;
        if (HasMet || --times == 0)
            return true;
        Aim(GlaresAgain);
        return false;
    }

    private void Aim(float seconds)
    {
        var there = BattleUtil.Flat(Hero.Object.Position - Unit.Object.Position);
        (way, left, glares, runsAt) = (Vector3.Normalize(there), there.Length() + Beyond, seconds, Since + seconds);
        mark = Mark(Lane, Unit.Object.Position, seconds + (left - Beyond / 2) / Pace, Maths.Bearing(way), new Vector2(LaneWidth, left));
        mark.Flies = (left - Beyond / 2) / Pace;
        mark.FillIn(seconds); // it stays red until he is through
    }
}
