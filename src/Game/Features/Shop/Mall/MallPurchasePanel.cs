using Harbour.Engine;

namespace Harbour.Game;

/// <summary>A window with one offer and the button that buys it. It closes by that, whatever comes of it.</summary>
public abstract class MallPurchasePanel : GUIBase
{
    public GUISingleButton buyBtn;

    /// <summary>What lies around the window: a touch closes it.</summary>
    public SceneObject maskBtn;

    private int clickNum;

    protected ShopMallCommodityData? CommodityData { get; private set; }

    protected virtual int Count => 1;

    protected override void SetUI(object?[]? uiParams)
    {
        base.SetUI(uiParams);
        CommodityData = uiParams?.ElementAtOrDefault(0) as ShopMallCommodityData;
    }

    protected override void Init()
    {
        Notices.Of(maskBtn).Click = _ => Close();
        buyBtn.onClick = () =>
        {
            MallWays.Buy(CommodityData, Count, ++clickNum);
            Close();
        };
    }

    protected override void OnLoadData()
    {
        if (CommodityData is { } offer)
            buyBtn.state = MallWays.CanPay(offer, (long)offer.presentPrice * Count) ? ButtonState.Normal
                : ButtonState.CanClickDisabled;
    }

    private void Close() => Control.HideGUI(GetUIKey());
}
