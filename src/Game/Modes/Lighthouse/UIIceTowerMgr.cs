using Harbour.Engine;

namespace Harbour.Game;

/// <summary>What the player does with the lighthouse's screen.</summary>
public interface IceTowerEvent
{
    void OnBackClick();

    void OnRuleClick();

    void OnIconClickEvent(ThroneNode tnData);

    void OnIconClick(ThroneNode tnData);

    void OnChallengeClick(ThroneNode tnData);

    void OnOneClickAccept();
}

/// <summary>Leads through the lighthouse: asks how far the player is, shows its screen, and sends them to fight.</summary>
[PerAccount]
public sealed class UIIceTowerMgr() : CHandleBase(null), IceTowerEvent
{
    private const int Help = 3;
    private const int Paid = 101895, Climbed = 101896, ChooseNext = 101897;
    private const int Places = 6;

    /// <summary>The server's day is over: the next answer tells how the player stands on the new one.</summary>
    public static bool refreshTimeCutDown;

    private static UIIceTowerMgr? _instance;

    private List<ThroneNode> _iceTowersList = [];
    private UIIceTowerPanel? _iceTowerUI;

    /// <summary>None while the lighthouse isn't open.</summary>
    public static UIIceTowerMgr? Current => _instance;

    public UIIceTowerPanel? _IceTowerUI => _iceTowerUI;

    private static UIThroneData State => playerData.GetInstance().throneData;

    /// <summary>A new one each time; the former closes its screen.</summary>
    public static UIIceTowerMgr Instance()
    {
        _instance?.OnDestroyData();
        return _instance = new UIIceTowerMgr();
    }

    /// <summary>Asks how far the player is; the answer opens the screen.</summary>
    public void Show(bool showNext) => MessageController.Instance.Send(MessageID.pve_throne_list_req, C2SMessageType.ActiveWait);

    /// <summary>The server has told how far the player is.</summary>
    public void GetUserCurIceTowerData()
    {
        if (refreshTimeCutDown && _iceTowerUI != null)
        {
            // The list may have been scrolled: only what a new day changes is shown anew.
            refreshTimeCutDown = false;
            _iceTowerUI.BeginDay();
            return;
        }

        refreshTimeCutDown = false;
        CreateIceTowerUI();
        FreshIceTowerData();
    }

    public bool CreateIceTowerUI()
    {
        _iceTowerUI ??= new UIIceTowerPanel(this);
        return true;
    }

    /// <summary>Shows the player's floor and those around it. Whoever is past them all looks at the last one.</summary>
    public void FreshIceTowerData()
    {
        if (QvDataNodeTable<ThroneNode>.GetSingleton().DataNodeList is { Count: > 0 } rows)
            State.list = [.. rows.Values];
        if (State.list.Count == 0)
        {
            Log.Error("数据为空！！！");
            return;
        }

        _iceTowersList = [.. State.list];
        var highest = Math.Clamp(State.layer - 1, 0, _iceTowersList.Count - 1);
        _iceTowerUI!.EnterIceTowerUI(_iceTowersList, highest);
        _iceTowerUI.SetDailyRewards(_iceTowersList[highest]);
        _iceTowerUI.SetDetailData(_iceTowersList[Math.Min(State.layer, _iceTowersList.Count - 1)]);
    }

    public void GetIceDailyRewards()
    {
        Control.Tip(Paid);
        _iceTowerUI?.ShowRent();
    }

    public void EnSureSend() => MessageController.Instance.Send(MessageID.pve_draw_throne_reward_req, C2SMessageType.ActiveWait);

    /// <summary>Closes the lighthouse.</summary>
    public void OnDestroyData()
    {
        _iceTowersList.Clear();
        _iceTowerUI?.ClearData();
        _iceTowerUI = null;
        if (_instance == this)
            _instance = null;
    }

    public void OnBackClick()
    {
        SublineTaskManager.Instance.Leave();
        OnDestroyData();
    }

    public void OnRuleClick() => CityWays.OpenBeside(UIPanelID.UIPlayerHelp, Help);

    public void OnIconClickEvent(ThroneNode tnData) => OnIconClick(tnData);

    public void OnIconClick(ThroneNode tnData) => _iceTowerUI?.SetDetailData(tnData);

    public void OnOneClickAccept() => EnSureSend();

    /// <summary>A try burns something. Whoever has none left is offered some.</summary>
    public void OnChallengeClick(ThroneNode tnData)
    {
        var price = _iceTowerUI?.ChallegeMoneyType ?? MoneyType.None;
        if (price != MoneyType.None && GoodsDataOperation.Instance.GetMoneyCount(price) < 1)
        {
            UIShopMallPropDetailModel.Offer(price);
            return;
        }

        Global.throneEnemyHero = new int[Places];
        foreach (var (place, hero) in (tnData.hero_id ?? []).Take(Places).Index())
            Global.throneEnemyHero[place] = FerrowUtil.LongToInt(hero);
        if (tnData.player_lv <= State.layer)
        {
            UIPopUp.Instance.InitUI($"{TI18N.GetLang(Climbed)}\n{TI18N.GetLang(ChooseNext)}", UIPopupType.OnlyEnSure, "确认", "取消",
                null, null, 0);
            return;
        }

        CityWays.Open(UIPanelID.UIEmbattle, OpenSourceType.throneTeam);
        if (Control.GetUI<UIEmbattle>(UIPanelID.UIEmbattle) is { } lineUp)
            lineUp.OnConfirm = isConfirmed => { if (isConfirmed) _instance?.OnDestroyData(); };
    }
}
