using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Goes into the ground: a trail of dust comes nearer, and he is up again where the hero stood. Whoever has left by then has him stuck half-way.</summary>
internal sealed class Burrows(CharacterState unit, CharacterState hero) : Stalks(unit, hero, Wide, Aims, Comes)
{
    private const float Wide = 0.9f, Pace = 6, High = 0.9f, BetweenClouds = 0.11f;

    /// <summary>How long he needs to get in, from when on he no longer follows, when he is there, and when he has landed again.</summary>
    private const float Sinks = 0.5f, Aims = 1.2f, Comes = 2.1f, Lands = 2.4f;

    /// <summary>So much of him is still in the ground.</summary>
    private const float Stuck = 0.45f;

    private float nextCloud;
    private bool isUp;

    public override bool Play()
    {
        Aim();
        if (Since < Comes)
        {
            Pose(-Tall * 1.1f * Maths.Smooth(Since / Sinks));
            if (Since > Sinks)
                Near(Pace);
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
            Rolling.Dust(Place);
            Land();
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
