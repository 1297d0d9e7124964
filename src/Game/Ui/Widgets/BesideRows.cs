using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// Company for a few things: a picture from the last of them to its own right end, as long as they leave enough room.
/// </summary>
public sealed class BesideRows : Component
{
    private const float Gap = 8, Least = 280;

    /// <summary>What holds the things. The picture may be among them.</summary>
    public SceneObject rows;

    private Picture picture;
    private float full;

    protected override void OnCreated()
    {
        picture = GetComponent<Picture>()!;
        full = picture.Width;
        picture.MovePivot(Pivot.Right);
        picture.Enabled = false;
    }

    protected override void OnLateFrame()
    {
        var (end, low, high) = (float.MaxValue, float.MaxValue, 0f);
        foreach (var row in rows.Children)
        {
            if (row == Object || !row.Active || row.GetComponentBelow<Widget>() is not { } widget)
                continue;
            var corners = widget.WorldCorners();
            var (from, to) = (Object.Parent!.ToLocal(corners[0]), Object.Parent.ToLocal(corners[2]));
            if (from.Y < low - Gap || (from.Y < low + Gap && to.X > end))
                (end, low, high) = (to.X, from.Y, to.Y);
        }

        var width = Math.Min(full, Object.LocalPosition.X - end - Gap);
        picture.Enabled = width >= Least;
        if (!picture.Enabled)
            return;
        Object.LocalPosition = Object.LocalPosition with { Y = (low + high) / 2 };
        picture.Width = width;
        var share = width / full;
        (picture.TextureScale, picture.TextureOffset) = (new Vector2(share, 1), new Vector2((1 - share) / 2, 0));
    }
}
