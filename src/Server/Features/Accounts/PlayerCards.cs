/*
 * Answers a request for a player's card from one of two sources. The asking player's own card
 * comes from their stored role and roster; a neighbour's comes from a Person in the tables, whose
 * heroes are raised to a Standard for the level. Both give the same fields, and Answer then adds
 * the id and the place in the ranking. PowerOf gives other code a neighbour's whole strength.
 */
namespace Harbour.Server;

/// <summary>Tells who somebody is: a neighbour, or the player themselves.</summary>
internal sealed class PlayerCards : Feature
{
    /// <summary>
    /// Shown is how many heroes get a numbered place; Surprise is the key for a neighbour's heroes
    /// beyond them.
    /// </summary>
    private const int Shown = 5, Surprise = 7;

    public override void Answer(Answers on) => on.Message(Ask.PlayerCard, static call =>
    {
        var id = call.Asked.Long("arg1");
        call.Reply.Add(id == call.Player ? DescribeOwn(call) : DescribeNeighbour(call, id, Person.Of(call.Tables, id)));
        (call.Reply["playerId"], call.Reply["rnk"], call.Reply["pru"]) = (id, Rankings.PlaceOnStage(call, id), 1);
    });

    /// <summary>What a neighbour's heroes are good for together.</summary>
    public static double PowerOf(Turn turn, Person who)
    {
        // The raise is worked out once and applied to each hero. Somebody without heroes has a
        // power of 0.
        var raised = Fighters.RaisedBy(turn, who);
        return (who.Heroes ?? []).Sum(hero => HeroStrength.Of(turn.Tables, hero, raised).Power);
    }

    /// <summary>
    /// Power is worked out once for each hero and carried along, so that sorting and showing use
    /// the same number.
    /// </summary>
    private static (int Id, Hero Hero, double Power)[] Strongest(Turn turn) =>
    [
        .. turn.Of<Roster>().Heroes.Select(hero => (hero.Key, hero.Value, HeroStrength.Of(turn, hero.Key).Power))
        .OrderByDescending(static hero => hero.Power).Take(Shown),
    ];

    private static Body DescribeNeighbour(Turn turn, long id, Person who)
    {
        var (level, language) = (who.LevelBeside(turn.Ledger.Level), turn.Server.Language);
        // When the tables have no Standard for this level, a lowest one is made up, so the card
        // can still be filled.
        var raised = Standard.Of(turn.Tables, level) ?? new Standard(level, 1, 1, 0);
        var (heroes, all) = (new Body(), 0.0);
        foreach (var (place, hero) in (who.Heroes ?? []).Index())
        {
            var power = HeroStrength.Of(turn.Tables, hero, raised).Power;
            // The first five stand under "1" to "5", a sixth under "7". Each entry lists id,
            // level, star, grade and power, in the same order as on a player's own card.
            heroes[$"{(place < Shown ? place + 1 : Surprise)}"] =
                new[] { hero, raised.HeroLv, raised.HeroStar, raised.HeroGrade, (int)power };
            // Adds the unrounded power: three heroes of 10.6 show 10 each, but "afc" becomes 31.
            // Heroes under "7" count as well.
            all += power;
        }

        var guild = Guilds.Of(turn, id);
        return new Body
        {
            ["account"] = id, ["name"] = turn.Tables.Text(who.Name, language), ["level"] = level, ["heroId"] = who.Hero,
            ["skinId"] = HeroRow.Of(turn.Tables, who.Hero).SkinId?.FirstOrDefault() ?? 0, ["unionId"] = guild.Id,
            ["unionName"] = guild.Title, ["afc"] = (int)all, ["item"] = heroes,
            ["about"] = turn.Tables.Text(who.About ?? "", language),
        };
    }

    private static Body DescribeOwn(Turn turn)
    {
        var (role, own, guild) = (turn.Of<Role>(), turn.Of<Roster>().Heroes, Guilds.Of(turn, turn.Player));
        var strongest = Strongest(turn);
        var heroes = new Body();
        foreach (var (place, (id, hero, power)) in strongest.Index())
            heroes[$"{place + 1}"] = new[] { id, hero.Level, hero.Star, hero.Grade, (int)power };
        // "afc" comes from Heroes.TopPower and isn't summed from the heroes listed here. The skin
        // is the outfit of the hero who stands in town, or 0 if the roster lacks that hero.
        return new Body
        {
            ["account"] = 0, ["name"] = role.PlayerName, ["level"] = turn.Ledger.Level, ["heroId"] = role.Hero,
            ["skinId"] = own.GetValueOrDefault(role.Hero)?.Outfit ?? 0, ["unionId"] = guild.Id, ["unionName"] = guild.Title,
            ["afc"] = (int)Heroes.TopPower(turn), ["item"] = heroes, ["about"] = "",
        };
    }
}
