using Harbour.Client;
using Harbour.Engine;
using Harbour.Game;
using Harbour.Server;

namespace Harbour.Tests;

/// <summary>Game and server as they ship, from the login on. What players have reached outlives <see cref="End"/>.</summary>
public abstract partial class Journey : IDisposable
{
    /// <summary>What a player who has a role does.</summary>
    protected const string Return = """
        wait UILogin/ThirdLoginBtn 20
        pass 0.5
        tap UILogin/ThirdLoginBtn
        wait UISelectServer/StartGameBtn
        pass 0.5
        tap UISelectServer/StartGameBtn
        wait MajorCityDefaultPanle 30
        """;

    private readonly string home = Directory.CreateTempSubdirectory("road").FullName;
    private readonly InputDevice hands = new();
    private LocalServer? server;
    private Host? host;
    private ITransport? line;

    /// <summary>The steps of a new player, up to the city.</summary>
    protected static string Newcomer { get; } =
        File.ReadAllText(Path.Combine(TestPack.Folder, "../../tests/Play/Drives/newcomer.drive"));

    protected Host Host => host!;

    /// <summary>What the game's host has beside input, for those who need more of the world than its panels.</summary>
    protected virtual EngineRoom[] MoreRooms => [];

    /// <summary>The day on which the game begins; some roads are open on certain days only.</summary>
    protected virtual DateTime? Day => null;

    protected InputDevice Hands => hands;

    /// <summary>Where the player's saves and settings lie.</summary>
    protected string Home => home;

    protected GameServer Server => server!.Server;

    /// <summary>The game's last connection.</summary>
    protected ITransport Line => line!;

    public void Dispose()
    {
        End();
        Directory.Delete(home, true);
        GC.SuppressFinalize(this);
    }

    protected void Begin()
    {
        server = LocalServer.Start(Path.Combine(home, "server"), TestPack.Folder, isOnNetwork: false, seed: 1);
        host = TestGame.Start(new HostOptions { Home = home, Start = Day }, [hands, new TouchRouter(), .. MoreRooms]);
        server.Use();
        var open = ClientNetMgr.GetSingle().Open;
        ClientNetMgr.GetSingle().Open = (ip, port) => line = open(ip, port);
        ChangeLanguage.Begin();
        Engine.Scenes.Load("HotUpdateLoading");
    }

    /// <summary>Begins as somebody whom most functions are open to, with these heroes, all strong, and some things beside.</summary>
    protected void BeginGrown(int[] heroes, Growth? growth = null, params (int Thing, int Count)[] things)
    {
        growth ??= new Growth();
        BeginAfter(turn =>
        {
            turn.Ledger.Give(Thing.AccountExperience, growth.Experience);
            foreach (var (thing, count) in things)
                turn.Ledger.Give(thing, count);
            foreach (var hero in heroes)
            {
                turn.Ledger.Give(hero % 1000000 + 107000000, 1); // the hero's card
                var grown = turn.Of<Roster>().Heroes[hero];
                (grown.Level, grown.Star, grown.Grade) = (growth.Level, growth.Star, growth.Grade);
            }
        });
    }

    /// <summary>Begins as somebody who returns to the town, and to whom this has happened since their first visit.</summary>
    private protected void BeginAfter(Action<Turn> change)
    {
        Begin();
        Play(Newcomer);
        Server.Do(playerData.GetInstance().selfData.playerId, change);
        End();
        ComeBack();
    }

    /// <summary>Begins as the player who has left, and stands in town.</summary>
    protected void ComeBack()
    {
        Begin();
        Play(Return + "\nwait Thea 10\npass 2");
    }

    /// <summary>The fight has lasted for a minute: the server believes no victory that comes at once.</summary>
    protected void FightOn() => Server.Do(playerData.GetInstance().selfData.playerId, static turn => turn.Of<Belief>().Began -= 60);

    protected void End()
    {
        host?.Dispose();
        server?.Dispose();
        (host, server) = (null, null);
    }

    /// <summary>Goes on from a victory: of two pieces the first is taken, what else was found for somebody stays in the bag.</summary>
    protected void LeaveVictory()
    {
        var isAsked = false;
        if (Control.GetUI<GearPage>(UIPanelID.UIGearChoice) != null)
        {
            Play("pass 6\ntap UIGearChoice/Mask\npass 1\ntap UIGearChoice/Slide/Card/1\ntap UIGearChoice/TakeBtn\ngone UIGearChoice 10\npass 1"); // nobody leaves without one
            isAsked = true;
        }

        if (Control.GetUI<GearPage>(UIPanelID.UIFoundGear) != null)
        {
            Play("tap UIFoundGear/Mask\npass 1");
            if (Control.GetUI<GearPage>(UIPanelID.UIFoundGear) != null)
                Play("tap UIFoundGear/Mask\npass 1"); // in the story the first press only has it put on
            isAsked = true;
        }

        if (!isAsked || UITheBattle.instance.Alive()?.goOnBtn.Object.ActiveInTree == true) // whoever lacks a star is left the choice to fight again
            Play("tap UITheBattlePanel/MobaBG\npass 1");
    }

    protected void Play(string script) => new Driver(hands, Host.Frame, null).Play(DriveScript.Read(script));

    /// <summary>How far a player who doesn't begin anew has come: their own experience, and what their heroes have.</summary>
    protected sealed record Growth(int Experience = 7000, int Level = 70, int Star = 5, int Grade = 1);
}
