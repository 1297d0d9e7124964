namespace Harbour.Server;

/// <summary>A hero's attributes, in the game's order, and the power that they add up to.</summary>
internal sealed record HeroStrength(double[] Attributes, double Power)
{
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

    public static HeroStrength Of(Tables tables, int id, Hero hero)
    {
        var weights = tables.Numbers("afc", Names).GetValueOrDefault(1) ?? new double[Names.Length];
        var grade = tables.Numbers("HeroAttrData", Names).GetValueOrDefault(id + hero.Grade);
        double[] attributes = [.. grade ?? new double[Names.Length]];
        var rates = tables.Rows<Growth>("HeroPbData").GetValueOrDefault(id)?.Of(hero.Star) ?? [];
        foreach (var (place, rate) in rates.Take(Growing.Length).Index())
            attributes[Growing[place]] += rate * hero.Level;
        return new HeroStrength(attributes, Math.Round(attributes.Zip(weights, (value, weight) => value * weight).Sum()));
    }

    private sealed record Growth(
        double[]? Rate1, double[]? Rate2, double[]? Rate3, double[]? Rate4, double[]? Rate5, double[]? Rate6)
    {
        public double[]? Of(int star) =>
            star switch { 1 => Rate1, 2 => Rate2, 3 => Rate3, 4 => Rate4, 5 => Rate5, 6 => Rate6, _ => null };
    }
}
