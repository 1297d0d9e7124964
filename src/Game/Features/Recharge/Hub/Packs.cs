/*
 * Draws three pages of offers: diamond packs, level parcels, and the reset that lets the packs'
 * presents come again. They follow one path: Refresh asks the server, the callback pairs the
 * reply's states with table rows, and an item view gets its row, its state and the page. A click
 * then claims through the page's Take, buys through FerrowUtil.Buy, or explains why it can't.
 * GetState is shared by these pages, and its numbers are those the server sends, so they must not
 * be changed.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>How it stands with a reward.</summary>
public enum GetState { NotGet = -1, Get, AlreadyGet }

/// <summary>Packs of diamonds, each with a present when it is bought for the first time.</summary>
public sealed class SingleChargeObjCtrl : TopUpPage
{
    private const int Twice = 6;

    public Grid grid;
    public SceneObject itemPrefab;

    public override void Refresh() => Ask(MessageID.common_super_recharge_list_req, reply =>
    {
        // Keyed by id so that the order of the reply doesn't matter. Ids have to be unique, since
        // ToDictionary throws on a second entry with the same key.
        var states = Maps(reply, "state").ToDictionary(static state => AscertainUtil.TryGetInt(state, "id", 0));
        var products = Products(Twice).ToArray();
        foreach (var (row, product) in Rows<SingleChargeItemView>(grid, itemPrefab, products.Length).Zip(products))
        {
            // A pack the server doesn't mention gets an empty map, and so the defaults: no
            // purchases left and NotGet.
            var state = states.GetValueOrDefault(product.id) ?? [];
            row.Show(product, AscertainUtil.TryGetInt(state, "remainTimes", 0),
                (GetState)AscertainUtil.TryGetInt(state, "rewardState", -1), this);
        }
    });
}

/// <summary>A pack of diamonds and its present.</summary>
public sealed class SingleChargeItemView : Component
{
    public SceneObject recommend;
    public Label presenterLabel, giveLabel, limitLabel;
    public Sprite giveSprite;
    public Grid grid;
    public GUISingleButton btn;

    internal void Show(ReChargeNode product, int left, GetState state, TopUpPage page)
    {
        recommend.Active = product.recommend == 1;
        presenterLabel.Text = "[ffe067]" + TI18N.GetLang(102159);
        giveLabel.Text = $"[5B3E05]{FerrowUtil.Amount(product.diamond)}{TI18N.GetLang(101635)}";
        // A limit of 0 selects the text without a count. Otherwise the remaining purchases stand
        // before the limit: 2 left of 5 reads 2/5.
        limitLabel.Text = product.cumulative_buy == 0 ? TI18N.GetLang(101553)
            : $"{TI18N.GetLang(101554)}[ffffff]{left}/{product.cumulative_buy}";
        giveSprite.SpriteName = product.icon_name;
        TopUpPage.Icons(grid, product.prop, SovereignWelfareTipPosType.Single);
        btn.text = state switch
        {
            GetState.Get => TI18N.GetLang(101632),
            GetState.AlreadyGet => TI18N.GetLang(101633),
            _ => product.displayPrice + TI18N.GetLang(101631),
        };
        // Only a claimed pack is disabled. An unreleased one stays clickable, so that the click
        // can show its tip.
        btn.state = state == GetState.AlreadyGet ? ButtonState.Disabled : ButtonState.Normal;
        btn.onClick = () =>
        {
            // Release is checked before the state, so an unreleased pack can be neither bought nor
            // claimed from here.
            if (product.released != 1)
                Control.Tip(101630);
            else if (state == GetState.Get)
                page.Take(MessageID.common_super_recharge_get_reward_req, new JsonMap { ["wannaId"] = (long)product.id });
            else
                FerrowUtil.Buy(product.id, product.price, product.diamond, TI18N.GetLang(101629) + product.title + "?",
                    product.isCheck);
        };
    }
}

/// <summary>A parcel for every few levels.</summary>
public sealed class LevelChargeObjCtrl : TopUpPage
{
    private const int Parcel = 7;

    public Grid grid;
    public SceneObject itemPrefab;

    public override void Refresh() => Ask(MessageID.common_level_recharge_list_req, reply =>
    {
        // What can be claimed comes first, what was claimed last.
        var states = reply.GetValueOrDefault("state") as JsonMap ?? [];
        // The states come as one map from product id to number, so product 12 is looked up under
        // "12". A missing key gives NotGet, and so do all products if "state" is absent or no map.
        // The stable sort keeps the order of Products within a state.
        var products = Products(Parcel).Select(product =>
            (Product: product, State: (GetState)AscertainUtil.TryGetInt(states, $"{product.id}", -1)))
            .OrderBy(static entry => entry.State switch { GetState.Get => 0, GetState.NotGet => 1, _ => 2 }).ToArray();
        foreach (var (row, (product, state)) in Rows<LevelChargeItemView>(grid, itemPrefab, products.Length).Zip(products))
            row.Show(product, state, this);
    });
}

/// <summary>The parcel of a level.</summary>
public sealed class LevelChargeItemView : Component
{
    public Label titleLabel, giveLabel;
    public Grid grid;
    public GUISingleButton btn;

    internal void Show(ReChargeNode product, GetState state, TopUpPage page)
    {
        titleLabel.Text = product.title;
        giveLabel.Text = TI18N.GetLang(101607) + FerrowUtil.Amount(product.diamond) + TI18N.GetLang(101608);
        TopUpPage.Icons(grid, product.prop, SovereignWelfareTipPosType.Level);
        btn.text = state switch
        {
            GetState.Get => TI18N.GetLang(101613),
            GetState.AlreadyGet => TI18N.GetLang(101614),
            _ => product.displayPrice + TI18N.GetLang(101609),
        };
        btn.state = state == GetState.AlreadyGet ? ButtonState.Disabled : ButtonState.Normal;
        // The claim is tested before the level, so a waiting parcel is never held back by buy_lv.
        // Only a purchase is: with buy_lv 20, level 19 gets the tip and level 20 may buy.
        btn.onClick = () =>
        {
            if (state == GetState.Get)
                page.Take(MessageID.common_level_recharge_get_reward_req, new JsonMap { ["wannaId"] = (long)product.id });
            else if (playerData.GetInstance().selfData.level < product.buy_lv)
                Control.Tip(101606);
            else
                FerrowUtil.Buy(product.id, product.price, product.diamond, TI18N.GetLang(101605) + product.des, product.isCheck);
        };
    }
}

/// <summary>Lets the presents of the packs come once more, in the first days of a month.</summary>
public sealed class FirstChargeResetCtrl : TopUpPage
{
    public Label m_Time;
    public SceneObject m_Reset, m_Reseted, m_NotOpen, m_Item;
    public Grid m_Grid;

    /// <summary>
    /// Filled by the latest reply and read again at the click. It starts empty, so before the first
    /// reply HasUsedUp is false and a click only shows the tip.
    /// </summary>
    private GetState[] states = [];

    /// <summary>Some presents were taken, and none waits: only then is there something to reset.</summary>
    private bool HasUsedUp => states.Contains(GetState.AlreadyGet) && !states.Contains(GetState.Get);

    public override void Refresh() => Ask(MessageID.single_supper_info_req, reply =>
    {
        // Both values fall back to 0, so a reply without them shows the event as closed.
        var (isOpen, left) = (AscertainUtil.TryGetInt(reply, "isOpen", 0) == 1, AscertainUtil.TryGetInt(reply, "reset", 0));
        m_Time.Text = TI18N.GetLang(110123) + (isOpen ? $"{Day("startTime")} - {Day("endTime")}" : TI18N.GetLang(100532));
        (m_Reset.Active, m_Reseted.Active, m_NotOpen.Active) = (isOpen && left > 0, isOpen && left <= 0, !isOpen);
        // States whose product has no table row are dropped here, before states is taken from the
        // result. They therefore get no row and don't count for HasUsedUp either.
        var packs = Maps(reply,
            "state").Select(static state => (Product: Tables.Row<ReChargeNode>(AscertainUtil.TryGetInt(state, "id", 0)),
            State: (GetState)AscertainUtil.TryGetInt(state, "rewardState", -1))).Where(static pack => pack.Product is not null)
                .ToArray();
        states = Array.ConvertAll(packs, static pack => pack.State);
        // CanClickDisabled rather than Disabled, because ClickResetState has a tip for a click
        // that comes too early.
        m_Reset.GetComponent<GUISingleButton>()!.SetState(HasUsedUp ? ButtonState.Normal : ButtonState.CanClickDisabled);
        foreach (var (row, (product, state)) in Rows<FirstChargeResetItem>(m_Grid, m_Item, packs.Length).Zip(packs))
            row.Show(product!, state, this);

        // Changes only the separators: 05-01 is shown as 05.01, and a missing day as an empty
        // text.
        string Day(string key) => AscertainUtil.TryGetString(reply, key, "").Replace('-', '.');
    });

    /// <summary>
    /// One handler is enough, as it reads states when clicked and not when it is set.
    /// </summary>
    protected override void OnCreated() => m_Reset.GetComponent<GUISingleButton>()!.onClick = ClickResetState;

    private void ClickResetState()
    {
        // With one present taken and one waiting, the click gives a tip. With one taken and one
        // not yet earned, it asks first, because the reset would come before that present was
        // used. With all taken, it sends at once.
        if (!HasUsedUp)
            Control.Tip(110253);
        else if (states.Contains(GetState.NotGet))
            HintBox.Instance.InitUI(TI18N.GetLang(110133), SendResetRequest, null, TI18N.GetLang(110132), TI18N.GetLang(110131));
        else
            SendResetRequest();
    }

    private void SendResetRequest() => Take(MessageID.single_supper_reset_req, []);
}

/// <summary>A pack whose present can come again.</summary>
public sealed class FirstChargeResetItem : Component
{
    private const int Contents = 110126;

    public Label m_Title, m_LabelGetted;
    public GUISingleButton m_BtnGet;
    public Sprite m_Icon;

    internal void Show(ReChargeNode product, GetState state, TopUpPage page)
    {
        (m_Title.Text, m_Icon.SpriteName, m_LabelGetted.Text) = (product.title, product.icon_name, TI18N.GetLang(101633));
        (m_LabelGetted.Object.Active, m_BtnGet.Object.Active) = (state == GetState.AlreadyGet, state != GetState.AlreadyGet);
        // The picture opens the list of contents in any state, also when the button is hidden.
        Notices.Of(m_Icon.Object).Click = _ => UIMoreShowPanel.Open(RewardClaim.Things(product.prop), TI18N.GetLang(Contents));
        m_BtnGet.text = TI18N.GetLang(state == GetState.Get ? 101632 : 110127);
        // This view sells nothing itself: for NotGet it leads to the packs page, and does nothing
        // if the hub panel isn't found. AlreadyGet needs no case, since the button is hidden then.
        m_BtnGet.onClick = () =>
        {
            if (state == GetState.Get)
                page.Take(MessageID.common_super_recharge_get_reward_req, new JsonMap { ["wannaId"] = (long)product.id });
            else if (Control.GetUI<UISovereignWelfarePanel>(UIPanelID.SovereignWelfarePanel) is { } hub)
                hub.ShowPacks();
        };
    }
}
