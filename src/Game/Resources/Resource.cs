/*
 * Builds scene objects from templates and sets their parent, local position, name and scale.
 * Create and CreatPrefabs copy a template that ResourceManager loads, while two of the
 * CreateByPool overloads take an instance from EffectPool. The CreateCharacter overloads only work
 * out a name and a folder, then go through the pooled overload that takes a position and a path.
 * Callers must expect null, which is the answer when no template is found.
 */
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Makes objects and units from templates, new or out of the pool, and puts them in their place.</summary>
public static partial class Resource
{
    private const string Heroes = "Prefab/Character/Heros/";
    private const string Monsters = "Prefab/Character/Monster/";

    /// <summary>Models that keep the scale of their template: heroes, mounts and pets.</summary>
    private static readonly string[] OwnScale = ["yx", "zq", "cw"];

    public static SceneObject? Create(string? name, SceneObject? parent, Vector3 position)
    {
        if (string.IsNullOrEmpty(name) || ResourceManager.Instance.LoadPrefab(name.TrimStart('/')) is not { } template)
            return null;
        var made = template.Copy();
        Place(made, parent, position);
        Scale(made, name);
        return made;
    }

    public static SceneObject? CreatPrefabs(string name, SceneObject? parent, Vector3 position, string? path)
    {
        // Trimmed first because the folder is joined without a separator, so a path passed in must
        // bring its own trailing slash. Only a null path falls back to the UI folder; an empty one
        // is used as it is.
        name = name.TrimStart('/');
        if (ResourceManager.Instance.LoadPrefab((path ?? GameLibrary.PATH_UIPrefab) + name) is not { } template)
            return null;
        var made = template.Copy();
        Place(made, parent, position);
        made.Name = name;
        Scale(made, name);
        return made;
    }

    public static SceneObject? CreateByPool(string? name, SceneObject? parent, Vector3 position)
    {
        // Here the name is the whole path and goes to the pool untrimmed. The scale is left alone,
        // unlike in the overload with a path.
        if (string.IsNullOrEmpty(name) || EffectPool.Instance.Spawn(name) is not { } made)
            return null;
        Place(made, parent, position);
        made.Name = name;
        HideShadow(made);
        return made;
    }

    /// <summary>The way of all units.</summary>
    public static SceneObject? CreateByPool(string? name, SceneObject? parent, Vector3 position, string? path)
    {
        if (string.IsNullOrEmpty(name))
            return null;
        name = name.TrimStart('/');
        if (EffectPool.Instance.Spawn((path ?? GameLibrary.PATH_UIPrefab) + name) is not { } made)
            return null;
        Place(made, parent, position);
        // Must come before HideShadow, which looks at the object's name.
        made.Name = name;
        HideShadow(made);
        Scale(made, name);
        return made;
    }

    /// <summary>A new object in spite of the name; it takes the given name when it has a parent.</summary>
    public static SceneObject? CreateByPool(string name, string? path, SceneObject? parent)
    {
        if (string.IsNullOrEmpty(path) || ResourceManager.Instance.LoadPrefab(path) is not { } template)
            return null;
        var made = template.Copy();
        // Without a parent the copy goes back untouched, so the caller has to name and place it.
        if (parent == null)
            return made;
        made.SetParent(parent, Keep.Nothing);
        made.Name = name;
        return made;
    }

    public static string GetMonsterModelPath(string modelName) =>
        modelName.StartsWith("yx", StringComparison.Ordinal) ? Heroes : Monsters;

    public static SceneObject? CreateCharacter(string name, string path, SceneObject? parent) =>
        CreateByPool(name, parent, Vector3.Zero, path);

    public static SceneObject? CreateCharacter(string name, SceneObject? parent, Vector3 position) =>
        CreateByPool(name, parent, position, GetMonsterModelPath(name));

    /// <summary>The model of a unit's row. A group index other than -99 asks for the variant in that group's colours.</summary>
    public static SceneObject? CreateCharacter(CharacterAttrNode? row, SceneObject? parent, Vector3 position, int groupIndex)
    {
        if (row is not { model: not 0, modelNode: { } model })
            return null;
        // Heroes outside the scenes that IsMajorOrLogin accepts get the low model, and so does any
        // model whose path starts with "yx_".
        var isFar = row is HeroAttrNode && !GameLibrary.IsMajorOrLogin();
        var name = isFar || model.modelPath.StartsWith("yx_", StringComparison.Ordinal) ? model.modelLowPath : model.modelPath;
        // The index is appended as digits: "yx_01" with group 2 becomes "yx_012". Zero counts as a
        // group and adds "0".
        if (groupIndex != -99)
            name += groupIndex;
        return CreateByPool(name, parent, position, model.modelRoot);
    }

    private static void Place(SceneObject made, SceneObject? parent, Vector3 position)
    {
        // The parent comes first, since the position and rotation set below are relative to it.
        if (parent != null)
            made.SetParent(parent, Keep.Local);
        made.LocalPosition = position;
        made.LocalRotation = Quaternion.Identity;
    }

    private static void Scale(SceneObject made, string name)
    {
        // Tests the start of the name as passed: "yx_01" keeps its scale, "Some/yx_01" is set to
        // one.
        if (!OwnScale.Any(s => name.StartsWith(s, StringComparison.Ordinal)))
            made.LocalScale = Vector3.One;
    }

    /// <summary>At high quality units cast real shadows.</summary>
    private static void HideShadow(SceneObject made)
    {
        if (made.Name == "Shadow" && serverMgr.GetInstance().GetVideoNum() == 3)
            made.Active = false;
    }
}
