namespace Harbour.Game;

/// <summary>The moment in which a chapter is done. Whoever opens it closes it again.</summary>
public sealed class UI_tongguan_ef : GUIBase
{
    /// <summary>Keeps taps from what lies behind.</summary>
    public GUISingleButton mask;

    public override UIPanelID GetUIKey() => UIPanelID.UI_tongguan_ef;
}
