using Harbour.Engine;

namespace Harbour.Game;

/// <summary>How something works, in a few lines: the number of a row of the table of rules says what.</summary>
public sealed class UIPlayerHelp : GUIBase
{
    private const string Text = "GameAffiche/GameAfficheScrollView/GameAfficheText";

    public GUISingleButton BackBtn;
    public GUISingleLabel titleLab;

    public override UIPanelID GetUIKey() => UIPanelID.UIPlayerHelp;

    protected override void SetUI(object?[]? uiParams)
    {
        base.SetUI(uiParams);
        BackBtn.onClick = () => Control.HideGUI(GetUIKey());
        SetDepthToTop();
        if (uiParams is not [int rule, ..] || QvDataNodeTable<RuledesNode>.GetSingleton().FindDataByType(rule) is not { } row)
            return;
        titleLab.text = row.title;
        Object.Find(Text)!.GetComponent<Label>()!.Text = row.content;
    }
}
