/*
 * Draws one chapter page at a time and moves between chapters and between normal and elite levels.
 * RefreshUI copies the page template, lets UIMap fill its buttons, then updates the star total and
 * the greying of the ways on. UIMap pairs buttons with level ids by index and hands each tap to
 * ShowSceneEntry through ClickItem. The button handlers work from the chapter and page type last
 * drawn, so they do nothing useful until RefreshUI has run. A star count below 0 marks a closed
 * level throughout.
 */
using System.Globalization;
using Harbour.Engine;
using Oremond;

namespace Harbour.Game;

/// <summary>Shows a chapter on its normal or its elite page, and leads to the others.</summary>
public sealed class UIMapContainer : Component
{
    private const string Pages = "Prefab/Maps/Map";
    /// <summary>
    /// Chapter ids are 100 apart, starting at 100. The page type minus 1 is added for the
    /// template's name: chapter 200 loads Map200 for normal levels and Map201 for elite ones.
    /// </summary>
    private const int ChapterStep = 100;
    private const int Elite = 2;
    private const int EliteFunction = 10;
    private const int StarsOfLevel = 3;

    public GUISingleButton BtnBack, BtnPrev, BtnNext, BtnNormal, BtnElite, btnReward;
    public Label LaMapName, LaMapName2, PbStarsGotLabel;

    /// <summary>
    /// Null until the first successful draw, so the handlers that need a chapter test it first.
    /// </summary>
    private MapNode? mCurMap;
    private int mCurMapType = 1;
    private UIMap? CurrentMap;

    /// <summary>Draws a chapter: 1 its normal levels, 2 its elite ones.</summary>
    public void RefreshUI(MapNode? map, int sceneType)
    {
        // The template is loaded before any field changes: without a chapter or a page the panel
        // closes, and the last chapter drawn stays remembered.
        if (map == null || Resources.Load<SceneObject>(Pages + (map.MapId + sceneType - 1)) is not { } template)
        {
            Control.HideGUI(UIPanelID.UILevel);
            return;
        }

        (mCurMap, mCurMapType) = (map, sceneType);
        (Global.LastMapID, Global.LastMapType) = (map.MapId, sceneType);
        // The old page goes before the new copy is attached, so the two don't lie over each other.
        if (CurrentMap != null)
            CurrentMap.Object.DestroyNow();
        var page = template.Copy();
        page.SetParent(Object, Keep.Nothing);
        CurrentMap = page.GetComponent<UIMap>()!;
        CurrentMap.RefreshUI(map, sceneType, ShowSceneEntry);
        LaMapName.Text = map.MapName ?? "";
        LaMapName2.Text = FerrowUtil.GetLanguageConfigValue(map.map_name + "_2");
        LaMapName.Object.Parent.Alive()?.GetComponent<Table>()?.LayOut();
        var levels = LevelsOf(map, sceneType);
        // Closed levels have negative stars and must not lower the sum: 3, 2 and -1 give 5 of 9.
        var stars = levels.Sum(static level => Math.Max(0, GameLibrary.LevelStar((int)level)));
        PbStarsGotLabel.Text = string.Create(CultureInfo.InvariantCulture, $"[2dd740]{stars}[-]/{levels.Length * StarsOfLevel}");
        Look(BtnPrev, map.MapId > ChapterStep);
        // Next needs stars in every level of the page being shown, so the normal and elite pages
        // of one chapter can differ here.
        Look(BtnNext, IsDone(map, sceneType) && Player.worldMap.Contains(map.MapId + ChapterStep));
        Look(BtnElite, CheckElite(map));
    }

    public void ShowSceneEntry(SceneNode scene) =>
        Control.ShowGUI(UIPanelID.SceneEntry, EnumOpenUIType.HalfOrChild, false, [scene, OpenSourceType.Dungeons]);

    protected override void OnStarted()
    {
        BtnBack.onClick = OnBack;
        BtnPrev.onClick = () => Turn(-ChapterStep);
        BtnNext.onClick = OnNextMap;
        BtnNormal.onClick = () => Switch(1);
        BtnElite.onClick = OnElite;
        btnReward.onClick = static () => CityWays.OpenBeside(UIPanelID.UIRewardPanel);
    }

    private static playerData Player => playerData.GetInstance();

    private static long[] LevelsOf(MapNode map, int type) => type == Elite ? map.elite : map.ordinary;

    /// <summary>
    /// One star in each level is enough. A page without levels counts as done, because All is true
    /// for an empty array.
    /// </summary>
    private static bool IsDone(MapNode map, int type) => LevelsOf(map, type).All(static level => GameLibrary.LevelStar((int)level) > 0);

    private static MapNode? Chapter(int id) => QvDataNodeTable<MapNode>.GetSingleton().FindDataByType(id);

    /// <summary>The first two chapters open their elite levels together.</summary>
    private static bool CheckElite(MapNode map) => map.MapId > 2 * ChapterStep
        ? IsDone(map, 1)
        : Chapter(ChapterStep) is { } first && IsDone(first, 1) && Chapter(2 * ChapterStep) is { } second && IsDone(second, 1);

    /// <summary>A grey button can still be touched: it says why.</summary>
    private static void Look(GUISingleButton button, bool isOpen)
    {
        if (button.GetComponent<Sprite>() is { } sprite)
            sprite.Grey = !isOpen;
    }

    private static void Tell(string? why) => Control.ShowGUI(UIPanelID.UIPromptBox, EnumOpenUIType.HalfOrChild, false, [why ?? ""]);

    private static string? TipOf(int function) => QvDataNodeTable<UnLockFunctionNode>.GetSingleton().FindDataByType(function)?.limit_tip;

    /// <summary>
    /// Keeps the page type while changing chapter. An id without a row leaves the page as it is:
    /// going back from chapter 100 looks for 0.
    /// </summary>
    private void Turn(int by)
    {
        if (mCurMap != null && Chapter(mCurMap.MapId + by) is { } map)
            RefreshUI(map, mCurMapType);
    }

    /// <summary>
    /// Unfinished levels are reported before a closed next chapter, so the player hears one reason
    /// at a time. isSkipFunction passes over both checks, but the next chapter's row must still
    /// exist.
    /// </summary>
    private void OnNextMap()
    {
        if (mCurMap == null || Chapter(mCurMap.MapId + ChapterStep) is not { } next)
            return;
        if (!DataDefine.isSkipFunction && !IsDone(mCurMap, mCurMapType))
            Tell(TI18N.GetLang(102489));
        else if (!DataDefine.isSkipFunction && !Player.CanEnterMap.Contains(next.MapId))
            Tell(TipOf(next.system_id));
        else
            Turn(ChapterStep);
    }

    /// <summary>
    /// Touching the page already open doesn't build it again.
    /// </summary>
    private void Switch(int type)
    {
        if (mCurMapType != type)
            RefreshUI(mCurMap, type);
    }

    /// <summary>
    /// Up to chapter 200 the refusal shows the tip of function 10, as those chapters open together;
    /// later ones depend on their own normal levels and show a text of their own.
    /// </summary>
    private void OnElite()
    {
        if (mCurMap == null)
            return;
        if (CheckElite(mCurMap))
            Switch(Elite);
        else
            Tell(mCurMap.MapId > 2 * ChapterStep ? TI18N.GetLang(101143) : TipOf(EliteFunction));
    }

    private void OnBack()
    {
        UISceneEntry.Instance?.OnBackBtn();
        SublineTaskManager.Instance.Leave();
        Global.isSaoDang = false;
        Control.HideGUI(UIPanelID.UILevel);
        Control.PlayBGmByClose(UIPanelID.UILevel);
    }
}

/// <summary>A chapter's page: a picture with a button for each level.</summary>
public sealed class UIMap : Component
{
    /// <summary>
    /// Button i stands for level i of the chapter's array, so their order in the page matters.
    /// </summary>
    public SceneButton[] SceneButtons;

    /// <summary>
    /// Kept for OnDestroyed, which lets the sheet rest with the page; null when the texture is of
    /// another kind.
    /// </summary>
    private UnitSheet? backdrop;

    public void RefreshUI(MapNode map, int types, Action<SceneNode> choose)
    {
        if (Object.Find("Map1Bg").Alive()?.GetComponent<Picture>() is { } picture)
        {
            picture.Texture = ResourceManager.Instance.GetTexture2D((types == 2 ? map.elite_bg_texture : map.ordinary_bg_texture) ?? "");
            backdrop = picture.Texture as UnitSheet;
        }

        var levels = types == 2 ? map.elite : map.ordinary;
        for (var i = 0; i < SceneButtons.Length; i++)
        {
            // Buttons past the last level, or whose level has no row, are hidden: with 5 buttons
            // and 3 levels, indexes 3 and 4 disappear.
            var row = i < levels.Length ? QvDataNodeTable<SceneNode>.GetSingleton().FindDataByType(levels[i]) : null;
            SceneButtons[i].Object.Active = row != null;
            if (row == null)
                continue;
            SceneButtons[i].RefreshUI(row, GameLibrary.LevelStar(row.SceneId));
            // Each pass has its own row, so every button keeps its own level for the later tap.
            SceneButtons[i].GetComponent<ClickItem>()!.ClickGo = _ => choose(row);
        }
    }

    public static string SceneIcon(int type) => type switch
    {
        1 => "KM", 2 => "MOBA", 3 => "TP", 4 => "KV", 5 => "TD", 6 => "ES", _ => "BOSS",
    };

    protected override void OnDestroyed() => backdrop.Alive()?.Rest();
}

/// <summary>A level on its chapter's page: its kind, name and stars.</summary>
public sealed class SceneButton : Component
{
    public Sprite LevelIcon, LevelBg;
    public Sprite? BossIcon;
    public Sprite[] Stars;
    public Label JYLabel;

    public void RefreshUI(SceneNode scene, int star)
    {
        // Even level ids are elite, odd ones normal.
        var isElite = scene.SceneId % 2 == 0;
        // An empty name and "0" both mean no portrait, and a button without a BossIcon can't show
        // one.
        var hasPortrait = BossIcon != null && scene.icon_name is { Length: > 0 } and not "0";
        JYLabel.Text = scene.SceneName + (isElite ? TI18N.GetLang(hasPortrait ? 101134 : 101135) : "");
        // A portrait outranks the elite mark, which outranks the icon of the game type.
        LevelIcon.SpriteName = hasPortrait ? "BOSS" : isElite ? "JY" : UIMap.SceneIcon(scene.game_type);
        if (BossIcon != null)
            BossIcon.Object.Active = hasPortrait;
        if (hasPortrait)
        {
            // The name chooses the atlas, which must be set to match the sprite: "yx_" anywhere in
            // it takes hero heads, anything else boss heads.
            BossIcon!.Atlas = ResourceManager.Instance.GetUIAtlas(scene.icon_name!.Contains("yx_", StringComparison.Ordinal) ? "UIHeroHead" : "BossHead");
            BossIcon.SpriteName = scene.icon_name;
            BossIcon.Grey = star < 0;
        }

        // A level at 0 stars is open but not yet won, so only negative values grey it and switch
        // off its touch area below.
        LevelIcon.Grey = LevelBg.Grey = star < 0;
        if (GetComponent<HitArea>() is { } area)
            area.Enabled = star >= 0;
        // With 2 stars the first two places get Star1 and the third Star2; a closed level hides
        // them all.
        for (var i = 0; i < Stars.Length; i++)
        {
            Stars[i].Object.Active = star >= 0;
            Stars[i].SpriteName = i < star ? "Star1" : "Star2";
        }
    }
}

/// <summary>Tells of a tap on its object.</summary>
public sealed class ClickItem : Component
{
    /// <summary>
    /// Set while the page is being filled; without it a tap is only counted.
    /// </summary>
    [NotContent] public Action<SceneObject>? ClickGo;

    private void OnClick()
    {
        BuriedPointMgr.BuriedPointCall(ModuleType.Level, ModuleInstructType.Level_LevelBtn, true);
        ClickGo?.Invoke(Object);
    }
}
