using System.Collections;
using System.Numerics;
using Harbour.Engine;
using PB_Datas;

namespace Harbour.Game;

/// <summary>
/// Walks the player's hero to where a task is done, also through gates. The player may interrupt it at any time.
/// </summary>
public sealed partial class TaskAutoTraceManager : Component
{
    private const int NoWay = 101948;

    private const float Near = 1, Step = 0.7f, NearGate = 0.5f, AtSide = 0.2f, ResumeDelay = 0.2f;

    /// <summary>Nobody saddles up for a few steps.</summary>
    private const float WorthRiding = 8;

    /// <summary>Across town, and wherever the story leads, one hurries on foot: it isn't the way that people come for.</summary>
    private const float Haste = 1.8f, HastySteps = 1.4f;

    private const float LookPeriod = 0.5f;

    /// <summary>Somebody behind a counter is reached from where the way ends.</summary>
    private const float AcrossCounter = 3, Progress = 0.05f, PatienceSeconds = 1.5f;

    public static TaskAutoTraceManager? _instance;

    public Vector3 targetPosition;

    // What is done at the target: whoever does it takes the flag back.
    public bool isTaskCollection, isTaskWaBao, isTaskXiuLi, isTaskDiaoYu, isTaskFangPao, isTaskDianRan, isTaskMieHuo;

    private int mapId;
    private float least, stuckSeconds;

    /// <summary>Run on arrival at a gate.</summary>
    public delegate void ReachplaceTransferEvent();

    /// <summary>The hero is being walked.</summary>
    public bool IsTaskOperation { get; private set; }

    private static TaskManager Tasks => TaskManager.Single();

    /// <summary>In the first evenings, and wherever the story leads, no time is spent on the way to a gate.</summary>
    private static bool IsHasty => StoryWay.IsOn || UI_Setting.IsQuiet;

    private static PlayerMotion? Motion => CharacterManager.playerCS.Alive()?.pm;

    /// <summary>
    /// Starts a walk, or turns a running one elsewhere. Without a way there, the player is told and nothing starts.
    /// </summary>
    /// <param name="mapID">The target's map, for what has no row that names it.</param>
    public bool MoveToTargetPosition(long id, TaskMoveTarget moveType, int mapID)
    {
        // The hero is there already, and at work.
        if (Motion is { IsGathering: true } && (id, moveType) == (Tasks.taskAutoTraceID, Tasks.taskMoveType))
            return true;
        ClearAim();
        if (moveType != TaskMoveTarget.MoveToNpc)
            TaskOperation.Single().clearEvent();
        if (!FindTarget(id, moveType, mapID))
        {
            Cancel();
            GameDebug.LogError($"There is no way to {id} ({moveType})", DebugLevel.Task);
            Control.Tip(NoWay);
            return false;
        }

        Motion?.LeaveGathering();
        (Tasks.taskAutoTraceID, Tasks.taskMoveType, Tasks.maiID) = (id, moveType, mapID);
        SetAim(moveType);
        StartMove();
        return true;
    }

    /// <summary>Walks to a place on this map, for nothing but being there.</summary>
    public void WalkTo(Vector3 place)
    {
        Cancel();
        Motion?.LeaveGathering();
        (Tasks.taskAutoTraceID, Tasks.taskMoveType, targetPosition) = (0, TaskMoveTarget.Null, place);
        StartMove();
    }

    /// <summary>The player goes their own way.</summary>
    public void StopTaskAutoFindWay()
    {
        if (IsTaskOperation)
            Cancel();
    }

    public void SetReachplaceNpcEvent(TaskOperation.ReachplaceNpcEvent arrived) => Tasks.reachplaceNpcEvent = arrived;

    public void SetReachplaceTransferEvent(ReachplaceTransferEvent arrived) => Tasks.reachplaceTransferEvent = arrived;

    protected override void OnCreated()
    {
        _instance = this;
        CharacterManager.OrderGiven = static () => _instance.Alive()?.StopTaskAutoFindWay();
    }

    /// <summary>
    /// The town's screen holds the tracker; out on the maps it stands alone. A way that led through a gate goes on behind it.
    /// </summary>
    protected override void OnStarted()
    {
        if (GameLibrary.IsMajorOrYwScene() && !GameLibrary.IsMajorScene())
        {
            Control.ShowGUI(UIPanelID.UITaskTracker);
            Control.ShowGUI(UIPanelID.UITaskEffectPanel);
            MessageController.Instance.Send(MessageID.common_mission_complete_list_req, C2SMessageType.Active);
            CallEvery(GoOnOutside, LookPeriod, LookPeriod);
        }

        if (!Tasks.isTaskAutoTraceToTransfer)
            return;
        Tasks.isTaskAutoTraceToTransfer = false;
        if (Tasks.taskMoveType != TaskMoveTarget.Null && Tasks.taskAutoTraceID != 0)
            StartRoutine(Resume());
    }

    protected override void OnFrame()
    {
        if (Global.taskGM && Input.IsHeld(Key.LeftShift) && Input.WentDown(Key.T))
            CityWays.Open(UIPanelID.TaskGM);
    }

    protected override void OnFixedStep()
    {
        if (!IsTaskOperation || CharacterManager.playerCS.Alive() is not { } hero || hero.pm is not { } motion)
            return;
        // A stick, a key or a tap on the ground takes the hero out of this walk.
        if (!motion.isAutoMode || hero.isDie)
        {
            Cancel();
            return;
        }

        var distance = Flat(targetPosition - motion.Walker.Position);
        ShowWalking(distance > Near && hero.inBattleTimer <= 0);
        var isGate = Tasks.isTaskAutoTraceToTransfer;
        if (distance < (isGate ? NearGate : IsBeside(Tasks.taskMoveType) ? AtSide : Near)
            || IsStuck(distance) && distance < AcrossCounter)
            Arrive(isGate);
        else if (stuckSeconds > PatienceSeconds)
            Cancel();
        else
            motion.Move(targetPosition, false);
    }

    /// <summary>One sees whom the hero talks to, and the lamp that they light.</summary>
    private static bool IsBeside(TaskMoveTarget target) => target is TaskMoveTarget.MoveToNpc or TaskMoveTarget.MoveToDianRanPos;

    private static float Flat(Vector3 way) => MathF.Sqrt(way.X * way.X + way.Z * way.Z);

    private static void ShowWalking(bool isOn)
    {
        if (UITaskEffectPanel.instance.Alive() is { } panel)
            panel.SetZDXLEffect(isOn);
    }

    /// <summary>Whoever asks for the next thing right there isn't waited for.</summary>
    private static void GoOnOutside()
    {
        if (PlayerMotion.IsSteered)
            StoryWay.GiveWay();
        StoryWay.NoteErrand();
        if (StoryWay.IsOn && CheckSubline.IsClear
            && (StoryWay.LeavesFights || CharacterManager.playerCS.Alive() is { inBattleTimer: <= 0 }))
            StoryWay.Next();
    }

    private static void Hurry(bool isOn)
    {
        if (CharacterManager.playerCS.Alive() is not { pm: { isRiding: false } } hero)
            return;
        hero.moveSpeed = hero.moveInitSpeed * (isOn ? Haste : 1);
        hero.animSpeed = isOn ? HastySteps : 1;
    }

    private IEnumerator Resume()
    {
        yield return Wait.Seconds(ResumeDelay);
        MoveToTargetPosition(Tasks.taskAutoTraceID, Tasks.taskMoveType, Tasks.maiID);
    }

    /// <summary>The hero has come no nearer for a while.</summary>
    private bool IsStuck(float distance)
    {
        if (distance < least - Progress)
            (least, stuckSeconds) = (distance, 0);
        else
            stuckSeconds += Time.Delta;
        return stuckSeconds > PatienceSeconds;
    }

    /// <summary>Finds where the target stands; on another map, the gate that leads there.</summary>
    private bool FindTarget(long id, TaskMoveTarget moveType, int mapID)
    {
        var place = Tables.Row<CollectNode>(id);
        (mapId, var wanted) = moveType switch
        {
            TaskMoveTarget.Null => (0, 0),
            TaskMoveTarget.MoveToNpc => (DatasManager.Instance.GetData<NpcData>(id)?.mapid ?? 0, id),
            TaskMoveTarget.MoveToMonsterPos => (mapID, id),
            TaskMoveTarget.MoveToMonsterDropPis => (place?.mapid ?? 0, place?.monsterid ?? 0),
            _ => (place?.mapid ?? 0, id),
        };
        var places = PlacesOf(mapId, wanted);
        if (places.Count == 0)
            return false;
        Tasks.posList = places;
        var here = MapHere();
        Tasks.isTaskAutoTraceToTransfer = here != mapId;
        if (here == mapId)
        {
            targetPosition = places[Chance.Range(0, places.Count)];
            if (IsBeside(moveType) && Motion is { } motion)
                targetPosition = Before(targetPosition, motion.Walker.Position);
            return true;
        }

        var gates = Tables.Rows<TransferTableNode>();
        if (gates.LastOrDefault(gate => gate.scene == here && gate.toscence == mapId) is not { } way)
        {
            Tasks.isTaskAutoTraceToTransfer = false;
            return false;
        }

        targetPosition = way.pos;
        Tasks.reachplaceTransferEvent = MoveToTransferEvent;
        return true;
    }

    /// <summary>Nobody walks into whom they talk to: the way ends at their side, or a step before them.</summary>
    internal static Vector3 Before(Vector3 person, Vector3 from)
    {
        var others = CreatePeople.instance.Alive()?.NpcDic.Values.Where(other =>
            other != null && Flat(other.Position - person) > Step).Select(static other => other.Position);
        if (TalkPlace.Beside(person, from, [.. others ?? []]) is { } place)
            return place;
        var way = (from - person) with { Y = 0 };
        return way.Length() > Step ? person + Vector3.Normalize(way) * Step : from;
    }

    /// <summary>
    /// Where somebody stands on the map that the hero is on, and where they look; null when they live elsewhere.
    /// </summary>
    internal static (Vector3 At, float Turn)? StandOf(long person) =>
        MapHere() is var here && DatasManager.Instance.GetData<NpcData>(person)?.mapid == here
        && ElementsOf(here, person).FirstOrDefault() is { } stand
            ? (stand.pos, stand.rotation)
            : null;

    /// <summary>Something to light, mend or gather is on the map that the hero is on.</summary>
    internal static bool IsHere(long place) => Tables.Row<CollectNode>(place) is { } found && IsOn(found.mapid);

    internal static bool IsOn(int map) => map == MapHere();

    private static List<Vector3> PlacesOf(int map, long wanted) =>
        [.. ElementsOf(map, wanted).Select(static element => element.pos)];

    private static IEnumerable<SceneMapNode> ElementsOf(int map, long wanted)
    {
        var index = Tables.Row<MapInfoNode>(map)?.map_info;
        if (index is not { } key || Tables.Row<ScenceElementFileIndexTableNode>(key)?.filename is not { } file)
            return [];
        return (QvDataNodeTable<SceneMapNode>.GetSingleton().DataNodeLists?.GetValueOrDefault(file)?.Values
            ?? Enumerable.Empty<SceneMapNode>())
            .Where(element => element.type_id == wanted);
    }

    /// <summary>The map that the hero stands on, by the scene's name.</summary>
    private static int MapHere() => (int)(Tables.Rows<MapInfoNode>()
        .FirstOrDefault(static map => map.MapName == World.Current.SceneName)?.key ?? 0);

    private void StartMove()
    {
        (least, stuckSeconds) = (float.MaxValue, 0);
        if (Motion is not { } motion)
            return;
        if (Tasks.isTaskAutoTraceToTransfer && IsHasty)
        {
            Arrive(isGate: true);
            return;
        }

        World.FindComponent<GroundWalk>().Alive()?.Forget();
        var isFar = Flat(targetPosition - motion.Walker.Position) > WorthRiding;
        if (isFar)
            CharacterManager.CheckPlayerCanRide();
        Hurry(isFar && (GameLibrary.IsMajorScene() || IsHasty));
        motion.isAutoMode = true;
        if (Flat(targetPosition - motion.Walker.Position) > AtSide) // else that is no way to look
            motion.RotateTo(targetPosition);
        IsTaskOperation = true;
        ShowWalking(Flat(targetPosition - motion.Walker.Position) > Near);
    }

    private void Arrive(bool isGate)
    {
        Halt();
        if (isGate)
        {
            // The note that the way leads on stays for the next scene.
            var through = Tasks.reachplaceTransferEvent;
            Tasks.reachplaceTransferEvent = null;
            through?.Invoke();
            return;
        }

        if (Tasks.reachplaceNpcEvent is { } arrived)
        {
            var person = Tasks.taskAutoTraceID;
            (Tasks.reachplaceNpcEvent, Tasks.taskAutoTraceID, Tasks.taskMoveType, Tasks.maiID) =
                (null, 0, TaskMoveTarget.Null, 0);
            var partner = NPCManager.GetSingle().GetNpcObj(person).Alive();
            if (partner != null)
                Motion?.RotateTo(partner.Position);
            arrived(person);
            partner.Alive()?.GetComponent<TaskNPC>().Alive()?.ShowRing();
        }
        else if (isTaskCollection)
        {
            isTaskCollection = false;
            Motion?.CollectTarget();
        }
        else if (isTaskWaBao || isTaskXiuLi || isTaskDiaoYu || isTaskFangPao || isTaskDianRan || isTaskMieHuo)
        {
            ClearAim();
            Motion?.TaskWaBao();
        }
    }

    /// <summary>Goes through the gate to the target's map.</summary>
    private void MoveToTransferEvent() =>
        ClientSendDataMgr.GetSingle().GetLoginSend().SendChengeScene(MapHere(), mapId, 1);

    /// <summary>Nothing of this walk happens later, wherever the hero goes then.</summary>
    private void Cancel()
    {
        Halt();
        ClearAim();
        TaskOperation.Single().clearEvent();
        Tasks.isTaskAutoTraceToTransfer = false;
    }

    private void Halt()
    {
        if (!IsTaskOperation)
            return;
        IsTaskOperation = false;
        Hurry(false);
        ShowWalking(false);
        if (Motion is not { isAutoMode: true } motion)
            return;
        motion.Stop(true);
        motion.isAutoMode = false;
    }

    private void ClearAim() =>
        isTaskCollection = isTaskWaBao = isTaskXiuLi = isTaskDiaoYu = isTaskFangPao = isTaskDianRan = isTaskMieHuo = false;

    private void SetAim(TaskMoveTarget moveType)
    {
        isTaskCollection = moveType == TaskMoveTarget.MoveToCollectPos;
        isTaskWaBao = moveType == TaskMoveTarget.MoveToWaBaoPos;
        isTaskXiuLi = moveType == TaskMoveTarget.MoveToXiuLiPos;
        isTaskDiaoYu = moveType == TaskMoveTarget.MoveToDiaoYuPos;
        isTaskFangPao = moveType == TaskMoveTarget.MoveToFangPaoPos;
        isTaskDianRan = moveType == TaskMoveTarget.MoveToDianRanPos;
        isTaskMieHuo = moveType == TaskMoveTarget.MoveToMieHuoPos;
    }
}
