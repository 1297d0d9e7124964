using System.Collections;
using System.Collections.Concurrent;
using System.Numerics;
using System.Reflection;

namespace Harbour.Engine;

/// <summary>The hooks that a component type overrides; the others are never called.</summary>
[Flags]
internal enum ComponentHooks { None = 0, FixedStep = 1, Frame = 2, LateFrame = 4, Gui = 8, Sight = 16 }

/// <summary>
/// What content can set on a class: its public fields and what is marked <see cref="ContentAttribute"/>. Templates, copies
/// and the pack's checks all go by this one definition.
/// </summary>
public sealed class ContentType
{
    private const BindingFlags Instance = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic;

    private static readonly ConcurrentDictionary<Type, ContentType> Known = new();

    private readonly Dictionary<string, ContentField> byName;

    private ContentType(Type type)
    {
        Type = type;
        Fields = FieldsOf(type).ToArray();
        byName = Fields.ToDictionary(f => f.Name, StringComparer.Ordinal);
        StageOrder = type.GetCustomAttribute<StageOrderAttribute>()?.Order ?? 0;
        if (!typeof(Component).IsAssignableFrom(type))
            return;
        Hooks = (Overrides(type, nameof(Component.OnFixedStep)) ? ComponentHooks.FixedStep : 0)
            | (Overrides(type, nameof(Component.OnFrame)) ? ComponentHooks.Frame : 0)
            | (Overrides(type, nameof(Component.OnLateFrame)) ? ComponentHooks.LateFrame : 0)
            | (Overrides(type, nameof(Component.OnGui)) ? ComponentHooks.Gui : 0)
            | (Overrides(type, nameof(Component.OnBecameVisible)) ? ComponentHooks.Sight : 0);
    }

    public Type Type { get; }

    /// <summary>Base classes' fields first, each class's in the order of writing.</summary>
    public IReadOnlyList<ContentField> Fields { get; }

    internal ComponentHooks Hooks { get; }

    internal int StageOrder { get; }

    public static ContentType Of(Type type) => Known.GetOrAdd(type, static t => new ContentType(t));

    /// <summary>
    /// A field by its exact name, else by its name with a capital or small first letter; null when there is none.
    /// </summary>
    public ContentField? Find(string name)
    {
        if (name.Length == 0)
            return null;
        return byName.GetValueOrDefault(name)
            ?? byName.GetValueOrDefault(char.ToUpperInvariant(name[0]) + name[1..])
            ?? byName.GetValueOrDefault(char.ToLowerInvariant(name[0]) + name[1..]);
    }

    /// <summary>True for types that content can spell: see the list in the documentation of templates.</summary>
    public static bool CanHold(Type type)
    {
        type = Nullable.GetUnderlyingType(type) ?? type;
        if (ItemOf(type) is { } item)
            return ItemOf(item) is null && CanHold(item);
        return type.IsPrimitive || type.IsEnum || type == typeof(string) || type == typeof(decimal)
            || type == typeof(Vector2) || type == typeof(Vector3) || type == typeof(Vector4) || type == typeof(Quaternion)
            || typeof(EngineObject).IsAssignableFrom(type) || type.IsDefined(typeof(ContentAttribute));
    }

    /// <summary>The item type of a list or array; null for anything else.</summary>
    public static Type? ItemOf(Type type)
    {
        if (type.IsArray)
            return type.GetElementType();
        return type.IsGenericType && type.GetGenericTypeDefinition() == typeof(List<>) ? type.GetGenericArguments()[0] : null;
    }

    public object Make() => Activator.CreateInstance(Type, nonPublic: true)!;

    internal Component MakeComponent() => (Component)Make();

    private static bool Overrides(Type type, string hook) =>
        type.GetMethod(hook, Instance)!.DeclaringType != typeof(Component);

    private static IEnumerable<ContentField> FieldsOf(Type type)
    {
        if (type.BaseType is { } above && above != typeof(object) && above != typeof(EngineObject))
        {
            foreach (var field in Of(above).Fields)
                yield return field;
        }

        foreach (var member in type.GetMembers(Instance | BindingFlags.DeclaredOnly).OrderBy(m => m.MetadataToken))
        {
            var marked = member.IsDefined(typeof(ContentAttribute));
            if (member is FieldInfo field && (marked || field.IsPublic) && !field.IsInitOnly
                && !field.IsDefined(typeof(NotContentAttribute)) && CanHold(field.FieldType))
                yield return new ContentField(field.Name, field.FieldType, field.GetValue, field.SetValue);
            else if (member is PropertyInfo property && marked && property.CanWrite)
                yield return new ContentField(property.Name, property.PropertyType, property.GetValue, property.SetValue);
        }
    }
}

/// <summary>One field or property that content can set.</summary>
public sealed record ContentField(string Name, Type Type, Func<object, object?> Get, Action<object, object?> Set);

/// <summary>Copies object trees: content fields are copied deeply, and references into the tree lead to the copies.</summary>
internal sealed class TreeCopy
{
    private readonly Dictionary<EngineObject, EngineObject> copies = [];

    /// <summary>Which components are copied; null for all.</summary>
    private Func<Component, bool>? wanted;

    /// <summary>A copy outside the world, whose hooks haven't run.</summary>
    public static SceneObject Of(SceneObject original, Func<Component, bool>? wanted = null)
    {
        var copy = new TreeCopy { wanted = wanted };
        var root = copy.Objects(original);
        foreach (var (from, to) in copy.copies)
        {
            if (from is Component)
                copy.Fill(from, to);
        }

        return root;
    }

    private SceneObject Objects(SceneObject from)
    {
        var to = SceneObject.NewTemplate(from.Name);
        copies[from] = to;
        to.Tag = from.Tag;
        to.Layer = from.Layer;
        to.CopyPlace(from);
        foreach (var component in from.Components)
        {
            if (wanted?.Invoke(component) == false)
                continue;
            var twin = ContentType.Of(component.GetType()).MakeComponent();
            to.Attach(twin);
            copies[component] = twin;
        }

        foreach (var child in from.Children)
        {
            if (wanted is null || child.Active)
                to.AddChild(Objects(child));
        }

        to.Active = from.Active;
        return to;
    }

    private void Fill(object from, object to)
    {
        foreach (var field in ContentType.Of(from.GetType()).Fields)
            field.Set(to, Value(field.Get(from)));
    }

    private object? Value(object? value)
    {
        switch (value)
        {
            case null or string or ValueType or Curve:
                return value;
            case EngineObject thing:
                return copies.GetValueOrDefault(thing, thing);
            case Array array:
                var items = Array.CreateInstance(array.GetType().GetElementType()!, array.Length);
                for (var i = 0; i < array.Length; i++)
                    items.SetValue(Value(array.GetValue(i)), i);
                return items;
            case IList list:
                var copy = (IList)Activator.CreateInstance(list.GetType())!;
                foreach (var item in list)
                    copy.Add(Value(item));
                return copy;
            default:
                var twin = ContentType.Of(value.GetType()).Make();
                Fill(value, twin);
                return twin;
        }
    }
}
