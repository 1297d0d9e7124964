/*
 * Shows one hero's level, experience, flasks and attribute table, and redraws them as server
 * replies arrive. Refresh copies the selected hero into hd; the Show methods then fill the page
 * from hd and expItemList, with ShowPlain last because it overrides what the earlier ones set. A
 * request for levels can span several replies: a click sets wanted, GoOn uses one kind of flask,
 * and the reply to that use comes back through ReceiveData, which refreshes and calls GoOn again
 * until the pool covers the price. Showing the page, marking a flask or changing the hero sets
 * wanted back to 0 and so ends the chain.
 */
using System.Globalization;
using System.Numerics;
using Harbour.Engine;
using PB_Datas;

namespace Harbour.Game;

/// <summary>The page on which gathered experience becomes levels of the hero.</summary>
public sealed partial class HeroUpgrade : GUIBase
{
    private const int YouHave = 100219, TopLevel = 110109;

    /// <summary>The hero whom a side task sends here.</summary>
    private const long GuidedHero = 201000900;

    /// <summary>
    /// The order counts: a position here is also the row of the table and the index given to
    /// GetStarGrowUpRate. Rows of the table beyond this array are left blank.
    /// </summary>
    private static readonly AttrType[] Shown =
        [AttrType.hp, AttrType.attack, AttrType.magic, AttrType.armor, AttrType.magic_resist];

    public static HeroUpgrade? instance;

    public GUISingleLabel nameLabel;
    public GUISingleSprite expBar;
    public GUISingleLabel lvLabel;
    public GUISingleSprite heroType;

    /// <summary>How many levels the gathered experience buys.</summary>
    public GUISingleLabel Upgradenumlab;

    /// <summary>The gathered experience.</summary>
    public GUISingleLabel Explbl;

    public GUISingleButton OneBtnUpgrade;
    public GUISingleButton btnUpgrade;

    /// <summary>Hints: the bag holds no flasks, or what to do with those that it holds.</summary>
    public GUISingleLabel des;
    public GUISingleLabel use;

    public List<ItemData> expItemList = [];
    public HeroData? hd;

    /// <summary>What the two hints say where nothing hinders.</summary>
    private string usualUse = "", usualDes = "", usualUpgrade = "";

    // The table of attributes, row by row.
    private readonly List<Label> valuename = [], value = [], valueafter = [];
    /// <summary>
    /// Where the rows stood in the layout, top first. ShowAttributes hands these places out again
    /// to the rows that stay visible.
    /// </summary>
    private readonly List<Vector3> places = [];
    private Label valuenamelabel;
    private SceneObject shengJiEffect, shengJiEffect2;
    private SceneObject scrollView;
    private GUISingleMultList multList;
    private SceneObject? setItemSelectEffectobj;

    /// <summary>What a new player reads, and what only others do.</summary>
    private SceneObject plain;
    private SceneObject[] details = [];
    /// <summary>
    /// The upgrade button's place in the layout. ShowPlain moves the button sideways and needs this
    /// to put it back.
    /// </summary>
    private Vector3 besideAll;

    /// <summary>Who was shown last, and at which level: numbers of the same hero count up.</summary>
    private (long Id, int Level) last;

    private static playerData Player => playerData.GetInstance();

    protected override uint[] HearsOf =>
    [
        MessageID.common_upgrade_hero_level_ret, MessageID.common_use_item_ret, MessageID.common_update_item_list_ret,
        MessageID.common_query_hero_attrib_ret,
    ];

    public override UIPanelID GetUIKey() => UIPanelID.HeroUpgrade;

    public override void ReceiveData(uint messageID)
    {
        // It looks again when it is shown: things also come in while another page lies here, and new rows can't be filled unseen.
        if (!Object.ActiveInTree)
            return;
        // New attributes touch only the table and the gains. A full Refresh would also switch off
        // the level-up effects, which may still be playing.
        if (messageID == MessageID.common_query_hero_attrib_ret)
        {
            ShowAttributes(isCounting: true);
            if (hd != null)
                ShowPlain(hd);
            return;
        }

        if (messageID == MessageID.common_upgrade_hero_level_ret)
            HeroPosEmbattle.instance.Alive()?.ShowUpLevelEfect();
        // Comes before GoOn, which picks from the flasks and the hero that Refresh has just loaded
        // again.
        Refresh();
        if (messageID == MessageID.common_use_item_ret)
            GoOn();
        if (messageID != MessageID.common_upgrade_hero_level_ret)
            return;
        // Must follow Refresh, which turns both effects off.
        shengJiEffect.Active = true;
        shengJiEffect2.Active = true;
        AudioController.Instance.PlayUISound("level-up", false, true);
    }

    /// <summary>Marks one flask, and no other.</summary>
    public void SetItemSelectEffect(SceneObject mark)
    {
        if (setItemSelectEffectobj != null && setItemSelectEffectobj != mark)
            setItemSelectEffectobj.Active = false;
        // Marking a flask by hand drops a pending request, so the reply to a flask used from now
        // on doesn't go on to buy levels.
        wanted = 0;
        setItemSelectEffectobj = mark;
        mark.Active = true;
    }

    /// <summary>
    /// The usual texts have to be read before anything is shown, because ShowLevel and ShowPlain
    /// write over them. ShowPlain later compares des with its usual text to learn whether the hero
    /// is at a limit.
    /// </summary>
    protected override void Init()
    {
        (usualUse, usualDes, usualUpgrade) = (use.text, des.text, btnUpgrade.text);
        plain = Object.Find("Plain")!;
        // The parts that give way to the plain view. A name that isn't found ends up as null here
        // and fails only later, when ShowPlain sets Active on it.
        details = [.. new[] { "Upgradenumlab", "Empty", "grid", "PoolPlate", "PoolLabel", "Explbl", "PoolLine", "NamePlate",
            "NameLabel", "HeroType" }.Select(name => Object.Find(name)!)];
        besideAll = btnUpgrade.Object.LocalPosition;
        btnUpgrade.onClick = OnUpgradeClick;
        OneBtnUpgrade.onClick = OnOneBtnUpgradeClick;
        shengJiEffect = Object.Find("UI_YXShengJi_01")!;
        shengJiEffect2 = Object.Find("UI_shuxing_ef")!;
        scrollView = Object.Find("ScrollView")!;
        multList = scrollView.Find<GUISingleMultList>("MultList");
        valuenamelabel = Object.Find<Label>("Empty/valuename");
        var rows = Object.Find("grid")!;
        // The names count from 1 and the lists from 0: data1 becomes row 0. The children of the
        // grid must be named data1, data2 and so on without gaps, since the child count gives the
        // last name.
        for (var i = 1; i <= rows.ChildCount; i++)
        {
            var row = rows.Find($"data{i}")!;
            valuename.Add(row.Find<Label>("name"));
            value.Add(row.Find<Label>("value"));
            valueafter.Add(row.Find<Label>("nextvaluw"));
            places.Add(row.LocalPosition);
        }
    }

    protected override void OnLoadData()
    {
        instance = this;
    }

    protected override void ShowHandler()
    {
        // ReceiveData ignores replies while the page is hidden, so a chain begun earlier may have
        // lost its next step. It must not resume by itself.
        wanted = 0;
        Refresh();
    }

    private static string Text(long number) => FerrowUtil.Amount(number);

    /// <summary>No level comes after this one, whatever the player wins.</summary>
    internal static bool IsAtTop(HeroData hero) => Player.selfData.maxLevel is > 0 and var most && hero.lvl >= most;

    private static string AtLimit(HeroData hero) => "[FFB054]" + TI18N.GetLang(IsAtTop(hero) ? TopLevel : 100276);

    /// <summary>Experience that takes the hero to the next level.</summary>
    private static int Needed(HeroData hero) => Tables.Row<HeroUpGradeNode>(hero.lvl)?.exp ?? 0;

    /// <summary>Levels for which experience and flasks are enough.</summary>
    private static int Ready(HeroData hero) => HeroAttributeData.Instance.GetHeroLV(hero, HeroNews.Experience + 1);

    /// <summary>
    /// The base value at level 1 plus growth times level, rounded down: a base of 100 and a growth
    /// of 12.5 give 137 at level 3. A hero without a base row starts from 0.
    /// </summary>
    private static long AttributeAt(HeroData hero, HeroPbData row, int index, int level)
    {
        var first = playerData.GetHeroAttriNode(hero.id, 1)?.base_Propers?[(int)Shown[index]] ?? 0;
        return (long)MathF.Floor(first + row.GetStarGrowUpRate(index, hero.star) * level);
    }

    private void Refresh()
    {
        // Cleared first, so that with nobody selected GoOn and ShowAttributes find no hero and
        // stop.
        hd = null;
        if (Global.selectHero is not { } selected)
            return;
        var own = Player.GetHeroDataByID(selected.id);
        // A hero whom the player doesn't own is shown from a fresh HeroData. useServerAttr then
        // tells the two cases apart: without it ShowLevel keeps the buttons disabled, ShowPlain
        // keeps to the detailed view and GoOn asks for nothing.
        hd = own ?? new HeroData(selected.id);
        hd.useServerAttr = own != null;
        shengJiEffect.Active = shengJiEffect2.Active = false;
        var isSame = last.Id == hd.id;
        if (!isSame)
            wanted = 0; // levels were asked for somebody else
        ShowLevel(hd, isSame);
        ShowFlasks();
        if (hd.id == GuidedHero)
            SublineTaskManager.Instance.GoOn(6);
        ShowAttributes(isSame);
        // Needs the button state and hint texts from ShowLevel and the flasks from ShowFlasks, so
        // it can't move up.
        ShowPlain(hd);
        // Written last, because ShowLevel still needs the former level to tell how many were
        // gained.
        last = (hd.id, hd.lvl);
    }

    private void ShowLevel(HeroData hero, bool isSame)
    {
        nameLabel.text = GoodsDataOperation.Instance.GetHeroNameColorByGrade(hero.grade) + hero.node?.name() + "[-]";
        CountUp.Show(lvLabel.Label!, hero.lvl, isSame, static level => TI18N.GetLang(100270) + Text(level));
        heroType.spriteName = HeroAttributeData.Instance.GetHeroType(hero.node?.rarity ?? 0);
        var most = hero.MaxExps;
        expBar.text = $"{FerrowUtil.Amount(hero.exps)}/{FerrowUtil.Amount(most)}";
        // The second argument is the number of levels gained since the last refresh: from 7 to 9
        // it is 2, and for another hero 0. A maximum of 0 shows an empty bar instead of dividing
        // by it.
        expBar.Object.GetOrAddComponent<FillUp>()
            .Show(most > 0 ? (float)hero.exps / most : 0, isSame ? hero.lvl - last.Level : 0, isSame);
        var pool = Player.selfData.expPool;
        CountUp.Show(Explbl.Label!, pool, isSame);
        var account = Tables.Row<PlayerLevelUpNode>(Player.selfData.level);
        // Without a row for the account's level, both this comparison and the one for the buttons
        // are false: no limit is announced, but the buttons aren't Normal either.
        var isAtLimit = hero.useServerAttr && hero.lvl >= account?.heroLvLimit;
        (use.text, des.text) = isAtLimit ? (AtLimit(hero), AtLimit(hero)) : (usualUse, usualDes);
        // The same conditions as in Raise, which answers a click on a disabled button with a tip
        // that names the reason.
        btnUpgrade.state = OneBtnUpgrade.state = hero.useServerAttr && hero.lvl < account?.heroLvLimit
            && HeroNews.Experience >= Needed(hero)
            ? ButtonState.Normal : ButtonState.CanClickDisabled;
        Upgradenumlab.text = TI18N.GetLang(100268) + Ready(hero) + TI18N.GetLang(100269);
        Upgradenumlab.SetLabelConfig(100268);
    }

    private void ShowFlasks()
    {
        // Stored even when empty, as Flasks and ShowPlain read it. The list then keeps its old
        // rows, but they lie inside the hidden scroll view.
        expItemList = GoodsDataOperation.Instance.GetItemListByItmeType(ItemType.ExpProp);
        var count = expItemList.Count;
        scrollView.Active = count > 0;
        des.Object.Active = count == 0;
        use.Object.Active = count > 0;
        if (count == 0)
            return;
        multList.InSize(count, count);
        multList.Info([.. expItemList]);
    }

    /// <summary>
    /// Who is new reads what the levels do in fights for which there is soup, and what they cost. One button gives them all, to
    /// everybody who can have some.
    /// </summary>
    private void ShowPlain(HeroData hero)
    {
        var isPlain = UI_Setting.IsQuiet && hero.useServerAttr;
        plain.Active = isPlain;
        foreach (var part in details)
            part.Active = !isPlain;
        OneBtnUpgrade.Object.Active = !isPlain;
        // Only X changes, to stand under the plain view while the other button is hidden.
        btnUpgrade.Object.LocalPosition = isPlain ? besideAll with { X = plain.LocalPosition.X } : besideAll;
        var hungry = isPlain ? Hungry.Count : 0;
        btnUpgrade.text = hungry > 1 ? TI18N.GetLang("SoupForAll") : usualUpgrade;
        if (!isPlain)
            return;
        // At least one level, so that there is a gain and a price to show when Ready finds none.
        var levels = Math.Max(OneLevel, Ready(hero));
        // ShowFlasks has just switched these by the number of flasks; the plain view hides them
        // whatever that number is.
        use.Object.Active = des.Object.Active = scrollView.Active = false;
        var isAtLimit = des.text != usualDes;
        plain.Find<Label>("Next").Text = TI18N.GetLang(100270) + Text(hero.lvl + levels);
        plain.Find<FightGainView>("Gains").Show(hero, FightGain.OfLevel(hero, levels));
        // Read before the next step, which enables the button as soon as anybody in the team can
        // gain a level. Read later, it would no longer speak for this hero.
        var isReady = btnUpgrade.state == ButtonState.Normal;
        if (hungry > 0)
            btnUpgrade.state = ButtonState.Normal;
        var (cost, why) = (plain.Find("Cost")!, plain.Find("Why")!);
        // Null when this hero isn't ready, and also when the pool alone covers the price. With a
        // price of 500 and a pool of 300, 200 are missing; a flask that gives 60 is then needed 4
        // times.
        var price = isReady ? Flasks(PriceOf(hero, levels) - Player.selfData.expPool) : null;
        (cost.Active, why.Active) = (price != null, price == null);
        // Seen only when there is no price. At a limit des holds the limit text from ShowLevel,
        // and with an empty bag its usual hint, so one branch serves both.
        why.GetComponent<Label>()!.Text = isReady ? TI18N.GetLang("BrothLeft") : isAtLimit || expItemList.Count == 0 ? des.text
            : TI18N.GetLang("BrothTooLittle");
        if (price is not var (flask, count))
            return;
        ItemLook.DrawIcon(cost.Find<Sprite>("Icon"), flask);
        cost.Find<Label>("Count").Text = Text(count);
        cost.Find<Label>("Owned").Text = TI18N.GetLang(YouHave) + Text(ItemLook.Owned(flask));
    }

    private void ShowAttributes(bool isCounting)
    {
        valuenamelabel.Text = TI18N.GetLang(102439);
        if (hd?.node is not { } row)
            return;
        // At the top level next equals the present level, so the test for empty rows below still
        // works. shown counts the visible rows so far.
        var (shown, next) = (0, IsAtTop(hd) ? hd.lvl : hd.lvl + 1);
        for (var i = 0; i < value.Count; i++)
        {
            // The text numbers skip one after the first row: rows 0, 1 and 2 take 100182, 100184
            // and 100185.
            FerrowUtil.ToLocalTin18(valuename[i], i == 0 ? 100182 : 100183 + i);
            if (i >= Shown.Length)
            {
                value[i].Text = valueafter[i].Text = "";
                continue;
            }

            // A present value of 0 is left blank, while the value after the level is still
            // written.
            CountUp.Show(value[i], AttributeAt(hd, row, i, hd.lvl), isCounting,
                static number => number == 0 ? " " : Text(number));
            CountUp.Show(valueafter[i], AttributeAt(hd, row, i, next), isCounting);

            var line = value[i].Object.Parent!;
            line.Find("Arrow")!.Active = valueafter[i].Object.Active = !IsAtTop(hd);

            // Somebody without magic has none at the next level either: the others move up.
            line.Active = AttributeAt(hd, row, i, next) > 0;
            // Hidden rows use up no place: if only magic (row 2) is missing, armor moves to place
            // 2 and magic resist to place 3.
            if (line.Active)
                line.LocalPosition = places[shown++];
        }
    }
}
