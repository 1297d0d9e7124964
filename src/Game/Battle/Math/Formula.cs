using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Turns a unit's data into the attributes that battles use.</summary>
public static partial class Formula
{
    /// <summary>The first six attributes have a share each, that many places further on.</summary>
    private const int ToShare = (int)AttrType.hp_addition;

    /// <summary>The server tells shares with this for none.</summary>
    private const float NoShare = 100;

    public static float GetSingleAttribute(CharacterData cd, AttrType type)
    {
        if (cd is HeroData hero)
            return OfHero(hero, (int)type);
        NotYet.Built("Formula.GetSingleAttribute");
        return 0;
    }

    /// <summary>Sets an attribute, if the list has it.</summary>
    public static void SetAttrTo(ref float[] attrs, AttrType type, float value)
    {
        if ((uint)type < (uint)attrs.Length)
            attrs[(int)type] = value;
    }

    private static float OfHero(HeroData hero, int i)
    {
        var hasShare = i <= (int)AttrType.magic_resist;
        var (value, share) = hero.useServerAttr
            ? (At(hero.finalAttrs, i), hasShare ? At(hero.finalAttrs, i + ToShare) - NoShare : 0)
            : (FromTables(hero, i), hasShare ? FromTables(hero, i + ToShare) : 0);
        var buffShare = hasShare ? At(hero.buffAttrs, i + ToShare) : 0;
        return value * (1 + Valid(share)) * (1 + Valid(buffShare)) + At(hero.buffAttrs, i);
    }

    private static float FromTables(HeroData hero, int i) => hero.attrNode == null ? 0
        : At(hero.attrNode.base_Propers, i) + At(hero.equipTotalAttrs, i) + At(hero.levelAndStarTotalAttrs, i);

    /// <summary>No share takes away more than all.</summary>
    private static float Valid(float share) => share < -1 ? 0 : share;

    private static float At(float[]? values, int i) => values != null && (uint)i < (uint)values.Length ? values[i] : 0;
}
