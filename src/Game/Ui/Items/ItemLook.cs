using Harbour.Engine;

namespace Harbour.Game;

/// <summary>What the panels of items say alike.</summary>
internal static class ItemLook
{
    private const float Margin = 28;

    /// <summary>How many of an item lie in the bag.</summary>
    public static int Owned(ItemData item) =>
        playerData.GetInstance().baginfo.itemlist.FindLast(stack => stack.Id == item.Id)?.Count ?? 0;

    /// <summary>An item's name in the colour of its grade.</summary>
    public static string ColouredName(ItemNodeState row) =>
        GoodsDataOperation.Instance.JointNameColour(row.name, (GradeType)row.grade, 0);

    /// <summary>Shows an item's picture; for fragments that of what they become.</summary>
    public static void DrawIcon(Sprite icon, ItemData stack)
    {
        var row = stack.Node;
        if (row.types == (int)ItemType.Debris && GameLibrary.Instance().ItemStateList.TryGetValue(row.target_id, out var whole))
            (icon.Atlas, icon.SpriteName) = (ResourceManager.Instance.GetUIAtlas(whole.icon_atlas), whole.icon_name ?? "");
        else
            (icon.Atlas, icon.SpriteName) = (stack.UiAtlas, stack.IconName);
    }

    /// <summary>What fragments become; any other item itself.</summary>
    public static ItemNodeState Whole(ItemNodeState row) =>
        row.types == (int)ItemType.Debris ? GameLibrary.Instance().ItemStateList.GetValueOrDefault(row.target_id, row) : row;

    /// <summary>Where a text ends that hangs from its upper edge.</summary>
    public static float Bottom(Label text) => text.Object.LocalPosition.Y - text.PrintedSize.Y;

    /// <summary>Makes a back that hangs from its upper edge reach below a text beside it.</summary>
    public static void Fit(Sprite back, Label last) =>
        back.Height = MathF.Round(back.Object.LocalPosition.Y - Bottom(last)) + Margin;

    /// <summary>Tells what an item is.</summary>
    public static void Tip(ItemData? item)
    {
        if (item != null)
            Control.ShowGUI(UIPanelID.UIgoodstips, [item]);
    }
}
