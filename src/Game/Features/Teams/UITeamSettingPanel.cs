/*
 * Lets the player set who may join the team, and asks for a password when joining one. The
 * settings panel works straight on Team: a toggle or a step changes it first, then ShowChoices
 * redraws from it, so going back undoes nothing. Only the typed password waits until OnDoneClick,
 * which stores it and then sends either a create or a set request, by Team.IsCreatTeam. A required
 * but empty password opens the TeamQuick notice instead of sending.
 */
using System.Globalization;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Who may join the player's team: whoever knows a password, or is strong enough.</summary>
public sealed class UITeamSettingPanel : TeamPanel
{
    private const int PowerStep = 5000;
    private const int Create = 102340, Save = 102231;

    public GUISingleButton TeamIsNeedAfcBtn, TeamIsNeedPwdBtn, TeamAfcAddBtn, TeamAfcMinuteBtn, TeamCreatTeamBtn, TeamSetBackBtn;
    public SceneObject NeedPwd, NeedAfc;
    public GUISingleInput TeamPwd;
    public Label TeamAfc;

    public override UIPanelID GetUIKey() => UIPanelID.UITeamSettingPanel;

    protected override void Init()
    {
        base.Init();
        TeamSetBackBtn.onClick = () => Control.HideGUI(GetUIKey());
        TeamIsNeedPwdBtn.onClick = () =>
        {
            Team.IsNeedPassWord = !Team.IsNeedPassWord;
            ShowChoices();
        };
        TeamIsNeedAfcBtn.onClick = () =>
        {
            Team.IsAfc = !Team.IsAfc;
            ShowChoices();
        };
        TeamAfcAddBtn.onClick = () => ChangePower(PowerStep);
        TeamAfcMinuteBtn.onClick = () => ChangePower(-PowerStep);
        TeamCreatTeamBtn.onClick = OnDoneClick;
    }

    protected override void ShowHandler()
    {
        base.ShowHandler();
        TeamPwd.text = Team.Passwd ?? "";
        TeamCreatTeamBtn.text = TI18N.GetLang(Team.IsCreatTeam ? Create : Save);
        ShowChoices();
    }

    /// <summary>
    /// The limit stops at zero and has no upper bound here. From 3000 a step down gives 0, and the
    /// next step up gives 5000.
    /// </summary>
    private void ChangePower(int step)
    {
        Team.afc = Math.Max(0, Team.afc + step);
        ShowChoices();
    }

    /// <summary>What doesn't count can't be changed.</summary>
    private void ShowChoices()
    {
        NeedPwd.Active = TeamPwd.Object.Active = Team.IsNeedPassWord;
        // The label's parent is switched rather than the label, so whatever surrounds the number
        // goes with it.
        NeedAfc.Active = TeamAfcAddBtn.Object.Active = TeamAfcMinuteBtn.Object.Active = TeamAfc.Object.Parent!.Active =
            Team.IsAfc;
        TeamAfc.Text = FerrowUtil.Amount(Team.afc);
    }

    private void OnDoneClick()
    {
        // The field is read only when a password is required; otherwise Team.Passwd keeps its
        // earlier value. Trimming makes a password of nothing but spaces count as empty below.
        if (Team.IsNeedPassWord)
            Team.Passwd = TeamPwd.text.Trim();
        if (Team.IsNeedPassWord && Team.Passwd!.Length == 0)
            Control.ShowGUI(UIPanelID.TeamQuick);
        else
            Sender.team_set_request(Team.IsCreatTeam ? MessageID.team_create_request : MessageID.team_set_request);
    }
}

/// <summary>Says that a closed team needs a password.</summary>
public sealed class TeamQuick : TeamPanel
{
    public GUISingleButton SureBtn, CancelBtn;

    public override UIPanelID GetUIKey() => UIPanelID.TeamQuick;

    protected override void Init()
    {
        base.Init();
        SureBtn.onClick = CancelBtn.onClick = () => Control.HideGUI(GetUIKey());
    }
}

/// <summary>Asks for the password of a team.</summary>
public sealed class TeamPwdIpt : TeamPanel
{
    public GUISingleButton SureBtn, CancelBtn;
    public GUISingleInput PwdIpt;

    private int TeamId;

    public override UIPanelID GetUIKey() => UIPanelID.TeamPwdIpt;

    protected override void SetUI(object?[]? uiParams)
    {
        // Anything but an int in first place, including null or an empty array, gives team 0.
        TeamId = uiParams is [int team, ..] ? team : 0;
        base.SetUI(uiParams);
    }

    protected override void Init()
    {
        base.Init();
        // TeamId is read at the click, not when the button is wired, so the team of the latest
        // SetUI is used.
        SureBtn.onClick = () => Sender.team_join_requestWithPwd(TeamId, PwdIpt.text);
        CancelBtn.onClick = () => Control.HideGUI(GetUIKey());
    }
}
