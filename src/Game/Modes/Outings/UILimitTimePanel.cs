using Harbour.Engine;

namespace Harbour.Game;

/// <summary>The page of outings that are open for a while. There are none at present: each way says so.</summary>
public sealed class UILimitTimePanel : Component
{
    public GUISingleButton btn1, btn2, btn3;
    public Tween[] tweeners, tweenAlpha;

    protected override void OnStarted() => btn1.onClick = btn2.onClick = btn3.onClick = static () =>
        Control.ShowGUI(UIPanelID.UIPromptBox, [FerrowUtil.GetLanguageConfigValue("UI_HD_TY_005")]);
}
