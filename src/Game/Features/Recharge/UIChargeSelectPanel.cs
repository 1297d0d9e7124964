/*
 * Shows the price and description of one order and hands that order to the platform SDK when the
 * pay button is pressed. SetUI stores what the opener passed, and the click handler set in Init
 * reads those fields at the moment of the click.
 */
using System.Globalization;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>The till of the channel that has its own: what is bought, for how much. It takes one kind of payment.</summary>
public sealed class UIChargeSelectPanel : GUIBase
{
    private const string PayType = "30";

    public Label m_Cost, m_Product;
    public GUISingleButton m_Pay;
    public SceneObject m_Mask;

    private string m_OrderId = "", m_ProductDes = "", m_PayInfo = "";
    private int m_Rmb, m_DiamondCount;

    public override UIPanelID GetUIKey() => UIPanelID.UIChargeSelectPanel;

    protected override void SetUI(object?[]? uiParams)
    {
        base.SetUI(uiParams);
        // Five values in exactly this order and of these types are needed; anything else leaves
        // the fields as they were, and the labels then repeat them.
        if (uiParams is [string order, int price, int diamonds, string words, string info])
            (m_OrderId, m_Rmb, m_DiamondCount, m_ProductDes, m_PayInfo) = (order, price, diamonds, words, info);
        (m_Cost.Text, m_Product.Text) = (m_Rmb.ToString(CultureInfo.InvariantCulture), m_ProductDes);
    }

    protected override void Init()
    {
        Notices.Of(m_Mask).Click = _ => Control.HideGUI(GetUIKey());
        m_Pay.onClick = () => SDKMgr.Instance.Alive()?.Pay(m_OrderId, m_Rmb, m_DiamondCount, m_ProductDes, m_PayInfo, PayType);
    }
}
