using Harbour.Engine;
using PB_Datas;

namespace Harbour.Game;

/// <summary>Looks up what the whole game shares.</summary>
[PerAccount]
public partial class GameLibrary
{
    [OutlivesAccount] private static GameLibrary? instance;

    /// <summary>Every item by its id, whichever table it comes from.</summary>
    public OrderedDictionary<long, ItemNodeState> ItemStateList = [];

    /// <summary>The player's main hero.</summary>
    public static long mainPlayer = 201000200;

    /// <summary>The player's hero where the account plays already, and the role's name.</summary>
    public static long player = 201000200;
    public static string nickName = "";

    public static GameLibrary Instance() => instance ??= new GameLibrary();

    /// <summary>What a hero wears when the player has chosen nothing; null when there is none.</summary>
    public static SkinData? GetDefaultHeroSkin(HeroPbData? heroNode) =>
        heroNode?.skinId?.value is [var first, ..] ? DatasManager.Instance.GetData<SkinData>(first) : null;

    /// <summary>The player's VIP level; null when there is no such level.</summary>
    public static VipNode? GetCurVipNode() =>
        QvDataNodeTable<VipNode>.GetSingleton().FindDataByType(playerData.GetInstance().selfData.vip);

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

    /// <summary>The tag of skills that hold others back, or nothing. Either the id of a skill, or with 0 the skill itself.</summary>
    public static string CheckBuffTags(long skillid, SkillNode? skill)
    {
        const int control = 1, controlName = 102495;
        if (skillid != 0)
            skill = QvDataNodeTable<SkillNode>.GetSingleton().FindDataByType(skillid);
        return GetSkillBuffTag(skill).Contains(control) ? TI18N.GetLang(controlName) : "";
    }

    /// <summary>The tags of a skill's buffs, each once.</summary>
    public static List<int> GetSkillBuffTag(SkillNode? skillnode) =>
    [
        .. (skillnode?.add_state ?? []).Select(static buff => QvDataNodeTable<SkillBuffNode>.GetSingleton().FindDataByType(buff)?.skill_label ?? 0)
            .Where(static tag => tag != 0).Distinct(),
    ];

    /// <summary>The number of a currency's icon, for the items that are currencies; else 0.</summary>
    public static int ReturnWhichIcon(long itemId) => itemId switch
    {
        114000100 => 1,
        114000200 => 2,
        114001500 => 3,
        _ => 0,
    };
}
