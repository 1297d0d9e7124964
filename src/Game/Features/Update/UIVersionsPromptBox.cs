namespace Harbour.Game;

/// <summary>Shows the text that it is opened with; without one it closes.</summary>
public sealed class UIVersionsPromptBox : GUIBase
{
    /// <summary>The last one made.</summary>
    public static UIVersionsPromptBox? instance;

    public GUISingleLabel label;

    private string str = "";

    public UIVersionsPromptBox() => instance = this;

    public override UIPanelID GetUIKey() => UIPanelID.UIVersionsPromptBox;

    /// <summary>Shows another text until the panel is shown anew.</summary>
    public void RefreshData(string text) => label.text = text;

    protected override void SetUI(object?[]? uiParams)
    {
        if (uiParams is [string text, ..])
            str = text;
        base.SetUI(null);
    }

    protected override void OnLoadData()
    {
        if (str.Length > 0)
            Show();
        else
            Control.HideGUI(GetUIKey());
    }

    protected override void ShowHandler() => label.text = str;
}
