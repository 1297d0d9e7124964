using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// The lessons: a hint over the hero, and a ring around the button that it is about.
public partial class SceneNewbieGuide
{
    private const string Effects = "Effect/Prefabs/UI/";
    protected const int Move = 1, Light = 2, Strike = 3, GreatSkill = 4, FirstCall = 5;

    private const float HintSeconds = 600;

    /// <summary>For so long nobody has been near, and the player is told where to go.</summary>
    private const float LostSeconds = 1.2f;

    /// <summary>The very first press strikes at once: nobody is told of it who would still have to come so much nearer.</summary>
    private const float StrikesFrom = 0.4f;

    private Vector3? ring;
    private SceneObject? ringOnGround, mark;
    private FightLine? hint;

    /// <summary>The lesson that is shown; 0 between two.</summary>
    protected int guideIndex { get; private set; }

    private bool isStrikeDue, isCrowdDue;

    /// <summary>At the Doorman's: there is no further on.</summary>
    private bool hasArrived;

    private float alone, leaptAt;

    /// <summary>The row that has a lesson's words.</summary>
    protected virtual int GuideOf(int lesson) => lesson;

    private void BeginLessons()
    {
        if (Object.Find("BullockCarts") is { } place)
        {
            ring = place.Position;
            ringOnGround = Resource.CreatPrefabs("UI_YinDao_GuangQuan_01", place, Vector3.Zero, Effects);
        }

        if (FightTouch._instance.Alive() is { } controls)
        {
            controls.OnInit += HideButtons;
            HideButtons();
            controls.OnTouchBtn += Used;
        }

        if (EasyTouchMove.instance.Alive() is { } stick)
            stick.OnMove += Moved;
        Hint(Move);
    }

    private static void HideButtons()
    {
        if (FightTouch._instance.Alive() is not { } controls)
            return;
        controls.HideAllFightBtn();
        ShowSockets(controls, false);
        if (controls.skillJoystickParent != null)
            controls.skillJoystickParent.Active = false;
    }

    private static void ShowSockets(FightTouch controls, bool isShown)
    {
        if (controls.Object.Find("Sockets") is { } sockets)
            sockets.Active = isShown;
    }

    private void Moved(float seconds)
    {
        EasyTouchMove.instance!.OnMove -= Moved;
        if (guideIndex == Move)
            Hint(Light);
        BuriedPointMgr.BuriedPointCall(ModuleType.Guide, ModuleInstructType.Guide_AchieveMove, true);
    }

    private void ReachRing()
    {
        if (ringOnGround != null)
            ringOnGround.Active = false;
        Hint(null);
        alone = LostSeconds; // one sees at once where it goes on
        isStrikeDue = true;
    }

    protected virtual void TeachWave()
    {
        isCrowdDue = indexSpawn == CrowdWave;
        if (indexSpawn > CrowdWave)
            Hint(null);
    }

    /// <summary>A great skill waits until the crowd is in reach. Once the trick has hurt, help is called at once.</summary>
    private void Teach(CharacterState hero)
    {
        if (isStrikeDue && enemy.Exists(foe => IsNear(foe, StrikesFrom)))
        {
            isStrikeDue = false;
            Hint(Strike, TOUCH_KEY.Attack);
        }

        LeadOn();
        RemindOfWay(hero);
        if (isCrowdDue && enemy.Exists(IsNear))
        {
            isCrowdDue = false;
            Hint(GreatSkill, TOUCH_KEY.Skill4);
            if (FightTouch._instance.Alive() is { } controls)
                ShowSockets(controls, true);
        }

        if (guideIndex == GreatSkill && Sight is WantsTheBed { IsMadeUp: true })
            Hint(null); // nobody is left to press it for
        if (hero.currentHp <= Safe * hero.maxHp)
            AskForHelp();
    }

    /// <summary>What the line promised is announced in the same words: "Press Q: Berit brings you a lifebelt!"</summary>
    public override string? AnnouncementOf(int button) =>
        !hasArrived && button >= FirstCall && Tables.Row<GuideNode>(GuideOf(button))?.guide_content is { } text && text.IndexOfAny([':', '：']) is > 0 and var colon ? text[(colon + 1)..].Trim() : null;

    /// <summary>A press takes the hero to them: they are worth a blow, a skill or a call. Until then the player is told where to go.</summary>
    private bool IsNear(CharacterState foe) => IsNear(foe, CharacterManager.Steps);

    private bool IsNear(CharacterState foe, float steps) =>
        foe != null && player is { } hero && Vector3.Distance(foe.Object.Position, hero.Object.Position) < hero.AttackRange + steps;

    /// <summary>All of them are seen off: nobody has to look about first.</summary>
    private void TellWayAtOnce() => alone = alone < 0 ? alone : LostSeconds;

    /// <summary>They are about to come by themselves, or still have something to show.</summary>
    private bool IsWorthStaying => elite.Exists(static thief => thief.IsStanding()) || isWaveDue && indexSpawn + 1 == TrickWave && CharacterManager.IsSteered || Sight is { IsAnsweredNow: true } or WantsTheBed { IsMadeUp: true };

    /// <summary>The next ones wait further up the street.</summary>
    private void LeadOn()
    {
        if (isWalking || hasArrived)
            return;
        alone = IsWorthStaying || enemy.Exists(foe => IsNear(foe, isStrikeDue ? StrikesFrom : CharacterManager.Steps)) ? 0 : SteeringKeys.Way == Vector2.Zero ? alone + Time.FixedDelta : alone; // who is on their way needs no words
        if (guideIndex == 0 && alone >= LostSeconds)
            Hint(Light, words: TI18N.GetLang("NightGoesOn"));
        else if (guideIndex == Light && alone == 0)
            Hint(null);
    }

    private bool IsSentOn => guideIndex == Light;

    /// <summary>Whoever is sent on sees where to, also if the ring and those who wait are in the picture already.</summary>
    public override SceneObject? LostNearby(Vector3 from) => !IsSentOn ? base.LostNearby(from) : isWalking ? ringOnGround
        : enemy.Where(static foe => foe.IsStanding()).MinBy(foe => BattleUtil.V3ToV2Dis(foe.Object.Position, from))?.Object;

    /// <summary>Blows meet nobody there: the arrow leaps at them.</summary>
    private void RemindOfWay(CharacterState hero)
    {
        const float again = 1.5f;
        if (!IsSentOn || hero.mCurSkillStatus is not (SkillStatus.attack1 or SkillStatus.attack2 or SkillStatus.attack3) || Time.Seconds < leaptAt + again)
            return;
        leaptAt = Time.Seconds;
        SceneUIManager.instance.Alive()?.guideArrow.Alive()?.Leap();
    }

    /// <summary>A blow has met somebody: whoever only strikes the air hasn't learned it yet.</summary>
    private void Met()
    {
        if (guideIndex == Strike)
            Hint(null);
    }

    /// <summary>The player used a button: the lesson about it is learned.</summary>
    protected virtual void Used(TOUCH_KEY key)
    {
        switch (guideIndex)
        {
            case GreatSkill when key == TOUCH_KEY.Skill4:
                Hint(null);
                BuriedPointMgr.BuriedPointCall(ModuleType.Guide, ModuleInstructType.Guide_AchieveSkill, true);
                break;
            case >= FirstCall when key == CallKeys[guideIndex - FirstCall]:
                Hint(null);
                answered = call + 1;
                elite.FindAll(static guest => guest.IsStanding()).ForEach(Endure);
                CancelCalls(CallByItself);
                elite.FindAll(static guest => guest != null && guest.MagicShields > 0).ForEach(Unbutton);
                if (call == 1)
                    CallLater(Pose, PosesFor);
                if (call == 0 && elite is [{ isDie: false } guest, ..])
                    FightWords.Say(guest.Object, LineOf(Flees), 3);
                CallLater(NextCall, BetweenCalls);
                break;
        }
    }

    /// <summary>Shows a lesson, and the button that it is about; null takes the last one away.</summary>
    /// <param name="words">What it says, if not what its row has.</param>
    protected void Hint(int? lesson, TOUCH_KEY key = TOUCH_KEY.Idle, string? words = null)
    {
        hint?.End();
        mark.Alive()?.Destroy();
        (hint, mark, guideIndex) = (null, null, lesson ?? 0);
        if (lesson is not { } row)
            return;
        if ((words ?? Tables.Row<GuideNode>(GuideOf(row))?.guide_content) is { } text)
            hint = FightWords.Ask(text, HintSeconds);
        if (key == TOUCH_KEY.Idle || FightTouch._instance.Alive()?.ShowFightBtn(key) is not { } button)
            return;
        button.GetComponent<SkillBtnCD>().Alive()?.GetCurSkillCD(); // nobody is told to press what isn't ready
        mark = Resource.CreatPrefabs("yd_guangq", button, Vector3.Zero, Effects);
    }

    private static string LineOf(int plot) => Tables.Row<PlotLinesNode>(plot)?.Content ?? "";
}
