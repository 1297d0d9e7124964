using System.Numerics;

namespace Harbour.Engine;

/// <summary>
/// Hears which units come into, stay in and leave a trigger: components of the trigger's object, and of the unit's.
/// </summary>
public interface ITriggerListener
{
    void OnTriggerEnter(Collider other) { }

    /// <summary>Once a fixed step.</summary>
    void OnTriggerStay(Collider other) { }

    void OnTriggerExit(Collider other) { }
}

/// <summary>A body that rays and overlaps find, or a trigger that notices units. Nothing is moved by it.</summary>
public abstract class Collider : Component
{
    private Solid solid;
    private int placeVersion = -1;

    [Content]
    public bool IsTrigger { get; set; }

    /// <summary>In the object's own space.</summary>
    [Content]
    public Vector3 Centre
    {
        get;
        set
        {
            field = value;
            Change();
        }
    }

    internal ref readonly Solid Solid
    {
        get
        {
            if (placeVersion != Object.PlaceVersion)
                (placeVersion, solid) = (Object.PlaceVersion, Make());
            return ref solid;
        }
    }

    internal virtual bool Meets(Ray ray, out float distance, out Vector3 normal) =>
        Solid.Meets(ray.Origin, ray.Direction, out distance, out normal);

    protected internal override void OnEnabled() => Bodies.Current.Add(this);

    protected internal override void OnDisabled() => Bodies.Current.Remove(this);

    protected void Change() => placeVersion = -1;

    private protected abstract Solid Make();

    private protected float Widest()
    {
        var scale = Vector3.Abs(Object.WorldScale);
        return MathF.Max(scale.X, MathF.Max(scale.Y, scale.Z));
    }
}

public sealed class BoxCollider : Collider
{
    [Content]
    public Vector3 Size
    {
        get;
        set
        {
            field = value;
            Change();
        }
    } = Vector3.One;

    private protected override Solid Make() => Solid.Box(Object.ToWorld(Centre), Size * Object.WorldScale / 2, Object.Rotation);
}

public sealed class SphereCollider : Collider
{
    [Content]
    public float Radius
    {
        get;
        set
        {
            field = value;
            Change();
        }
    } = 0.5f;

    private protected override Solid Make() => Solid.Sphere(Object.ToWorld(Centre), Radius * Widest());
}

/// <summary>The upright body of a unit. Only these set triggers off.</summary>
public sealed class CapsuleCollider : Collider
{
    [Content]
    public float Radius
    {
        get;
        set
        {
            field = value;
            Change();
        }
    } = 0.2f;

    /// <summary>With both caps.</summary>
    [Content]
    public float Height
    {
        get;
        set
        {
            field = value;
            Change();
        }
    } = 0.8f;

    private protected override Solid Make()
    {
        var scale = Vector3.Abs(Object.WorldScale);
        var radius = Radius * MathF.Max(scale.X, scale.Z);
        return Solid.Capsule(Object.ToWorld(Centre), Object.Up * MathF.Max(0, Height * scale.Y / 2 - radius), radius);
    }
}
