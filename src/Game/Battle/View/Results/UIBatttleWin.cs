namespace Harbour.Game;

/// <summary>A small banner for a battle that was won without a result.</summary>
public sealed class UIBatttleWin : GUIBase
{
    public GUISingleButton closeBtn;

    public override UIPanelID GetUIKey() => UIPanelID.none;

    protected override void Init()
    {
        base.Init();
        closeBtn.onClick = OnCloseBtnClick;
    }

    private void OnCloseBtnClick()
    {
        Hide();
        (Global.isRefresh, Global.isC, Global.isFB) = (false, false, false);
    }
}
