using Harbour.Engine;
using PB_Datas;

namespace Harbour.Game;

// Rows of the tables that the whole game looks up.
public partial class GameLibrary
{
    /// <summary>Every item by its id, whichever table it comes from.</summary>
    public OrderedDictionary<long, ItemNodeState> ItemStateList = [];

    /// <summary>What a hero wears when the player has chosen nothing; null when there is none.</summary>
    public static SkinData? GetDefaultHeroSkin(HeroPbData? heroNode) =>
        heroNode?.skinId?.value is [var first, ..] ? DatasManager.Instance.GetData<SkinData>(first) : null;

    /// <summary>The player's VIP level; null when there is no such level.</summary>
    public static VipNode? GetCurVipNode() =>
        Tables.Row<VipNode>(playerData.GetInstance().selfData.vip);

    /// <summary>Where the equipment is worn that debris becomes; 0 when that is unknown.</summary>
    public int GetMaterialChipTargetPlace(long itemId, long targetId)
    {
        if (!ItemStateList.TryGetValue(targetId, out var target))
            return 0;
        if (target.types != (int)ItemType.Debris)
            return target.place;
        Log.Error($"碎片: {itemId} 的target不应该也是碎片 target_id : {targetId}");
        return 0;
    }
}
