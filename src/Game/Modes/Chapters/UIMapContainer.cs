using System.Collections;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// Shows a chapter on its normal or its elite page, and leads to the others. Its chests have a file of their own.
/// </summary>
public sealed partial class UIMapContainer : Component
{
    private const string Pages = "Prefab/Maps/Map";
    private const int ChapterStep = 100, FirstTwo = 2 * ChapterStep;
    private const int Normal = 1;
    private const int Elite = 2;
    private const int ThisChapterFirst = 101143;
    private const int EliteFunction = 10;
    private const int StarsOfLevel = 3;
    private const float GlorySeconds = 2.5f;

    /// <summary>On the way through the story one has time for the last picture of a chapter, and goes on sooner by any press; nobody means to before they have seen it.</summary>
    private const float GlorySeen = 1.5f, GloryOnWay = 11;

    public GUISingleButton BtnBack, BtnPrev, BtnNext, BtnNormal, BtnElite, btnReward;
    public Label LaMapName, LaMapName2;

    /// <summary>Lies around the button of the page that is shown.</summary>
    public SceneObject btnEffect;

    private static UIMapContainer? live;

    private MapNode? mCurMap;
    private int mCurMapType = Normal;
    private UIMap? CurrentMap;
    private bool isCelebrating;

    public static UIMapContainer? instance => live.Alive();

    /// <summary>The chapter that is shown; 0 for none.</summary>
    public int Chapter => mCurMap?.MapId ?? 0;

    /// <summary>1 for the normal page, 2 for the elite one.</summary>
    public int Page => mCurMapType;

    /// <summary>Draws a chapter: 1 its normal levels, 2 its elite ones.</summary>
    public void RefreshUI(MapNode? map, int sceneType)
    {
        if (map == null || Resources.Load<SceneObject>(Pages + (map.MapId + sceneType - 1)) is not { } template)
        {
            Control.HideGUI(UIPanelID.UILevel);
            return;
        }

        (mCurMap, mCurMapType) = (map, sceneType);
        (Global.LastMapID, Global.LastMapType) = (map.MapId, sceneType);
        if (sceneType == Elite && map.MapId == NewElite)
            SeeElite();
        if (CurrentMap != null)
            CurrentMap.Object.DestroyNow();
        var page = template.Copy();
        page.SetParent(Object, Keep.Nothing);
        CurrentMap = page.GetComponent<UIMap>()!;
        LaMapName.Text = map.MapName ?? "";
        LaMapName2.Text = FerrowUtil.GetLanguageConfigValue(map.map_name + "_2");
        LaMapName.Object.Parent.Alive()?.GetComponent<Table>()?.LayOut();
        btnEffect.SetParent(sceneType == Elite ? BtnElite.Object : BtnNormal.Object, Keep.Local);
        SetPrevAndNextBtn();
    }

    internal void ShowPage(bool isShown)
    {
        if (CurrentMap != null)
            CurrentMap.Object.Active = isShown;
    }

    /// <summary>Draws what may have changed on the page: its levels, chests and ways.</summary>
    public void SetPrevAndNextBtn()
    {
        if (mCurMap is not { } map || CurrentMap == null)
            return;
        CurrentMap.RefreshUI(map, mCurMapType, ShowSceneEntry);
        Look(BtnPrev, map.MapId > ChapterStep);
        Look(BtnNext, IsDone(map, mCurMapType) && Player.worldMap.Contains(map.MapId + ChapterStep));
        Look(BtnElite, CheckElite(map));
        BtnElite.Object.Find("Closed")!.Active = !CheckElite(map);
        RefreshBox(map);
        RewardReflsh(map);
    }

    /// <summary>A level on the page was chosen. While the map only waits to be left for the story in town, none opens.</summary>
    public void ShowSceneEntry(SceneNode scene)
    {
        if (UIRewardHandle.times != 0)
            ShowSceneEntry(scene, false);
    }

    /// <param name="isBegun">The same team goes in at once.</param>
    /// <param name="isTold">So it does if there is nothing to decide.</param>
    public void ShowSceneEntry(SceneNode scene, bool isBegun, bool isTold = false) =>
        Control.ShowGUI(UIPanelID.SceneEntry, [scene, OpenSourceType.Dungeons, true, isBegun, isTold]);

    /// <summary>A chapter that was just finished gets its moment, and then its reward.</summary>
    public void Celebrate()
    {
        if (UIRewardHandle.times != 0 || isCelebrating)
            return;
        isCelebrating = true;
        StartRoutine(ShowGlory());
    }

    /// <summary>After a later chapter one sees where the story goes on.</summary>
    public void ShowNext()
    {
        if (mCurMap != null && IsDone(mCurMap, mCurMapType) && Player.CanEnterMap.Contains(mCurMap.MapId + ChapterStep))
            Turn(ChapterStep);
    }

    /// <summary>Leaves the map.</summary>
    public void OnBack()
    {
        UISceneEntry.Instance?.OnBackBtn();
        SublineTaskManager.Instance.Leave();
        Global.isSaoDang = false;
        Control.HideGUI(UIPanelID.UILevel);
        Control.PlayBGmByClose(UIPanelID.UILevel);
    }

    /// <summary>How a chapter's levels are numbered: those of the page, in their order.</summary>
    internal static long[] LevelsOf(MapNode map, int type) => (type == Elite ? map.elite : map.ordinary) ?? [];

    internal static int GetStarsNum(MapNode map, int type) =>
        LevelsOf(map, type).Sum(static level => Math.Max(0, GameLibrary.LevelStar((int)level)));

    /// <summary>Each level of the page was won.</summary>
    internal static bool IsDone(MapNode map, int type) => LevelsOf(map, type).All(static level => GameLibrary.LevelStar((int)level) > 0);

    protected override void OnCreated() => live = this;

    protected override void OnStarted()
    {
        BtnBack.onClick = OnBack;
        BtnPrev.onClick = () => Turn(-ChapterStep);
        BtnNext.onClick = OnNextMap;
        BtnNormal.onClick = () => Switch(Normal);
        BtnElite.onClick = OnElite;
        btnReward.onClick = () => ShowReward();
    }

    private static playerData Player => playerData.GetInstance();

    private static MapNode? RowOf(int id) => Tables.Row<MapNode>(id);

    /// <summary>The first two chapters open their elite levels together.</summary>
    internal static bool CheckElite(MapNode map) => map.MapId > FirstTwo
        ? IsDone(map, Normal)
        : CityWays.IsOpen(EliteFunction) && RowOf(ChapterStep) is { } first && IsDone(first, Normal) && RowOf(FirstTwo) is { } second && IsDone(second, Normal);

    /// <summary>A grey button can still be touched: it says why.</summary>
    private static void Look(GUISingleButton button, bool isOpen)
    {
        if (button.GetComponent<Sprite>() is { } sprite)
            sprite.Grey = !isOpen;
    }

    private static void Tell(string? why) => Control.ShowGUI(UIPanelID.UIPromptBox, [why ?? ""]);

    private static string? TipOf(int function) => Tables.Row<UnLockFunctionNode>(function)?.limit_tip;

    private void Turn(int by)
    {
        SublineTaskManager.Instance.Leave();
        if (mCurMap != null && RowOf(mCurMap.MapId + by) is { } map)
            RefreshUI(map, mCurMapType);
    }

    private void OnNextMap()
    {
        if (mCurMap == null || RowOf(mCurMap.MapId + ChapterStep) is not { } next)
            return;
        if (!DataDefine.isSkipFunction && !IsDone(mCurMap, mCurMapType))
            Tell(TI18N.GetLang(102489));
        else if (!DataDefine.isSkipFunction && !Player.CanEnterMap.Contains(next.MapId))
            Tell(TipOf(next.system_id));
        else if (!DataDefine.isSkipFunction && mCurMapType == Elite && !CheckElite(next))
            Tell(TI18N.GetLang(102500));
        else
            Turn(ChapterStep);
    }

    private void Switch(int type)
    {
        if (mCurMapType != type)
            RefreshUI(mCurMap, type);
    }

    private void OnElite()
    {
        if (mCurMap == null)
            return;
        if (CheckElite(mCurMap))
            Switch(Elite);
        else
            Tell(WhyNoElite(mCurMap));
    }

    private static string? WhyNoElite(MapNode map) => map.MapId > FirstTwo ? TI18N.GetLang(ThisChapterFirst) : TipOf(EliteFunction);

    /// <summary>The button of the chapter's reward calls for attention while there is something to win.</summary>
    private void RewardReflsh(MapNode map)
    {
        btnReward.Object.Active = (mCurMapType == Elite ? map.elite_chapter_reward : map.chapter_reward) is { Length: > 0 };
        btnReward.GetComponent<BtnRewardCD>()?.RewardClooect(IsDone(map, mCurMapType));
    }

    private void ShowReward()
    {
        if (UIRewardHandle.times != 0)
            (UIRewardHandle.mapID, UIRewardHandle.types) = (Chapter, mCurMapType);
        CityWays.OpenBeside(UIPanelID.UIRewardPanel);
    }

    private static bool HasGoneOn => Input.PointerWentDown || Input.WentDown(Key.Enter) || Input.WentDown(Key.Space) || Input.WentDown(Key.Escape);

    private IEnumerator ShowGlory()
    {
        CityWays.OpenBeside(UIPanelID.UI_tongguan_ef);
        var isOnWay = StoryWay.IsOn && UIRewardHandle.mapID <= UIRewardHandle.LastOfFirstMaps; // what it has brought lies on the picture
        var since = Time.RealSeconds;
        while (Time.RealSeconds - since < (isOnWay ? GloryOnWay : GlorySeconds) && !(isOnWay && Time.RealSeconds - since > GlorySeen && HasGoneOn))
            yield return null;
        Control.HideGUI(UIPanelID.UI_tongguan_ef);
        isCelebrating = false;
        if (isOnWay)
        {
            UIRewardEntry.Take();
            UIRewardHandle.LeaveFirstMaps(); // nobody begins to read a map that goes at once
        }
        else
        {
            ShowReward();
        }
    }
}

/// <summary>Lets the button of a chapter's reward call for attention: two seconds of dancing, five of rest.</summary>
public sealed class BtnRewardCD : Component
{
    public float CDTime = 5;
    public float CHIXUTime = 2;

    private float startTime;
    private bool isTrue = true, isDancing;

    /// <summary>Whether the reward was received: then the button stays still.</summary>
    public void RewardClooect(bool isTrue)
    {
        (this.isTrue, startTime) = (isTrue, 0);
        Dance(!isTrue);
    }

    protected override void OnFrame()
    {
        if (isTrue)
            return;
        startTime = (startTime + Time.RealDelta) % (CHIXUTime + CDTime);
        Dance(startTime < CHIXUTime);
    }

    private void Dance(bool isOn)
    {
        if (isDancing == isOn)
            return;
        isDancing = isOn;
        Attention.Call(Object, isOn);
    }
}
