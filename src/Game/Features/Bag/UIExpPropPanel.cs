/*
 * Shows the stored experience with the flasks that add to it, and in a second panel the ways to
 * more. When the reply to a used item comes, ReceiveData starts a count from the old value to the
 * new one, and OnFrame moves the text until it arrives; isStart marks that time. A changed item
 * list leads to RefreshData, which fetches the flasks anew. UIExptips shares no state with this
 * and only opens other panels or closes.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>The experience that waits to be given to heroes, and the flasks that make it more.</summary>
public sealed class UIExpPropPanel : GUIBase
{
    private const int LeastSpeed = 1000;
    private const float MostSeconds = 2.5f;

    public GUISingleButton closeBtn;
    public GUISingleLabel expPoolValue;
    public GUISingleLabel useDes;
    public GUISingleLabel des;
    public SceneObject backObj;

    private SceneObject scrollView;
    private GUISingleMultList multList;
    private List<ItemData> expItemList = [];

    // The value on its way to a new one.
    private double startValue;
    private long endValue;
    private bool isStart;
    private bool isUp = true;
    private double speed;

    protected override uint[] HearsOf => [MessageID.common_use_item_ret, MessageID.common_update_item_list_ret];

    public override UIPanelID GetUIKey() => UIPanelID.UIExpPropPanel;

    /// <summary>Counts from one value to another. Great differences take no longer than small ones.</summary>
    public void ShowPowerChange(long startValue, long endValue)
    {
        (this.startValue, this.endValue, isUp, isStart) = (startValue, endValue, startValue < endValue, true);
        // The pace is at least 1000 a second: a gain of 500 takes half a second, while 100000 runs
        // at 40000 a second and takes 2.5.
        speed = Math.Max(LeastSpeed, Math.Abs(endValue - startValue) / MostSeconds);
    }

    public void RefreshData()
    {
        // During a count the text belongs to OnFrame; writing the stored value here would make it
        // jump for a moment.
        if (!isStart)
            expPoolValue.text = FerrowUtil.Amount(playerData.GetInstance().selfData.expPool);
        expItemList = GoodsDataOperation.Instance.GetItemListByItmeType(ItemType.ExpProp);
        var hasAny = expItemList.Count > 0;
        // Either the flasks with useDes are seen or des alone, never both.
        scrollView.Active = useDes.Object.Active = hasAny;
        des.Object.Active = !hasAny;
        if (!hasAny)
            return;
        multList.InSize(expItemList.Count, expItemList.Count);
        multList.Info([.. expItemList]);
    }

    public override void ReceiveData(uint messageID)
    {
        if (messageID == MessageID.common_update_item_list_ret)
            RefreshData();
        else if (messageID == MessageID.common_use_item_ret)
            ShowPowerChange(SocietyManager.Single().beforeExpCount, playerData.GetInstance().selfData.expPool);
        base.ReceiveData(messageID);
    }

    protected override void Init()
    {
        scrollView = Object.Find("ScrollView")!;
        multList = scrollView.Find<GUISingleMultList>("MultList");
        Notices.Of(backObj).Click = _ => OnBackClick();
        closeBtn.onClick = OnBackClick;
    }

    protected override void OnLoadData() => Show();

    protected override void ShowHandler() => RefreshData();

    protected override void OnFrame()
    {
        if (!isStart)
            return;
        // startValue holds the value reached so far, as a double so that the fractions of small
        // steps aren't lost.
        startValue += (isUp ? 1 : -1) * Time.Delta * speed;
        // A step may overshoot, so the exact end value is put in before the text is written. Equal
        // values count as going down and end on the first frame.
        if (isUp ? startValue >= endValue : startValue <= endValue)
            (startValue, isStart) = (endValue, false);
        expPoolValue.text = FerrowUtil.Amount((long)startValue);
    }

    private void OnBackClick() => Control.HideGUI(GetUIKey());
}

/// <summary>Where more experience can be had.</summary>
public sealed class UIExptips : GUIBase
{
    public GUISingleButton box;
    public GUISingleButton BackpackBtn;
    public GUISingleButton ShopBtn;
    public GUISingleButton closeBtn;

    public override UIPanelID GetUIKey() => UIPanelID.UIExptips;

    protected override void Init()
    {
        box.onClick = boxBtnClock;
        BackpackBtn.onClick = BackpackBtnClock;
        ShopBtn.onClick = ShopBtnClock;
        closeBtn.onClick = Close;
    }

    private void Close() => Control.HideGUI(GetUIKey());

    private void boxBtnClock() => Go(UIPanelID.UILottery);

    private void BackpackBtnClock() => Go(UIPanelID.BagSysPanel);

    private void ShopBtnClock() => Go(UIPanelID.UIShopPanel);

    /// <summary>
    /// The three ways come through here: the chosen panel is opened first, then this one is hidden.
    /// </summary>
    private void Go(UIPanelID panel)
    {
        CityWays.Open(panel);
        Close();
    }
}
