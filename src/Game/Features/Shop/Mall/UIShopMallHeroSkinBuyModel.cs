using Harbour.Engine;
using PB_Datas;

namespace Harbour.Game;

/// <summary>An outfit before it is bought: what it adds; and, while its hero is missing, where they are found.</summary>
public sealed class UIShopMallHeroSkinBuyModel : MallPurchasePanel
{
    public GUISingleButton heroWayBtn;
    public Label heroSkinDescribe;
    public UIShopMallHeroSkinItemUI skinUI;

    public override UIPanelID GetUIKey() => UIPanelID.UIShopMallHeroSkinBuyPanel;

    /// <summary>What an outfit adds, or a space.</summary>
    public static string BonusOf(ShopMallCommodityData outfit) =>
        Tables.Row<AttributeParticularsNode>(outfit.skinType) is { } row && outfit.propority is [var share, ..]
            ? $"{row.attributeName} [2dd740]+{NumberText.Of(share * 100)}%[-]" : " ";

    protected override void Init()
    {
        base.Init();
        heroWayBtn.onClick = () =>
        {
            if (CommodityData is { } outfit && DatasManager.Instance.GetData<HeroPbData>(outfit.modelId) is { } hero)
                PetLook.ShowWay(hero.soulGem);
        };
    }

    protected override void ShowHandler()
    {
        if (CommodityData is not { } outfit)
            return;
        heroSkinDescribe.Text = BonusOf(outfit);
        skinUI.SetUIData(outfit);
        skinUI.buyBtn.Object.Active = false;
        buyBtn.Object.Active = outfit.isHavedCommodity == 0;
        heroWayBtn.Object.Active = !buyBtn.Object.Active;
    }
}
