using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>A circle goes along with the hero for a while, and where it stays he comes, out of sight until then.</summary>
internal abstract class Stalks : Approach
{
    private readonly EffectBossWarn mark;
    private readonly float aims;

    /// <param name="aims">For so long it goes along.</param>
    protected Stalks(CharacterState unit, CharacterState hero, float wide, float aims, float comes)
        : base(unit, hero)
    {
        this.aims = aims;
        Place = hero.Object.Position;
        mark = Mark(Circle, Place, comes, 0, new Vector2(wide));
    }

    /// <summary>Where he comes.</summary>
    protected Vector3 Place { get; private set; }

    protected void Aim()
    {
        if (Since < aims)
            mark.GoTo(Place = Hero.Object.Position);
    }

    protected void Land() => Land(mark);

    /// <summary>Nearer to there, so fast.</summary>
    protected void Near(float pace) => GoTo(Maths.MoveTowards(Unit.Object.Position, Place with { Y = Unit.Object.Position.Y }, pace * Time.Delta));
}
