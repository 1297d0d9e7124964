using System.Numerics;

namespace Harbour.Engine;

/// <summary>Moves its object, a camera, over the ground against the way in which the player drags a widget.</summary>
public sealed class GroundDrag : Component
{
    private SceneObject? handle;
    private (Vector2 Low, Vector2 High)? bounds;
    private float turn;

    /// <summary>Paces for a unit of the drag, across and ahead.</summary>
    [Content]
    public Vector2 Scale { get; set; } = Vector2.One;

    /// <summary>What is dragged; none leaves the camera in peace.</summary>
    public SceneObject? Handle
    {
        get => handle;
        set
        {
            if (handle != null)
                Notices.Of(handle).Drag -= Move;
            handle = value;
            if (handle != null)
                Notices.Of(handle).Drag += Move;
        }
    }

    /// <summary>How far the camera may go, and by how many degrees the ground is turned to the picture.</summary>
    public void SetDragBounds(float xMax, float xMin, float zMax, float zMin, float rotY) =>
        (bounds, turn) = ((new Vector2(MathF.Min(xMin, xMax), MathF.Min(zMin, zMax)),
            new Vector2(MathF.Max(xMin, xMax), MathF.Max(zMin, zMax))), rotY);

    protected internal override void OnDestroyed() => Handle = null;

    private void Move(SceneObject dragged, Vector2 way)
    {
        if (!IsActiveAndEnabled)
            return;
        way *= -Scale;
        var start = Object.Position;
        var place = start + Vector3.Transform(new Vector3(way.X, 0, way.Y), Maths.Turn(turn, Vector3.UnitY));
        if (bounds is var (low, high))
        {
            // Who begins outside comes nearer at the finger's pace.
            place.X = Math.Clamp(place.X, MathF.Min(low.X, start.X), MathF.Max(high.X, start.X));
            place.Z = Math.Clamp(place.Z, MathF.Min(low.Y, start.Z), MathF.Max(high.Y, start.Z));
        }

        Object.Position = place;
    }
}
