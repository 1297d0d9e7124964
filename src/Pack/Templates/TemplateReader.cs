/*
 * Read opens a template's XML, and Build turns it element by element into a tree of nodes. For
 * each element it reads the attributes first, with parameters filled in from the Scope, then makes
 * either a widget or a copy of another template with the objects inside it. Parts and "Set"
 * changes come last, once there are objects for them to find. Every use of a template gets its own
 * Scope and Instance, linked to the user's scope, while the parsed XML is cached and shared.
 * Mistakes go to the bench with file and line, and reading goes on without the faulty piece, so
 * one run can report several.
 */
using System.Text.RegularExpressions;
using System.Xml;
using System.Xml.Linq;

namespace Harbour.Pack;

/// <summary>
/// Reads a template's text: fills in parameters and puts used templates in their place. Samples are for previews and stay
/// out.
/// </summary>
internal sealed partial class TemplateReader(PackBench bench)
{
    public const string Folder = "templates";

    /// <summary>Elements that make an object, with the attributes they know beside the common ones.</summary>
    private static readonly Dictionary<string, string[]> Widgets = Words("""
        Object
        Panel clip softness
        Sprite sprite kind fill from invert flip grey
        Label text en zh vi pl ar key style face font align overflow lines spacing outline
        Picture picture shader turns
        Model model turn
        Effect effect behind
        Input label hint limit secret
        Meter value steps fore thumb from
        Slider value steps fore thumb from
        ScrollBar value steps fore thumb from
        Toggle on mark group
        Scroll move drag bar start fit softness
        Grid cell line direction sort hidden
        Table columns gap
        Wrap item direction
        """);

    /// <summary>Elements that belong to the object around them.</summary>
    private static readonly Dictionary<string, string[]> Behaviours = Words("""
        Fade from to seconds delay curve repeat play
        Move from to seconds delay curve repeat play
        Turn from to seconds delay curve repeat play
        Grow from to seconds delay curve repeat play
        Hit size centre grow below
        Anchor left right top bottom update
        Frames prefix rate repeat
        Drag view
        Press hover pressed disabled target
        Sound clip
        """);

    /// <summary>
    /// These fit an object of any kind. Pass also leaves them on the user's element after it has
    /// handed them over as parameters.
    /// </summary>
    private static readonly string[] Common =
        "name active x y right bottom width height scale angle pivot depth colour alpha is if rtl notch layer tag place turned sized".Split(' ');

    /// <summary>
    /// Give checks these against Number before it stores them, but lets an empty value through.
    /// </summary>
    private static readonly string[] Numbers = "x y right bottom width height scale angle alpha depth font lines fill value".Split(' ');

    /// <summary>
    /// On each axis two of the three settle the third, which is why Give clears old ones when new
    /// ones come in.
    /// </summary>
    private static readonly (string Near, string Far, string Size)[] Axes = [("x", "right", "width"), ("y", "bottom", "height")];

    /// <summary>
    /// An attribute named after one of these, such as "en", counts as a part of the parameter
    /// "text".
    /// </summary>
    public static readonly string[] Languages = ["en", "zh", "vi", "pl", "ar"];

    /// <summary>
    /// Null marks a template that is missing or can't be parsed, so that it isn't tried again. The
    /// elements are shared by all uses of a template, so building must not change them.
    /// </summary>
    private readonly Dictionary<string, XElement?> files = [];

    /// <summary>A template with its default parameters; null when it can't be read.</summary>
    public Node? Read(string path)
    {
        if (Open(path) is not { } root)
            return null;
        // A template that is read by itself has no user, so "Children" in it adds nothing.
        var node = Build(root, new Scope(Defaults(root), new Instance()));
        // The name from the path replaces one that the root gives itself: "Shop/Offer" becomes
        // "Offer".
        if (node is not null)
            node.Name = NameOf(path);
        return node;
    }

    public void Mistake(string at, string message)
    {
        var colon = at.LastIndexOf(':');
        bench.Mistake(colon < 0 ? at : at[..colon], colon < 0 ? 0 : int.Parse(at[(colon + 1)..]), message);
    }

    /// <summary>"onClick" and its like.</summary>
    public static bool IsNotice(string name) => name.Length > 2 && name.StartsWith("on", StringComparison.Ordinal) && char.IsUpper(name[2]);

    public static bool IsWidget(string name) => Widgets.ContainsKey(name);

    private static string NameOf(string path) => path[(path.LastIndexOf('/') + 1)..];

    private XElement? Open(string path)
    {
        if (files.TryGetValue(path, out var known))
            return known;
        var file = $"{Folder}/{path}.xml";
        if (!bench.Exists(file))
            return files[path] = null;
        try
        {
            var root = XmlText.Read(file, bench.Text(file));
            // At finds the file's name in this annotation, so it must be there before anything is
            // built from the root.
            root.AddAnnotation(file);
            return files[path] = root;
        }
        catch (SourceException fault)
        {
            bench.Mistake(file, fault.Line, fault.Message);
            return files[path] = null;
        }
    }

    // ---- Objects ----

    private Node? Build(XElement e, Scope scope)
    {
        var given = Read(e, scope);
        // A condition that fails leaves out the object with all below it. The attributes have been
        // read by then, so an unknown parameter in them is reported all the same.
        if (given.Remove("if", out var condition) && !Holds(condition))
            return null;
        var node = Widgets.ContainsKey(e.Name.LocalName) ? BuildWidget(e, scope, given) : BuildUse(e, scope, given);
        // For a used template, the parts of its root are already in place from the inner Build,
        // and the user's are added behind them.
        if (node is not null)
            AddParts(node, e, scope);
        return node;
    }

    private Node BuildWidget(XElement e, Scope scope, Dictionary<string, string> given)
    {
        var node = new Node(e.Name.LocalName, At(e));
        // References that begin with "@/" are looked up from this object when they stand in a part
        // of the same file.
        if (IsRoot(e))
            scope.Instance.Root = node;
        Give(node, given, e);
        AddObjects(node, e, scope);
        return node;
    }

    private Node? BuildUse(XElement e, Scope scope, Dictionary<string, string> given)
    {
        var kind = e.Name.LocalName;
        // An element that is neither a widget nor "Use" names a template in Common: "Button" opens
        // "Common/Button".
        var path = "Common/" + kind;
        if (kind == "Use" && !given.Remove("template", out path))
            path = "";
        if (Open(path!) is not { } root)
        {
            Mistake(At(e), kind == "Use" ? $"there is no template \"{path}\"" : $"unknown element \"{kind}\"");
            return null;
        }

        // The template sees its own parameters only. The user's element and scope go along so that
        // "Children" can be filled from them.
        var inner = new Scope(Defaults(root), new Instance(), e, scope);
        // This must come before Build, which fills in the parameters as it goes.
        Pass(given, inner.Values);
        if (Build(root, inner) is not { } node)
            return null;
        // If the using element is itself the top of its file, the object made from the other
        // template is the top of both.
        if (IsRoot(e))
            scope.Instance.Root = node;
        // From here on, mistakes about this object point to the place where the template is used.
        node.At = At(e);
        // A name in the template's root is kept, and otherwise the end of the path serves. A name
        // from the user comes in through Give and wins over both.
        if (!node.IsNamed)
            node.Name = NameOf(path!);
        Give(node, given, e);
        // If the template had no "Children" to put them in, the user's objects go behind those of
        // its root.
        if (!inner.Instance.IsContentPlaced)
            AddObjects(node, e, scope);
        return node;
    }

    /// <summary>The objects between the tags; "Children" stands for those of the template's user.</summary>
    private void AddObjects(Node node, XElement e, Scope scope)
    {
        foreach (var child in e.Elements())
        {
            if (child.Name == "Children" && scope.Content is not null)
            {
                // Keeps BuildUse from adding the same content once more at the end of the root.
                scope.Instance.IsContentPlaced = true;
                // The content was written by the user, so its parameters are looked up in the
                // user's scope and not in the template's.
                AddObjects(node, scope.Content, scope.Outer!);
            }
            else if (IsObject(child) && Build(child, scope) is { } built)
            {
                built.Parent = node;
                node.Children.Add(built);
            }
        }
    }

    /// <summary>The components between the tags, and the changes to what a used template brought along.</summary>
    private void AddParts(Node node, XElement e, Scope scope)
    {
        foreach (var child in e.Elements())
        {
            if (IsPart(child))
            {
                var part = Component(child, scope);
                // A part without "if" is kept. Remove also takes the condition out of the fields,
                // so it doesn't reach the component.
                if (!part.Fields.Remove("if", out var condition) || Holds(condition))
                    node.Parts.Add(part);
            }
            else if (child.Name == "Set")
            {
                var given = Read(child, scope);
                // "path" says where the change goes and is no attribute of the object, so it must
                // be gone before Give sees it.
                given.Remove("path", out var path);
                if (node.Find(path ?? "") is not { } inner)
                {
                    Mistake(At(child), $"there is nothing at \"{path}\" in {node.Name}");
                    continue;
                }

                // Attributes come first, then objects, then parts, so that a "Set" within this one
                // can already change the objects that it adds.
                Give(inner, given, child);
                AddObjects(inner, child, scope);
                AddParts(inner, child, scope);
            }
        }
    }

    private static bool IsRoot(XElement e) => e.Document?.Root == e;

    private static bool IsObject(XElement e) => !IsPart(e) && e.Name.LocalName is not ("Parameters" or "Children" or "Set");

    private static bool IsPart(XElement e) => e.Name.LocalName == "Component" || Behaviours.ContainsKey(e.Name.LocalName);

    private Part Component(XElement e, Scope scope)
    {
        var fields = Read(e, scope);
        var name = e.Name.LocalName;
        if (name == "Component" && !fields.Remove("class", out name!))
            Mistake(At(e), "a component needs its class");
        // Fields are checked only for names in the two tables. Any other class is taken with
        // whatever fields it has.
        if (name is not null && (Behaviours.TryGetValue(name, out var known) || Widgets.TryGetValue(name, out known)))
        {
            foreach (var field in fields.Keys.Where(f => f != "if" && !known.Contains(f)))
                Mistake(At(e), $"{name} has no \"{field}\"");
        }

        // Elements inside a component become parts of that part, read in the same way whatever
        // their name.
        return new Part(name ?? "", At(e), fields, [.. e.Elements().Select(c => Component(c, scope))], scope);
    }

    // ---- Attributes ----

    private Dictionary<string, string> Read(XElement e, Scope scope)
    {
        var given = new Dictionary<string, string>();
        foreach (var attribute in e.Attributes().Where(a => !a.Name.LocalName.StartsWith("sample", StringComparison.Ordinal)))
            Put(attribute.Name.LocalName, attribute.Value);
        // "40 20" gives width 40 and height 20, and "40" gives 40 for both. Parts are left alone,
        // because Hit has a "size" field of its own.
        if (!IsPart(e) && given.Remove("size", out var size))
            (given["width"], given["height"]) = size.Split(' ') is [var w, var h] ? (w, h) : (size, size);
        return given;

        void Put(string name, string value)
        {
            // A text parameter brings all its languages along.
            if (name != "if" && Whole().Match(value) is { Success: true } whole)
            {
                // With title.en and title.vi in scope, text="{title}" sets "en" and "vi", while
                // hint="{title}" sets "hint.en" and "hint.vi".
                foreach (var key in scope.Values.Keys.Where(k => k.StartsWith(whole.Groups[1].Value + ".", StringComparison.Ordinal)))
                    given[(name == "text" ? "" : name + ".") + key[(key.IndexOf('.') + 1)..]] = scope.Values[key];
            }

            given[name] = Parameter().Replace(value, m =>
            {
                var asked = m.Groups[1].Value;
                // A text may have an empty plain value and its words only under its languages, so
                // in a condition one such entry is enough for "yes".
                if (name == "if" && scope.Values.Keys.Any(k => k.StartsWith(asked + ".", StringComparison.Ordinal)))
                    return "yes";
                if (scope.Values.TryGetValue(asked, out var known))
                    return known;
                Mistake(At(e), $"there is no parameter \"{asked}\"");
                return "";
            });
        }
    }

    /// <summary>
    /// Each call makes a new dictionary, so Pass can change it without touching the defaults for
    /// other uses.
    /// </summary>
    private static Dictionary<string, string> Defaults(XElement root) =>
        root.Element("Parameters")?.Attributes().ToDictionary(a => a.Name.LocalName, a => a.Value) ?? [];

    /// <summary>Hands over what a template declares as parameters. A text comes in several languages and replaces the default in all.</summary>
    private static void Pass(Dictionary<string, string> given, Dictionary<string, string> parameters)
    {
        // With the defaults text.en="OK" and text.vi, a user's en="Buy" removes both and sets
        // text.en to "Buy", so no translation of the old words is left behind.
        var declared = parameters.Keys.Select(Stem).ToHashSet();
        var passed = given.Where(g => declared.Contains(Stem(g.Key))).ToArray();
        foreach (var old in parameters.Keys.Where(k => passed.Any(p => Stem(p.Key) == Stem(k))).ToArray())
            parameters.Remove(old);
        foreach (var (name, value) in passed)
        {
            // The plain name has to exist even if only languages were passed, or "{text}" would be
            // reported as unknown.
            parameters.TryAdd(Stem(name), "");
            parameters[IsText(name) ? "text." + name : name] = value;
            // A common attribute such as "width" fills the parameter and still goes to the object
            // through Give. Others are used up here, since the object's kind may not know them.
            if (!Common.Contains(name))
                given.Remove(name);
        }
    }

    private static bool IsText(string name) => name == "key" || Languages.Contains(name);

    /// <summary>
    /// "en", "key" and "text.en" give "text", "title.en" gives "title", and a name without a dot
    /// gives itself.
    /// </summary>
    private static string Stem(string name) => IsText(name) ? "text" : name.Split('.')[0];

    /// <summary>The place is the user's; the size is the template's, unless the user gives one or names both ends.</summary>
    private void Give(Node node, Dictionary<string, string> given, XElement e)
    {
        foreach (var (near, far, size) in Axes)
        {
            // One edge from the user clears both of the template's. Otherwise the template's
            // "right" would stay beside the user's "x" and the object would be tied at both ends.
            if (given.ContainsKey(near) || given.ContainsKey(far))
            {
                node.Values.Remove(near);
                node.Values.Remove(far);
            }

            if (given.ContainsKey(near) && given.ContainsKey(far))
                node.Values.Remove(size);
        }

        foreach (var (name, value) in given)
        {
            // A bad number is reported and not stored, so a value that the template gave under
            // that name stays.
            if (Numbers.Contains(name) && value != "" && !Number().IsMatch(value))
                Mistake(At(e), $"{name} can't be \"{value}\"");
            else if (name == "name")
                (node.Name, node.IsNamed) = (value, true);
            else if (name == "is")
                node.Parts.AddRange(value.Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(c => new Part(c, At(e), [], [], Scope.Empty)));
            else if (Common.Contains(name) || Widgets[node.Kind].Contains(name) || IsNotice(name) || name.Contains('.'))
                node.Values[name] = value;
            else
                Mistake(At(e), $"{e.Name.LocalName} has no \"{name}\"");
        }
    }

    /// <summary>"" and "no" fail; "quiet=quiet danger" asks for one of several values.</summary>
    private static bool Holds(string condition) =>
        condition.Split('=') is [var left, var right] ? right.Split(' ').Contains(left) : condition is not ("" or "no");

    private static string At(XElement e) => $"{e.Document?.Root?.Annotation<string>()}:{((IXmlLineInfo)e).LineNumber}";

    /// <summary>
    /// "Toggle on mark group" gives the key "Toggle" with three attributes, and "Object" gets an
    /// empty array. A name that is listed twice in one table would throw when the class is first
    /// used.
    /// </summary>
    private static Dictionary<string, string[]> Words(string text) =>
        text.Split('\n').Select(l => l.Split(' ')).ToDictionary(w => w[0], w => w[1..]);

    /// <summary>
    /// Lets "-12", "1.5", "50%" and "50%-10" through, but not "12px", ".5" or "10+5".
    /// </summary>
    [GeneratedRegex(@"^[+-]?\d+(\.\d+)?(%([+-]\d+)?)?$")]
    private static partial Regex Number();

    /// <summary>Not "{0}", which bindings fill.</summary>
    [GeneratedRegex(@"\{([^\W\d]\w*)\}")]
    private static partial Regex Parameter();

    /// <summary>
    /// Only a value that is one placeholder and nothing else can bring languages along; "{title}!"
    /// just has its plain value filled in.
    /// </summary>
    [GeneratedRegex(@"^\{(\w+)\}$")]
    private static partial Regex Whole();
}
