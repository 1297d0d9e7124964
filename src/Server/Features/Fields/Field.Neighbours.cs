namespace Harbour.Server;

// Neighbours: some of those who are about at this hour. Out of town they help to calm whom nobody else minds; in town they go
// from one door to the next. They say what crosses their mind.
internal sealed partial class Field
{
    private const int Health = 1000, LongestLine = 54;
    private const double Pace = 1.8, ShortestSilence = 14;

    // Where there are foes: how many neighbours come, and how many blows they need.
    private const int Helpers = 3, BlowsForAFoe = 14;
    private const double StartRoom = 5, Company = 4, ArmsLength = 1.1, BetweenBlows = 1.2, Rest = 10;

    /// <summary>One of so many blows is a skill; they have the numbers of their buttons.</summary>
    private const int BlowsForASkill = 5, FirstSkill = 4, Skills = 4;

    // In town: how many are on their feet, from how many doors they choose, and for how long they stay at one.
    private const int Strollers = 9, Doors = 6;
    private const double ShortestStay = 8, FarthestDoor = 20, Shift = 600;

    /// <summary>Where one stands with somebody: before them, a step aside. One doesn't hide them.</summary>
    private const double Before = 1.9, Aside = 1.1;

    /// <summary>How near a player a place counts as taken.</summary>
    private const double Elbowroom = 3;

    /// <summary>From how far a player is greeted.</summary>
    private const double Earshot = 2.2;

    private readonly List<Neighbour> folk = [];

    /// <summary>Who walks, and where: nobody's gain depends on it.</summary>
    private readonly Random whims = new(map);

    /// <summary>The places where one stops in town, and how one stands there.</summary>
    private readonly (Spot At, double Turn)[] doors =
        [.. server.Tables.Rows<Place>(table).Values.Where(static place => place.Type == Place.Person)
            .Select(static place => BesideOf(place))];

    /// <summary>Others may be about in town from then on.</summary>
    private double nextShift;

    private static (Spot At, double Turn) BesideOf(Place person)
    {
        var (x, z) = (Math.Sin(person.Rotation * Math.PI / 180), Math.Cos(person.Rotation * Math.PI / 180));
        var (right, ahead) = (Aside, Before);
        var turn = person.Rotation + 180 + Math.Atan2(right, ahead) * 180 / Math.PI;
        return (new Spot(person.X + x * ahead + z * right, person.Z + z * ahead - x * right), turn);
    }

    private void Invite(Turn turn, Spot near)
    {
        folk.Clear();
        nextShift = now + Shift;
        var hour = server.Time.GetLocalNow().Hour;
        var about = Person.All(server.Tables).Where(row => row.Value.IsAbout(hour)).ToArray();
        whims.Shuffle(about);
        whims.Shuffle(doors);
        foreach (var (place, (id, who)) in about.Take(foes.Count > 0 ? Helpers : Math.Min(Strollers, doors.Length)).Index())
        {
            var start = foes.Count > 0 ? new Spot(near.X + whims.NextDouble() * StartRoom,
                near.Z + whims.NextDouble() * StartRoom) : doors[place].At;
            folk.Add(new Neighbour(id, who, who.LevelBeside(turn.Ledger.Level), start)
            {
                Guild = Guilds.Of(turn, id).Title, NextLine = now + ShortestSilence * whims.NextDouble(),
                RestsUntil = now + ShortestStay * whims.NextDouble(),
            });
        }
    }

    private Body Describe(Neighbour neighbour)
    {
        var (who, outfits) = (neighbour.Who, HeroRow.Of(server.Tables, neighbour.Who.Hero).SkinId ?? []);
        return new Body
        {
            ["ai"] = neighbour.Id, ["pi"] = neighbour.Id, ["ri"] = who.Hero, ["lv"] = neighbour.Level, ["hp"] = Health,
            ["mh"] = Health,
            ["nm"] = server.Tables.Text(who.Name, server.Language), ["unNm"] = neighbour.Guild,
            ["skinid"] = outfits.LastOrDefault(),
            ["pt"] = who.Pet, ["mt"] = foes.Count > 0 ? 0 : who.Mount, // nobody fights from a saddle
        };
    }

    private void Live(Neighbour neighbour, double seconds)
    {
        if (now >= neighbour.NextLine)
            Speak(neighbour);
        if (foes.Count > 0)
            Help(neighbour, seconds);
        else
            Stroll(neighbour, seconds);
    }

    private void Stroll(Neighbour neighbour, double seconds)
    {
        if (neighbour.At != neighbour.Told)
        {
            Go(neighbour, neighbour.Told, Pace, seconds);
            if (neighbour.At != neighbour.Told)
                return;
            neighbour.RestsUntil = now + ShortestStay * (1 + 2 * whims.NextDouble());
            LookTo(neighbour, Array.Find(doors, door => door.At == neighbour.At).Turn);
            return;
        }

        Greet(neighbour);
        if (now < neighbour.RestsUntil)
            return;
        var free = doors.Where(door =>
            door.At != neighbour.At && door.At.To(neighbour.At) < FarthestDoor && !folk.Exists(other => other.Told == door.At)
                && !visitors.Values.Any(visitor => visitor.At.To(door.At) < Elbowroom)) // a rider hides whoever talks there
            .OrderBy(door => door.At.To(neighbour.At)).Take(Doors).ToArray();
        if (free.Length > 0)
            Go(neighbour, free[whims.Next(free.Length)].At, Pace, seconds);
    }

    /// <summary>Whoever stands there says hello to a player who comes by, once.</summary>
    private void Greet(Neighbour neighbour)
    {
        foreach (var (player, visitor) in visitors)
        {
            if (visitor.At.To(neighbour.At) > Earshot || !visitor.Known.Contains(neighbour.Key) || !neighbour.Greeted.Add(player))
                continue;
            LookTo(neighbour, Math.Atan2(visitor.At.X - neighbour.At.X, visitor.At.Z - neighbour.At.Z) * 180 / Math.PI);
            server.Do(player, turn => Tell(player, Say.Moved, Words(neighbour, Voices.Say(turn, neighbour.Id, "hello"))));
            neighbour.RestsUntil = Math.Max(neighbour.RestsUntil, now + ShortestStay);
        }
    }

    private void LookTo(Neighbour neighbour, double turn) => TellAll(neighbour, Say.PlayersMoved, new Body
    {
        ["list"] = new[] { new Body { ["fg"] = HasTurn, ["ky"] = neighbour.Key, ["si"] = map, ["ox"] = 0.0, ["oy"] = turn,
            ["oz"] = 0.0 } },
    });

    private void Help(Neighbour neighbour, double seconds)
    {
        // Whoever is somebody else's is left to them.
        if (neighbour.Aim is not { Health: > 0 } aim || aim.Target != 0 && aim.Target != neighbour.Key)
        {
            neighbour.Aim = null;
            if (now >= neighbour.NextBlow)
                FindAim(neighbour, seconds);
            return;
        }

        if (neighbour.At.To(aim.At) > ArmsLength)
        {
            Go(neighbour, aim.At.Towards(neighbour.At, ArmsLength * 0.8), Pace, seconds);
            return;
        }

        if (now < neighbour.NextBlow)
            return;
        neighbour.NextBlow = now + BetweenBlows;
        TellAll(neighbour, Say.Strikes, new Body { ["sk"] = neighbour.Key, ["tk"] = aim.Key, ["sd"] = BlowOrSkill() });
        aim.Target = neighbour.Key;
        aim.Health = Math.Max(0, aim.Health - aim.MaxHealth / BlowsForAFoe);
        TellHealth(aim, neighbour.Key);
        if (aim.Health > 0)
            return;
        neighbour.NextBlow = now + Rest;
        foreach (var player in aim.StruckBy.Where(visitors.ContainsKey))
            server.Do(player, turn => Fields.Pay(turn, aim));
    }

    /// <summary>They like company, and choose from the foes around a player, to whom they leave more than half.</summary>
    private void FindAim(Neighbour neighbour, double seconds)
    {
        var friend = visitors.Values.Select(static visitor => visitor.At).MinBy(neighbour.At.To);
        var near = foes.Where(foe => foe.Health > 0 && foe.At.To(friend) < Sight).ToArray();
        var free = Array.FindAll(near, foe => foe.Target == 0 && foe != Stray);
        var helpers = folk.Count(static other => other.Aim is { Health: > 0 });
        if (free.Length > 0 && 2 * (helpers + 1) <= near.Length)
            neighbour.Aim = free[whims.Next(free.Length)];
        else if (neighbour.At.To(friend) > Company)
            Go(neighbour, friend.Towards(neighbour.At, Company * 0.8), Pace, seconds);
    }

    private int BlowOrSkill() => whims.Next(BlowsForASkill) == 0 ? FirstSkill + whims.Next(Skills) : 1;

    private void Speak(Neighbour neighbour)
    {
        neighbour.NextLine = now + ShortestSilence * (1 + whims.NextDouble());
        var lines = server.Tables.Rows<Line>("server_chat").Values
            .Where(line => line.When == "idle"
                && (line.Who == neighbour.Id || line.Who == 0 && (line.Voice is null || line.Voice == neighbour.Who.Voice)))
                    .ToArray();
        if (lines.Length == 0)
            return;
        var text = server.Tables.Text(lines[whims.Next(lines.Length)].Text, server.Language);
        if (text.Length <= LongestLine)
            TellAll(neighbour, Say.Moved, Words(neighbour, text));
    }

    private Body Words(Neighbour neighbour, string text) =>
        new() { ["fg"] = 0, ["ky"] = neighbour.Key, ["si"] = map, ["say"] = text };

    private sealed record Line(string When, int Who, string? Voice, string Text);
}
