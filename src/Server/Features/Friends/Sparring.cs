namespace Harbour.Server;

/// <summary>Friendly fights against the heroes who stand for a friend.</summary>
internal sealed class Sparring : Feature
{
    private const int InSight = 5, Surprise = 7;

    /// <summary>Where the line-up says how it stands, and the number for three in front and two behind.</summary>
    private const int FormationKey = 6, ThreeAndTwo = 2;

    public override void Answer(Answers on) => on.Message(Ask.FriendDuels, static call =>
    {
        var who = call.Asked.Long("destId");
        var friend = call.Of<Bonds>().Friends.GetValueOrDefault(who) ?? throw new Refusal("not_found");
        (call.Reply["destId"], call.Reply["battle"]) = (who, new Body { ["hl"] = LineUpOf(call, call.Tables.Row<Person>("server_people", who)) });
        call.Reply["record"] = friend.Duels.Select(static duel => new Body { ["record"] = "", ["time"] = duel.At, ["win"] = duel.IsWon ? 1 : 0 }).ToArray();
    });

    private static Body LineUpOf(Turn turn, Person who)
    {
        var raised = Standard.Of(turn.Tables, who.LevelBeside(turn.Ledger.Level)) ?? new Standard(1, 1, 1, 0);
        var heroes = new Body { [$"{FormationKey}"] = ThreeAndTwo };
        foreach (var (place, hero) in (who.Heroes ?? []).Index())
        {
            heroes[$"{(place < InSight ? place + 1 : Surprise)}"] = new Body
            {
                ["id"] = hero, ["lvl"] = raised.HeroLv, ["star"] = raised.HeroStar, ["gd"] = raised.HeroGrade,
                ["fc"] = (int)HeroStrength.Of(turn.Tables, hero, raised).Power,
            };
        }

        return heroes;
    }
}
