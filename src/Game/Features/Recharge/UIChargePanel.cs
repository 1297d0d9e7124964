/*
 * Builds the bank window from its prefab and runs its header, its product list and the
 * confirmation before a payment. UIChargeMgr creates the panel and calls ShowVIPInfo, which draws
 * the header and then one of two sides, privileges or products; ShowSide switches the parts that
 * belong to each. A tap on a product leads through SecondChargeInfo to Global.Pay, and after a
 * finished purchase Refresh redraws what is visible. CloseUI must end the panel's life, as it also
 * removes the VIP listener.
 */
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>The bank: diamonds and cards for real money on one side, what each VIP level brings on the other.</summary>
public sealed partial class UIChargePanel
{
    private const string Panels = "Prefab/UIPanel/";
    private const int Diamonds = 1, MonthCard = 2, ForeverCard = 3;
    private const int SecondsPerDay = 86400;

    /// <summary>Where the digits of the VIP level stand: one in the middle, two beside each other.</summary>
    private const float Middle = -441, Left = -451, Right = -430, DigitHeight = -9;

    /// <summary>
    /// Set once and never cleared. After Destroy it compares equal to null, and that is how IsOpen
    /// and the late callbacks know that the window is gone.
    /// </summary>
    private readonly SceneObject panel;
    private readonly GUISingleCheckBoxGroup tabs;

    public UIChargePanel(SceneObject root)
    {
        panel = ResourceManager.Instance.LoadPrefab(Panels + nameof(UIChargePanel))!.Copy(root);
        GUIManager.Instance.Set2Top(panel);
        GUIManager.Instance.CheckTransCover(panel.GetComponent<Panel>());
        tabs = Get<GUISingleCheckBoxGroup>("CheckBoxs");
        Click("BackBtn", CloseUI);
        Click("NobleTitlePanel/NobleTitle/ViewprivilegesBtn", ShowGuiZuTeQuan);
        Click("NobleTitlePanel/NobleTitle/ChargeBtn", ShowChargeInfo);
        Click("VipList/ConfirmTips/CancleBtn", OnSecondCancleBtnClick);
        Click("NobleList/LeftArrowBtn", () => Turn(-1));
        Click("NobleList/RightArrowBtn", () => Turn(1));
        Click("RewardList/ReceiveRewardBtn", OnReceiveRewardBtnClick);
        Control.CreatPrefab(UIPanelID.UIMoney, panel, [MoneyType.Energy, MoneyType.Gold, MoneyType.Coupons, MoneyType.Diamond]);
        GameRedDot.RedDotMgr?.AddObserver(RedDotEnum.Red_Vip_Root_NonLeaf,
            new CommonRedDotObserver(Find("NobleTitlePanel/NobleTitle/ViewprivilegesBtn")));
        // Paired with the removal in CloseUI; without that, the player data would keep this closed
        // panel alive and go on calling it.
        playerData.GetInstance().UpdateRoleVipAction += OnVipChanged;
        // Needs both panel and tabs, so it comes after they are set.
        AskForEvents();
    }

    public bool IsOpen => panel != null;

    private static Roledata Role => playerData.GetInstance().selfData;

    /// <summary>
    /// Sorted again at each access, so a method that needs it several times should hold it in a
    /// local, as SetGuiZuLevel does.
    /// </summary>
    private static VipNode[] Levels => [.. Tables.Rows<VipNode>().OrderBy(static level => level.id)];

    /// <summary>Shows a page.</summary>
    /// <param name="vipLevel">Whose privileges are shown there, now or later.</param>
    public void ShowVIPInfo(OpenChargePanelType type, int vipLevel)
    {
        SetGuiZuLevel();
        // Set for the product side too, so that the privileges button opens at this level later. A
        // level of 0 becomes 1.
        next = Math.Clamp(vipLevel, 1, LastLevel);
        if (type == OpenChargePanelType.Privilege)
            ShowGuiZuTeQuan();
        else
            ShowChargeInfo();
        // MonthPanel gives tab 1, and the values after it the following tabs, so the enum must
        // keep the order of Events. This has to come last: drawing a side closes the event windows
        // and brings the product list back.
        if (type >= OpenChargePanelType.MonthPanel)
            ShowEvent((int)type - (int)OpenChargePanelType.MonthPanel + 1);
    }

    /// <summary>Something was bought.</summary>
    public void Refresh()
    {
        // While an event is open, both lists are hidden, and only the header is redrawn.
        SetGuiZuLevel();
        if (Find("NobleList").Active)
            ShowLevel();
        else if (Find("VipList").Active)
            ShowChargeInfo();
    }

    public void CloseUI()
    {
        playerData.GetInstance().UpdateRoleVipAction -= OnVipChanged;
        CloseEvents();
        // The panel may already be gone, for instance with its parent; the listener and the event
        // windows are cleared up all the same.
        if (panel != null)
            panel.Destroy();
        if (UI_Setting.GetInstance() is { } menu)
            menu.ShowChargeButtons();
    }

    /// <summary>The header: the VIP level, and what the next one takes.</summary>
    private void SetGuiZuLevel()
    {
        var (levels, vip) = (Levels, Role.vip);
        if (levels.Length == 0)
            return;
        // The first level above the player's, or the last one when there is none. At VIP 3 the
        // goal is 4.
        var goal = levels.FirstOrDefault(level => level.id > vip) ?? levels[^1];
        var (first, second) = (Get<Sprite>("NobleTitlePanel/NobleTitle/CurrentVipNum1"),
            Get<Sprite>("NobleTitlePanel/NobleTitle/CurrentVipNum2"));
        // Up to 9 a single digit stands in the middle, and the second sprite is hidden. VIP 12
        // splits into 12 / 10 = 1 and 12 % 10 = 2.
        second.Object.Active = vip > 9;
        (first.SpriteName, second.SpriteName) = vip > 9 ? ($"vip-{vip / 10}", $"vip-{vip % 10}") : ($"vip-{vip}", "vip-0");
        var isTurned = DataDefine.languageType == LanguageType.arabic;
        // In Arabic the two digits change places: for VIP 12 the "1" stands at -430 and the "2" at
        // -451.
        first.Object.LocalPosition = new Vector3(vip <= 9 ? Middle : isTurned ? Right : Left, DigitHeight, 0);
        second.Object.LocalPosition = new Vector3(isTurned ? Left : Right, DigitHeight, 0);

        // The last level has nothing above it.
        Find("NobleTitlePanel/NobleTitle/TopContent").Active = goal.id > vip;
        Text("NobleTitlePanel/NobleTitle/TopContent/BecomeVipNum", $"{goal.id}");
        Text("NobleTitlePanel/NobleTitle/TopContent/DiamondCountLB", FerrowUtil.Amount(Math.Max(0, goal.recharge - Role.vExps)));
        Text("NobleTitlePanel/NobleTitle/VIPexpBar/Label", $"{FerrowUtil.Amount(Role.vExps)}/{FerrowUtil.Amount(goal.recharge)}");
        // The cast keeps the fraction: 150 of 600 points fill 0.25, where whole numbers would give
        // 0. A goal of 0 shows a full bar instead of dividing by zero.
        Get<Slider>("NobleTitlePanel/NobleTitle/VIPexpBar").Value = goal.recharge > 0
            ? Math.Clamp((float)Role.vExps / goal.recharge, 0, 1) : 1;
    }

    /// <summary>
    /// The arguments aren't used, as the header reads the role itself.
    /// </summary>
    private void OnVipChanged(int level, int points)
    {
        if (panel != null)
            SetGuiZuLevel();
    }

    /// <summary>The products, in their order. The forever card is there until it is the player's.</summary>
    private void ShowChargeInfo()
    {
        ShowSide(isPrivileges: false);
        var grid = Get<Grid>("VipList/ListScrollView/VIPContent");
        // Copied to an array first, so that destroying a row can't disturb the loop.
        foreach (var old in grid.Object.Children.ToArray())
            old.Destroy();
        var pattern = ResourceManager.Instance.LoadPrefab(Panels + "VIPListItem")!;
        // A negative foreverCard means that the player doesn't own it. Products of other types
        // aren't listed.
        var products = Tables.Rows<ReChargeNode>()
            .Where(static product => product.type is Diamonds or MonthCard || product.type == ForeverCard && Role.foreverCard < 0)
            .OrderBy(static product => product.rank);
        foreach (var product in products)
            Fill(pattern.Copy(grid.Object), product);
        grid.LayOut();
        Get<ScrollView>("VipList/ListScrollView").ResetPosition();
    }

    private void Fill(SceneObject row, ReChargeNode product)
    {
        (row.Name, row.Active) = ($"{product.id}", true);
        row.Find<Label>("DiamondCount").Text = $"[5b3e05]{product.title}[-]";
        row.Find("FirstCharge")!.Active = product.bonus > 0;
        row.Find<Label>("FirstCharge/GiveCountLB").Text = "+" + FerrowUtil.Amount(product.bonus);
        row.Find<Label>("Money/LocalizedMoney").Text = product.displayPrice;
        row.Find<Sprite>("DiamondBG").SpriteName = product.icon_name;
        row.Find("GiveContent")!.Active = false;
        row.Find("GiveBG")!.Active = product.recommend == 1;
        // Only the month card can show its remaining days. DaysLeft rounds up: 86400 seconds are 1
        // day, 86401 are 2.
        var days = product.type == MonthCard ? DaysLeft : 0;
        var limit = row.Find("LimitTime")!;
        limit.Active = days > 0;
        limit.GetComponent<Label>()!.Text = string.Format(TI18N.GetLang("110500"), days);
        row.GetComponent<GUISingleButton>()!.onClick = () => OnClickPayItem(product);
    }

    /// <summary>Days that the month card is still good for, the last one included; 0 without one.</summary>
    internal static int DaysLeft =>
        Role.monthCard - Auxiliary.GetNowTime() is > 0 and var left ? (int)((left + SecondsPerDay - 1) / SecondsPerDay) : 0;

    private void OnClickPayItem(ReChargeNode product)
    {
        // With a month card still running, the player is first told the days left and must agree;
        // other products go straight to the confirmation.
        if (product.type == MonthCard && DaysLeft > 0)
            HintBox.Instance.InitUI(string.Format(TI18N.GetLang("LT_cd_34004"), DaysLeft),
                () => SecondChargeInfo(product), null, "确认", "取消");
        else
            SecondChargeInfo(product);
    }

    /// <summary>Says once more what is bought, and for how much.</summary>
    private void SecondChargeInfo(ReChargeNode product)
    {
        // The first text is the line in the dialog, the second the name handed to the payment.
        // Cards have fixed texts; everything else is named by its diamonds.
        var (line, name) = product.type switch
        {
            MonthCard => (TI18N.GetLang(101655), TI18N.GetLang(101656)),
            ForeverCard => (TI18N.GetLang(101657), TI18N.GetLang(101658)),
            _ => ($"{TI18N.GetLang(101652)}[fffd73]{FerrowUtil.Amount(product.diamond)}[-]{TI18N.GetLang(101653)}",
                FerrowUtil.Amount(product.diamond) + TI18N.GetLang(101654)),
        };
        Text("VipList/ConfirmTips/LB01", $"{TI18N.GetLang(101650)}[fffd73]{product.displayPrice}[-]");
        Text("VipList/ConfirmTips/LB02", line);
        Find("VipList/ConfirmTips").Active = true;
        // Set anew for each product, replacing the last handler, so the button pays for the
        // product now shown.
        Click("VipList/ConfirmTips/SureBtn", () =>
        {
            Find("VipList/ConfirmTips").Active = false;
            Global.Pay(product.id, product.price, product.diamond, name);
        });
    }

    private void OnSecondCancleBtnClick()
    {
        Find("VipList/ConfirmTips").Active = false;
        Control.Tip(101662);
    }

    private void ShowSide(bool isPrivileges)
    {
        // Event windows are opened apart from this panel, so hiding its parts wouldn't close them.
        // The tabs go back to 0, the product list.
        CloseEvents();
        tabs.setMaskState(0);
        foreach (var part in (ReadOnlySpan<string>)["NobleList", "RewardList", "NobleTitlePanel/NobleTitle/ChargeBtn"])
            Find(part).Active = isPrivileges;
        foreach (var part in (ReadOnlySpan<string>)["VipList", "CheckBoxs", "NobleTitlePanel/NobleTitle/ViewprivilegesBtn"])
            Find(part).Active = !isPrivileges;
    }

    /// <summary>
    /// Paths start below "Charge". A name that the prefab lacks isn't caught here but fails where
    /// the result is used, so prefab and paths must change together.
    /// </summary>
    private SceneObject Find(string path) => panel.Find("Charge/" + path)!;

    private T Get<T>(string path) where T : Component => Find(path).GetComponent<T>()!;

    private void Text(string path, string text) => Get<Label>(path).Text = text;

    /// <summary>
    /// Assigns the handler rather than adding one, so calling it again for the same button replaces
    /// the earlier action.
    /// </summary>
    private void Click(string path, GUISingleButton.VoidSingleButton clicked) => Get<GUISingleButton>(path).onClick = clicked;
}
