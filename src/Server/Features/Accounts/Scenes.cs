namespace Harbour.Server;

/// <summary>Moves players between the maps, and keeps their connection awake.</summary>
internal sealed class Scenes : Feature
{
    public const int City = 20000;

    /// <summary>Fights take place on these; the game knows where its heroes stand there.</summary>
    private static readonly int[] BattleMaps = [30000, 30001, 40000];

    public override void Answer(Answers on)
    {
        on.Message(Ask.ChangeScene, Change);
        on.Before(Ask.Ping, call =>
        {
            call.Reply["ch"] = call.Asked.Long("ch");
            call.Reply["cl"] = call.Asked.Long("cl");
            call.Reply["time"] = call.Now;
        });
        on.Message(Ask.SceneLoaded, static _ => { });

        // Nobody else is there to see it.
        on.Message(Ask.Walk, static _ => { });
        on.Message(Ask.Turn, static _ => { });
    }

    public override void Enter(Turn turn)
    {
        // Whoever comes back stands where newcomers do, unless the game asks for another map.
        turn.Of<Role>().Map = City;
        turn.Tell(Say.Ready, []);
    }

    /// <summary>One of the open maps around the town.</summary>
    public static bool IsOutside(int map) => map != City && !BattleMaps.Contains(map);

    /// <summary>Where somebody arrives who goes from one map to another.</summary>
    public static double[] Arrival(Turn turn, int from, int to)
    {
        var map = turn.Tables.Row<Map>("ScenceConfigureTable", to);
        var gate = turn.Tables.Rows<Gate>("TransferTable").Values.FirstOrDefault(gate =>
            gate.Scene == from && gate.Toscene == to);
        return gate is null ? map.ServerStart ?? [0, 0, 0] : [gate.ToX, gate.ToY, gate.ToZ];
    }

    private static void Change(Call call)
    {
        var role = call.Of<Role>();
        var (from, to) = (role.Map, call.Asked.Int("to"));
        call.Reply["si"] = to;
        if (!BattleMaps.Contains(to))
        {
            var place = Arrival(call, from, to);
            (call.Reply["px"], call.Reply["py"], call.Reply["pz"]) = (place[0], place[1], place[2]);
            if (to != City)
                call.Reply["max_hp"] = Heroes.HealthOf(call, role.Hero);
        }

        role.Map = to;
        call.Tell(Ask.ChangeScene, new Body { ["ret"] = 0 });
    }

    /// <param name="ServerStart">Where players stand who come through no gate.</param>
    private sealed record Map(double[]? ServerStart);

    private sealed record Gate(int Scene, int Toscene, double ToX, double ToY, double ToZ);
}
