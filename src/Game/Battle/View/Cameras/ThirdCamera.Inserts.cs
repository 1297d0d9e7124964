using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// What words speak of is shown: a picture of a place or a thing by itself, for which the eye leaves whoever fights or talks.
public sealed partial class ThirdCamera
{
    /// <summary>Meanwhile it comes nearer by this share of the way.</summary>
    private const float InsertNears = 0.1f, InsertSeconds = 4;

    private (Vector3 Eye, Vector3 At, float Since, float Nears, float Seconds)? insert;

    /// <summary>Just now one sees what words speak of, and nobody who says them.</summary>
    public static bool IsAwayFromPeople => instance.Alive() is { insert: not null } or { Enabled: false };

    /// <summary>Until it gets nothing to look at any more.</summary>
    /// <param name="nears">By which share of the way it comes nearer, in so many seconds.</param>
    internal void LookOnlyAt((Vector3 Eye, Vector3 At)? picture, float nears = InsertNears, float seconds = InsertSeconds)
    {
        if (picture is null == insert is null)
            return;
        insert = picture is var (eye, at) ? (eye, at, Time.RealSeconds, nears, seconds) : null;
        Cut();
    }

    /// <summary>What words speak of stands there by itself; null in any other picture.</summary>
    private bool? IsInInsert(SceneObject unit) => insert is null || talkers.Count == 0 ? null : unit.GetComponent<CharacterState>() is { state: Modestatus.Tower };

    /// <returns>Whether there is such a picture.</returns>
    private bool ShowInsert()
    {
        if (insert is not var (eye, at, since, nears, seconds))
            return false;
        Object.Position = Vector3.Lerp(eye, at, nears * Math.Min(1, (Time.RealSeconds - since) / seconds));
        Object.LookAt(at);
        return true;
    }
}
