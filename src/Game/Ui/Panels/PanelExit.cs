using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// Lets a window that closes fade. The panel itself goes at once, with all that it does; what stays for a moment is a still
/// of it.
/// </summary>
public sealed class PanelExit : Component
{
    private const string StillName = "(closing)";
    private const float Seconds = 0.13f;
    private const float LastSize = 0.92f;

    /// <summary>A press so soon after a window has gone was meant for it: some close by themselves.</summary>
    private const float MeantForIt = 0.5f;

    private Panel panel;
    private float alpha;
    private Vector3 scale;
    private float passed;

    public static bool HasJustLeft => World.FindComponent<PanelExit>() != null;

    /// <summary>Call it before the window is destroyed. Pages just go.</summary>
    public static void Leave(SceneObject window)
    {
        if (window.ActiveInTree && window.GetComponent<PanelEntrance>() is { IsWindow: true })
            window.CopyLook(StillName).AddComponent<PanelExit>();
    }

    protected override void OnCreated()
    {
        panel = Object.GetOrAddComponent<Panel>();
        (alpha, scale) = (panel.Alpha, Object.LocalScale);
    }

    protected override void OnFrame()
    {
        passed += Time.RealDelta;
        var share = Math.Min(passed / Seconds, 1);
        panel.Alpha = alpha * (1 - share * share);
        Object.LocalScale = scale * (1 - (1 - LastSize) * share * share);
        if (passed >= MeantForIt)
            Object.Destroy();
    }
}
