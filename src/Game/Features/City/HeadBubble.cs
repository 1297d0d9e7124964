using Harbour.Engine;

namespace Harbour.Game;

/// <summary>What somebody says, over their head: the bubble is as high as its text needs.</summary>
public sealed class HeadBubble : Component
{
    private const float Room = 20;

    public Sprite back;
    public Label content;

    public void Say(string text)
    {
        content.Text = text;
        back.Resize(MathF.Max(content.PrintedSize.X + 2 * Room, 4 * Room), content.PrintedSize.Y + Room);
        Object.Active = true;
    }
}
