using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Goes into the ground: a trail of dust comes nearer, and he is up again where the hero stood. Whoever has left by then has him stuck half-way.</summary>
internal sealed class Burrows : Approach
{
    private const float Wide = 0.9f, Pace = 6, High = 0.9f, BetweenClouds = 0.11f;

    /// <summary>How long he needs to get in, from when on he no longer follows, when he is there, and when he has landed again.</summary>
    private const float Sinks = 0.5f, Aims = 1.2f, Comes = 2.1f, Lands = 2.4f;

    /// <summary>So much of him is still in the ground.</summary>
    private const float Stuck = 0.45f;

    private readonly EffectBossWarn mark;
    private Vector3 place;
    private float nextCloud;
    private bool isUp;

    public Burrows(CharacterState unit, CharacterState hero)
        : base(unit, hero)
    {
        place = hero.Object.Position;
        mark = Mark(Circle, place, Comes, 0, new Vector2(Wide));
    }

    public override bool Play()
    {
        if (Since < Aims)
            mark.GoTo(place = Hero.Object.Position);
        if (Since < Comes)
        {
            Pose(-Tall * 1.1f * Maths.Smooth(Since / Sinks));
            if (Since > Sinks)
            {
                var way = BattleUtil.Flat(place - Unit.Object.Position);
                GoTo(Unit.Object.Position + way * Math.Min(1, Pace * Time.Delta / Math.Max(way.Length(), 0.01f)));
            }

            if (Since > nextCloud)
            {
                nextCloud = Since + BetweenClouds;
                Rolling.Dust(Unit.Object.Position);
            }

            return false;
        }

        if (!isUp)
        {
            isUp = true;
            Rolling.Dust(place);
            Strike(place, Wide);
        }

        if (!HasMet)
        {
            Pose(-Stuck * Tall);
            return true;
        }

        Pose(Maths.Arc(default, default, High, Math.Min(1, (Since - Comes) / (Lands - Comes))).Y);
        return Since >= Lands;
    }
}
