using Harbour.Engine;

namespace Harbour.Game;

/// <summary>One server in the list; a click chooses it.</summary>
public sealed class UISelectListItem : GUISingleItemList
{
    public Label serverName;
    public Sprite serverState;
    public GUISingleButton serverBtn;

    /// <summary>A mark such as "New".</summary>
    public Sprite newServer;
    public Label newServerLabel;

    /// <summary>The account plays there.</summary>
    public Sprite isRole;

    private ServerData? obj;

    public override void Info(object? obj)
    {
        this.obj = obj as ServerData;
        newServer.Object.Active = this.obj is { stateMark.Length: > 0 };
        if (this.obj is not { } server)
            return;
        serverName.Text = server.name;
        serverState.SpriteName = ServerDots.Of(server.stateStyle) ?? serverState.SpriteName;
        newServerLabel.Text = server.stateMark;
        isRole.Object.Active = server.isRole;
    }

    /// <summary>Makes it the server to enter, with the account's role there, and goes back to where it is entered.</summary>
    internal static void Choose(ServerData server)
    {
        Global.SelectedServer = server;
        if (server.playerId != 0)
        {
            serverMgr.GetInstance().SetName(server.playerName);
            GameLibrary.player = server.heroId;
            GameLibrary.nickName = server.playerName;
        }

        GoBack();
    }

    /// <summary>From the list of servers to where the chosen one is entered.</summary>
    internal static void GoBack()
    {
        Control.HideGUI(UIPanelID.UIServerList);
        if (StartLoadData.IsBeforeGame)
            Control.ShowGUI(UIPanelID.UISelectServer, [Global.SelectedServer]);
        else
            Control.HideGUI(UIPanelID.UISelectServer);
    }

    protected override void InitItem() => serverBtn.onClick = OnServer;

    private void OnServer()
    {
        BuriedPointMgr.BuriedPointCall(ModuleType.LoginAndReg, ModuleInstructType.SelectServeBtn, true);
        if (obj != null)
            Choose(obj);
    }
}
