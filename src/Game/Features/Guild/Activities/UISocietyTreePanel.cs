/*
 * Shows the guild's tree and lets the player swap, open and pick its fruits. The data is in the
 * shared SocietyTree: the panel asks for it when loading, and RefreshFrult then matches the fruit
 * items to the list by their index. A tick every second keeps the countdown and turns the fruits
 * ripe. A touch on a growing fruit goes back to the panel's Open, so that only one bubble is open
 * at a time, while one on a ripe fruit picks. After picking, the old items leave on their own, and
 * the next fruits are asked for.
 */
using System.Globalization;
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>The guild's tree: fruits ripen, can be swapped until then, and are picked all at once.</summary>
public sealed class UISocietyTreePanel : GUIBase
{
    private const int RipeIn = 102454, AllRipe = 102462, SwapsLeft = 102455, Swap = 102456, Done = 102461;
    private const int Rules = 15;
    private const float AroundGivers = 16;

    public GUISingleButton backBtn, helpBtn, refreshBtn, getBtn, giveBtn;

    /// <summary>
    /// The items on the tree by the index of their fruit. An item stays while its fruit's index is
    /// in the list, even if the fruit is swapped for another.
    /// </summary>
    private readonly Dictionary<int, UISocietyTreeFrultItem> FrultList = [];
    private SceneObject place;
    /// <summary>
    /// Tells that the ripe fruits were already redrawn, so the tick doesn't do it every second;
    /// RefreshFrult clears it for new data.
    /// </summary>
    private bool once;

    private static SocietyTree Tree => SocietyTree.Single();

    protected override uint[] HearsOf =>
        [MessageID.union_query_tree_list_ret, MessageID.union_tree_refresh_ret, MessageID.union_tree_get_ret];

    public override UIPanelID GetUIKey() => UIPanelID.UISocietyTreePanel;

    public override void ReceiveData(uint messageID)
    {
        // Picking is handled apart, since it needs the old list for the reward before new fruits
        // come. The other two answers both redraw the tree, and a swap adds its sound.
        if (messageID == MessageID.union_tree_get_ret)
        {
            ShowPicked();
            return;
        }

        RefreshFrult();
        if (messageID == MessageID.union_tree_refresh_ret)
            AudioController.Instance.PlayUISound("card-turn", false, true);
    }

    /// <summary>Opens what is in a fruit; the open one closes, also by itself.</summary>
    internal void Open(UISocietyTreeFrultItem? chosen)
    {
        // Every item is told, so opening one closes the rest, and null closes them all. The swap
        // button is updated last because it depends on whether a bubble is open.
        foreach (var fruit in FrultList.Values)
            fruit.SetOpen(fruit == chosen);
        if (chosen != null)
            GUIManager.Instance.Set2Top(Object);
        ShowSwaps();
    }

    protected override void OnLoadData() => Ask();

    protected override void Init()
    {
        base.Init();
        IsFullScreenUI = true;
        Control.CreatPrefab(UIPanelID.UIMoney, Object,
            [MoneyType.SocietyCoin, MoneyType.Gold, MoneyType.Coupons, MoneyType.Diamond]);
        place = Object.Find("Fruits")!;
        // Clears the branches of what the prefab hangs there; the fruits are copied later from the
        // separate Item.
        foreach (var sample in place.Children.ToArray())
            sample.Destroy();
        backBtn.onClick = () => Control.HideGUI(GetUIKey());
        helpBtn.onClick = static () => Control.ShowGUI(UIPanelID.UIPlayerHelp, [Rules]);
        getBtn.onClick = Pick;
        giveBtn.onClick = Give;
        // One button with two uses: with a bubble open it closes it, otherwise it opens the first
        // fruit that can be swapped, or failing that the first one. With no fruits the choice is
        // null and nothing opens.
        refreshBtn.onClick = () => Open(FrultList.Values.Any(static fruit => fruit.IsOpen) ? null
            : FrultList.Values.FirstOrDefault(static fruit => fruit.CanSwap) ?? FrultList.Values.FirstOrDefault());
        CallEvery(RefreshTiem, 0, 1);
    }

    protected override void ShowHandler()
    {
        base.ShowHandler();
        RefreshFrult();
    }

    /// <summary>Picks everything, once it is ripe.</summary>
    internal static void Pick()
    {
        // An empty list doesn't match the pattern, so nothing is sent when there is nothing to
        // pick. A touch on a ripe fruit comes here as well as the button.
        if (Tree.FrultClassList is [{ state: FrultState.Mature }, ..])
            MessageController.Instance.Send(MessageID.union_tree_get_req, C2SMessageType.ActiveWait);
    }

    /// <summary>What one gives makes everybody's fruit finer: from there one comes back to it.</summary>
    private void Give()
    {
        Control.HideGUI(GetUIKey());
        UIHaveJoinSocietyPanel.GiveFor(UIPanelID.UISocietyTreePanel);
    }

    private static void Ask() => MessageController.Instance.Send(MessageID.union_query_tree_list_req, C2SMessageType.ActiveWait);

    private static Vector3 PlaceOf(int index)
    {
        // The places are all in row 1. An index outside the list, or a missing row, is logged and
        // gets a fixed position instead of stopping the redraw.
        if (Tables.Row<GuildTreeNode>(1)?.location is { } places && index >= 0 && index < places.Count)
            return places[index];
        GameDebug.LogError($"The guild's tree has no place {index}", DebugLevel.Message);
        return Vector3.One;
    }

    /// <summary>
    /// Brings the tree in line with the list: items whose index is gone are removed, missing ones
    /// are made, and then each fruit is shown by its item. If the list goes from 0, 1, 2 to 1, 2,
    /// 3, item 0 goes, 3 is made, and 1 and 2 stay and only redraw.
    /// </summary>
    private void RefreshFrult()
    {
        var fruits = Tree.FrultClassList;
        // Made into an array first, because the loop removes entries from the dictionary whose
        // keys are compared.
        foreach (var gone in FrultList.Keys.Except(fruits.Select(static fruit => fruit.index)).ToArray())
        {
            FrultList[gone].Object.Destroy();
            FrultList.Remove(gone);
        }

        foreach (var fruit in fruits)
        {
            if (!FrultList.TryGetValue(fruit.index, out var item))
            {
                var made = Object.Find("Item")!.Copy(place);
                (made.Name, made.LocalPosition, made.Active) = ($"{fruit.index}", PlaceOf(fruit.index), true);
                FrultList[fruit.index] = item = made.GetComponent<UISocietyTreeFrultItem>()!;
                // A new item has to know its panel and its bubble before Show, as both are needed
                // once it is touched or opened.
                item.InitItem(this, Object.Find("awarditem")!);
            }

            item.Show(fruit);
        }

        // What was given is capped at what is wanted: 120 of 100 reads as 100 of 100. With nothing
        // wanted the text is empty, and the bar gets 0 of 1, so its maximum isn't 0.
        Object.Find<Label>("Everybodys/Given").Text = Tree.Wanted == 0 ? ""
            : string.Format(CultureInfo.InvariantCulture, TI18N.GetLang("TreeGiven"), Math.Min(Tree.Given, Tree.Wanted),
                Tree.Wanted);
        Object.Find<GUISingleProgressBar>("Everybodys/Bar").InValue(Math.Min(Tree.Given, Tree.Wanted), Math.Max(1, Tree.Wanted));
        var givers = Object.Find<Label>("Givers");
        // Names are escaped because the label reads square brackets as colour marks, as the line
        // itself uses them for the amount.
        givers.Text = Tree.Givers.Count == 0 ? "" : string.Join('\n',
            [TI18N.GetLang("TreeGivers"), .. Tree.Givers.Select(static giver =>
                $"{Label.Escape(giver.Name)}  [7BE07A]+{FerrowUtil.Amount(giver.Count)}[-]")]);
        var plate = Object.Find("GiversPlate")!;
        plate.Active = Tree.Givers.Count > 0;
        // Measured after the text was set above, so the plate fits the givers just printed.
        plate.GetComponent<Sprite>()!.Height = givers.PrintedSize.Y + AroundGivers;
        // Cleared before the call below, so that if all is ripe already, that call redraws the new
        // fruits and sets it again.
        once = false;
        RefreshTiem();
        ShowSwaps();
    }

    /// <summary>
    /// Runs every second and after each redraw. Updates the countdown and the pick button, and when
    /// all has become ripe, redraws the fruits a single time.
    /// </summary>
    private void RefreshTiem()
    {
        // The time is also 0 for an empty tree, so emptiness is tested on its own; otherwise a
        // bare tree would be called ripe and could be picked.
        var (time, isEmpty) = (Tree.time, Tree.FrultClassList.Count == 0);
        Object.Find<Label>("Ripening").Text = isEmpty ? "" : time == 0 ? TI18N.GetLang(AllRipe)
            : SocietyTexts.With(RipeIn, $" [52e24b]{TimeManager.Instance.GetTimeClockText(time)}[-] ");
        getBtn.SetState(time == 0 && !isEmpty ? ButtonState.Normal : ButtonState.Disabled);
        if (time > 0 || isEmpty || once)
            return;
        once = true;
        foreach (var fruit in FrultList.Values)
            fruit.ShowState();
        ShowSwaps();
    }

    /// <summary>
    /// Must follow each change of a bubble or of the list. The price is hidden while a bubble is
    /// open, since the bubble has a swap button with the price on it and this one then only closes.
    /// </summary>
    private void ShowSwaps()
    {
        Object.Find<Label>("FreeSwaps").Text = TI18N.GetLang(SwapsLeft) + Tree.FreeLeft.ToString(CultureInfo.InvariantCulture);
        var isOpen = FrultList.Values.Any(static fruit => fruit.IsOpen);
        refreshBtn.text = TI18N.GetLang(isOpen ? Done : Swap);
        refreshBtn.SetState(Tree.time > 0 ? ButtonState.Normal : ButtonState.Disabled);
        UISocietyTreeFrultItem.ShowPrice(refreshBtn.Object, !isOpen && Tree.time > 0);
    }

    /// <summary>Everything goes into the bag, and the next fruits begin to grow.</summary>
    private void ShowPicked()
    {
        AudioController.Instance.PlayUISound("item", false, true);
        // Reads the fruits while the list still holds them. The same thing from several fruits is
        // added up: 5 from one and 3 from another give one entry of 8.
        Control.ShowGUI(UIPanelID.UITaskRewardPanel, [Tree.FrultClassList.SelectMany(static fruit => fruit.award)
            .GroupBy(static thing => thing.Id)
            .Select(static things => new ItemData(things.Key) { Count = things.Sum(static thing => thing.Count) }).ToList()]);
        foreach (var fruit in FrultList.Values)
            fruit.Leave();
        // The leaving items remove themselves a little later. Forgetting them here keeps the next
        // redraw from reusing one that is on its way out, even under the same index.
        FrultList.Clear();
        Tree.FrultClassList = [];
        Ask();
    }
}

/// <summary>A fruit on the tree. A touch tells what is in it while it grows, and picks all fruits once they are ripe.</summary>
public sealed class UISocietyTreeFrultItem : Component
{
    private const int Ripe = 102451, Growing = 102452, Finest = 102453, TooPoor = 102389;
    private const int Best = 4;

    /// <summary>The place in the middle: what hangs there grows with what the guild gives.</summary>
    private const int Everybodys = 0;
    private const float SmallerWhileGrowing = 0.8f, ShinesEvery = 4, LeavesAfter = 0.6f;

    private UISocietyTreePanel panel;
    private SceneObject pattern;
    private SceneObject? content;
    private TreeFrultClass frult;

    /// <summary>
    /// The bubble itself is the state: it exists exactly while the fruit is open.
    /// </summary>
    public bool IsOpen => content != null;

    /// <summary>
    /// A fruit of the best rarity or a ripe one can't be swapped. Before the first Show there is no
    /// fruit, and this is false as well.
    /// </summary>
    public bool CanSwap => frult is { state: FrultState.Growing, rarity: < Best };

    private static SocietyTree Tree => SocietyTree.Single();

    internal void InitItem(UISocietyTreePanel owner, SceneObject bubble)
    {
        (panel, pattern) = (owner, bubble);
        // The fruit is read at the touch, so the same handler opens or closes the bubble while the
        // fruit grows and picks once it is ripe.
        Notices.Of(Object.Find("icon")!).Click = _ =>
        {
            if (frult.state == FrultState.Mature)
                UISocietyTreePanel.Pick();
            else
                panel.Open(IsOpen ? null : this);
        };
        Object.Find<FadeTween>("icon").Enabled = true;
        CallEvery(Shine, ShinesEvery, ShinesEvery);
    }

    internal void Show(TreeFrultClass now)
    {
        // Worked out before the fruit is replaced and before ShowState updates the rarity shown. A
        // growing fruit that goes from 2 to 3 plays the effect; one that stays at 2 doesn't, and
        // neither does the first showing, when there was no fruit.
        var isSwapped = frult is { state: FrultState.Growing } && frult.index == now.index && shown != now.rarity;
        frult = now;
        ShowState();
        if (isSwapped)
            Play("UI_gonghuibaoshu_shuaxin");
        // An open bubble still tells of the old fruit, so it is built again from the new one.
        if (IsOpen)
            SetOpen(true);
    }

    /// <summary>
    /// Draws the fruit as it is now; the panel also calls it when the time has run out without a
    /// message. Ripe fruits are full size and growing ones 0.8 of it.
    /// </summary>
    internal void ShowState()
    {
        var (icon, isRipe) = (Object.Find("icon")!, frult.state == FrultState.Mature);
        icon.GetComponent<Sprite>()!.SpriteName = frult.Row?.icon ?? "";
        icon.LocalScale = Vector3.One * (isRipe ? 1 : SmallerWhileGrowing);
        Object.Find<Label>("bg/label").Text = TI18N.GetLang(isRipe ? Ripe : frult.rarity == Best ? Finest : Growing);
        Object.Find("UI_gonghuibaoshu_1")!.Active = isRipe;
        Object.Find("all")!.Active = frult.index == Everybodys;
        // Comes before the next line, as it compares the rarity last shown with the new one and
        // would otherwise find them equal and draw nothing.
        ShowHolds();
        shown = frult.rarity;
        // There is nothing to swap on a ripe fruit any more, so its bubble closes.
        if (isRipe)
            SetOpen(false);
    }

    /// <summary>What it brings stands below it.</summary>
    private void ShowHolds()
    {
        // The award depends on the rarity alone, so the same rarity needs no rebuilding. The field
        // starts at 0, below the lowest rarity, which makes the first call draw.
        if (shown == frult.rarity)
            return;
        var holds = Object.Find("holds")!;
        var pattern = holds.Children[0];
        // The first child is the pattern and stays; those after it are copies from an earlier
        // drawing.
        foreach (var old in holds.Children.Skip(1).ToArray())
            old.DestroyNow();
        foreach (var thing in frult.award)
        {
            var made = pattern.Copy(holds);
            made.Active = true;
            var icon = made.Find<Sprite>("icon");
            (icon.Atlas, icon.SpriteName) = (thing.UiAtlas, thing.IconName);
            made.Find<Label>("count").Text = FerrowUtil.Amount(thing.Count);
        }

        pattern.Active = false;
        holds.GetComponent<Grid>()!.LayOut();
    }

    /// <summary>Shows or hides what is in it.</summary>
    internal void SetOpen(bool isOpen)
    {
        // The old bubble goes in either case, so opening an open fruit builds it anew rather than
        // adding a second one.
        if (content != null)
            content.Destroy();
        content = null;
        if (!isOpen)
            return;
        content = pattern.Copy(Object.Find("grid")!);
        content.Active = true;

        // It opens towards the middle, where there is room.
        var offset = Object.Find("grid")!.LocalPosition;
        // Takes the absolute value first, so calling it again gives the same side. With an offset
        // of 90, a fruit at X 200 gets -90 and one at X -200 gets 90.
        Object.Find("grid")!.LocalPosition = offset with { X = Math.Abs(offset.X) * (Object.LocalPosition.X > 0 ? -1 : 1) };
        content.LocalPosition = Vector3.Zero;
        var things = content.Find<Grid>("things");
        var cell = things.Object.Children[0];
        foreach (var thing in frult.award)
        {
            var made = cell.Copy(things.Object);
            made.Active = true;
            IconPrefabView.Draw(thing.Node, made.Find<Sprite>("icon"), made.Find<Sprite>("iconkuang"));
            made.Find<Label>("label").Text = thing.Node.name ?? "";
            made.Find<Label>("count").Text = FerrowUtil.Amount(thing.Count);
        }

        cell.Active = false;
        things.LayOut();
        var swap = content.Find<GUISingleButton>("refresh");
        swap.SetState(CanSwap ? ButtonState.Normal : ButtonState.Disabled);
        swap.onClick = Swap;
        ShowPrice(swap.Object, CanSwap);
        // Closes through the panel and not by SetOpen, so that the panel's swap button changes
        // back too.
        Notices.Of(content.Find("madk")!).Click = _ => panel.Open(null);
    }

    /// <summary>The fruit is picked.</summary>
    internal void Leave()
    {
        SetOpen(false);
        Object.Find("UI_gonghuibaoshu_1")!.Active = Object.Find("icon")!.Active = Object.Find("bg")!.Active =
            Object.Find("all")!.Active = Object.Find("holds")!.Active = false;
        Play("UI_gonghuibaoshu_2");
        CallLater(Object.Destroy, LeavesAfter);
    }

    /// <summary>What the next swap costs, on a button.</summary>
    internal static void ShowPrice(SceneObject button, bool isShown)
    {
        // At most one of the two is visible: free at a price of 0, the cost above that, and
        // neither when the price isn't to be shown. It is used for the button of the panel and for
        // the one in the bubble.
        var (free, cost) = (button.Find("free")!, button.Find("cost")!);
        (free.Active, cost.Active) = (isShown && Tree.need == 0, isShown && Tree.need > 0);
        cost.Find<Label>("Price").Text = FerrowUtil.Amount(Tree.need);
    }

    /// <summary>
    /// The rarity that was drawn last. Show compares with it to notice a swap, and ShowHolds to
    /// save a rebuilding.
    /// </summary>
    private int shown;

    private void Play(string effect)
    {
        // Switching it off first makes the effect start again even if it is still on from the last
        // time.
        Object.Find(effect)!.Active = false;
        Object.Find(effect)!.Active = true;
    }

    private void Shine()
    {
        foreach (var part in (ReadOnlySpan<string>)["bg", "bg/label"])
        {
            var fade = Object.Find<FadeTween>(part);
            // Turns round at each call: a part that is fully faded in goes back, any other plays
            // forwards. The two parts are judged separately.
            fade.Play(backwards: fade.Share >= 1);
        }
    }

    /// <summary>
    /// Checks the diamonds, then asks the player once more only before the first paid swap of the
    /// day, and afterwards sends without asking. A free swap has a price of 0, so it passes the
    /// first check and skips the question.
    /// </summary>
    private void Swap()
    {
        if (playerData.GetInstance().baginfo.diamond < Tree.need)
            Control.Tip(TooPoor);
        else if (CanSwap && Tree is { need: > 0, _diamondrefreshCount: 0 })
            FerrowUtil.SecondaryConfirmation(HintBox.Instance,
                string.Format(CultureInfo.InvariantCulture, TI18N.GetLang("SwapForDiamonds"), Tree.need), AskForAnother, null,
                "取消", "确认");
        else if (CanSwap)
            AskForAnother();
    }

    /// <summary>
    /// Only asks the server: the fruit on the tree changes when the answer has come and the panel
    /// redraws.
    /// </summary>
    private void AskForAnother() =>
        MessageController.Instance.Send(MessageID.union_tree_refresh_req, new JsonMap { ["id"] = (long)frult.index },
            C2SMessageType.ActiveWait);
}
