namespace Harbour.Server;

/// <summary>
/// One feature's side of the server. Override what it has a part in; `GameServer` lists all features.
/// </summary>
internal abstract class Feature
{
    /// <summary>Says which requests it answers. Runs once, when the server starts.</summary>
    public virtual void Answer(Answers on)
    {
    }

    /// <summary>A player begins: gives what everybody starts with.</summary>
    public virtual void Begin(Turn turn)
    {
    }

    /// <summary>
    /// A player's request was answered, by whatever feature. All that this changes and says belongs to the same turn.
    /// </summary>
    public virtual void After(Call call, int request)
    {
    }

    /// <summary>Adds its values to what the game learns at each login.</summary>
    public virtual void Login(Turn turn, Body record)
    {
    }

    /// <summary>The player enters the game, at the start or after the connection was lost.</summary>
    public virtual void Enter(Turn turn)
    {
    }

    /// <summary>Time goes on. Called several times a second: whoever has nobody to care for does nothing.</summary>
    public virtual void Pass(GameServer server)
    {
    }

    /// <summary>
    /// Adds what makes one of the player's heroes stronger to the attributes, whose order `HeroStrength.Names` tells. Shares
    /// count once all features have added theirs.
    /// </summary>
    public virtual void Strengthen(Turn turn, int hero, double[] attributes)
    {
    }

    /// <summary>Adds what waits for the player, by the function's number: the game lights badges for it.</summary>
    public virtual void Wait(Turn turn, Body waiting)
    {
    }
}

/// <summary>Which operation answers which request.</summary>
internal sealed class Answers
{
    private readonly Dictionary<int, (Action<Call> Operation, bool IsForPlayers)> messages = [];
    private readonly Dictionary<string, (Func<GameServer, Form, Body> Operation, bool IsSlow)> pages = [];

    /// <summary>Answers a request of a player in the game. Its reply leaves by itself when the game waits for one.</summary>
    public void Message(int request, Action<Call> operation) => messages.Add(request, (operation, true));

    /// <summary>Answers a request that comes before the game is entered.</summary>
    public void Before(int request, Action<Call> operation) => messages.Add(request, (operation, false));

    /// <summary>Answers a web request.</summary>
    public void Page(string path, Func<GameServer, Form, Body> operation) => pages.Add(path, (operation, false));

    /// <summary>
    /// Answers a web request that takes its time: others are answered meanwhile. Whatever it does to the server's state goes
    /// through `GameServer.Alone`.
    /// </summary>
    public void SlowPage(string path, Func<GameServer, Form, Body> operation) => pages.Add(path, (operation, true));

    public (Action<Call> Operation, bool IsForPlayers)? Find(int request) =>
        messages.TryGetValue(request, out var answer) ? answer : null;

    public (Func<GameServer, Form, Body> Operation, bool IsSlow)? Find(string path) =>
        pages.TryGetValue(path, out var answer) ? answer : null;
}
