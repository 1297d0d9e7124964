/*
 * Shows the guild's red envelopes and lets the player open or hand them out. The panel has three
 * pages: two list envelopes asked from the server, the third offers the kinds built from the table
 * rows. Choose asks for a list or draws the kinds, and ReceiveData draws what came back if its
 * page is still open. The items get their envelope or kind through Info; a touch goes through the
 * panel's Open or the item's SendIt to the server, whose answer makes the panel ask again for the
 * list or the counts.
 */
using System.Globalization;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>How an envelope is for the player: to be opened, opened, empty, or too old.</summary>
public enum CollectState { None, HadCollect, AllGone, Dissapear }

/// <summary>
/// The order matters: a number from GameLibrary.ReturnWhichIcon is cast to this type, and 2 has to
/// stay Diamond, as RedPackItem compares with that number too.
/// </summary>
public enum PackType { None, Gold, Diamond }

/// <summary>What handing out costs, by the thing's number.</summary>
public enum SendByWhat { None = 0, Gold = 114000100, Diamond = 114000200, RedDiamond = 114001500 }

/// <summary>An envelope in the guild.</summary>
public sealed class RedPack
{
    /// <summary>
    /// curCount is shown against the number in the table row, and tId is the key of that row; id is
    /// what the server is asked with.
    /// </summary>
    public int id, curCount, tId;
    public CollectState redPackstate;

    /// <summary>Seconds until it is too old.</summary>
    public long DissapearTime;

    public string byname = "";

    /// <summary>
    /// Looked up anew at each use, and null if the table has no such kind; RedPackItem then draws
    /// nothing.
    /// </summary>
    public RedPackNode? Row => Tables.Row<RedPackNode>(tId);
}

/// <summary>Those to be opened first, and of them those that stay longest.</summary>
public sealed class RedPackComparer : IComparer<RedPack>
{
    /// <summary>
    /// Compares the states by their number first, so None, which can still be opened, leads. The
    /// time is negated to turn its order round: of two unopened envelopes with 600 and 60 seconds
    /// left, -600 is smaller and comes first. Neither envelope may be null.
    /// </summary>
    public int Compare(RedPack? x, RedPack? y) =>
        (x!.redPackstate, -x.DissapearTime).CompareTo((y!.redPackstate, -y.DissapearTime));
}

/// <summary>A kind of envelope that the player can hand out.</summary>
public sealed class SendRedPack(RedPackNode row)
{
    /// <summary>
    /// The row must have consume, reward and a red_packet; the panel filters its rows for that
    /// before it makes one of these. In both number arrays the first entry is the thing and the
    /// second its amount.
    /// </summary>
    public PackType packtype = (PackType)GameLibrary.ReturnWhichIcon(row.red_packet![0]);
    public int sendid = row.id, allCount = row.number;
    public long[] consume = row.consume!, red_packet = row.red_packet;
    public int[]?[] reward = row.reward!;
    /// <summary>
    /// A plain cast, so a thing that the enum doesn't list is kept as its bare number; SendPackItem
    /// then finds a balance of 0 for it.
    /// </summary>
    public SendByWhat bywhat = (SendByWhat)row.consume![0];

    /// <summary>How often it can still be handed out today.</summary>
    public int sendcount;
}

/// <summary>The guild's envelopes: to open, to hand out, and those that were.</summary>
public sealed class UISocietyRedPackPanel : GUIBase
{
    /// <summary>
    /// The pages by their index in the tabs. The first two are also sent to the server as the type
    /// of list wanted.
    /// </summary>
    private const int Collect = 0, Player = 1, Send = 2;
    private const float Moment = 0.5f;

    private static UISocietyRedPackPanel? instance;

    public GUISingleButton closeBtn;
    public GUISingleCheckBoxGroup tabs;
    public SceneObject collectList, sendList, SendEffBg, Tip, nothing;

    public List<RedPack> RedPacks = [];
    public List<SendRedPack> SendPacks = [];
    public RedPackInfo redpackinfo = new();

    /// <summary>The kind of list that came last.</summary>
    public int type;

    /// <summary>The player has just opened one.</summary>
    public bool GetPack;

    /// <summary>
    /// The page the player is on, as opposed to type, which tells what the last list was. Comparing
    /// the two keeps a late answer off a page that it wasn't meant for.
    /// </summary>
    private int m_CurrentType;

    /// <summary>The panel on the screen.</summary>
    public static UISocietyRedPackPanel? Instance => instance.Alive();

    protected override uint[] HearsOf =>
    [
        MessageID.union_send_redpacket_ret, MessageID.union_query_redpacket_list_ret, MessageID.union_get_redpacket_ret,
        MessageID.union_query_redpacket_info_ret, MessageID.union_my_redpacket_info_ret,
    ];

    public override UIPanelID GetUIKey() => UIPanelID.UISocietyRedPackPanel;

    /// <summary>
    /// Turns each answer into a redraw or a further request. An envelope that was opened changes
    /// the list, so the list is asked for again; one that was handed out changes what is left for
    /// today, so the counts are.
    /// </summary>
    public override void ReceiveData(uint messageID)
    {
        switch (messageID)
        {
            // If the player goes from page 0 to page 1 before the first answer comes, type is 0
            // and m_CurrentType is 1, and that list isn't drawn.
            case MessageID.union_query_redpacket_list_ret when type == m_CurrentType:
                ShowPacks();
                break;
            case MessageID.union_get_redpacket_ret:
                Ask(type);
                break;
            case MessageID.union_query_redpacket_info_ret:
                RedPackTip.Show(Tip, redpackinfo, GetPack);
                UIChat.Instance.Alive()?.showRedPack();
                break;
            // On the other pages nothing is drawn now: Choose draws the kinds when the player gets
            // to that page.
            case MessageID.union_my_redpacket_info_ret when m_CurrentType == Send:
                ShowKinds();
                break;
            case MessageID.union_send_redpacket_ret:
                Fly();
                MessageController.Instance.Send(MessageID.union_my_redpacket_info_req, C2SMessageType.ActiveWait);
                break;
        }
    }

    /// <summary>Opens an envelope, and shows what was in it.</summary>
    internal void Open(RedPack envelope)
    {
        // Only an envelope in state None is taken from. For one that is opened, empty or too old
        // just the details are asked for, and the flag lets the tip tell the two cases apart.
        GetPack = envelope.redPackstate == CollectState.None;
        var which = new JsonMap { ["id"] = envelope.id };
        if (GetPack)
            MessageController.Instance.Send(MessageID.union_get_redpacket_req, which, C2SMessageType.ActiveWait);
        // Sent after the request to open, so that the details are asked for once the opening is on
        // its way.
        MessageController.Instance.Send(MessageID.union_query_redpacket_info_req, which, C2SMessageType.ActiveWait);
    }

    protected override void OnLoad()
    {
        instance = this;
        base.OnLoad();
    }

    protected override void Init()
    {
        base.Init();
        closeBtn.onClick = () => Control.HideGUI(GetUIKey());
        Notices.Of(Tip.Find("mask")!).Click = _ => Tip.Active = false;
        // Keeps the rows with a thing and an amount in both arrays, because SendRedPack and
        // SendPackItem read the entries 0 and 1 without a further check. The kinds must exist
        // before their counts are asked for below.
        SendPacks = [.. Tables.Rows<RedPackNode>()
            .Where(static row => row is { consume.Length: > 1, reward: not null, red_packet.Length: > 1 })
            .Select(static row => new SendRedPack(row))];
        MessageController.Instance.Send(MessageID.union_my_redpacket_info_req, C2SMessageType.ActiveWait);
        tabs.onClick = (index, _) => Choose(index);
        Choose(Collect);
    }

    private static void Ask(int type) =>
        MessageController.Instance.Send(MessageID.union_query_redpacket_list_req, new JsonMap { ["type"] = type },
            C2SMessageType.ActiveWait);

    private static GUISingleMultList List(SceneObject view) => view.Find<GUISingleMultList>("MultList");

    /// <summary>
    /// Everything is hidden at once, so the old page doesn't stand there while the answer is
    /// awaited. The kinds are already at hand and need no waiting.
    /// </summary>
    private void Choose(int page)
    {
        m_CurrentType = page;
        (collectList.Active, sendList.Active, nothing.Active) = (false, false, false);
        if (page == Send)
            ShowKinds();
        else
            Ask(page);
    }

    private void ShowPacks()
    {
        // Sorts the panel's own list in place, then shows either the list or the note that there
        // is nothing.
        RedPacks.Sort(new RedPackComparer());
        (collectList.Active, sendList.Active, nothing.Active) = (RedPacks.Count > 0, false, RedPacks.Count == 0);
        List(collectList).InSize(RedPacks.Count, Math.Max(1, RedPacks.Count));
        List(collectList).Info([.. RedPacks]);
    }

    private void ShowKinds()
    {
        (collectList.Active, sendList.Active, nothing.Active) = (false, true, false);
        List(sendList).InSize(SendPacks.Count, 1);
        List(sendList).Info([.. SendPacks]);
    }

    /// <summary>The envelope flies to those of the members.</summary>
    private void Fly()
    {
        var (grow, move) = (SendEffBg.GetComponent<GrowTween>()!, SendEffBg.GetComponent<MoveTween>()!);
        SendEffBg.Parent!.Active = true;
        (move.InWorld, move.From, move.To) = (true, SendEffBg.Parent!.Position, tabs.Object.Children[Player].Position);
        (grow.From, grow.To) = (System.Numerics.Vector3.One, System.Numerics.Vector3.One * 0.1f);
        // Both are put back to their start only after the new ends were set; they rest there for
        // half a second until Leave plays them. When the movement is finished, the parent is
        // hidden again.
        grow.ResetToStart();
        move.ResetToStart();
        move.Finished = () => SendEffBg.Parent!.Active = false;
        CancelCalls(Leave);
        CallLater(Leave, Moment);

        void Leave()
        {
            grow.PlayForward();
            move.PlayForward();
        }
    }
}

/// <summary>An envelope that somebody has handed out. A touch opens it.</summary>
public sealed class RedPackItem : GUISingleItemList
{
    private const int Gone = 102271, Had = 102272, Old = 102392;

    private RedPack? envelope;
    /// <summary>
    /// The moment at which the envelope gets too old, on the clock of Auxiliary.GetNowTime.
    /// </summary>
    private long until;

    public override void Info(object? obj)
    {
        envelope = obj as RedPack;
        // Turns the seconds left into a fixed moment: with 90 left at time 1000 it is 1090, and at
        // 1030 the countdown finds 60. So no tick has to be counted, and a late one does no harm.
        until = Auxiliary.GetNowTime() + (envelope?.DissapearTime ?? 0);
    }

    protected override void InitItem()
    {
        // Set once for the item and reads the field at the touch, so it opens the envelope that
        // the item holds by then.
        Object.Find<GUISingleButton>("bg").onClick = () =>
        {
            if (envelope != null)
                UISocietyRedPackPanel.Instance?.Open(envelope);
        };
        CallEvery(CountDown, 0, 1);
    }

    protected override void ShowHandler()
    {
        // Needs an envelope, its table row, and a thing and an amount in it; otherwise the item
        // stays as it was drawn before.
        if (envelope is not { Row: { red_packet: [var thing, var all, ..] } row })
            return;
        var (isDiamond, state) = (GameLibrary.ReturnWhichIcon(thing) == 2, envelope.redPackstate);
        Text("allcount", SocietyTexts.Count(all));
        Text("rest", $"{envelope.curCount}/{row.number}");
        Text("who", ChatText.Name(envelope.byname));
        Text("typesp", TI18N.GetLang(isDiamond ? "UI_GH_001" : "UI_GH_002"));
        Text("Had/hadlavel", TI18N.GetLang(Had));
        // The label covers both ways of missing out: too old has its own text, and an envelope
        // without anything left uses the other one.
        Text("None/nonelabel", TI18N.GetLang(state == CollectState.Dissapear ? Old : Gone));
        Object.Find<Sprite>("icon1").SpriteName = Object.Find<Sprite>("icon2").SpriteName = isDiamond ? "zuanshi" : "jinbi";
        (Object.Find("icon1")!.Active, Object.Find("Had")!.Active) =
            (state == CollectState.None, state == CollectState.HadCollect);
        Object.Find("None")!.Active = state is CollectState.AllGone or CollectState.Dissapear;
        // Fills in the time at once, without waiting for the next tick. It may find the envelope
        // too old and draw the item a second time.
        CountDown();
    }

    private void Text(string path, string text) => Object.Find<Label>(path).Text = text;

    /// <summary>An envelope that gets too old while somebody looks can't be opened any more.</summary>
    private void CountDown()
    {
        if (envelope is null)
            return;
        var left = until - Auxiliary.GetNowTime();
        Text("time", left > 0 ? TimeManager.Instance.GetTimeClockText(left) : "");
        if (left > 0 || envelope.redPackstate != CollectState.None)
            return;
        // The state must change before the redraw: ShowHandler calls CountDown again, and that
        // call ends at the check above only because the state is no longer None.
        envelope.redPackstate = CollectState.Dissapear;
        ShowHandler();
    }
}

/// <summary>A kind of envelope to hand out, and what the giver gets.</summary>
public sealed class SendPackItem : GUISingleItemList
{
    private const int OfGold = 102385, OfDiamonds = 102384, ForSoMany = 102386, TooPoor = 102389, NoneLeft = 102477,
        Left = 102476;

    private SendRedPack? kind;

    private static BagData Bag => playerData.GetInstance().baginfo;

    /// <summary>
    /// What the player owns of the thing that this kind costs, and 0 for a thing not listed here.
    /// The kind must be set, which SendIt checks before it asks.
    /// </summary>
    private long Balance =>
        kind!.bywhat switch
        {
            SendByWhat.Gold => Bag.gold,
            SendByWhat.Diamond => Bag.diamond,
            SendByWhat.RedDiamond => Bag.coupons,
            _ => 0,
        };

    public override void Info(object? obj) => kind = obj as SendRedPack;

    protected override void InitItem() => Object.Find<GUISingleButton>("Sendbt").onClick = SendIt;

    /// <summary>
    /// Draws the kind with its amount, price and count for today, and then rebuilds the cells of
    /// what the giver gets.
    /// </summary>
    protected override void ShowHandler()
    {
        if (kind is null)
            return;
        var isGold = kind.packtype == PackType.Gold;
        Text("RedName", TI18N.GetLang(isGold ? OfGold : OfDiamonds));
        Text("icon1/des",
            $"{SocietyTexts.Count(kind.red_packet[1])} ({SocietyTexts.With(ForSoMany, kind.allCount.ToString(CultureInfo.InvariantCulture))})");
        Text("usecount", SocietyTexts.Count(kind.consume[1]));
        Text("count", TI18N.GetLang(Left) + kind.sendcount.ToString(CultureInfo.InvariantCulture));
        Object.Find<Sprite>("icon1").SpriteName = isGold ? "jinbi" : "zuanshi";
        Object.Find<Sprite>("useicon").SpriteName =
            kind.bywhat switch { SendByWhat.Gold => "jinbi", SendByWhat.Diamond => "zuanshi", _ => "hongzuantubiao" };
        // With none left the button looks disabled but still takes the touch, and SendIt answers
        // with the tip.
        Object.Find<GUISingleButton>("Sendbt").SetState(kind.sendcount > 0 ? ButtonState.Normal : ButtonState.CanClickDisabled);

        var grid = Object.Find<Grid>("grid");
        var pattern = grid.Object.Find("Pattern")!;
        // The pattern lives in the same grid as its copies, so it has to be spared here or there
        // would be nothing left to copy.
        foreach (var old in grid.Object.Children.Where(child => child != pattern).ToArray())
            old.Destroy();
        // OfType drops null entries; each remaining one must hold a thing and its count.
        foreach (var thing in kind.reward.OfType<int[]>().Select(static thing => new ItemData(thing[0]) { Count = thing[1] }))
        {
            var cell = pattern.Copy(grid.Object);
            (cell.Name, cell.Active) = ($"{thing.Id}", true);
            IconPrefabView.Draw(thing.Node, cell.Find<Sprite>("icon"), cell.GetComponent<Sprite>()!);
            cell.Find<Label>("count").Text = $"X{thing.Count}";
        }

        grid.LayOut();
    }

    private void Text(string path, string text) => Object.Find<Label>(path).Text = text;

    /// <summary>
    /// Checks the count for today, then the balance, and tells the first that fails. Nothing is
    /// deducted here: the panel asks for new counts when the server has answered.
    /// </summary>
    private void SendIt()
    {
        if (kind is null)
            return;
        if (kind.sendcount <= 0)
        {
            Control.Tip(NoneLeft);
            return;
        }

        if (Balance < kind.consume[1])
        {
            Control.Tip(TooPoor);
            return;
        }

        MessageController.Instance.Send(MessageID.union_send_redpacket_req, new JsonMap { ["tId"] = kind.sendid },
            C2SMessageType.ActiveWait);
    }
}
