/*
 * Holds which hero stands on which point of a formation. The Resets by seat go through Begin,
 * which empties the line-up and looks up the formation, and then turn seats into points; the one
 * by points needs no formation. Among them only the one that takes an array of heroes fills
 * standPointHeroData.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>A line-up in its formation.</summary>
public sealed class TeamInfo
{
    public long formationId;

    /// <summary>The hero on each point; 0 for an empty seat.</summary>
    public OrderedDictionary<FormationPointIndex, long> standPoint = [];

    /// <summary>The same as heroes, where the line-up came with them.</summary>
    public OrderedDictionary<FormationPointIndex, HeroData?> standPointHeroData = [];

    /// <summary>Takes heroes by their seat, from 0.</summary>
    public void Reset(long type, IEnumerable<KeyValuePair<int, long>> heroes)
    {
        if (Begin(type) is not { } formation)
            return;
        foreach (var (seat, hero) in heroes)
            SetStandInfo(FormationUtil.GetFormationIndex(formation, seat), hero);
    }

    public void Reset(long type, long[] heroes) =>
        Reset(type, heroes.Select(static (hero, seat) => KeyValuePair.Create(seat, hero)));

    public void Reset(long type, HeroData?[] heroes)
    {
        // Must come before Begin, which would store the 0 as formationId and look it up.
        if (type == 0)
        {
            GameDebug.LogWarning("set default formation_type to 1, org is 0", DebugLevel.None);
            type = FormationModule.First;
        }

        if (Begin(type) is not { } formation)
            return;
        foreach (var (seat, hero) in heroes.Index())
        {
            // Seats that lead to _0 are skipped. An empty seat is still entered, with id 0 and a
            // null hero, so both dictionaries get the same keys.
            if (FormationUtil.GetFormationIndex(formation, seat) is var point and not FormationPointIndex._0)
                (standPoint[point], standPointHeroData[point]) = (hero?.id ?? 0, hero);
        }
    }

    /// <summary>Takes heroes by their point.</summary>
    public void Reset(long type, IReadOnlyDictionary<FormationPointIndex, HeroData?> heroes)
    {
        (formationId, standPoint, standPointHeroData) = (type, [], []);
        foreach (var (point, hero) in heroes)
            SetStandInfo(point, hero?.id ?? 0);
    }

    /// <summary>
    /// Overwrites who stood there, but doesn't take the hero off another point; _0 is ignored.
    /// </summary>
    public void SetStandInfo(FormationPointIndex point, long heroId)
    {
        if (point != FormationPointIndex._0)
            standPoint[point] = heroId;
    }

    /// <summary>The seat of a point, from 0; -1 when the formation has none there.</summary>
    public int GetPointIndex(FormationPointIndex point) =>
        FormationOf(formationId)?.pointInfo.GetValueOrDefault(point)?.pointIndex ?? -1;

    private static FormationTypeData? FormationOf(long type)
    {
        var formation = FormationModule.GetFormationTypeData(type);
        if (formation is null)
            GameDebug.LogError("formation data is null! " + type, DebugLevel.None);
        return formation;
    }

    /// <summary>
    /// Emptying comes before the lookup, so an unknown type leaves the new formationId with no
    /// heroes. The dictionaries are new ones, not cleared: whoever holds the old ones keeps them
    /// unchanged.
    /// </summary>
    private FormationTypeData? Begin(long type)
    {
        (formationId, standPoint, standPointHeroData) = (type, [], []);
        return FormationOf(type);
    }
}
