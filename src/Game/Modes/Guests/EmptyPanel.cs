/*
 * Wakes the guild or team boss scene when a notice about its guest arrives. HearsOf lists the
 * messages, and ReceiveData picks the scene's method by message id, passing on no data:
 * CEmptyHandle stores the values of these same messages in the managers.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>An invisible panel that hands the server's notices about guild and team bosses to their scenes.</summary>
public sealed class EmptyPanel : GUIBase
{
    private const string GuildBossScene = "GongHui";
    private const string TeamBossScene = "ZuDui";

    protected override uint[] HearsOf =>
    [
        MessageID.union_boss_info_notify, MessageID.union_boss_die_notify, MessageID.team_boss_info_notify,
        MessageID.team_boss_end_notify, MessageID.team_dungeon_leave_team_notify,
    ];

    public override UIPanelID GetUIKey() => UIPanelID.EmptyPanel;

    public override void ReceiveData(uint messageID)
    {
        base.ReceiveData(messageID);
        var scene = World.Current.SceneName;
        switch (messageID)
        {
            // The guard wants both the right scene name and a living scene object; without them
            // the notice is dropped here.
            case MessageID.union_boss_info_notify when scene == GuildBossScene && SceneSocietyBoss.instance.Alive() is { } boss:
                boss.Refresh();
                break;
            case MessageID.union_boss_die_notify when scene == GuildBossScene && SceneSocietyBoss.instance.Alive() is { } boss:
                boss.BossEndNotify();
                break;
            // Health and departures need only a living SceneTeamBoss, while the end of the fight
            // also checks the scene's name.
            case MessageID.team_boss_info_notify when SceneTeamBoss.instance.Alive() is { } boss:
                boss.Refresh();
                break;
            case MessageID.team_boss_end_notify when scene == TeamBossScene && SceneTeamBoss.instance.Alive() is { } boss:
                boss.BossEndNotify();
                break;
            case MessageID.team_dungeon_leave_team_notify when SceneTeamBoss.instance.Alive() is { } boss:
                boss.SomeOneExit();
                break;
        }
    }
}
