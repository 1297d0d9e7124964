using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>What somebody says, over their head: the bubble is as high as its text needs.</summary>
public sealed class HeadBubble : Component
{
    private const float Room = 20, HalfName = 50;

    /// <summary>What was said last.</summary>
    private static HeadBubble? last;

    public Sprite back;
    public Label content;

    public void Say(string text)
    {
        content.Text = text;
        back.Resize(MathF.Max(content.PrintedSize.X + 2 * Room, 4 * Room), content.PrintedSize.Y + Room);
        Object.Active = true;
        last = this;
    }

    /// <summary>Whether a name that stands there would shine through what is being said.</summary>
    public static bool Covers(Vector3 name) => last.Alive() is { Object: { Active: true } bubble } said
        && MathF.Abs(name.X - bubble.LocalPosition.X) < said.back.Width / 2 + HalfName
        && name.Y - bubble.LocalPosition.Y is var above && above > -Room && above < said.back.Height + Room;
}
