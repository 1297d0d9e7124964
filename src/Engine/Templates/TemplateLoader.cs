/*
 * Builds object trees from packed templates, looking up component classes by name. Build works in
 * two passes: Objects first makes the whole tree with its components, then FieldReader fills the
 * fields, because a field may refer to an object that comes later in the tree. Both passes share
 * the list of nodes, whose order gives the numbers that references use. Unknown components,
 * unknown fields and values that don't fit are logged, and the build goes on without them.
 */
using System.Reflection;

namespace Harbour.Engine;

/// <summary>The classes that templates call by name: the engine's components, and those of the game.</summary>
public static class ComponentTypes
{
    /// <summary>
    /// The key is the bare class name without its namespace, so a class added later takes the place
    /// of an earlier one of the same name.
    /// </summary>
    private static readonly Dictionary<string, Type> Known = [];

    static ComponentTypes() => Add(typeof(ComponentTypes).Assembly);

    /// <summary>Makes an assembly's components known. Where the game derives its own kind of an engine's, it says so with
    /// <see cref="Replace"/>.</summary>
    public static void Add(Assembly assembly)
    {
        foreach (var type in assembly.GetTypes())
        {
            // Abstract classes and open generic ones can't be instantiated, so templates can't
            // name them.
            if (!type.IsAbstract && !type.ContainsGenericParameters && typeof(Component).IsAssignableFrom(type))
                Known[type.Name] = type;
        }
    }

    public static Type? Find(string name) => Known.GetValueOrDefault(name);
}

/// <summary>Builds loaded templates: object trees in which no hook has run, to be looked at, changed and copied.</summary>
public static class TemplateLoader
{
    /// <summary>Reads a packed template. What leads nowhere is logged with the template's path; the rest stands.</summary>
    public static SceneObject Read(byte[] bytes, string path) =>
        Effect.IsEffect(bytes) ? EffectTemplate.Make(Effect.Read(bytes, path), path) : Build(TreeFile.Read(bytes), path);

    public static SceneObject Build(TreeNode tree, string path)
    {
        var nodes = new List<(TreeNode From, SceneObject To)>();
        var root = Objects(tree, nodes);
        var reader = new FieldReader(path, nodes);
        foreach (var (from, to) in nodes)
        {
            // Objects attached components for just these parts, in this order, so index i means
            // the same in both lists. Whoever changes which parts are skipped must do so in both
            // places, or fields land on the wrong component.
            var parts = from.Parts.Where(p => ComponentTypes.Find(p.Class) is not null).ToArray();
            for (var i = 0; i < parts.Length; i++)
                reader.Fill(to.Components[i], parts[i], to.ToString());
            foreach (var unknown in from.Parts.Except(parts))
                Log.Error($"{path}: there is no component {unknown.Class}");
        }

        return root;
    }

    /// <summary>All objects with their components, before any field is filled.</summary>
    private static SceneObject Objects(TreeNode from, List<(TreeNode, SceneObject)> nodes)
    {
        var to = SceneObject.NewTemplate(from.Name);
        // Added before its children, so the list runs in tree order with the root at 0. A root
        // with children A and C, where A holds B, gives root 0, A 1, B 2 and C 3.
        nodes.Add((from, to));
        // Must come before the components are attached. It changes the tree's own list of parts,
        // which Build reads again when it fills the fields.
        UseOwnKinds(from.Parts);
        to.Tag = from.Tag;
        // "9" and "Unit" both give layer 9; empty text leaves the layer the object was made with.
        if (from.Layer.Length > 0)
            to.Layer = int.TryParse(from.Layer, out var number) ? number : Layers.Find(from.Layer);
        to.LocalPosition = from.Position;
        to.LocalAngles = from.Angles;
        to.LocalScale = from.Scale;
        foreach (var part in from.Parts)
        {
            if (ComponentTypes.Find(part.Class) is { } type)
                to.Attach(ContentType.Of(type).MakeComponent());
        }

        foreach (var child in from.Children)
            to.AddChild(Objects(child, nodes));
        to.Active = from.Active;
        return to;
    }

    /// <summary>A widget of a kind that the game has derived takes the place of the plain one on the same object.</summary>
    private static void UseOwnKinds(List<TreePart> parts)
    {
        // Goes backwards because RemoveAt moves up only the parts behind i, which have been
        // visited.
        for (var i = parts.Count - 1; i > 0; i--)
        {
            if (ComponentTypes.Find(parts[i].Class) is not { } own || !own.IsSubclassOf(typeof(Widget)))
                continue;
            if (parts.Find(p => ComponentTypes.Find(p.Class) is { } plain && own.IsSubclassOf(plain)) is not { } replaced)
                continue;
            // The plain part keeps its place in the order and takes the derived class. The derived
            // part's fields go behind its own, and as Fill sets them in order, the derived value
            // wins where both name the same field.
            replaced.Class = parts[i].Class;
            replaced.Fields.AddRange(parts[i].Fields);
            parts.RemoveAt(i);
        }
    }

    private sealed class FieldReader(string path, List<(TreeNode From, SceneObject To)> nodes)
    {
        public void Fill(object target, TreePart part, string place)
        {
            var type = ContentType.Of(target.GetType());
            foreach (var (name, value) in part.Fields)
            {
                if (type.Find(name) is not { } field)
                {
                    Log.Error($"{path}: {place}: {part.Class} has no field {name}");
                    continue;
                }

                // A value that doesn't fit costs only its own field, which keeps what it held
                // before. Other kinds of exception aren't caught here and end the build.
                try
                {
                    field.Set(target, Value(field.Type, value, place));
                }
                catch (FormatException fault)
                {
                    Log.Error($"{path}: {place}: {part.Class}.{name}: {fault.Message}");
                }
            }
        }

        private object? Value(Type type, TreeValue value, string place)
        {
            switch (value)
            {
                case TreeValue.Text text:
                    return ContentValue.Read(type, text.Value);
                // A single reference in a list field becomes a list of one. This case has to stand
                // before the plain one, which would look for a component of the list's type.
                case TreeValue.Reference reference when ContentType.ItemOf(type) is { } item:
                    return ContentValue.MakeList(type, [Refer(item, reference)]);
                case TreeValue.Reference reference:
                    return Refer(type, reference);
                case TreeValue.List list:
                    var itemType = ContentType.ItemOf(type) ?? throw new FormatException($"{type.Name} is no list");
                    // MakeList reads the items at once, within the try of Fill, so one unfit item
                    // loses the whole list.
                    return ContentValue.MakeList(type, list.Items.Select(i => Value(itemType, i, place)));
                case TreeValue.Class inner:
                    // The nested Fill logs and swallows its own unfit values, so the inner object
                    // is set even when some of its fields fail.
                    var made = ContentType.Of(type).Make();
                    Fill(made, inner.Part, place);
                    return made;
                default:
                    return null;
            }
        }

        private object Refer(Type type, TreeValue.Reference reference)
        {
            var target = nodes[reference.Node].To;
            if (type == typeof(SceneObject))
                return target;
            // The first pass has attached the components of the whole tree, so this finds them
            // even on objects whose fields aren't filled yet.
            return target.GetComponent(type) ?? throw new FormatException($"{target} carries no {type.Name}");
        }
    }
}
