using Harbour.Engine;

namespace Harbour.Game;

// Where the player goes from the result.
public partial class UITheBattle
{
    /// <summary>Levels up to this one lead to the city when they are ordinary ones: the first hour happens there.</summary>
    private const int LastOfTheFirstChapter = 199;

    private bool isLeaveBtnClick;

    /// <summary>Leaves the battle for the city. Only the first wish counts.</summary>
    public void OnLeaveBtnClick()
    {
        BuriedPointMgr.BuriedPointCall(ModuleType.Level, ModuleInstructType.IntensifyCli, true, "type: 确定");
        if (isLeaveBtnClick)
            return;
        isLeaveBtnClick = true;
        SceneBaseManager.GoHome();
        (GameLibrary.dungeonId, GameLibrary.isPVP3, GameLibrary.isBossChuChang, Global.isFB) = (0, false, false, false);
    }

    private void OnBGClick()
    {
        if (Global.isDungeonsUpgrade)
        {
            Global.isDungeonsUpgrade = false;
            Control.ShowGUI(UIPanelID.UIUpgrade, EnumOpenUIType.HalfOrChild, false, [(Action)ContinueClick]);
            return;
        }

        ContinueClick();
    }

    /// <summary>Back to the panel from which the battle was entered.</summary>
    private void ContinueClick()
    {
        var from = GameLibrary.fromPanel;
        GameLibrary.fromPanel = (UIPanelID)(-1);
        var isFirstHour = GameLibrary.dungeonId <= LastOfTheFirstChapter && GameLibrary.dungeonId % 2 == 1;
        if (from <= 0 || from == UIPanelID.UILevel && isFirstHour)
            OnLeaveBtnClick();
        else
            SetBackName(from, OpenLevelType.NormalOpen);
    }

    /// <summary>The city opens that panel once it is there.</summary>
    private void SetBackName(UIPanelID panel, params object[] parameters)
    {
        if (!isLeaveBtnClick)
            Global.backPanelParameter = [panel, .. parameters];
        OnLeaveBtnClick();
    }
}
