/*
 * Shows the daily packs and starts their payment. The view model builds one item context per
 * recharge row when it is created, then copies the bought flags from the player's WelfareInfo into
 * the items on each frame. A press on an item pays only while its CanBuy is set.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Packs of which one of each kind can be bought a day.</summary>
public sealed class UIDayGiftPackViewModel : Component
{
    /// <summary>
    /// Ids of ReChargeNode rows. Their order matters, since the bought flags are matched by
    /// position.
    /// </summary>
    private static readonly int[] Products = [9, 10, 11];

    public RootContext View;

    private readonly UIDayGiftPackContext m_Context = new();

    protected override void OnCreated()
    {
        View.SetContext(m_Context);
        m_Context.GiftPacks.Refill(Products.Select(static id => Tables.Row<ReChargeNode>(id)).OfType<ReChargeNode>()
            .Select(static row => new UIDayGiftPackItemContext(row)));
    }

    /// <summary>What was bought elsewhere, or just now, is seen at once.</summary>
    protected override void OnFrame()
    {
        var bought = playerData.GetInstance().singnData.WelfareInfo?.GiftPackStatus;
        // Flag i belongs to pack i. Until WelfareInfo has arrived, bought is null and no pack can
        // be bought.
        for (var i = 0; i < m_Context.GiftPacks.Count; i++)
            m_Context.GiftPacks[i].CanBuy = bought is not null && !bought[i];
    }

    private sealed class UIDayGiftPackContext : DataContext
    {
        public DataList<UIDayGiftPackItemContext> GiftPacks { get; } = [];
    }
}

/// <summary>A pack of the day.</summary>
public sealed class UIDayGiftPackItemContext(ReChargeNode row) : DataContext
{
    public DataProperty<string> NameProperty { get; } = new(row.title);

    public DataProperty<string> GiftPriceProperty { get; } = new($"{row.price}");

    public DataProperty<string> GiftIconNameProperty { get; } = new(row.icon_name);

    public DataProperty<int> GiftDiamondProperty { get; } = new(row.diamond);

    public DataProperty<int> GiftBonusProperty { get; } = new(row.bonus);

    public DataProperty<bool> CanBuyProperty { get; } = new();

    public bool CanBuy { get => CanBuyProperty.Value; set => CanBuyProperty.Value = value; }

    public void OnGiftPackBuyClicked()
    {
        // Presses are ignored before the flags are known and once the pack is bought.
        if (CanBuy)
            Global.Pay(row.id, row.price, row.diamond, row.title);
    }

    public void OnGiftIconClicked()
    {
    }
}
