namespace Harbour.Game;

/// <summary>A piece out of the bag for one of the team, and how much power it adds.</summary>
public sealed record GearFind(ItemData Piece, HeroData Hero, int Gain);

/// <summary>Who of the team is better off with what lies in the bag.</summary>
public static class GearFinds
{
    /// <summary>The weights of heroes.</summary>
    private const int Heroes = 1;

    /// <summary>Less than one part in so many of the hero's power is no reason to change. The server's badge goes by the same (Gear.WhoNeeds).</summary>
    private const int Least = 200;

    private static playerData Player => playerData.GetInstance();

    /// <summary>Whom the player fights with, as they are now.</summary>
    internal static IEnumerable<HeroData> Team => NextStep.Team.Select(static hero => Player.GetHeroDataByID(hero.id)).OfType<HeroData>().Distinct();

    /// <summary>Whether the hero's trade allows the piece.</summary>
    public static bool Suits(ItemNodeState row, HeroData hero) =>
        (row.profession_limit ?? []).Any(trade => trade == 0 || hero.node?.describe?.value.Contains(trade) == true);

    /// <summary>One piece for each place that gains by it, the greatest gains first. Of equal ones whoever leads takes theirs first, and always what has a trick: it works in their hands.</summary>
    public static List<GearFind> Look()
    {
        var team = Team.ToArray();
        var free = Player.GetItemListByItmeType(ItemType.Equip).Where(static piece => piece.Count > 0).ToArray();
        var left = free.GroupBy(static piece => piece.Id).ToDictionary(static same => same.Key, static same => same.Sum(static piece => piece.Count));
        var finds = new List<GearFind>();
        foreach (var find in team.SelectMany(hero => free.Where(piece => piece.Node.props_lv <= hero.lvl && Suits(piece.Node, hero)).Select(piece => new GearFind(piece, hero, GainOf(piece.Node, hero))))
            .Where(static find => find.Gain > 0).OrderByDescending(find => find.Hero == team[0] && GearChoice.IsChosen(find.Piece.Node)).ThenByDescending(static find => find.Gain))
        {
            if (left[find.Piece.Id] == 0 || finds.Exists(other => other.Hero == find.Hero && other.Piece.Node.place == find.Piece.Node.place))
                continue;
            left[find.Piece.Id]--;
            finds.Add(find);
        }

        return finds;
    }

    /// <summary>One notices it in fights.</summary>
    internal static bool IsFelt(GearFind find) => InFights(find.Piece.Node, find.Hero).IsFelt;

    public static void Wear(GearFind find) =>
        MessageController.Instance.Send(MessageID.new_equip_take_on_or_off_req, ToWear(find.Piece.Node, find.Hero, find.Hero.equipSite[find.Piece.Node.place].EquipId), C2SMessageType.Active);

    /// <summary>What the server wants to know when a hero puts a piece on.</summary>
    /// <param name="row">The piece.</param>
    /// <param name="hero">Who puts it on.</param>
    /// <param name="worn">What goes back into the bag for it.</param>
    /// <param name="owner">Who has worn it so far; 0 when it lies in the bag.</param>
    internal static JsonMap ToWear(ItemNodeState row, HeroData hero, long worn, long owner = 0) => new()
    {
        ["equipId"] = row.props_id, ["posId"] = row.place, ["heroId"] = (int)hero.id, ["types"] = 1,
        ["unloadHeroId"] = owner, ["unloadEquipId"] = worn, ["profession_limit"] = row.profession_limit ?? [],
    };

    /// <summary>Power that the piece gives beyond what is worn there; 0 when that is next to nothing. What has a trick only makes way for something twice as strong.</summary>
    internal static int GainOf(ItemNodeState row, HeroData hero)
    {
        if (!hero.equipSite.TryGetValue(row.place, out var place))
            return 0;
        var worn = place.EquipId == 0 ? null : new ItemData(place.EquipId).Node;
        if (worn == null)
            return (int)MathF.Round(PowerOf(row));
        var gain = PowerOf(row) - PowerOf(worn);
        return (GearChoice.IsChosen(worn) && PowerOf(row) < 2 * PowerOf(worn)) || gain * Least < hero.fc ? 0 : (int)MathF.Round(gain);
    }

    /// <summary>What a fight is like with a piece instead of what is worn there.</summary>
    internal static FightGain InFights(ItemNodeState row, HeroData hero) => FightGain.Of(hero, attributes => Swap(row, hero, attributes));

    internal static void Swap(ItemNodeState row, HeroData hero, float[] attributes)
    {
        var worn = hero.equipSite.TryGetValue(row.place, out var place) && place.EquipId != 0 ? new ItemData(place.EquipId).Node.propertylist : null;
        for (var i = 0; i < attributes.Length; i++)
            attributes[i] += (row.propertylist?.ElementAtOrDefault(i) ?? 0) - (worn?.ElementAtOrDefault(i) ?? 0);
    }

    internal static float PowerOf(ItemNodeState row) => Tables.Row<AfcNode>(Heroes) is { } weights
        ? (row.propertylist ?? []).Zip(weights.propertylist, static (value, weight) => value * weight).Sum() : 0;
}
