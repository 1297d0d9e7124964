using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// The Bell Tower: three bells that call heroes. Each remembers here what its call was, and the results open once the server has
/// answered.
/// </summary>
public sealed class UILottery : GUIBase
{
    public static UILottery? instance;

    public UIGoldLottery goldLottery;
    public UIDiamondLottery diamondLottery;
    public SceneObject bgTrans;
    public GUISingleButton backBtn, refreshBtn, rBackBtn, goldPreviewBtn, diamondPreviewBtn, soulPreviewBtn;

    /// <summary>What the call on its way was: the results open with it.</summary>
    public object?[]? uiParams;

    private SceneObject hotHero, soulLottery;

    /// <summary>The tower as it is, while there is room beside the bells; three of them hang before a softer one.</summary>
    private SceneObject tower;

    /// <summary>From one bell to the next.</summary>
    private const float Apart = 416;
    private const int GuideToRare = 106, StepsOfGuide = 100;

    /// <summary>The bells from left to right, each with its button, and where they stand when all are there.</summary>
    private (SceneObject Bell, SceneObject About, Vector3 Place, Vector3 AboutPlace)[] bells = [];

    protected override uint[] HearsOf =>
        [MessageID.common_lucky_gamble_ret, MessageID.common_lucky_gamble_list_ret, MessageID.common_refresh_lucky_gamble_ret];

    public override UIPanelID GetUIKey() => UIPanelID.UILottery;

    /// <summary>Nothing came of a call: the player may ring again.</summary>
    public static void GiveUp()
    {
        LotteryInfoModel.isShow = false;
        if (instance != null)
            instance.uiParams = null;
        UIResultLottery.instance.Alive()?.GiveUp();
    }

    public void MemoryLorroyResult(object?[] uiParams) => this.uiParams = uiParams;

    /// <summary>Lights a free call's point, and with it that of the way here.</summary>
    public static void CheckRedPoint(SceneObject? obj, int id, bool isShow) =>
        RedPointManager.Instance.CheckSysRPointShow(EnumRedPoint.RP_DRAW, obj,
        id, isShow, static () => RedPointManager.Instance.FreshPerObjRPointState(EnumRedPoint.RP_DRAW));

    public override void ReceiveData(uint messageID)
    {
        goldLottery.Refresh();
        diamondLottery.Refresh();
        if (messageID == MessageID.common_lucky_gamble_ret)
        {
            ShowLorryResult();
            return;
        }

        if (soulLottery.Active)
            soulLottery.GetComponent<UISoulLottery>()!.RefrenshRefreshSoulCard();
        if (hotHero.Active)
            hotHero.GetComponent<HotHeroView>()!.RefreshData();
    }

    protected override void OnLoad()
    {
        base.OnLoad();
        instance = this;
        IsFullScreenUI = true;
        (hotHero, soulLottery, tower) = (Object.Find("HotHero")!, Object.Find("UISoulLottery")!, Object.Find("Back/Room/Tower")!);
    }

    protected override void Init()
    {
        backBtn.onClick = OnBackClick;
        refreshBtn.onClick = () => ShowFeatured(true);
        rBackBtn.onClick = () => ShowFeatured(false);
        goldPreviewBtn.onClick = static () => Preview(401);
        diamondPreviewBtn.onClick = static () => Preview(101);
        soulPreviewBtn.onClick = static () => Preview(501);
        Control.PlayBgmWithUI(GetUIKey());
        bells = [.. new[] { (goldLottery.Object, goldPreviewBtn.Object), (diamondLottery.Object, diamondPreviewBtn.Object),
            (soulLottery, soulPreviewBtn.Object) }
            .Select(static bell => (bell.Item1, bell.Item2, bell.Item1.LocalPosition, bell.Item2.LocalPosition))];
        CallEvery(ShowBells, 0, 1);
    }

    protected override void OnLoadData()
    {
        ClientSendDataMgr.GetSingle().GetLotterHotSend().LotteryHotRequest();
        MoneyType[] moneys = [MoneyType.SoulBoxScroll, MoneyType.DiamondScroll, MoneyType.CoinScroll, MoneyType.Diamond];
        if (UI_Setting.IsQuiet)
            moneys = Array.FindAll(moneys,
                static money => money != MoneyType.Diamond && GoodsDataOperation.Instance.GetMoneyCount(money) > 0);
        if (moneys.Length > 0)
            Control.CreatPrefab(UIPanelID.UIMoney, Object, [.. moneys]);
    }

    protected override void ShowHandler()
    {
        base.ShowHandler();
        ShowOrHideModel.ShowEvent?.Invoke(false);
    }

    protected override void OnRelease()
    {
        base.OnRelease();
        LotteryInfoModel.isShow = false;
        AudioController.Instance.PlayBgMusic();
    }

    protected override void OnDoDestroy()
    {
        base.OnDoDestroy();
        if (!HaveOtherFullScreenUI())
            ShowOrHideModel.ShowEvent?.Invoke(true);
    }

    /// <summary>
    /// Who is new sees the bells that are open to them, or that somebody leads them to: how long one rests stands on its card, which stays where it is after the last ring. On the way to the next fight there is only the bell that they were led to.
    /// </summary>
    private void ShowBells()
    {
        tower.Active = UI_Setting.IsQuiet;
        if (!UI_Setting.IsQuiet || hotHero.Active)
            return;
        var guide = SublineTaskManager.Instance.currTaskId / StepsOfGuide;
        _ = goldLottery.LookWhetherItRings();
        bool[] shown = [!(guide == GuideToRare && StoryWay.IsOn), diamondLottery.LookWhetherItRings() || diamondLottery.IsOpen || guide == GuideToRare,
            soulLottery.GetComponent<UISoulLottery>()!.LookWhetherItRings()];
        var (count, number) = (shown.Count(static isShown => isShown), 0);
        foreach (var (i, (bell, about, place, aboutPlace)) in bells.Index())
        {
            bell.Active = about.Active = shown[i];
            if (!shown[i])
                continue;
            var aside = Vector3.UnitX * (Apart * (number++ - i + (bells.Length - count) / 2f));
            (bell.LocalPosition, about.LocalPosition) = (place + aside, aboutPlace + aside);
        }

        refreshBtn.Object.Active = shown[^1];
        tower.Active = count < bells.Length;
    }

    private static void Preview(int id)
    {
        if (Tables.Row<PreviewNode>(id)?.Jackpot_id is { } groups)
            Control.ShowGUI(UIPanelID.UIPreviewPanel, [groups]);
    }

    /// <summary>The chest opens; what is in it follows.</summary>
    private void ShowLorryResult()
    {
        if (uiParams is not { } call)
            return;
        uiParams = null;
        if (LotteryInfoModel.Instance.itemList.Count == 0)
        {
            LotteryInfoModel.isShow = false;
            return;
        }

        HeroPosEmbattle.Make().Alive()?.ShowLottryAnimaEffect(PosType.Lorry, (int)call[6]!);
        Control.ShowGUI(UIPanelID.UIResultLottery, EnumOpenUIType.HalfOrChild, false, call);
    }

    private void ShowFeatured(bool isShown)
    {
        hotHero.Active = rBackBtn.Object.Active = isShown;
        soulLottery.Active = refreshBtn.Object.Active = soulPreviewBtn.Object.Active = !isShown;
    }

    private void OnBackClick()
    {
        BuriedPointMgr.BuriedPointCall(ModuleType.DrawCard, ModuleInstructType.AltarCli, true, "type: 返回");
        if (UI_Setting.GetInstance() is { } menu)
            menu.SetFreshValue(goldLottery.FreeCount, goldLottery.isShowTime, diamondLottery.isShowTime);
        SublineTaskManager.Instance.Leave();
        Control.HideGUI(GetUIKey());
    }
}
