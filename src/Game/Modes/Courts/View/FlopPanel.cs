/*
 * Lets the player turn reward cards for diamonds, with the server confirming each turn. Show reads
 * the offers and lays out the cards; a tap or the button for all passes CanTurn and, if it costs
 * something, a question, and then Ask sends the numbers of the turns. Flopped takes the answer and
 * turns the cards through DoFlop. The card tapped doesn't decide what it shows: items are dealt in
 * the order of turns, counted by currentFlopCount. flopAnimPlaying bars a new turn from the
 * request until a card reports through FlopAnimEvent and OnFlopped that it is over.
 */
using System.Globalization;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>What lies under a card.</summary>
/// <param name="index">The card's place in the order in which cards are turned, from 1.</param>
/// <param name="num">How many there are.</param>
/// <param name="cost">The diamonds that turning it costs.</param>
public sealed record FlopItem(int index, int num, int cost, int itemId);

/// <summary>
/// Five cards after a victory. Each turn costs more than the one before; who goes without one still gets the first.
/// </summary>
public sealed class FlopPanel : Component
{
    private const int MAX_FLOP = 5;
    private const string Card = "Prefab/UIPanel/FlopCardItem";

    public GUISingleButton BtnFlopAll = null!, BtnFightAgain = null!, BtnOK = null!;
    public Label AllPrice = null!, LaCoin = null!, LaMyDiamond = null!;
    public Grid GdCards = null!;
    public SceneObject? TitleEffect;

    private FlopCardItem[] flopCardItems = [];
    private List<FlopItem> flopItems = [];

    /// <summary>The server is asked, or a card is turning.</summary>
    private bool flopAnimPlaying;

    /// <summary>The player has gone.</summary>
    private bool flopNoShow;
    /// <summary>
    /// Taken from the bag in Show and lowered in DoFlop with each card, so that prices are checked
    /// against what is left here.
    /// </summary>
    private long playerDiamond;

    /// <summary>The place of the next turn in their order.</summary>
    private int currentFlopCount = 1;
    /// <summary>
    /// The card tapped last and agreed to; it waits here for the server's answer.
    /// </summary>
    private FlopCardItem? cardToFlop;

    /// <summary>
    /// Turns count from 1 and the list from 0. Past the last item the cost is 0, but CanTurn
    /// refuses by then.
    /// </summary>
    private int NextCost => flopItems.ElementAtOrDefault(currentFlopCount - 1)?.cost ?? 0;

    public void Show(JsonMap items, string coinNum)
    {
        // Each key is the number of a turn and has to be a whole number, or parsing throws.
        // Entries that aren't maps are dropped, and missing fields count as 0. Sorting matters
        // because items are later taken by their position: "2" with "cs" 20 becomes the second
        // turn, for 20 diamonds.
        flopItems = [.. items.Where(static card => card.Value is JsonMap).Select(static card => new FlopItem(
            int.Parse(card.Key, CultureInfo.InvariantCulture), AscertainUtil.TryGetInt((JsonMap)card.Value!, "at", 0),
            AscertainUtil.TryGetInt((JsonMap)card.Value!, "cs", 0), AscertainUtil.TryGetInt((JsonMap)card.Value!, "id", 0)))
                .OrderBy(static item => item.index)];
        (LaCoin.Text, playerDiamond) = (coinNum, playerData.GetInstance().baginfo.diamond);
        BtnFlopAll.onClick = FlopAll;
        BtnOK.onClick = () => backScene();
        BtnFightAgain.onClick = FightAgain;
        if (TitleEffect != null)
            TitleEffect.Active = true;
        if (ResourceManager.Instance.LoadPrefab(Card) is { } pattern)
            flopCardItems = [.. Enumerable.Range(0, MAX_FLOP)
                .Select(_ => pattern.Copy(GdCards.Object).GetComponent<FlopCardItem>()!)];
        GdCards.LayOut();
        foreach (var card in flopCardItems)
            (card.Object.Active, card.OnFlop, card.OnFlopped) = (true, Flop, _ => flopAnimPlaying = false);
        ShowPrices();
    }

    /// <summary>The server has turned these; none when it refused.</summary>
    public void Flopped(int[] dn)
    {
        // An answer that comes after the player has left must not turn cards any more.
        if (flopNoShow)
            return;
        if (dn.Length == 0)
        {
            // After a refusal no card turns, so none would lift the bar; it is lifted here and the
            // player can try again.
            flopAnimPlaying = false;
            return;
        }

        // With one card left, asking for all sends just [5], which looks like a single turn, while
        // cardToFlop may still be the card turned before. On the fifth turn, therefore, whichever
        // card still lies there is turned.
        if (dn.Length > 1 || currentFlopCount == MAX_FLOP)
        {
            foreach (var card in flopCardItems.Where(static card => !card.IsTurning))
                DoFlop(card);
        }
        else if (cardToFlop != null)
        {
            DoFlop(cardToFlop);
        }

        ShowPrices();
    }

    /// <summary>Diamonds for all that still lie there.</summary>
    private int GetAllCost() => flopItems.Skip(currentFlopCount - 1).Sum(static item => item.cost);

    private void ShowPrices()
    {
        LaMyDiamond.Text = FerrowUtil.Amount(playerDiamond);
        AllPrice.Text = GetAllCost().ToString(CultureInfo.InvariantCulture);
        // The next turn costs the same whichever card is tapped, so all that still lie there show
        // one price.
        foreach (var card in flopCardItems.Where(static card => !card.IsTurning))
            card.RefreshPrice(NextCost);
        if (currentFlopCount > MAX_FLOP)
            BtnFlopAll.SetState(ButtonState.Gray);
    }

    private void Flop(FlopCardItem card)
    {
        if (!CanTurn(NextCost))
            return;
        // The card is remembered only after the yes, so a question that is declined leaves nothing
        // behind.
        AskBeforeSpending(NextCost, () =>
        {
            cardToFlop = card;
            Ask([currentFlopCount]);
        });
    }

    private void FlopAll()
    {
        // On the third turn this asks for 3, 4 and 5 and costs the sum of those three items.
        if (CanTurn(GetAllCost()))
            AskBeforeSpending(GetAllCost(), () => Ask([.. Enumerable.Range(currentFlopCount, MAX_FLOP + 1 - currentFlopCount)]));
    }

    /// <summary>Cards lie where one taps to go on: no diamond goes without a yes.</summary>
    private static void AskBeforeSpending(int cost, Action spend)
    {
        if (cost == 0)
            spend();
        else
            FerrowUtil.SecondaryConfirmation(HintBox.Instance,
                string.Format(CultureInfo.InvariantCulture, TI18N.GetLang("TurnForDiamonds"), cost), spend, null, "取消", "确认");
    }

    private bool CanTurn(int cost)
    {
        // The order matters: with all cards turned nothing is said, and a lack of diamonds is told
        // even while a card is turning. Having exactly the price is enough.
        if (currentFlopCount > MAX_FLOP)
            return false;
        if (playerDiamond >= cost)
            return !flopAnimPlaying;
        FerrowUtil.ShowNeedDiamond(HintBox.Instance, "您的[ffbc17]钻石不足[-]，是否需要前往充值？");
        return false;
    }

    private void Ask(int[] cards)
    {
        // Barred before sending, so a second tap can't ask for the same turn again.
        flopAnimPlaying = true;
        ClientSendDataMgr.GetSingle().GetMobaSend().SendFlopResult(cards);
    }

    private void DoFlop(FlopCardItem card)
    {
        // The item belongs to the turn, not to the card. The count goes up last, since the item is
        // looked up by the old one; when a row of cards is turned, each thus gets the next item.
        if (flopItems.ElementAtOrDefault(currentFlopCount - 1) is not { } item)
            return;
        card.DoFlop(item);
        playerDiamond -= item.cost;
        currentFlopCount++;
    }

    /// <summary>Back to the lobby.</summary>
    private void backScene(params object[] wanted)
    {
        if (flopNoShow)
            return;
        flopNoShow = true;
        // Who leaves without a turn still claims the first card. If a request is already on its
        // way, it isn't sent a second time.
        if (currentFlopCount == 1 && !flopAnimPlaying)
            ClientSendDataMgr.GetSingle().GetMobaSend().SendFlopResult([1]);
        GameLibrary.isMoba = false;
        // The lobby's id comes first, then the match wanted, if any. The OK button adds none, so
        // the lobby just opens.
        Global.backPanelParameter = [UIPanelID.UIArenaModePanel, .. wanted];
        SceneBaseManager.GoHome();
        CallLaterInRealTime(() => flopNoShow = false, 5); // should the city not answer
    }

    private void FightAgain() => backScene(UIArenaMode.SourceOfMatch());
}

/// <summary>A card: its back shows what turning it costs, its front what it was.</summary>
public sealed class FlopCardItem : Component
{
    private const int FreeText = 110021;
    /// <summary>
    /// Counted from the start of the turn: the glow at 0.1 s, the turn at 0.6 s, and the front at
    /// 0.6 + 0.2 = 0.8 s. HalfTurn has to fit the animation, or the faces change while the card is
    /// seen from the front.
    /// </summary>
    private const float PressAfter = 0.1f, TurnAfter = 0.6f, HalfTurn = 0.2f;

    public Sprite Icon = null!, Frame = null!, SpLight = null!, SpTypeIcon = null!, PriceIcon = null!;
    public new Label Name = null!;
    public Label Num = null!, Price = null!;
    public GrowTween Anim1 = null!;
    public SceneObject Anim2 = null!, PressEffect = null!, UnFlopCard = null!;

    [NotContent] public Action<FlopCardItem>? OnFlop, OnFlopped;

    /// <summary>
    /// True once the animation is over, whereas IsTurning is true from its start and is not taken
    /// back.
    /// </summary>
    public bool flopped { get; private set; }

    /// <summary>It has been turned, or is being turned.</summary>
    public bool IsTurning { get; private set; }

    public void RefreshPrice(int cost)
    {
        PriceIcon.Object.Active = cost > 0;
        Price.Text = cost > 0 ? cost.ToString(CultureInfo.InvariantCulture) : TI18N.GetLang(FreeText);
        // Laid out again because the icon comes and goes and the text changes its width.
        Price.Object.Parent!.GetComponent<Table>()!.LayOut();
    }

    public void DoFlop(FlopItem item)
    {
        // Set before any delay: FlopPanel picks the cards still to turn and to price by it within
        // the same call, and further taps are ignored.
        IsTurning = true;
        PriceIcon.Object.Active = Price.Object.Active = false;
        AudioController.Instance.PlayUISound("card-turn", false, true);
        CallLater(() => PressEffect.Active = true, PressAfter);
        CallLater(() =>
        {
            Anim1.Replay();
        }, TurnAfter);
        CallLater(() => ShowFront(item), TurnAfter + HalfTurn);
    }

    public void FlopOver()
    {
        // An animation that ends without a turn must not report one, or it would lift the panel's
        // bar too early.
        if (!IsTurning)
            return;
        flopped = Anim2.Active = true;
        OnFlopped?.Invoke(this);
    }

    public void UnFlopCardClicked(SceneObject go)
    {
        // A tap merely asks; the card turns when the panel calls DoFlop.
        if (!IsTurning)
            OnFlop?.Invoke(this);
    }

    protected override void OnCreated() => Notices.Of(UnFlopCard).Click = UnFlopCardClicked;

    /// <summary>Seen from the side it changes its back for its front.</summary>
    private void ShowFront(FlopItem item)
    {
        UnFlopCard.Active = false;
        Frame.Object.Parent!.Active = SpLight.Object.Active = true;
        // An item missing from the table leaves the front showing, without its name, number and
        // icon being filled in.
        if (!GameLibrary.Instance().ItemStateList.ContainsKey(item.itemId))
            return;
        var stack = new ItemData(item.itemId);
        (Num.Text, Name.Text) = (item.num.ToString(CultureInfo.InvariantCulture), stack.Node.name ?? "");
        ItemLook.DrawIcon(Icon, stack);
        Frame.SpriteName = ItemData.GetFrameByGradeType(stack.Node.grade);
        SpTypeIcon.Alpha = 1;
        ItemData.ShowCorner(SpTypeIcon, DataHelp.CheckCorner(stack.Node.types));
    }
}

/// <summary>Tells a card that it has turned.</summary>
public sealed class FlopAnimEvent : Component
{
    private FlopCardItem? flopCardItem;

    public void OnAnimOver() => flopCardItem.Alive()?.FlopOver();

    /// <summary>
    /// Looks just one level up, so this has to sit on a direct child of the card; elsewhere
    /// OnAnimOver does nothing.
    /// </summary>
    protected override void OnCreated() => flopCardItem = Object.Parent?.GetComponent<FlopCardItem>();
}
