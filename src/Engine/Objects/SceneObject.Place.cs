using System.Numerics;

namespace Harbour.Engine;

/// <summary>Where the object is: left-handed, +z forward, +y up, angles in degrees.</summary>
public sealed partial class SceneObject
{
    private Vector3 localPosition;
    private Quaternion localRotation = Quaternion.Identity;
    private Vector3 localScale = Vector3.One;
    private Matrix4x4 matrix;
    private bool moved = true;
    private int placeVersion;
    private IPlacer? placer;

    /// <summary>Grows whenever the object or something above it moves.</summary>
    public int PlaceVersion
    {
        get
        {
            Settle();
            return placeVersion;
        }
    }

    public Vector3 LocalPosition
    {
        get
        {
            Settle();
            return localPosition;
        }

        set
        {
            Settle();
            if (localPosition == value || IsNowhere(value.X + value.Y + value.Z))
                return;
            localPosition = value;
            MarkMoved();
        }
    }

    /// <summary>Four zeros count as no rotation.</summary>
    public Quaternion LocalRotation
    {
        get
        {
            Settle();
            return localRotation;
        }

        set
        {
            Settle();
            value = value.LengthSquared() < 1e-12f ? Quaternion.Identity : Quaternion.Normalize(value);
            if (localRotation == value || IsNowhere(value.X + value.Y + value.Z + value.W))
                return;
            localRotation = value;
            MarkMoved();
        }
    }

    public Vector3 LocalScale
    {
        get => localScale;
        set
        {
            if (localScale == value || IsNowhere(value.X + value.Y + value.Z))
                return;
            localScale = value;
            MarkMoved();
        }
    }

    public Vector3 LocalAngles
    {
        get => Maths.Angles(LocalRotation);
        set => LocalRotation = Maths.Turn(value);
    }

    public Vector3 Position
    {
        get => Parent is null ? LocalPosition : Vector3.Transform(LocalPosition, Parent.Matrix);
        set => LocalPosition = Parent is null ? value : Parent.ToLocal(value);
    }

    public Quaternion Rotation
    {
        get => Parent is null ? LocalRotation : Quaternion.Normalize(Parent.Rotation * LocalRotation);
        set => LocalRotation = Parent is null ? value : Quaternion.Conjugate(Parent.Rotation) * value;
    }

    public Vector3 Angles
    {
        get => Maths.Angles(Rotation);
        set => Rotation = Maths.Turn(value);
    }

    /// <summary>Scale with that of everything above, axis by axis.</summary>
    public Vector3 WorldScale
    {
        get => Parent is null ? localScale : Parent.WorldScale * localScale;
        set => LocalScale = Parent is null ? value : Maths.Divide(value, Parent.WorldScale);
    }

    public Vector3 Forward
    {
        get => Vector3.Transform(Vector3.UnitZ, Rotation);
        set => Rotation = Maths.LookRotation(value, Vector3.UnitY);
    }

    public Vector3 Right => Vector3.Transform(Vector3.UnitX, Rotation);

    public Vector3 Up => Vector3.Transform(Vector3.UnitY, Rotation);

    /// <summary>From the object's own space to the world.</summary>
    public Matrix4x4 Matrix
    {
        get
        {
            Settle();
            if (!moved)
                return matrix;
            matrix = Matrix4x4.CreateScale(localScale) * Matrix4x4.CreateFromQuaternion(localRotation);
            matrix.Translation = localPosition;
            if (Parent is not null)
                matrix *= Parent.Matrix;
            moved = false;
            return matrix;
        }
    }

    public Vector3 ToWorld(Vector3 local) => Vector3.Transform(local, Matrix);

    /// <summary>From the world to the object's own space. An axis of scale 0 gives 0.</summary>
    public Vector3 ToLocal(Vector3 world)
    {
        if (Parent is not null)
            world = Parent.ToLocal(world);
        return Maths.Divide(Vector3.Transform(world - LocalPosition, Quaternion.Conjugate(localRotation)), localScale);
    }

    public Vector3 ToWorldDirection(Vector3 local) => Vector3.Transform(local, Rotation);

    public void LookAt(Vector3 point) => Rotation = Maths.LookRotation(point - Position, Vector3.UnitY);

    /// <summary>The same, and stays upright.</summary>
    public void FaceTo(Vector3 point) => LookAt(point with { Y = Position.Y });

    /// <summary>Turns by angles about the object's own axes.</summary>
    public void Rotate(Vector3 angles) => LocalRotation *= Maths.Turn(angles);

    /// <summary>Moves along the object's own axes, or the world's.</summary>
    public void Translate(Vector3 way, bool inWorld = false) => Position += inWorld ? way : ToWorldDirection(way);

    public void ResetPlace()
    {
        LocalPosition = Vector3.Zero;
        LocalRotation = Quaternion.Identity;
        LocalScale = Vector3.One;
    }

    /// <summary>
    /// Somebody will say where the object is, but only once anyone asks. What lies below the object keeps its place by it, so
    /// then it is asked for at once.
    /// </summary>
    internal void PlaceLater(IPlacer by)
    {
        placer = by;
        if (children.Count > 0)
            Settle();
    }

    /// <summary>Asks at once whoever was to say where the object is.</summary>
    internal void Settle()
    {
        if (placer is null)
            return;
        var by = placer;
        placer = null;
        by.Place();
    }

    /// <summary>Both at once, which marks what lies below only once.</summary>
    internal void PlaceLocally(Vector3 position, Quaternion rotation)
    {
        if (localPosition == position && localRotation == rotation)
            return;
        (localPosition, localRotation) = (position, rotation);
        MarkMoved();
    }

    internal void CopyPlace(SceneObject from)
    {
        from.Settle();
        placer = null;
        localPosition = from.localPosition;
        localRotation = from.localRotation;
        localScale = from.localScale;
        MarkMoved();
    }

    /// <summary>A sum that went wrong somewhere would take with it all that lies below, and soon the camera: the object stays as it is, and the log says who did it.</summary>
    private bool IsNowhere(float sum)
    {
        if (!float.IsNaN(sum))
            return false;
        Log.Error($"{Name} was to be put where no place is{Environment.NewLine}{Environment.StackTrace}");
        return true;
    }

    private void MarkMoved()
    {
        moved = true;
        placeVersion++;
        foreach (var child in children)
            child.MarkMoved();
    }
}

/// <summary>Says where an object is, when somebody wants to know.</summary>
internal interface IPlacer
{
    void Place();
}
