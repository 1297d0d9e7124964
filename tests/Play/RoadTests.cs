using System.Reflection;
using Harbour.Client;
using Harbour.Engine;
using Harbour.Game;

namespace Harbour.Play.Tests;

/// <summary>The road from the first picture into the city, with game and server as they are played.</summary>
public sealed class RoadTests : IDisposable
{
    private const string EnterGame = """
        wait UIGameAffiche
        pass 0.5
        tap UIGameAffiche/BackBtn
        pass 0.5
        tap UILogin/ThirdLoginBtn
        wait UISelectServer
        pass 0.5
        tap UISelectServer/StartGameBtn
        """;

    private const string BecomeSiskin = """
        wait UICreateRole 20
        pass 0.5
        tap UICreateRole/HeroBoxs/1
        pass 0.5
        tap UICreateRole/ConfirmBtn
        wait UICreateName
        pass 0.5
        tap UICreateName/ConfirmBtn
        """;

    private readonly string home = Directory.CreateTempSubdirectory("road").FullName;
    private readonly InputDevice hands = new();
    private readonly LocalServer server;
    private readonly Host host;
    private readonly Driver player;

    public RoadTests()
    {
        Assembly game = typeof(Game.Game).Assembly;
        Statics.Cover(game);
        ComponentTypes.Add(game);
        server = LocalServer.Start(Path.Combine(home, "server"), TestPack.Folder, isOnNetwork: false, seed: 1);
        host = new Host(new HostOptions { Home = home }, hands, new TouchRouter());
        server.Use();
        Resources.Use(new PackIndex(TestPack.Folder));
        Scenes.Load("UI_Login");
        player = new Driver(hands, host.Frame, null);
    }

    public void Dispose()
    {
        host.Dispose();
        server.Dispose();
        Directory.Delete(home, true);
    }

    [Fact]
    public void Who_logs_out_in_the_city_stands_at_the_login_and_finds_the_way_back()
    {
        Play(EnterGame);
        Play(BecomeSiskin);
        ArriveInCity();
        var before = playerData.GetInstance();
        var (id, name) = (before.selfData.playerId, before.selfData.playeName);
        Assert.Equal(201001500u, before.selfData.heroId);

        Game.Game.Instance!.ReLogin();
        SceneManage.Instance.ChangeScene(EnumSceneID.UI_Login, 0, false, null, null);
        Assert.True(host.RunUntil(() => World.Current.SceneName == "UI_Login", 20));
        Assert.Equal((0u, ""), (playerData.GetInstance().selfData.playerId, playerData.GetInstance().selfData.playeName));

        Play(EnterGame);
        ArriveInCity();
        Assert.NotSame(before, playerData.GetInstance());
        Assert.Equal((id, name), (playerData.GetInstance().selfData.playerId, playerData.GetInstance().selfData.playeName));
        Assert.Single(World.FindComponents<Game.Game>());
    }

    private void ArriveInCity()
    {
        Assert.True(host.RunUntil(() => World.Current.SceneName == "UI_MajorCity01", 30));
        host.Run(1);
        Assert.True(ClientNetMgr.GetSingle().IsConnect());
    }

    private void Play(string steps) => player.Play(DriveScript.Read(steps));
}
