using Harbour.Engine;

namespace Harbour.Game;

/// <summary>What somebody says in a fight, over their head.</summary>
public sealed class TaskBubbleItem : Component
{
    private const float UsualHeight = 1.1f, OverBars = 0.35f, Beside = 12, BossBar = 90;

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
        var body = speaker.GetComponent<ModelRenderer>() is { Model: { } model } ? model.Plain.High.Y * speaker.LocalScale.Y : UsualHeight;
        var seen = camera.ToScreen(speaker.Position + new System.Numerics.Vector3(0, body + OverBars, 0));
        var (half, high) = (GetComponent<Widget>()!.Width / 2 + Beside, GetComponent<Widget>()!.Height + BossBar);
        var place = new System.Numerics.Vector2(
            Math.Clamp(seen.X, half, Input.ScreenWidth - half), IsHigh ? Input.ScreenHeight - high + BossBar - Beside : Math.Clamp(seen.Y, Beside, Input.ScreenHeight - high));
        Object.Position = ScreenSpace.ToWorld(place) with { Z = Object.Parent?.Position.Z ?? 0 };
    }
}
