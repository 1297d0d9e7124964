/*
 * Sets up a running game for tests that need scenes, panels and a connection. It makes the Wire,
 * offers itself as the source of resources, starts the Game component and then fills the static
 * state that a logged-in player would have. Tests drive it by sending frames through Wire, letting
 * time go by with Pass and reading the requests with Asked.
 */
using Harbour.Engine;

namespace Harbour.Game.Tests;

/// <summary>A player in the main city whose server is the test; every panel opens as an empty one.</summary>
internal sealed class InGame : IResourceSource, IDisposable
{
    public InGame(bool overSockets, EnumSceneID scene = EnumSceneID.UI_MajorCity01)
    {
        Wire = new Wire(overSockets);
        ComponentTypes.Add(typeof(Game).Assembly);
        // The source has to be in place before anything asks for a panel, and Find below answers
        // those requests.
        Resources.Use(this);
        UiRoot.Make();
        new SceneObject("Game").AddComponent<Game>();
        Wire.Pass(0.1f);
        SceneManage.Instance.SetCurrentScene(scene);
        Global.SelectedServer = new() { ip = "127.0.0.1", port = 1 };
        // ReconnectTests expects this key, 77, in the request that brings a lost player back.
        playerData.GetInstance().selfData.login_key = 77;
        GameLibrary.serverInit = true;
        Walk.ping = true;
    }

    public Wire Wire { get; }

    public static WalkSend Walk => ClientSendDataMgr.GetSingle().GetWalkSend();

    /// <summary>The ids of the requests since the last look.</summary>
    public uint[] Asked => [.. Wire.Requests().Select(r => r.Id)];

    public static bool IsOpen(UIPanelID panel) => Control.GetUIObject(panel) != null;

    /// <summary>
    /// Matches the last part of the path to a panel id without regard to case, so a key ending in
    /// "/uitooltips" yields a UITooltips panel. A name that is no panel id, or whose component is
    /// unknown or abstract, gives null.
    /// </summary>
    public Func<byte[]>? Find(string key)
    {
        var name = key[(key.LastIndexOf('/') + 1)..];
        if (name == "reloadtips")
            return static () => TreeFile.Write(Screen.Node("ReloadTips", "Panel"));
        var component = Enum.GetNames<UIPanelID>().FirstOrDefault(n => n.Equals(name, StringComparison.OrdinalIgnoreCase));
        return component is not null && ComponentTypes.Find(component) is { IsAbstract: false }
            ? () => TreeFile.Write(Screen.Node(component, "Panel", component))
            : null;
    }

    public void Pass(float seconds) => Wire.Pass(seconds);

    public void Dispose() => Wire.Dispose();
}
