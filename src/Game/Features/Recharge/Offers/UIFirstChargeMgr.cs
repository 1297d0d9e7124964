/*
 * Holds the panel of the first purchase and handles the reply to claiming its gift. A granted
 * claim stores the new state, changes the city's label, closes the panel, shows the gift and
 * updates the menu's buttons; a refused one changes nothing here.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Opens the offer of the first purchase, and takes the server's word about its gift.</summary>
public sealed class UIFirstChargeMgr(CHandleMgr? mgr) : CHandleBase(mgr)
{
    private const int GiftTaken = 2, TopUpGifts = 102233;

    private UIFirstChargePanel? panel;

    public bool IsOpen => panel is { IsOpen: true };

    public void ShowChargePanel()
    {
        if (UiRoot.Current is not { } root)
            return;
        // IsOpen also turns false when the panel's own buttons have closed it, so a closed panel
        // is replaced by a new one and an open one is only drawn again.
        if (panel is not { IsOpen: true })
            panel = new UIFirstChargePanel(root.Object);
        panel.Show();
    }

    public void CloseChargePanel()
    {
        panel?.CloseUI();
        panel = null;
    }

    public override void RegistAllHandle() => RegistHandle(MessageID.common_draw_first_rechange_box_ret, ReceiveFirstChargeData);

    private bool ReceiveFirstChargeData(CReadPacket packet)
    {
        if (!Succeeded(packet))
            return false;
        // A reply that succeeds without naming fRecharge counts as 2, taken.
        playerData.GetInstance().selfData.fRecharge = AscertainUtil.TryGetInt(packet.data, "fRecharge", GiftTaken);
        if (UIMajorCityDefaultPanleLocalizationCtrl.Instance.Alive() is { firstChargeLabel: { } label })
        {
            FerrowUtil.ToLocalTin18(label, TopUpGifts);
            FerrowUtil.SetLabelConfig(label, TopUpGifts);
        }

        CloseChargePanel();
        RewardClaim.Show(UIFirstChargePanel.Gift);
        if (UI_Setting.GetInstance() is { } menu)
            menu.ShowChargeButtons();
        return true;
    }
}

public sealed partial class CHandleMgr
{
    public UIFirstChargeMgr m_FirstCharge => Of<UIFirstChargeMgr>();
}
