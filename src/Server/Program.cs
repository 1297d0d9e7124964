using Harbour.Server;

// The server by itself, for games started with --server.
if (args is not [var home, var pack, .. var rest] || (rest is [var given, ..] && !int.TryParse(given, out _)))
{
    Console.Error.WriteLine("Harbour.Server HOME PACK [PORT]: keeps players in HOME, plays by the tables in PACK");
    return 2;
}

try
{
    using var server = new GameServer(new ServerOptions { Home = home, Pack = pack, Seed = Environment.ProcessId });
    await using var network = await NetworkServer.Start(server, rest is [var port, ..] ? int.Parse(port) : 0);
    Console.WriteLine(network.Address);
    await Task.Delay(Timeout.Infinite);
    return 0;
}
catch (IOException fault)
{
    // Another server has the port or the home.
    Console.Error.WriteLine(fault.Message);
    return 1;
}
