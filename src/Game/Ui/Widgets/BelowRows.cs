using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// A picture that fills what a short list leaves of its page, and goes when the list needs the room. It grows upwards, as far as
/// it was made.
/// </summary>
public sealed class BelowRows : Component
{
    private const float Gap = 16, Least = 120;

    /// <summary>The part of a picture on which the faces are, from its lower edge.</summary>
    private const float Faces = 0.6f;

    /// <summary>What holds the rows.</summary>
    public SceneObject rows;

    /// <summary>Stands there without any rows, too.</summary>
    public bool alone;

    private Picture picture;
    private float full;

    protected override void OnCreated()
    {
        picture = GetComponent<Picture>()!;
        full = picture.Height;
        picture.MovePivot(Pivot.Bottom);
        picture.Enabled = false;
    }

    protected override void OnLateFrame()
    {
        var lowest = float.MaxValue;
        foreach (var row in rows.Children)
        {
            if (row.ActiveInTree && row.GetComponentBelow<Widget>() is { } widget)
                lowest = Math.Min(lowest, Object.Parent!.ToLocal(widget.WorldCorners()[0]).Y);
        }

        var height = Math.Min(full, lowest - Gap - Object.LocalPosition.Y);
        picture.Enabled = height >= Least && (alone || lowest < float.MaxValue);
        if (!picture.Enabled || picture.Height == height)
            return;
        picture.Height = height;
        var share = height / full;
        (picture.TextureScale, picture.TextureOffset) = (new Vector2(1, share), new Vector2(0, (1 - share) * Faces));
    }
}
