/*
 * Draws the guild guest's panel, her rewards and the entries from which guild activities are
 * opened. An entry is given its row through Info; a touch on the guest's entry asks the server for
 * her state and opens the panel with that row, which SetUI keeps for the opening hours. Answers
 * arrive in ReceiveData, and the Refresh and Show methods then redraw from the shared
 * SocietyManager data. A call repeated every second keeps the countdown, and GoIn checks state,
 * hours and visits before heroes are chosen and the fight is entered.
 */
using System.Globalization;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>The guild's guest at home: how she is, who has been there, what a visit brings, and the way in.</summary>
public sealed class UISocietyBossPanel : GUIBase
{
    /// <summary>
    /// Numbers of texts: some are handed to Control.Tip, the others to TI18N.GetLang.
    /// </summary>
    private const int GoneHome = 102294, NotYetOpen = 102295, NoVisitsLeft = 102293, VisitsLeft = 102292, OpenNow = 102243;
    private const int FirstToCome = 102298, Helped = 102299, Came = 102300, DidMost = 102301;
    private const int Rules = 13, UsualGuest = 201004001;
    private const int Medals = 3;
    /// <summary>
    /// Values that Guest.state is compared with: only Receives leaves the way in open, while GoIn
    /// answers each of the other two with its own tip.
    /// </summary>
    private const int Away = 0, Receives = 1, Asleep = 2;
    private const string AwardRow = "Prefab/UIPanel/SocietyAwardItem";

    private static readonly Colour Own = new(0.18f, 0.84f, 0.25f);
    public GUISingleButton backBtn, battleBtn, blessingBtn, rewardBtn;
    public GUISingleProgressBar health;

    /// <summary>
    /// Rows already made for the ranking. They are reused and the list doesn't shrink: those beyond
    /// the current count are only switched off.
    /// </summary>
    private readonly List<SceneObject> DpsRankItem = [];
    /// <summary>
    /// The row with the opening hours, taken from the parameters of the panel; null until one was
    /// given, and then the hours stay empty and the countdown is left alone.
    /// </summary>
    private ActivityopentimeNode? Activityopentime;

    /// <summary>Today's hours are over.</summary>
    private bool nextday;

    private static SocietyManager Guild => SocietyManager.Single();

    private static SocietyBossData Guest => Guild.SocietyBossData;

    protected override uint[] HearsOf => [MessageID.union_boss_info_response, MessageID.union_boss_info_notify];

    public override UIPanelID GetUIKey() => UIPanelID.UISocietyBossPanel;

    /// <summary>
    /// The answer to a request redraws everything. The other message heard here, the notify,
    /// touches only health and ranking, and only in a major scene.
    /// </summary>
    public override void ReceiveData(uint messageID)
    {
        if (messageID == MessageID.union_boss_info_response)
            RefreshBossInfo();
        else if (GameLibrary.IsMajorScene())
            RefreshBossHp();
    }

    /// <summary>Seconds until she receives again; -1 while she does.</summary>
    /// <param name="begin">As the row writes it: 0930.</param>
    internal static int SecondsUntil(string begin, string end, TimeSpan now)
    {
        // With hours from 0930 to 2200: at 08:30 the result is 3600, at 12:00 it is -1, and at
        // 22:30 it is 39600, the eleven hours until 09:30 on the next day. The end is tested
        // first, so an end of 0000 makes every time of day count as after closing.
        var (from, to) = (TimeOf(begin), TimeOf(end));
        return now >= to ? (int)(from + TimeSpan.FromDays(1) - now).TotalSeconds : now >= from ? -1
            : (int)(from - now).TotalSeconds;

        // Reads two digits of hours and two of minutes, so the text needs at least four
        // characters; RefreshTime checks the length before it calls.
        static TimeSpan TimeOf(string clock) => new(FerrowUtil.StringToInt(clock[..2]), FerrowUtil.StringToInt(clock[2..4]), 0);
    }

    protected override void SetUI(object?[]? uiParams)
    {
        // Parameters without a row keep the one from before, so the panel can be shown again
        // without passing it. It is stored ahead of the base call, so whatever that call sets off
        // already finds it.
        Activityopentime = uiParams?.FirstOrDefault() as ActivityopentimeNode ?? Activityopentime;
        base.SetUI(uiParams);
    }

    protected override void OnLoad()
    {
        IsFullScreenUI = true;
        base.OnLoad();
    }

    protected override void Init()
    {
        base.Init();
        var blessing = Object.Find("Blessing")!;
        backBtn.onClick = () => Control.HideGUI(GetUIKey());
        battleBtn.onClick = GoIn;
        blessingBtn.onClick = () => blessing.Active = true;
        Notices.Of(blessing.Find("Mask")!).Click = _ => blessing.Active = false;
        rewardBtn.onClick = static () => Control.ShowGUI(UIPanelID.UIPlayerHelp, [Rules]);
        // The countdown is driven by this repeated call, whereas the rest is redrawn when a
        // message comes. The first drawing right after it uses the data at hand, without waiting
        // for the answer.
        CallEvery(RefreshTime, 0, 1);
        RefreshBossInfo();
    }

    private void Text(string path, string text) => Object.Find<Label>(path).Text = text;

    private void RefreshBossInfo()
    {
        // At level 0 there is no guest from the server to name, so the usual one stands in for
        // her.
        var guest = Tables.Row<MonsterAttrNode>(Guest.level == 0 ? UsualGuest : (int)Guest.bossid);
        Text("GuestName", guest?.name ?? "");
        Text("Hours", Activityopentime?.opentime ?? "");
        Text("Challenges", string.Create(CultureInfo.InvariantCulture,
            $"{TI18N.GetLang(VisitsLeft)}{Guild.Societymaxcount - Guild.Societycount}/{Guild.Societymaxcount}"));
        // The button looks disabled but still takes the touch, so that GoIn can tell the player
        // why the way is closed.
        battleBtn.SetState(Guest.state == Receives && Guild.Societymaxcount > Guild.Societycount ? ButtonState.Normal
            : ButtonState.CanClickDisabled);
        RefreshBossHp();
        ShowAwards();
    }

    /// <summary>
    /// Builds one row for each kind of reward from the table row of the guest's level; level 0
    /// shows the rewards of level 1. Without a table row the grid stays empty.
    /// </summary>
    private void ShowAwards()
    {
        var grid = Object.Find<Grid>("AwardGrid");
        // The children are copied to an array first, because destroying them while walking the
        // live list could disturb the walk.
        foreach (var old in grid.Object.Children.ToArray())
            old.Destroy();
        if (Tables.Row<GuildbossawardNode>(Math.Max(1, Guest.level)) is not { } awards)
            return;
        foreach (var (award, what) in new[] { (awards.award_firstblood, FirstToCome), (awards.award_kill, Helped),
            (awards.award_partake, Came), (awards.award_num1, DidMost) })
        {
            // A reward needs a thing and a count: a null or shorter array is left out, and the
            // remaining rows close up in the layout.
            if (award is [var thing, var count, ..]
                && Control.CreatPrefab(AwardRow, grid.Object, null)?.GetComponent<SocietyAwardItem>() is { } row)
                row.Info(new ItemData(thing) { Count = count, Describe = TI18N.GetLang(what) });
        }

        grid.LayOut();
    }

    private void RefreshBossHp()
    {
        // Before there is a guest, or with no maximum to divide by, she counts as unhurt.
        // Otherwise the share is rounded to five places: a third becomes 0.33333 and is printed as
        // 33.33%.
        var left = Guest.level == 0 || Guest.maxhp <= 0 ? 1 : Math.Round(Guest.curhp / Guest.maxhp, 5);
        health.InValue((float)left, 1);
        Text("HealthPercent", string.Create(CultureInfo.InvariantCulture, $"{left * 100:0.##}%"));
        ShowRanks();
    }

    /// <summary>
    /// Fills the ranking from SocietyBossDps in the order of that list, and picks out the player's
    /// own place and damage on the way. If the player isn't in the list, the dash and the 0 remain.
    /// </summary>
    private void ShowRanks()
    {
        var (grid, me) = (Object.Find<Grid>("RankScroll/RankGrid"), playerData.GetInstance().selfData.playerId);
        (string Place, string Damage) own = ("-", "0");
        // Copies are made only for the rows that are lacking: with 5 rows and 8 entries three are
        // added, and with 3 entries afterwards the last two of 5 would be hidden.
        while (DpsRankItem.Count < Guild.SocietyBossDps.Count)
            DpsRankItem.Add(Object.Find("RankItem")!.Copy(grid.Object));
        foreach (var (place, row) in DpsRankItem.Index())
        {
            row.Active = place < Guild.SocietyBossDps.Count;
            if (!row.Active)
                continue;
            // The place is a valid index here only because rows beyond the end of the list were
            // skipped just above.
            var (who, isOwn) = (Guild.SocietyBossDps[place], Guild.SocietyBossDps[place].playerid == me);
            row.Name = $"{place}";
            row.Find("Badge")!.Active = place < Medals;
            row.Find<Label>("Place").Text = $"{place + 1}";
            var name = row.Find<Label>("Name");
            (name.Text, name.Colour) = (ChatText.Name(who.name), isOwn ? Own : Colour.White);
            row.Find<Label>("Damage").Text = SocietyTexts.Count(who.Dps);
            if (isOwn)
                own = ($"{who.index}", SocietyTexts.Count(who.Dps));
        }

        Text("OwnPlace", own.Place);
        Text("OwnDamage", own.Damage);
        grid.LayOut();
    }

    private void RefreshTime()
    {
        // Both times must have exactly four characters, since SecondsUntil cuts them by position;
        // other rows leave the countdown as it was.
        if (Activityopentime is not { begin_time.Length: 4, end_time.Length: 4 } hours)
            return;
        var now = TimeManager.Instance.ConvertIntDateTime(Auxiliary.GetNowTime()).TimeOfDay;

        // Whoever finds her asleep wants to know when she receives again.
        var seconds = SecondsUntil(hours.begin_time, Guest.state == Asleep ? "0000" : hours.end_time, now);
        nextday = seconds > 0 && now.Hours >= FerrowUtil.StringToInt(hours.begin_time[..2]);
        Object.Find("Until")!.Active = seconds >= 0;
        Text("Countdown", seconds < 0 ? TI18N.GetLang(OpenNow) : TimeManager.Instance.GetTimeClockText(seconds));
    }

    /// <summary>
    /// The reasons for a refusal are tested in turn and only the first is told: gone home comes
    /// before not yet open, and that before having no visits left.
    /// </summary>
    private void GoIn()
    {
        if (Guest.state == Asleep || nextday && Guest.curhp < 1)
            Control.Tip(GoneHome);
        else if (Guest.state == Away)
            Control.Tip(NotYetOpen);
        else if (Guild.Societymaxcount <= Guild.Societycount)
            Control.Tip(NoVisitsLeft);
        else
            ChooseHeroes();
    }

    /// <summary>
    /// Prepares the team, opens the choice of heroes, and enters the fight only after the player
    /// confirms.
    /// </summary>
    private static void ChooseHeroes()
    {
        // This is the shared array itself, and CopyTo fills it in place. A team that passes
        // CheckArr is kept; otherwise the heroes of the last guest fight are used if at least one
        // is not 0, else those of the ordinary fight.
        var team = Global.societyBossFightTeam;
        if (!Global.CheckArr(team))
            Global.GetDatasFromLocalDict(Array.Exists(Global.societyBossFightHero, static hero => hero != 0)
                ? Global.societyBossFightHero : Global.fightHero).CopyTo(team, 0);
        CityWays.Open(UIPanelID.UIEmbattle, OpenSourceType.societyBoss, true);
        if (Control.GetUI<UIEmbattle>(UIPanelID.UIEmbattle) is not { } choice)
            return;
        // Can only be set after the panel was opened, since it is fetched from Control. The
        // handler removes itself first, so one choice enters the fight at most once, and a refusal
        // just ends it.
        choice.OnConfirm = isConfirmed =>
        {
            choice.OnConfirm = null;
            if (isConfirmed)
                SocietyBossMgr.Enter();
        };
    }
}

/// <summary>A reward of the guild's guest, with what it is for.</summary>
public sealed class SocietyAwardItem : GUISingleItemList
{
    public ItemData? item;
    public GUISingleButton icon;
    public GUISingleLabel count, jiaobiaoname;
    public GUISingleSprite frame;
    public SceneObject point, jiaobiao;

    public override void Info(object? obj)
    {
        // Anything but an ItemData keeps the former item, so a repeated call without one draws the
        // same reward again.
        item = obj as ItemData ?? item;
        if (item is null)
            return;
        icon.onClick = () => ItemLook.Tip(item);
        (jiaobiao.Active, jiaobiaoname.text) = (true, item.Describe);
        ShowHandler();
    }

    protected override void ShowHandler()
    {
        if (item is null)
            return;
        IconPrefabView.Draw(item.Node, icon.Sprite, frame.Sprite);
        (point.Active, count.text) = (item.Node.types == (int)ItemType.SoulStone, FerrowUtil.Amount(item.Count));
    }
}

/// <summary>Something that the guild does together, with the way there.</summary>
public sealed class SocietyActivitySecneItem : GUISingleItemList
{
    private const int Guest = 1, Tree = 4;
    private const int Open = 102172, Hours = 102173;
    private const float Dark = 0.35f;

    /// <summary>The red point that ripe fruit lights, and none.</summary>
    private const int RipeFruit = 30030000, Nothing = -1;

    private static readonly Colour Closed = new(0.75f, 0.79f, 0.79f);

    public ActivityopentimeNode? societyAcitvityNode;
    public GUISingleLabel title, IsOpenLabel, OpenTimeLabel;
    public GUISingleButton bg;

    /// <summary>
    /// Anything but an activity's row clears the entry: ShowHandler then draws nothing, and a touch
    /// does nothing.
    /// </summary>
    public override void Info(object? obj) => societyAcitvityNode = obj as ActivityopentimeNode;

    protected override void InitItem() => bg.onClick = Enter;

    protected override void ShowHandler()
    {
        // Draws the entry from its row: an open activity is bright and shows the open label, a
        // closed one is dark and shows its hours instead.
        if (societyAcitvityNode is not { } row)
            return;
        var (isOpen, picture) = (row.isopen, bg.GetComponent<Picture>()!);
        title.text = row.name;
        if (row.id == Tree)
            picture.Texture = ResourceManager.Instance.GetTexture2D("gonghuibaoshu");
        (IsOpenLabel.Object.Active, OpenTimeLabel.Object.Active) = (isOpen, !isOpen);
        IsOpenLabel.text = TI18N.GetLang(Open);
        OpenTimeLabel.text = $"{TI18N.GetLang(Hours)}\n{row.opentime}";
        picture.Colour = isOpen ? Colour.White : new Colour(Dark, Dark, Dark);
        title.color = isOpen ? Colour.White : Closed;
        var badge = Object.Find<RedPoint>("RedDot");
        // The number must be set before the next line, which looks up the point by that same
        // CheckID. Entries other than the tree get -1, so that ripe fruit doesn't light them.
        badge.CheckID = row.id == Tree ? RipeFruit : Nothing;
        badge.IsShow = RedPointManager.Instance.IsShowRedPoint(badge.CheckID);
    }

    /// <summary>
    /// Only the ids 1 and 4 lead anywhere. For the guest the request goes out before the panel
    /// opens, and the panel redraws itself when the answer arrives; the row goes along because it
    /// holds the hours.
    /// </summary>
    private void Enter()
    {
        switch (societyAcitvityNode?.id)
        {
            case Guest:
                MessageController.Instance.Send(MessageID.union_boss_info_request, C2SMessageType.ActiveWait);
                CityWays.Open(UIPanelID.UISocietyBossPanel, societyAcitvityNode);
                break;
            case Tree:
                CityWays.Open(UIPanelID.UISocietyTreePanel);
                break;
        }
    }
}
