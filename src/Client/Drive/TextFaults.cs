/*
 * Looks through the labels shown in the world for faults of layout and writes a console line for
 * each, headed by the name of the picture. Tell gathers the seen labels once; that list serves the
 * checks for cut-off text, for uneven sizes and for overlaps. Overlaps are sought panel by panel,
 * with upright boxes in world coordinates, so labels and icons can be compared whatever their own
 * scale or turn. Nothing is kept between calls and nothing on the screen is changed.
 */
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Client;

/// <summary>Texts on the screen that are cut off, lie over each other, or run below a button. Named with each picture that a script takes.</summary>
internal static class TextFaults
{
    /// <summary>What letters may share with their neighbours', as part of their height.</summary>
    private const float Slack = 0.3f;

    /// <summary>From this share on nobody sees that letters are smaller.</summary>
    private const float LeastEven = 0.88f;

    /// <summary>
    /// A panel with less alpha than this counts as gone, with all that stands on it.
    /// </summary>
    private const float Clear = 0.01f;

    /// <summary>Of a button that has no caption.</summary>
    private const float LargestIcon = 80;

    public static void Tell(string picture)
    {
        // A label that stands below another label is left out, so only the outer one is judged.
        var shown = World.FindComponents<Label>()
            .Where(static label => label.Object.ActiveInTree && IsSeen(label.Object) && !string.IsNullOrWhiteSpace(label.Text)
                && label.Object.Parent?.GetComponentAbove<Label>() == null).ToList();
        foreach (var label in shown.Where(static label => !label.IsWhole))
            Console.WriteLine($"{picture}: cut off: {label.Object}: {label.Text}");
        TellUneven(picture, shown);
        // Only icons up to 80 each way with a HitArea at or above them count. The lookup gives an
        // empty sequence for a panel without icons, so the loop below needs no check.
        var icons = World.FindComponents<Sprite>().Where(static icon => icon.Object.ActiveInTree && icon.IsVisible && icon.Width <= LargestIcon && icon.Height <= LargestIcon && icon.Object.GetComponentAbove<HitArea>() != null)
            .ToLookup(static icon => icon.Panel);
        foreach (var panel in shown.GroupBy(static label => label.Panel))
        {
            var boxes = panel.Select(static label => (Label: label, Box: BoxOf(label))).ToList();
            foreach (var (i, one) in boxes.Index())
            {
                // Starting behind the label itself names each pair once and compares none with
                // itself.
                foreach (var other in boxes.Skip(i + 1).Where(other => Overlap(one.Box, other.Box)))
                    Console.WriteLine($"{picture}: over each other: {one.Label.Object}: {one.Label.Text} / {other.Label.Object}: {other.Label.Text}");
                // Only an icon of greater depth can cover the text, and a label under that icon's
                // own HitArea is its caption. The filter on icons has already made sure that there
                // is a HitArea.
                foreach (var icon in icons[panel.Key].Where(icon => icon.Depth > one.Label.Depth && !one.Label.Object.IsBelow(icon.Object.GetComponentAbove<HitArea>()!.Object) && Overlap(one.Box, BoxOf(icon))))
                    Console.WriteLine($"{picture}: below a button: {one.Label.Object}: {one.Label.Text} / {icon.Object}");
            }
        }
    }

    /// <summary>What has faded takes along all that stands on it.</summary>
    private static bool IsSeen(SceneObject thing)
    {
        // Starts at the thing itself and climbs to the root; one hidden widget or faded panel on
        // the way is enough.
        for (var at = thing; at != null; at = at.Parent)
        {
            if (at.GetComponent<Widget>() is { IsVisible: false } || at.GetComponent<Panel>() is { Alpha: < Clear })
                return false;
        }

        return true;
    }

    /// <summary>Captions in a row or column whose letters are of two sizes.</summary>
    private static void TellUneven(string picture, List<Label> shown)
    {
        foreach (var alike in shown.GroupBy(static label => (label.Panel, label.Object.Name, label.FontSize)))
        {
            // The largest printed size is the measure: beside letters of 20 the limit is 17.6, so
            // 17 is told and 18 is not.
            var full = alike.MaxBy(static label => label.PrintedFontSize)!;
            foreach (var label in alike.Where(label => label.PrintedFontSize < full.PrintedFontSize * LeastEven && IsBeside(label, full)))
                Console.WriteLine($"{picture}: smaller than its neighbours: {label.Object}: {label.Text} ({label.PrintedFontSize}, {full.Text} {full.PrintedFontSize})");
        }
    }

    private static bool IsBeside(Label one, Label other)
    {
        // Measured in the first label's own space. Little distance along either axis means a
        // shared row or column: at font size 24, less than 12.
        var apart = one.Object.ToLocal(other.Object.Position);
        return MathF.Min(MathF.Abs(apart.X), MathF.Abs(apart.Y)) < one.FontSize / 2f;
    }

    private static bool Overlap((Vector2 From, Vector2 To) one, (Vector2 From, Vector2 To) other)
    {
        // Negative where the boxes lie apart. With heights of 20 and 30 the slack is 6, and both
        // sides of the shared part must exceed it.
        var shared = Vector2.Min(one.To, other.To) - Vector2.Max(one.From, other.From);
        var slack = Slack * MathF.Min(one.To.Y - one.From.Y, other.To.Y - other.From.Y);
        return shared.X > slack && shared.Y > slack;
    }

    private static (Vector2 From, Vector2 To) BoxOf(Sprite icon)
    {
        var corners = icon.WorldCorners().Select(static corner => new Vector2(corner.X, corner.Y)).ToArray();
        return (corners.Aggregate(Vector2.Min), corners.Aggregate(Vector2.Max));
    }

    /// <summary>Where a label's letters stand, in the world.</summary>
    private static (Vector2 From, Vector2 To) BoxOf(Label label)
    {
        // Starts inside out so that the first letter sets both corners. Without a visible letter
        // it stays so, and Overlap then finds nothing, as shared part and slack are both negative
        // infinity.
        var (from, to) = (new Vector2(float.MaxValue), new Vector2(float.MinValue));
        var half = new Vector2(0, label.PrintedFontSize / 2f);
        foreach (var letter in label.CharacterPositions().Where(letter => !char.IsWhiteSpace(label.Text.ElementAtOrDefault(letter.Index))))
        {
            foreach (var corner in new[] { letter.Position - half, letter.Position + half })
            {
                var at = Vector3.Transform(new Vector3(corner, 0), label.Object.Matrix);
                (from, to) = (Vector2.Min(from, new Vector2(at.X, at.Y)), Vector2.Max(to, new Vector2(at.X, at.Y)));
            }
        }

        return (from, to);
    }
}
