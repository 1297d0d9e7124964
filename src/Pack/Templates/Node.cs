using System.Numerics;

namespace Harbour.Pack;

/// <summary>An object of a template while it is being put together: a widget, a place, components and children.</summary>
internal sealed class Node(string kind, string at)
{
    /// <summary>The widget's element: Sprite, Label, Object ...</summary>
    public string Kind { get; } = kind;

    /// <summary>File and line that ask for it.</summary>
    public string At { get; set; } = at;

    public string Name { get; set; } = kind;

    /// <summary>Its text names it; else it is called like its element.</summary>
    public bool IsNamed { get; set; }

    public Dictionary<string, string> Values { get; } = [];

    public List<Part> Parts { get; } = [];

    public List<Node> Children { get; } = [];

    public Node? Parent { get; set; }

    /// <summary>Upper left corner, from the parent's. Set by <see cref="Arranger"/>.</summary>
    public Vector2 Start { get; set; }

    public Vector2 Size { get; set; }

    public string? this[string value] => Values.GetValueOrDefault(value);

    public bool IsActive => this["active"] is not ("" or "no");

    /// <summary>The nearest thing below that code can see: "Box/Icon", "../Title"; an empty path is the object itself.</summary>
    public Node? Find(string path)
    {
        var node = this;
        foreach (var step in path.Split('/', StringSplitOptions.RemoveEmptyEntries))
            node = step == ".." ? node?.Parent : node?.Children.Find(c => c.Name == step);
        return node;
    }

    public IEnumerable<Node> All() => Children.SelectMany(c => c.All()).Prepend(this);
}

/// <summary>A component on an object, or a class or a list inside one.</summary>
internal sealed record Part(string Class, string At, Dictionary<string, string> Fields, List<Part> Inner, Scope Scope);

/// <summary>What a text sees while it is read: its parameters, and what its user put between the tags.</summary>
internal sealed record Scope(Dictionary<string, string> Values, Instance Instance, System.Xml.Linq.XElement? Content = null, Scope? Outer = null)
{
    public static Scope Empty => new([], new Instance());
}

/// <summary>One use of a file: its topmost object, where paths that begin with "/" start.</summary>
internal sealed class Instance
{
    public Node? Root { get; set; }

    /// <summary>What was put between the tags has found its place.</summary>
    public bool IsContentPlaced { get; set; }
}
