using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Turns a unit's data into the attributes that battles use.</summary>
public static partial class Formula
{
    /// <summary>The first six attributes have a share each, that many places further on.</summary>
    private const int ToShare = (int)AttrType.hp_addition;

    /// <summary>The server tells shares with this for none.</summary>
    private const float NoShare = 100;

    /// <summary>The row type of units that others summon.</summary>
    private const int Summoned = 15;
    private const int LastStoryKind = 9;

    /// <summary>An attribute as it counts in the running battle.</summary>
    public static float GetSingleAttribute(CharacterData? cd, AttrType type) => cd switch
    {
        HeroData hero => OfHero(hero, (int)type),
        MonsterData monster => OfMonster(monster, (int)type),
        _ => 0,
    };

    /// <summary>Sets an attribute, if the list has it.</summary>
    public static void SetAttrTo(ref float[] attrs, AttrType type, float value)
    {
        if ((uint)type < (uint)attrs.Length)
            attrs[(int)type] = value;
    }

    public static void AddAttrWith(ref float[] attrs, AttrType type, float value) => attrs[(int)type] += value;

    /// <summary>An attribute out of a list; 0 when the list hasn't got it.</summary>
    public static float GetAttr(float[] attrs, AttrType type) => At(attrs, (int)type);

    private static float OfHero(HeroData hero, int i)
    {
        var hasShare = i <= (int)AttrType.magic_resist;
        var (value, share) = hero.useServerAttr
            ? (At(hero.finalAttrs, i), hasShare ? At(hero.finalAttrs, i + ToShare) - NoShare : 0)
            : (FromTables(hero, i), hasShare ? FromTables(hero, i + ToShare) : 0);
        var buffShare = hasShare ? At(hero.buffAttrs, i + ToShare) : 0;
        return value * (1 + Valid(share)) * (1 + Valid(buffShare)) + At(hero.buffAttrs, i);
    }

    /// <summary>Its row, grown with its level, and corrected by the level that it stands in. Summoned units keep what they were given.</summary>
    private static float OfMonster(MonsterData monster, int i)
    {
        if (monster.attrNode is not MonsterAttrNode row)
            return 0;
        if (monster.IsSocietyBoss && i == (int)AttrType.hp)
            return monster.finalAttrs[i];
        if (row.types == Summoned && At(monster.battleInitAttrs, i) is not 0 and var given)
            return given;
        var value = At(row.attrLvRates, i) * (monster.lvlRate != 0 ? monster.lvlRate : monster.lvl) + At(row.base_Propers, i) + At(monster.buffAttrs, i);
        return row.types == Summoned ? value : value * GetCorrectValue((AttrType)i);
    }

    /// <summary>How much stronger or weaker a level makes its guests.</summary>
    private static float GetCorrectValue(AttrType type)
    {
        if (GameLibrary.dungeonId == 0 || type > AttrType.magic_resist || type == AttrType.mp
            || QvDataNodeTable<SceneNode>.GetSingleton().FindDataByType(GameLibrary.dungeonId) is not { Type: < LastStoryKind } row)
            return 1;
        return type is AttrType.attack or AttrType.magic ? row.attack_correct : row.defense_correct;
    }

    private static float FromTables(HeroData hero, int i) => hero.attrNode == null ? 0
        : At(hero.attrNode.base_Propers, i) + At(hero.equipTotalAttrs, i) + At(hero.levelAndStarTotalAttrs, i);

    /// <summary>No share takes away more than all.</summary>
    private static float Valid(float share) => share < -1 ? 0 : share;

    private static float At(float[]? values, int i) => values != null && (uint)i < (uint)values.Length ? values[i] : 0;
}
