using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>What somebody says, over their head: the bubble is as high as its text needs.</summary>
public sealed class HeadBubble : Component
{
    private const float Room = 20, HalfName = 50, LookPeriod = 0.2f;

    /// <summary>A button's caption lies so far below it.</summary>
    private const float Caption = 30;

    /// <summary>Where to look for buttons, in widths and heights of the bubble from its foot.</summary>
    private static readonly Vector2[] Spots =
        [.. new[] { -0.5f, -0.25f, 0, 0.25f, 0.5f }.SelectMany(static _ => new[] { 0, 0.25f, 0.5f, 0.75f, 1 }, static (x, y) => new Vector2(x, y))];

    /// <summary>What was said last.</summary>
    private static HeadBubble? last;

    /// <summary>Somebody is speaking: news wait.</summary>
    public static bool IsHeard => last.Alive() is { Object.Active: true };

    public Sprite back;
    public Label content;

    public void Say(string text)
    {
        Write(text);
        Object.Active = true;
        last = this;
    }

    /// <summary>Whether nobody else is speaking, and no button of the screen lies where this would be said.</summary>
    public bool HasRoom(string text)
    {
        Write(text);
        return last.Alive() is not { Object.Active: true } && !IsCovered();
    }

    /// <summary>Who walks on with a word over their head may come under a button: nobody could read it there.</summary>
    protected override void OnCreated() => CallEvery(LookForButtons, LookPeriod, LookPeriod);

    /// <summary>Two bubbles over each other can't be read: the newer one stays.</summary>
    protected override void OnLateFrame()
    {
        if (last.Alive() is { Object: { Active: true } newer } said && last != this
            && MathF.Abs(newer.LocalPosition.X - Object.LocalPosition.X) < (said.back.Width + back.Width) / 2
            && MathF.Abs(newer.LocalPosition.Y - Object.LocalPosition.Y) < (said.back.Height + back.Height) / 2)
            Object.Active = false;
    }

    /// <summary>Whether a name that stands there would shine through what is being said.</summary>
    public static bool Covers(SceneObject name)
    {
        foreach (var bubble in name.Parent!.Children)
        {
            if (!bubble.Active || bubble.GetComponent<HeadBubble>() is not { } said)
                continue;
            var way = name.LocalPosition - bubble.LocalPosition;
            if (MathF.Abs(way.X) < said.back.Width / 2 + HalfName && way.Y > -Room && way.Y < said.back.Height + Room)
                return true;
        }

        return false;
    }

    private void LookForButtons()
    {
        if (Object.Active && IsCovered())
            Object.Active = false;
    }

    /// <summary>News passes over the heads, or a button lies there.</summary>
    private bool IsCovered()
    {
        if (TaskEffectManager.IsRewarding || UIUpgrade.instance.Alive() != null)
            return true;
        var foot = ScreenSpace.FromWorld(Object.Position);
        if (foot.X < back.Width / 2 || foot.X > Input.ScreenWidth - back.Width / 2 || foot.Y < 0 || foot.Y + back.Height > Input.ScreenHeight)
            return true; // cut off by the edge
        if (SetMainHeroName.Instance.Alive()?.MainHeadQipaoObj != Object && PlateRoom.HidesHero(foot - new Vector2(back.Width / 2, 0), foot + new Vector2(back.Width / 2, back.Height)))
            return true;
        return Array.Exists(Spots, spot => TouchRouter.Find(foot + spot * new Vector2(back.Width, back.Height + Caption)) != null);
    }

    private void Write(string text)
    {
        content.Text = text;
        back.Resize(MathF.Max(content.PrintedSize.X + 2 * Room, 4 * Room), content.PrintedSize.Y + Room);
    }
}
