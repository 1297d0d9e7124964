using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// Turns a unit's data into the attributes that battles use. Nothing is kept: each answer is of this moment. An attribute that a
/// list doesn't have counts as 0.
/// </summary>
public static partial class Formula
{
    public const int ATTR_COUNT = 44;

    /// <summary>The first six attributes have a share each, that many places further on.</summary>
    private const int ToShare = (int)AttrType.hp_addition;

    /// <summary>The server tells shares with this for none.</summary>
    private const float NoShare = 100;

    /// <summary>The row type of units that others summon.</summary>
    private const int Summoned = 15;
    private const int LastStoryKind = 9;

    /// <summary>An attribute as it counts in the running battle.</summary>
    public static float GetSingleAttribute(CharacterData? cd, AttrType type) =>
        cd is MonsterData monster && SceneBaseManager.instance.Alive() is { } scene ? scene.AttributeOf(monster, type)
        : GetNewSingleAttribute(cd, type);

    /// <summary>The same without what matches between two bases make of their monsters.</summary>
    public static float GetNewSingleAttribute(CharacterData? cd, AttrType type) => cd switch
    {
        HeroData { useServerAttr: true } hero => GetFinelattr(hero.finalAttrs, hero.buffAttrs, type),
        HeroData hero => GetFinelattr(hero, hero.buffAttrs, type),
        MonsterData monster => OfMonster(monster, type),
        _ => 0,
    };

    /// <summary>What the server told, with what buffs make of it.</summary>
    public static float GetFinelattr(float[] told, float[] buffs, AttrType type) => GetAttr(buffs, type)
        + GetAttr(told, type) * (1 + GetAdditionValue(told, type, NoShare)) * (1 + GetAdditionValue(buffs, type, 0));

    /// <summary>What the tables tell of a hero, with what buffs make of it.</summary>
    public static float GetFinelattr(HeroData hero, float[] buffs, AttrType type) => GetAttr(buffs, type)
        + GetBProperty(hero, type) * (1 + GetAdditionValueByHd(hero, type)) * (1 + GetAdditionValue(buffs, type, 0));

    /// <summary>The share by which a list raises one of the first six attributes.</summary>
    /// <param name="offset">What the list holds for no share.</param>
    public static float GetAdditionValue(float[] attrs, AttrType type, float offset) =>
        HasShare(type) && attrs.Length > ToShare + (int)type ? Valid(attrs[ToShare + (int)type] - offset) : 0;

    public static float GetAdditionValueByHd(HeroData hero, AttrType type) =>
        HasShare(type) ? Valid(GetBProperty(hero, type + ToShare)) : 0;

    /// <summary>A hero's own value: row, gear, level and stars.</summary>
    public static float GetBProperty(HeroData hero, AttrType type) => hero.attrNode == null ? 0
        : GetAttr(hero.attrNode.base_Propers, type) + GetAttr(hero.equipTotalAttrs, type)
        + GetAttr(hero.levelAndStarTotalAttrs, type);

    /// <summary>What a hero's growth, gear and buffs add.</summary>
    public static float GetAProperty(HeroData hero, AttrType type) =>
        (hero.node?.GetStarGrowUpRate((int)type, hero.star) ?? 0) * hero.lvl
        + GetAttr(hero.equipTotalAttrs, type) + GetAttr(hero.buffAttrs, type);

    /// <summary>An attribute with a share of a related one.</summary>
    public static float CalcServerOrLocalAttr(HeroData hero, AttrType type, AttrType related, float ratio) =>
        GetAttr(hero.buffAttrs, type)
        + (hero.useServerAttr
            ? GetAttr(hero.finalAttrs, type) + GetAttr(hero.buffAttrs, related) * ratio
            : GetBProperty(hero, type) + GetAProperty(hero, related) * ratio);

    public static float GetAttr(float[]? attrs, AttrType type) =>
        attrs != null && (uint)type < (uint)attrs.Length ? attrs[(int)type] : 0;

    public static void AddAttrWith(ref float[] attrs, AttrType type, float value) => attrs[(int)type] += value;

    /// <summary>Sets an attribute, if the list has it.</summary>
    public static void SetAttrTo(ref float[] attrs, AttrType type, float value)
    {
        if ((uint)type < (uint)attrs.Length)
            attrs[(int)type] = value;
    }

    /// <summary>The running level is one of the story.</summary>
    public static bool IsDungeon() => StoryRow() is not null;

    /// <summary>How much stronger or weaker a level of the story makes its monsters.</summary>
    public static float GetCorrectValue(AttrType type) => type switch
    {
        AttrType.attack or AttrType.magic => StoryRow()?.attack_correct ?? 1,
        AttrType.hp or AttrType.armor or AttrType.magic_resist => StoryRow()?.defense_correct ?? 1,
        _ => 1,
    };

    /// <summary>How strong the match of three against three wants a unit; 0 for those that it doesn't know.</summary>
    public static float GetMoba3v3Fight(CharacterData cd)
    {
        var model = Tables.Row<MonsterAttrNode>(cd.id)?.model ?? 0;
        foreach (var row in Tables.Rows<Moba3SceneConfigNode>())
        {
            if (row.modelID != 0 && row.modelID == model)
                return row.fight;
        }

        return 0;
    }

    /// <summary>
    /// Its row, grown with its level, and corrected by the level of the story. Summoned units keep what they were given.
    /// </summary>
    private static float OfMonster(MonsterData monster, AttrType type)
    {
        if (monster.attrNode is not MonsterAttrNode row)
            return 0;
        if (monster.IsSocietyBoss && type == AttrType.hp)
            return monster.finalAttrs[0];
        var isSummoned = row.types == Summoned && !monster.IsSocietyBoss;
        if (isSummoned && GetAttr(monster.battleInitAttrs, type) is not 0 and var given)
            return given;
        var value = GetAttr(row.attrLvRates, type) * (monster.lvlRate != 0 ? monster.lvlRate : monster.lvl)
            + GetAttr(row.base_Propers, type) + GetAttr(monster.buffAttrs, type);
        return isSummoned ? value : value * GetCorrectValue(type);
    }

    private static SceneNode? StoryRow() => GameLibrary.dungeonId != 0
        && Tables.Row<SceneNode>(GameLibrary.dungeonId) is { Type: < LastStoryKind } row ? row : null;

    private static bool HasShare(AttrType type) => type <= AttrType.magic_resist;

    /// <summary>No share takes away more than all.</summary>
    private static float Valid(float share) => share < -1 ? 0 : share;
}
