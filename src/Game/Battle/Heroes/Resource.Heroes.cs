using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// Heroes as they were dressed.
public static partial class Resource
{
    /// <summary>The light model of a hero, in the skin that is worn.</summary>
    public static SceneObject? CreatePlayerCharacter(HeroData? hero, SceneObject? parent)
    {
        if (hero is null)
            return null;
        if (hero.heroSkin is not { } skin)
            GameDebug.LogError("skinId有问题", DebugLevel.Exception);
        else if (Tables.Row<ModelNode>(skin.model) is not { } model)
            GameDebug.LogError("model有问题", DebugLevel.Exception);
        else
            return CreateByPool(model.modelLowPath, parent, Vector3.Zero, model.modelRoot);
        return null;
    }
}
