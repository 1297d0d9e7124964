/*
 * Shows a hero with the friends bonded to them and, for one picked friend, what the bond gives
 * now, what its next level gives and which grade and star that level asks for. ShowHandler runs
 * CreateItem, which loads the selected hero into hd and hands the friends to the DestinyItem
 * slots, then picks the first friend through RefreshData. A click on a slot's icon comes back to
 * RefreshData through the static instance, which Init sets. The attribute texts are read from
 * currentHeroData, the friend picked last. Page and slots share Needed, so both measure a friend
 * against the same thresholds.
 */
using Harbour.Engine;
using PB_Datas;

namespace Harbour.Game;

/// <summary>The page that tells which friends make a hero stronger, and what brings each bond further.</summary>
public sealed class HeroDestiny : GUIBase
{
    /// <summary>
    /// Opens a colour that a later [-] has to close. Good marks a bonus in force or a condition
    /// that is met, Quiet one that is still ahead.
    /// </summary>
    private const string Good = "[2dd74f]";
    private const string Quiet = "[c3c3c3]";
    private const string Mark = "◆  ";

    /// <summary>Texts that name a condition: the first, and how many there are.</summary>
    private const int FirstGrade = 100241;
    private const int Grades = 5;

    public static HeroDestiny? instance;

    public SceneObject? currentObj;
    public HeroData? currentHeroData;

    public GUISingleSprite icon, frame;
    public GUISingleLabel levelLabel;

    /// <summary>A slot for each friend.</summary>
    public List<DestinyItem> heroList = [];
    public int[] fate_hero = [];
    public List<SceneObject> star = [];
    public HeroData? hd;
    public List<HeroData> fateHeroList = [];

    private Sprite clickSprite;
    private Label destinyLevel, destinyInfo, currentAdd, nextAdd, gradInfo, starInfo;
    private Grid grid;

    private static playerData Player => playerData.GetInstance();

    public override UIPanelID GetUIKey() => UIPanelID.HeroDestiny;

    /// <summary>A friend's next bond level asks for this grade and star.</summary>
    public static (int Grade, int Star) Needed(int level) => (2 * level + 2, level + 1);

    /// <summary>The bond gives nothing more at further levels.</summary>
    public static bool IsComplete(HeroData friend) => friend.destinyLevel >= (friend.node?.attributeValue?.value.Count ?? 0);

    /// <summary>Shows the hero and all friends.</summary>
    public void CreateItem()
    {
        if (Global.selectHero is not { } selected)
            return;
        // The player's own record goes first; a hero the player lacks is shown from the selection
        // itself.
        hd = Player.GetHeroDataByID(selected.id) ?? selected;
        if (hd.heroSkin is { } skin)
        {
            icon.uiAtlas = ResourceManager.Instance.GetUIAtlas(skin.headIconAtlas);
            icon.spriteName = skin.iconName;
        }

        levelLabel.text = $"{hd.lvl}";
        frame.spriteName = GoodsDataOperation.Instance.GetFrameByGrade(hd.grade);
        ShowStars(star, grid, hd);
        fate_hero = [.. hd.node?.fateHero?.value ?? []];
        // Keeps the order of the table, because index i ties friend, slot and row together below.
        // A friend the player lacks gets a fresh HeroData, so that the slot still has something to
        // show.
        fateHeroList = [.. fate_hero.Select(static id => Player.GetHeroDataByID(id) ?? new HeroData(id))];
        foreach (var (i, slot) in heroList.Index())
        {
            // With 3 friends and 5 slots, Row1 to Row3 are on and the last two slots go off with
            // their rows. A slot added to heroList needs a Row object of its number.
            slot.Object.Active = Object.Find($"Row{i + 1}")!.Active = i < fateHeroList.Count;
            if (i < fateHeroList.Count)
                slot.Info(fateHeroList[i]);
        }
    }

    /// <summary>Tells about the bond with one of them.</summary>
    public void RefreshData(SceneObject? currentObj, HeroData? currentHeroData)
    {
        this.currentObj = currentObj;
        if (currentObj == null)
            return;
        // Set before the texts are built: GetAttributeStringValue and GetAttributeValue read this
        // field, not the parameter.
        this.currentHeroData = currentHeroData;
        clickSprite.Object.LocalPosition = currentObj.LocalPosition;
        clickSprite.Enabled = true;
        // Without a table row for the hero or the friend the marker has moved, but the texts stay
        // as they were.
        if (hd?.node is not { } own || currentHeroData?.node is not { } row)
            return;
        var level = currentHeroData.destinyLevel;
        destinyLevel.Text = TI18N.GetLang(100230) + level + TI18N.GetLang(100231);
        destinyInfo.Text =
            $"{Quiet}{TI18N.GetLang(100232)}[-][ffba4d]{row.name()}[-]{TI18N.GetLang(100233)}{own.name()}{TI18N.GetLang(100234)}";
        FerrowUtil.SetLabelConfig(destinyInfo, 100233);
        if (!currentHeroData.isHas)
        {
            currentAdd.Text = TI18N.GetLang(100237);
            nextAdd.Text = TI18N.GetLang(100238);
            gradInfo.Text = TI18N.GetLang(100239) + row.name() + TI18N.GetLang(100240);
            starInfo.Text = " ";
            return;
        }

        // With five values in the table, a bond at level 2 shows values 2 and 3; at level 5 the
        // closing texts stand in place of a next value and its needs.
        var canGrow = !IsComplete(currentHeroData);
        // The colour opened here is closed by the [-] that GetAttributeStringValue puts at its
        // end.
        currentAdd.Text = Good + Mark + GetAttributeStringValue(row.attributeType, level);
        nextAdd.Text = canGrow ? Quiet + Mark + GetAttributeStringValue(row.attributeType, level + 1) : TI18N.GetLang(100235);
        gradInfo.Text = canGrow ? GetGradeValue(level, currentHeroData.grade) : TI18N.GetLang(100236);
        starInfo.Text = canGrow ? GetStarValue(level, currentHeroData.star) : " ";
    }

    /// <summary>What the present friend's bond gives at a level, with its name. Attributes count from 1 here.</summary>
    public string GetAttributeStringValue(int type, int level)
    {
        // Level 0 gives +0, and a level past the table is held at its last value: 7 becomes 5 when
        // there are five values. An empty table brings the level down to 0, for which
        // GetAttributeValue returns an empty text.
        var value = level < 1 ? "+0" : GetAttributeValue(Math.Min(level,
            currentHeroData?.node?.attributeValue?.value.Count ?? level), type - 1);
        return HeroAttributeData.Instance.GetHeroAttribute(type - 1) + " " + value + "[-]";
    }

    /// <summary>
    /// Here the level counts from 1 and the attribute index from 0, so level 3 reads values[2]. A
    /// level outside the table gives an empty text instead of an exception.
    /// </summary>
    public string GetAttributeValue(int level, int index) =>
        level >= 1 && currentHeroData?.node?.attributeValue?.value is { } values && values.Count >= level
            ? "+" + HeroAttributeData.Instance.AttributeShowHandle(values[level - 1], (AttrType)index)
            : "";

    /// <summary>
    /// At level 1 the bond asks for grade 4, so grade 3 is written in Quiet and grade 4 in Good,
    /// with text 100242. Levels outside 0 to 4 have no text.
    /// </summary>
    public string GetGradeValue(int level, int grade) => level is >= 0 and < Grades
        ? (grade < Needed(level).Grade ? Quiet : Good) + TI18N.GetLang(FirstGrade + level) + "[-]"
        : "";

    public string GetStarValue(int level, int star)
    {
        // The text names the star of the next level, the same number as Needed gives: 3 at level
        // 2. Past the highest star it is returned without colour.
        var text = TI18N.GetLang(100246) + (level + 1) + TI18N.GetLang(100247);
        return level is >= 0 and < GameLibrary.HeroStar ? (star < Needed(level).Star ? Quiet : Good) + text + "[-]" : text;
    }

    public void OnIconClick(int groupIndex)
    {
    }

    /// <summary>As many stars as the hero has, or begins with.</summary>
    internal static void ShowStars(List<SceneObject> stars, Grid grid, HeroData hero)
    {
        var count = hero.isHas ? hero.star : hero.node?.initStar ?? 0;
        foreach (var (i, star) in stars.Index())
            star.Active = i < count;
        // Laid out after the switching, so that the grid works with the final set of stars.
        grid.LayOut();
    }

    protected override void Init()
    {
        instance = this;
        clickSprite = Object.Find<Sprite>("Click");
        destinyLevel = Object.Find<Label>("DestinyLevel");
        destinyInfo = Object.Find<Label>("DestinyInfo");
        currentAdd = Object.Find<Label>("CurrentAdd");
        nextAdd = Object.Find<Label>("NextAdd");
        gradInfo = Object.Find<Label>("GradInfo");
        starInfo = Object.Find<Label>("StarInfo");
        grid = Object.Find<Grid>("Grid");
    }

    protected override void ShowHandler()
    {
        base.ShowHandler();
        CreateItem();
        // Without friends there is nothing to mark. RefreshData turns the marker on again when one
        // is picked.
        clickSprite.Enabled = fateHeroList.Count > 0;
        if (fateHeroList.Count > 0 && heroList.Count > 0)
            RefreshData(heroList[0].Object, fateHeroList[0]);
    }
}

/// <summary>A friend of the hero on that page, and the way to what their bond needs next.</summary>
public sealed class DestinyItem : GUISingleItemList
{
    private const int StarFunction = 50, StarTab = 2;
    private const int GradeFunction = 51, GradeTab = 4;

    public GUISingleSprite icon, frame, line;
    public GUISingleButton? upBtn;

    public HeroData? heroData;

    private readonly List<SceneObject> star = [];
    private Sprite border;
    private Label lvl, friendName;
    private Grid grid;

    /// <summary>
    /// Anything other than a HeroData is ignored, and the slot keeps the friend it had.
    /// </summary>
    public override void Info(object? obj)
    {
        if (obj is not HeroData hero)
            return;
        heroData = hero;
        border.SpriteName = GoodsDataOperation.Instance.GetFrameByGrade(hero.grade);
        if (hero.heroSkin is { } skin)
        {
            // An atlas that isn't found leaves the old one in place, while the icon name is still
            // set.
            if (ResourceManager.Instance.GetUIAtlas(skin.headIconAtlas) is { } atlas)
                icon.uiAtlas = atlas;
            icon.spriteName = skin.iconName;
        }

        lvl.Text = $"{hero.lvl}";
        lvl.Object.Active = hero.isHas;
        friendName.Text = hero.node?.name() ?? "";
        // Reads heroData, so it has to come after the assignment above.
        ShowUpDes();
        foreach (var part in (GUISingleSprite[])[line, frame, icon])
            part.ChangeColor(hero.isHas);
        HeroDestiny.ShowStars(star, grid, hero);
    }

    /// <summary>What the bond needs next: the friend, a star or a grade.</summary>
    public void ShowUpDes()
    {
        if (heroData is not { } hero || upBtn == null)
            return;
        var (grade, stars) = HeroDestiny.Needed(hero.destinyLevel);
        // At bond level 1 an owned friend is ready with star 2 and grade 4. A complete bond counts
        // as ready whatever the star and grade.
        var isReady = hero.isHas && ((hero.star >= stars && hero.grade >= grade) || HeroDestiny.IsComplete(hero));
        // Hidden by a scale of zero, not by Active; the text from before stays on the button.
        upBtn.Object.LocalScale = isReady ? default : System.Numerics.Vector3.One;
        if (!isReady)
            upBtn.text = TI18N.GetLang(!hero.isHas ? 100112 : hero.star < stars ? 100110 : 100111);
    }

    public void OnIconClick() => HeroDestiny.instance.Alive()?.RefreshData(Object, heroData);

    public void UpBtnOnClick()
    {
        if (heroData?.node is not { } row || upBtn == null)
            return;
        var asked = upBtn.text;
        if (asked == TI18N.GetLang(100106))
            CityWays.OpenBeside(UIPanelID.UIGoodsGetWayPanel, (long)row.soulGem);
        else if (asked == TI18N.GetLang(100107))
            GoTo(StarFunction, StarTab);
        else if (asked == TI18N.GetLang(100108))
            GoTo(GradeFunction, GradeTab);
    }

    protected override void InitItem()
    {
        border = GetComponent<Sprite>()!;
        lvl = Object.Find<Label>("LevelLabel");
        friendName = Object.Find<Label>("FriendName");
        grid = Object.Find<Grid>("Grid");
        // Added in ascending order, because ShowStars lights them from the front of the list.
        // Numbers without an object are skipped.
        for (var i = 1; i <= GameLibrary.HeroStar; i++)
        {
            if (Object.Find($"Grid/Star{i}") is { } one)
                star.Add(one);
        }

        icon.onClick = OnIconClick;
        if (upBtn != null)
            upBtn.onClick = UpBtnOnClick;
    }

    /// <summary>The page turns to the friend.</summary>
    private void GoTo(int function, int tab)
    {
        // Enter goes first and can refuse; then the selected hero stays as it was.
        if (!CityWays.Enter(function) || UI_HeroDetaill.instance.Alive() is not { } page)
            return;
        // Set before ChangeHero, which is given no hero. CreateItem reads the same selection, so
        // its next run shows this friend as the hero.
        Global.selectHero = heroData;
        page.ChangeHero();
        page.detailsTab.DefauleIndex = tab;
    }
}
