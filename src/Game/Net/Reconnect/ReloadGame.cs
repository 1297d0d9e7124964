using System.Collections;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// Brings the player back into the game after the connection was lost, as often as it takes; and shows those to the login
/// whom the server doesn't want back. Belongs to one login: nothing of it reaches the next.
/// </summary>
[PerAccount]
public sealed class ReloadGame : Singleton<ReloadGame>, IDisposable
{
    /// <summary>Without a network the player walks on for so long.</summary>
    public const float WalkSeconds = 45;

    private const float PauseSeconds = 1;
    private const float AttemptSeconds = 5;
    private const int ManyAttempts = 3;

    /// <summary>Attempts that nothing answered.</summary>
    public int Count;

    /// <summary>Logs the player in again at the publisher's.</summary>
    public string user_token = "";

    public bool isWalkReloadStart;

    /// <summary>Seconds that are left of the walk without a network.</summary>
    public float IsWalkReloadStartTime = WalkSeconds;

    /// <summary>How long the current attempt has waited for its answer; below 0 none is waiting.</summary>
    public float startTime = -1;

    /// <summary>
    /// The map that the player has asked for and not reached yet; 0 for none. Whoever is brought back arrives there.
    /// </summary>
    public int Destination { get; set; }

    private Routine? attempt;

    /// <summary>Why the player must leave; empty while nothing is wrong.</summary>
    private string farewell = "";
    private bool isFarewellShown;

    /// <summary>The connection is wanted back.</summary>
    public bool Reload { get; set; }

    /// <summary>Tells whether there is a way to an address. Runs without a network put their own here.</summary>
    public Func<string, bool> HasWayTo { get; set; } = Network.HasWayTo;

    private static EnumObjectState State
    {
        get => Game.Instance is { } game ? game.State : EnumObjectState.None;
        set
        {
            if (Game.Instance is { } game)
                game.State = value;
        }
    }

    private static WalkSend Walk => ClientSendDataMgr.GetSingle().GetWalkSend();

    public bool NetWorkIsOK() => Global.SelectedServer is not { } server || HasWayTo(server.ip);

    /// <summary>A request found no connection. False: that is known already, nobody else needs to hear of the request.</summary>
    public bool OnRequestLost(C2SMessageType type)
    {
        if (Game.Instance == null)
            return true;
        if (farewell.Length > 0)
            return false;
        switch (type)
        {
            case C2SMessageType.ActiveWait:
                GameDebug.Log("网线不好短路了，有本事你用手连呀！", DebugLevel.ReloadGame);
                ReloadTips.Instance.InitUI();
                UIWaitForSever.Open(ReloadUse.Reload);
                return Want();
            case C2SMessageType.Ping:
                return Want();
            case C2SMessageType.Walk when isWalkReloadStart:
                return false;
            case C2SMessageType.Walk:
                isWalkReloadStart = true;
                return true;
            default:
                return true;
        }
    }

    /// <summary>Once a frame.</summary>
    public void Update()
    {
        if (farewell.Length > 0)
        {
            SayFarewell();
        }
        else if (!NetWorkIsOK())
        {
            State = EnumObjectState.Waiting;
            ReloadTips.Instance.InitUI();
            Control.HideGUI(UIPanelID.ReloadEnterGame);
        }
        else if (!Reload)
        {
            ReloadTips.Instance.ClosePanle();
        }
        else if (State == EnumObjectState.Waiting)
        {
            ReGame();
        }
        else if (State == EnumObjectState.ReLoad && startTime >= 0 && (startTime += Time.RealDelta) > AttemptSeconds)
        {
            startTime = -1;
            State = EnumObjectState.Waiting;
            if (++Count > ManyAttempts)
                GameDebug.Log("服务器无响应重连失败", DebugLevel.ReloadGame);
        }
    }

    /// <summary>Begins an attempt. While a scene is loading it has to wait.</summary>
    public void ReGame()
    {
        var scene = SceneManage.Instance.SceneID;
        if (!NetWorkIsOK() || scene == EnumSceneID.UILoading || Game.Instance is not { } game)
            return;
        GameDebug.Log("进入断线", DebugLevel.ReloadGame);
        if (scene is EnumSceneID.UI_Login or EnumSceneID.Selcetrole or EnumSceneID.Xinshou)
        {
            LogInAgain();
            return;
        }

        ReloadTips.Instance.InitUI();
        State = EnumObjectState.ReLoad;
        if (Control.GetUIObject(UIPanelID.ReloadEnterGame) == null)
        {
            GameDebug.Log($"第{Count}次开启重连", DebugLevel.ReloadGame);
            Control.ShowGUI(UIPanelID.ReloadEnterGame);
        }

        ClientNetMgr.GetSingle().ResetConnectValue();
        EndAttempt();
        attempt = game.StartRoutine(Start());
    }

    /// <summary>The player is in the game again.</summary>
    public void ReStart()
    {
        if (SceneManage.Instance.SceneID == EnumSceneID.UI_MajorCity01)
        {
            MessageController.Instance.Send(MessageID.common_mission_complete_list_req, C2SMessageType.Active);
            MessageController.Instance.Send(MessageID.common_ask_branch_mission_req, C2SMessageType.Active);
            SceneManage.Instance.CallLoad();
        }

        Forget();
        Walk.ping = true;
    }

    /// <summary>
    /// The server has closed the door: nothing reconnects any more. The player reads why, and then stands at the login.
    /// </summary>
    public void LeaveBecause(string reason)
    {
        ClientNetMgr.GetSingle().Close();
        ClientNetMgr.GetSingle().ResetConnectValue();
        Dispose();
        (farewell, isFarewellShown) = (reason, false);
    }

    /// <summary>Ends whatever was going on.</summary>
    public void Dispose()
    {
        Forget();
        farewell = "";
        Walk.ping = false;
        ReloadTips.Instance.ClosePanle();
    }

    private bool Want()
    {
        if (Reload)
            return false;
        Reload = true;
        State = EnumObjectState.Waiting;
        return true;
    }

    private IEnumerator Start()
    {
        yield return Wait.RealSeconds(PauseSeconds);
        if (Control.GetUIObject(UIPanelID.ReloadEnterGame) == null)
        {
            State = EnumObjectState.Waiting;
            yield break;
        }

        ReloadData.Instance.GetPlayInformation();
        startTime = 0;
    }

    /// <summary>Before the game there is nothing to come back to, except the login at the publisher's.</summary>
    private void LogInAgain()
    {
        Forget();
        Walk.ping = false;
        if (user_token.Length == 0 || SDKMgr.Instance.Alive() is not { } publisher)
            return;
        GameDebug.Log("sdk断线重连", DebugLevel.ReloadGame);
        publisher.ReloadLoginGame(user_token);
    }

    private void Forget()
    {
        EndAttempt();
        Reload = false;
        Count = 0;
        isWalkReloadStart = false;
        IsWalkReloadStartTime = WalkSeconds;
        if (State is EnumObjectState.Waiting or EnumObjectState.ReLoad)
            State = EnumObjectState.Ready;
        Control.HideGUI(UIPanelID.ReloadEnterGame);
        Control.HideGUI(UIPanelID.UIWaitForSever);
    }

    private void EndAttempt()
    {
        startTime = -1;
        if (attempt is not null && Game.Instance is { } game)
            game.StopRoutine(attempt);
        attempt = null;
    }

    /// <summary>A change of scene may take the box away before it was read: then it comes again.</summary>
    private void SayFarewell()
    {
        if (SceneManage.Instance.SceneID == EnumSceneID.UILoading)
        {
            isFarewellShown = false;
        }
        else if (!isFarewellShown)
        {
            isFarewellShown = true;
            Control.ShowGUI(UIPanelID.UIPromptBox,
                [farewell, (GUISingleButton.VoidSingleButton)(static () => Control.HideGUI(UIPanelID.UIPromptBox))]);
        }
        else if (Control.GetUIObject(UIPanelID.UIPromptBox) == null)
        {
            farewell = "";
            if (Game.Instance is { } game)
                game.ReLogin();
            SceneManage.Instance.ChangeScene(EnumSceneID.UI_Login, 0, false, null, null);
        }
    }
}

/// <summary>Asks the server to let the player in again, with the key of the login.</summary>
public sealed class ReloadData : Singleton<ReloadData>
{
    public void GetPlayInformation() => LoginGame();

    public void LoginGame()
    {
        if (Global.SelectedServer is not { } server)
            return;
        var connection = ClientNetMgr.GetSingle();
        if (!connection.IsConnect())
            connection.StartConnect(server.ip, server.port);
        Login();
    }

    public void Login() => MessageController.Instance.Send(MessageID.c2g_player_enter_game_req,
        new JsonMap { ["login_key"] = playerData.GetInstance().selfData.login_key }, C2SMessageType.Active);
}
