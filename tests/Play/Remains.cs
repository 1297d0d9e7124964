using System.Collections;
using System.Reflection;
using System.Runtime.CompilerServices;
using Harbour.Engine;

namespace Harbour.Play.Tests;

/// <summary>
/// What the game's static fields hold, and what can be reached from there: a line for each plain value, under the way that leads to it.
/// Two of these tell what somebody has left behind.
/// </summary>
internal sealed class Remains
{
    private const BindingFlags Own = BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;

    private readonly HashSet<object> seen = new(ReferenceEqualityComparer.Instance);
    private readonly SortedDictionary<string, string> values = new(StringComparer.Ordinal);
    private readonly int depth;

    /// <param name="depth">How many objects deep to look.</param>
    public Remains(int depth)
    {
        this.depth = depth;
        var types = typeof(Game.Game).Assembly.GetTypes().Where(static type => !type.ContainsGenericParameters && !type.Name.StartsWith('<')).ToArray();
        var shared = types.Select(static type => type.BaseType).Where(static type => type is { IsConstructedGenericType: true });
        var fields = types.Concat(shared!).Distinct().SelectMany(static type => type!.GetFields(Own | BindingFlags.Static))
            .Where(static field => !field.IsLiteral && !field.Name.StartsWith("<>", StringComparison.Ordinal)).ToArray();
        // Whatever is reached in several ways is told under the shortest: statics first, then what they hold.
        var next = new List<(string Path, object? Value)>();
        foreach (var field in fields)
        {
            RuntimeHelpers.RunClassConstructor(field.DeclaringType!.TypeHandle);
            next.Add(($"{NameOf(field.DeclaringType)}.{NameOf(field)}", field.GetValue(null)));
        }

        for (var level = 0; next.Count > 0; level++)
            next = [.. next.SelectMany(at => Note(at.Path, at.Value, level)).ToArray()];
    }

    /// <summary>What is otherwise than before.</summary>
    public IEnumerable<string> Since(Remains before) => values.Keys.Union(before.values.Keys).Order(StringComparer.Ordinal)
        .Where(path => values.GetValueOrDefault(path, "-") != before.values.GetValueOrDefault(path, "-"))
        .Select(path => $"{path}: {before.values.GetValueOrDefault(path, "-")} > {values.GetValueOrDefault(path, "-")}");

    /// <summary>Where one of these words or numbers stands.</summary>
    public IEnumerable<string> Holding(params string[] marks) =>
        values.Where(line => marks.Any(mark => line.Value.Contains(mark, StringComparison.Ordinal))).Select(static line => $"{line.Key}: {line.Value}");

    private static string NameOf(Type type) => type.IsConstructedGenericType ? $"{type.Name[..^2]}<{string.Join(", ", type.GetGenericArguments().Select(NameOf))}>" : type.Name;

    private static string NameOf(FieldInfo field) => field.Name.StartsWith('<') ? field.Name[1..field.Name.IndexOf('>')] : field.Name;

    private static bool IsPlain(Type type) => type.IsPrimitive || type.IsEnum || type == typeof(string) || type == typeof(decimal)
        || type.IsValueType && type.Assembly != typeof(Game.Game).Assembly && !type.IsGenericType;

    /// <summary>Notes a plain value, or returns what an object holds.</summary>
    private IEnumerable<(string Path, object? Value)> Note(string path, object? value, int level)
    {
        if (value is null or Delegate or Type or MemberInfo or EngineObject or Task or Lock)
            yield break; // a destroyed object is as good as none, and a living one belongs to its scene
        if (IsPlain(value.GetType()))
        {
            if (FormattableString.Invariant($"{value}") is { Length: > 0 } text)
                values[path] = text;
            yield break;
        }

        if (!value.GetType().IsValueType && !seen.Add(value))
            yield break;
        if (value is IDictionary map)
        {
            values[path + ".Count"] = $"{map.Count}";
            if (level < depth)
            {
                foreach (DictionaryEntry entry in map)
                    yield return ($"{path}[{entry.Key}]", entry.Value);
            }
        }
        else if (value is IEnumerable list and (ICollection or IList))
        {
            var count = 0;
            foreach (var item in list)
            {
                if (level < depth)
                    yield return ($"{path}[{count}]", item);
                count++;
            }

            values[path + ".Count"] = $"{count}";
        }
        else if (level < depth && value.GetType().Assembly == typeof(Game.Game).Assembly)
        {
            for (var type = value.GetType(); type is not null && type != typeof(object); type = type.BaseType)
            {
                foreach (var field in type.GetFields(Own | BindingFlags.Instance))
                    yield return ($"{path}.{NameOf(field)}", field.GetValue(value));
            }
        }
    }
}
