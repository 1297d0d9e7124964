/*
 * Holds a template as a plain tree of nodes, parts and untyped values, and turns that tree into
 * bytes and back. TreeFile writes a version byte and then the root, each node followed by its
 * parts and then its children, depth first. The format carries no field names for the nodes and no
 * lengths to skip by, so every Write method and its reading partner must handle the same items in
 * the same order. The types of values are settled only later, when TemplateLoader fills real
 * fields.
 */
using System.Numerics;

namespace Harbour.Engine;

/// <summary>An object of a packed template: where it is, what it carries and what lies below it.</summary>
public sealed class TreeNode
{
    /// <summary>
    /// The texts start empty rather than null because BinaryWriter throws on a null string.
    /// </summary>
    public string Name = "";
    public string Tag = "";
    public string Layer = "";
    public bool Active = true;
    public Vector3 Position;
    public Vector3 Angles;
    /// <summary>
    /// One, not the zero of the other vectors, so that a node whose scale nobody sets keeps its
    /// size.
    /// </summary>
    public Vector3 Scale = Vector3.One;
    public List<TreePart> Parts = [];
    public List<TreeNode> Children = [];
}

/// <summary>A component, or a plain class inside one: its class and what its fields are set to.</summary>
public sealed class TreePart
{
    public string Class = "";
    /// <summary>
    /// A list and not a dictionary: order is kept and a name may occur twice. The loader sets the
    /// fields in this order, so the last one stands.
    /// </summary>
    public List<(string Field, TreeValue Value)> Fields = [];

    public TreePart() { }

    public TreePart(string className) => Class = className;

    /// <summary>
    /// Adds an entry and doesn't look for an earlier one of the same name.
    /// </summary>
    public void Set(string field, string value) => Fields.Add((field, new TreeValue.Text(value)));

    public void Set(string field, TreeValue value) => Fields.Add((field, value));
}

/// <summary>What a field is set to, before its type is known.</summary>
public abstract record TreeValue
{
    /// <summary>Anything that can be written: a number, a name, a colour, the path of an asset.</summary>
    public sealed record Text(string Value) : TreeValue;

    /// <summary>An object of the same template, by its number in tree order; the root is 0.</summary>
    public sealed record Reference(int Node) : TreeValue;

    public sealed record List(List<TreeValue> Items) : TreeValue;

    public sealed record Class(TreePart Part) : TreeValue;
}

/// <summary>Templates as the pack stores them: small, and quick to read.</summary>
public static class TreeFile
{
    /// <summary>
    /// Read refuses any other number, so raise it whenever the layout changes; old bytes would
    /// otherwise be misread without notice.
    /// </summary>
    private const byte Version = 1;

    public static byte[] Write(TreeNode root)
    {
        var stream = new MemoryStream();
        using var writer = new BinaryWriter(stream);
        writer.Write(Version);
        Write(writer, root);
        return stream.ToArray();
    }

    public static TreeNode Read(byte[] bytes)
    {
        using var reader = new BinaryReader(new MemoryStream(bytes));
        if (reader.ReadByte() != Version)
            throw new InvalidDataException("the template comes from another version of the pack");
        return ReadNode(reader);
    }

    /// <summary>
    /// A node named "A" with no tag, layer, parts or children takes 43 bytes: 2 for the name, 1 for
    /// each empty text, 1 for Active, 36 for the three vectors and 1 for each count.
    /// </summary>
    private static void Write(BinaryWriter writer, TreeNode node)
    {
        writer.Write(node.Name);
        writer.Write(node.Tag);
        writer.Write(node.Layer);
        writer.Write(node.Active);
        Write(writer, node.Position);
        Write(writer, node.Angles);
        Write(writer, node.Scale);
        // Seven bits of the number go into each byte, so counts below 128 take one byte and 300
        // takes two.
        writer.Write7BitEncodedInt(node.Parts.Count);
        foreach (var part in node.Parts)
            Write(writer, part);
        writer.Write7BitEncodedInt(node.Children.Count);
        foreach (var child in node.Children)
            Write(writer, child);
    }

    private static TreeNode ReadNode(BinaryReader reader)
    {
        // C# runs these initialisers in the order written, and each one moves the reader on. Their
        // order is therefore the file's order and can't be rearranged for looks.
        var node = new TreeNode
        {
            Name = reader.ReadString(), Tag = reader.ReadString(), Layer = reader.ReadString(), Active = reader.ReadBoolean(),
            Position = ReadVector(reader), Angles = ReadVector(reader), Scale = ReadVector(reader),
        };
        for (var n = reader.Read7BitEncodedInt(); n > 0; n--)
            node.Parts.Add(ReadPart(reader));
        // Reading depth first gives the nodes in the same order in which the loader numbers them
        // for references.
        for (var n = reader.Read7BitEncodedInt(); n > 0; n--)
            node.Children.Add(ReadNode(reader));
        return node;
    }

    private static void Write(BinaryWriter writer, TreePart part)
    {
        writer.Write(part.Class);
        writer.Write7BitEncodedInt(part.Fields.Count);
        foreach (var (field, value) in part.Fields)
        {
            writer.Write(field);
            Write(writer, value);
        }
    }

    private static TreePart ReadPart(BinaryReader reader)
    {
        var part = new TreePart(reader.ReadString());
        // The tuple's parts are evaluated from left to right, so the name is read before its
        // value, as it was written.
        for (var n = reader.Read7BitEncodedInt(); n > 0; n--)
            part.Fields.Add((reader.ReadString(), ReadValue(reader)));
        return part;
    }

    /// <summary>
    /// A letter tells the kind, and what follows depends on it. Lists and inner classes come back
    /// here for their contents, so they nest to any depth. A new kind of value needs a letter here
    /// and a case in ReadValue.
    /// </summary>
    private static void Write(BinaryWriter writer, TreeValue value)
    {
        switch (value)
        {
            case TreeValue.Text text:
                writer.Write('t');
                writer.Write(text.Value);
                break;
            case TreeValue.Reference reference:
                writer.Write('r');
                writer.Write7BitEncodedInt(reference.Node);
                break;
            case TreeValue.List list:
                writer.Write('l');
                writer.Write7BitEncodedInt(list.Items.Count);
                foreach (var item in list.Items)
                    Write(writer, item);
                break;
            case TreeValue.Class inner:
                writer.Write('c');
                Write(writer, inner.Part);
                break;
        }
    }

    private static TreeValue ReadValue(BinaryReader reader)
    {
        switch (reader.ReadChar())
        {
            case 't':
                return new TreeValue.Text(reader.ReadString());
            case 'r':
                return new TreeValue.Reference(reader.Read7BitEncodedInt());
            case 'c':
                return new TreeValue.Class(ReadPart(reader));
            case 'l':
                var items = new List<TreeValue>();
                for (var n = reader.Read7BitEncodedInt(); n > 0; n--)
                    items.Add(ReadValue(reader));
                return new TreeValue.List(items);
            default:
                // The length of an unknown value can't be known, so nothing behind it could be
                // read either, and the whole template is given up.
                throw new InvalidDataException("unknown kind of value");
        }
    }

    private static void Write(BinaryWriter writer, Vector3 vector)
    {
        writer.Write(vector.X);
        writer.Write(vector.Y);
        writer.Write(vector.Z);
    }

    /// <summary>
    /// Arguments are evaluated from left to right, which gives X, Y and Z as written, four bytes
    /// each.
    /// </summary>
    private static Vector3 ReadVector(BinaryReader reader) => new(reader.ReadSingle(), reader.ReadSingle(), reader.ReadSingle());
}
