using System.Globalization;

namespace Harbour.Game;

/// <summary>What the panels of items say alike.</summary>
internal static class ItemLook
{
    /// <summary>How many of an item lie in the bag.</summary>
    public static int Owned(ItemData item) =>
        playerData.GetInstance().baginfo.itemlist.FindLast(stack => stack.Id == item.Id)?.Count ?? 0;

    /// <summary>An item's name in the colour of its grade.</summary>
    public static string ColouredName(ItemNodeState row) =>
        GoodsDataOperation.Instance.JointNameColour(row.name, (GradeType)row.grade, 0);

    /// <summary>What fragments become; any other item itself.</summary>
    public static ItemNodeState Whole(ItemNodeState row) =>
        row.types == (int)ItemType.Debris ? GameLibrary.Instance().ItemStateList.GetValueOrDefault(row.target_id, row) : row;

    public static string Number(long number) => number.ToString(CultureInfo.InvariantCulture);

    /// <summary>Tells what an item is.</summary>
    public static void Tip(ItemData? item)
    {
        if (item != null)
            Control.ShowGUI(UIPanelID.UIgoodstips, EnumOpenUIType.HalfOrChild, false, [item]);
    }
}
