namespace Harbour.Server;

/// <summary>A hero's attributes, in the game's order, and the power that they add up to.</summary>
internal sealed record HeroStrength(double[] Attributes, double Power)
{
    /// <summary>
    /// Health, mana, attack, magic, armour and magic resistance; a share of each stands that many places further on.
    /// </summary>
    private const int Shared = 6;
    private const int ToShare = 37;

    /// <summary>The attributes in their order, as the tables call them.</summary>
    public static readonly string[] Names =
    [
        "hp", "mp", "attack", "magic", "armor", "magicResist", "speedAddition", "criticalRate", "criticalEffect",
        "magicCriticalRate", "magicCriticalEffect", "movementSpeed", "movementAdd", "physicalSuckingRate", "magicSuckingRate",
        "reduceCd", "armorPenetration", "armorPenetrationRate", "magicPenetration", "magicPenetrationRate", "hpRegain",
        "mpRegain", "regainEffect", "tenacityRate", "physicalProtection", "magicProtection", "physicalRebound",
        "magicRebound", "dodgeRate", "hitRatio", "attackHurt", "skillHurt", "strikingDistance", "fieldDistance",
        "attackSpeed", "hurtAddition", "hurtRemission", "hpAddition", "mpAddition", "attackAddition", "magicAddition",
        "armorAddition", "magicResistAddition", "hpRegainValue",
    ];

    /// <summary>Health, attack, magic, armour and magic resistance grow with each level; how fast, the stars say.</summary>
    private static readonly int[] Growing = [0, 2, 3, 4, 5];

    /// <summary>All that makes a hero of the player strong: who they are and know, and what the features add.</summary>
    public static HeroStrength Of(Turn turn, int id)
    {
        var (tables, heroes) = (turn.Tables, turn.Of<Roster>().Heroes);
        var hero = heroes[id];
        var attributes = Grown(tables, id, hero.Level, hero.Star, hero.Grade);
        foreach (var friend in HeroRow.Of(tables, id).FateHero ?? [])
        {
            if (heroes.TryGetValue(friend, out var known))
                AddDestiny(HeroRow.Of(tables, friend), known, attributes);
        }

        turn.Server.Strengthen(turn, id, attributes);
        return Weigh(tables, attributes);
    }

    /// <summary>A hero as neighbours have raised them, without gear.</summary>
    public static HeroStrength Of(Tables tables, int id, Standard raised) =>
        Weigh(tables, Grown(tables, id, raised.HeroLv, raised.HeroStar, raised.HeroGrade));

    /// <summary>A hero who fights against the player, as the game reads them.</summary>
    public static Body DescribeOther(Tables tables, int id, Standard raised)
    {
        var strength = Of(tables, id, raised);
        return new Body
        {
            ["id"] = id, ["lv"] = raised.HeroLv, ["grade"] = raised.HeroGrade, ["star"] = raised.HeroStar,
            ["fc"] = strength.Power,
            ["skinId"] = HeroRow.Of(tables, id).SkinId?.FirstOrDefault() ?? 0, ["attr"] = strength.Attributes,
        };
    }

    private static double[] Grown(Tables tables, int id, int level, int star, int grade)
    {
        double[] attributes = [.. tables.Numbers("HeroAttrData", Names).GetValueOrDefault(id + grade)
            ?? new double[Names.Length]];
        foreach (var (place, rate) in HeroRow.Of(tables, id).Growth(star).Take(Growing.Length).Index())
            attributes[Growing[place]] += rate * level;
        return attributes;
    }

    private static HeroStrength Weigh(Tables tables, double[] attributes)
    {
        // The game would add shares once more, so it is told none.
        for (var i = 0; i < Shared; i++)
        {
            attributes[i] *= 1 + attributes[i + ToShare];
            attributes[i + ToShare] = 0;
        }

        return new HeroStrength(attributes, Math.Round(PowerOf(tables, attributes)));
    }

    /// <summary>What a piece of gear adds to a hero's power.</summary>
    public static double PowerOf(Tables tables, int piece) =>
        PowerOf(tables, tables.Numbers("equipment", Names).GetValueOrDefault(piece) ?? []);

    private static double PowerOf(Tables tables, double[] attributes) =>
        attributes.Zip(tables.Numbers("afc", Names).GetValueOrDefault(1) ?? [], static (value, weight) => value * weight).Sum();

    private static void AddDestiny(HeroRow friend, Hero known, double[] attributes)
    {
        if (friend.Destiny(known) is > 0 and var level && friend.AttributeType > 0)
            attributes[friend.AttributeType - 1] += friend.AttributeValue![level - 1];
    }
}
