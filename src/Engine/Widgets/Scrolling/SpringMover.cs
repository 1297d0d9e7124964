using System.Numerics;

namespace Harbour.Engine;

/// <summary>
/// Lets the panel on its object glide to a place, its clipped window staying where it is. Enabling starts it; it ends by
/// itself.
/// </summary>
public sealed class SpringMover : Component
{
    private const float Near = 0.5f;

    /// <summary>Called once the place is reached.</summary>
    [NotContent] public Action? Finished;

    /// <summary>Local position to go to.</summary>
    [Content] public Vector3 Target { get; set; }

    [Content] public float Strength { get; set; } = 8;

    /// <summary>The mover of a panel's object, added at rest when missing.</summary>
    public static SpringMover Of(SceneObject target)
    {
        if (target.GetComponent<SpringMover>() is { } known)
            return known;
        var made = target.AddComponent<SpringMover>();
        made.Enabled = false;
        return made;
    }

    /// <summary>Sends a panel's object to a local position.</summary>
    public static SpringMover Begin(SceneObject target, Vector3 place, float strength = 8)
    {
        var mover = Of(target);
        (mover.Target, mover.Strength, mover.Enabled) = (place, strength, true);
        return mover;
    }

    protected internal override void OnFrame()
    {
        var way = Target - Object.LocalPosition;
        var isThere = way.Length() < Near;
        Move(isThere ? way : way * Springs.Share(Strength, Time.RealDelta));
        if (!isThere)
            return;
        Enabled = false;
        Finished?.Invoke();
    }

    private void Move(Vector3 way)
    {
        if (GetComponent<ScrollView>() is { } view)
        {
            view.MoveRelative(way);
            return;
        }

        Object.LocalPosition += way;
        if (GetComponent<Panel>() is { } panel)
            panel.ClipOffset -= new Vector2(way.X, way.Y);
    }
}

/// <summary>Lets the scroll view above come to rest with one child of its object in the middle.</summary>
public sealed class CentreOnChild : Component
{
    /// <summary>Told the child that comes to the middle, after drags too.</summary>
    [NotContent] public Action<SceneObject>? Centred;

    /// <summary>Called when the movement has ended.</summary>
    [NotContent] public Action? Finished;

    [Content] public float Strength { get; set; } = 8;

    /// <summary>A drag of this length goes on to the next child, even when the present one is still nearest; 0: never.</summary>
    [Content] public float NextPageThreshold { get; set; }

    /// <summary>The child in the middle, or on its way there.</summary>
    public SceneObject? Current { get; private set; }

    /// <summary>Centres on the child nearest to where the present movement would end.</summary>
    public void Recentre()
    {
        if (Object.GetComponentAbove<ScrollView>() is not { } view || !IsActiveAndEnabled)
            return;
        var momentum = view.currentMomentum;
        var rest = Middle(view) - Springs.Dampen(ref momentum, view.dampenStrength, 10);
        var nearest = Nearest(rest);
        if (NextPageThreshold > 0 && nearest != null && nearest == Current)
            nearest = Neighbour(nearest, view);
        if (nearest != null)
            CentreOn(nearest);
    }

    /// <summary>Moves a child to the middle, and says so unless asked not to.</summary>
    public void CentreOn(SceneObject child, bool tell = true)
    {
        if (Object.GetComponentAbove<ScrollView>() is not { panel: { } panel } view)
            return;
        Current = child;
        view.currentMomentum = Vector3.Zero;
        var way = view.Object.ToLocal(Middle(view)) - view.Object.ToLocal(child.Position);
        way = new Vector3(view.canMoveHorizontally ? way.X : 0, view.canMoveVertically ? way.Y : 0, 0);
        SpringMover.Begin(panel.Object, panel.Object.LocalPosition + way, Strength).Finished = Finished;
        if (tell)
            Centred?.Invoke(child);
    }

    protected internal override void OnEnabled()
    {
        if (Object.GetComponentAbove<ScrollView>() is { } view)
            view.centerOnChild = this;
    }

    protected internal override void OnDisabled()
    {
        if (Object.GetComponentAbove<ScrollView>() is { } view && view.centerOnChild == this)
            view.centerOnChild = null;
    }

    private static Vector3 Middle(ScrollView view)
    {
        var region = view.panel!.FinalRegion;
        return view.Object.ToWorld(new Vector3(region.X, region.Y, 0));
    }

    private SceneObject? Nearest(Vector3 point)
    {
        SceneObject? nearest = null;
        foreach (var child in Object.Children)
        {
            if (child.Active && (nearest == null
                || Vector3.DistanceSquared(child.Position, point) < Vector3.DistanceSquared(nearest.Position, point)))
                nearest = child;
        }

        return nearest;
    }

    /// <summary>The child before or after, when the drag was long enough.</summary>
    private SceneObject Neighbour(SceneObject child, ScrollView view)
    {
        var way = TouchRouter.Touch.TotalDelta;
        var along = view.canMoveHorizontally ? -way.X : way.Y;
        if (MathF.Abs(along) < NextPageThreshold)
            return child;
        var index = child.SiblingIndex + (along > 0 ? 1 : -1);
        return index >= 0 && index < Object.ChildCount ? Object.GetChild(index) : child;
    }
}
