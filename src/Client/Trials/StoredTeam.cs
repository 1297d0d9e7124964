using System.Globalization;
using System.Text.Json;
using Harbour.Game;

namespace Harbour.Client;

/// <summary>
/// The heroes of a player's account as its server tells of them, a line each. Those who keep up on paper win where accounts lose,
/// so that walls are measured with these: a drive script writes them ("team FILE"), and where a table takes heroes, "@FILE" has
/// them fight, "@FILE*0.8" with so much of their strength.
/// </summary>
internal static class StoredTeam
{
    private const int Size = 6;

    public static bool IsNamed(string heroes) => heroes.StartsWith('@');

    /// <summary>Writes who would fight in the story: the line-up, or else the strongest.</summary>
    public static void Write(string path)
    {
        var player = playerData.GetInstance();
        var team = Global.fightHero.Select(id => player.GetHeroDataByID(id)).OfType<HeroData>().ToArray();
        if (team.Length < Size)
            team = [.. player.herodataList.OrderByDescending(static hero => hero.fc).Take(Size)];
        File.WriteAllLines(path, team.Select(static hero => JsonSerializer.Serialize(new Dictionary<string, object>
        {
            ["id"] = hero.id, ["lv"] = hero.lvl, ["fc"] = hero.fc, ["grade"] = hero.grade, ["star"] = hero.star,
            ["attr"] = hero.finalAttrs,
            ["passiveAttr"] = hero.skillPassiveArrtDic.ToDictionary(static passive =>
                $"{passive.Key}", static passive => passive.Value),
        })));
    }

    /// <summary>What a level's page goes by.</summary>
    public static float PowerOf(string heroes) =>
        File.ReadLines(heroes[1..]).Sum(static line => AscertainUtil.TryGetInt((JsonMap)Json.Read(line)!, "fc", 0));

    /// <summary>Lines them up in their order.</summary>
    public static void LineUp(string heroes)
    {
        var player = playerData.GetInstance();
        var (file, strength) = heroes[1..].Split('*') is [var path, var share]
            ? (path, float.Parse(share, CultureInfo.InvariantCulture)) : (heroes[1..], 1);
        foreach (var (place, line) in File.ReadLines(file).Index())
        {
            var told = (JsonMap)Json.Read(line)!;
            var id = AscertainUtil.TryGetLong(told, "id", 0);
            player.AddHeroToList(id);
            var hero = player.GetHeroDataByID(id)!;
            hero.SetData(told);
            hero.fc *= strength;
            for (var type = AttrType.hp; type <= AttrType.magic_resist; type++)
                hero.finalAttrs[(int)type] *= strength;

            // Without a server the attributes are worked out anew for each fight.
            for (var type = AttrType.hp; (int)type < hero.finalAttrs.Length; type++)
                hero.levelAndStarTotalAttrs[(int)type] += hero.finalAttrs[(int)type] - Formula.GetBProperty(hero, type);
            Global.fightHero[place] = (int)id;
            player.selfData.level = Math.Max(player.selfData.level, hero.lvl);
        }
    }
}
