/*
 * Shows one-time hints during an early battle: a speech bubble over the hero and a ring around the
 * button to press. Begin picks the table rows of the present level and hands them to a new
 * component. From then on Look runs on a timer, takes the first row whose moment HasCome reports,
 * and gives it to Show, which also clears it away. Used, called on button presses, only shortens
 * the time that Look goes by.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// What the first ten levels teach while they are fought for the first time: each asks for one new thing when its moment has come, and points at the
/// button that does it. Skills come one by one.
/// </summary>
public sealed class FightLessons : Component
{
    private const string Effects = "Effect/Prefabs/UI/", Ring = "yd_guangq";
    private const float LookPeriod = 0.2f, ReadingSeconds = 5, Between = 1.5f, Near = 2.6f, InSight = 5;
    private const int Crowd = 4, Skills = 4;

    private readonly List<FightLessonNode> lessons = [];
    private SceneObject? hint, mark;
    private FightLessonNode? shown;
    /// <summary>
    /// Has two meanings: while a lesson is shown it is when that one ends, otherwise the earliest
    /// time for the next.
    /// </summary>
    private float nextAt;

    /// <summary>The moment for which a lesson waits.</summary>
    private enum Sign
    {
        /// <summary>
        /// Rows carry these as plain numbers that Look casts, so the values must agree with the
        /// table. A number without a case in HasCome never comes due.
        /// </summary>
        Beginning = 0, MarkedGround = 1, Crowd = 2, Shield = 3, Call = 4, StuckFoe = 5, Foe = 6,
    }

    /// <summary>One of the ten levels of the first chapter: here friends help, and the player wins.</summary>
    public static bool IsFirstHour => GameLibrary.dungeonId is > 100 and < 120 && GameLibrary.dungeonId % 2 == 1;

    /// <summary>Teaches what the present level has to teach, if the player hasn't won it yet.</summary>
    public static void Begin(SceneObject scene)
    {
        if (!IsFirstHour || Global.IsCloseBranchGuide || UiRoot.Current == null || GameLibrary.LevelStar(GameLibrary.dungeonId) != 0)
            return;
        var rows = QvDataNodeTable<FightLessonNode>.GetSingleton().DataNodeList?.Values.Where(static row => row.level == GameLibrary.dungeonId) ?? [];
        scene.AddComponent<FightLessons>().lessons.AddRange(rows);
    }

    protected override void OnStarted()
    {
        if (FightTouch._instance.Alive() is { } controls)
        {
            controls.OnInit += HideLaterSkills;
            controls.OnTouchBtn += Used;
            // Hides them at once as well, in case the controls don't raise OnInit again.
            HideLaterSkills();
        }

        CallEvery(Look, LookPeriod, LookPeriod);
    }

    protected override void OnDestroyed() => Show(null);

    private void HideLaterSkills()
    {
        // Goes by the first row still waiting. With skills at 2, buttons 3 and 4 disappear; with
        // 0, or no rows left, nothing is hidden.
        if (FightTouch._instance.Alive() is not { } controls || lessons is not [{ skills: > 0 and var known }, ..])
            return;
        for (var i = known + 1; i <= Skills; i++)
        {
            if (controls.GetSkillBtn(i).Alive() is { } button)
                button.Object.Active = false;
            if (controls.Object.Find($"Sockets/{i}") is { } socket)
                socket.Active = false;
        }
    }

    private void Look()
    {
        // While the battle is over, a boss makes its entrance or the hero is dead, nothing is
        // taught. A lesson cut short here is already off the list and doesn't return.
        if (SceneBaseManager.instance.Alive() is not { isDungeonsEnd: false } scene || GameLibrary.isBossChuChang || CharacterManager.playerCS.Alive() is not { isDie: false } hero)
        {
            Show(null);
            return;
        }

        // Table order decides when several moments have come, but a later row may overtake one
        // that still waits.
        if (shown == null && Time.Seconds >= nextAt && lessons.Find(lesson => HasCome((Sign)lesson.sign, scene, hero)) is { } due)
        {
            lessons.Remove(due);
            Show(due);
        }
        else if (shown != null && Time.Seconds >= nextAt)
        {
            Show(null);
        }
    }

    private static bool HasCome(Sign sign, SceneBaseManager scene, CharacterState hero)
    {
        var here = hero.Object.Position;
        bool IsWithin(CharacterState foe, float reach) => foe != null && !foe.isDie && BattleUtil.V3ToV2Dis(foe.Object.Position, here) < reach;
        return sign switch
        {
            Sign.Beginning => true,
            Sign.MarkedGround => EffectBossWarn.Shown.Any(warning => warning.Threatens(hero) && warning.Covers(here)),
            Sign.Crowd => scene.enemy.Count(foe => IsWithin(foe, Near)) >= Crowd,
            Sign.Foe => scene.enemy.Exists(foe => IsWithin(foe, Near)),
            Sign.Shield => scene.enemy.Exists(foe => IsWithin(foe, InSight) && foe.MagicShields > 0),
            Sign.Call => scene.enemy.Exists(foe => IsWithin(foe, Near)) && FightTouch._instance.Alive()?.summon1 is { isCD: false, Object.ActiveInTree: true },
            Sign.StuckFoe => scene.enemy.Exists(foe => IsWithin(foe, InSight) && foe.pm is { canMoveSwitch: > 0 }),
            _ => false,
        };
    }

    private void Used(TOUCH_KEY key)
    {
        // Min only ever shortens: a press at 10 with the end at 13 gives 10.2, while one at 12.9
        // leaves 13. Without the check for a shown lesson, presses would cut the pause between
        // two.
        if (shown != null && (int)key == shown.key)
            nextAt = Math.Min(nextAt, Time.Seconds + LookPeriod);
    }

    /// <summary>Says it over the hero, with a ring around the button; null takes both away.</summary>
    private void Show(FightLessonNode? lesson)
    {
        hint.Alive()?.Destroy();
        mark.Alive()?.Destroy();
        (hint, mark) = (null, null);
        if (lesson == null)
        {
            // Look calls this again and again while teaching is halted; only taking away a real
            // lesson starts the pause, otherwise it would be pushed back each time.
            if (shown != null)
                nextAt = Time.Seconds + Between;
            shown = null;
            return;
        }

        (shown, nextAt) = (lesson, Time.Seconds + ReadingSeconds);
        // The hero can't be null here, since Look has just checked it before passing a lesson.
        hint = SceneUIManager.instance.Alive()?.InsDialogBubble(CharacterManager.playerCS!.Object, lesson.says, ReadingSeconds);
        if (hint.Alive()?.GetComponent<TaskBubbleItem>() is { } bubble)
            bubble.IsHigh = true;
        // A hidden button, or a key that ButtonOf doesn't know, leaves the bubble without a ring.
        if (ButtonOf((TOUCH_KEY)lesson.key) is { ActiveInTree: true } button)
            mark = Resource.CreatPrefabs(Ring, button, System.Numerics.Vector3.Zero, Effects);
    }

    private static SceneObject? ButtonOf(TOUCH_KEY key)
    {
        if (FightTouch._instance.Alive() is not { } controls)
            return null;
        return key switch
        {
            TOUCH_KEY.Attack => controls.attack.Alive()?.Object,
            TOUCH_KEY.Skill1 => controls.skill1.Alive()?.Object,
            TOUCH_KEY.Skill2 => controls.skill2.Alive()?.Object,
            TOUCH_KEY.Skill3 => controls.skill3.Alive()?.Object,
            TOUCH_KEY.Skill4 => controls.skill4.Alive()?.Object,
            TOUCH_KEY.Summon1 => controls.summon1.Alive()?.Object,
            _ => null,
        };
    }
}
