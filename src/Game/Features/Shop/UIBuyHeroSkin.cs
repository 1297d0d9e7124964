/*
 * Confirms the purchase of an outfit for the selected hero, paid in coupons. SetUI takes the
 * outfit, ShowHandler draws its picture, name, bonus and price, and OnBuyClick checks the
 * conditions before it sends the request. The window closes as soon as the request is sent,
 * without waiting for the answer.
 */
using System.Globalization;
using Harbour.Engine;
using PB_Datas;

namespace Harbour.Game;

/// <summary>Asks whether the hero on the page gets a new outfit.</summary>
public sealed class UIBuyHeroSkin : GUIBase
{
    public GUISingleSprite skinIcon;
    public GUISingleLabel skinName;

    /// <summary>What the hero gains from it.</summary>
    public GUISingleLabel property;
    public GUISingleLabel diamondPrice;
    public GUISingleButton diamondSureBtn;

    public SkinData? skinNode;

    private SceneObject backObj, diamondSprite;

    private int Price => skinNode?.price?.value.ElementAtOrDefault(1) ?? 0;

    public override UIPanelID GetUIKey() => UIPanelID.UIBuyHeroSkin;

    protected override bool Decides => true;

    protected override void SetUI(object?[]? uiParams)
    {
        base.SetUI(uiParams);
        // Anything but an outfit in first place clears the field; ShowHandler then draws nothing
        // and the buy button does nothing.
        skinNode = uiParams is [SkinData skin, ..] ? skin : null;
    }

    protected override void Init()
    {
        backObj = Object.Find("Mask")!;
        diamondSprite = Object.Find("diamondSprite")!;
        Notices.Of(backObj).Click += _ => Control.HideGUI(GetUIKey());
        diamondSureBtn.onClick = OnBuyClick;
    }

    protected override void ShowHandler()
    {
        if (skinNode is not { } skin)
            return;
        skinIcon.uiAtlas = ResourceManager.Instance.GetUIAtlas(skin.iconAtlas);
        skinIcon.spriteName = skin.originalPainting;
        skinName.text = TI18N.GetLang(skin.name);
        // The bonus is stored as a fraction: 0.05 reads as +5%. If the table has no row for its
        // type, a fixed text stands in.
        property.text = Tables.Row<AttributeParticularsNode>(skin.type) is { } row
            ? row.attributeName + " +" + NumberText.Of(skin.property * 100) + "%"
            : TI18N.GetLang(102377);
        var shown = skin.price?.value.FirstOrDefault() ?? 0;
        // Button, currency picture and price appear together or not at all; with a price of 0, or
        // none, the outfit can only be looked at.
        diamondSureBtn.Object.Active = diamondSprite.Active = diamondPrice.Object.Active = shown != 0;
        diamondPrice.text = FerrowUtil.Amount(playerData.GetInstance().baginfo.coupons) + "/" + FerrowUtil.Amount(shown);
    }

    private void OnBuyClick()
    {
        // The hero is read at the click, so the outfit goes to the one selected at that moment.
        if (skinNode is not { } skin || Global.selectHero is not { } hero)
            return;
        if (playerData.GetInstance().baginfo.coupons < Price)
        {
            FerrowUtil.ShowNeedDiamond(null, TI18N.GetLang(100277));
            return;
        }

        // Without a commodity id there is nothing to order, so no request is sent and the window
        // stays open.
        if (skin.commodityId == 0)
            return;
        ClientSendDataMgr.GetSingle().GetHeroSend().SendBuySkin(hero.id, skin.originalPainting, skin.commodityId);
        Control.HideGUI(GetUIKey());
    }
}
