/*
 * Runs the mall window, in which one department is current and its page is a separate panel, found
 * in Pages by the department's number. SetUI and the tab buttons both lead to
 * ChangeMallTabEntrance, which hides the old page, marks the buttons, shows the new page and
 * requests its goods if that hasn't happened yet. The reply reaches ReceiveData, which shows the
 * current page again. Tab buttons find the window through the static instance, which is set in
 * OnLoad and cleared in OnDoDestroy.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>The Grand Arcade: its departments at the left, and the page of one of them.</summary>
public sealed class UIShoppingMallModel : GUIBase
{
    /// <summary>By the number of their department.</summary>
    private static readonly UIPanelID[] Pages =
    [
        UIPanelID.UIShopMallRecommondPanel, UIPanelID.UIShopMallSkinPanel, UIPanelID.UIShopMallGiftPanel,
        UIPanelID.UIShopMallDrawingPanel, UIPanelID.UIShopMallPreferentialPanel, UIPanelID.UIShopMallPetMountPanel,
    ];

    /// <summary>The open mall.</summary>
    public static UIShoppingMallModel? instance;

    public GUISingleButton backBtn;
    public UIMallTabBtn[] mallTabUIList = [];

    /// <summary>
    /// Starts as the enum's zero value, the first department, so PageId is valid before any change.
    /// ChangeMallTabEntrance lets in only numbers that Pages has.
    /// </summary>
    private MallTabBtnType curTabBtnType;

    /// <summary>The tab with which the first page opens.</summary>
    private UIMallCommonTabType firstTab;

    private UIPanelID PageId => Pages[(int)curTabBtnType];

    private MallPage? Page => Control.GetUI<MallPage>(PageId);

    protected override uint[] HearsOf => [MessageID.common_mall_goods_list_ret, MessageID.common_buy_and_use_hero_skin_ret];

    public override UIPanelID GetUIKey() => UIPanelID.UIShoppingMallPanel;

    public MallTabBtnType GetShopMallTabType() => curTabBtnType;

    /// <summary>
    /// A goods list redraws the page that is current when it arrives. After a skin purchase, only
    /// the recommendation and skin departments request their list again.
    /// </summary>
    public override void ReceiveData(uint messageID)
    {
        if (messageID == MessageID.common_mall_goods_list_ret)
            ShowPage();
        else if (curTabBtnType is MallTabBtnType.ShopType_Recommond or MallTabBtnType.ShopType_Skin)
            SendShopMallDataMsg((int)curTabBtnType);
    }

    /// <summary>Goes to another department. What it offers is asked for once in a visit.</summary>
    public void ChangeMallTabEntrance(MallTabBtnType tab)
    {
        // The enum also holds None at -1 and the quick-buy value 99, which have no page. They are
        // turned away before any state changes, as PageId would otherwise index outside Pages.
        if ((int)tab < 0 || (int)tab >= Pages.Length)
        {
            GameDebug.LogError($"切换按钮有问题！！！{tab}", DebugLevel.None);
            return;
        }

        // Has to come before the assignment below: PageId follows curTabBtnType, so afterwards
        // this would hide the new page and leave the old one showing.
        if (tab != curTabBtnType)
            Control.Hide(PageId);
        curTabBtnType = tab;
        foreach (var button in mallTabUIList)
            button.SetTabBtnState = button.tabBtnType == tab;
        // The page is shown before its goods are requested; the reply then shows it once more
        // through ReceiveData.
        ShowPage();
        if (!UIShopMallDataAssemble.Instance.GetMallRequestMsgDic((int)tab))
            SendShopMallDataMsg((int)tab);
    }

    public void SendShopMallDataMsg(int label) => MessageController.Instance.Send(
        MessageID.common_mall_goods_list_req, new JsonMap { ["label"] = label }, C2SMessageType.ActiveWait);

    /// <summary>Buys something that stands on the present page.</summary>
    public void SendMsgToBuyCommodity(long id, int count, int clickNum) =>
        MessageController.Instance.Send(MessageID.common_mall_goods_buy_req,
        new JsonMap { ["id"] = id, ["label"] = (int)curTabBtnType, ["count"] = count, ["index"] = clickNum },
            C2SMessageType.ActiveWait);

    /// <summary>Shows another kind of things on the present page.</summary>
    public void CommonChangeTabInterface(UIMallCommonTabType kind) => (Page.Alive() as MallShelfPage)?.ChangeTabBtn(kind);

    /// <summary>An offer has ended.</summary>
    public void RefreshShopMallCommodity() => Page.Alive()?.RefreshCommodityUIStatus();

    /// <summary>The department and its tab; without them the first ones.</summary>
    protected override void SetUI(object?[]? uiParams)
    {
        base.SetUI(uiParams);
        // Set before the department is chosen, because ChangeMallTabEntrance may open the page at
        // once and hand this tab to it.
        firstTab = uiParams?.ElementAtOrDefault(1) is UIMallCommonTabType tab ? tab : UIMallCommonTabType.CommonTabType1;
        // A department given as the enum goes through as it is and is checked by the method
        // called. A plain number counts only from 1 to 5; 0 and anything else lead to the first
        // department.
        ChangeMallTabEntrance(uiParams?.ElementAtOrDefault(0) switch
        {
            MallTabBtnType department => department,
            int number and > 0 when number < Pages.Length => (MallTabBtnType)number,
            _ => MallTabBtnType.ShopType_Recommond,
        });
    }

    protected override void OnLoad()
    {
        base.OnLoad();
        (instance, IsFullScreenUI) = (this, true);
    }

    protected override void Init()
    {
        backBtn.onClick = () => Control.HideGUI(GetUIKey());
        Control.CreatPrefab(UIPanelID.UIMoney, Object, [MoneyType.Energy, MoneyType.Gold, MoneyType.Coupons, MoneyType.Diamond]);
    }

    protected override void ShowHandler() => ShowOrHideModel.ShowEvent?.Invoke(false);

    protected override void OnRelease()
    {
        base.OnRelease();
        // The pages are opened as panels with ids of their own, so they are hidden here one by
        // one, visited or not.
        foreach (var page in Pages)
            Control.HideGUI(page);
    }

    protected override void OnDoDestroy()
    {
        base.OnDoDestroy();
        instance = null;
        UIShopMallDataAssemble.Instance.OnDestroy();
        // Undoes the false sent by ShowHandler, but only if no other full-screen window still
        // needs it.
        if (!HaveOtherFullScreenUI())
            ShowOrHideModel.ShowEvent?.Invoke(true);
    }

    private void ShowPage()
    {
        // A page that is still alive is only shown again, and receives no new tab.
        if (Page.Alive() is { } page)
        {
            page.Show();
            return;
        }

        Game.SetParent(Object);
        Control.ShowGUI(PageId, [firstTab]);
        // The wanted tab serves one page only: once handed over it falls back to the first, so
        // departments opened later start with their own first tab.
        firstTab = UIMallCommonTabType.CommonTabType1;
    }
}

/// <summary>The way to a department.</summary>
public sealed class UIMallTabBtn : Component
{
    public MallTabBtnType tabBtnType = MallTabBtnType.None;
    public SceneObject? mask;
    public Label? label;
    public Colour txtColor;

    public bool SetTabBtnState
    {
        set => MallTabs.Mark(mask, label, txtColor, value);
    }

    protected override void OnCreated() => Notices.Of(Object).Click = _ =>
    {
        // The window may be gone, hence the check for a live instance. A click on the current
        // department does nothing.
        if (UIShoppingMallModel.instance.Alive() is { } mall && mall.GetShopMallTabType() != tabBtnType)
            mall.ChangeMallTabEntrance(tabBtnType);
    };
}

/// <summary>How the mall's tabs look.</summary>
internal static class MallTabs
{
    /// <summary>
    /// Mask and label are both optional. The selected tab's label turns white, and the others take
    /// the colour the caller passes.
    /// </summary>
    public static void Mark(SceneObject? mask, Label? label, Colour otherwise, bool isOn)
    {
        if (mask != null)
            mask.Active = isOn;
        if (label != null)
            label.Colour = isOn ? Colour.White : otherwise;
    }
}
