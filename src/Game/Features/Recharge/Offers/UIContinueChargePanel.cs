/*
 * Offers a present for topping up several days in a row, with one button for two purposes. If
 * continueRecharge is 1 the button claims the present, otherwise it asks for the welfare state;
 * ShowHandler picks its text by the same test. A granted claim marks the present as taken, updates
 * the menu's buttons and shows the things.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>A present for topping up on several days in a row: the way to the packs, then the present itself.</summary>
public sealed class UIContinueChargePanel : GUIBase
{
    private const int InRow = 8, Earned = 1, Taken = 2;

    public Grid grid;
    public GUISingleButton backBtn, gotoBtn;

    private static Roledata Role => playerData.GetInstance().selfData;

    /// <summary>
    /// If several bonus rows have type 8, the last one counts, for the icons and the claim alike.
    /// </summary>
    private static RechargeBonusNode? Row => TopUpPage.Bonuses(InRow).LastOrDefault();

    public override UIPanelID GetUIKey() => UIPanelID.UIContinueChargePanel;

    protected override void Init()
    {
        backBtn.onClick = () => Control.HideGUI(GetUIKey());
        gotoBtn.onClick = () =>
        {
            Control.HideGUI(GetUIKey());
            if (Role.continueRecharge == Earned)
                Claim();
            else
                ClientSendDataMgr.GetSingle().GetSovereignWelfareSend().SendGetState(GetStateTypte.SovereignWelfareState);
        };
    }

    protected override void ShowHandler()
    {
        base.ShowHandler();
        TopUpPage.Icons(grid, Row?.rewardItem, SovereignWelfareTipPosType.None);
        gotoBtn.text = TI18N.GetLang(Role.continueRecharge == Earned ? 101645 : 102232);
    }

    private static void Claim() =>
        RewardClaim.Ask(MessageID.common_continue_recharge_get_reward_req, new JsonMap { ["wannaId"] = (int)(Row?.id ?? 0) },
            static _ =>
    {
        // The reply is not read, so the new state is set by hand.
        Role.continueRecharge = Taken;
        if (UI_Setting.GetInstance() is { } menu)
            menu.ShowChargeButtons();
        RewardClaim.Show(RewardClaim.Things(Row?.rewardItem));
    });
}
