using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// The lessons: a hint over the hero, a ring around the button that it is about, and the calls of three heroes.
public partial class SceneNewbieGuide
{
    private const string Effects = "Effect/Prefabs/UI/";
    protected const int Move = 1, Light = 2, Strike = 3, GreatSkill = 4, FirstCall = 5;
    private const int Calls = 3, Itches = 3;
    private const int Flees = 42;

    /// <summary>Who is so near is worth a skill, or a call.</summary>
    private const float Near = 3.2f;

    private const float HintSeconds = 600, AutoCallSeconds = 1.5f, LateCallSeconds = 7, PoseSeconds = 2.5f, PosesFor = 1.2f, BetweenCalls = 2, LastWord = 2.6f, LostPatience = 12, ItchSeconds = 1.4f, Itch = 0.1f;

    /// <summary>Who is too quick for the trick calls for help all the same.</summary>
    private const float TrickSeconds = 2.2f, AskAgain = 0.5f;

    /// <summary>Somebody is worth a blow from here on, and is seen below their bar; for so long nobody has been near, and the player is told where to go.</summary>
    private const float InReach = 4.5f, ShootersReach = 5.5f, LostSeconds = 1.2f;

    /// <summary>The most that one blow may take of what the thief can lose before the next call.</summary>
    private const float MostOfBlow = 0.2f, StrongestBlow = 200;

    private static readonly TOUCH_KEY[] CallKeys = [TOUCH_KEY.Summon1, TOUCH_KEY.Summon2, TOUCH_KEY.Summon3];

    private Vector3? ring;
    private SceneObject? ringOnGround, mark;
    private FightLine? hint;

    /// <summary>The lesson that is shown; 0 between two.</summary>
    protected int guideIndex { get; private set; }

    /// <summary>The call that is taught; -1 before the first, and <see cref="Calls"/> when all are known.</summary>
    private int call = -1;

    /// <summary>How many have been called: what they do hurts him at once.</summary>
    private int answered;

    private bool isStrikeDue, isCrowdDue;

    /// <summary>All have helped: the rest of the thief is the player's.</summary>
    private bool isTheirs;

    private int itches;
    private float itchesFrom;

    /// <summary>At the Doorman's: there is no further on.</summary>
    private bool hasArrived;
    private float alone;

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
        alone = -AfterRing; // they are about to come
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
        if (isStrikeDue && enemy.Exists(foe => IsWithin(foe, Reach)))
        {
            isStrikeDue = false;
            Hint(Strike, TOUCH_KEY.Attack);
        }

        LeadOn();
        if (isCrowdDue && enemy.Exists(foe => IsWithin(foe, hero.IsShooter ? ShootersReach : Near)))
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

    private void AskForHelp()
    {
        if (call < 0 && elite.Count > 0)
            NextCall();
    }

    /// <summary>Nobody calls for help against somebody at the other end of the street.</summary>
    private void AskOnceNear()
    {
        if (elite.Exists(IsNear))
            AskForHelp();
        else if (call < 0 && elite.Count > 0)
            CallLater(AskOnceNear, AskAgain);
    }

    private float Reach => player is { IsShooter: true } ? ShootersReach : InReach;

    private bool IsNear(CharacterState foe) => IsWithin(foe, Near);

    private bool IsWithin(CharacterState foe, float reach) =>
        foe != null && player is { } hero && Vector3.Distance(foe.Object.Position, hero.Object.Position) < reach;

    /// <summary>All of them are seen off: nobody has to look about first.</summary>
    private void TellWayAtOnce() => alone = alone < 0 ? alone : LostSeconds;

    /// <summary>The next ones wait further up the street.</summary>
    private void LeadOn()
    {
        if (isWalking || hasArrived)
            return;
        alone = enemy.Exists(foe => IsWithin(foe, Reach)) ? 0 : alone + Time.FixedDelta;
        if (guideIndex == 0 && alone > LostSeconds)
            Hint(Light, words: TI18N.GetLang("NightGoesOn"));
        else if (guideIndex == Light && alone == 0)
            Hint(null);
    }

    /// <summary>The thief feels every blow, but he doesn't fall before all three have been called.</summary>
    private void Endure(CharacterState thief)
    {
        if (isTheirs)
            return;
        var isLeftToPlayer = CharacterManager.IsSteered;
        var floor = isLeftToPlayer ? thief.maxHp * (Calls + 1f - answered) / (Calls + 2) : thief.maxHp * (Calls - answered) / (Calls + 1f);
        thief.DamagePercent = Math.Max(thief.currentHp - floor, 0) * MostOfBlow / StrongestBlow;
    }

    private void NextCall()
    {
        call++;
        if (isDungeonsEnd || elite is not [{ isDie: false }, ..])
            return;
        if (call == Calls && CharacterManager.IsSteered)
        {
            BeginLast();
            return;
        }

        if (call == Calls || FightTouch._instance == null)
        {
            CallLater(EndTrick, LastWord);
            return;
        }

        elite.ForEach(Endure);
        Hint(FirstCall + call, CallKeys[call]);
        // Nobody has to beat on a thief who can't fall because they haven't found the button.
        CallLater(CallByItself, GameLibrary.autoMode ? AutoCallSeconds : LateCallSeconds);
    }

    /// <summary>Whoever has come to help has gone again.</summary>
    private void BeginLast()
    {
        if (player?.Summon.Alive() is { Object.ActiveInTree: true })
        {
            CallLater(BeginLast, AskAgain / 2);
            return;
        }

        isTheirs = true;
        elite.FindAll(static guest => guest.IsStanding()).ForEach(LeaveToPlayer);
        Hint(Strike, TOUCH_KEY.Attack);
        CallLater(EndTrick, LostPatience);
    }

    /// <summary>He leaps out from between the coats beside the street, and counts his hats.</summary>
    private static void LeapIn(CharacterState thief)
    {
        const float aside = 3.6f, far = 1.6f, lands = 0.58f, seconds = 2;
        if (thief.isDie || ThirdCamera.instance.Alive() is not { IntoPicture: var into } camera || thief.GetComponent<ModelRenderer>() is not { } body)
            return;
        body.Hop(thief.Object.Position + Maths.RightOf(into) * aside + into * far);
        thief.CallLater(() =>
        {
            EffectPool.Instance.Show("Effect/Prefabs/Monster/Boss/" + thief.GetMobaName(), thief.Object.Position, seconds);
            Rolling.Dust(thief.Object.Position);
            camera.DoShake(2);
            body.Act("enters");
        }, lands);
    }

    /// <summary>What is left of him once all have helped falls to the player's own blows, and one sees each of them.</summary>
    private void LeaveToPlayer(CharacterState thief)
    {
        const int blows = 4, weakest = 20;
        var step = thief.hpPercent / blows;
        thief.DamagePercent = MathF.Max(1, step * thief.maxHp / weakest);
        thief.OnHit += Keep;
        Keep(thief);

        void Keep(CharacterState struck) => struck.Keeps = struck.hpPercent < step * 1.5f ? 0 : struck.hpPercent - step;
    }

    /// <summary>The button may not be ready: again until it is.</summary>
    private void CallByItself()
    {
        if (guideIndex < FirstCall || FightTouch._instance.Alive() is not { } controls)
            return;
        CallLater(CallByItself, AutoCallSeconds);
        controls.InvokeSummon(guideIndex);
    }

    /// <summary>The player used a button: the lesson about it is learned.</summary>
    protected virtual void Used(TOUCH_KEY key)
    {
        switch (guideIndex)
        {
            case Strike when key == TOUCH_KEY.Attack:
                Hint(null);
                break;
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

    /// <summary>Who is painted has to hold still, and minds.</summary>
    private void Pose()
    {
        if (elite is not [{ isDie: false } guest, ..])
            return;
        if (guest.GetComponent<ModelRenderer>() is { Stone: 0 }) // the brush has missed him
            SkillBuffManager.GetInst().AddBuffs(0, (long)SkillBuffType.Petrified, HintSeconds, guest, player, null, 1, true);
        FightWords.Say(guest.Object, TI18N.GetLang("ThiefPoses"), PoseSeconds);
        itchesFrom = Time.Seconds + PoseSeconds / 2;
        guest.OnHit += Scratch;
    }

    /// <summary>Painted as he is he can't scratch himself. The player's blows do.</summary>
    private void Scratch(CharacterState thief)
    {
        if (call < 1 || itches == Itches || Time.Seconds < itchesFrom || thief.isDie)
            return;
        FightWords.Say(thief.Object, TI18N.GetLang("ThiefItches" + itches++), ItchSeconds);
        thief.GetComponent<ModelRenderer>().Alive()?.Shake(thief.Object.Right * Itch, 0.001f, Itch);
        itchesFrom = Time.Seconds + ItchSeconds;
    }

    /// <summary>The thief stays in the picture until he has said it.</summary>
    private void SayLast(CharacterState thief)
    {
        thief.SetCurrentHp(0);
        TakeOffHats();
        alone = LostSeconds - LastWord; // nobody is sent on while he speaks, and at once when he has
        FightWords.Say(thief.Object, TI18N.GetLang("ThiefFalls"), LastWord);
        CallLater(() =>
        {
            if (GameLibrary.bossBlood.Alive() is { } bar && bar.Boss == thief)
                bar.HideBlood();
        }, LastWord);
    }

    private void EndTrick()
    {
        foreach (var guest in elite)
        {
            if (guest.IsStanding())
                guest.HandleDieLogic(null, false);
        }
    }

    private void EndCalls()
    {
        CancelCalls(NextCall);
        call = Calls;
        Hint(null);
        BuriedPointMgr.BuriedPointCall(ModuleType.Guide, ModuleInstructType.Guide_AchieveElite, true);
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
