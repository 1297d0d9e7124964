using System.Numerics;
using Harbour.Engine;
using Harbour.Game;
using Oremond;

namespace Harbour.Client;

/// <summary>
/// A newcomer who does what the screen asks for: presses what the hand points at, reads on, takes what they are given, lets the heroes
/// fight, and else presses the first task.
/// </summary>
/// <param name="hand">Every fight is fought with the keys, as <c>steer</c> does, which tells how it went: with this behind it.</param>
internal sealed partial class Follower(Driver driver, string? hand = null)
{
    private const float LookPeriod = 0.3f, SteeringSeconds = 10, FightSeconds = 200, ReadingSeconds = 0.6f;
    private const string Task = "TaskTrackerItem/Go", Title = "TaskTrackerItem/Title", Auto = "PanelBtns/Btn/Row/AutoBtn", ToBattle = "SceneEntry/BtnBattle", Ready = "UIEmbattle/ConfirmBtn", Question = "UIPopUp/EnsureBtn";
    private const string Others = "SceneEntry/BtnLineup", LevelName = "SceneEntry/LaSceneName";

    /// <summary>What one presses without being told, what lies on top first.</summary>
    private static readonly string[] Obvious =
    [
        // The way into the game.
        "UIGameAffiche/BackBtn",
        "UILogin/ThirdLoginBtn",
        "UISelectServer/StartGameBtn",

        // What somebody says or asks.
        "HintBox/CancelBtn",
        "UILottryHeroEffect/SpriteBtn",
        Question,
        "UIDialogue/Next",
        "UIFubenTaskDialogue/Close",

        Steering.CampHelp,

        // Small things pass over the card of the next level.
        ToBattle,

        // News, and what one got.
        "UITaskRewardPanel/Close",
        "UIPostcard/Card/CloseBtn",
        "UITaskList/Mask",
        "UIUpgrade/Mask",
        "UIRewardPanel/CancelBtn",
        "UIGearChoice/TakeBtn",
        "UIGearChoice/Slide/Card/1",
        "UIFoundGear/Slide/Foot/WearBtn",
        "UIFoundGear/Mask",

        // How a fight ended, and who goes into the next.
        "UITheBattlePanel/LeaveBtn",
        "UITheBattlePanel/MobaBG",
        "NewUIEmbattle/ConfirmBtn",
        "AbattoirWinPanel/WinPanel/ConfirmBtn",
        "AbattoirWinPanel/LossPanel/MaskBtn",
        "ArenaWinPanel/ConfirmBtn",
        "SocietyBossResultPanel/SureBtn",
        "ExpeditionWinPanel/Win/Confirm",
        "ExpeditionWinPanel/Loss/MaskBtn",
        "UIThroneResult/Win/BackBtn",
        "UIThroneResult/Lose/Mask",
        "CBRewardPanel/SureBtn",
        "CBRewardPanel/Back",

        // What else was won.
        "UIPromptBox/EnsureBtn",
        "UIResultLottery/OKBtn",
        "UIWargrooveResult/OKBtn",
        "MatchResult/GoOnBtn",
        "FlopPanel/BtnOK",
        "UISummonResult/OKBtn",
        "HeroBreakBomBoxPanel/rightBtn",

        // What a task or the story wants.
        "Question/RightBtn",
        "UITaskUseItemPanel/Btn",
        "UIWaBaoPanel/BeginBtn",
        "UIDeadToReborn/content/safeReborn",
        "UICreateName/ConfirmBtn",
    ];

    /// <summary>What leads out of a page that has nothing more to say.</summary>
    private static readonly string[] WaysOut = ["BackBtn", "M_BackBtn", "BtnBack", "Button_back", "backBtn", "CloseBtn", "Close", "CancelBtn"];

    /// <summary>The ring around the button that a lesson of the first night is about.</summary>
    private const string Lesson = "yd_guangq";

    private static readonly Vector2 LowerEdge = new(640, 24);

    private static readonly Key[] Skills = [Key.D1, Key.D2, Key.D3, Key.D4];

    /// <summary>How often one looks before one gives a page up: something may be under way.</summary>
    private const int Patience = 6;

    private const string Anywhere = "anywhere", Rest = "PauseBtn", Done = "done: ";
    private const int MostTries = 3;
    private const float FirstCut = 100, LongestCut = 20;
    private const float Reach = 5, StrikingSeconds = 2, Step = 0.05f;

    /// <summary>Days' tasks that are done stay in the list until one has taken the reward on their page.</summary>
    private readonly HashSet<string> taken = [];

    /// <summary>Who only presses what doesn't go by itself waits so long for it.</summary>
    private const float Waiting = 10;
    private const string Patiently = "patiently";

    /// <summary>Who presses everything they see once a second, also what goes by itself.</summary>
    private const string Hastily = "hastily", Bells = "UIBells/Mask";

    private bool IsHasty => hand == Hastily;

    private Chores? chores;
    private (string What, float Since) waitsFor;
    private Vector3? stoodAt;
    private bool isStanding, isOver, isStoryTooHard;
    private Dictionary<string, int> defeats = [];
    private int looks, waysOut, skill, lost, refusals;

    /// <summary>When the connection will break.</summary>
    private float cut = float.MaxValue;

    /// <summary>Closes whatever lies before the tasks.</summary>
    /// <param name="look">Whoever wants to see it before.</param>
    internal void GoHome(Action? look = null)
    {
        for (var tries = 0; tries < 10 * Patience; tries++)
        {
            driver.Pass(LookPeriod);
            IsStanding();
            if (Next() is not { } next)
                continue;
            if (next.What == Task)
                return;
            if (next.What.StartsWith(Done, StringComparison.Ordinal))
                Console.WriteLine($"{Time.RealSeconds,6:0.0} {next.What}");
            look?.Invoke();
            driver.Touch(BackFrom(next.What) ?? next.Point);
        }
    }

    /// <summary>Who goes home neither sets off nor lines up for it.</summary>
    private static Vector2? BackFrom(string next) => next switch
    {
        ToBattle => Driver.FreePoint("SceneEntry/BackBtn"),
        "NewUIEmbattle/ConfirmBtn" => Driver.FreePoint("NewUIEmbattle/BackBtn"),
        _ when next.StartsWith("UIEmbattle", StringComparison.Ordinal) && Driver.Find("SceneEntry") is null => Driver.FreePoint("UIEmbattle/BackBtn"),
        _ => null,
    };

    /// <summary>Whether one has lost there: what the story doesn't ask for yet is left alone until tomorrow, or until the next level.</summary>
    internal bool IsTiredOf(string level) => defeats.ContainsKey(level);

    /// <summary>A new day, or a new level, and everything seems possible.</summary>
    internal void TakeHeart() => (defeats, isStoryTooHard, linedUp) = ([], false, []);

    /// <summary>The fight that is coming isn't the story's: who loses it doesn't have to do better before they go on.</summary>
    internal bool IsOut { get; set; }

    /// <summary>Nothing lies before the town.</summary>
    internal static bool IsHome => Driver.FreePoint(Task) is not null;

    private static TaskItem? Story => TaskManager.Single().GetStateTaskList().FirstOrDefault();

    /// <summary>No task of it is left.</summary>
    internal static bool IsStoryTold => Story is null;

    private static string Level => QvDataNodeTable<SceneNode>.GetSingleton().FindDataByType(GameLibrary.dungeonId)?.SceneName ?? "";

    /// <summary>Who has lost somewhere on auto fights there with their own hands.</summary>
    private bool IsByHand => hand != null || !IsOut && defeats.GetValueOrDefault(Level) > 0;

    /// <summary>The story is told, or goes on at a higher level, or with new energy.</summary>
    private bool IsStoryWaiting => lost > 0 || isStoryTooHard || Story?.tasknode is not { } task
        || playerData.GetInstance().selfData.level < task.level || (task.requiretype == TaskKind.Level && playerData.GetInstance().baginfo.strength < Chores.CheapestLevel);

    /// <summary>Goes on until the story has come to that task, or past it, and the town says so.</summary>
    public void Until(int task, float seconds)
    {
        if (!Play(seconds, () => Story?.missionid >= task && Driver.Read(Title).Length > 0))
            throw new DriveException($"the first task is \"{Driver.Read(Title)}\"; {Seen()}");
    }

    /// <summary>Plays on until time is up or nothing is left to do today. By then the story has to have come to a task.</summary>
    public void Evening(float minutes, int task)
    {
        (isOver, cut) = (false, Time.RealSeconds + FirstCut + Time.UtcNow.DayOfYear * 97 % (minutes * 60 / 2));
        Play(minutes * 60, () => false);
        var player = playerData.GetInstance();
        Console.WriteLine($"{Time.UtcNow:ddd HH:mm} level {player.selfData.level}, energy {player.baginfo.strength}, spent {driver.Auditor?.Spent}, gold {player.baginfo.gold}, "
            + $"diamonds {player.baginfo.diamond}, task {Story?.missionid}, levels {Won(1)} and {Won(0)}, power {Best.Sum(static hero => hero.fc):0}, "
            + $"stars {string.Join(' ', Best.Select(static hero => hero.star))}, memory {Environment.WorkingSet >> 20} MB, faults {driver.Auditor?.Faults}");
        if (Story?.missionid < task)
            throw new DriveException($"the story has only come to task {Story.missionid}, \"{Driver.Read(Title)}\"; {Seen()}");
    }

    /// <summary>Levels of the story that were won; 0 for the earlier ones, whose numbers are even.</summary>
    private static int Won(int kind) => GameLibrary.mapOrdinary.Values.Sum(levels => levels.Count(level => level.Key % 2 == kind && Global.GetStar(level.Value) > 0));

    private bool Play(float seconds, Func<bool> isThere)
    {
        for (var end = Time.RealSeconds + seconds; Time.RealSeconds < end && !isOver; driver.Pass(LookPeriod))
        {
            if (Time.RealSeconds > cut)
            {
                // Now here, now there: each visit loses the connection once, for a moment or for longer.
                cut = float.MaxValue;
                Console.WriteLine($"{Time.RealSeconds,6:0.0} the connection is lost");
                driver.Auditor?.Disconnect(Time.UtcNow.Minute % 3 * LongestCut / 2);
            }

            // While the game looks for the connection it takes no touch.
            if (Driver.Find("ReloadTips") is not null)
                continue;
            if (Strike())
                continue;

            if (PutTogether())
                continue;
            if (IsByHand && !GameLibrary.autoMode && SceneBaseManager.instance.Alive() is { isDungeonsEnd: false } && Driver.FreePoint(Auto) is not null)
                FightByHand();
            if (Next() is not { } next)
            {
                if (IsOnOwnFeet)
                    Run();
                continue;
            }

            if (next.What == Task)
                driver.Auditor?.Compare(driver);
            if (next.What == Task && isThere())
                return true;
            if (next.What == Task && IsStoryWaiting)
            {
                chores ??= new Chores(driver, this);
                IsOut = false;
                isOver = !chores.Do(lost > 0);
                lost = 0;
                continue;
            }

            if (hand == Patiently && next.What != ToBattle && !next.What.StartsWith("UIEmbattle", StringComparison.Ordinal))
            {
                var what = next.What + TaskManager.Single().contonts.FirstOrDefault() + Driver.Read("UIFubenTaskDialogue/PlayerDes"); // each line of a talk has its time
                if (waitsFor.What != what)
                    waitsFor = (what, Time.RealSeconds);
                if (Time.RealSeconds - waitsFor.Since < Waiting)
                    continue;
            }

            waitsFor = default;
            waysOut = next.What == Anywhere ? waysOut + 1 : 0;
            if (waysOut > Patience)
                throw new DriveException($"nothing leads out: {Seen()}");
            Console.WriteLine($"{Time.RealSeconds,6:0.0} {next.What}{(next.What == Task ? " " + Driver.Read(Title) : "")}");
            driver.Pass(ReadingSeconds);
            if ((next.What == Task || Array.IndexOf(Obvious, next.What) >= 0) && Driver.FreePoint(next.What) is null)
                continue; // it went on by itself
            if (next.What.StartsWith("UITheBattlePanel", StringComparison.Ordinal) && !IsOut && SceneBaseManager.instance.Alive() is { isWin: false })
            {
                lost++;
                var level = Level;
                defeats[level] = defeats.GetValueOrDefault(level) + 1;
                isStoryTooHard |= GameLibrary.dungeonId % 2 == 1 && defeats[level] >= MostTries;
                Console.WriteLine($"{Time.RealSeconds,6:0.0} lost {GameLibrary.dungeonId} {level}");
            }

            driver.Touch(OtherWay(next.What) ?? next.Point);
            looks = 0;
        }

        return false;
    }

    private void FightByHand()
    {
        if (hand != null)
            Console.WriteLine($"{GameLibrary.dungeonId} {Level}, hero of level {playerData.GetInstance().selfData.level}");
        driver.Steer(hand != null ? FightSeconds : SteeringSeconds, hand ?? "well");
    }

    /// <summary>Who wants to set off and still stands there goes with those who are lined up; and if nothing comes of that, not at all.</summary>
    private Vector2? OtherWay(string pressed)
    {
        refusals = pressed switch { ToBattle or Ready or Question => refusals + 1, Anywhere => refusals, _ => 0 };
        if (refusals > 4 * MostTries)
            return Driver.FreePoint("SceneEntry/BackBtn") ?? Driver.FreePoint("UIEmbattle/BackBtn");
        return refusals > MostTries && pressed == Question ? Driver.FreePoint("UIPopUp/CancelBtn") : null;
    }

    /// <summary>Strikes who stands near out in the open, if somebody does.</summary>
    internal bool Strike()
    {
        if (!IsStanding() || !IsByFoes())
            return false;
        driver.Hold(Key.Space, StrikingSeconds);
        driver.Hold(Skills[skill++ % Skills.Length], 0.1f);
        return true;
    }

    /// <summary>What the hand points at.</summary>
    internal static (string What, Vector2 Point)? Hand() =>
        Driver.Find("MaskPanel/Hand") is not null && Driver.Find("MaskPanel/BtnContent") is { } bright
            ? ($"hand {SublineTaskManager.Instance.currTaskId}", ScreenSpace.FromWorld(bright.Position))
            : null;

    private (string What, Vector2 Point)? Next()
    {
        if (Hand() is { } hand)
            return hand;
        if (Driver.Find("UIEmbattle") is not null)
            return LineUp();
        if (!IsHasty && IsBadlyLinedUp() && Driver.FreePoint(Others) is { } others)
        {
            linedUp.Add(Driver.Read(LevelName));
            return (Others, others);
        }

        if (Driver.Find("UIShowTipServerDay")?.GetComponentsBelow<GUISingleButton>().FirstOrDefault(static button => button is { IsActiveAndEnabled: true, state: ButtonState.Normal, Object.Name: "GetBtn" })
            is { } gift && Driver.FreePoint(gift.Object) is { } claim)
            return ("the day's gift", claim);
        foreach (var path in Obvious)
        {
            if (Driver.FreePoint(path) is { } point)
                return (path, point);
        }

        if (SceneBaseManager.instance != null && !GameLibrary.IsMajorOrYwScene())
        {
            if (Driver.Find(Lesson)?.Parent is { } button && Driver.FreePoint(button) is { } asked)
                return (Lesson, asked);
            if (Driver.FreePoint(Auto) is not { } auto)
                return ++looks > Patience && WayOut() is { What: not (Anywhere or Rest) } page ? page : null;
            looks = 0;
            return GameLibrary.autoMode == IsByHand ? (Auto, auto) : null;
        }

        if (IsHasty && Driver.FreePoint(Bells) is { } bells)
            return (Bells, bells);
        if (IsHasty && !IsSeen(Driver.Find(Task)))
            return null;
        if (!isStanding || Control.GetUIObject(UIPanelID.UIBells) != null) // nobody looks away from a bell
            return null;
        if (Reward() is { } reward)
            return reward;
        if (Driver.FreePoint(Task) is { } task)
            return (Task, task);
        return ++looks > Patience ? WayOut() : null;
    }

    /// <summary>Drags a piece of a picture to where it belongs.</summary>
    private bool PutTogether()
    {
        if (Driver.Find("UIPintuPanel")?.GetComponent<UIPintuPanelEntry>() is not { } picture)
            return false;
        foreach (var piece in picture.Object.GetComponentsBelow<DragItem>())
        {
            if (picture.PlaceOf(piece) is not { } place)
                continue;
            var from = ScreenSpace.FromWorld(piece.Object.Position);
            driver.Drag(from, ScreenSpace.FromWorld(place) - from);
            return true;
        }

        return false;
    }

    /// <summary>A side task that is done shines until somebody takes what it gives.</summary>
    private (string What, Vector2 Point)? Reward()
    {
        foreach (var row in Driver.Find("UITaskTracker")?.GetComponentsBelow<UITaskItemZhuiZong>() ?? [])
        {
            if (row.IsActiveAndEnabled && !row.taskEffect.Active && row.liuguang.Active && GameLibrary.IsMajorScene()
                && Driver.FreePoint(row.bc) is { } point && taken.Add(row.task_biaoti.Text))
                return ($"{Done}{row.task_biaoti.Text}", point);
        }

        return null;
    }

    /// <summary>Where no button leads out, a tap beside everything may.</summary>
    private static (string What, Vector2 Point)? WayOut()
    {
        foreach (var panel in Driver.Find("UI Root")!.Children.Where(static panel => panel.Active && panel.Name != "BattleHud" && panel != UIMallScreenMask.instance.Alive()?.Object).Reverse())
        {
            foreach (var button in panel.GetComponentsBelow<HitArea>().Select(static area => area.Object).Where(static thing => WaysOut.Contains(thing.Name)))
            {
                if (Driver.FreePoint(button) is { } point)
                    return ($"{panel.Name}/{button.Name}", point);
            }
        }

        return PanelKeys.WayBack() is { } back && Driver.FreePoint(back.Object) is { } there ? (back.Object.Name, there) : (Anywhere, LowerEdge);
    }

    /// <summary>Nobody presses what stands behind the curtain.</summary>
    private static bool IsSeen(SceneObject? thing) => thing is null || thing.GetComponent<Panel>() is not { Alpha: < 0.5f } && IsSeen(thing.Parent);

    private bool IsStanding()
    {
        var at = CharacterManager.player.Alive()?.Position;
        (isStanding, stoodAt) = (at is { } here && stoodAt is { } before && Vector3.Distance(here, before) < Step, at);
        return isStanding;
    }

    /// <summary>In a fight that leaves the running to the player.</summary>
    private static bool IsOnOwnFeet => SceneBaseManager.instance != null && !GameLibrary.IsMajorOrYwScene() && !GameLibrary.autoMode && Driver.FreePoint(Auto) is null
        && CharacterManager.playerCS.Alive() is { isDie: false };

    private void Run()
    {
        // The way of an escape may lead to any side of the picture.
        if (SceneBaseManager.instance.Alive() is SceneToEscape escape)
        {
            if (!escape.isDungeonsEnd)
                FightByHand();
            return;
        }

        // Who runs on with somebody behind him turns round for each blow, and lands none.
        var stands = IsNearFoe();
        if (!stands)
            driver.Hold(Key.W, StrikingSeconds);
        driver.Hold(Key.Space, stands ? StrikingSeconds : LookPeriod);
        driver.Hold(Skills[skill++ % Skills.Length], 0.1f);
    }

    /// <summary>Out in the open nobody fights by themselves.</summary>
    private static bool IsByFoes() => GameLibrary.IsMajorOrYwScene() && !GameLibrary.IsMajorScene() && UIDialogue.instance == null && IsNearFoe();

    private static bool IsNearFoe() => CharacterManager.playerCS.Alive() is { isDie: false } hero && SceneBaseManager.instance.Alive() is { } field
        && field.agents.Exists(unit => unit != null && !unit.isDie && unit.groupIndex != hero.groupIndex
            && Vector3.Distance(unit.Object.Position, hero.Object.Position) < Reach);

    /// <summary>What lies before the player, and what the last of it says.</summary>
    private static string Seen()
    {
        var panels = Driver.Find("UI Root")?.Children.Where(static panel => panel.Active).ToArray() ?? [];
        return $"open are {string.Join(", ", panels.Select(static panel => panel.Name))}, which says {panels.LastOrDefault()?.GetComponentsBelow<Label>()
            .Where(static label => label.IsActiveAndEnabled && label.Text.Length > 0).Aggregate("", static (all, label) => $"{all} | {label.Text}")}";
    }
}
