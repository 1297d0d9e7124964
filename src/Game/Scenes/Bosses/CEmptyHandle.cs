namespace Harbour.Game;

/// <summary>Takes what the server tells in the middle of a boss fight.</summary>
public sealed class CEmptyHandle(CHandleMgr? mgr) : CHandleBase(mgr)
{
    public override void RegistAllHandle() => RegistNotBuilt(
        MessageID.union_boss_info_notify, MessageID.union_boss_die_notify, MessageID.team_boss_info_notify,
        MessageID.team_boss_end_notify, MessageID.team_change_hero_notify, MessageID.team_dungeon_leave_team_notify);
}
