using System.Numerics;

namespace Harbour.Engine;

/// <summary>
/// Named pools of instances that survive scene changes. Members may be renamed, moved, changed and destroyed from outside,
/// also while they rest; dead ones are dropped.
/// </summary>
public sealed class ObjectPool
{
    private readonly SceneObject home;
    private readonly Dictionary<string, Stack<SceneObject>> resting = [];
    private readonly Dictionary<SceneObject, string> members = [];

    public ObjectPool(string name)
    {
        home = new SceneObject(name) { Active = false };
        home.KeepAcrossScenes();
    }

    public static string KeyOf(string path) => path.Replace('\\', '/');

    /// <summary>True for an instance that this pool made, taken or resting.</summary>
    public bool Owns(SceneObject? instance) => IsUsable(instance) && members.ContainsKey(instance!);

    public bool IsResting(SceneObject? instance) => Owns(instance) && ReferenceEquals(instance!.Parent, home);

    /// <summary>Makes sure that an instance is ready.</summary>
    public void Prepare(string key, SceneObject template)
    {
        key = KeyOf(key);
        if (!resting.TryGetValue(key, out var rest) || !rest.Any(IsUsable))
            Rest(Make(key, template), key);
    }

    /// <summary>
    /// Takes an instance, made from the template when none rests, and tells its components. Its name, layer and scale are the
    /// template's again, and it stands in its place before any hook runs.
    /// </summary>
    public SceneObject Take(string key, SceneObject template, Vector3 position, Quaternion rotation, SceneObject? parent = null)
    {
        key = KeyOf(key);
        SceneObject? instance = null;
        while (instance is null && resting.TryGetValue(key, out var rest) && rest.TryPop(out var candidate))
            instance = IsUsable(candidate) ? candidate : null;
        instance ??= Make(key, template);
        (instance.Name, instance.Layer, instance.LocalScale) = (template.Name + "(Clone)", template.Layer, template.LocalScale);
        instance.LocalPosition = parent == null ? position : parent.ToLocal(position);
        instance.LocalRotation = parent == null ? rotation : Quaternion.Conjugate(parent.Rotation) * rotation;
        instance.SetParent(parent, Keep.Local);
        instance.Active = true;
        Tell(instance, static c => c.OnTakenFromPool());
        return instance;
    }

    /// <summary>Puts an instance back. Returning twice does nothing; a foreign object is destroyed only if asked.</summary>
    public void Return(SceneObject? instance, bool destroyForeign = false)
    {
        if (!IsUsable(instance) || IsResting(instance))
            return;
        if (!members.TryGetValue(instance!, out var key))
        {
            if (destroyForeign)
                instance!.Destroy();
            return;
        }

        DelayedCalls.Cancel(instance!, nameof(Return));
        Tell(instance!, static c => c.OnReturnedToPool());
        if (IsUsable(instance))
            Rest(instance!, key);
    }

    /// <summary>Puts an instance back after some game time, unless that happens sooner.</summary>
    public void Return(SceneObject instance, float afterSeconds) =>
        DelayedCalls.Add(instance, () => Return(instance), nameof(Return), afterSeconds);

    /// <summary>Destroys everything the pool ever made.</summary>
    public void Clear()
    {
        foreach (var member in members.Keys)
            member.Destroy();
        members.Clear();
        resting.Clear();
    }

    /// <summary>Neither destroyed nor about to be.</summary>
    private static bool IsUsable(SceneObject? instance) => instance is { Doomed: false, Destroyed: false };

    private SceneObject Make(string key, SceneObject template)
    {
        foreach (var dead in members.Keys.Where(m => m == null).ToArray())
            members.Remove(dead);
        var instance = template.Copy(home);
        members[instance] = key;
        return instance;
    }

    private void Rest(SceneObject instance, string key)
    {
        if (!resting.TryGetValue(key, out var rest))
            resting[key] = rest = new Stack<SceneObject>();
        instance.SetParent(home, Keep.Local);
        rest.Push(instance);
    }

    private static void Tell(SceneObject instance, Action<Component> hook)
    {
        foreach (var component in instance.GetComponentsBelow<Component>(withInactive: true))
            Life.Run(component, hook);
    }
}
