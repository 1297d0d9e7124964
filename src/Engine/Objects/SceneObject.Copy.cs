using System.Numerics;

namespace Harbour.Engine;

/// <summary>Making instances: of loaded templates, and of live objects.</summary>
public sealed partial class SceneObject
{
    /// <summary>
    /// A copy with all below it, named after the original + "(Clone)". Its hooks run inside this call, when the whole tree
    /// stands. It takes no run-time subscribers along.
    /// </summary>
    public SceneObject Copy(SceneObject? parent = null) => Copy(parent, null, null);

    /// <summary>A copy that already stands at a place in the world when its hooks run.</summary>
    public SceneObject Copy(Vector3 position, Quaternion rotation, SceneObject? parent = null) =>
        Copy(parent, position, rotation);

    /// <summary>A copy of what the object shows now, beside it: drawing panels and widgets that do nothing else.</summary>
    public SceneObject CopyLook(string name)
    {
        var copy = TreeCopy.Of(this, static c => c is Panel or Sprite or Label or Picture);
        copy.Name = name;
        copy.Join(Parent);
        Life.Refresh(copy);
        return copy;
    }

    /// <summary>A copy that stays a template: nothing in it runs.</summary>
    public SceneObject CopyAsTemplate() => TreeCopy.Of(this);

    private SceneObject Copy(SceneObject? parent, Vector3? position, Quaternion? rotation)
    {
        using var cost = FrameCost.Of("copy", Name);
        var copy = TreeCopy.Of(this);
        copy.Name = Name + "(Clone)";
        copy.Join(parent);
        if (position is { } place)
            copy.Position = place;
        if (rotation is { } turn)
            copy.Rotation = turn;
        Life.Refresh(copy);
        return copy;
    }
}
