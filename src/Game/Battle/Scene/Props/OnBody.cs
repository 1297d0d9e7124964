using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Lies on the body of the unit that carries it as one sees it, wherever a blow has thrown it.</summary>
internal sealed class OnBody : Component
{
    /// <summary>How high above the bone, in its own space.</summary>
    public float High { get; set; }

    public Bone Bone { get; set; }

    protected override void OnLateFrame()
    {
        if (Object.Parent?.GetComponent<ModelRenderer>() is not { } body)
            return;
        var bone = body.DrawnAt(Bone);
        Object.Position = Vector3.Transform(new Vector3(0, High, 0), bone);
        if (Matrix4x4.Decompose(bone, out _, out var turn, out _))
            Object.Rotation = turn;
    }
}
