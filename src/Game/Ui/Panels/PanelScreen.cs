namespace Harbour.Game;

/// <summary>Shows in panels what the connection and the publisher have to say.</summary>
internal sealed class PanelScreen : IPlayerScreen
{
    public void Tip(string text) => Open(UIPanelID.UITooltips, text);

    public void Prompt(string text) => Open(UIPanelID.UIPromptBox, text);

    public void Wait()
    {
        if (Control.GetUIObject(UIPanelID.UIWaitForSever) == null)
            Control.ShowGUI(UIPanelID.UIWaitForSever, EnumOpenUIType.HalfOrChild, false, null);
    }

    public void EndWait() => Control.HideGUI(UIPanelID.UIWaitForSever);

    public void ShowLogin() => Control.ShowGUI(UIPanelID.UILogin, EnumOpenUIType.HalfOrChild, false, null);

    public void HideLogin() => Control.HideGUI(UIPanelID.UILogin);

    public void ShowNews() => Control.ShowGUI(UIPanelID.UIGameAffiche, EnumOpenUIType.HalfOrChild, false, null);

    private static void Open(UIPanelID panel, string text) => Control.ShowGUI(panel, EnumOpenUIType.HalfOrChild, false, [text]);
}
