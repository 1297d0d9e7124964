namespace Harbour.Server;

/// <summary>A hero as a player has raised it.</summary>
internal sealed class Hero
{
    public int Level { get; set; } = 1;

    /// <summary>Gathered since the last level.</summary>
    public int Experience { get; set; }

    public int Grade { get; set; } = 1;

    public int Star { get; set; } = 1;

    public int Outfit { get; set; }

    public List<int> Outfits { get; set; } = [];

    /// <summary>Levels of passive skills that were raised, by their number. The others have level 1.</summary>
    public Dictionary<int, int> Passives { get; set; } = [];

    /// <summary>The places for gear: weapon, helmet, armour, greaves, gloves, boots.</summary>
    public GearPlace[] Places { get; set; } = [new(), new(), new(), new(), new(), new()];
}

/// <summary>A place for gear on a hero. It stays as strong as it is, whatever is worn there.</summary>
internal sealed class GearPlace
{
    public int Level { get; set; }

    /// <summary>The piece that is worn here; it isn't in the bag then. 0 for none.</summary>
    public int Worn { get; set; }

    /// <summary>The enchantment stone; 0 for none.</summary>
    public int Stone { get; set; }
}

/// <summary>The heroes whom a player has called, by their number.</summary>
internal sealed class Roster : ISaved
{
    public static string Name => "heroes";

    public OrderedDictionary<int, Hero> Heroes { get; set; } = [];

    /// <summary>Line-ups by the name that the login record has for them: heroes by place.</summary>
    public Dictionary<string, int[]> LineUps { get; set; } = [];

    /// <summary>How those line-ups stand that have a formation.</summary>
    public Dictionary<string, long> Formations { get; set; } = [];
}

/// <summary>Who a hero is, and how they can grow.</summary>
internal sealed record HeroRow(
    int Rarity, int Sex, int InitStar, int SoulGem, int[]? SkinId, int[]? FateHero, int AttributeType, double[]? AttributeValue,
    int[]? PassiveAttr, int[]? PassiveAttrUnlockStar, int[]? Equipment, int[]? EquipmentAdd, double[]? Rate1, double[]? Rate2,
    double[]? Rate3, double[]? Rate4, double[]? Rate5, double[]? Rate6)
{
    public static HeroRow Of(Tables tables, long id) => tables.Row<HeroRow>("HeroPbData", id);

    /// <summary>What each level gives at a star: health, attack, magic, armour, magic resistance.</summary>
    public double[] Growth(int star) =>
        star switch { 1 => Rate1, 2 => Rate2, 3 => Rate3, 4 => Rate4, 5 => Rate5, 6 => Rate6, _ => null } ?? [];

    /// <summary>The passive skills that a star has opened.</summary>
    public IEnumerable<int> Passives(int star) =>
        (PassiveAttr ?? []).Zip(PassiveAttrUnlockStar ?? []).Where(skill => skill.Second <= star)
            .Select(static skill => skill.First);

    /// <summary>Destiny comes by itself: each level takes two more grades and another star.</summary>
    public int Destiny(Hero hero) => Math.Min(AttributeValue?.Length ?? 0, Math.Min(hero.Grade / 2, hero.Star));
}
