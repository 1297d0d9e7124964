using System.Collections;
using System.Globalization;
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>The game's usual short message: comes, stays long enough to be read, and fades.</summary>
public sealed class UITooltips : GUIBase
{
    private const float HoldSeconds = 0.5f;
    private const float Beside = 32, Around = 5;

    /// <summary>Above large windows is as much room as a line needs.</summary>
    private const float ToUpperEdge = 52;

    /// <summary>From the top of a window's name to a little above the window.</summary>
    private const float AboveTitle = 30;

    private static UITooltips? instance;

    public GUISingleLabel titleTxt;
    public Sprite back;

    /// <summary>Fades the message out.</summary>
    public FadeTween selfTween_c;

    /// <summary>Lets it rise into its place.</summary>
    public MoveTween tweenP;

    public float delayHideTime = 3;

    private string str = "";

    /// <summary>Lengths of messages for which there are backgrounds.</summary>
    public enum BlackerBottomType { TenWords = 1, twentyWords = 2, thirtyWords = 3 }

    /// <summary>The latest message, while it is there.</summary>
    public static UITooltips? Instance => instance.Alive();

    public override UIPanelID GetUIKey() => UIPanelID.UITooltips;

    protected override void OnCreated()
    {
        instance = this;
        base.OnCreated();
    }

    protected override void Init()
    {
        base.Init();
        selfTween_c.Finished = () => Control.HideGUI(GetUIKey());
    }

    /// <summary>Text; then on request a number of seconds, a place, and the name of a layer.</summary>
    protected override void SetUI(object?[]? uiParams)
    {
        selfTween_c.ResetToStart();
        if (uiParams?.ElementAtOrDefault(0) is { } text)
        {
            str = Convert.ToString(text, CultureInfo.InvariantCulture) ?? "";
            if (uiParams.ElementAtOrDefault(1) is { } seconds)
                delayHideTime = FerrowUtil.StringToFloat(Convert.ToString(seconds, CultureInfo.InvariantCulture));
            var place = uiParams.ElementAtOrDefault(2) is Vector3 wanted ? wanted : default;
            (tweenP.From, tweenP.To) = (place + tweenP.From - tweenP.To, place);
            if (uiParams.ElementAtOrDefault(3) is string layer && Layers.Find(layer) is >= 0 and var number)
                Object.SetLayerOfTree(number);
            base.SetUI(uiParams);
        }

        tweenP.Replay();
        GUIManager.Instance.Set2Top(Object);
    }

    protected override void OnLoadData() => Show();

    protected override void ShowHandler()
    {
        titleTxt.text = str;
        var size = titleTxt.Label!.PrintedSize;
        back.Resize(size.X + 2 * Beside, size.Y + 2 * Around);
        if (OverTitle() is > 0 and var rise)
        {
            (tweenP.From, tweenP.To) = (tweenP.From with { Y = tweenP.From.Y + rise }, tweenP.To with { Y = tweenP.To.Y + rise });
            tweenP.ResetToStart();
        }

        StartRoutine(HideLater());
    }

    /// <summary>
    /// How far the message has to rise when it would lie over the name of a window: above a small one, to the upper edge with a
    /// large one.
    /// </summary>
    private float OverTitle()
    {
        var (low, high) = BoxOf(back);
        var hidden = World.FindComponents<Label>()
            .Where(static label =>
                label.Object is { Name: "Title", ActiveInTree: true } && label.IsVisible && label.Text.Length > 0)
            .Select(static label => BoxOf(label))
            .Where(title => title.Low.X < high.X && title.High.X > low.X && title.Low.Y < high.Y && title.High.Y > low.Y)
            .ToList();
        if (hidden.Count == 0)
            return 0;
        var above = hidden.Max(static title => title.High.Y) + AboveTitle - low.Y;
        return high.Y + above <= ScreenSpace.DesignHeight ? Math.Max(above, ToUpperEdge) : ToUpperEdge;
    }

    private static (Vector2 Low, Vector2 High) BoxOf(Widget widget)
    {
        var corners = widget.WorldCorners().Select(static corner => ScreenSpace.FromWorld(corner)).ToArray();
        return (corners.Aggregate(Vector2.Min), corners.Aggregate(Vector2.Max));
    }

    private IEnumerator HideLater()
    {
        yield return Wait.Seconds(HoldSeconds);
        selfTween_c.PlayForward();
    }
}
