using System.Collections;
using Harbour.Engine;
using PB_Datas;

namespace Harbour.Game;

// What a task tells within a battle: at up to two moments of it somebody joins, and people talk, in bubbles or while the battle rests.
public partial class SceneBaseManager
{
    /// <summary>Moments at which a task's people speak.</summary>
    private const int AtEntry = 1, AtVictory = 4, BossHurt = 5, HeroHurt = 6, GuestHurt = 7, AtEnd = 8;

    private const int BringsHero = 1, BringsPerson = 2;
    private const int InBubble = 1, InPanel = 2;
    private const int SaysPerson = 1, SaysBoss = 3, SaysHero = 4;
    private const float AtOnce = 0.02f, Soon = 1, AfterFall = 0.25f;

    /// <summary>Somebody talks: the battle's clock and its next wave wait.</summary>
    public bool isTaskDialoging;

    /// <summary>People talk in the panel, or are about to. What they only call out in the midst of a fight stops nothing.</summary>
    public bool HasToListen => isTaskDialoging && plot is not { plotType: InBubble };

    /// <summary>The player can be helped now, by a bell or a hand: nobody talks, enters or has won.</summary>
    internal bool AllowsHelp => !HasToListen && !GameLibrary.isBossChuChang && !isFinish;

    /// <summary>Metres beside marked ground that are too close to it.</summary>
    private const float AwayFromMark = 0.5f;

    /// <summary>The boss, once it has come.</summary>
    public CharacterState? bossCs;

    /// <summary>A talk in the panel is over.</summary>
    [NotContent] public Action? TaskDialogEndEvent;

    private TaskDataNode? taskNode;
    private PlotLinesNode? plot;
    private Routine? _CurrentCoroutine;
    private bool isEnterDungens, isBossDead, DungeonsEnd;

    /// <summary>How much health is left, in percent, when somebody speaks; 0 for never.</summary>
    private float bossBloodRata, playerBloodRata, temporaryBloodRata;

    /// <summary>The battle is won as soon as the last words are said.</summary>
    private bool isLastWord;

    /// <summary>The panel holds everybody.</summary>
    protected bool isHeld { get; private set; }

    /// <summary>Reads the task that belongs to the level; 0 for the one that the player has.</summary>
    public void ReadTask(int taskid)
    {
        var id = taskid != 0 ? taskid : TaskOf(GameLibrary.dungeonId);
        taskNode = id == 0 ? null : Tables.Row<TaskDataNode>(id);
        if (taskNode is null)
            return;
        SetTaskParameter(taskNode.place1, taskNode.condition1);
        SetTaskParameter(taskNode.place2, taskNode.condition2);
    }

    /// <summary>Whoever is to speak at the beginning does.</summary>
    public void EnterDungensTask()
    {
        if (isEnterDungens)
            RunStep(AtEntry, AtOnce);
        isEnterDungens = false;
        if (playerBloodRata != 0 && player is { } hero)
            WatchHealth(hero, playerBloodRata, HeroHurt);
    }

    /// <summary>The battle's goal is met: what is still to be said is said, then it is won.</summary>
    public void DungeonOverHandle(CharacterState? bCs)
    {
        (isFinish, isLastWord) = (true, true);
        if (isBossDead)
        {
            RunStep(AtVictory, bCs != null && CharacterManager.Steered != null ? AfterFall : Soon);
            for (var i = enemy.Count - 1; i >= 0; i--)
                enemy[i].GetComponent<Monster_AI>()?.StopMonsterAI();
        }
        else if (DungeonsEnd)
        {
            RunStep(AtEnd, Soon);
        }
        else
        {
            DungeonsDiaLogEnd();
        }
    }

    /// <summary>A talk is over: the battle goes on, or is won.</summary>
    public void DungeonsDiaLogEnd()
    {
        StopRoutine(_CurrentCoroutine);
        CancelCalls(PlotTheDialogue);
        (isTaskDialoging, _CurrentCoroutine) = (false, null);
        if (ThirdCamera.instance.Alive() is { } camera)
            camera.Partners = [];
        if (isHeld)
        {
            isHeld = false;
            HoldClock(false);
            DisableAis(true);
            SetNPCState(true);
        }

        if (!isLastWord)
            return;
        isLastWord = false;
        WinCondition(true, false);
    }

    /// <summary>Keeps the boss in mind as it comes.</summary>
    protected void NoteBoss(SceneObject go, CharacterData data)
    {
        if (!BattleUtil.IsBoss(data) || go.GetComponent<CharacterState>() is not { } boss || boss == bossCs)
            return;
        bossCs = boss;
        TaskBossBlood();
    }

    /// <summary>The boss may have something to say once it is hurt.</summary>
    public void TaskBossBlood()
    {
        if (bossCs != null && bossBloodRata != 0)
            WatchHealth(bossCs, bossBloodRata, BossHurt);
    }

    /// <summary>The row that tells what people say in a level: that of the task that has led there, or the level's own until it is won; else 0.</summary>
    private static partial int TaskOf(int level);

    private void SetTaskParameter(int place, int condition)
    {
        switch (place)
        {
            case AtEntry:
                isEnterDungens = true;
                break;
            case AtVictory:
                isBossDead = true;
                break;
            case BossHurt:
                bossBloodRata = condition;
                break;
            case HeroHurt:
                playerBloodRata = condition;
                break;
            case GuestHurt:
                temporaryBloodRata = condition;
                break;
            case AtEnd:
                DungeonsEnd = true;
                break;
        }
    }

    /// <summary>Runs the step of a moment once a unit has no more than so much health left.</summary>
    private void WatchHealth(CharacterState unit, float percent, int place)
    {
        unit.OnHit += Look;

        void Look(CharacterState hit)
        {
            if (percent * 0.01f * unit.maxHp < unit.currentHp || place == HeroHurt && CharacterManager.IsSteered && !(FightTouch.CanCall && IsWorthACall))
                return; // it tells whoever plays to call a friend
            unit.OnHit -= Look;
            if (!isFinish && !unit.isDie && unit.currentHp > 0)
                RunStep(place, Soon);
        }
    }

    /// <summary>Nobody is told to call for help against the last two of a crowd.</summary>
    private bool IsWorthACall => HasGuestCome || enemy.Count(static foe => foe.IsStanding()) > 2;

    /// <summary>Lets come whom the moment brings, if it brings anybody, and people speak.</summary>
    private void RunStep(int place, float delay)
    {
        var task = taskNode!;
        var isSecond = task.place1 != place && task.place2 == place;
        _ = (isSecond ? task.setup2 : task.setup1) switch
        {
            BringsHero => CreatTaskHero(isSecond ? task.setup2IDAndLevelDic : task.setup1IDAndLevelDic),
            BringsPerson => CreatTaskNPC(isSecond ? task.opt4 : task.opt3),
            _ => false,
        };
        ReadTaskPlotLines(task, place, delay);
    }

    /// <summary>Says what the battle is about, once nobody talks.</summary>
    protected void TellGoal()
    {
        if (isTaskDialoging)
            TaskDialogEndEvent += Tell;
        else
            Tell();

        void Tell()
        {
            TaskDialogEndEvent -= Tell;
            SceneUIManager.instance.Alive()?.gamePrompt.Alive()?.StartGamePrompt((int)sceneType);
        }
    }

    private void ReadTaskPlotLines(TaskDataNode task, int place, float delay)
    {
        isTaskDialoging = true;
        StopRoutine(_CurrentCoroutine);
        var first = task.lines == 0 ? null
            : RowsOf<PlotLinesNode>(line => line.taskID == task.taskid && line.place == place).FirstOrDefault();
        _CurrentCoroutine = StartRoutine(StarDialog(first, delay));
    }

    /// <summary>Says line after line, up to the one that opens the panel.</summary>
    private IEnumerator StarDialog(PlotLinesNode? line, float delay)
    {
        for (; line is not null; line = Tables.Row<PlotLinesNode>(line.nextplot))
        {
            plot = line;
            if (line.plotType == InPanel)
            {
                CallLater(PlotTheDialogue, delay);
                yield break;
            }

            if (line.plotType != InBubble)
                break;
            if (line.place == HeroHurt)
                FightWords.Ask(Speaker.Read(line.Content), line.intervaltime, () => !CharacterManager.IsSteered || FightTouch.CanCall && Sight is not { IsAnsweredNow: true } && enemy.Exists(static foe => foe.IsStanding())); // it says what to do
            else
                FightWords.Say(SetTarget(line), Speaker.Read(line.Content), line.intervaltime);
            yield return Wait.Seconds(line.intervaltime);
        }

        yield return null; // never within the call that begins the talk
        DungeonsDiaLogEnd();
    }

    private SceneObject? SetTarget(PlotLinesNode line) => line.speakerType switch
    {
        SaysPerson => long.TryParse(line.speakerID, out var id) ? npcList.GetValueOrDefault(id) : null,
        SaysBoss => bossCs.Alive()?.Object,
        SaysHero => player?.Object,
        _ => null,
    };

    /// <summary>The player's hero stands on marked ground: whoever wants to talk lets them get away first.</summary>
    protected bool IsDodging => player is { isDie: false } hero && EffectBossWarn.IsMarkedFor(hero, hero.Object.Position, AwayFromMark);

    /// <summary>The battle rests while people talk in the panel. Where nobody watches, nobody has to read.</summary>
    private void PlotTheDialogue()
    {
        if (!isLastWord && IsDodging)
        {
            CallLater(PlotTheDialogue, Soon);
            return;
        }

        StopRoutine(_CurrentCoroutine);
        isHeld = true;
        HoldClock(true);
        if (isLastWord)
            RaiseFallen();
        DisableAis(false);
        if (isLastWord)
        {
            StopCountdown();
            DisableComponents();
            BossSummonMonsterDead();
            FadeAll();
        }

        if (!DungeonsEnd)
            SetNPCState(false);
        if (isLastWord)
            RaiseGuest();
        FaceEachOther();
        if (UiRoot.Current != null)
            Control.ShowGUI(UIPanelID.UIFubenTaskDialogue, [plot!.plotID]);
        if (UIFubenTaskDialogue.instance.Alive() is not { } panel)
        {
            DungeonsDiaLogEnd();
            return;
        }

        panel.DialogEnd = DungeonsDiaLogEnd;
        panel.DialogEnd += TaskDialogEndEvent;
    }

    /// <summary>While people talk no time passes.</summary>
    protected virtual void HoldClock(bool isHeld)
    {
        if (countdown is not null)
            countdown.IsRun = !isHeld;
    }

    /// <summary>Everybody but the player's hero stops, and does or doesn't go on by themselves.</summary>
    private void DisableAis(bool enable)
    {
        foreach (var unit in agents)
        {
            if (!unit.IsStanding() || unit == player)
                continue;
            unit.DisableScripts(enable);
            unit.pm.Alive()?.Stop(true);
        }
    }
}
