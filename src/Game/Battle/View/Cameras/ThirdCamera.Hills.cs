using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// Dunes and banks don't make way, and who fights may stand right behind one: then the eye rises until it looks over it.
public sealed partial class ThirdCamera
{
    /// <summary>It rises by steps of so many degrees, and a little higher than needed: the hero walks on meanwhile.</summary>
    private const float HillStep = 3, OverHillsBy = 5;

    /// <summary>It rises quickly and sinks slowly.</summary>
    private const float RiseSeconds = 0.15f, SinkSeconds = 0.8f;

    /// <summary>So much room is left below the eye and beside it, and so high above the ground the hero's feet and breast are.</summary>
    private const float UnderEye = 0.4f, BesideEye = 0.8f, Feet = 0.3f, Breast = 0.6f;

    private float overHills, overHillsPace;

    private void RiseOverHills(SceneObject player)
    {
        var goal = SceneBaseManager.instance == null || isPraising || talkers.Count > 0 ? 0 : LeastOverHills(player);
        if (Time.Frame <= cutUntil)
            (overHills, overHillsPace) = (goal, 0);
        else
            overHills = Maths.SmoothDamp(overHills, goal, ref overHillsPace, goal > overHills ? RiseSeconds : SinkSeconds, Time.Delta);
    }

    /// <summary>How much higher the eye has to lie for the hero to be seen.</summary>
    private float LeastOverHills(SceneObject player)
    {
        var higher = 0f;
        while (_angle + steep + higher < Overhead && IsHidden(higher - OverHillsBy))
            higher += HillStep;
        return higher;

        bool IsHidden(float from)
        {
            var (foot, eye) = (FootOf(player), Goal(player, from) - Vector3.UnitY * UnderEye);
            var (feet, breast) = (foot + Vector3.UnitY * Feet, foot + Vector3.UnitY * Breast);
            var aside = Vector3.Normalize(Vector3.Cross(Vector3.UnitY, eye - foot)) * BesideEye;
            return Scenery.Current.IsBehindHill(feet, eye - feet) || Scenery.Current.IsBehindHill(breast, eye + aside - breast) || Scenery.Current.IsBehindHill(breast, eye - aside - breast);
        }
    }
}
