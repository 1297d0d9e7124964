using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// Lets a panel ease in whenever it is shown: it fades in, while a window grows a little, and a page comes to rest from nearer,
/// as if one walked into it. Touches work from the first frame. A panel that moves or fades itself is left alone.
/// </summary>
public sealed class PanelEntrance : Component
{
    private const float WindowSeconds = 0.2f, PageSeconds = 0.26f;
    private const float FirstSize = 0.92f, FirstPageSize = 1.06f;

    /// <summary>What lies below a page is as full of text as the page: the two are hardly seen at once.</summary>
    private const float PageFades = 0.1f;

    private Panel? panel;
    private float alpha;
    private float shownAlpha;
    private Vector3 scale;
    private Vector3 shownScale;
    private float passed;

    private float Seconds => IsWindow ? WindowSeconds : PageSeconds;

    /// <summary>Smaller than the screen, and without a motion of its own.</summary>
    public bool IsWindow { get; private set; }

    protected override void OnEnabled()
    {
        panel = GetComponent<Panel>();
        if (panel == null || GetComponent<Tween>() != null)
        {
            Enabled = false;
            return;
        }

        (passed, alpha) = (0, panel.Alpha);
        IsWindow = panel.Region.Z < Input.ScreenWidth && panel.Region.W < Input.ScreenHeight;
        panel.Alpha = shownAlpha = 0;
    }

    protected override void OnDisabled()
    {
        if (panel != null && passed < Seconds)
            End(panel);
    }

    protected override void OnFrame()
    {
        if (panel == null || passed >= Seconds)
            return;
        if (passed == 0)
            scale = shownScale = Object.LocalScale;
        if (panel.Alpha != shownAlpha || Object.LocalScale != shownScale)
        {
            // The panel has taken over.
            End(panel);
            return;
        }

        passed += Time.RealDelta;
        var left = 1 - Math.Min(1, passed / Seconds);
        var share = 1 - left * left;
        panel.Alpha = shownAlpha = alpha * (IsWindow ? share : Math.Min(1, passed / PageFades));
        Object.LocalScale = shownScale = scale * Maths.Lerp(IsWindow ? FirstSize : FirstPageSize, 1, share);
        if (left == 0)
            End(panel);
    }

    private void End(Panel of)
    {
        if (of.Alpha == shownAlpha)
            of.Alpha = alpha;
        if (passed > 0 && Object.LocalScale == shownScale)
            Object.LocalScale = scale;
        passed = Seconds;
    }
}
