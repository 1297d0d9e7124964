using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// A green stretch of a bar that fills while the hero gathers something. A touch while the bar ends there, and the thing is in
/// the bag at once; one that comes too early or too late costs nothing, and who doesn't touch only takes longer.
/// </summary>
public sealed class RightMoment : Component
{
    private const float Earliest = 0.35f, Latest = 0.65f, Length = 0.18f;

    /// <summary>Nobody is as quick as a picture.</summary>
    private const float Lenience = 0.03f;

    /// <summary>Of the whole bar.</summary>
    public float width;
    public SceneObject hint;

    private Vector3? home;
    private float from;

    /// <summary>How full the bar is when nobody could say that it's too early or too late.</summary>
    public float Middle => from + Length / 2;

    /// <summary>Each thing has its own moment.</summary>
    public void Begin(bool isThere)
    {
        Object.Active = hint.Active = isThere;
        home ??= Object.LocalPosition;
        from = Looks.Range(Earliest, Latest);
        Object.LocalPosition = home.Value + new Vector3(from * width, 0, 0);
    }

    /// <summary>
    /// Whether the player touches the panel, or strikes the space bar, just now that so much of the bar is full.
    /// </summary>
    public bool IsMet(float share)
    {
        if (!Object.Active || !Input.WentDown(Key.Space)
            && !(Input.PointerWentDown && TouchRouter.Find(Input.Pointer) is { } touched && touched.IsBelow(Object.Parent!)))
            return false;
        Object.Active = hint.Active = false;
        if (share < from - Lenience || share > from + Length + Lenience)
            return false;
        AudioController.Instance.PlayUISound("star-lands", false, true);
        return true;
    }
}
