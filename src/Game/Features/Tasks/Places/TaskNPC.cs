using System.Numerics;
using Harbour.Engine;
using PB_Datas;

namespace Harbour.Game;

/// <summary>
/// Somebody in town: their name stands over them, and a mark when they have a task or wait for news of one. Who comes close hears
/// what is on their mind; a tap sends the hero over to talk.
/// </summary>
public sealed partial class TaskNPC : Component
{
    private const string BubbleTemplate = "Prefab/UIPanel/NpcHeadQipao";
    private const string Ring = "Effect/Prefabs/UI/jiaodgq";

    /// <summary>
    /// How near the player must be to hear them, and to stand with them: the tracker's walks end up to 1.7 away.
    /// </summary>
    private const float Earshot = 2, Beside = 1.8f;

    /// <summary>From how far their name is read: all names of a square at once would hide it.</summary>
    private const float NameSight = 8;

    private const float SilentSeconds = 7;
    private const float FirstSilence = 2;

    /// <summary>A line stays at least so long, and as long as it takes to read.</summary>
    private const float ShortestLine = 2;
    private const float SecondsALetter = 0.06f;

    private const float HeadOfScale = 0.8f * 0.9f;
    private const float NameOverHead = 0.09f;
    private const float BubbleOverHead = 0.16f;
    private const float TapPause = 0.3f;
    private const int TooLowBefore = 101994, TooLowAfter = 101995;

    /// <summary>Who has made way for the picture isn't touched in it.</summary>
    private const float Faint = 0.3f;

    private static readonly Vector3 Body = new(0.45f, 0.8f, 0.45f);

    private readonly List<string> contonts = [];
    private SceneObject? npcHeadQipaoObj;
    private HeadName name = null!;
    private SceneObject? quanEffect;
    private string strheadtip = "";
    private bool isTalking;
    private float showtime = SilentSeconds - FirstSilence;
    private long npcid;

    /// <summary>The person's row.</summary>
    public long NPCID
    {
        get => npcid;
        set
        {
            npcid = value;
            contonts.Clear();
            if (DatasManager.Instance.GetData<NpcData>(value) is not { } row)
                return;
            name.Show(FerrowUtil.GetLanguageConfigValue(row.name), HeadHeight + NameOverHead);
            if (GetComponent<ModelRenderer>()?.Model.Alive() is { } looks)
                Fill(looks.Plain.High.Y, 2 * looks.Girth); // a tap on a door's hinge is one on the door
            contonts.AddRange(FerrowUtil.GetLanguageConfigValue(row.info).Split('|', StringSplitOptions.RemoveEmptyEntries));
            ChooseLine();
            // Heads end with their scene, people come again out of the pool.
            if (npcHeadQipaoObj == null)
                npcHeadQipaoObj = CharacterManager.MakeHead(BubbleTemplate, Object.Name + "_HeadTip");
            Hide();
            TaskManager.Single().ChangeNpcState(value);
        }
    }

    /// <summary>Some who live here are taller than people. What they hold up isn't their head.</summary>
    private float HeadHeight =>
        Object.LocalScale.Y * MathF.Max(HeadOfScale, GetComponent<ModelRenderer>()?.Model.Alive()?.Head.High.Y ?? 0);

    private bool IsHeard => DistanceToPlayer < Earshot;

    private float DistanceToPlayer =>
        CharacterManager.playerCS.Alive() is { } player ? Vector3.Distance(player.Object.Position, Object.Position)
        : float.MaxValue;

    /// <summary>Shows whether a task can be taken here or handed in.</summary>
    public void SetTaskState(TaskProgress taskProgress) => name.Mark(taskProgress switch
    {
        TaskProgress.NoAccept => "task-offer",
        TaskProgress.Complete => "task-done",
        _ => null,
    });

    /// <summary>The hero talks to them, or is on the way.</summary>
    public void ShowRing()
    {
        if (quanEffect == null)
            quanEffect = ResourceManager.Instance.LoadPrefab(Ring).Alive()?.Copy(Object);
        if (quanEffect != null)
            quanEffect.Active = true;
    }

    protected override void OnCreated()
    {
        name = Object.GetOrAddComponent<HeadName>();
        name.Sight = NameSight;
        Fill(0, 0);
    }

    /// <summary>All that one sees of them can be tapped.</summary>
    private void Fill(float high, float wide)
    {
        var body = Object.GetOrAddComponent<BoxCollider>();
        (body.Size, body.Centre) = (Vector3.Max(Body, new Vector3(wide, high, wide)), new Vector3(0, Math.Max(Body.Y, high) / 2, 0));
    }

    protected override void OnLateFrame()
    {
        ShowHeadTip(BattleUtil.IsInView(Object.Position));
        if (GetComponent<BoxCollider>() is { } touched && GetComponent<ModelRenderer>() is { } looks)
            touched.Enabled = looks.Presence > Faint;
        name.IsHidden = npcHeadQipaoObj != null && npcHeadQipaoObj.Active;
        if (quanEffect != null && quanEffect.Active && (Company.IsTalking || DistanceToPlayer > Beside && !IsAwaited))
            quanEffect.Active = false;
    }

    protected override void OnReturnedToPool() => Hide();

    protected override void OnDestroyed()
    {
        if (npcHeadQipaoObj != null)
            npcHeadQipaoObj.Destroy();
    }

    /// <summary>The hero is walking here.</summary>
    private bool IsAwaited =>
        TaskManager.Single() is { taskMoveType: TaskMoveTarget.MoveToNpc } tasks && tasks.taskAutoTraceID == npcid;

    private void OnTap(Vector3 place)
    {
        if (TouchRouter.IsOverWidget || Control.HasFullScreenUIActive() || !GUIManager.Instance.CheckButtonOnClick(TapPause)
            || Array.Exists([UIPanelID.UIDialogue, UIPanelID.UITaskList, UIPanelID.UITaskRewardPanel],
                static panel => Control.GetUIObject(panel) != null))
            return;
        ShowRing();
        if (TaskManager.NpcTaskListDic.GetValueOrDefault(npcid) is not { Count: > 0 } tasks
            || tasks.GetAt(tasks.Count - 1).Value is not { taskProgress: not TaskProgress.Accept } task)
        {
            TaskOperation.Single().MoveToNpc(npcid, TaskOperation.MoveToNpcType.Smalltalk);
            return;
        }

        (TaskOperation.Single().taskNpc, TaskOperation.Single().currentTaskNpcID) = (this, npcid);
        if (task.tasknode is { } row && playerData.GetInstance().selfData.level < row.level)
        {
            Control.Tip(TI18N.GetLang(TooLowBefore) + row.level + TI18N.GetLang(TooLowAfter));
            return;
        }

        TaskOperation.Single().MoveToNpc(npcid, TaskOperation.MoveToNpcType.JuQingTaskZhuiZhong);
        BuriedPointMgr.BuriedPointCall(ModuleType.Task, ModuleInstructType.GetTask_Guidance_ClickNPC, true,
            $"taskID: {task.missionid}");
    }

    /// <summary>There are words over their head.</summary>
    public bool IsSpeaking => npcHeadQipaoObj.Alive() is { Active: true };

    private void ShowHeadTip(bool isSeen)
    {
        if (npcHeadQipaoObj == null || contonts.Count == 0)
            return;
        npcHeadQipaoObj.Position = BattleUtil.WorldToScreenPoint(Object.Position
            + new Vector3(0, HeadHeight + BubbleOverHead, 0));
        var bubble = npcHeadQipaoObj.GetComponent<HeadBubble>()!;
        showtime += Time.Delta;
        var end = SilentSeconds + MathF.Max(ShortestLine, strheadtip.Length * SecondsALetter);
        // Who was interrupted doesn't begin again at once.
        if (showtime > end || isTalking && !(isSeen && npcHeadQipaoObj.Active))
        {
            npcHeadQipaoObj.Active = isTalking = false;
            showtime = 0;
            ChooseLine();
        }
        else if (showtime > SilentSeconds && !npcHeadQipaoObj.Active)
        {
            // Nobody begins to talk before somebody listens, nor what the next page on the way would cut off.
            showtime = SilentSeconds;
            if (isSeen && IsHeard && Control.GetUIObject(UIPanelID.UIDialogue) == null && !StoryWay.IsOn && bubble.HasRoom(strheadtip))
            {
                bubble.Say(strheadtip);
                isTalking = true;
            }
        }
    }

    private void ChooseLine() => strheadtip = TaskManager.Single().NextLine(npcid, contonts);

    private void Hide()
    {
        if (npcHeadQipaoObj != null)
            npcHeadQipaoObj.Active = false;
        if (quanEffect != null)
            quanEffect.Active = false;
    }
}
