using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// What the player wants of their heroes: whom they steer, and commands that wait until the hero is near enough.
public sealed partial class CharacterManager
{
    private const int NobodyThere = 101948, TooFarForLeap = 101947;

    /// <summary>Buttons from here on are skills; those before are the blows of a chain.</summary>
    private const int FirstSkill = 4;

    private const long YincisFollowUp = 301002306;

    /// <summary>For a skill the hero runs after nobody who gets away from them for so long, and says so.</summary>
    private const float RunsAfter = 1.5f, SaysSo = 1.2f;

    /// <summary>The side of the player's heroes.</summary>
    public static uint playerGroupIndex = 1;

    /// <summary>The way that heroes walk by themselves.</summary>
    public SceneObject[]? autos;

    /// <summary>The player may command: a taunt forbids it.</summary>
    public bool canControl = true;

    /// <summary>A command waits until the hero has come near enough.</summary>
    public bool shouldMove;

    /// <summary>It is a skill for which the hero comes near.</summary>
    public bool IsComingToCast => (shouldMove || IsComingToAThing || leadsTo != null) && isUseSkill;

    /// <summary>The same for a blow.</summary>
    internal bool IsComingToStrike => shouldMove && !isUseSkill;

    /// <summary>The place of that skill.</summary>
    internal int ComingToCast => IsComingToCast ? mCurIndex : 0;

    /// <summary>Whom this hero is to strike or cast at stands too far away: they want to walk there.</summary>
    internal static bool IsOnTheWay(CharacterState hero) => hero == Steered && instance.Alive() is { } hub && (hub.shouldMove || hub.IsComingToAThing) && StoryRules.IsStory;

    /// <summary>Which heroes are to gather, by hero.</summary>
    [NotContent] public Dictionary<long, bool> assembleOrderDic = [];

    /// <summary>Where a press leads its hero: it was wanted in this frame, and the hero is on the way.</summary>
    private SceneObject? leadsTo;

    /// <summary>They are on the way to a thing that there is to strike.</summary>
    internal bool IsComingToAThing { get; private set; }

    /// <summary>A press takes its hero a step or two to whom it is for, so much further than they reach: all other ways the player walks.</summary>
    public const float Steps = 2;

    /// <summary>How near the hero has come for a skill, and when.</summary>
    private (float Far, float At) came;

    /// <summary>The waiting command: the skill's place, and whether it is one.</summary>
    private int mCurIndex;
    private bool isUseSkill;

    /// <summary>Gives the player this unit to control.</summary>
    public void SetMainHero(CharacterState cs)
    {
        playerCS = cs;
        cs.OnDead += _ => ShowRing(null);
        playerGroupIndex = cs.groupIndex;
        shouldMove = false;
        cs.pm!.Stop(true);
        cs.pm.isAutoMode = false;
        if (ThirdCamera.instance.Alive() is { } camera && !GameLibrary.CheckSceneArena())
        {
            camera._MainPlayer = cs.Object;
            camera.Jump();
        }

        TellOfChange();
    }

    /// <summary>When the player took over the hero whom they steer.</summary>
    internal float TookOverAt { get; private set; } = float.MinValue;

    /// <summary>Passes control to another of the player's heroes.</summary>
    public void ChangePlayer(CharacterState _cs)
    {
        (playerCS, TookOverAt) = (_cs, Time.Seconds);
        if (SceneBaseManager.instance.Alive() is { } scene && scene.petAi != null)
            scene.petAi.ChangePetMaster(_cs);
        shouldMove = false;
        TellOfChange();
    }

    /// <summary>The hero that a battle begins with.</summary>
    public HeroData? DefaultMainHeroData()
    {
        var hero = Global.Heros(0) is [{ id: > 0 } first, ..] ? first : new HeroData(GameLibrary.player);
        (hero.state, hero.groupIndex) = (Modestatus.Player, 1);
        return hero;
    }

    /// <summary>A button was pressed: 0 nothing was cast yet, 1 cast, 2 cast and its next segment waits.</summary>
    /// <param name="indexOfSkillArray">1 to 3 for a blow of the chain, 4 to 7 for the skills.</param>
    public int PlayerSkill(SkillNode? skillNode, int indexOfSkillArray)
    {
        if (skillNode is null)
        {
            GameDebug.LogError("skillNode == null", DebugLevel.None);
            return 0;
        }

        var isSkill = indexOfSkillArray >= FirstSkill;
        if (playerCS.Alive() is not { isDie: false } hero || !IsReady(hero, skillNode, isSkill))
            return 0;
        (shouldMove, mCurIndex, isUseSkill) = (false, indexOfSkillArray - FirstSkill + 1, isSkill);
        hero.mCurSkillNode = skillNode;
        if (isSkill && !CanLeap(hero, skillNode, TooFarForLeap))
            return 0;
        GameLibrary.CheckLockTargetCastSkillValid(hero, skillNode);
        if (isSkill && ShinesFor(hero, skillNode) is { } open)
            ChangePlayerAttackTargetTo(open);
        if (isSkill && hero.attackTarget == null && IsForTheTarget(skillNode))
            ChangePlayerAttackTargetTo(MeantBy(hero));
        if (isSkill && hero.attackTarget == null && skillNode.target == TargetState.Need)
            hero.SetAttackTargetTo(GuestFor(hero));

        // A blow leads nobody away from where the player walks.
        var isInStride = !isSkill && EasyTouchMove.instance.Alive() is { isPress: true } && FoeAhead(hero) == null;
        var mayStep = !isInStride && !SceneBaseManager.IsCarried(hero.Object); // on whoever carries them only the stick steers
        if (mayStep && !IsAtWhatToStrike(hero) && (ThingFor(hero, skillNode) ?? ToRingOn(hero, skillNode)) is { } thing && (isSkill || !IsHeldAtRimBefore(hero, thing.Position)))
        {
            leadsTo = isSkill || hero.pm!.CanMoveState() ? thing : null;
            return 0;
        }

        EndWay();
        if (isSkill && HasNobodyToReach(skillNode))
        {
            SayWhy(hero);
            return 0;
        }

        var mustCome = mayStep && IsStepsAway(hero, skillNode) && HasToCome(skillNode) && (isSkill ? !CastsInStride(hero) : !IsLungeAway(hero) && !IsAtWhatToStrike(hero) && !IsHeldAtRimBefore(hero, hero.attackTarget!.Object.Position));
        if (mustCome && IsLedAway(hero))
        {
            if (isSkill && SceneBaseManager.instance!.sceneType == SceneType.TP)
                return 0;
            mustCome = isSkill;
        }

        if (mustCome)
        {
            (shouldMove, came) = (true, (float.MaxValue, Time.Seconds));
            return 0;
        }

        return Release(hero, skillNode);
    }

    /// <summary>Casts it now.</summary>
    public void PlayerSkill(SkillNode skillNode)
    {
        if (PlayerAlive)
            playerCS!.attack?.Attack(AttackOccasion.Natural, skillNode, null);
    }

    /// <summary>Goes on striking.</summary>
    public void PlayerAttack()
    {
        if (PlayerAlive)
            playerCS!.pm?.ContinuousAttack();
    }

    /// <summary>Lets the hero fight alone, or no longer.</summary>
    public void SwitchAutoMode(bool isAuto)
    {
        if (GameLibrary.autoMode != isAuto)
        {
            serverMgr.GetInstance().SetAuto(playerData.GetInstance().selfData.playerId, isAuto);
            SceneBaseManager.instance.Alive()?.HandOver();
        }

        GameLibrary.autoMode = isAuto;
        if (FightTouch._instance.Alive() is { } controls)
            controls.ShowAuto(isAuto);
        if (playerCS.Alive() is not { isDie: false, pm: { } motion } hero)
            return;
        if (hero.GetComponent<BasePlayerAI>() is { } mind)
        {
            if (isAuto && hero.GetComponent<AISkillHandler>() is { } skills)
                skills.SetSkills(hero.GetSkills(), GetCds(hero));
            mind.Enabled = isAuto;
            SceneBaseManager.instance.Alive()?.SetMainPlayerAutoFight(isAuto);
        }

        if (motion.isAutoMode == isAuto)
            return;
        motion.isAutoMode = isAuto;
        motion.nav.Enabled = false;
        motion.nav.Enabled = true;
        if (!isAuto)
            motion.Stop(true);
    }

    /// <summary>A hero is to gather, or not.</summary>
    public void SetAssembleOrderState(long heroid, bool state)
    {
        if (heroid != 0)
            assembleOrderDic[heroid] = state;
    }

    public void SetAssembleOrderState(List<CharacterState> currentHero, bool state)
    {
        foreach (var hero in currentHero)
        {
            if (assembleOrderDic.ContainsKey(hero.heroId))
                assembleOrderDic[hero.heroId] = state;
        }
    }

    protected override void OnFrame()
    {
        if (Time.Scale == 0 || SceneBaseManager.instance == null || GameLibrary.IsMajorScene())
            return;
        if (playerCS.Alive() is not { isDie: false } hero || hero.pm is not { isAutoMode: false })
        {
            lockedTarget = null;
            ShowRing(null);
            return;
        }

        if (hero.ridicule)
        {
            AttackTaunter(hero);
            return;
        }

        if (leadsTo.Alive() is { } place)
        {
            (leadsTo, IsComingToAThing) = (null, true);
            if (IsHeldAtRimBefore(hero, place.Position))
                PlayerStop();
            else
                hero.pm.ComeTo(place.Position);
        }
        else
        {
            EndWay();
        }

        DropLostLock();
        ChangePlayerAttackTargetTo((IsComingToCast ? ShinesFor(hero, hero.mCurSkillNode) : null) ?? lockedTarget.Alive() ?? Chosen(hero, hero.AttackRange + Steps) ?? (IsComingToCast ? MeantBy(hero) : Chosen(hero, hero.TargetRange) ?? FarGuest(hero)));
        RingInVain(hero);
        TellOfMiss(hero);
        if (shouldMove)
            GoOn(hero);
        else if (!Lunge(hero))
            TakeLastStep(hero);
    }

    private static SceneObject? ToStrike => HomeBell.IsDance ? null : SceneBaseManager.instance.Alive()?.ToStrike.Alive();

    /// <summary>The same, and whatever thing of the place one is to run into: a press does that, too.</summary>
    private static SceneObject? ToTouch => ToStrike ?? (!HomeBell.IsDance && SceneBaseManager.instance.Alive()?.Errand.Alive() is { } thing && thing.GetComponent<Plaything>() != null ? thing : null);

    /// <summary>The thing that a blow is for, or a skill for foes: it is what there is to do, and stands as near as that, and nobody does whom its hero faces rather.</summary>
    private static SceneObject? ThingFor(CharacterState hero, SkillNode skill) => ToTouch is { } thing && (skill.site == 0 || hero == Steered && StoryRules.IsStory && IsOnlyForFoes(skill))
        && BattleUtil.ReachPos(thing.Position, hero.Object.Position, Arm + Steps) && !(skill.site > 0 && Time.Seconds > FightTouch._instance.Alive()?.OrderedAt + LeadsFor) && IsFaced(hero, thing) ? thing : null;

    /// <summary>A skill leads nobody to a thing for longer than this: then it goes off where they are.</summary>
    private const float Arm = 0.8f, LeadsFor = 0.3f;

    /// <summary>What there is to do is a plain blow, and one that begins now counts: at a guest in his game, at a thing, or at what a crowd is up to.</summary>
    internal static bool IsBlowAsked => !HomeBell.IsDance && Steered is { } hero && SceneBaseManager.instance.Alive() is { } scene && (SceneBaseManager.GuestWantsBlowOf(hero)
        || ToTouch is { } thing && BattleUtil.ReachPos(thing.Position, hero.Object.Position, Arm + Steps)
        || scene.Sight is { AsksForBlows: true } crowd && BattleUtil.ReachPos(crowd.Beckons.Alive()?.Position ?? crowd.Place, hero.Object.Position, hero.AttackRange + Arm + Steps));

    /// <summary>Nobody whom they could strike is more before them.</summary>
    internal static bool IsFaced(CharacterState hero, SceneObject thing) =>
        (GuestAhead(hero) ?? FoeAhead(hero)) is not { } foe || AsideOf(hero, thing.Position) - Arm <= AsideOf(hero, foe);

    /// <summary>He is at his own trick, and yet he stands there, a step or two away: a blow rings on him, unless it has a use where its hero stands.</summary>
    private static CharacterState? GuestAhead(CharacterState hero) => SceneBaseManager.GuestTakesBlows ? null : GuestInHisTrick(hero, hero.AttackRange + Steps);

    /// <summary>The same, a step too far away, with nobody else to strike.</summary>
    private SceneObject? ToRingOn(CharacterState hero, SkillNode skill) => skill.site > 0 || IsStepsAway(hero, skill) || RingsOn(hero) != null ? null : GuestAhead(hero)?.Object;

    /// <summary>Whom it is for stands a step or two out of its reach. Further off are whom the player has touched, for whom a skill shines, and who only waits for blows; outside the story a skill is spent wherever it goes off.</summary>
    private bool IsStepsAway(CharacterState hero, SkillNode skill) => hero.attackTarget.Alive() is { isDie: false } foe
        && (foe == lockedTarget || foe == ShinesFor(hero, skill) || skill.site == 0 && IsLedTo(foe) || skill.site > 0 && !IsTold || BattleUtil.ReachPos(hero, foe, skill.dist + Steps + GameLibrary.GetExtendDis(foe)));

    private static bool IsAtWhatToStrike(CharacterState hero)
    {
        const float sword = 1.4f, bow = 4;
        return !SceneBaseManager.GuestIsAtTrick && ToTouch is { } thing && BattleUtil.ReachPos(thing.Position, hero.Object.Position, hero.IsShooter ? bow : sword) && IsFaced(hero, thing);
    }

    /// <summary>Where the way leads on: to what is to be struck, and in levels through which one walks to what is to be found, and then to the next fight, unless one is wanted somewhere else.</summary>
    private static SceneObject? PlaceToGo(CharacterState hero) =>
        ToStrike ?? (SceneBaseManager.instance.Alive() is { sceneType: SceneType.KM, Errand: null } scene && !SceneBaseManager.GuestTakesBlows ? scene.LostNearby(hero.Object.Position) ?? scene.NextFight(hero.Object.Position, static _ => false) : null);

    private void EndWay()
    {
        leadsTo = null;
        if (!IsComingToAThing)
            return;
        IsComingToAThing = false;
        PlayerStop();
    }

    /// <summary>The story, and its first night.</summary>
    private static bool IsTold => StoryRules.IsStory || Global.isFightGuide;

    /// <summary>Nobody is in reach of the skill: it isn't spent, and one sees to whom to go. Where there is something else to do that leaps to the eye.</summary>
    internal static void ShowWhom(CharacterState hero)
    {
        const float atHand = 2.5f;
        if (DeedLine.Remind() || !SceneBaseManager.GuestTakesBlows && GuestInHisTrick(hero, CommandSight) != null)
            return;
        if (SceneBaseManager.instance.Alive() is { isDungeonsEnd: false } scene && scene.enemy.Where(static foe => foe.IsStanding()).MinBy(foe => BattleUtil.V3ToV2Dis(foe.Object.Position, hero.Object.Position)) is { } foe && !BattleUtil.ReachPos(hero, foe, atHand))
            Signs.PointOut(foe.Object);
    }

    /// <summary>What was pressed would do nothing now: one sees to whom to go. Where nobody is left the hero shrugs, and says so: that is where one looks, not at buttons.</summary>
    internal static void SayWhy(CharacterState hero)
    {
        if (SceneBaseManager.instance.Alive()?.enemy.Exists(static foe => foe.IsStanding()) == true)
        {
            ShowWhom(hero);
            return;
        }

        if (IsTold)
            hero.GetComponent<ModelRenderer>().Alive()?.Act("shrug", isQuick: true);
        GetOrCreate().SayNobodyThere(hero);
    }

    /// <summary>Nobody is there for whom it could be meant. In the story one is told only what helps: what there is to do, or where the next ones are. Else the button shakes its head, and that is all.</summary>
    internal void SayNobodyThere(CharacterState hero)
    {
        if (IsTold && DeedLine.Remind())
            return;
        if (!IsTold)
            ShowTip(TI18N.GetLang(NobodyThere), static () => !(playerCS.Alive()?.attackTarget).IsStanding(), isAnswer: true);
        else if (IsArrowShown && PlaceToGo(hero) != null)
            FightWords.Say(hero.Object, TI18N.GetLang("NobodyHere"), SaysSo);
    }

    private static bool IsArrowShown => SceneUIManager.instance.Alive()?.guideArrow.Alive() is { IsShown: true };

    private static void TellOfChange() => EventManager.Instance.Trigger(new Evt_MainPlayerChanged(playerCS.Alive()?.EntityId ?? -1));

    /// <summary>Seconds until each of the hero's skills is ready, as the buttons show them.</summary>
    private static List<float> GetCds(CharacterState hero) => [.. hero.GetSkills().Select(static id =>
        FightTouch._instance.Alive()?.GetSkillBtnBySkillId(id).Alive()?.CD ?? 0)];

    private static bool IsReady(CharacterState hero, SkillNode skill, bool isSkill)
    {
        var isFollowUp = hero.mCurMobalId == MobaObjectID.HeroYinci && skill.skill_id == YincisFollowUp
            || !GameLibrary.CheckYingMoSkill4State(hero, skill.site);
        return isFollowUp || hero.pm is { canControlSwitch: 0 } motion
            && (isSkill ? motion.canSkill && motion.canSkillSwitch <= 0 : motion.canAttack && motion.canAttackSwitch <= 0);
    }

    /// <summary>A skill for foes that the player hasn't aimed is meant for whom the ring shows. What carries away or protects goes off at once.</summary>
    private static bool IsForTheTarget(SkillNode skill) => IsForSomebody(skill) && (skill.site == 0 || FightTouch._instance.Alive()?.GetSkillJoystick(skill.site).Alive() is not { CanUse: true });

    private static bool IsForSomebody(SkillNode skill) => skill.dist != 0 && (skill.site == 0 || !DoesGood(skill));

    /// <summary>The second part of one hero's second skill leaps back to where the first was cast.</summary>
    private bool CanLeap(CharacterState hero, SkillNode skill, int refusal)
    {
        if (hero.mCurMobalId != MobaObjectID.HeroFuwang || mCurIndex != 2 || hero.GetMultiSegmentSkill(mCurIndex) == 0
            || hero.mEffectPos != null && Vector3.Distance(hero.mEffectPos.Position, hero.Object.Position) < skill.max_fly)
            return true;
        ShowTip(TI18N.GetLang(refusal), isAnswer: true);
        return false;
    }

    private int Release(CharacterState hero, SkillNode skill)
    {
        shouldMove = false;
        if (!isUseSkill)
        {
            if (FightTouch._instance.Alive()?.attack.Alive()?.attackJoystick.Alive() is { } reach)
            {
                reach.SkillNode = skill;
                reach.OnAttackPress(true);
            }

            PlayerAttack();
            return 1;
        }

        // Whoever was too far for the ring stays the target of the cast.
        if (lockedTarget == null && hero.attackTarget.Alive() is { } target && !BattleUtil.ReachPos(hero, target, hero.TargetRange))
            lockedTarget = target;
        PlayerSkill(skill);
        return SaveMultiSegmentSkill(hero, skill) ? 2 : 1;
    }

    /// <summary>Notes that the next press of the button casts the next segment, if there is one.</summary>
    private bool SaveMultiSegmentSkill(CharacterState hero, SkillNode skill)
    {
        const long laterSegments = 1_000_000_000;
        var segment = skill.skill_id >= laterSegments ? hero.GetMultiSegmentSkill(mCurIndex) + 1 : 2;
        if (GameLibrary.GetMultiSegmentSkillId(hero, mCurIndex, segment) == 0)
        {
            hero.ClearMultiSegmentSkill(mCurIndex);
            return false;
        }

        hero.SaveMultiSegmentSkill(mCurIndex);
        return true;
    }

    /// <summary>Walks on to the target of the waiting command, and carries it out once near.</summary>
    private void GoOn(CharacterState hero)
    {
        var skill = hero.mCurSkillNode;
        if (skill is null)
        {
            shouldMove = false;
            return;
        }

        GameLibrary.CheckLockTargetCastSkillValid(hero, skill);
        if (!hero.attackTarget.IsStanding())
        {
            shouldMove = false;
            PlayerStop();
            return;
        }

        if (isUseSkill && IsTold && GetsAway(hero, hero.attackTarget!))
        {
            shouldMove = false;
            PlayerStop();
            FightTouch._instance.Alive()?.GiveUp(mCurIndex);
            return;
        }

        if (!isUseSkill && StoryRules.IsStory && !FightTouch.WantsBlow)
        {
            shouldMove = false;
            PlayerStop();
            return;
        }

        Rotating(hero);
        var isHeld = !IsInReach(hero, skill) && IsHeldAtRimBefore(hero, hero.attackTarget!.Object.Position);
        if (isHeld && isUseSkill && !EffectBossWarn.Awaits(hero))
        {
            came.At = Time.Seconds; // whoever has just got off the red waits there until it has come down
            PlayerStop();
            return;
        }

        if (!IsInReach(hero, skill) && (isUseSkill || !isHeld && !IsLungeAway(hero)))
        {
            hero.pm?.ComeTo(hero.attackTarget!.Object.Position);
            return;
        }

        PlayerStop();
        if (!IsReady(hero, skill, isUseSkill))
            return;
        var result = Release(hero, skill);
        if (isUseSkill && FightTouch._instance.Alive() is { } controls)
            controls.OnReleased(mCurIndex, result);
    }

    private bool GetsAway(CharacterState hero, CharacterState target)
    {
        const float step = 0.2f;
        var far = BattleUtil.V3ToV2Dis(hero.Object.Position, target.Object.Position);
        if (far < came.Far - step || !hero.pm!.CanMoveState())
            came = (far, Time.Seconds);
        return Time.Seconds > came.At + RunsAfter;
    }

    private void AttackTaunter(CharacterState hero)
    {
        if (hero.attackTarget.Alive() is not { isDie: false } taunter || hero.CharData?.attrNode?.skills is not [{ } blow, ..])
            return;
        ShowRing(taunter);
        Rotating(hero);
        if (IsInReach(hero, blow))
            PlayerAttack();
        else
            hero.pm?.ComeTo(taunter.Object.Position);
    }

    private static void Rotating(CharacterState hero)
    {
        if (hero.pm is { } motion && (motion.CanMoveState() || hero.ridicule))
            hero.SetForward();
    }
}
