using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>What somebody says in a fight, over their head, or beside it where the player's hero stands behind the words.</summary>
public sealed class TaskBubbleItem : Component
{
    private const float UsualHeight = 1.1f, UsualWidth = 0.4f, OverBars = 0.35f, Beside = 12, BossBar = 90, CartBar = 136;

    /// <summary>Half of the bar over the hero, which is wider than they are.</summary>
    private const float HerosBar = 56;

    /// <summary>The corner at the upper right where the damage of a fight is counted.</summary>
    private const float CornerWidth = 340, CornerHeight = 190;

    /// <summary>Around the words.</summary>
    private const float Border = 16, Edge = 12;

    public Label? label;

    private SceneObject? speaker;

    /// <summary>On which side of the hero the words stand, while they would hide them.</summary>
    private int side;

    /// <summary>Makes a plate that stands on its lower edge as large as its words need.</summary>
    public static void Wrap(Widget plate, Label words)
    {
        plate.Resize(words.PrintedSize.X + 2 * Border, words.Height + 2 * Edge);
        words.Object.LocalPosition = words.Object.LocalPosition with { Y = plate.Height / 2 };
    }

    /// <summary>Shows it for a while, then it is gone. It takes the place of what they said before.</summary>
    public void DialogBubble(SceneObject target, string text, float time)
    {
        foreach (var before in World.FindComponents<TaskBubbleItem>())
        {
            if (before != this && before.speaker == target)
                before.Object.Destroy();
        }

        speaker = target;
        label!.Text = text;
        Wrap(GetComponent<Widget>()!, label);
        Follow();
        Object.Destroy(time);
    }

    protected override void OnLateFrame()
    {
        if (speaker == null)
            Object.Destroy();
        else
            Follow();
    }

    private void Follow()
    {
        if (speaker == null || Camera.Main is not { } camera)
            return;
        var (head, shoulder) = Outline(camera, speaker);
        var plate = GetComponent<Widget>()!;
        var (half, high) = (plate.Width / 2 + Beside, plate.Height + (SceneUIManager.instance.Alive()?.escoiNpc.Alive() is { Object.ActiveInTree: true } ? CartBar : BossBar));
        var (x, y) = (head.X, Math.Clamp(head.Y, Beside, Input.ScreenHeight - high));

        // No room over the head: beside it, towards the middle, so that who speaks is seen.
        if (y < head.Y)
            x += (x > Input.ScreenWidth / 2 ? -1 : 1) * (shoulder + half);
        var right = Input.ScreenWidth - (y + plate.Height > Input.ScreenHeight - CornerHeight ? CornerWidth : 0);
        x = ClearOfHero(camera, Math.Clamp(x, half, right - half), y, half, plate.Height);
        Object.Position = ScreenSpace.ToWorld(new Vector2(x, y)) with { Z = Object.Parent?.Position.Z ?? 0 };
    }

    /// <summary>Moves words that would hide the player's hero to the side on which their speaker is.</summary>
    private float ClearOfHero(Camera camera, float x, float y, float half, float high)
    {
        if (CharacterManager.playerCS.Alive()?.Object is not { } hero || hero == speaker)
            return x;
        var (top, shoulder) = Outline(camera, hero);
        var reach = MathF.Max(shoulder, HerosBar) + half;
        if (MathF.Abs(x - top.X) >= reach || y >= top.Y || y + high <= camera.ToScreen(FootOf(hero)).Y)
        {
            side = 0;
            return x;
        }

        if (side == 0)
            side = x < top.X ? -1 : 1;
        if (top.X + side * reach is var there && (there < half || there > Input.ScreenWidth - half))
            side = -side;
        return top.X + side * reach;
    }

    /// <summary>Where in the picture the space over somebody's head and bars is, and how far their sides reach from there.</summary>
    private static (Vector3 Head, float Shoulder) Outline(Camera camera, SceneObject who)
    {
        var body = who.GetComponent<ModelRenderer>() is { Model: { } model } ? model.Plain.High * who.LocalScale : new Vector3(UsualWidth, UsualHeight, 0);
        var foot = FootOf(who);
        return (camera.ToScreen(foot + new Vector3(0, body.Y + OverBars, 0)),
            MathF.Abs(camera.ToScreen(foot + camera.Object.Right * body.X).X - camera.ToScreen(foot).X));
    }

    /// <summary>Where one sees them stand, which isn't always where they are.</summary>
    private static Vector3 FootOf(SceneObject who) => who.GetComponent<ModelRenderer>() is { } body ? body.Foot : who.Position;
}
