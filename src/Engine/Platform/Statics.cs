using System.Reflection;
using System.Runtime.CompilerServices;

namespace Harbour.Engine;

/// <summary>
/// Static state that belongs to the signed-in account: reset at log-out, so that the next account never sees it.
/// </summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class PerAccountAttribute : Attribute;

/// <summary>
/// Gives a fresh game fresh statics: clears the static fields of the game's types and runs their initialisers again. Fields
/// that are readonly keep their object, so they never hold anything that changes.
/// </summary>
public static class Statics
{
    private static readonly List<Action> GenericResets = [];
    private static Assembly[] games = [];

    /// <summary>Types of the game that hold static state.</summary>
    private static Lazy<(Type Type, FieldInfo[] Fields)[]> holders = new(FindHolders);

    /// <summary>Names the assemblies whose statics belong to the game. The program calls this once.</summary>
    public static void Cover(params Assembly[] assemblies)
    {
        games = assemblies;
        holders = new(FindHolders);
    }

    /// <summary>For generic types, whose statics nobody can list: called at each reset.</summary>
    public static void AtReset(Action reset)
    {
        lock (GenericResets)
            GenericResets.Add(reset);
    }

    /// <summary>Forgets everything that belongs to the signed-in account.</summary>
    public static void ResetAccount() => Reset(static t => t.IsDefined(typeof(PerAccountAttribute)));

    internal static void ResetAll()
    {
        Reset(static _ => true);
        lock (GenericResets)
        {
            foreach (var reset in GenericResets)
                reset();
        }
    }

    private static unsafe void Reset(Func<Type, bool> wanted)
    {
        foreach (var (type, fields) in holders.Value.Where(h => wanted(h.Type)))
        {
            RuntimeHelpers.RunClassConstructor(type.TypeHandle);
            foreach (var field in fields)
                field.SetValue(null, null);
            if (type.TypeInitializer is { } initialiser)
                ((delegate* managed<void>)initialiser.MethodHandle.GetFunctionPointer())();
        }
    }

    private static (Type Type, FieldInfo[] Fields)[] FindHolders() => games.SelectMany(g => g.GetTypes())
        .Where(t => !t.ContainsGenericParameters)
        .Select(t => (Type: t, Fields: t.GetFields(BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly)
            .Where(f => !f.IsLiteral && !f.IsInitOnly && !IsCompilers(f)).ToArray()))
        .Where(h => h.Fields.Length > 0).ToArray();

    /// <summary>Caches of the compiler's own, such as those of lambdas, hold no state.</summary>
    private static bool IsCompilers(FieldInfo field) =>
        field.Name.StartsWith('<') && !field.Name.EndsWith("k__BackingField", StringComparison.Ordinal);
}
