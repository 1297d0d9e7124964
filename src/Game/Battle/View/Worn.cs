using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Something has ended up on somebody's head, and stays there until they are calm.</summary>
internal sealed class Worn : Component
{
    private ModelRenderer body = null!;
    private Vector3 offset;

    public static void PutOn(CharacterState unit, string model, Vector3 offset)
    {
        if (unit.GetComponent<ModelRenderer>() is not { } body)
            return;
        var thing = new SceneObject(model, unit.Object.Parent) { LocalScale = unit.Object.LocalScale };
        thing.AddComponent<ModelRenderer>().Model = Resources.Load<Model>("models/" + model);
        var worn = thing.AddComponent<Worn>();
        (worn.body, worn.offset) = (body, offset);
        unit.OnDead += Fall;

        void Fall(CharacterState calm)
        {
            calm.OnDead -= Fall;
            thing.Alive()?.Destroy();
        }
    }

    protected override void OnLateFrame()
    {
        if (body == null)
            return;
        var head = body.DrawnAt(Bone.Head);
        Object.Position = Vector3.Transform(offset, head);
        if (Matrix4x4.Decompose(head, out _, out var turned, out _))
            Object.Rotation = turned;
    }
}
