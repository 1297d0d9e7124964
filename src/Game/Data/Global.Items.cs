using Harbour.Engine;

namespace Harbour.Game;

public static partial class Global
{
    /// <summary>
    /// Turns the rows of all item tables into one list of items; of two rows with one id the first holds. Tables that nobody
    /// reads afterwards are emptied.
    /// </summary>
    public static void InitItemList()
    {
        AddItems<ItemGiftsNode>(keepsRows: true);
        AddItems<ItemNode>();
        AddItems<Item_petPassivityNode>();
        AddItems<MaterialNode>();
        AddItems<Enchant_materialNode>();
        AddItems<DebrisNode>(keepsRows: true);
        AddItems<ItemEquipNode>();
        AddItems<RuneNode>();
        AddItems<SkinItemNode>();
        AddItems<GiftNode>(keepsRows: true);
        AddItems<EnchantNode>();
        AddItems<DrawingAttrNode>();
    }

    public static void AddToStateDict(ItemNodeState state) => GameLibrary.Instance().ItemStateList.TryAdd(state.props_id, state);

    private static void AddItems<T>(bool keepsRows = false) where T : ItemRow, new()
    {
        if (QvDataNodeTable<T>.GetSingleton().DataNodeList is not { } rows)
            return;
        foreach (var row in rows.Values)
        {
            var state = new ItemNodeState();
            row.setData(ref state);
            AddToStateDict(state);
        }

        if (!keepsRows)
            rows.Clear();
    }
}
