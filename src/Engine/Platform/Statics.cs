using System.Reflection;
using System.Runtime.CompilerServices;

namespace Harbour.Engine;

/// <summary>
/// Static state that belongs to the signed-in account: reset at log-out, so that the next account never sees it.
/// </summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class PerAccountAttribute : Attribute;

/// <summary>On a static field of a class that is otherwise <see cref="PerAccountAttribute"/>: stays at log-out.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class OutlivesAccountAttribute : Attribute;

/// <summary>Static state of one scene: reset between the end of the old one and the beginning of the next.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class PerSceneAttribute : Attribute;

/// <summary>
/// Gives a fresh game fresh statics: clears the static fields of the game's types and runs their initialisers again. Fields
/// that are readonly keep their object, so they never hold anything that changes.
/// </summary>
public static class Statics
{
    private static readonly List<Action> GenericResets = [];
    private static readonly List<Action> GenericAccountResets = [];
    private static Assembly[] games = [];

    /// <summary>Types of the game that hold static state.</summary>
    private static Lazy<(Type Type, FieldInfo[] Fields)[]> holders = new(FindHolders);

    /// <summary>Those of them whose state ends with each scene.</summary>
    private static Lazy<HashSet<Type>> ofScene = new(FindOfScene);

    /// <summary>Names the assemblies whose statics belong to the game. The program calls this once.</summary>
    public static void Cover(params Assembly[] assemblies)
    {
        games = assemblies;
        holders = new(FindHolders);
        ofScene = new(FindOfScene);
    }

    /// <summary>For generic types, whose statics nobody can list: called at each reset.</summary>
    public static void AtReset(Action reset)
    {
        lock (GenericResets)
            GenericResets.Add(reset);
    }

    /// <summary>As <see cref="AtReset"/>, for what belongs to the signed-in account: called at log-out.</summary>
    public static void AtAccountReset(Action reset)
    {
        lock (GenericAccountResets)
            GenericAccountResets.Add(reset);
    }

    /// <summary>Forgets everything that belongs to the signed-in account.</summary>
    public static void ResetAccount()
    {
        Call(GenericAccountResets);
        Reset(static t => t.IsDefined(typeof(PerAccountAttribute)), static f => f.IsDefined(typeof(OutlivesAccountAttribute)));
    }

    /// <summary>Forgets everything that belongs to the scene that has ended.</summary>
    internal static void ResetScene()
    {
        if (ofScene.Value.Count > 0)
            Reset(static t => ofScene.Value.Contains(t), static _ => false);
    }

    /// <summary>Generic types first: initialisers may use them, and what they made then must stay.</summary>
    internal static void ResetAll()
    {
        Call(GenericResets);
        Reset(static _ => true, static _ => false);
    }

    /// <summary>Calls a copy: a reset may be the first to use another generic type, which then adds its own.</summary>
    private static void Call(List<Action> resets)
    {
        Action[] all;
        lock (resets)
            all = [.. resets];
        foreach (var reset in all)
            reset();
    }

    private static unsafe void Reset(Func<Type, bool> wanted, Func<FieldInfo, bool> stays)
    {
        foreach (var (type, fields) in holders.Value.Where(h => wanted(h.Type)))
        {
            RuntimeHelpers.RunClassConstructor(type.TypeHandle);
            var kept = fields.Where(stays).Select(static f => (Field: f, Value: f.GetValue(null))).ToArray();
            foreach (var field in fields)
                field.SetValue(null, null);
            if (type.TypeInitializer is { } initialiser)
                ((delegate* managed<void>)initialiser.MethodHandle.GetFunctionPointer())();
            foreach (var (field, value) in kept)
                field.SetValue(null, value);
        }
    }

    private static (Type Type, FieldInfo[] Fields)[] FindHolders() => games.SelectMany(g => g.GetTypes())
        .Where(t => !t.ContainsGenericParameters)
        .Select(t => (Type: t,
            Fields: t.GetFields(BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly)
            .Where(f => !f.IsLiteral && !f.IsInitOnly && !IsCompilers(f)).ToArray()))
        .Where(h => h.Fields.Length > 0).ToArray();

    private static HashSet<Type> FindOfScene() =>
        [.. holders.Value.Select(static h => h.Type).Where(static t => t.IsDefined(typeof(PerSceneAttribute)))];

    /// <summary>Caches of the compiler's own, such as those of lambdas, hold no state.</summary>
    private static bool IsCompilers(FieldInfo field) =>
        field.Name.StartsWith('<') && !field.Name.EndsWith("k__BackingField", StringComparison.Ordinal);
}
