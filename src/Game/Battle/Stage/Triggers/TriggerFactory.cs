/*
 * Turns the records of a stage's data into run-time objects, and holds the numbers that mark
 * special actions and make up editor ids. Event triggers, timers and values get a run-time id from
 * StageBase, while points, paths and groups go without one. CreatTrigger can return null, because
 * its graph comes from TriggerNodeFactory, which also reads the action numbers below to choose a
 * kind of node.
 */
using BattleCore;
using PB_StageDatas;

namespace Harbour.Game;

/// <summary>Makes the objects of a stage from its data.</summary>
public static class TriggerFactory
{
    /// <summary>Null when the trigger's graph doesn't hold together.</summary>
    public static StageEventTrigger? CreatTrigger(TriggerInfo info)
    {
        var gid = StageBase.GenGID();
        // The graph comes first: a root shows that info.nodes and its root exist, which the
        // constructor reads unchecked, and a failed graph leaves no listener registered.
        return TriggerNodeFactory.CreateGraph(info.id, info.nodes) is { } root ? new StageEventTrigger(info, gid, root) : null;
    }

    public static StageTimerTrigger CreatTimmer(TimmerInfo info) => new(info, StageBase.GenGID());

    public static StageIntValue CreatValue(ValueInfo info) => new(info, StageBase.GenGID());

    public static StageFloatValue CreatFloatValue(FloatValueInfo info) => new(info, StageBase.GenGID());

    public static StageBoolValue CreatBoolValue(BoolValueInfo info) => new(info, StageBase.GenGID());

    public static StagePoint CreatePoint(PointInfo info) => new(info);

    public static StagePath CreatePath(PathInfo info) => new(info);

    public static StagePointArray CreatePointArray(PointInfoArray info) => new(info);

    public static StageMonsterGroupArray CreateMonsterGroupArray(MonsterGroupArray info) => new(info);

    public static MonsterGroup CreateMonsterGroup(MonsterGroupInfo info, List<CharacterState> groupMembers) =>
        new(info, groupMembers);
}

/// <summary>Numbers with a meaning of their own in stage files.</summary>
public static class TriggerDefine
{
    public const int RANDOM_ACTIONS_TRIGGER_ACTION_ID = -110;
    public const int BEGIN_CACHE_RES_TRIGGER_ACTION_ID = -200;
    public const int END_CACHE_RES_TRIGGER_ACTION_ID = -201;

    // An editor id is a side, a kind of object and a number, added up.
    public const int FRIEND_UNION_MASK = 0x1000000;
    /// <summary>
    /// Kinds start at bit 16, so a number must stay below 0x10000: PlayerEditorMask + 0x10000 would
    /// already read as a servant.
    /// </summary>
    public const int PlayerEditorMask = 0x10000;
    public const int ServantEditorMask = 0x20000;
    public const int MONSTER_EDITOR_MASK = 0x30000;
    public const int SurveyedAreaEditorMask = 0x40000;
    public const int TimmerEditorMask = 0x50000;
    public const int TriggerEditorMask = 0x60000;
    public const int PointEditorMask = 0x70000;
    public const int ValueEditorMask = 0x80000;
    public const int TowerEditorMask = 0x90000;

    public const int PLAYER_EDITOR_ID = FRIEND_UNION_MASK + PlayerEditorMask + 1;
    /// <summary>
    /// 0x1000000 + 0x20000 + 1 = 0x1020001; the other three follow up to 0x1020004.
    /// </summary>
    public const int Servant1EditorID = FRIEND_UNION_MASK + ServantEditorMask + 1;
    public const int Servant2EditorID = Servant1EditorID + 1;
    public const int Servant3EditorID = Servant1EditorID + 2;
    public const int Servant4EditorID = Servant1EditorID + 3;
}
