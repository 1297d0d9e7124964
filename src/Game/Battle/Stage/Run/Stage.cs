using System.Numerics;
using Harbour.Game;
using PB_StageDatas;

namespace BattleCore;

/// <summary>
/// Runs the script of one battle map. It makes the map's objects, tells the triggers that the stage stands and, a tick later,
/// that it begins, and keeps the outcome and the stars. What winning means is the business of the battle's own scene.
/// </summary>
public abstract partial class Stage : StageBase
{
    private MapEditConfigData m_mapConfigData = new();
    private long m_nStageId;
    private int m_mapStageStar;
    private int m_nMonitorTargetId;
    private bool m_bEnded, m_bAchieved;

    /// <summary>The battle follows a map's script, not the tables of its mode.</summary>
    public bool m_MapEditorMode { get; set; }

    /// <summary>Why the battle was lost.</summary>
    public string m_strFailInfo { get; private set; } = "";

    protected STAGE_STATUS m_eStageProgress { get; set; }

    public long GetStageID() => m_nStageId;

    public MapEditConfigData GetMapData() => m_mapConfigData;

    public STAGE_STATUS GetStageProgress() => m_eStageProgress;

    public bool Started() => m_eStageProgress > STAGE_STATUS.SP_INIT;

    public bool GetIsEnded() => m_bEnded;

    public bool GetIsAchieved() => m_bAchieved;

    /// <summary>Bit 0 is the first star.</summary>
    public int GetStageStar() => m_mapStageStar;

    public int GetAutoPathID() => m_mapConfigData.autoPathFindingPathId;

    public override void Init(long stageId, MapEditConfigData mapData, int stageSeed)
    {
        m_mapConfigData = mapData;
        m_MapEditorMode = true;
        m_nStageId = stageId;
        base.Init(stageId, mapData, stageSeed);
        OnInit();
    }

    public override void Dispose()
    {
        base.Dispose();
        ForgetObjects();
    }

    /// <summary>Ends the battle. The script may go on; the scene takes the first outcome only.</summary>
    public void SetIsAchieved(bool succeed, string failInfo)
    {
        m_strFailInfo = failInfo;
        m_bEnded = true;
        m_bAchieved = succeed;
        WinCondition(succeed, false);
        _OnAchieved(succeed);
    }

    /// <param name="starId">From 1 on.</param>
    /// <param name="isError">The star was lost by a mistake; that makes no difference here.</param>
    public void SetStageStarState(int starId, bool state, bool isError)
    {
        var star = 1 << (starId - 1);
        m_mapStageStar = state ? m_mapStageStar | star : m_mapStageStar & ~star;
        StageManager.Instance.LastStageStar = m_mapStageStar;
        EventManager.Instance.Trigger(EventStarStateChanged.Get().reset(starId, m_mapStageStar), (int)m_nStageId);
    }

    public void SetMonitorTargetID(int targetId) => m_nMonitorTargetId = targetId;

    /// <summary>Takes health from the unit that the stage keeps an eye on.</summary>
    public void SyncDropBossHp(int drop)
    {
        if (EditorObjectManager.Instance.GetEditerObject(m_nMonitorTargetId) is Character unit)
            unit.DropHp(-drop);
    }

    public void Teleport(Vector3 position, Vector3 eulerAngle, Entity pEntity) => pEntity.OnTeleport(position, eulerAngle);

    public virtual void WinCondition(bool isWin, bool isBackMajor) { }

    /// <summary>The script hands the fight to the player. Nothing comes of it unless the kind of battle knows better.</summary>
    public virtual void _SwitchBattleOptTypeToManual(int tstate, int sstate) { }

    internal static Vector3 ToVector3(MP_Vector3? vec) => vec is null ? Vector3.Zero : new Vector3(vec.x, vec.y, vec.z);

    protected virtual void OnInit()
    {
        InnerEventManager.Instance.AddListener(EventTypeID.RTTI_EntityDieEvent, _OnEntityDie);
        InnerEventManager.Instance.AddListener(EventTypeID.RTTI_EntityDestroyEvent, _OnEntityDestroy);
        AddTimer(1, 1, false, _OnStartTimmer);
        _SwitchStateToInit();
    }

    protected virtual void _SwitchStateToInit()
    {
        m_bEnded = false;
        m_mapStageStar = m_nMonitorTargetId = 0;
        m_eStageProgress = STAGE_STATUS.SP_INIT;
        MakePlaces();
        _PlaceElements();
        MakeScript();
        _OnInit();
        EditorEvent_InitStage.GetPtr().Set(m_nStageId).Raise(m_nStageId);
    }

    protected virtual void _SwitchStateToStart() { }

    protected virtual void _PlaceElements() { }

    protected virtual void _OnInit() { }

    protected virtual void _OnAchieved(bool sucess) { }

    protected virtual void _OnEntityDie(EventBase e) { }

    protected virtual void _OnEntityDestroy(EventBase e) { }

    private void _OnStartTimmer(int timerId, int count)
    {
        _SwitchStateToStart();
        EditorEvent_StageStart.GetPtr().Set(m_nStageId).Raise(m_nStageId);
    }
}
