/*
 * Presents the growth fund: what it pays at purchase, what it pays at each level, and which
 * payments can be taken. GrowFundStatus decides the state: null means not bought, otherwise it
 * holds the levels already taken. OnCreated builds the rows and sums, and Refresh derives the
 * flags and the taken amount whenever the set is replaced or a claim ends. A tap on a row runs
 * through OnTakeGrowFundClicked to Take, which asks the server and records the level.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>A fund that is bought once and pays diamonds as the player's level rises.</summary>
public sealed class UIGrowFundViewModel : Component
{
    private const int FundProduct = 4;

    public RootContext View;

    private readonly UIGrowFundContext m_Context = new();
    /// <summary>
    /// The set that was last drawn. OnFrame compares references, so a level added to the same set
    /// goes unnoticed there and Take has to call Refresh itself.
    /// </summary>
    private HashSet<int>? shown;

    private static HashSet<int>? Paid => playerData.GetInstance().singnData.WelfareInfo?.GrowFundStatus;

    protected override void OnCreated()
    {
        View.SetContext(m_Context);
        var rows = Tables.Rows<GrowthFundNode>().ToArray();
        m_Context.GrowFunds.Refill(rows.Where(static row => row.level > 0).Select(row => new UIGrowFundItemContext(row, Take)));
        // Rows with level 0 are paid at purchase; they get no entry in the list above, which keeps
        // levels over 0.
        m_Context.DiamondCountWhenBuyProperty.Value = rows.Where(static row => row.level == 0)
            .Sum(static row => row.reward_item_count);
        // A negative bonus counts as 0. With 100 at purchase, 50 with bonus -1 and 80 with bonus
        // 20, the total is 100 + 50 + 100 = 250.
        m_Context.TotalDiamondProperty.Value =
            rows.Sum(static row => row.reward_item_count + Math.Max(0, row.added_reward_item_count));
        // Comes last because it reads both the filled rows and the purchase amount.
        Refresh();
    }

    /// <summary>The fund may just have been bought.</summary>
    protected override void OnFrame()
    {
        if (Paid != shown)
            Refresh();
    }

    private void Refresh()
    {
        shown = Paid;
        var level = playerData.GetInstance().selfData.level;
        m_Context.HasBuyGrowFundProperty.Value = shown is null;
        // Without a set the comparison is null == false, which is false, so no row can be taken
        // before the purchase. With one, the level must be reached and not yet be in the set.
        foreach (var row in m_Context.GrowFunds)
            row.CanTakeGrowFund = shown?.Contains(row.RequiredLevel) == false && level >= row.RequiredLevel;
        // Purchase amount plus the rows already taken: 100 at purchase and taken rows of 50 and
        // 100 give 250.
        m_Context.TakenDiamondProperty.Value = shown is null ? 0
            : m_Context.DiamondCountWhenBuyProperty.Value
            + m_Context.GrowFunds.Where(row => shown.Contains(row.RequiredLevel)).Sum(static row => row.Diamonds);
    }

    private void Take(UIGrowFundItemContext row)
    {
        // Cleared before asking, since OnTakeGrowFundClicked checks this flag and so ignores a
        // second tap while the answer is awaited.
        row.CanTakeGrowFund = false;
        RewardClaim.Ask(MessageID.welfare_take_grow_fund_req, new JsonMap { ["level"] = row.RequiredLevel }, _ =>
        {
            // Written even if the page is gone, so that a page opened later counts the level as
            // taken.
            Paid?.Add(row.RequiredLevel);
            if (GoodsDataOperation.Instance.SetItemDataByIdAndCount(GoodsDataOperation.Instance.GetMoneyId(MoneyType.Diamond),
                row.Diamonds, "") is { } diamonds)
                RewardClaim.Show([diamonds]);
            if (this != null)
                Refresh();
        }, () =>
        {
            // The level was not added to the set, so Refresh makes the row available again.
            if (this != null)
                Refresh();
        });
    }

    private sealed class UIGrowFundContext : DataContext
    {
        public DataList<UIGrowFundItemContext> GrowFunds { get; } = [];

        public DataProperty<int> DiamondCountWhenBuyProperty { get; } = new();

        public DataProperty<int> TakenDiamondProperty { get; } = new();

        public DataProperty<int> TotalDiamondProperty { get; } = new();

        /// <summary>It can still be bought.</summary>
        public DataProperty<bool> HasBuyGrowFundProperty { get; } = new(true);

        public void OnBuyGrowFundClicked()
        {
            // Starts payment for the first recharge row of the fund's type, and does nothing if
            // there is none. The page itself changes later, when OnFrame sees that a set has
            // appeared.
            if (QvDataNodeTable<ReChargeNode>.GetSingleton().DataNodeList?.Values.FirstOrDefault(static row =>
                row.type == FundProduct) is { } product)
                Global.Pay(product.id, product.price, product.diamond, product.title);
        }
    }
}

/// <summary>What the fund pays at a level.</summary>
public sealed class UIGrowFundItemContext(GrowthFundNode row, Action<UIGrowFundItemContext> take) : DataContext
{
    public DataProperty<int> RequiredLevelProperty { get; } = new(row.level);

    public DataProperty<int> DiamondCountProperty { get; } = new(row.reward_item_count);

    public DataProperty<int> AdditionalDiamondCountProperty { get; } = new(Math.Max(0, row.added_reward_item_count));

    public DataProperty<bool> CanTakeGrowFundProperty { get; } = new();

    public int RequiredLevel => RequiredLevelProperty.Value;

    public int Diamonds => DiamondCountProperty.Value + AdditionalDiamondCountProperty.Value;

    public bool CanTakeGrowFund { get => CanTakeGrowFundProperty.Value; set => CanTakeGrowFundProperty.Value = value; }

    public void OnTakeGrowFundClicked()
    {
        if (CanTakeGrowFund)
            take(this);
    }
}
