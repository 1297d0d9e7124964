/*
 * Builds the tree of badges once the tables are loaded, and gives the keys by which its leaves are
 * set later. InitRedDotMap goes through the areas of the game; the methods it calls turn table
 * rows or fixed ranges of numbers into leaves and gather them under groups. Leaf, Leaves and Group
 * register nodes with m_RedDotMgr and hand back their keys, so nested calls put children in before
 * their parent. SetUp comes last, when the whole tree is declared. RedDotHandle makes its keys
 * with the same KeyOf, so ids and formats must agree on both sides.
 */
using System.Globalization;
using Harbour.Engine;
using Oremond;
using PB_Datas;

namespace Harbour.Game;

// Which badges there are, and what they add up to.
public sealed partial class GameRedDot
{
    /// <summary>
    /// Matched against ReChargeNode.type in AddSuperWelfare, as LevelPack is.
    /// </summary>
    private const int DoubledCharge = 6;
    private const int LevelPack = 7;
    /// <summary>
    /// Matched against RechargeBonusNode.type, in another table than the two numbers above.
    /// </summary>
    private const int ChargedInAll = 2;
    private const int SpentInAll = 3;

    /// <summary>The pages of the bag.</summary>
    public static class BagNonLeafType
    {
        /// <summary>
        /// AddItems skips items with this page, so no group gets this name. The other names become
        /// part of a group's key, as in "Red_Item_Equip_NonLeaf".
        /// </summary>
        public const string None = "None";
        public const string Consume = "Consume";
        public const string Equip = "Equip";
        public const string Hero = "Hero";
        public const string Rune = "Rune";
        public const string Material = "Material";
        public const string Debris = "Debris";
        public const string Stone = "Stone";
    }

    /// <summary>The page of the bag on which items of a kind lie; "None" for what isn't in the bag.</summary>
    public static string GetBagTabType(int itemType) => itemType switch
    {
        1 => BagNonLeafType.Equip,
        2 or 3 or 19 => BagNonLeafType.Material,
        6 => BagNonLeafType.Hero,
        8 => BagNonLeafType.Rune,
        28 => BagNonLeafType.Stone,
        29 => BagNonLeafType.Debris,
        4 or 5 or (>= 9 and <= 11) or 13 or 17 or 18 or (>= 20 and <= 22) or (>= 24 and <= 27) => BagNonLeafType.Consume,
        _ => BagNonLeafType.None,
    };

    /// <summary>The key of a row's badge.</summary>
    public static string KeyOf(string format, object id) => string.Format(CultureInfo.InvariantCulture, format, id);

    private static IEnumerable<T> Rows<T>() where T : QvDataNodeBase, new() =>
        Tables.Rows<T>();

    /// <summary>
    /// A table that isn't there counts as empty, so a group built from it alone becomes a plain
    /// leaf.
    /// </summary>
    private static IEnumerable<T> Messages<T>() where T : ConfigRow => DatasManager.Instance.GetDatas<T>() ?? [];

    /// <summary>
    /// LoadDatumFinishCallback calls this only while the manager isn't set up, so tables that are
    /// read again don't build a second tree.
    /// </summary>
    private void InitRedDotMap()
    {
        AddTasks();
        // The forging group below hangs on these item leaves, so they have to be made before the
        // equip group.
        var forged = AddItems();
        AddAchievements();
        AddWelfare();
        Leaf(RedDotEnum.Red_BlackMarket_Root_Leaf);
        Group(RedDotEnum.Red_Altar_Root_NonLeaf, Leaf(RedDotEnum.Red_Altar_Gold_Leaf), Leaf(RedDotEnum.Red_Altar_Diamond_Leaf));
        AddSuperWelfare();
        Group(RedDotEnum.Red_Vip_Root_NonLeaf, Leaves(RedDotEnum.Red_Vip_Reward_Leaf_Format, Enumerable.Range(1, 15)));
        AddCarnival();
        Group(RedDotEnum.Red_Equip_Root_NonLeaf,
            Group(RedDotEnum.Red_Equip_PutOn_NonLeaf,
                Leaves(RedDotEnum.Red_Equip_FormationHeros_Format, Messages<HeroPbData>().Select(static h => h.ID))),
            Group(RedDotEnum.Red_Equip_Forging_NonLeaf, forged),
            Leaf(RedDotEnum.Red_Equip_Reloading_Leaf),
            Leaf(RedDotEnum.Red_Equip_Strengthen_Leaf));
        Leaf(RedDotEnum.Red_Mail_Root_Leaf);
        // Sets up the module and starts the call that runs the ticks each second, so it has to
        // follow the last node.
        m_RedDotMgr!.SetUp();
    }

    /// <summary>
    /// Leaf keys come from redKey in the tables and not from a format, so whoever lights a task
    /// must use that same text. Daily tasks get a leaf only when released is 1; reward tasks aren't
    /// filtered.
    /// </summary>
    private void AddTasks() => Group(RedDotEnum.Red_Task_Root_NonLeaf,
        Group(RedDotEnum.Red_Task_Daily_NonLeaf,
            [.. Rows<DailyTasksNode>().Where(static t => t.released == 1).Select(t => Leaf(t.redKey))]),
        Group(RedDotEnum.Red_Task_Reward_NonLeaf, [.. Rows<RewardTaskNode>().Select(t => Leaf(t.redKey))]));

    /// <summary>Gives those that something is forged from.</summary>
    private string[] AddItems()
    {
        var forged = new List<string>();
        var pages = new OrderedDictionary<string, List<string>>();
        foreach (var item in GameLibrary.Instance().ItemStateList.Values)
        {
            // Items that lie on no page get a leaf too, so their key is there when the server
            // names them.
            var key = Leaf(KeyOf(RedDotEnum.Red_Item_Leaf_Format, item.props_id));
            // This test doesn't depend on the page test below: one leaf can feed both the forging
            // group and a page of the bag.
            if ((ItemType)item.types is ItemType.MaterialChip or ItemType.EnchantDrawing or ItemType.EquipMentDrawing)
                forged.Add(key);
            if (GetBagTabType(item.types) is var page and not BagNonLeafType.None)
                Add(pages, page, key);
        }

        Group(RedDotEnum.Red_Item_Root_NonLeaf,
            [.. pages.Select(p => Group(KeyOf(RedDotEnum.Red_Item_NonLeaf_Format, p.Key), [.. p.Value]))]);
        return [.. forged];
    }

    private void AddAchievements()
    {
        // Gathers the leaves by type, so a type that occurs in the table gets one group. The
        // reward leaf hangs on the root itself.
        var kinds = new OrderedDictionary<int, List<string>>();
        foreach (var row in Rows<AchieveAllNode>())
            Add(kinds, row.type, Leaf(KeyOf(RedDotEnum.Red_Achieve_Leaf_Format, row.achievements_id)));
        Group(RedDotEnum.Red_Achieve_Root_NonLeaf,
        [
            .. kinds.Select(k => Group(KeyOf(RedDotEnum.Red_Achieve_NonLeaf_Format, k.Key), [.. k.Value])),
            Leaf(RedDotEnum.Red_Achieve_Reward_Leaf),
        ]);
    }

    /// <summary>
    /// Enumerable.Range takes a start and a count: the sign boxes are 0 to 6, the indexes of
    /// SignDays in RedDotHandle, and the gifts are 1 to 7, as in the loop there.
    /// </summary>
    private void AddWelfare() => Group(RedDotEnum.Red_Welfare_Root_NonLeaf,
        Group(RedDotEnum.Red_Welfare_Sign_NonLeaf,
            [Leaf(RedDotEnum.Red_Welfare_Sign_Leaf), .. Leaves(RedDotEnum.Red_Welfare_Sign_Leaf_Format, Enumerable.Range(0, 7))]),
        Group(RedDotEnum.Red_Welfare_Energy_NonLeaf, Leaf(RedDotEnum.Red_Welfare_Energy_Leaf_CanGet)),
        Group(RedDotEnum.Red_Welfare_Gift_NonLeaf, Leaves(RedDotEnum.Red_Welfare_Gift_Leaf_Format, Enumerable.Range(1, 7))),
        Group(RedDotEnum.Red_Welfare_Level_NonLeaf, Leaf(RedDotEnum.Red_Welfare_Level_Leaf_RedNum)));

    private void AddSuperWelfare()
    {
        string[] Charges(string format, int type) =>
            Leaves(format, Rows<ReChargeNode>().Where(r => r.type == type).Select(static r => r.id));
        string[] Totals(string format, int type) =>
            Leaves(format, Rows<RechargeBonusNode>().Where(r => r.type == type).Select(static r => r.id));
        Group(RedDotEnum.Red_SuperWelfare_Root_NonLeaf,
            Group(RedDotEnum.Red_SuperWelfare_DoubleCharge_NonLeaf,
                Charges(RedDotEnum.Red_SuperWelfare_DoubleCharge_Leaf_Foramt, DoubledCharge)),
            Group(RedDotEnum.Red_SuperWelfare_Card_NonLeaf,
                Leaf(RedDotEnum.Red_SuperWelfare_MonthCard_Leaf), Leaf(RedDotEnum.Red_SuperWelfare_ForeverCard_Leaf)),
            Group(RedDotEnum.Red_SuperWelfare_Foundation_NonLeaf,
                Leaves(RedDotEnum.Red_SuperWelfare_Foundation_Leaf_Format, Rows<GrowthFundNode>().Select(static r => r.id))),
            Group(RedDotEnum.Red_SuperWelfare_DayCharge_NonLeaf,
                Leaves(RedDotEnum.Red_SuperWelfare_DayCharge_Leaf_Format, Enumerable.Range(0, 8))),
            Group(RedDotEnum.Red_SuperWelfare_LvBuy_NonLeaf, Charges(RedDotEnum.Red_SuperWelfare_LvBuy_Leaf_Format, LevelPack)),
            Group(RedDotEnum.Red_SuperWelfare_TotalCharge_NonLeaf,
                Totals(RedDotEnum.Red_SuperWelfare_TotalCharge_Leaf_Format, ChargedInAll)),
            Group(RedDotEnum.Red_SuperWelfare_TotalConsume_NonLeaf,
                Totals(RedDotEnum.Red_SuperWelfare_TotalConsume_Leaf_Format, SpentInAll)));
    }

    private void AddCarnival()
    {
        // Asking a lookup for a type without rows gives an empty sequence and doesn't throw, so
        // Kind then ends in a plain leaf.
        var targets = Messages<CarnivalTargetDetail>().ToLookup(static d => d.type, static d => d.ID);
        string Kind(int type) =>
            Group(KeyOf(RedDotEnum.Red_Carnival_Type_NonLeaf_Format, type),
                Leaves(RedDotEnum.Red_Carnival_Leaf_Format, targets[type]));
        Group(RedDotEnum.Red_Carnival_Root_NonLeaf,
        [
            .. Messages<CarnivalTarget>().Select(day =>
                Group(KeyOf(RedDotEnum.Red_Carnival_Day_NonLeaf_Format, day.day), [.. (day.type?.value ?? []).Select(Kind)])),
            Leaf(RedDotEnum.Red_Carnival_TargetReward_Leaf),
        ]);
    }

    /// <summary>
    /// Gives the key back so that a call can stand among the children of a Group.
    /// </summary>
    private string Leaf(string key)
    {
        m_RedDotMgr!.AddLeaf(key);
        return key;
    }

    /// <summary>
    /// The spread runs the query at once, so the leaves are registered when this returns. A lazy
    /// sequence would put that off until someone read it.
    /// </summary>
    private string[] Leaves<T>(string format, IEnumerable<T> ids) where T : notnull =>
        [.. ids.Select(id => Leaf(KeyOf(format, id)))];

    /// <summary>A group whose table has no rows is a badge that nothing lights.</summary>
    private string Group(string key, params string[] children)
    {
        // The key must exist even without children, because a parent may list it in DependsOn. A
        // carnival type 4 without targets becomes the leaf "Red_Carnival_Type_NonLeaf_4".
        if (children.Length == 0)
            return Leaf(key);
        // Operation isn't set here, so groups keep the default, Sum.
        m_RedDotMgr!.AddNonLeaf(new RedDotNonLeafConfig { Key = key, DependsOn = [.. children] });
        return key;
    }

    /// <summary>
    /// Starts a group's list at its first key. Groups keep the order in which they first turn up.
    /// </summary>
    private static void Add<T>(OrderedDictionary<T, List<string>> lists, T to, string key) where T : notnull
    {
        if (!lists.TryGetValue(to, out var list))
            lists.Add(to, list = []);
        list.Add(key);
    }
}
