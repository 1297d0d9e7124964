/*
 * Shows a mount or pet as a model on a stage, with its attributes and price. Showing the window
 * fills the texts from the offer and puts the model up; releasing it takes that model down again.
 */
using System.Globalization;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>A mount or pet as it walks, what it adds, and what it costs.</summary>
public sealed class UIShopMallPetMountBuyModel : MallPurchasePanel
{
    public SpinWithMouse petTexture;
    public Sprite moneySprite;
    public Label petTitleName, petTitleDescribe, petTitleAttribute, giftTotalPrice;

    /// <summary>
    /// Whether the stage took the model, so that release removes one only if it was put up here.
    /// </summary>
    private bool hasModel;

    public override UIPanelID GetUIKey() => UIPanelID.UIShopMallPetMountBuyPanel;

    /// <summary>The attributes that grow, a line each.</summary>
    public static string GetPetMountProperty(IReadOnlyList<float> values) =>
        string.Join('\n', values.Index().Where(static one => one.Item > 0)
        .Select(static one =>
            $"[bbbbbb]{UIShopMallDataAssemble.GetProperityByIndex(one.Index)}[-][2dd740]+{Percent(one.Item)}[-]"));

    protected override void ShowHandler()
    {
        if (CommodityData is not { } animal)
            return;
        moneySprite.SpriteName = animal.MoneyIcon;
        (petTitleName.Text, petTitleDescribe.Text) = (animal.commodityName, animal.describe);
        // Values of 0 or less get no line, but the others keep their index: 0 and 0.05 give one
        // line, named after attribute 1, with +5%.
        petTitleAttribute.Text = GetPetMountProperty(animal.propority);
        giftTotalPrice.Text = FerrowUtil.Amount(animal.presentPrice);
        hasModel = PetLook.ShowOnStage(animal.modelId, PosType.petAndMountPos, ModelDataType.ShopMallPetMountBuy, petTexture);
    }

    protected override void OnRelease()
    {
        base.OnRelease();
        if (hasModel)
            HeroPosEmbattle.instance.Alive()?.DestryModel();
    }

    /// <summary>
    /// A share becomes a percentage with at most one decimal: 0.125 gives 12.5%, 0.5 gives 50%. The
    /// invariant culture keeps the decimal point the same on every device.
    /// </summary>
    private static string Percent(float value) => MathF.Round(value * 100, 1).ToString("0.#", CultureInfo.InvariantCulture) + "%";
}
