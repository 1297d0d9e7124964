namespace Harbour.Server;

/// <summary>A hero's attributes, in the game's order, and the power that they add up to.</summary>
internal sealed record HeroStrength(double[] Attributes, double Power)
{
    /// <summary>Health, mana, attack, magic, armour and magic resistance; a share of each stands that many places further on.</summary>
    private const int Shared = 6;
    private const int ToShare = 37;

    /// <summary>What all positions at one level can give lies before this place.</summary>
    private const int OfSets = 32;
    private const int GearPositions = 6;

    /// <summary>As the tables call them.</summary>
    private static readonly string[] Names =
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

    /// <summary>All that makes a hero of the player strong.</summary>
    public static HeroStrength Of(Turn turn, int id)
    {
        var (tables, heroes) = (turn.Tables, turn.Of<Roster>().Heroes);
        var hero = heroes[id];
        var row = HeroRow.Of(tables, id);
        double[] attributes = [.. tables.Numbers("HeroAttrData", Names).GetValueOrDefault(id + hero.Grade) ?? new double[Names.Length]];
        foreach (var (place, rate) in row.Growth(hero.Star).Take(Growing.Length).Index())
            attributes[Growing[place]] += rate * hero.Level;
        AddGear(tables, row, hero, attributes);
        foreach (var friend in row.FateHero ?? [])
        {
            if (heroes.TryGetValue(friend, out var known))
                AddDestiny(HeroRow.Of(tables, friend), known, attributes);
        }

        foreach (var passive in row.Passives(hero.Star))
            Add(HeroGrowth.PassiveRow(tables, passive, hero.Passives.GetValueOrDefault(passive, 1))?.PassiveAttrAttributes, attributes);
        if (tables.Rows<Outfit>("SkinData").GetValueOrDefault(hero.Outfit) is { Property: > 0 } outfit)
            attributes[outfit.Type] += outfit.Property;
        return Weigh(tables, attributes);
    }

    private static HeroStrength Weigh(Tables tables, double[] attributes)
    {
        // The game would add shares once more, so it is told none.
        for (var i = 0; i < Shared; i++)
        {
            attributes[i] *= 1 + attributes[i + ToShare];
            attributes[i + ToShare] = 0;
        }

        var weights = tables.Numbers("afc", Names).GetValueOrDefault(1) ?? new double[Names.Length];
        return new HeroStrength(attributes, Math.Round(attributes.Zip(weights, static (value, weight) => value * weight).Sum()));
    }

    /// <summary>What the strengthened positions give, and the bonus for all six at one level.</summary>
    private static void AddGear(Tables tables, HeroRow row, Hero hero, double[] attributes)
    {
        foreach (var (position, level) in (row.Equipment ?? []).Zip(hero.Gear))
        {
            var given = tables.Numbers("equipPosition", Names).GetValueOrDefault(position);
            var factor = tables.Rows<Strengthening>("equipPosition_lvFactor").GetValueOrDefault(level)?.Factor ?? 0;
            for (var i = 0; given != null && i < Shared; i++)
                attributes[i] += Math.Round(given[i] * factor, i is 2 or 3 ? 1 : 0, MidpointRounding.AwayFromZero);
        }

        if (hero.Gear.Length != GearPositions || hero.Gear.Distinct().Count() != 1)
            return;
        var bonuses = tables.Numbers("equipPosition_Add", Names);
        var wanted = tables.Rows<Set>("equipPosition_Add");
        foreach (var id in row.EquipmentAdd ?? [])
        {
            if (wanted.GetValueOrDefault(id) is not { Released: 1 } set || set.EquipmentLv != hero.Gear[0])
                continue;
            for (var i = 0; i < OfSets; i++)
                attributes[i] += bonuses[id][i];
        }
    }

    private static void AddDestiny(HeroRow friend, Hero known, double[] attributes)
    {
        if (friend.Destiny(known) is > 0 and var level && friend.AttributeType > 0)
            attributes[friend.AttributeType - 1] += friend.AttributeValue![level - 1];
    }

    /// <summary>Pairs of an attribute's place and by how much it grows.</summary>
    private static void Add(double[][]? more, double[] attributes)
    {
        foreach (var pair in more ?? [])
            attributes[(int)pair[0]] += pair[1];
    }

    private sealed record Outfit(int Type, double Property);

    private sealed record Strengthening(double Factor);

    private sealed record Set(int Released, int EquipmentLv);
}
