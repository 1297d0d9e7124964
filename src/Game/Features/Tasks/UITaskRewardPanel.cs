using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// Shows what was earned, ten things at a time, and lets it fly into the bag. A few small things pass as a strip over whatever the player is
/// doing, and what comes meanwhile joins them: who takes one present after the other needs a press for each, and no more.
/// </summary>
public sealed class UITaskRewardPanel : GUIBase
{
    private const int PageSize = 10;
    private const int LineSize = 5;
    private const float Top = 173;
    private const float LineHeight = 168;
    private const float EffectDelay = 0.1f, SeenSeconds = 1.2f, PassingSeconds = 0.8f;

    /// <summary>A few things go into the bag by themselves after so long; what somebody in town gives on the way to the next fight, sooner, and what is small, soonest.</summary>
    private const float UntilTaken = 4, UntilTakenOnWay = 2.2f, UntilPassed = 1.5f;

    /// <summary>Where the things stand that only pass, and how large: beside the hero, below the news of the task.</summary>
    private const float StripTop = -219, StripShare = 0.75f;

    /// <summary>How large a line of things is that comes out of a chest.</summary>
    private const float ChestShare = 1.2f;

    /// <summary>Below what it was opened for.</summary>
    private const float BelowReason = 44;

    /// <summary>The strip is as wide as its things, so that it covers little of the page.</summary>
    private const float StripPerThing = 117, StripEdge = 40;

    /// <summary>It stands to the right of the hero, below the news of the task: at their left is whoever they have talked to. It comes no nearer to the picture's edge than that.</summary>
    private const float StripAside = 376, StripFarthest = 616;

    /// <summary>Where the list begins so that one to five things stand in the middle.</summary>
    private static readonly float[] Starts = [-60, -140, -218, -278, -370];

    /// <summary>Below a single thing on the square.</summary>
    private const int OneLine = 420, LineOfText = 28;

    /// <summary>A veil that only takes touches.</summary>
    private const float Clear = 0.01f;

    private static UITaskRewardPanel? instance;

    public GUISingleMultList multList;
    public SceneObject? winEffect;
    public SceneObject? loseEffect;
    public SceneObject? rewardEffect;
    public SceneObject? rechargeEffect;
    public ChestOpening chest;
    public Label reason;

    private GUISingleButton closebtn;
    private List<ItemData> temCacheItemlist = [];

    /// <summary>Behind the list; and what stands below two lines of it, each with its height.</summary>
    private Sprite band, veil;
    private (SceneObject Thing, float Y)[] below = [];
    private float bandHeight, shownAt;
    private SceneObject strip, title;
    private bool isUnseen;

    /// <summary>What the things on this page lay in.</summary>
    private string? opened;

    /// <summary>The square, where one sees a chest open on the way to the next fight.</summary>
    private Homecoming? square;

    public static UITaskRewardPanel? Instance => instance.Alive();

    private static TaskManager Tasks => TaskManager.Single();

    /// <summary>Nails, broth and small change aren't worth a page, and for who is in a hurry nothing is.</summary>
    private bool IsSmall => GameLibrary.IsMajorOrYwScene() && Tasks.showResult == 0 && Tasks.itemlist.Count == 0 && temCacheItemlist.Count <= LineSize
        && (StoryWay.IsHurried || temCacheItemlist.TrueForAll(IsSmallThing));

    /// <summary>Who has said that they are on their way sees the next fight: small things would only flash up before its card, and go into the bag without a word.</summary>
    internal static bool IsUnseen(List<ItemData> things) => StoryWay.IsOn && StoryWay.HasAgreed && things.Count <= LineSize && things.TrueForAll(IsSmallThing);

    /// <summary>Nobody who is on the way waits for small things, once the first lessons have been given.</summary>
    internal bool IsPassing => StoryWay.IsOn && playerData.GetInstance().selfData.level > 1 && strip != null && strip.Active && Time.Seconds - shownAt > PassingSeconds;

    public override UIPanelID GetUIKey() => UIPanelID.UITaskRewardPanel;

    protected override void OnLoad()
    {
        instance = this;
        base.OnLoad();
    }

    /// <summary>A thing or a list of things that join those still waiting; or nothing.</summary>
    protected override void SetUI(object?[]? uiParams)
    {
        if (uiParams?.ElementAtOrDefault(0) is ItemData item)
            Tasks.itemlist.Add(item);
        else if (uiParams?.ElementAtOrDefault(0) is List<ItemData> items)
            Tasks.itemlist.AddRange(ReferenceEquals(items, Tasks.itemlist) ? [] : items);
        base.SetUI(uiParams);
        if (temCacheItemlist.Count > 0 && Tasks.itemlist.Count > 0 && strip.Active)
            Join();
    }

    protected override void Init()
    {
        closebtn = Object.Find("Close")!.GetComponent<GUISingleButton>()!;
        closebtn.onClick = OnClose;
        veil = Object.Find("Veil")!.GetComponent<Sprite>()!;
        Notices.Of(veil.Object).Click = _ => TapBeside();
        strip = Object.Find("Strip")!;
        title = Object.Find("Sprite")!;
        band = Object.Find("Band")!.GetComponent<Sprite>()!;
        bandHeight = band.Height;
        below = [.. new[] { closebtn.Object, Object.Find("Lower")! }.Select(static thing => (thing, thing.LocalPosition.Y))];
    }

    /// <summary>Things that come while a page is shown wait for the next one.</summary>
    protected override void ShowHandler()
    {
        if (temCacheItemlist.Count > 0)
            return;
        if (Tasks.itemlist.Count == 0)
        {
            Control.HideGUI(GetUIKey());
            return;
        }

        CopyRewardItemData();
        CallLater(ShowHeroEffectType, EffectDelay);
    }

    protected override void OnDoDestroy()
    {
        base.OnDoDestroy();
        Blur(false);
        LeaveSquare();
        winEffect = loseEffect = rewardEffect = rechargeEffect = null;
        temCacheItemlist = [];
    }

    /// <summary>Somebody who joins, and gear that is good, has a moment of its own.</summary>
    private static bool IsSmallThing(ItemData thing) => (ItemType)thing.Node.types switch
    {
        ItemType.HeroCard or ItemType.Skin or ItemType.Mount or ItemType.Pet => false,
        ItemType.SoulStone => StoryWay.IsOn || !UI_Setting.IsQuiet, // later they come every day
        ItemType.Equip or ItemType.Rune or ItemType.RandomEquipment => thing.Node.grade < (int)GradeType.Purple,
        _ => true,
    };

    /// <summary>What only passes is read in a moment: nails and handles go into the bag without a word, if there is anything else, and a task promises what it will tell of.</summary>
    internal static List<ItemData> WorthAWord(List<ItemData> things) =>
        things.FindAll(static thing => thing.Node.types is not ((int)ItemType.Material or (int)ItemType.MaterialChip)) is { Count: > 0 } told ? told : things;

    /// <summary>More of the same adds up, other things stand beside it; what finds no room there sends the first ones on their way.</summary>
    private void Join()
    {
        var all = temCacheItemlist.Concat(Tasks.itemlist).GroupBy(static thing => thing.Id).Select(static same => new ItemData(same.Key) { Count = same.Sum(static thing => thing.Count) }).ToList();
        if (all.Count <= LineSize && Tasks.itemlist.TrueForAll(IsSmallThing))
        {
            Tasks.itemlist.Clear();
            temCacheItemlist = all;
            ShowRewardItems();
        }
        else
        {
            OnClose();
        }
    }

    private static void Blur(bool isOn)
    {
        if (World.FindByTag(Camera.MainTag)?.GetComponent<BlurEffect>() is { } blur)
            (blur.Iterations, blur.Enabled) = (1, isOn);
    }

    private static void SetActive(SceneObject? effect, bool isOn)
    {
        if (effect != null)
            effect.Active = isOn;
    }

    private void CopyRewardItemData()
    {
        if (Tasks.itemlist.Exists(static thing => !ThingUse.IsEarly(thing)))
            Tasks.itemlist.RemoveAll(ThingUse.IsEarly);
        temCacheItemlist = [.. Tasks.itemlist.Take(PageSize)];
        Tasks.itemlist.RemoveRange(0, temCacheItemlist.Count);
        (opened, Tasks.chest, reason.Text, Tasks.chestReason) = (Tasks.chest, null, Tasks.chestReason, "");
        ShowRewardItems();
    }

    /// <summary>Nobody gets a chest so often that they wouldn't look into it.</summary>
    private float Stays(bool isSmall)
    {
        if (opened != null && StoryWay.IsOn)
            return StoryWay.IsHurried ? UntilTakenOnWay : UntilTaken;
        return StoryWay.IsHurried || isSmall ? UntilPassed : StoryWay.IsOn ? UntilTakenOnWay : UntilTaken;
    }

    private void ShowRewardItems()
    {
        shownAt = Time.Seconds;
        CancelCalls(TakeByItself);
        var isSmall = IsSmall;
        var passes = isSmall && opened == null;
        var things = passes ? WorthAWord(temCacheItemlist) : temCacheItemlist;
        var count = things.Count;
        isUnseen = passes && IsUnseen(temCacheItemlist);
        Fade();
        if (count <= LineSize && Tasks.showResult == 0)
            CallLater(TakeByItself, isUnseen ? EffectDelay : Stays(isSmall));
        foreach (var part in Object.Children.Where(part => part != multList.Object && (passes || !IsDecoration(part))))
            part.Active = (part == strip) == passes;
        var share = passes ? StripShare : opened != null && count <= LineSize ? ChestShare : 1;
        strip.GetComponent<Sprite>()!.Width = StripEdge + Math.Min(count, LineSize) * StripPerThing;
        multList.Object.LocalScale = Vector3.One * share;
        multList.Object.LocalPosition = new Vector3(Starts[Math.Min(count, LineSize) - 1] * share, passes ? StripTop : Top, 0);
        multList.InSize(count, LineSize);
        multList.Info([.. things]);
        DrawUp(count > LineSize || passes ? 0 : LineHeight);
        if (passes)
            Object.LocalPosition += Vector3.UnitX * Math.Min(StripAside, StripFarthest - strip.GetComponent<Sprite>()!.Width / 2);
        Blur(!passes);
        ShowChest();
        if (Tasks.showResult is not (>= 0 and <= 2))
            return;
        SetActive(winEffect, Tasks.showResult == 1);
        SetActive(loseEffect, Tasks.showResult == 2);
    }

    /// <summary>What lay in a chest comes out of it.</summary>
    private void ShowChest()
    {
        multList.Object.Active = opened == null;
        if (opened == null)
        {
            chest.Object.Active = false;
            Arrival.Play(multList.Object, multList.ItemList());
            return;
        }

        title.Active = false;
        if (StoryWay.IsOn && GameLibrary.IsMajorScene() && !Control.HasFullScreenUIActive())
            square = Homecoming.OpenChest();
        if (square != null)
        {
            OpenOnSquare();
            return;
        }

        if (reason.Text.Length > 0)
            closebtn.Object.LocalPosition -= Vector3.UnitY * BelowReason;
        shownAt = float.PositiveInfinity; // nobody takes what hasn't come out yet
        chest.Play(opened, () =>
        {
            shownAt = Time.Seconds;
            multList.Object.Active = true;
            Arrival.Play(multList.Object, multList.ItemList(), chest.Object.Position);
        });
    }

    /// <summary>The chest stands among those who are home: nothing lies over them but what was in it. It passes by itself, or at a touch.</summary>
    private void OpenOnSquare()
    {
        foreach (var part in new[] { band.Object, Object.Find("Upper")!, Object.Find("Lower")!, closebtn.Object })
            part.Active = false;
        veil.Alpha = Clear;
        Object.LocalPosition = Vector3.Zero;
        var count = Math.Min(temCacheItemlist.Count, LineSize);
        (multList.Object.LocalScale, multList.Object.LocalPosition) = (Vector3.One, new Vector3(Starts[count - 1], StripTop, 0));
        Blur(false);
        UIDialogue.ShowTown(false);
        CancelCalls(TakeByItself);
        shownAt = float.PositiveInfinity;
        // There is room for one line: a single thing says in it what it leads to, of several a touch tells.
        foreach (var thing in multList.ItemList() ?? [])
        {
            var name = thing.GetComponent<TaskItemOnTaskReward>()!.itemnamelab;
            if (count == 1)
                name.Resize(OneLine, LineOfText);
            else
                name.Text = "";
        }

        var words = reason.Text;
        reason.Text = "";
        chest.PlayOutside(words, Homecoming.Opens, () =>
        {
            shownAt = Time.Seconds;
            multList.Object.Active = true;
            Arrival.Play(multList.Object, multList.ItemList(), chest.Object.Position);
            CallLater(TakeByItself, StoryWay.IsHurried ? UntilPassed : UntilTaken - Homecoming.Opens);
        });
    }

    private void LeaveSquare()
    {
        if (square == null)
            return;
        square.Leave();
        square = null;
        veil.Alpha = 1;
    }

    /// <summary>What comes and goes with the result.</summary>
    private bool IsDecoration(SceneObject part) => part == winEffect || part == loseEffect || part == rewardEffect || part == rechargeEffect;

    private void DrawUp(float by)
    {
        Object.LocalPosition = new Vector3(0, -by / 2, 0);
        band.Height = bandHeight - by;
        foreach (var (thing, y) in below)
            thing.LocalPosition = thing.LocalPosition with { Y = y + by };
    }

    private void ShowHeroEffectType()
    {
        if (rewardEffect == null || strip.Active || opened != null)
            return;
        rewardEffect.Active = true;
        SetActive(rechargeEffect, true);
    }

    /// <summary>A tap anywhere takes the things, too, once they can have been seen.</summary>
    private void TapBeside()
    {
        if (closebtn.onClick is not null && (isUnseen || Time.Seconds - shownAt > SeenSeconds))
            OnClose();
    }

    /// <summary>Who comes home is greeted first: what was earned meanwhile waits for the end of that picture.</summary>
    private static bool IsGreeting => Control.GetUIObject(UIPanelID.UIBells) != null;

    protected override void OnFrame()
    {
        base.OnFrame();
        Fade();
    }

    private void Fade()
    {
        if (Object.GetComponent<Panel>() is { } panel)
            panel.Alpha = IsGreeting || isUnseen ? 0 : 1;
    }

    private void TakeByItself()
    {
        if (IsGreeting)
        {
            CallLater(TakeByItself, UntilPassed);
            return;
        }

        if (Object.ActiveInTree && GameLibrary.IsMajorOrYwScene())
            TapBeside();
    }

    private static void TellWhatItBrought()
    {
        if (Global.isMainCityUpgrade)
        {
            Global.isMainCityUpgrade = false;
            UIUpgrade.Celebrate();
        }
        else
        {
            Game.Instance.Alive()?.IsShowUnlock();
        }
    }

    /// <summary>On the way to the next fight the town's buttons are away: it would fly to nowhere, across who talks.</summary>
    private void LetFly()
    {
        if (!StoryWay.IsOn)
            Control.ShowGUI(UIPanelID.UIRewardTweenEffectPanel, EnumOpenUIType.HalfOrChild, false, [temCacheItemlist, strip.Active ? strip.Position : null]);
    }

    private void OnClose()
    {
        BuriedPointMgr.BuriedPointCall(ModuleType.Task, ModuleInstructType.GetTask_Reward, true, $"taskID: {TaskManager.MainTask?.missionid ?? 0}");
        LeaveSquare();
        if (Tasks.itemlist.Count > 0)
        {
            LetFly();
            CopyRewardItemData();
            return;
        }

        Tasks.showResult = 0;
        GuideManager.Single().SetObject(Object);
        closebtn.onClick = null;
        Control.HideGUI(GetUIKey());
        // Who takes one reward after another stays on their page: the town tells of levels and of what has opened once it is seen again.
        var tells = !GameLibrary.IsMajorScene() || !Control.HasFullScreenUIActive();
        if (!tells || !Global.isMainCityUpgrade) // nothing flies across the page of a new level
            LetFly();
        if (tells)
            TellWhatItBrought();

        UITaskTracker.instance.Alive()?.CheckLastTask();
        UIExpeditionMgr.Instance.OnRewardsSeen();
    }
}

/// <summary>A thing that was earned.</summary>
public sealed class TaskItemOnTaskReward : GUISingleItemList
{
    private const int NameLayout = 110011;
    private const int Experience = 114000300;

    /// <summary>The rewards on the screen hold experience, which will fly to its bar.</summary>
    public static bool HasExpItem;

    public Label itemnamelab;
    public GUISingleSprite itemicon;
    public GUISingleSprite qualityframe;
    public GUISingleLabel itemcount;

    private Sprite debris;
    private SceneObject ziEffect;
    private SceneObject chengEffect;
    private bool isExperience;

    public override void Info(object? obj)
    {
        if (obj is not ItemData item)
            return;
        isExperience = item.Id == Experience;
        HasExpItem |= isExperience;
        var row = item.Node;
        itemnamelab.Text = ThingUse.Of(item);
        FerrowUtil.SetLabelConfig(itemnamelab, NameLayout);
        itemnamelab.Colour = FerrowUtil.GetRGBAColorByGrade(row.grade, 0);
        ItemData.ShowCorner(debris, row.types == (int)ItemType.Debris ? "" : DataHelp.CheckCorner(row.types));
        ItemLook.DrawIcon(itemicon.Sprite, item);
        itemcount.text = FerrowUtil.Amount(item.Count);
        qualityframe.spriteName = ItemData.GetFrameByGradeType(row.grade);
        ziEffect.Active = row.grade == (int)GradeType.Purple;
        chengEffect.Active = row.grade == (int)GradeType.Gold;
    }

    protected override void InitItem()
    {
        debris = Object.Find("Debris")!.GetComponent<Sprite>()!;
        ziEffect = Object.Find("UI_HDJL_01")!;
        chengEffect = Object.Find("UI_HDJL_02")!;
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        if (!isExperience)
            return;
        HasExpItem = false;
        var place = Object.Position;
        AcquireExperience.Instance.ShowExperienceEff(place.X, place.Y, place.Z);
    }
}
