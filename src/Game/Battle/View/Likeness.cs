using Harbour.Engine;

namespace Harbour.Game;

internal static class Likeness
{
    /// <summary>It is seen as that model, and is nothing else.</summary>
    public static SceneObject LookLike(this SceneObject thing, string model)
    {
        thing.AddComponent<ModelRenderer>().Model = Resources.Load<Model>("models/" + model);
        return thing;
    }
}
