namespace Harbour.Server;

/// <summary>Who is best in the arena: players that the server plays itself.</summary>
internal sealed class Arena : Feature
{
    /// <summary>First to third, each with a hero and the outfit that they wear.</summary>
    private static readonly (string Name, long Hero, long Outfit)[] Best =
    [
        ("LastLantern", 201002000, 901002000), ("SaltAndSugar", 201000300, 901000300), ("SteadyHand", 201000800, 901000800),
    ];

    /// <summary>The game doesn't wait for it: the statues of the city appear when it has come.</summary>
    public override void Answer(Answers on) => on.Message(Ask.ArenaBest, static call => call.Tell(Say.ArenaBest, new Body
    {
        ["ret"] = 0,
        ["rInfo"] = Best.Select(static (player, i) => new Body
        {
            ["ranking"] = i + 1, ["playerId"] = i + 1, ["name"] = player.Name, ["heroId"] = player.Hero, ["heroSkinId"] = player.Outfit,
        }).ToArray(),
    }));
}
