/*
 * Holds the texts that name the badges, shared by GameRedDot, which registers them as nodes of the
 * tree, and RedDotHandle, which sets leaves from what the server sends. Both find a node by its
 * text, so they have to take it from here and not from a copy. Constants with {0} are filled by
 * GameRedDot.KeyOf, with the invariant culture, and are no keys until then. NonLeaf in a
 * constant's name marks a group, though Group registers it as a leaf when it has no children.
 */
namespace Harbour.Game;

/// <summary>The keys of the tree of badges. {0} stands for a row of a table, or a number.</summary>
public static class RedDotEnum
{
    public const string Red_Task_Root_NonLeaf = "Red_Task_Root_NonLeaf";
    public const string Red_Task_Daily_NonLeaf = "Red_Task_Daily_NonLeaf";
    public const string Red_Task_Daily_Leaf_Format = "Red_Task_Daily_Leaf_{0}";
    public const string Red_Task_Reward_NonLeaf = "Red_Task_Reward_NonLeaf";
    public const string Red_Task_Reward_Leaf_Format = "Red_Task_Reward_Leaf_{0}";

    public const string Red_Item_Root_NonLeaf = "Red_Item_Root_NonLeaf";
    /// <summary>
    /// {0} is a page from BagNonLeafType, so the runes are under "Red_Item_Rune_NonLeaf".
    /// </summary>
    public const string Red_Item_NonLeaf_Format = "Red_Item_{0}_NonLeaf";
    /// <summary>
    /// {0} is the item's props_id; the server's "add" and "del" lists must use the same ids to
    /// reach the leaf.
    /// </summary>
    public const string Red_Item_Leaf_Format = "Red_Item_Leaf_{0}";

    public const string Red_Achieve_Root_NonLeaf = "Red_Achieve_Root_NonLeaf";
    /// <summary>
    /// {0} is the type of an achievement here, but its achievements_id in the leaf format below.
    /// </summary>
    public const string Red_Achieve_NonLeaf_Format = "Red_Achieve_NonLeaf_{0}";
    public const string Red_Achieve_Leaf_Format = "Red_Achieve_Leaf_{0}";
    public const string Red_Achieve_Reward_Leaf = "Red_Achieve_Reward_Leaf";

    public const string Red_Welfare_Root_NonLeaf = "Red_Welfare_Root_NonLeaf";
    public const string Red_Welfare_Sign_NonLeaf = "Red_Welfare_Sign_NonLeaf";
    public const string Red_Welfare_Sign_Leaf = "Red_Welfare_Sign_Leaf";
    /// <summary>
    /// {0} runs from 0 to 6, an index in SignDays. The key above, without a number, is for signing
    /// in today.
    /// </summary>
    public const string Red_Welfare_Sign_Leaf_Format = "Red_Welfare_Sign_Leaf_{0}";
    public const string Red_Welfare_Energy_NonLeaf = "Red_Welfare_Energy_NonLeaf";
    public const string Red_Welfare_Energy_Leaf_CanGet = "Red_Welfare_Energy_Leaf_CanGet";
    public const string Red_Welfare_Gift_NonLeaf = "Red_Welfare_Gift_NonLeaf";
    public const string Red_Welfare_Gift_Leaf_Format = "Red_Welfare_Gift_Leaf_{0}";
    public const string Red_Welfare_Level_NonLeaf = "Red_Welfare_Level_NonLeaf";
    /// <summary>
    /// Holds the number of entries that the server lists, not just 0 or 1.
    /// </summary>
    public const string Red_Welfare_Level_Leaf_RedNum = "Red_Welfare_Level_Leaf_RedNum";

    /// <summary>
    /// A root with nothing below it, so it is set directly, as the mail root is.
    /// </summary>
    public const string Red_BlackMarket_Root_Leaf = "Red_BlackMarket_Root_Leaf";

    public const string Red_Altar_Root_NonLeaf = "Red_Altar_Root_NonLeaf";
    public const string Red_Altar_Gold_Leaf = "Red_Altar_Gold_Leaf";
    public const string Red_Altar_Diamond_Leaf = "Red_Altar_Diamond_Leaf";

    public const string Red_SuperWelfare_Root_NonLeaf = "Red_SuperWelfare_Root_NonLeaf";
    public const string Red_SuperWelfare_DoubleCharge_NonLeaf = "Red_SuperWelfare_DoubleCharge_NonLeaf";
    /// <summary>
    /// {0} is the id of a ReChargeNode row, as it is for LvBuy; the two take rows of different
    /// types.
    /// </summary>
    public const string Red_SuperWelfare_DoubleCharge_Leaf_Foramt = "Red_SuperWelfare_DoubleCharge_Leaf_{0}";
    public const string Red_SuperWelfare_Card_NonLeaf = "Red_SuperWelfare_Card_NonLeaf";
    public const string Red_SuperWelfare_MonthCard_Leaf = "Red_SuperWelfare_MonthCard_Leaf";
    public const string Red_SuperWelfare_ForeverCard_Leaf = "Red_SuperWelfare_ForeverCard_Leaf";
    public const string Red_SuperWelfare_Foundation_NonLeaf = "Red_SuperWelfare_Foundation_NonLeaf";
    public const string Red_SuperWelfare_Foundation_Leaf_Format = "Red_SuperWelfare_Foundation_Leaf_{0}";
    public const string Red_SuperWelfare_DayCharge_NonLeaf = "Red_SuperWelfare_DayCharge_NonLeaf";
    /// <summary>
    /// {0} runs from 0 to 7. TakeDayCharge works out 0 from the list of days as a whole.
    /// </summary>
    public const string Red_SuperWelfare_DayCharge_Leaf_Format = "Red_SuperWelfare_DayCharge_Leaf_{0}";
    public const string Red_SuperWelfare_LvBuy_NonLeaf = "Red_SuperWelfare_LvBuy_NonLeaf";
    public const string Red_SuperWelfare_LvBuy_Leaf_Format = "Red_SuperWelfare_LvBuy_Leaf_{0}";
    public const string Red_SuperWelfare_TotalCharge_NonLeaf = "Red_SuperWelfare_TotalCharge_NonLeaf";
    public const string Red_SuperWelfare_TotalCharge_Leaf_Format = "Red_SuperWelfare_TotalCharge_NonLeaf_{0}";
    public const string Red_SuperWelfare_TotalConsume_NonLeaf = "Red_SuperWelfare_TotalConsume_NonLeaf";
    public const string Red_SuperWelfare_TotalConsume_Leaf_Format = "Red_SuperWelfare_TotalConsume_Leaf_{0}";

    public const string Red_Vip_Root_NonLeaf = "Red_Vip_Root_NonLeaf";
    /// <summary>
    /// {0} runs from 1 to 15, a range fixed in InitRedDotMap and not read from a table.
    /// </summary>
    public const string Red_Vip_Reward_Leaf_Format = "Red_Vip_Reward_Leaf_{0}";

    public const string Red_Carnival_Root_NonLeaf = "Red_Carnival_Root_NonLeaf";
    /// <summary>
    /// {0} is the day of a CarnivalTarget. The next two formats take a target's type and its ID.
    /// </summary>
    public const string Red_Carnival_Day_NonLeaf_Format = "Red_Carnival_Day_NonLeaf_{0}";
    public const string Red_Carnival_Type_NonLeaf_Format = "Red_Carnival_Type_NonLeaf_{0}";
    public const string Red_Carnival_Leaf_Format = "Red_Carnival_Leaf_{0}";
    public const string Red_Carnival_TargetReward_Leaf = "Red_Carnival_TargetReward_Leaf";

    public const string Red_Equip_Root_NonLeaf = "Red_Equip_Root_NonLeaf";
    public const string Red_Equip_PutOn_NonLeaf = "Red_Equip_PutOn_NonLeaf";
    public const string Red_Equip_Forging_NonLeaf = "Red_Equip_Forging_NonLeaf";
    public const string Red_Equip_Reloading_Leaf = "Red_Equip_Reloading_Leaf";
    public const string Red_Equip_Strengthen_Leaf = "Red_Equip_Strengthen_Leaf";
    /// <summary>
    /// {0} is the ID of a hero in HeroPbData.
    /// </summary>
    public const string Red_Equip_FormationHeros_Format = "Red_Equip_FormationHeros_{0}";

    public const string Red_Mail_Root_Leaf = "Red_Mail_Root_Leaf";
}
