using Harbour.Game;
using PB_StageDatas;

namespace BattleCore;

/// <summary>
/// Monsters that were placed together. When one finds a target, all go for it; when all are dead, the group tells so. A group
/// of which no monster could be made counts as beaten at once.
/// </summary>
public sealed class MonsterGroup : IEditorObject
{
    private readonly OrderedDictionary<long, bool> m_groupMemberDied = [];
    private readonly OrderedDictionary<long, bool> m_groupMemberBattleState = [];

    public MonsterGroup(MonsterGroupInfo info, List<CharacterState> groupMembers) : base(info.id, EDITOR_OBJECT_TYPE.EOT_MonsterGroup)
    {
        if (info.leaderInfo is { } leader)
            m_groupMemberBattleState.TryAdd(leader.id, false);
        foreach (var member in info.memberInfos)
            m_groupMemberBattleState.TryAdd(member.id, false);
        foreach (var id in m_groupMemberBattleState.Keys)
            InnerEventManager.Instance.AddListener(EventTypeID.RTTI_EditorEvent_EnterBattleState, OnMemberEntersBattle, id);
        foreach (var unit in groupMembers)
        {
            m_groupMemberDied.Add(unit.GetID(), false);
            InnerEventManager.Instance.AddListener(EventTypeID.RTTI_EntityDieEvent, OnMemberDied, unit.GetID());
        }

        EditorEvent_MonsterGroupBorned.GetPtr().Set(EditorID).Raise(EditorID);
        if (groupMembers.Count == 0)
            TellBeaten();
    }

    /// <summary>The editor ids of all places of the group, also of those that stayed empty.</summary>
    public List<long> GetMember() => [.. m_groupMemberBattleState.Keys];

    public bool IsAnyMemberAlive() => m_groupMemberDied.Values.Contains(false);

    public override void Dispose()
    {
        base.Dispose();
        foreach (var id in m_groupMemberBattleState.Keys)
            InnerEventManager.Instance.RemoveListener(EventTypeID.RTTI_EditorEvent_EnterBattleState, OnMemberEntersBattle, id);
        foreach (var id in m_groupMemberDied.Keys)
            InnerEventManager.Instance.RemoveListener(EventTypeID.RTTI_EntityDieEvent, OnMemberDied, id);
    }

    private void OnMemberDied(EventBase e)
    {
        if (e is not EntityDieEvent died)
            return;
        m_groupMemberDied[died.m_nGID] = true;
        if (!IsAnyMemberAlive())
            TellBeaten();
    }

    private void TellBeaten()
    {
        EditorEvent_MonsterGroupDestroyed.GetPtr().Set(EditorID).Raise(EditorID);
        Dispose();
    }

    /// <summary>Each monster that takes the target tells so in turn; that ends where all have it.</summary>
    private void OnMemberEntersBattle(EventBase e)
    {
        if (e is not EditorEvent_EnterBattleState news)
            return;
        if (!m_groupMemberBattleState.Values.Contains(true))
            EditorEvent_MonsterGroupEnterBattle.GetPtr().Set(EditorID).Raise(EditorID);
        if (EditorObjectManager.Instance.GetEditerObject(news.HateTarget) is not CharacterState target)
            return;
        foreach (var id in m_groupMemberBattleState.Keys.ToArray())
        {
            if (EditorObjectManager.Instance.GetEditerObject(id) is not CharacterState unit)
                continue;
            unit.SetAttackTargetTo(target);
            m_groupMemberBattleState[id] = true;
        }
    }
}
