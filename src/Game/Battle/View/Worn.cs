/*
 * Keeps a model on a bone of a body by placing it anew in each late frame. Both ways to put
 * something on end in the second overload, which builds the object; the first also ties its life
 * to the unit's OnDead event.
 */
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Something has ended up on somebody, and stays there until they are calm.</summary>
internal sealed class Worn : Component
{
    private ModelRenderer body = null!;
    private Vector3 offset;
    private Bone bone;

    public static SceneObject? PutOn(CharacterState unit, string model, Vector3 offset, Bone bone = Bone.Head)
    {
        if (unit.GetComponent<ModelRenderer>() is not { } body)
            return null;
        var thing = PutOn(body, model, offset, bone);
        unit.OnDead += Fall;
        return thing;

        void Fall(CharacterState calm)
        {
            // Taken off first, so that a later OnDead of this unit doesn't run it again.
            calm.OnDead -= Fall;
            thing.Alive()?.Destroy();
        }
    }

    /// <summary>Whoever only stands there keeps it.</summary>
    public static SceneObject PutOn(ModelRenderer body, string model, Vector3 offset, Bone bone)
    {
        // It shares the body's parent, so the same local scale gives the same size.
        var thing = new SceneObject(model, body.Object.Parent) { LocalScale = body.Object.LocalScale };
        thing.AddComponent<ModelRenderer>().Model = Resources.Load<Model>("models/" + model);
        var worn = thing.AddComponent<Worn>();
        (worn.body, worn.offset, worn.bone) = (body, offset, bone);
        return thing;
    }

    protected override void OnLateFrame()
    {
        if (body == null)
            return;
        var place = body.DrawnAt(bone);
        Object.Position = Vector3.Transform(offset, place);
        // A matrix that can't be split leaves the last rotation, though the position has already
        // moved.
        if (Matrix4x4.Decompose(place, out _, out var turned, out _))
            Object.Rotation = turned;
    }
}
