using Harbour.Engine;

namespace Harbour.Game;

// Which buttons are there, and where they lead.
public sealed partial class UI_Setting
{
    private const int Adventure = 1;
    private const int Abattoir = 8;
    private const int Outings = 13;
    private const int Equipment = 14;
    private const int Arena = 17;
    private const int Guild = 20;
    private const int Shops = 22;
    private const int Bag = 32;
    private const int Altar = 33;
    private const int Rankings = 38;
    private const int Inscriptions = 44;
    private const int EndlessTrial = 47;
    private const int Welfare = 68;
    private const int Heroes = 69;

    private const int ClickMusic = 11003;
    private const int Taken = 2;

    /// <summary>Offers for a limited time, by the gift bag that the server names.</summary>
    private const int TimeLimitOffer = 102;
    private const int CarnivalOffer = 103;

    /// <summary>Parameters of the panels.</summary>
    private const int ArenaRanks = 10;
    private const int MapByNumber = 2;
    private const int FirstMap = 100;

    /// <summary>The guide's step that leads to the first map, and the side tasks that do.</summary>
    private const int GuideToFirstMap = 92101;
    private static readonly int[] TasksOnFirstMap = [12201, 11401];

    /// <summary>The gifts for settling in, and those of the festival, can still be had.</summary>
    internal bool isSettlingIn { get; private set; }

    internal bool isFestival { get; private set; }

    private bool hasParcel;

    /// <summary>The dots are a newcomer's.</summary>
    private bool hasQuietDots;

    public void SetTopBtnShow()
    {
        ShowIfOpen(shopBtn, Shops);
        ShowIfOpen(altarBtn, Altar);
        ShowIfOpen(welfareBtn, Welfare);
        ShowIfOpen(rankListBtn, Rankings);
        foreach (var way in Object.GetComponentsBelow<PanelWay>(withInactive: true))
            way.ShowIfOpen();
        ShowGifts();
        ShowChargeButtons();
    }

    public void SetCenterBtnShow()
    {
        ShowIfOpen(ectypeBtn, Adventure);
        ShowIfOpen(enchantBtn, Outings);
        ShowIfOpen(societyBtn, Guild);
        arenaABtn.Object.Active = CityWays.IsOpen(Abattoir) || CityWays.IsOpen(Arena);
    }

    public void SetBottomBtnShow()
    {
        ShowIfOpen(bagBtn, Bag);
        ShowIfOpen(heroBtn, Heroes);
        ShowIfOpen(equipBtn, Equipment);
        ShowIfOpen(inscriptionBtn, Inscriptions);
        if (UIChat.Instance.Alive() is { } chat)
            chat.SetFriendBtnShow();
    }

    /// <summary>The newcomer's welfare still runs, or no longer.</summary>
    public void SetActivity66BtnState(bool state)
    {
        isSettlingIn = state;
        ShowGifts();
    }

    /// <summary>All gifts for top-ups were taken.</summary>
    public void DestroyFirstChargeBtn()
    {
        if (firstChargeBtn == null)
            return;
        firstChargeBtn.Object.Destroy();
        firstChargeBtn = null;
    }

    public void OnShopBtnClick()
    {
        if (!CityWays.Enter(Shops))
            return;
        CityWays.Open(UIPanelID.UIShopPanel, 0);
        GameRedDot.See(RedDotEnum.Red_BlackMarket_Root_Leaf, RedDotHandle.RedDotMessageType.BALCK_MARKET);
    }

    public void OnAltarClick()
    {
        Note(ModuleInstructType.AltarBtn);
        Enter(Altar, UIPanelID.UILottery);
    }

    public void OnEquipBtn()
    {
        Note(ModuleInstructType.EquipBtn);
        Enter(Equipment, UIPanelID.EquipSystemModel, 1, 0);
    }

    public void OnInscriptionBtn() => Enter(Inscriptions, UIPanelID.InscriptionPanle);

    public void OnWelfareBtnClick() => Enter(Welfare, UIPanelID.UIWelfare, UIWelfareViewModel.FirstPage);

    /// <summary>The next step for a player who is being led through a side task.</summary>
    internal static void GoOnWithGuide(int step, float delay)
    {
        if (SublineTaskManager.Instance is { isSublineGuide: true, currTaskData: { } task } guide)
            guide.BeginSublineGuide(task, step, delay);
    }

    /// <summary>A button that leads nowhere yet only disappoints.</summary>
    private static void ShowIfOpen(GUISingleButton button, int function) => button.Object.Active = CityWays.IsOpen(function);

    private static bool Enter(int function, UIPanelID panel, params object?[] parameters)
    {
        if (!CityWays.Enter(function))
            return false;
        CityWays.Open(panel, parameters);
        return true;
    }

    private static void Note(ModuleInstructType button) => BuriedPointMgr.BuriedPointCall(ModuleType.MainInterface, button, true);

    private static void ClickSound() => AudioController.Instance.PlayMusic(ClickMusic, 0, null, null, true);

    private void InitButtons()
    {
        if (firstChargeBtn != null)
            firstChargeBtn.onClick = OnFirstChargeClick;
        rankListBtn.onClick = OnRankListClick;
        welfareBtn.onClick = OnWelfareBtnClick;
        altarBtn.onClick = OnAltarClick;
        shopBtn.onClick = OnShopBtnClick;
        shopMallBtn.onClick = OnMallClick;
        onlineRewardBtn.onClick = () => CityWays.Open(UIPanelID.UIOnlineReward);
        timeLimitBtn.onClick = TimeLimitBagHandle.RequestTimeLimitBag;
        carnivalBtn.onClick = () => CityWays.Open(UIPanelID.UICarnival);
        activity66Btn.onClick = () => CityWays.OpenBeside(UIPanelID.UINewPlayerWelfarePanel);
        arenaABtn.onClick = OnArenaClick;
        societyBtn.onClick = OnSocietyClick;
        enchantBtn.onClick = OnEnchantClick;
        ectypeBtn.onClick = OnEctypeClick;
        bagBtn.onClick = OnBagClick;
        heroBtn.onClick = OnHeroClick;
        equipBtn.onClick = OnEquipBtn;
        inscriptionBtn.onClick = OnInscriptionBtn;
        vipBtn.onClick = OnVipClick;
        sovereignWelfareBtn.onClick = OnSovereignWelfareClick;
        unlockNoticeBtn.onClick = () => CityWays.Open(UIPanelID.FunctionNotebook);
    }

    private void SetMainCityUnlocSystemBtnShow()
    {
        SetTopBtnShow();
        SetCenterBtnShow();
        SetBottomBtnShow();
    }

    /// <summary>Who has come so far has played for two days, and knows what things are worth. Before that nothing asks for money.</summary>
    private const int SellsFrom = 24;

    /// <summary>Until then the square has few buttons: all presents lie behind one, and nobody is asked to share.</summary>
    internal static bool IsQuiet => playerData.GetInstance().selfData.level < SellsFrom && !Global.IsCloseBranchGuide;

    internal static string SellsAt => FerrowUtil.WithLevel(TI18N.GetLang(100734), SellsFrom);

    /// <summary>Where nothing is sold, nothing leads to the bank.</summary>
    public void ShowChargeButtons()
    {
        var role = playerData.GetInstance().selfData;
        var isSelling = DataDefine.isRecharge && !IsQuiet;
        shopMallBtn.Object.Active = isSelling;
        if (firstChargeBtn != null)
            firstChargeBtn.Object.Active = isSelling && (role.continueRecharge != Taken || role.fRecharge != Taken);
        vipBtn.Object.Active = sovereignWelfareBtn.Object.Active = isSelling;
    }

    /// <summary>Gifts begin with the welfare pages: before, a newcomer has enough to look at.</summary>
    private void ShowGifts()
    {
        var isShown = CityWays.IsOpen(Welfare) && !IsQuiet;
        activity66Btn.Object.Active = isSettlingIn && isShown;
        carnivalBtn.Object.Active = isFestival && isShown;
        timeLimitBtn.Object.Active = hasParcel && !IsQuiet;
    }

    private void OnOffer(Evt_FunctionID offer)
    {
        if (timeLimitBtn == null)
            return;
        if (offer.iconData?.giftBagID == CarnivalOffer)
        {
            isFestival = offer.IsShow;
            ShowGifts();
        }
        else if (offer.iconData?.giftBagID == TimeLimitOffer)
        {
            hasParcel = offer.IsShow;
            ShowGifts();
        }
    }

    private void OnFirstChargeClick()
    {
        Note(ModuleInstructType.FirstChargeBtn);
        var role = playerData.GetInstance().selfData;
        if (role.continueRecharge < Taken && role.fRecharge == Taken)
            CityWays.OpenBeside(UIPanelID.UIContinueChargePanel);
        else if (role.fRecharge >= Taken)
            DestroyFirstChargeBtn();
        else
            CHandleMgr.GetSingle().m_FirstCharge.ShowChargePanel();
    }

    private static void OnRankListClick()
    {
        if (Enter(Rankings, UIPanelID.UIRankPanel, ArenaRanks))
            ShowOrHideModel.ShowEvent?.Invoke(false);
        ClickSound();
    }

    private static void OnMallClick()
    {
        Note(ModuleInstructType.StoreBtn);
        CityWays.Open(UIPanelID.UIShoppingMallPanel);
        ShowOrHideModel.ShowEvent?.Invoke(false);
    }

    private static void OnArenaClick()
    {
        if (CityWays.IsOpen(Abattoir) || CityWays.Enter(Arena))
            CityWays.Open(UIPanelID.UIPvP);
        ClickSound();
    }

    private static void OnSocietyClick()
    {
        if (!CityWays.Enter(Guild))
            return;
        CityWays.Open(SocietyManager.Single().Door);
        ClickSound();
    }

    private void OnEnchantClick()
    {
        mEntryType = UISceneEntryType.ActivityType;
        if (!CityWays.Enter(Outings))
            return;
        CityWays.OpenBeside(UIPanelID.UIExpeditionEnterPanel);
        SublineTaskManager.Instance.DestroyAllGuideHand();
        GoOnWithGuide(2, 1.1f);
        ClickSound();
    }

    /// <summary>Who left the city by one of its ways finds it open again.</summary>
    private void GoBack()
    {
        if (GameLibrary.m_IsOpenUIEndlessTrial)
        {
            GameLibrary.m_IsOpenUIEndlessTrial = false;
            Control.HideGUI(UIPanelID.MaskPanel);
            OnEnchantClick();
            if (CityWays.Enter(EndlessTrial))
                CHandleMgr.GetSingle().m_UIEndlessTrialMgr.RequestData();
        }

        if (UIRewardHandle.times == 0 && UILevel.instance == null) // else one is on the way to a level
            CityWays.OpenBeside(UIPanelID.UILevel);
    }

    private void OnEctypeClick()
    {
        Note(ModuleInstructType.AdventureBtn);
        mEntryType = UISceneEntryType.RiskyType;
        var guide = SublineTaskManager.Instance;
        if (playerData.GetInstance().guideData.uId == GuideToFirstMap
            || guide.isSublineGuide && TasksOnFirstMap.Contains(guide.currTaskId))
            Enter(Adventure, UIPanelID.UILevel, MapByNumber, FirstMap);
        else if (guide.isSublineGuide || !StoryWay.TakeUp())
            Enter(Adventure, UIPanelID.UILevel, 0);
    }

    private static void OnBagClick()
    {
        if (CityWays.Enter(Bag))
        {
            CityWays.OpenBeside(UIPanelID.BagSysPanel);
            // A dot that shines for one step leads to that step; but a guide in the bag has its own.
            if (IsQuiet && !SublineTaskManager.Instance.isSublineGuide && GearChoice.Waiting is { } tray)
                CityWays.OpenBeside(UIPanelID.UIGearChoice, tray);
            GameRedDot.See(RedDotEnum.Red_Item_Root_NonLeaf, RedDotHandle.RedDotMessageType.ITEM_BAG);
        }

        ClickSound();
    }

    private static void OnHeroClick()
    {
        Note(ModuleInstructType.HeroBtn);
        // A dot that shines for one step leads to that step; but a guide in the bag has its own.
        if (IsQuiet && HeroNews.Callable is null && NextStep.FindOnHeroes() is (var kind, { } hero))
            NextStep.OpenPage(kind, hero);
        else
            CityWays.Open(UIPanelID.UIHeroList);
        Control.PlayBgmWithUI(UIPanelID.UIHeroList);
    }

    private static void OnVipClick()
    {
        Note(ModuleInstructType.ChargeBtn);
        var role = playerData.GetInstance().selfData;
        role.openChargeType = OpenChargePanelType.Charge;
        UIChargeMgr.ShowChargePanel(OpenChargePanelType.Charge, role.vip);
    }

    private static void OnSovereignWelfareClick()
    {
        Note(ModuleInstructType.SovereignWelfareBtn);
        ClientSendDataMgr.GetSingle().GetSovereignWelfareSend().SendGetState(GetStateTypte.SovereignWelfareState);
    }
}
