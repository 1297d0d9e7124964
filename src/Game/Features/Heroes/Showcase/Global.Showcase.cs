/*
 * Keeps entrance effects by hero name, the first added under a name winning, until a lookup finds
 * one gone or all are destroyed together.
 */
using Harbour.Engine;

namespace Harbour.Game;

// Effects of heroes that appear.
public static partial class Global
{
    /// <summary>Effects of heroes that appear, kept to be shown again.</summary>
    public static OrderedDictionary<string, SceneObject> effectDic = [];

    public static void AddAppearedEffect(string name, SceneObject effect) => effectDic.TryAdd(name, effect);

    public static SceneObject? GetAppearedEffect(string name)
    {
        if (!effectDic.TryGetValue(name, out var effect))
            return null;
        // The entry can outlive its effect, which goes with the hero; removing it lets TryAdd
        // accept that name again.
        if (effect == null)
            effectDic.Remove(name);
        return effect.Alive();
    }

    public static void DestroyAppearedEffect()
    {
        foreach (var effect in effectDic.Values.Where(static e => e != null))
            effect.Destroy();
        // Destroyed effects would otherwise still hold their names.
        effectDic.Clear();
    }
}
