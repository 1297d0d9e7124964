/*
 * Turns the text that templates hold into the typed values their fields need. Read picks a way by
 * the field's type and calls itself for the items of lists and for the angles of a turn, while
 * assets come from Resources and colours from Palette. Text that can't be read throws a
 * FormatException, which the template loader catches field by field. Palette keeps its names in a
 * cache that is filled at the first question and stays until Forget empties it.
 */
using System.Collections;
using System.Globalization;
using System.Numerics;

namespace Harbour.Engine;

/// <summary>Turns written values into what a field holds: numbers, yes and no, names, colours, vectors, curves, assets.</summary>
public static class ContentValue
{
    /// <summary>Reads a value for a field's type. What doesn't fit throws a <see cref="FormatException"/>.</summary>
    public static object? Read(Type type, string text)
    {
        // An int? is read as an int, so the branches below see only the type inside.
        type = Nullable.GetUnderlyingType(type) ?? type;
        if (type == typeof(string))
            return text;
        if (type == typeof(bool))
            return text switch
            {
                "yes" or "true" or "1" => true,
                "no" or "false" or "0" or "" => false,
                _ => throw Unfit(type, text),
            };
        // TryParse takes numbers as well as names, so a number passes even when no member has that
        // value.
        if (type.IsEnum)
            return Enum.TryParse(type, text, ignoreCase: true, out var named) ? named : throw Unfit(type, text);
        if (type == typeof(Colour))
            return Palette.Find(text) ?? throw Unfit(type, text);
        // "3 4" gives (3, 4), while a single "3" fills both parts and empty text gives zero.
        if (type == typeof(Vector2))
            return Numbers(text, type) is [var x, var y] ? new Vector2(x, y) : new Vector2(Numbers(text, type)[0]);
        // Two numbers leave Z at 0, so "1 2" gives (1, 2, 0), but a lone "2" gives (2, 2, 2).
        if (type == typeof(Vector3))
            return Numbers(text, type) is [var x, var y, .. var z] ? new Vector3(x, y, z.Length > 0 ? z[0] : 0)
                : new Vector3(Numbers(text, type)[0]);
        if (type == typeof(Vector4))
            return Numbers(text, type) is [var x, var y, var z, var w] ? new Vector4(x, y, z, w) : throw Unfit(type, text);
        if (type == typeof(Quaternion))
            return Maths.Turn((Vector3)Read(typeof(Vector3), text)!);
        if (type == typeof(Curve))
            return ReadCurve(text, type);
        // Whatever stands before the first colon is dropped. Without a colon IndexOf gives -1, the
        // slice begins at 0 and the whole text is the path.
        if (typeof(EngineObject).IsAssignableFrom(type))
            return text.Length == 0 ? null : LoadAsset(type, text[(text.IndexOf(':') + 1)..]);
        // "a; b;" makes two items, since empty pieces fall away; an item of such a list can't be
        // empty text.
        if (ContentType.ItemOf(type) is { } item)
            return MakeList(type, text.Split(';', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries)
                .Select(t => Read(item, t)));
        try
        {
            return Convert.ChangeType(text, type, CultureInfo.InvariantCulture);
        }
        catch (Exception fault) when (fault is FormatException or OverflowException or InvalidCastException)
        {
            // Callers catch only FormatException, so an overflow or a type that Convert can't make
            // has to become one.
            throw Unfit(type, text);
        }
    }

    /// <summary>An array or list of a field's type with these items.</summary>
    public static object MakeList(Type type, IEnumerable<object?> items)
    {
        // Runs a lazy sequence once, here: an item that can't be read throws before any array or
        // list is made.
        var all = items.ToArray();
        var item = ContentType.ItemOf(type)!;
        if (type.IsArray)
        {
            var array = Array.CreateInstance(item, all.Length);
            for (var i = 0; i < all.Length; i++)
                array.SetValue(all[i], i);
            return array;
        }

        var list = (IList)Activator.CreateInstance(type)!;
        foreach (var value in all)
            list.Add(value);
        return list;
    }

    /// <summary>
    /// A component is no resource of its own: its object is loaded and the component taken from it.
    /// </summary>
    private static EngineObject? LoadAsset(Type type, string path) =>
        type.IsSubclassOf(typeof(Component)) ? Resources.Load<SceneObject>(path)?.GetComponent(type) : Resources.Load(type, path);

    /// <summary>
    /// DefaultIfEmpty makes blank text a single 0, so callers may take the first number without
    /// checking the length.
    /// </summary>
    private static float[] Numbers(string text, Type type) => text.Split([' ', ','], StringSplitOptions.RemoveEmptyEntries)
        .Select(n => float.TryParse(n, CultureInfo.InvariantCulture, out var number) ? number : throw Unfit(type, text))
        .DefaultIfEmpty().ToArray();

    /// <summary>"0:0 0.6:1.1 1:1": times and values.</summary>
    private static Curve ReadCurve(string text, Type type) =>
        Curve.Smooth([.. text.Split(' ', StringSplitOptions.RemoveEmptyEntries)
        .Select(key => Numbers(key.Replace(':', ' '), type) is [var time, var value] ? (time, value) : throw Unfit(type, text))]);

    private static FormatException Unfit(Type type, string text) => new($"\"{text}\" is no {type.Name}");
}

/// <summary>Colours that templates call by name.</summary>
public static class Palette
{
    private static Dictionary<string, Colour>? named;

    /// <summary>"Mist", "AEBDEB" or "Ink 60%"; null when there is no such colour.</summary>
    public static Colour? Find(string text)
    {
        named ??= Load();
        // "Ink 60%" splits into the name "Ink" and the rest " 60%", which loses its percent sign,
        // parses as 60 and gives an alpha of 0.6. A rest that is no number leaves the colour as it
        // is.
        var space = text.IndexOf(' ');
        var name = space < 0 ? text : text[..space];
        if (!named.TryGetValue(name, out var colour) && !Colour.TryParse(name, out colour))
            return null;
        return space > 0 && float.TryParse(text[space..].TrimEnd('%'), CultureInfo.InvariantCulture, out var share)
            ? colour.WithAlpha(share / 100)
            : colour;
    }

    /// <summary>Reads the names anew when next asked: the resources changed.</summary>
    internal static void Forget() => named = null;

    private static Dictionary<string, Colour> Load()
    {
        var colours = new Dictionary<string, Colour> { ["White"] = Colour.White, ["Black"] = Colour.Black,
            ["Clear"] = Colour.Clear };
        if (!Resources.Exists("Look/Colours"))
            return colours;
        foreach (var line in Resources.Load<TextAsset>("Look/Colours")!.Text.Split('\n', StringSplitOptions.RemoveEmptyEntries))
        {
            // A line counts only with a name, one tab and a readable colour; others are passed
            // over silently. A later line replaces an earlier one of the same name, the three
            // built-in ones included.
            if (line.Split('\t') is [var name, var hex] && Colour.TryParse(hex, out var colour))
                colours[name] = colour;
        }

        return colours;
    }
}
