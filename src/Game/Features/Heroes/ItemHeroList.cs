/*
 * Fills one row of the hero list from a HeroData. InitUI has to run first, as it finds the parts
 * and the list; Info then looks up the soul stones and the cost row and passes them through fields
 * to ShowPicture and ShowStones. While the list is open, a tap on the icon opens the hero's
 * details, and the summon button hands the hero to HeroCall. Red marks are set in Info and kept up
 * to date by an event between OnEnabled and OnDisabled.
 */
using System.Numerics;
using Harbour.Engine;
using PB_Datas;

namespace Harbour.Game;

/// <summary>A hero's card in the hero list: portrait, level, stars and soul stones, or what it takes to summon them.</summary>
public sealed class ItemHeroList : Component
{

    /// <summary>A badge of the server's; the template may carry one.</summary>
    public RedPoint? RPoint;

    private readonly Sprite[] startList = new Sprite[GameLibrary.HeroStar];
    private GUISingleSprite icon;
    private GUISingleButton summonBtn;
    private Sprite border, play, typeS, suo;
    private Label levelLabel, nameLabel, souStoneL;
    private SceneObject? redPoint;
    private UIHeroList? herolist;
    private HeroData? hd;
    private UpgradeRarityConsumeNode? upgradeRarityConsumeNode;
    /// <summary>
    /// How many soul stones of this hero the player holds; read in Info before ShowStones compares
    /// it with the cost.
    /// </summary>
    private int currentSoul;

    /// <summary>Where a hero's tokens will be told there is room for their level.</summary>
    private const int Level = 100270;
    private const float LevelAside = 16, LevelUp = 14;
    /// <summary>
    /// Where the token label stood the first time. Later moves start from here, so a card that is
    /// filled again doesn't creep further each time.
    /// </summary>
    private Vector3? souStonePlace;

    /// <summary>
    /// False when there was no list at the time of InitUI, and both taps then lead nowhere.
    /// </summary>
    private bool IsListOpen => herolist != null && herolist.Object.ActiveInTree;

    public void InitUI()
    {
        icon = Part<GUISingleSprite>("Icon");
        summonBtn = Part<GUISingleButton>("SummonBtn");
        (border, play, typeS, suo) = (Part<Sprite>("Border"), Part<Sprite>("Play"), Part<Sprite>("Type"), Part<Sprite>("Suo"));
        (levelLabel, nameLabel, souStoneL) = (Part<Label>("LevelLabel"), Part<Label>("NameLabel"), Part<Label>("SouStoneL"));
        for (var i = 0; i < startList.Length; i++)
            startList[i] = Part<Sprite>($"Star{i + 1}");
        redPoint = Object.Find("RedPoint");
        icon.onClick = OnIconClick;
        summonBtn.onClick = OnSummonBtnClick;
        play.Object.Active = false;
        herolist = UIHeroList.instance;
    }

    public void Info(HeroData? hero)
    {
        // The glow from ShowPicture hangs under the border and would pile up when the card is
        // reused. The children are copied first because destroying them can change the collection
        // being walked.
        foreach (var glow in border.Object.Children.ToArray())
            glow.Destroy();
        hd = hero;
        // With no hero, or one without a row, hd is still replaced, but the rest of the card stays
        // as it was.
        if (hero?.node is not { } row)
            return;
        // The guided hero counts as owned. This changes the HeroData that was passed in, and must
        // come before stars, picture, level and stones, which all ask isHas.
        hero.isHas |= hero.id == UIHeroList.GuidedHero;
        Global.allHeroDic.TryAdd(row.ID, row);
        currentSoul = playerData.GetInstance().GetItemCountById(row.soulGem);
        upgradeRarityConsumeNode = Tables.Row<UpgradeRarityConsumeNode>(row.rarity);
        ShowStars(hero.isHas ? hero.star : row.initStar);
        ShowPicture(hero, row);
        // Must be set before ShowStones, which puts the tokens in this label for a hero who can be
        // summoned and empties it when the level moves elsewhere.
        levelLabel.Text = hero.isHas ? FerrowUtil.LevelText(hero.lvl) : "";
        ShowStones(hero);
        nameLabel.Text = GoodsDataOperation.Instance.JointHeroNameColour(row.name(), (GradeType)hero.grade);
        typeS.SpriteName = HeroAttributeData.Instance.GetHeroType(row.rarity);
        Global.isC = true;
        FreshHeroRPoint(RedPointManager.Instance.GetRPointStateByKey(EnumRedPoint.RD_HERO, (int)row.ID));
        if (RPoint == null)
            return;
        RPoint.HeroID = hero.id;
        RPoint.IsShow = RedPointManager.Instance.IsShowHeroRedPoint(hero.id);
    }

    /// <summary>The button that calls this hero, if the card is theirs and they can come.</summary>
    public void FreshHeroRPoint(bool isShow)
    {
        // Switches just the mark on the template, which may lack one. The summon button is decided
        // in ShowStones.
        if (redPoint != null)
            redPoint.Active = isShow;
    }

    protected override void OnEnabled()
    {
        // Rows that come back with an incomplete line-up wait for the next tab.
        if (!Global.isC || Global.playHeroList[1..4].All(static hero => hero != null))
            RedPointManager.Instance.RefreshHeroRedPointEvent += RefreshHeroRedPointList;
    }

    /// <summary>
    /// Taking the handler off is harmless when OnEnabled didn't add it.
    /// </summary>
    protected override void OnDisabled() => RedPointManager.Instance.RefreshHeroRedPointEvent -= RefreshHeroRedPointList;

    private T Part<T>(string name) where T : Component => Object.FindDeep(name)!.GetComponent<T>()!;

    private void RefreshHeroRedPointList(long id) => RedPointControl.Instance.SetHeroRedPointData(RPoint, id);

    /// <summary>The last sprites are lit first.</summary>
    private void ShowStars(int count)
    {
        // With five sprites and two stars, the sprites at indexes 4 and 3 are lit and 2, 1 and 0
        // are grey.
        for (var i = 0; i < startList.Length; i++)
            startList[^(i + 1)].SpriteName = i < count ? "xing" : "xing-hui";
    }

    private void ShowPicture(HeroData hero, HeroPbData row)
    {
        // An owned hero appears in the outfit they wear, others in their default one. If there is
        // none, the icon keeps its sprite.
        if ((hero.isHas ? hero.heroSkin : GameLibrary.GetDefaultHeroSkin(row)) is { } skin)
        {
            icon.uiAtlas = ResourceManager.Instance.GetUIAtlas(skin.iconAtlas);
            icon.spriteName = skin.originalPainting;
        }

        // Black turns the portrait of a hero who isn't owned into a silhouette; the lock and the
        // border for rarity 0 go with it.
        icon.Sprite.Colour = hero.isHas ? Colour.White : Colour.Black;
        suo.Object.Active = !hero.isHas;
        border.SpriteName = HeroAttributeData.Instance.GetHeroTypeBorder(hero.isHas ? row.rarity : 0);
        // The glow is for owned heroes of rarity 3 and above; a missing prefab just leaves it out.
        if (!hero.isHas || row.rarity < 3)
            return;
        var glow = $"Effect/prefabs/UI/{HeroAttributeData.Instance.GetHeroType(row.rarity)}_pinzhikuang_ef";
        if (ResourceManager.Instance.LoadPrefab(glow) is not { } template)
            return;
        var gleam = template.Copy();
        gleam.GetComponentBelow<EffectView>()!.StaysInside = true;
        GameObjectExtending.SetObjParent(gleam, border.Object);
    }

    private void ShowStones(HeroData hero)
    {
        // For an owned hero the star count is the index of the next cost: with 2 stars the entry
        // at index 2 is read. A missing row or entry gives 0, which is why summoning below also
        // asks for the row itself.
        var needed = hero.isHas
            ? upgradeRarityConsumeNode?.stone_num_star?.ElementAtOrDefault(hero.star) ?? 0
            : upgradeRarityConsumeNode?.call_stone_num ?? 0;
        var isComplete = hero.isHas && hero.star >= GameLibrary.HeroStar;
        // At full stars only the stock is shown. Before that, 15 stones of 30 read as 15/30, with
        // the stock in its own colour.
        souStoneL.Text = isComplete ? $"[63c6ff]{currentSoul}" : $"[63c6ff]{currentSoul}[-]/{needed}";

        // The button lies over the tokens: they stand where others have their level.
        var canCome = !hero.isHas && upgradeRarityConsumeNode != null && currentSoul >= needed;
        (summonBtn.Object.Active, souStoneL.Object.Active) = (canCome, !canCome);
        // The token label is hidden under the button, so the level label, empty for a hero who
        // isn't owned, carries the numbers.
        if (canCome)
            levelLabel.Text = souStoneL.Text;

        // Stars and what they take are told once they can be had.
        var tellsOfStars = !UI_Setting.IsQuiet || !hero.isHas || CityWays.IsOpen(HeroNews.StarFunction);
        foreach (var star in startList)
            star.Object.Active = tellsOfStars;
        (Object.Find("Token")!.Active, typeS.Object.Active) = (tellsOfStars, !UI_Setting.IsQuiet);
        souStonePlace ??= souStoneL.Object.LocalPosition;
        // Without stars the label moves 16 left and 14 up from its first place.
        souStoneL.Object.LocalPosition = souStonePlace.Value
            - (tellsOfStars ? Vector3.Zero : new Vector3(LevelAside, -LevelUp, 0));
        // Past this point the hero is owned, since others are always told of stars. The token
        // label is therefore visible and can show the level in place of the level label.
        if (tellsOfStars)
            return;
        (souStoneL.Text, levelLabel.Text) = (TI18N.GetLang(Level) + hero.lvl, "");
    }

    private void OnIconClick()
    {
        if (IsListOpen)
            Control.ShowGUI(UIPanelID.UIHeroDetail, EnumOpenUIType.Fullscreen, false, [0, herolist!.heroType, hd]);
    }

    private void OnSummonBtnClick()
    {
        // Counted before the checks, so taps that lead to no summoning are reported too, with -1
        // when there is no hero.
        BuriedPointMgr.BuriedPointCall(ModuleType.Hero, ModuleInstructType.HeroCli_SummonHero, true,
            $"heroID: {hd?.node?.ID ?? -1}");
        if (!IsListOpen || hd?.node is not { } row)
            return;
        // The list is told which hero is being summoned before the payment starts.
        herolist!.summmonHero = row;
        HeroCall.Pay(row);
    }
}
