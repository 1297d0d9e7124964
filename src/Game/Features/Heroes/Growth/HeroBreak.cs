/*
 * Shows the selected hero's stars, stones, gold and growth, and asks the server for the next star.
 * Rebuild draws it all from Global.selectHero and the player's data, on each showing and on both
 * messages that the page hears. A tap on the button stores the hero's state and the expected gain,
 * then sends the request. When the answer comes, Celebrate lands the star and describes the hero
 * again, and ShowGains hands both states to the promotion window.
 */
using System.Globalization;
using Harbour.Engine;
using PB_Datas;

namespace Harbour.Game;

/// <summary>The page on which soul stones and gold become another star, and stars open passive skills.</summary>
public sealed partial class HeroBreak : GUIBase
{
    /// <summary>
    /// The frame around the portrait is the same for every hero here, whatever their own grade.
    /// </summary>
    private const int FrameGrade = 7;
    private const int GuidedTask = 11505;

    public static HeroBreak? Instance;

    public GUISingleLabel nameLabel;
    public GUISingleLabel starDes;
    public GUISingleSprite heroType;
    public GUISingleButton risingStarBtn;
    public GUISingleSprite heroIcon;
    public GUISingleSprite quality;
    public GUISingleLabel goldLabel;

    /// <summary>The bar of soul stones.</summary>
    public GUISingleSprite experience;
    public GUISingleLabel haveSoulLabel;
    public GUISingleLabel needSoulLabel;

    /// <summary>What each level gives at this star.</summary>
    public Label[] starGrowLabelArrary = [];

    public HeroData? hd;
    public UpgradeRarityConsumeNode? starUpHero;

    /// <summary>The bag's stack of the hero's soul stones.</summary>
    public ItemData? soulItem;
    /// <summary>
    /// The count in soulItem, or 0 when the bag has none. ShowStar renews it, and the button
    /// compares against this copy.
    /// </summary>
    public long currentSoul;

    /// <summary>The hero before and after a star.</summary>
    public HeroAttriGradeData? preHeroAttriList;
    public HeroAttriGradeData? curHeroAttriList;
    /// <summary>
    /// Worked out when the request is sent, while the hero still has the old star; afterwards it
    /// would tell of the star after that.
    /// </summary>
    private FightGain gain;

    /// <summary>
    /// Star 1 stands at index 0.
    /// </summary>
    private readonly Sprite[] maxstarList = new Sprite[GameLibrary.HeroStar];
    private SceneObject xingxingEffect, UI_hero_shengxing;
    private SceneObject goldIcon;
    private Label LevelLabel;

    private static playerData Player => playerData.GetInstance();

    /// <summary>Soul stones and gold that the next star takes.</summary>
    private int Stones => starUpHero?.stone_num_star?.ElementAtOrDefault(hd?.star ?? 0) ?? 0;

    /// <summary>
    /// Costs are listed by the stars that the hero has now: at two stars, entry 2 is the price of
    /// the third. Without a row, or past the end of the list, both costs are 0.
    /// </summary>
    private long Gold => starUpHero?.gold_num_star?.ElementAtOrDefault(hd?.star ?? 0) ?? 0;

    /// <summary>
    /// Items are heard of too, as a change in the bag can alter the number of stones.
    /// </summary>
    protected override uint[] HearsOf => [MessageID.common_upgrade_hero_star_ret, MessageID.common_update_item_list_ret];

    public override UIPanelID GetUIKey() => UIPanelID.HeroBreak;

    public override void ReceiveData(uint messageID)
    {
        // Must come first: Celebrate describes hd, which has to be fetched anew to carry the new
        // star.
        Rebuild();
        if (messageID == MessageID.common_upgrade_hero_star_ret)
            Celebrate();
    }

    public void StrengAndintelligenceAndAgileGrowth()
    {
        if (hd?.node?.GetStarGrowUpData(hd.star) is not { } growth)
            return;
        foreach (var (label, value) in starGrowLabelArrary.Zip(growth))
        {
            label.Text = FerrowUtil.Amount((double)value);
            label.Object.Parent!.Active = value > 0; // a healer has no attack
        }

        var (grid, next) = (Object.Find<Grid>("StarGrowthAttri"), Object.Find<Label>("NextStar"));
        // Rows may just have been hidden, so the grid is laid out again.
        grid.LayOut();

        // Who is new reads what the next star is for.
        next.Text = UI_Setting.IsQuiet && hd.star < GameLibrary.HeroStar ? FightGain.OfStar(hd).TellBoth() : "";
        // The grid and the line take turns. The line is empty outside the quiet setting, at full
        // stars, or when neither gain reaches 4 percent; with 6 and 3 percent it tells only the
        // first.
        grid.Object.Active = next.Text.Length == 0;
        Object.Find<Label>("GrowthTitle/Label").Text = TI18N.GetLang(grid.Object.Active ? "StarGrowth" : "StarNext");
    }

    protected override void OnLoad()
    {
        // Set before the base loads, so that whatever runs from there can already find the page.
        Instance = this;
        base.OnLoad();
    }

    protected override void Init()
    {
        for (var i = 0; i < maxstarList.Length; i++)
            maxstarList[i] = Object.Find<Sprite>($"StarList/Star{i + 1}");
        xingxingEffect = Object.Find("UI_YXShengXing")!;
        UI_hero_shengxing = Object.Find("UI_hero_shengxing")!;
        UI_hero_shengxing.Active = false;
        LevelLabel = Object.Find<Label>("LevelLabel");
        goldIcon = Object.Find("GoldIcon")!;
        risingStarBtn.onClick = OnRisingStarBtnClick;
        heroIcon.onClick = OnHeroIconClick;
        FindSkills();
    }

    protected override void ShowHandler()
    {
        Rebuild();
        if (Global.selectHero?.id == 201002700 && SublineTaskManager.Instance.currTaskId == 11504)
            SublineTaskManager.Instance.GoOn(4);
    }

    private static string Text<T>(T number) where T : IFormattable => number.ToString(null, CultureInfo.InvariantCulture);

    /// <summary>
    /// Growth for each level as text, in the order that FightGain.AddLevels uses: hp, attack,
    /// magic, armor, magic resist.
    /// </summary>
    private static HeroAttriGradeData? Describe(HeroData hero) =>
        HeroAttriGradeData.Of(hero, Enumerable.Range(0, 5).Select(i => Text(hero.node?.GetStarGrowUpRate(i, hero.star) ?? 0)));

    private void Rebuild()
    {
        // Cleared first, so that without a selected hero neither the button nor Celebrate acts on
        // the previous one.
        hd = null;
        if (Global.selectHero is not { } selected)
            return;
        // A hero whom the player's data doesn't hold is shown with the stars they start with, or 1
        // when no table row tells.
        hd = Player.GetHeroDataByID(selected.id) ?? new HeroData(selected.id) { star = selected.node?.initStar ?? 1 };
        if (hd.node is not { } row)
            return;
        nameLabel.text = GoodsDataOperation.Instance.GetHeroNameColorByGrade(hd.grade) + row.name() + "[-]";
        nameLabel.SetLabelConfig(120025);
        LevelLabel.Text = TI18N.GetLang(100266) + hd.lvl;
        heroType.spriteName = HeroAttributeData.Instance.GetHeroType(row.rarity);
        StrengAndintelligenceAndAgileGrowth();
        ShowStar(hd, row);
        ShowSkills(hd, row);
    }

    private void ShowStar(HeroData hero, HeroPbData row)
    {
        soulItem = Player.GetItemDatatByID(row.soulGem);
        currentSoul = soulItem?.Count ?? 0;
        if (hero.heroSkin is { } skin)
        {
            heroIcon.uiAtlas = ResourceManager.Instance.GetUIAtlas(skin.headIconAtlas);
            heroIcon.spriteName = skin.iconName;
        }

        quality.spriteName = GoodsDataOperation.Instance.GetFrameByGrade(FrameGrade);
        foreach (var (i, star) in maxstarList.Index())
            star.SpriteName = i < hero.star ? "xing" : "xing-hui";
        // Has to be set before anything below reads Stones or Gold, which both look into it by the
        // hero's stars.
        starUpHero = Tables.Row<UpgradeRarityConsumeNode>(row.rarity);
        var isComplete = hero.star >= GameLibrary.HeroStar;
        // Short of something, the button only looks disabled: it still takes the tap, which then
        // leads to what is missing.
        risingStarBtn.state = hero.isHas && currentSoul >= Stones && Player.baginfo.gold >= Gold ? ButtonState.Normal
            : ButtonState.CanClickDisabled;
        risingStarBtn.Object.Active = goldLabel.Object.Active = goldIcon.Active = !isComplete;
        starDes.text = $"[90c7fe]{hero.star}{TI18N.GetLang(isComplete ? 100222 : 100218)}";
        haveSoulLabel.text = TI18N.GetLang(100219) + currentSoul;
        needSoulLabel.text = TI18N.GetLang(100220) + (isComplete ? "" : Stones);
        goldLabel.text = isComplete ? " " : FerrowUtil.Amount(Gold);
        goldLabel.color = Player.baginfo.gold >= Gold ? Colour.White : Colour.FromBytes(0xFF, 0x8F, 0x82);
        // No cost counts as a full bar, since 0 / 0 would give NaN. Otherwise 15 of 20 stones fill
        // 0.75, and a surplus stops at 1.
        experience.fillAmount = isComplete || Stones == 0 ? 1 : Math.Min(1, (float)currentSoul / Stones);
        experience.text = isComplete ? TI18N.GetLang(100221) : $"{currentSoul}/{Stones}";
    }

    private void OnRisingStarBtnClick()
    {
        // Any tap ends this guide, even one that can't buy the star.
        if (SublineTaskManager.Instance.currTaskId == GuidedTask)
            SublineTaskManager.Instance.Leave();
        if (hd is not { isHas: true, node: { } row } hero)
        {
            Control.Tip(100223);
            return;
        }

        if (hero.star >= GameLibrary.HeroStar)
            return;
        if (currentSoul < Stones) // nobody buys gold that doesn't help yet
        {
            CityWays.OpenBeside(UIPanelID.UIGoodsGetWayPanel, (long)row.soulGem);
        }
        else if (Player.baginfo.gold < Gold)
        {
            FerrowUtil.ShowNeedGold(null);
        }
        else
        {
            (preHeroAttriList, gain) = (Describe(hero), FightGain.OfStar(hero));
            ClientSendDataMgr.GetSingle().GetHeroSend().SendUpgradeHeroStar(row.ID, hero.star + 1, row.soulGem, Stones);
        }
    }

    /// <summary>The new star lands in its place, then the player reads what it brought.</summary>
    private void Celebrate()
    {
        if (hd is not { isHas: true } hero)
            return;
        // Off and on again, so that the effect starts over when it is still active from the last
        // star.
        UI_hero_shengxing.Active = false;
        UI_hero_shengxing.Active = true;
        // Keeps the index in range: star 3 is maxstarList[2]. Outside it only the landing is left
        // out, and the gains are still shown.
        if (hero.star is >= 1 and <= GameLibrary.HeroStar)
        {
            var star = maxstarList[hero.star - 1].Object;
            xingxingEffect.Active = false;
            GameObjectExtending.SetObjParent(xingxingEffect, star);
            xingxingEffect.Active = true;
            StarLanding.Play(star);
            AudioController.Instance.PlayUISound("star-lands", false, true);
        }

        curHeroAttriList = Describe(hero);
        CallLater(ShowGains, StarLanding.Seconds);
    }

    private void ShowGains()
    {
        // The order is what SetUI of the promotion window expects, with the gain last. The window
        // has its references before the fields are cleared.
        Control.ShowGUI(UIPanelID.UIHeroAttrriPromote,
            [HeroAttriUpgradeType.RisingStar, preHeroAttriList, curHeroAttriList, 1f, gain]);
        (preHeroAttriList, curHeroAttriList) = (null, null);
    }

    private void OnHeroIconClick()
    {
        // Tells about the soul stone, though the icon shows the hero.
        if (hd?.node is { } row)
            CityWays.OpenBeside(UIPanelID.UIgoodstips, new ItemData(row.soulGem), new System.Numerics.Vector3(0, -250, 0));
    }
}
