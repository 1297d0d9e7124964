/*
 * Turns each request into showing or hiding one fixed panel through Control; a text travels as the
 * single element of the panel's argument list.
 */
namespace Harbour.Game;

/// <summary>Shows in panels what the connection and the publisher have to say.</summary>
internal sealed class PanelScreen : IPlayerScreen
{
    public void Tip(string text) => Open(UIPanelID.UITooltips, text);

    public void Prompt(string text) => Open(UIPanelID.UIPromptBox, text);

    public void Wait()
    {
        // Waiting may be asked for repeatedly; a panel that is already there is not shown again.
        if (Control.GetUIObject(UIPanelID.UIWaitForSever) == null)
            Control.ShowGUI(UIPanelID.UIWaitForSever);
    }

    public void EndWait() => Control.HideGUI(UIPanelID.UIWaitForSever);

    public void ShowLogin() => Control.ShowGUI(UIPanelID.UILogin);

    public void HideLogin() => Control.HideGUI(UIPanelID.UILogin);

    public void ShowNews() => Control.ShowGUI(UIPanelID.UIGameAffiche);

    private static void Open(UIPanelID panel, string text) => Control.ShowGUI(panel, [text]);
}
