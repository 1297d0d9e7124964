using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// The player's team before it sets off: who is there, whom they bring, and who is ready. The captain begins, invites others and
/// sends them away; everybody else says that they are ready.
/// </summary>
public sealed class UITeamPanel : TeamPanel
{
    private const int Start = 102345, Ready = 102346, NotReady = 102347, IsReady = 102313;
    private const int GuestRow = 40202;
    private const string Hint = "UI_anniu_tishi";

    public GUISingleButton TeamPanelStartBtn, TeamPanelGoAwayBtn, TeamPanelSetBtn, TeamSettingBtn, ChatBtn;

    /// <summary>A place for each member.</summary>
    public Grid TeamPanelGrid;

    private UITeamPanelPlayerMsg[] places = [];

    protected override uint[] HearsOf =>
    [
        MessageID.team_member_leave_notify, MessageID.team_base_data_notify, MessageID.team_member_join_notify,
        MessageID.team_boss_prepare_notify, MessageID.team_prepare_formation_notify, MessageID.team_info_response,
    ];

    private static int Me => (int)playerData.GetInstance().selfData.playerId;

    public override UIPanelID GetUIKey() => UIPanelID.UITeamPanel;

    public override void ReceiveData(uint messageID) => Refresh();

    protected override void Init()
    {
        base.Init();
        places = [.. TeamPanelGrid.Object.GetComponentsBelow<UITeamPanelPlayerMsg>(withInactive: true)];
        TeamPanelGoAwayBtn.onClick = Sender.team_leave_request;
        TeamPanelStartBtn.onClick = OnStartClick;
        TeamPanelSetBtn.onClick = OnSetTeamClick;
        TeamSettingBtn.onClick = static () =>
        {
            Team.IsCreatTeam = false;
            Control.ShowGUI(UIPanelID.UITeamSettingPanel);
        };
        ChatBtn.onClick = static () => Control.ShowGUI(UIPanelID.UIChatPanel, [ChatType.TroopsChat]);
    }

    protected override void ShowHandler()
    {
        base.ShowHandler();
        Refresh();
        Sender.team_info_request();
    }

    private static void ShowHint(GUISingleButton button, bool isShown) => button.Object.Find(Hint)!.Active = isShown;

    /// <summary>Everybody keeps their place as long as they are there; who comes takes the first free one.</summary>
    private void Refresh()
    {
        foreach (var place in places)
        {
            if (!Team.Teammember.ContainsKey(place.PlayerID))
                place.PlayerID = 0;
        }

        foreach (var id in Team.Teammember.Keys.Where(id => Array.TrueForAll(places, place => place.PlayerID != id)))
        {
            if (Array.Find(places, static place => place.PlayerID == 0) is { } free)
                free.PlayerID = id;
        }

        foreach (var place in places)
            place.Show();
        if (Team.GetTeamMemberMsg(Me) is { } own)
        {
            Team.tmpisOk = AscertainUtil.TryGetInt(own, "prepare", 0) == 1 ? 0 : 1;
            TakeLineUp();
        }

        ShowButtons();
    }

    private void ShowButtons()
    {
        var (isCaptain, isWaiting) = (Team.IsCaptain, Team.tmpisOk != 0);
        TeamSettingBtn.Object.Active = isCaptain;
        TeamPanelStartBtn.text = TI18N.GetLang(isCaptain ? Start : isWaiting ? Ready : NotReady);
        ShowHint(TeamPanelSetBtn, Team.GetHeroTeam(Me).Count == 0);

        // The captain is called when everybody else is ready, the others until they are.
        var others = Team.Teammember.Where(static member => member.Key != Me).ToArray();
        ShowHint(TeamPanelStartBtn, isCaptain
            ? others.Length > 0 && Array.TrueForAll(others,
                static member => AscertainUtil.TryGetInt(member.Value, "prepare", 0) == 1)
            : isWaiting);
    }

    /// <summary>The line-up that the server knows is where the player goes on choosing.</summary>
    private static void TakeLineUp()
    {
        var heroes = Team.GetHeroTeam(Me).Select(static hero =>
            playerData.GetInstance().GetHeroDataByID(AscertainUtil.TryGetLong(hero, "heroId", 0))).ToArray();
        for (var i = 0; i < Global.teamBossFightTeam.Length; i++)
            Global.teamBossFightTeam[i] = heroes.ElementAtOrDefault(i);
    }

    /// <summary>Who has said that they are ready first takes it back.</summary>
    private static void OnSetTeamClick()
    {
        if (Team.IsCaptain || Team.tmpisOk == 1)
            Control.ShowGUI(UIPanelID.UIEmbattle, EnumOpenUIType.Fullscreen, false, [OpenSourceType.TeamBoss, true]);
        else
            Control.Tip(IsReady);
    }

    private static void OnStartClick()
    {
        if (Tables.Row<SceneNode>(GuestRow) is { } level)
            (GameLibrary.mapId, GameLibrary.dungeonType, GameLibrary.chooseFB) = (level.bigmap_id, level.Type, level.MapName);
        if (CharacterManager.player.Alive() is { } unit)
            playerData.GetInstance().selfData.SetPos(unit.LocalPosition);
        if (Team.IsCaptain)
            Sender.team_enter_dungeon_request();
        else
            Sender.team_boss_prepare_request(Team.tmpisOk);
    }
}
