/*
 * Opens panels of the game for a player who is made up on the spot. The public entries choose a
 * panel and a function that yields its parameters, and the private Open hands both to Begin. Begin
 * makes the game, loads the tables, fills the bag, puts a connection in place that nobody answers,
 * and only then shows the panel. IsBusy holds from the start of Begin until Settle, so a caller
 * can tell when the panel may be looked at.
 */
using System.Numerics;
using Harbour.Engine;
using Harbour.Game;

namespace Harbour.Client;

/// <summary>The panels of items, each with goods out of the tables.</summary>
public static class ItemPage
{
    /// <summary>Until rewards have arrived.</summary>
    private const float Seconds = 1.2f;

    private const long Lemonade = 109000100;
    private const long Rowan = 201001000, Mira = 201001400;

    /// <summary>
    /// The parameters are functions because they read tables and bag, which are filled only after
    /// Open has been called. Some also prepare shared state, such as the main player or the chosen
    /// hero, which works because they run before ShowGUI does.
    /// </summary>
    private static readonly Dictionary<string, (UIPanelID Panel, Func<object?[]?> Parameters)> Pages = new()
    {
        ["tip"] = (UIPanelID.UIgoodstips, static () => [Of(ItemType.SoulStone)]),
        ["tip-gear"] = (UIPanelID.UIgoodstips, static () => [Gear()]),
        ["ways"] = (UIPanelID.UIGoodsGetWayPanel, static () => [Of(ItemType.Material).Id]),
        ["chests"] = (UIPanelID.UIOpenBagBoxPanel, static () => [Of(ItemType.JewelBox)]),
        ["energy"] = (UIPanelID.UIUseEnergyItemPanel, static () => [Stack(Lemonade)]),
        ["flasks"] = (UIPanelID.UIUseExpVialPanel, static () => [Of(ItemType.ExpProp)]),
        ["pool"] = (UIPanelID.UIExpPropPanel, static () => null),
        ["more"] = (UIPanelID.UIExptips, static () => null),
        ["sell"] = (UIPanelID.UISalePanel, static () => [Of(ItemType.Material)]),
        ["sell-all"] = (UIPanelID.UIShopSell, static () => null),
        ["combine"] = (UIPanelID.UICompounPanel, static () => [Of(ItemType.Debris)]),
        ["box"] = (UIPanelID.UIBoxGoodsTip, static () => [Rewards(4), Vector3.Zero]),
        ["rewards"] = (UIPanelID.UITaskRewardPanel, static () => [Rewards(7)]),
        ["chest"] = (UIPanelID.UITaskRewardPanel, static () => [Rewards(3)]),
        ["draw"] = (UIPanelID.UIPreviewPanel, static () => [Tables.Row<PreviewNode>(101)!.Jackpot_id]),
        ["skill"] = (UIPanelID.SkillDescribePanel, static () => [Mira, 3, false]),
        ["likes"] = (UIPanelID.UIVarniskLikes, static () => null),
        ["share"] = (UIPanelID.UIVarniskShare, static () =>
        {
            GameLibrary.mainPlayer = Rowan;
            playerData.GetInstance().AddHeroToList(Rowan);
            return null;
        }),
        ["copies"] = (UIPanelID.HeroThrough, static () =>
        {
            Global.selectHero = new HeroData(Mira);
            // The copies can be shown only once the panel is there. The delay has to stay below
            // Seconds, or IsBusy would end before they appear.
            Tick.AddDelayCallback(0.3f, ShowCopies);
            return null;
        }),
        ["line-up"] = (UIPanelID.UIEmbattle, static () => LineUp(OpenSourceType.Dungeons, Global.fightHero)),
        ["line-up-tower"] = (UIPanelID.UIEmbattle, static () => LineUp(OpenSourceType.throneTeam, Global.throneFightHero)),
        ["line-up-skills"] = (UIPanelID.UIEmbattle, static () =>
        {
            Tick.AddDelayCallback(0.3f, static () =>
            {
                // LineUp fills the places 0 to 4, so the fourth slot has a hero whose skills can
                // be shown. The panel's instance is read only here, after the delay, when the
                // panel has been opened.
                var slot = UIEmbattle.instance!.itemHeroFormationIconItems[3];
                UIEmbattle.instance.summonHeroSkillPanel.OnHeroChanged(slot, slot.heroData);
            });
            return LineUp(OpenSourceType.Dungeons, Global.fightHero);
        }),
        ["line-up-arena"] = (UIPanelID.NewUIEmbattle, static () => LineUp(OpenSourceType.ArenaDefen, Global.adFightHero)),
    };

    /// <summary>The panel isn't open yet, or still moves.</summary>
    public static bool IsBusy { get; private set; }

    public static void Open(string name)
    {
        if (!Pages.TryGetValue(name, out var page))
            throw new ArgumentException($"There is no item panel \"{name}\", only {string.Join(", ", Pages.Keys)}");
        // Set before the game is made, and for these two pages only.
        if (name is "likes" or "share")
            DataDefine.platformType = PLATFOEMTYPE.Varnisk;
        Open(page.Panel, page.Parameters);
    }

    /// <summary>Any panel, as the game opens it: after the tables, for a player who has some of everything.</summary>
    public static void OpenPanel(string name)
    {
        // The name must match in upper and lower case. Enum.TryParse takes a number as well.
        if (!Enum.TryParse<UIPanelID>(name, out var panel))
            throw new ArgumentException($"UIPanelID has no \"{name}\"");
        Open(panel, static () => []);
    }

    /// <summary>The end of a chapter, with these heroes in the player's team: "3" or "3,yx_001,yx_014".</summary>
    public static void OpenPhotograph(string name)
    {
        var words = name.Split(',');
        Open(UIPanelID.UI_tongguan_ef, () =>
        {
            // "3,yx_001,yx_014" gives map 300 and puts the two heroes into places 0 and 1 of the
            // team.
            UIRewardHandle.mapID = int.Parse(words[0]) * 100;
            foreach (var (i, hero) in words.Skip(1).Index())
            {
                // Heroes are named by the icon of their skin, which is known only after the tables
                // have loaded. A name that no row has makes First throw.
                var row = DatasManager.Instance.GetDatas<PB_Datas.HeroPbData>()!.First(row =>
                    new HeroData(row.ID).heroSkin?.iconName == hero);
                playerData.GetInstance().AddHeroToList(row.ID);
                Global.fightHero[i] = (int)row.ID;
            }

            return [];
        });
    }

    private static void Open(UIPanelID panel, Func<object?[]?> parameters) =>
        Begin(() => Control.ShowGUI(panel, EnumOpenUIType.HalfOrChild, false, parameters()));

    /// <summary>A game with its tables, and a player who has some of everything.</summary>
    public static void Begin(Action then)
    {
        IsBusy = true;
        UiRoot.Make();
        new SceneObject("Game").AddComponent<Game.Game>();
        JsonDataLoadManager.Instance.StartLoadDatas(() =>
        {
            // The bag comes before the panel's parameters, since Of and Stack take their goods
            // from it.
            FillBag();
            Control.HideGUI(UIPanelID.UITooltips);
            // nobody answers, and no connection is missed
            ClientNetMgr.GetSingle().Open = static (_, _) => MemoryTransport.Pair().Client;
            // Comes after Open has been replaced, so that connecting gets the client's end of a
            // pair in memory.
            ClientNetMgr.GetSingle().StartConnect("nobody", 1);
            then();
            // The wait begins when the panel is shown, not when Begin is called, so slow loading
            // doesn't shorten it.
            Tick.AddDelayCallback(Seconds, Settle);
        });
    }

    /// <summary>
    /// Takes away the waiting panels before IsBusy falls, so that they don't lie over what is
    /// looked at.
    /// </summary>
    private static void Settle()
    {
        Control.Hide(UIPanelID.UIWaitForResponse);
        Control.Hide(UIPanelID.UIWaitForSever);
        IsBusy = false;
    }

    /// <summary>Gear that lies in the bag and that two heroes wear.</summary>
    private static void ShowCopies()
    {
        var gear = Gear().Id;
        // Three entries of the same gear: one piece worn by Rowan, three with hero 0, which means
        // nobody, and one worn by Mira.
        EquipBagModel.Instance.bagItems =
            [.. new[] { Rowan, 0, Mira }.Select(hero => new EquipBagItemData(gear) { Count = hero == 0 ? 3 : 1, heroId = hero })];
        HeroBreakEquipUI.Instance(null).SetUIData(gear);
    }

    /// <summary>Some of everything.</summary>
    private static void FillBag()
    {
        var player = playerData.GetInstance();
        (player.selfData.level, player.selfData.expPool, player.baginfo.gold) = (20, 48600, 128450);
        // Up to four goods of each type that can be piled, with 25, 18, 11 and 4 pieces. A fifth
        // would get -3, so the limit and the formula belong together.
        foreach (var kind in GameLibrary.Instance().ItemStateList.Values.GroupBy(static row => row.types))
        {
            foreach (var (i, row) in kind.Where(static row => row.piles > 1).Take(4).Index())
                GoodsDataOperation.Instance.UpdateGoods(row.props_id, 25 - 7 * i, "");
        }

        // Runs after the last stack is in, so that none is missed when the list is turned over.
        GoodsDataOperation.Instance.ItemListTypeChangeToDic();
    }

    /// <summary>
    /// Prefers the last stack of the type in the bag. Goods that don't pile aren't put there by
    /// FillBag, so for them a single piece is made from the last row of the type; a type without
    /// rows makes Last throw.
    /// </summary>
    private static ItemData Of(ItemType type) =>
        playerData.GetInstance().baginfo.itemlist.FindLast(stack => stack.Node.types == (int)type)
        ?? new ItemData(GameLibrary.Instance().ItemStateList.Values.Last(row => row.types == (int)type).props_id) { Count = 1 };

    /// <summary>Ten heroes, of whom the first five are in the line-up.</summary>
    private static object?[] LineUp(OpenSourceType source, int[] saved)
    {
        // Only released heroes count, in the order of the table.
        foreach (var (i, row) in DatasManager.Instance.GetDatas<PB_Datas.HeroPbData>()!.Where(static row => row.released == 1)
            .Take(10).Index())
        {
            playerData.GetInstance().AddHeroToList(row.ID);
            // Values fall from hero to hero so that the rows differ: the first has level 48, 5
            // stars and 9000, the tenth level 21, 1 star and 2700.
            var hero = playerData.GetInstance().GetHeroDataByID(row.ID)!;
            (hero.lvl, hero.star, hero.fc) = (48 - 3 * i, 5 - i / 2, 9000 - 700 * i);
            // Writes into the caller's own array, one of the global teams, which therefore needs
            // at least five places.
            if (i < 5)
                saved[i] = (int)row.ID;
        }

        // Has to follow the loop, which fills the saved team. A zero is an empty place and is left
        // out.
        Global.ArenaDefenTeamInfo.Reset(2,
            Array.ConvertAll(Global.fightHero.Concat(saved).Where(static id => id != 0).ToArray(), static id => (long)id));
        return [source, true];
    }

    /// <summary>The piece with the most to tell.</summary>
    private static ItemData Gear() =>
        new(GameLibrary.Instance().ItemStateList.Values.Where(static row => row.types == (int)ItemType.Equip)
        .MaxBy(static row => row._describe2?.Length * 100 + row.propertylist!.Count(static value => value > 0))!.props_id);

    /// <summary>
    /// The id must be in the bag already, so FillBag has to have chosen it among the first four of
    /// its type.
    /// </summary>
    private static ItemData Stack(long id) => playerData.GetInstance().baginfo.ItemDic[id];

    /// <summary>
    /// Takes the types from the front of the row: 3 gives soul stone, jewel box and rune, and 7
    /// gives them all. A higher count adds nothing.
    /// </summary>
    private static List<ItemData> Rewards(int count) =>
    [
        .. new[] { ItemType.SoulStone, ItemType.JewelBox, ItemType.Rune, ItemType.ExpProp, ItemType.Material, ItemType.GoldProp,
            ItemType.Debris }
            .Take(count).Select(Of),
    ];
}
