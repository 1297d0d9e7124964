namespace Harbour.Game;

// Line-ups as the server wants to hear of them.
public sealed partial class playerData
{
    /// <summary>The ids of the line-up that goes into a match; null when that kind has none.</summary>
    public static long[]? GetHeroFormationIds(OpenSourceType type)
    {
        var team = type switch
        {
            OpenSourceType.Moba3V3 => Global.moba3v3MyTeam1,
            OpenSourceType.Arena => Global.challengeTeam,
            OpenSourceType.Moba => Global.mobaMyTeam,
            _ => null,
        };
        return team is null ? null : Array.ConvertAll(team, static h => h?.id ?? 0);
    }

    /// <summary>
    /// A line-up as it is sent: ids as texts by place, from "1". The sixth place is the one saved for that battle.
    /// </summary>
    public static OrderedDictionary<string, string>? GetHeroFormationIds(HeroData?[]? hero, OpenSourceType type)
    {
        if (hero is null)
            return null;
        var ids = new OrderedDictionary<string, string>();
        foreach (var one in hero)
            ids.Add(NumberText(ids.Count + 1), NumberText(one?.id ?? 0));
        var saved = type switch
        {
            OpenSourceType.Arena => Global.arenaFightHero,
            OpenSourceType.throneTeam => Global.throneFightHero,
            OpenSourceType.expeditionTeam => Global.expeditionFightHero,
            OpenSourceType.friendTeam => Global.friendFightHero,
            _ => null,
        };
        if (saved is { Length: >= 6 })
            ids["6"] = NumberText(saved[5]);
        return ids;
    }
}
