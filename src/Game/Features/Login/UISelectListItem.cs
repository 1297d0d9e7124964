using Harbour.Engine;
using Oremond;

namespace Harbour.Game;

/// <summary>One server in the list; a click chooses it.</summary>
public sealed class UISelectListItem : GUISingleItemList
{
    public GUISingleLabel serverName;
    public GUISingleSprite serverState;
    public GUISingleButton serverBtn;
    public GUISingleSprite newServer;
    public GUISingleLabel newServerLabel;
    public GUISingleSprite isRole;

    private ServerData? obj;

    public override void Info(object? obj)
    {
        newServer.Hide();
        this.obj = obj as ServerData;
        if (this.obj is not { } server)
            return;
        serverName.text = server.name;
        serverState.spriteName = ServerDots.Of(server.stateStyle) ?? serverState.spriteName;
        newServer.ShowOrHide(server.stateMark.Length > 0);
        newServerLabel.text = server.stateMark;
        isRole.ShowOrHide(server.isRole);
    }

    /// <summary>Makes it the server to enter, with the account's role there, and goes back to where it is entered.</summary>
    internal static void Choose(ServerData server)
    {
        Control.HideGUI(UIPanelID.UIServerList);
        Global.SelectedServer = server;
        if (server.playerId != 0)
        {
            serverMgr.GetInstance().SetName(server.playerName);
            GameLibrary.player = server.heroId;
            GameLibrary.nickName = server.playerName;
        }

        if (StartLoadData.IsBeforeGame)
            Control.ShowGUI(UIPanelID.UISelectServer, EnumOpenUIType.HalfOrChild, false, [server]);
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
