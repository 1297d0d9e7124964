using System.Numerics;

namespace Harbour.Engine;

/// <summary>Keeps its object at a bone of the unit above it: a named point where spells begin, or a thing in the hand.</summary>
[StageOrder(100)]
public sealed class BoneFollower : Component, IPlacer
{
    private ModelRenderer? unit;

    [Content]
    public Bone Bone { get; set; }

    /// <summary>Place in the bone's own space.</summary>
    [Content]
    public Vector3 Offset { get; set; }

    void IPlacer.Place()
    {
        var bone = unit!.Led(Bone);
        Object.PlaceLocally(Vector3.Transform(Offset, bone), Quaternion.CreateFromRotationMatrix(bone));
    }

    protected internal override void OnStarted()
    {
        unit = Object.GetComponentAbove<ModelRenderer>();
        if (unit != null)
            Follow(unit);
    }

    protected internal override void OnDisabled() => Object.Settle();

    protected internal override void OnLateFrame()
    {
        if (unit == null)
            unit = Object.GetComponentAbove<ModelRenderer>();
        if (unit == null)
            return;
        if (ReferenceEquals(Object.Parent, unit.Object))
            unit.Lead(Object, this);
        else
            Follow(unit);
    }

    private void Follow(ModelRenderer unit)
    {
        var place = unit.PlaceOf(Bone);
        Object.Position = Vector3.Transform(Offset, place);
        if (Matrix4x4.Decompose(place, out _, out var rotation, out _))
            Object.Rotation = rotation;
    }
}
