using Harbour.Game;
using PB_StageDatas;

namespace BattleCore;

/// <summary>
/// Monsters that were placed together. When one finds a target, all go for it; when all are dead, the group tells so. A group
/// of which no monster could be made counts as beaten at once.
/// </summary>
public sealed class MonsterGroup : IEditorObject
{
    private readonly List<long> m_memberIds = [];
    private readonly List<CharacterState> m_groupMembers;
    private readonly HashSet<long> living = [];
    private bool isInBattle, wasStruck;

    public MonsterGroup(MonsterGroupInfo info, List<CharacterState> groupMembers)
        : base(info.id, EDITOR_OBJECT_TYPE.EOT_MonsterGroup)
    {
        m_groupMembers = groupMembers;
        if (info.leaderInfo is { } leader)
            m_memberIds.Add(leader.id);
        m_memberIds.AddRange(info.memberInfos.Select(static m => (long)m.id));
        foreach (var id in m_memberIds)
            InnerEventManager.Instance.AddListener(EventTypeID.RTTI_EditorEvent_EnterBattleState, OnMemberEntersBattle, id);
        foreach (var unit in groupMembers)
        {
            unit.monsterGroup = this;
            living.Add(unit.GetID());
            InnerEventManager.Instance.AddListener(EventTypeID.RTTI_EntityDieEvent, OnMemberDied, unit.GetID());
        }

        EditorEvent_MonsterGroupBorned.GetPtr().Set(EditorID).Raise(EditorID);
        if (groupMembers.Count == 0)
            TellBeaten();
    }

    /// <summary>The editor ids of all places of the group, also of those that stayed empty.</summary>
    public List<long> GetMember() => m_memberIds;

    public bool IsAnyMemberAlive() => living.Count > 0;

    /// <summary>Takes all monsters off the stage. That doesn't beat the group.</summary>
    public void Withdraw()
    {
        living.Clear();
        foreach (var unit in m_groupMembers)
        {
            if (unit != null)
                unit.Object.Destroy();
        }
    }

    /// <summary>Goes on without a monster that leaves the stage alive. The group is beaten if the others are.</summary>
    public void Withdraw(CharacterState unit)
    {
        if (living.Remove(unit.GetID()) && wasStruck && !IsAnyMemberAlive())
            TellBeaten();
    }

    public override void Dispose()
    {
        base.Dispose();
        foreach (var id in m_memberIds)
            InnerEventManager.Instance.RemoveListener(EventTypeID.RTTI_EditorEvent_EnterBattleState, OnMemberEntersBattle, id);
        foreach (var unit in m_groupMembers)
            InnerEventManager.Instance.RemoveListener(EventTypeID.RTTI_EntityDieEvent, OnMemberDied, unit.GetID());
    }

    private void OnMemberDied(EventBase e)
    {
        if (e is not EntityDieEvent died || !living.Remove(died.m_nGID))
            return;
        wasStruck = true;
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
        if (!isInBattle)
            EditorEvent_MonsterGroupEnterBattle.GetPtr().Set(EditorID).Raise(EditorID);
        if (EditorObjectManager.Instance.GetEditerObject(news.HateTarget) is not CharacterState target)
            return;
        isInBattle = true;
        foreach (var unit in m_groupMembers)
        {
            if (unit != null && living.Contains(unit.GetID()))
                unit.SetAttackTargetTo(target);
        }
    }
}
