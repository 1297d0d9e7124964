using System.Collections;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// Shows the server that the player will enter, and leads into the game: account check, login, then a connection to the game
/// itself. Somebody new goes and chooses a hero first.
/// </summary>
public sealed class UISelectServer : GUIBase
{
    /// <summary>A press is answered within that time, even by nothing.</summary>
    private const float LeastPause = 3;

    /// <summary>The login's next step is waited for so long.</summary>
    private const float StepSeconds = 10;

    public GUISingleButton backBtn;
    public GUISingleButton uIGameAfficheBtn;
    public GUISingleButton changeArea;
    public GUISingleButton startGameBtn;
    public GUISingleLabel serverName;
    public GUISingleSprite stateSprite;
    public Colour btnNomalColor;
    public Colour btnGrayColor;
    public Colour labelNomalColor;
    public Colour labelGrayColor;

    /// <summary>
    /// Who starts the game and presses "Play" goes straight on to the server where they were last. Whoever comes back here wants
    /// to choose.
    /// </summary>
    public static bool IsChosen { get; set; }

    /// <summary>When the login's last step was made.</summary>
    private float lastStep;

    /// <summary>A server is shown: it can be entered.</summary>
    public bool severListIsLoadDown { get; private set; }

    protected override uint[] HearsOf =>
        [MessageID.login_check_account_ret, MessageID.login_player_login_ret, MessageID.g2c_player_enter_game_ret];

    public override UIPanelID GetUIKey() => UIPanelID.UISelectServer;

    /// <summary>The login was refused: the player may try again at once.</summary>
    public void LetEnter() => SetEntering(false);

    public override void ReceiveData(uint messageID)
    {
        lastStep = Time.Seconds;
        switch (messageID)
        {
            case MessageID.login_check_account_ret:
                AccountChecked(Global.SelectedServer!);
                break;
            case MessageID.login_player_login_ret:
                EnterGame(Global.SelectedServer!);
                break;
            case MessageID.g2c_player_enter_game_ret:
                ClientSendDataMgr.GetSingle().GetLoginSend()
                    .SendChengeScene(playerData.GetInstance().selfData.mapID, ServerMaps.City, ServerMaps.ByChoice);
                break;
        }
    }

    protected override void Init()
    {
        changeArea.onClick = OnChangeServer;
        startGameBtn.onClick = OnEnter;
        uIGameAfficheBtn.onClick = OnNotices;
        backBtn.onClick = OnBack;
        backBtn.ShowOrHide((int)DataDefine.platformType is 0 or 12 or 13);
        SetEntering(false);
    }

    protected override void ShowHandler() => ShowServer();

    /// <summary>Another server may have been chosen while the panel was open.</summary>
    protected override void OnLoadData() => ShowServer();

    private static void Record(ModuleInstructType what) => BuriedPointMgr.BuriedPointCall(ModuleType.LoginAndReg, what, true);

    private void ShowServer()
    {
        severListIsLoadDown = Global.SelectedServer != null;
        serverName.text = Global.SelectedServer?.name ?? TI18N.GetLang(100388);
        stateSprite.ShowOrHide(severListIsLoadDown);
        if (Global.SelectedServer is { } server)
            stateSprite.spriteName = ServerDots.Of(server.state) ?? stateSprite.spriteName;
        if (!IsChosen || !severListIsLoadDown)
            return;
        IsChosen = false;
        OnEnter();
    }

    private void OnChangeServer()
    {
        Record(ModuleInstructType.CutServeBtn);
        Control.ShowGUI(UIPanelID.UIServerList);
        Control.HideGUI(GetUIKey());
    }

    private void OnNotices()
    {
        Record(ModuleInstructType.OpenNoticeBtn);
        if (SDKMgr.Instance.Alive() is { allNotice.Count: > 0, allNoticeTypes.Count: > 0 })
            Control.ShowGUI(UIPanelID.UIGameAffiche);
        else
            Control.Tip(100389);
    }

    private void OnBack()
    {
        Record(ModuleInstructType.CutAccountBtn);
        SDKMgr.Instance.Alive()?.LogOut();
        Control.HideGUI(GetUIKey());
        Control.ShowGUI(UIPanelID.UILogin);
    }

    private void OnEnter()
    {
        BuriedPointMgr.BuriedPointCall(ModuleType.LoginAndReg, ModuleInstructType.StartGameBtn, false);
        if (!severListIsLoadDown || Global.SelectedServer is not { } server)
            return;
        if (server.state < 1)
        {
            Control.Tip(TI18N.GetLang("LT_cd_2018"));
            return;
        }

        SetEntering(true);
        lastStep = Time.Seconds;
        StartRoutine(LetEnterLater());
        var connection = ClientNetMgr.GetSingle();
        if (connection.StartConnect(server.loginIp, server.loginPort) || connection.IsConnect())
        {
            ClientSendDataMgr.GetSingle().GetLoginSend().SendCheckAccount();
            return;
        }

        GameDebug.LogError("登陆服务器没有链失败", DebugLevel.Exception);
        connection.ResetConnectValue();
        Control.Tip(100380);
    }

    private void AccountChecked(ServerData server)
    {
        Control.HideGUI(UIPanelID.UIServerQueue);
        if (server.playerId == 0)
        {
            GameLibrary.dungeonId = LevelNumbers.FirstNight;
            Global.isFightGuide = true;
            Control.HideGUI(GetUIKey());
            SceneManage.Instance.ChangeScene(EnumSceneID.Selcetrole, 3, false, null, null);
            return;
        }

        SelectCard.selectAreaId = server.areaId.ToString();
        var store = serverMgr.GetInstance();
        if (server.playerName.Length > 0)
        {
            GameLibrary.nickName = server.playerName;
            store.SetName(server.playerName);
        }

        store.SetServer(server.name);
        store.saveData();
        if (server.heroId != 0)
            ClientSendDataMgr.GetSingle().GetLoginSend().SendPlayerLogin(server.playerId, server.heroId, server.areaId, 1);
    }

    private void EnterGame(ServerData server)
    {
        var connection = ClientNetMgr.GetSingle();
        if (connection.StartConnect(server.ip, server.port) || connection.IsConnect())
        {
            MessageController.Instance.Send(MessageID.c2g_player_enter_game_req,
                new JsonMap { ["login_key"] = playerData.GetInstance().selfData.login_key }, C2SMessageType.ActiveWait);
            return;
        }

        SetEntering(false);
        Control.Tip(100380);
    }

    /// <summary>
    /// A second press during a login would break it off: the button comes back only when nothing goes on any more.
    /// </summary>
    private IEnumerator LetEnterLater()
    {
        yield return Wait.Seconds(LeastPause);
        yield return Wait.For(() => !ClientNetMgr.GetSingle().IsConnect()
            || (Time.Seconds - lastStep > StepSeconds && Control.GetUIObject(UIPanelID.UIServerQueue) == null));
        SetEntering(false);
    }

    private void SetEntering(bool isEntering)
    {
        startGameBtn.SetState(isEntering ? ButtonState.Gray : ButtonState.Normal);
        startGameBtn.Sprite.Colour = isEntering ? btnGrayColor : btnNomalColor;
        if (startGameBtn.Label is { } label)
            label.Colour = isEntering ? labelGrayColor : labelNomalColor;
    }
}

/// <summary>The dots that tell a server's state.</summary>
internal static class ServerDots
{
    public static string? Of(int state) => state switch { 0 => "huidian", 1 => "hongdian", 2 => "lvdian", _ => null };

    /// <summary>By the colour's name, as the server list has it.</summary>
    public static string? Of(string colour) => colour switch { "gray" => Of(0), "red" => Of(1), "green" => Of(2), _ => null };
}
