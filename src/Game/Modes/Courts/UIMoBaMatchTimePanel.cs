using Harbour.Engine;

namespace Harbour.Game;

/// <summary>The game looks for an opponent; the player may think better of it.</summary>
public sealed class UIMoBaMatchTimePanel : GUIBase
{
    private const int Caption = 102518, StopText = 102519, FoundText = 102520;

    public GUISingleButton closeBtn;
    public Label timeLabel, waitTime;

    private float countTime;

    public override UIPanelID GetUIKey() => UIPanelID.UIMobaMatchTimePanel;

    /// <summary>Asks whether to end the search. Whoever is found already is no longer sent away.</summary>
    public void CloseBtnOnClick()
    {
        if (MobaModule.IsMatchSuccess)
        {
            Control.Tip(FoundText);
            return;
        }

        MobaModule.IsMatchCancling = true;
        HintBox.Instance.InitUI(TI18N.GetLang(StopText), SureBtnOnClick, CancelBtnOnClick, "确认", "取消");
    }

    protected override void Init()
    {
        base.Init();
        closeBtn.onClick = CloseBtnOnClick;
        waitTime.Text = TI18N.GetLang(Caption);
    }

    protected override void OnFrame()
    {
        countTime += Time.Delta;
        timeLabel.Text = CDTimer.FormatToMMSS((int)countTime);
    }

    protected override void OnDoDestroy()
    {
        MobaModule.Clear();
        base.OnDoDestroy();
    }

    private static void SureBtnOnClick()
    {
        MobaModule.Clear();
        MobaModule.IsMatchCancled = true; // somebody may be found before the server hears of it
        MessageController.Instance.Send(MessageID.pve_moba_match_cancel_req, [], C2SMessageType.ActiveWait);
    }

    /// <summary>Whoever was found in the meantime is there at once.</summary>
    private static void CancelBtnOnClick()
    {
        MobaModule.IsMatchCancling = false;
        if (MobaModule.MatchData is not { } found || !CMobaHandle.OnGetMobaMatch(found))
            return;
        if (MobaModule.IsLive)
            LiveMatch.Found();
        else
            UIEmbattle.instance.Alive()?.ShowMatchSuccessPanel();
    }
}

/// <summary>Somebody is there.</summary>
public sealed class UIMoBaMatchSuccessPanel : GUIBase
{
    public override UIPanelID GetUIKey() => UIPanelID.UIMobaMatchSuccess;
}
