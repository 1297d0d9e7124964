namespace Harbour.Server;

/// <summary>What heroes can wear, and how it strengthens them.</summary>
internal sealed class Gear : Feature
{
    private const int Positions = 6;

    /// <summary>What each position gives: health, mana, attack, magic, armour and magic resistance.</summary>
    private const int OfPositions = 6;

    /// <summary>What all positions at one level can give lies before this place.</summary>
    private const int OfSets = 32;

    public override void Answer(Answers on) => on.Message(Ask.Gear, static call =>
    {
        call.Reply["type"] = call.Asked.Int("type");
        call.Reply["lst"] = call.Of<Belongings>().Things.Where(static thing => Thing.KindOf(thing.Key) == Thing.Gear)
            .Select(static thing => new Body { ["id"] = thing.Key, ["cnt"] = thing.Value }).ToArray();
    });

    /// <summary>What the strengthened positions give, and the bonus for all six at one level.</summary>
    public override void Strengthen(Turn turn, int hero, double[] attributes)
    {
        var (tables, row, levels) = (turn.Tables, HeroRow.Of(turn.Tables, hero), turn.Of<Roster>().Heroes[hero].Gear);
        foreach (var (position, level) in (row.Equipment ?? []).Zip(levels))
        {
            var given = tables.Numbers("equipPosition", HeroStrength.Names).GetValueOrDefault(position);
            var factor = tables.Rows<Strengthening>("equipPosition_lvFactor").GetValueOrDefault(level)?.Factor ?? 0;
            for (var i = 0; given != null && i < OfPositions; i++)
                attributes[i] += Math.Round(given[i] * factor, i is 2 or 3 ? 1 : 0, MidpointRounding.AwayFromZero);
        }

        if (levels.Length != Positions || levels.Distinct().Count() != 1)
            return;
        var bonuses = tables.Numbers("equipPosition_Add", HeroStrength.Names);
        var wanted = tables.Rows<Set>("equipPosition_Add");
        foreach (var id in row.EquipmentAdd ?? [])
        {
            if (wanted.GetValueOrDefault(id) is not { Released: 1 } set || set.EquipmentLv != levels[0])
                continue;
            for (var i = 0; i < OfSets; i++)
                attributes[i] += bonuses[id][i];
        }
    }

    private sealed record Strengthening(double Factor);

    private sealed record Set(int Released, int EquipmentLv);
}
