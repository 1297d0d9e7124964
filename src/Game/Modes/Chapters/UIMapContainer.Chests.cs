using System.Globalization;
using Harbour.Engine;

namespace Harbour.Game;

// Chests that open for a page's stars, and the dots that lead to those that wait.
public sealed partial class UIMapContainer
{
    private const int RedPointOfMap = (int)EnumMainRedPoint.RD_Level * RedPointManager.ValueLayer1;

    /// <summary>Elite levels have opened at which the player hasn't looked yet: the server knows.</summary>
    public const int RedPointOfElite = RedPointOfMap + Elite * RedPointManager.ValueLayer2;

    public GUISingleProgressBar PbStarsGot;
    public Label PbStarsGotLabel;

    /// <summary>The page's three chests.</summary>
    public RewardButton[] RewardButtons;

    /// <summary>On the buttons of the normal and the elite page.</summary>
    public RedPoint[] RPointButton;

    /// <summary>On the ways to the chapters before and behind this one.</summary>
    public RedPoint LeftRPoint, RightRPoint;

    /// <summary>What the last chest holds, beside it.</summary>
    public SceneObject boxRewardHintParent;
    public Sprite boxRewardHintSprite;
    public Label boxRewardHintLabel;

    public TipsLevel tips;

    /// <summary>Whether a chest of the page can be opened.</summary>
    public static bool IsHaveGetBox(MapNode map, int type)
    {
        var stars = GetStarsNum(map, type);
        return ChestsOf(map, type).Any(chest => chest.IsReady(stars));
    }

    /// <summary>How many more stars of a page open its next chest; 0 when they open all.</summary>
    internal static int StarsToChest(MapNode map, int type)
    {
        var stars = GetStarsNum(map, type);
        return ChestsOf(map, type).Select(chest => chest.Stars - stars).Where(static missing => missing > 0).DefaultIfEmpty().Min();
    }

    /// <summary>The city's way to the map shows whether a chest or a new elite page waits anywhere.</summary>
    public static void RefreshBoxBackCityRPoint()
    {
        var waits = HasNewElite || Chapters().Any(static map => IsHaveGetBox(map, Normal) || IsHaveGetBox(map, Elite));
        RedPointManager.Instance.RefreshRedPointData(RedPointOfMap, waits ? 1 : 0);
        RedPointManager.Instance.DoRefreshRedPoint(RedPointOfMap);
    }

    private static bool HasNewElite => RedPointManager.Instance.IsShowRedPoint(RedPointOfElite);

    /// <summary>The chapter whose elite levels have opened last, until the player has seen them; else 0.</summary>
    private static int NewElite => HasNewElite ? Chapters().LastOrDefault(CheckElite)?.MapId ?? 0 : 0;

    private static void SeeElite()
    {
        ClientSendDataMgr.GetSingle().GetBattleSend().SendSeenElite();
        RedPointManager.Instance.RefreshRedPointData(RedPointOfElite, 0);
    }

    internal static IEnumerable<Chest> ChestsOf(MapNode map, int type) =>
        (GameLibrary.mapBox.GetValueOrDefault(map.MapId + type) ?? []).Select(static values => new Chest(values));

    /// <summary>All chapters that the player knows, in their order.</summary>
    internal static IEnumerable<MapNode> Chapters() =>
        GameLibrary.mapOrdinary.Keys.Order().Select(RowOf).OfType<MapNode>();

    /// <summary>Each third of the bar leads to one chest.</summary>
    private static float ShareOf(int stars, int[] goals)
    {
        var before = 0;
        for (var i = 0; i < goals.Length; before = goals[i++])
        {
            if (stars < goals[i])
                return (i + (stars - before) / (float)(goals[i] - before)) / goals.Length;
        }

        return 1;
    }

    /// <summary>A chest was opened.</summary>
    internal void RefreshBox()
    {
        if (mCurMap is { } map)
            RefreshBox(map);
    }

    private void RefreshBox(MapNode map)
    {
        var (stars, all) = (GetStarsNum(map, mCurMapType), LevelsOf(map, mCurMapType).Length * StarsOfLevel);
        PbStarsGotLabel.Text = string.Create(CultureInfo.InvariantCulture, $"[2dd740]{stars}[-]/{all}");
        var chests = ChestsOf(map, mCurMapType).ToArray();
        PbStarsGot.InValue(all * ShareOf(stars, [.. chests.Select(static chest => chest.Stars)]), all);
        for (var i = 0; i < RewardButtons.Length; i++)
        {
            RewardButtons[i].Object.Active = i < chests.Length;
            if (i < chests.Length)
                RewardButtons[i].RefreshUI(chests[i], i, stars, OnBoxPress, OnBoxHover);
        }

        SetBoxRewardHint(chests.LastOrDefault());
        tips.CloseUI();
        // To a new elite page the arrows lead from where one is; past elite levels that aren't won, only those of the ordinary pages do.
        var (newElite, canGoOn) = (NewElite, IsDone(map, mCurMapType));
        RPointButton[Normal - 1].IsShow = newElite > map.MapId && !canGoOn || Chapters().Any(static chapter => IsHaveGetBox(chapter, Normal));
        RPointButton[Elite - 1].IsShow = CheckElite(map) && (newElite == map.MapId || Chapters().Any(static chapter => IsHaveGetBox(chapter, Elite)));
        LeftRPoint.IsShow = newElite > 0 && newElite < map.MapId || Chapters().Any(chapter => chapter.MapId < map.MapId && IsHaveGetBox(chapter, mCurMapType));
        RightRPoint.IsShow = canGoOn && (newElite > map.MapId || Chapters().Any(chapter => chapter.MapId > map.MapId && IsHaveGetBox(chapter, mCurMapType)));
        RefreshBoxBackCityRPoint();
    }

    private void SetBoxRewardHint(Chest? chest)
    {
        boxRewardHintParent.Active = chest is { IsOpen: false } and ({ Diamonds: > 0 } or { Gold: > 0 });
        if (chest == null)
            return;
        var isDiamonds = chest.Diamonds > 0;
        boxRewardHintSprite.SpriteName = isDiamonds ? "zuanshi" : "jinbi";
        boxRewardHintLabel.Text = FerrowUtil.Amount(isDiamonds ? chest.Diamonds : chest.Gold);
    }

    /// <summary>A chest that is still closed tells what it holds; one that is ready opens.</summary>
    private void OnBoxPress(RewardButton button, bool isDown)
    {
        var chest = button.info!;
        if (!isDown || mCurMap is not { } map)
        {
            tips.CloseUI();
            return;
        }

        var stars = GetStarsNum(map, mCurMapType);
        if (!chest.IsReady(stars))
        {
            tips.RefreshUI(chest, stars, button.Object);
            return;
        }

        tips.CloseUI();
        button.Wobble(false);
        StarChests.Open(map, mCurMapType, chest, Array.IndexOf(RewardButtons, button));
    }

    /// <summary>A chest that a closing panel uncovers below a resting pointer has nothing to tell.</summary>
    private void OnBoxHover(RewardButton button, bool isOver)
    {
        if (isOver && Input.PointerDelta != default && mCurMap is { } map)
            tips.RefreshUI(button.info!, GetStarsNum(map, mCurMapType), button.Object);
        else
            tips.CloseUI();
    }
}
