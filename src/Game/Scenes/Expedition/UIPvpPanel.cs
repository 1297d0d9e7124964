/*
 * Sets up the page's buttons when it starts. The expedition's button and cover are handed to
 * Outings.Expedition, which binds them; the four others share one handler that opens a prompt with
 * the text for what is still to come.
 */
using Harbour.Engine;
using Oremond;

namespace Harbour.Game;

/// <summary>The hub's page of those whom the player meets outside: the expedition, and what is still to come.</summary>
public sealed class UIPvpPanel : Component
{
    private const int TeamGuest = 91;
    private const int TeamGuestRow = 40202;
    private const string ExpeditionName = "ZXRW_tn_0020", Later = "UI_HD_TY_005";

    public GUISingleButton expeditionBtn, expeBtn, teamBossBtn, powerBtn, throneBtn;
    public Label expeditionName, btnName, teamName, btn2Name, btn3Name;
    public Label expeditionDesc, btnDesc, teamDesc, btn2Desc, btn3Desc;
    public SceneObject expeditionLock, btnLock, teamLock, btn2Lock, btn3Lock;
    public MoveTween[] tweeners = [];
    public FadeTween[] tweenAlpha = [];

    protected override void OnStarted()
    {
        expeditionName.Text = FerrowUtil.GetLanguageConfigValue(ExpeditionName);
        teamName.Text = QvDataNodeTable<SceneNode>.GetSingleton().FindDataByType(TeamGuestRow)?.SceneName ?? "";
        Outings.Expedition.Bind(expeditionBtn, expeditionLock);
        // This cover follows function 91, while the three below are simply hidden. The button
        // under it still gets the prompt in the loop, whatever the cover shows.
        UIExpeditionFunctionPanel.ShowLock(teamLock, TeamGuest);
        btnLock.Active = btn2Lock.Active = btn3Lock.Active = false;
        // The handler is static and captures nothing, so the text is looked up at each click.
        foreach (var button in (ReadOnlySpan<GUISingleButton>)[expeBtn, teamBossBtn, powerBtn, throneBtn])
            button.onClick = static () => Control.ShowGUI(UIPanelID.UIPromptBox, EnumOpenUIType.HalfOrChild, false, [FerrowUtil.GetLanguageConfigValue(Later)]);
    }
}
