/*
 * Decides which buttons of the player's strip are visible and what a click on them does.
 * InitButtons sets the handlers once from Init, and SetUnlocSystemBtnShow sets the visibility when
 * the strip is shown. Many clicks go through CityWays.Enter with a function number first, and open
 * their panel only if it agrees. Purchases end in ShowCharge, which notes the page on the player's
 * data before the panel opens.
 */
using Harbour.Engine;

namespace Harbour.Game;

// What the buttons of the strip do.
public sealed partial class UIRole
{
    private const int BuyGold = 11;
    private const int Mounts = 39;
    private const int Pets = 64;
    private const int Advice = 67;
    private const int Achievements = 77;

    private const int NoRecharge = 100029;

    /// <summary>Tabs of the player's own page.</summary>
    private const int Profile = 0, MainHero = 1;

    public GUISingleButton achieIcon;

    /// <summary>Shows the buttons of what is open to the player.</summary>
    public void SetUnlocSystemBtnShow()
    {
        // Pets and riding stay available outside town, so those two buttons don't depend on
        // isTown.
        var isTown = GameLibrary.IsMajorScene();
        strengthenBtn.Object.Active = isTown && IsOpen(Advice);
        achieIcon.Object.Active = isTown && IsOpen(Achievements);
        shoucangBtn.Object.Active = isTown && IsOpen(Mounts);
        petIcon.Object.Active = IsOpen(Pets);
        rideIcon.Object.Active = IsOpen(Mounts);
        if (shareBtn != null)
            shareBtn.Object.Active = isTown && Global.IsOpenShare && !UI_Setting.IsQuiet;
    }

    /// <summary>
    /// Governs visibility only; a click asks CityWays.Enter on its own.
    /// </summary>
    private static bool IsOpen(int function) => DataDefine.isSkipFunction || CityWays.IsOpen(function);

    private static void ShowCharge(OpenChargePanelType page)
    {
        var role = playerData.GetInstance().selfData;
        role.openChargeType = page;
        UIChargeMgr.ShowChargePanel(page, role.vip);
    }

    private void InitButtons()
    {
        // Must be found before the return below, because ShowHandler writes the VIP level into it
        // outside town too.
        vipLv = Child<GUISingleLabel>("VIPLv");
        rideIcon.onClick = OnRideClick;
        petIcon.onClick = () => Enter(Pets, UIPanelID.UIPetPanel, 1);
        shoucangBtn.Sound("Sound/UI/UI_Btn_Click");
        shoucangBtn.onClick = OnCollectionClick;
        // Outside town the portrait, purse, advice, achievement and share handlers stay unset.
        // Whatever must work on other maps belongs above this line.
        if (!GameLibrary.IsMajorScene())
            return;
        roleIcon.onClick = roleIconBorder.onClick = OnPortraitClick;
        vipLv.onClick = () => ShowCharge(OpenChargePanelType.Privilege);
        Child<GUISingleButton>("Purse/CouponsCount/Plus").onClick = () => ShowCharge(OpenChargePanelType.Charge);
        Child<GUISingleButton>("Purse/DiamondCount/Plus").onClick = OnDiamondClick;
        var gold = Child<GUISingleButton>("Purse/GoldCount/Plus");
        gold.Sound("Sound/UI/UI_add");
        gold.onClick = () =>
        {
            if (CityWays.Enter(BuyGold))
                CityWays.OpenBeside(UIPanelID.UIGoldHand);
        };
        var energy = Child<GUISingleButton>("Purse/TiliCount/Plus");
        energy.Sound("Sound/UI/UI_add");
        energy.onClick = () => CityWays.OpenBeside(UIPanelID.UIBuyEnergyVitality, ActionPointType.Energy);
        // Runs on press and on release, and passes the state on, so the countdown is told of both.
        Child<GUISingleSprite>("Purse/TiliIcon").onPress = static (_, isPressed) => MoneyUIDataModule.ShowCountdown(ActionPointType.Energy, isPressed);
        strengthenBtn.onClick = () =>
        {
            if (CityWays.Enter(Advice))
                CHandleMgr.GetSingle().promote_mgr.SendInfo();
        };
        achieIcon.onClick = static () => Enter(Achievements, UIPanelID.UIAchievePanel, 0);
        if (shareBtn != null)
            shareBtn.onClick = () => CityWays.Open(UIPanelID.UISharePanel);
    }

    private static void Enter(int function, UIPanelID panel, params object?[] parameters)
    {
        if (CityWays.Enter(function))
            CityWays.Open(panel, parameters);
    }

    private static void OnPortraitClick()
    {
        BuriedPointMgr.BuriedPointCall(ModuleType.MainInterface, ModuleInstructType.RoleIconCli, true);
        // The second argument picks the tab: 0, the profile, while the title badge is lit,
        // otherwise 1, the main hero.
        CityWays.Open(UIPanelID.UIRoleSettingPanel, TitleBadge.IsLit ? Profile : MainHero);
    }

    private static void OnDiamondClick()
    {
        // The tip appears only with isRecharge off and isShowNoRechargeTip on; the other three
        // combinations open the charge page.
        if (!DataDefine.isRecharge && DataDefine.isShowNoRechargeTip)
            Control.Tip(NoRecharge);
        else
            ShowCharge(OpenChargePanelType.Charge);
    }

    private static void OnCollectionClick()
    {
        // A refusal ends here, before guide hands are removed, the music changes or ShowEvent
        // tells its listeners false.
        if (!CityWays.Enter(Mounts))
            return;
        SublineTaskManager.Instance.DestroyAllGuideHand();
        CityWays.Open(UIPanelID.UIPetAndMountPanel);
        Control.PlayBgmWithUI(UIPanelID.UIMountAndPet);
        ShowOrHideModel.ShowEvent?.Invoke(false);
    }

    private T Child<T>(string path) where T : Component => Object.Find<T>(path);
}
