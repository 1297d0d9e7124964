namespace Harbour.Server;

/// <summary>What gear gives a hero: strengthened places, the pieces worn there, their sets, and enchantment stones.</summary>
internal static class GearStrength
{
    /// <summary>Places give health, mana, attack, magic, armour and magic resistance.</summary>
    private const int OfPlaces = 6;

    /// <summary>What all places at one level can give lies before this attribute.</summary>
    private const int OfSteps = 32;

    /// <summary>Attack and magic keep a digit after the point.</summary>
    private const int Attack = 2;
    private const int Magic = 3;

    public static void Add(Turn turn, int id, double[] attributes)
    {
        var (tables, places) = (turn.Tables, turn.Of<Roster>().Heroes[id].Places);
        var row = HeroRow.Of(tables, id);
        foreach (var (position, place) in (row.Equipment ?? []).Zip(places))
        {
            AddPlace(tables, position, place.Level, attributes);
            Add(tables, "equipment", place.Worn, attributes);
            Add(tables, "server_effects", place.Stone, attributes);
        }

        AddSteps(tables, row, places, attributes);
        AddSets(tables, places, attributes);
    }

    private static void Add(Tables tables, string table, int thing, double[] attributes)
    {
        var given = tables.Numbers(table, HeroStrength.Names).GetValueOrDefault(thing);
        for (var i = 0; given != null && i < given.Length; i++)
            attributes[i] += given[i];
    }

    private static void AddPlace(Tables tables, int position, int level, double[] attributes)
    {
        var given = tables.Numbers("equipPosition", HeroStrength.Names).GetValueOrDefault(position);
        var factor = tables.Rows<Strengthening>("equipPosition_lvFactor").GetValueOrDefault(level)?.Factor ?? 0;
        for (var i = 0; given != null && i < OfPlaces; i++)
            attributes[i] += Math.Round(given[i] * factor, i is Attack or Magic ? 1 : 0, MidpointRounding.AwayFromZero);
    }

    /// <summary>All places at the same level give a bonus for that level.</summary>
    private static void AddSteps(Tables tables, HeroRow row, GearPlace[] places, double[] attributes)
    {
        if (places.DistinctBy(static place => place.Level).Count() != 1)
            return;
        var bonuses = tables.Numbers("equipPosition_Add", HeroStrength.Names);
        var wanted = tables.Rows<Step>("equipPosition_Add");
        foreach (var id in row.EquipmentAdd ?? [])
        {
            if (wanted.GetValueOrDefault(id) is not { Released: 1 } step || step.EquipmentLv != places[0].Level)
                continue;
            for (var i = 0; i < OfSteps; i++)
                attributes[i] += bonuses[id][i];
        }
    }

    private static void AddSets(Tables tables, GearPlace[] places, double[] attributes)
    {
        var worn = places.Select(static place => place.Worn).Where(static piece => piece != 0).ToHashSet();
        if (worn.Count < 2)
            return;
        foreach (var set in tables.Rows<Set>("server_sets").Values)
        {
            var count = set.Pieces.Count(worn.Contains);
            foreach (var (name, value) in count < 2 ? [] : set.Given(count))
                attributes[IndexOf(name)] += value;
        }
    }

    private static int IndexOf(string name) =>
        Array.FindIndex(HeroStrength.Names, known => known.Equals(name.Replace("_", ""), StringComparison.OrdinalIgnoreCase));

    private sealed record Strengthening(double Factor);

    private sealed record Step(int Released, int EquipmentLv);

    /// <summary>Pieces that belong together, and what two, three and four of them give by the attributes' names.</summary>
    private sealed record Set(
        int[] Pieces, Dictionary<string, double>? Two, Dictionary<string, double>? Three, Dictionary<string, double>? Four)
    {
        public IEnumerable<KeyValuePair<string, double>> Given(int count) =>
            new[] { Two, Three, Four }.Take(count - 1).SelectMany(static given => given ?? []);
    }
}
