using System.Text.RegularExpressions;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// Names a new role, and takes it into the game: the account is checked, the role is made, and the player enters. Whatever
/// goes wrong on the way, the player can try again or goes back to the login.
/// </summary>
public sealed partial class UICreateName : GUIBase
{
    private const int LongestName = 14;
    private const int LongestArabicName = 16;
    private const int ShortestName = 2;

    /// <summary>The server has so long for all steps together.</summary>
    private const float Patience = 10;

    private const int NoAnswer = 101940;
    private const int NoConnection = 100380;

    private static UICreateName? instance;

    public GUISingleInput nicknameInput;
    public GUISingleButton confirmBtn;
    public GUISingleButton randomBtn;
    public GUISingleButton backBtn;

    /// <summary>A press has begun the way into the game; further ones do nothing.</summary>
    private bool isEntering;
    private CDTimer.CD? watch;

    public static UICreateName? Instance => instance.Alive();

    protected override uint[] HearsOf =>
    [
        MessageID.login_check_account_ret, MessageID.login_create_player_ret, MessageID.login_player_login_ret,
        MessageID.g2c_player_enter_game_ret,
    ];

    public override UIPanelID GetUIKey() => UIPanelID.UICreateName;

    /// <summary>The server refused: the player may change the name and try again.</summary>
    public void ResetBtnState()
    {
        isEntering = false;
        if (watch is not null)
            CDTimer.GetInstance().RemoveCD(watch);
        watch = null;
    }

    public override void ReceiveData(uint messageID)
    {
        if (Global.SelectedServer is not { } server)
            return;
        var login = ClientSendDataMgr.GetSingle().GetLoginSend();
        switch (messageID)
        {
            // A role that was made before its reply got lost is there already.
            case MessageID.login_check_account_ret when server.playerId != 0:
                login.SendPlayerLogin(server.playerId, server.heroId, server.areaId, 1);
                break;
            case MessageID.login_check_account_ret:
                Control.HideGUI(UIPanelID.UIServerQueue);
                login.SendCreateRole(nicknameInput.text, GameLibrary.mainPlayer, server.areaId.ToString());
                break;
            case MessageID.login_create_player_ret or MessageID.login_player_login_ret:
                EnterGame(server);
                break;
            case MessageID.g2c_player_enter_game_ret:
                login.SendChengeScene(playerData.GetInstance().selfData.mapID, ServerMaps.City, ServerMaps.ByChoice);
                break;
        }
    }

    /// <summary>The text that says what is wrong with a name; 0 when nothing is.</summary>
    internal static int FaultOf(string name)
    {
        if (name.Length == 0)
            return 100362;
        if (StartsWithDigit().IsMatch(name))
            return 100363;
        if ((Mirroring.CoverUIByHorizontally ? BreaksOnly() : AnySpace()).IsMatch(name))
            return 100364;
        if (name.Length < ShortestName)
            return 100365;
        return DataDefine.languageType != LanguageType.arabic && !FerrowUtil.strLengthLegal(name, LongestName) ? 100366 : 0;
    }

    protected override void OnLoad()
    {
        base.OnLoad();
        instance = this;
    }

    protected override void Init()
    {
        nicknameInput.defaultText = TI18N.GetLang("UIChangeNameLCinputTipLabel");
        if (Mirroring.CoverUIByHorizontally && nicknameInput.GetComponent<TextInput>() is { } field)
            field.Limit = LongestArabicName;
        nicknameInput.onClick = static () =>
            BuriedPointMgr.BuriedPointCall(ModuleType.CreateRole, ModuleInstructType.NameInputCli, true);
        confirmBtn.onClick = OnConfirm;
        backBtn.onClick = OnBack;
        randomBtn.onClick = () =>
        {
            BuriedPointMgr.BuriedPointCall(ModuleType.CreateRole, ModuleInstructType.RandomNameBtn, true);
            ProposeName();
        };
        ProposeName();
    }

    protected override void OnLoadData() => Show();

    protected override void OnDoDestroy()
    {
        base.OnDoDestroy();
        ResetBtnState();
    }

    [GeneratedRegex(@"^\d")]
    private static partial Regex StartsWithDigit();

    [GeneratedRegex(@"\s+")]
    private static partial Regex AnySpace();

    [GeneratedRegex(@"\n|\r|\t|\v")]
    private static partial Regex BreaksOnly();

    /// <summary>Whoever gets no answer signs in again.</summary>
    private static void SignInAgain()
    {
        if (Game.Instance is { } game)
            game.ReLogin();
        SceneManage.Instance.ChangeScene(EnumSceneID.UI_Login, 0, false, null, null);
    }

    private void ProposeName()
    {
        if (PlayerNames.Propose(withSign: !Mirroring.CoverUIByHorizontally, FaultOf) is { } name)
            nicknameInput.text = name;
    }

    /// <summary>To the heroes, unless the way into the game has begun.</summary>
    private void OnBack()
    {
        if (isEntering)
            return;
        Control.HideGUI(GetUIKey());
        if (SceneNewbieGuide.instance.Alive() is not null)
            SceneNewbieGuide.ChooseAgain();
    }

    private void OnConfirm()
    {
        if (isEntering)
            return;
        BuriedPointMgr.BuriedPointCall(ModuleType.CreateRole, ModuleInstructType.CreateRoleBtn, true);
        var name = nicknameInput.text;
        if (FaultOf(name) is not 0 and var fault)
        {
            Control.ShowGUI(UIPanelID.UIPromptBox, [TI18N.GetLang(fault)]);
            return;
        }

        if (Global.SelectedServer is not { } server)
        {
            SignInAgain();
            return;
        }

        isEntering = true;
        watch = CDTimer.GetInstance().AddCD(Patience, OnNoAnswer);
        playerData.GetInstance().selfData.playeName = name;
        serverMgr.GetInstance().SetName(name);
        GameLibrary.nickName = name;
        if (Connect(server.loginIp, server.loginPort))
            ClientSendDataMgr.GetSingle().GetLoginSend().SendCheckAccount();
    }

    private void EnterGame(ServerData server)
    {
        var store = serverMgr.GetInstance();
        store.SetCreateAccountTime("", isCurrentTime: true);
        store.SetServer(server.name);
        store.saveData();
        if (!Connect(server.ip, server.port))
            return;
        Global.isFightGuide = false;
        GameLibrary.dungeonId = 0;
        MessageController.Instance.Send(MessageID.c2g_player_enter_game_req,
            new JsonMap { ["login_key"] = playerData.GetInstance().selfData.login_key }, C2SMessageType.ActiveWait);
    }

    private bool Connect(string ip, int port)
    {
        var connection = ClientNetMgr.GetSingle();
        if (connection.StartConnect(ip, port) || connection.IsConnect())
            return true;
        connection.ResetConnectValue();
        ResetBtnState();
        Control.Tip(NoConnection);
        return false;
    }

    private void OnNoAnswer(int count, long id)
    {
        watch = null;
        UIPopUp.Instance.InitUI(TI18N.GetLang(NoAnswer), UIPopupType.OnlyEnSure, "确认", "取消", SignInAgain, null, 0);
    }
}

/// <summary>Makes names out of the parts in the table of names.</summary>
public static class PlayerNames
{
    private const int Draws = 200;

    /// <summary>A name that can be taken: many that the table gives are too long. Null when none is found.</summary>
    /// <param name="faultOf">0 for a name with which nothing is wrong.</param>
    public static string? Propose(bool withSign, Func<string, int> faultOf) =>
        Enumerable.Range(0, Draws).Select(_ => Draw(withSign)).FirstOrDefault(name => name.Length > 0 && faultOf(name) == 0);

    /// <summary>A name, a sign and a surname, each of another row; empty when the table has none.</summary>
    public static string Draw(bool withSign)
    {
        var parts = Parts();
        return parts.Exists(static p =>
            !string.IsNullOrEmpty(p.name) || !string.IsNullOrEmpty(p.sign) || !string.IsNullOrEmpty(p.surname))
            ? Any().name + (withSign ? Any().sign : " ") + Any().surname
            : "";

        PlayerNameNode Any() => parts[Chance.Range(0, parts.Count)];
    }

    private static List<PlayerNameNode> Parts()
    {
        var parts = playerData.GetInstance().selfData.nameList;
        if (parts.Count == 0 && QvDataNodeTable<PlayerNameNode>.GetSingleton().DataNodeList is { } rows)
            parts.AddRange(rows.Values);
        return parts;
    }
}
