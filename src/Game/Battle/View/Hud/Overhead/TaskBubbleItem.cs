using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>What somebody says in a fight, over their head.</summary>
public sealed class TaskBubbleItem : Component
{
    private const float UsualHeight = 1.1f, UsualWidth = 0.4f, OverBars = 0.35f, Beside = 12, BossBar = 90;

    public Label? label;

    /// <summary>It stays at the upper edge, clear of who is fought.</summary>
    public bool IsHigh;

    private SceneObject? speaker;

    /// <summary>Shows it for a while, then it is gone.</summary>
    public void DialogBubble(SceneObject target, string text, float time)
    {
        speaker = target;
        label!.Text = text;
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
        var body = speaker.GetComponent<ModelRenderer>() is { Model: { } model } ? model.Plain.High * speaker.LocalScale : new Vector3(UsualWidth, UsualHeight, 0);
        var head = camera.ToScreen(speaker.Position + new Vector3(0, body.Y + OverBars, 0));
        var (half, high) = (GetComponent<Widget>()!.Width / 2 + Beside, GetComponent<Widget>()!.Height + BossBar);
        var (x, y) = (head.X, IsHigh ? Input.ScreenHeight - high + BossBar - Beside : Math.Clamp(head.Y, Beside, Input.ScreenHeight - high));
        if (!IsHigh && y < head.Y)
        {
            // No room over the head: beside it, towards the middle, so that who speaks is seen.
            var shoulder = camera.ToScreen(speaker.Position + camera.Object.Right * body.X).X - camera.ToScreen(speaker.Position).X;
            x += (x > Input.ScreenWidth / 2 ? -1 : 1) * (MathF.Abs(shoulder) + half);
        }

        Object.Position = ScreenSpace.ToWorld(new Vector2(Math.Clamp(x, half, Input.ScreenWidth - half), y)) with { Z = Object.Parent?.Position.Z ?? 0 };
    }
}
