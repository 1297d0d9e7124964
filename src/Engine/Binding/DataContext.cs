using System.Collections.Concurrent;
using System.Reflection;

namespace Harbour.Engine;

/// <summary>
/// What a screen or a row shows, as data: public properties of type <see cref="DataProperty{T}"/>, <see cref="DataList{T}"/>
/// and <see cref="DataContext"/>, and operations without parameters. Bindings find them by path: "Hero.Name" is the property
/// <c>Name</c> or <c>NameProperty</c> of the context <c>Hero</c>.
/// </summary>
public abstract class DataContext
{
    private static readonly ConcurrentDictionary<Type, Dictionary<string, Func<object, object?>>> Known = new();

    /// <summary>A property of any type.</summary>
    public DataProperty? FindProperty(string path) => Find(path) as DataProperty;

    public DataList? FindList(string path) => Find(path) is DataProperty { Plain: DataList list } ? list : Find(path) as DataList;

    /// <summary>The operation of that name, ready to be called.</summary>
    public Action? FindCommand(string path)
    {
        var (owner, name) = Owner(path);
        return owner?.GetType().GetMethod(name, Type.EmptyTypes) is { IsStatic: false } found && found.ReturnType == typeof(void)
            ? found.CreateDelegate<Action>(owner)
            : null;
    }

    /// <summary>False when nothing of that name is declared, whatever it holds now.</summary>
    internal bool Has(string path) =>
        Owner(path) is not ({ } owner, var name) || Members(owner.GetType()).ContainsKey(name) || FindCommand(path) is not null;

    private object? Find(string path)
    {
        var (owner, name) = Owner(path);
        return owner is null ? null : Members(owner.GetType()).GetValueOrDefault(name)?.Invoke(owner);
    }

    /// <summary>The context that holds the last part of a path.</summary>
    private (DataContext? Owner, string Name) Owner(string path)
    {
        var (owner, start) = (this, 0);
        for (var dot = path.IndexOf('.'); dot >= 0 && owner is not null; dot = path.IndexOf('.', start))
        {
            var inner = Members(owner.GetType()).GetValueOrDefault(path[start..dot])?.Invoke(owner);
            owner = (inner is DataProperty property ? property.Plain : inner) as DataContext;
            start = dot + 1;
        }

        return (owner, path[start..]);
    }

    private static Dictionary<string, Func<object, object?>> Members(Type type) => Known.GetOrAdd(type, static of =>
    {
        const string suffix = "Property";
        var members = new Dictionary<string, Func<object, object?>>();
        foreach (var member in of.GetMembers(BindingFlags.Instance | BindingFlags.Public))
        {
            var (holds, read) = member switch
            {
                PropertyInfo { CanRead: true } p when p.GetIndexParameters().Length == 0 =>
                    (p.PropertyType, (Func<object, object?>)p.GetValue),
                FieldInfo f => (f.FieldType, f.GetValue),
                _ => (typeof(void), null!),
            };
            if (!IsBound(holds))
                continue;
            members[member.Name] = read;
            if (member.Name.EndsWith(suffix, StringComparison.Ordinal))
                members.TryAdd(member.Name[..^suffix.Length], read);
            foreach (var other in member.GetCustomAttributes<AlsoCalledAttribute>())
                members[other.Name] = read;
        }

        return members;
    });

    private static bool IsBound(Type type) =>
        type.IsAssignableTo(typeof(DataProperty)) || type.IsAssignableTo(typeof(DataList))
        || type.IsAssignableTo(typeof(DataContext));
}
