using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Goes up, is above the hero wherever they go, and comes down head first. Whoever leaves in time has him stuck with his tail up.</summary>
internal sealed class Dives(CharacterState unit, CharacterState hero) : Stalks(unit, hero, Wide, Aims, Lands)
{
    private const float Wide = 0.95f, High = 3.4f, Pace = 7;

    /// <summary>When he goes up, from when on he no longer follows, when he falls, and when he is down.</summary>
    private const float Rises = 0.3f, Aims = 1.05f, Falls = 1.8f, Lands = 2.1f;

    /// <summary>So much of him is in the ground.</summary>
    private const float Stuck = 0.3f;

    public override bool Play()
    {
        Aim();
        if (Since < Rises)
        {
            Unit.pm!.RotateTo(Place);
            return false;
        }

        Near(Since < Falls ? Pace : float.MaxValue);
        var falls = Math.Clamp((Since - Falls) / (Lands - Falls), 0, 1);
        Pose(High * Maths.Smooth((Since - Rises) / (Aims - Rises)) * (1 - falls * falls), 1 + falls / 2);
        if (Since < Lands)
            return false;
        Rolling.Dust(Place);
        Land();
        if (HasMet)
            Pose(0);
        else
            Pose(-Stuck * Tall, 0.5f);
        return true;
    }
}
