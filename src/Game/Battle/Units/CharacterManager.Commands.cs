using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// What the player wants of their heroes: whom they steer, whom that hero fights, and commands that wait until the hero is near enough.
public sealed partial class CharacterManager
{
    private const int NobodyThere = 101948, TooFarForLeap = 101947;

    /// <summary>Buttons from here on are skills; those before are the blows of a chain.</summary>
    private const int FirstSkill = 4;

    /// <summary>Who strikes or casts means the foes that the picture shows, though they are too far for the ring: the hero goes there.</summary>
    private const float CommandSight = 10;

    /// <summary>In the story the picture of a camp shows as much as this.</summary>
    private const float StorySight = 18;
    private const long YincisFollowUp = 301002306;

    /// <summary>The side of the player's heroes.</summary>
    public static uint playerGroupIndex = 1;

    /// <summary>The way that heroes walk by themselves.</summary>
    public SceneObject[]? autos;

    /// <summary>The player may command: a taunt forbids it.</summary>
    public bool canControl = true;

    /// <summary>A command waits until the hero has come near enough.</summary>
    public bool shouldMove;

    /// <summary>It is a skill for which the hero comes near.</summary>
    public bool IsComingToCast => shouldMove && isUseSkill;

    /// <summary>The place of that skill.</summary>
    internal int ComingToCast => IsComingToCast ? mCurIndex : 0;

    /// <summary>The enemy that the player touched.</summary>
    public CharacterState? lockedTarget;

    /// <summary>Which heroes are to gather, by hero.</summary>
    [NotContent] public Dictionary<long, bool> assembleOrderDic = [];

    private SceneObject? redCircle;

    /// <summary>An attack held with nobody there leads on: it was held in this frame, and the hero is on the way.</summary>
    private bool leadsOn, isLedOn;

    /// <summary>When the player last wanted a blow.</summary>
    private float struckAt = float.MinValue;

    /// <summary>The waiting command: the skill's place, and whether it is one.</summary>
    private int mCurIndex;
    private bool isUseSkill;

    /// <summary>Bosses go first, except where waves come.</summary>
    private static bool GetTargetIsBossFirst =>
        SceneBaseManager.instance.Alive()?.sceneType is not (SceneType.KM or SceneType.KV or SceneType.TD);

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

    /// <summary>Passes control to another of the player's heroes.</summary>
    public void ChangePlayer(CharacterState _cs)
    {
        playerCS = _cs;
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

    /// <summary>Whom a unit turns on by itself: the nearest enemy in sight. Minds ask, too.</summary>
    public CharacterState? GetAttackTarget(float radius, CharacterState attacker)
    {
        if (SceneBaseManager.instance.Alive() is not { } scene)
            return null;
        var bossFirst = GetTargetIsBossFirst;
        CharacterState? nearest = null;
        var least = float.MaxValue;
        foreach (var unit in scene.agents)
        {
            if (!BattleUtil.IsTargeted(attacker, unit, radius))
                continue;
            if (bossFirst && unit.state == Modestatus.Boss)
                return unit;
            var distance = Vector3.DistanceSquared(unit.Object.Position, attacker.Object.Position);
            if (distance >= least || BattleUtil.IsOffTheRoad(attacker, unit))
                continue;
            (nearest, least) = (unit, distance);
        }

        return nearest;
    }

    /// <summary>Turns the player's hero on somebody, and shows on whom.</summary>
    public void ChangePlayerAttackTargetTo(CharacterState? newTarget)
    {
        if (playerCS.Alive() is not { } hero)
            return;
        hero.SetAttackTargetTo(newTarget);
        ShowRing(newTarget != null && newTarget != hero && !newTarget.isDie && newTarget.groupIndex != hero.groupIndex ? newTarget : null);
    }

    /// <summary>A button was pressed: 0 nothing was cast yet, 1 cast, 2 cast and its next segment waits.</summary>
    /// <param name="indexOfSkillArray">1 to 3 for a blow of the chain, 4 to 7 for the skills.</param>
    /// <param name="goesOn">This press has had its blow: with nobody in sight it leads on.</param>
    public int PlayerSkill(SkillNode? skillNode, int indexOfSkillArray, bool goesOn = false)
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
        if (!isSkill)
            struckAt = Time.Seconds;
        hero.mCurSkillNode = skillNode;
        if (isSkill && !CanLeap(hero, skillNode, TooFarForLeap))
            return 0;
        GameLibrary.CheckLockTargetCastSkillValid(hero, skillNode);
        var isForTheTarget = IsForTheTarget(skillNode);
        // A blow leads nobody away from where the player walks.
        var isInStride = !isSkill && EasyTouchMove.instance.Alive() is { isPress: true } && FoeAhead(hero) == null;
        if (isForTheTarget && hero.attackTarget == null && !isInStride)
            ChangePlayerAttackTargetTo(MeantBy(hero));

        var hasTarget = hero.attackTarget != null && !hero.attackTarget.isDie;
        if (goesOn && !hasTarget && !isInStride && PlaceToGo(hero) != null)
        {
            leadsOn = hero.pm!.CanMoveState();
            return 0;
        }

        EndWay();
        // A blow with nobody near strikes the air: held, the button would say so in every frame.
        if (isSkill && skillNode.target == TargetState.Need && !hasTarget)
        {
            ShowTip(PlaceToGo(hero) != null ? TI18N.GetLang("NobodyHere") : TI18N.GetLang(NobodyThere), () => playerCS.Alive()?.attackTarget.Alive() is not { isDie: false }, isAnswer: true);
            return 0;
        }

        var mustCome = hasTarget && !isInStride && HasToCome(skillNode);
        // For a blow at whom they wouldn't follow, the hero strikes where they stand.
        if (mustCome && SceneBaseManager.instance.Alive() is { } scene && scene.LeadsAway(hero, hero.attackTarget!))
        {
            if (isSkill && scene.sceneType == SceneType.TP)
                return 0;
            mustCome = isSkill;
        }

        if (mustCome)
        {
            shouldMove = true;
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
            serverMgr.GetInstance().SetAuto(playerData.GetInstance().selfData.playerId, isAuto);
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

        if (leadsOn && PlaceToGo(hero) is { } place)
        {
            (leadsOn, isLedOn) = (false, true);
            hero.pm.ComeTo(place.Position);
        }
        else
        {
            EndWay();
        }

        DropLostLock();
        ChangePlayerAttackTargetTo(lockedTarget != null ? lockedTarget : FoeAhead(hero) ?? (shouldMove ? MeantBy(hero) : GetAttackTarget(hero.TargetRange, hero)));
        if (shouldMove)
            GoOn(hero);
        else
            KeepBowsDistance(hero);
    }

    /// <summary>Whoever shoots glides to a better place while they strike: out of a boss's body, and nearer to whom one would see under the buttons. It costs no blow.</summary>
    private void KeepBowsDistance(CharacterState hero)
    {
        const float arm = 0.4f, pace = 1.6f, justNow = 0.5f;
        if (Time.Seconds - struckAt > justNow || hero.attackTarget.Alive() is not { isDie: false } foe || !hero.IsShooter
            || hero.pm is not { canControlSwitch: 0, nav: { } legs } || SteeringKeys.Way != Vector2.Zero)
            return;
        var way = (hero.Object.Position - foe.Object.Position) with { Y = 0 };
        if (foe.state != Modestatus.Boss)
        {
            ComeIntoPicture(hero, legs, way);
            return;
        }

        var far = way.Length();
        var room = Bodies.RoomBetween(foe, hero) + arm;
        if (far >= room)
        {
            StepOutFromBehind(hero, foe, legs, way);
            return;
        }

        way = far > 0.01f ? way / far : -hero.Object.Forward;
        legs.Move(way * Math.Min(room - far, pace * Time.Delta));
    }

    /// <summary>A guest who stands between them and the player would hide them: they glide aside until both are seen.</summary>
    private static void StepOutFromBehind(CharacterState hero, CharacterState guest, NavigationAgent legs, Vector3 way)
    {
        const float pace = 1.4f, ahead = 0.5f, half = 0.45f, own = 0.3f, behind = 2.5f;
        if (!StoryRules.IsStory || ThirdCamera.instance.Alive()?.IntoPicture is not { } into)
            return;
        var (tall, right) = (ThirdCamera.HeightOf(guest.Object), Maths.RightOf(into));
        var aside = Vector3.Dot(way, right);
        var (deep, left) = (Vector3.Dot(way, into), tall * half + own - Math.Abs(aside));
        var side = right * (aside < 0 ? -1 : 1);
        if (deep > 0 && deep < tall * behind && left > 0 && !EffectBossWarn.IsMarkedFor(hero, hero.Object.Position + side * ahead))
            legs.Move(side * Math.Min(left, pace * Time.Delta));
    }

    /// <summary>Beyond whom they fight a hero is small, and the other stands at the lower edge: they come down towards the player.</summary>
    private static void ComeIntoPicture(CharacterState hero, NavigationAgent legs, Vector3 way)
    {
        const float most = 1.6f, pace = 1.4f, ahead = 0.5f;
        if (!StoryRules.IsStory || ThirdCamera.instance.Alive()?.IntoPicture is not { } into || Vector3.Dot(way, into) - most is not (> 0 and var tooFar)
            || EffectBossWarn.IsMarkedFor(hero, hero.Object.Position - into * ahead))
            return;
        legs.Move(-into * Math.Min(tooFar, pace * Time.Delta));
    }

    /// <summary>Where the way leads on: in levels through which one walks.</summary>
    private static SceneObject? PlaceToGo(CharacterState hero) =>
        SceneBaseManager.instance.Alive() is { sceneType: SceneType.KM } scene && !SceneBaseManager.GuestTakesBlows ? scene.NextFight(hero.Object.Position, static _ => false) : null;

    private void EndWay()
    {
        leadsOn = false;
        if (!isLedOn)
            return;
        isLedOn = false;
        PlayerStop();
    }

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
    private static bool IsForTheTarget(SkillNode skill) => skill.dist != 0 && (skill.site == 0 || !skill.IsTransfer() && !skill.IsProtect() && !skill.IsRestore()
        && FightTouch._instance.Alive()?.GetSkillJoystick(skill.site).Alive() is not { CanUse: true });

    /// <summary>Somebody is there for whom a command could be meant.</summary>
    internal bool SeesFoe => playerCS.Alive() is { } hero && FoeOf(hero) != null;

    /// <summary>The steered hero is too far from whom this is meant for.</summary>
    internal bool HasToCome(SkillNode skill) => playerCS.Alive() is { } hero && skill.dist != 0 && (skill.target == TargetState.Need || IsForTheTarget(skill)) && FoeOf(hero) is { } target
        && Vector3.Distance(target.Object.Position, hero.Object.Position) >= skill.dist + GameLibrary.GetExtendDis(target);

    /// <summary>Whoever steers towards somebody within a step or two means them, and not who is nearest behind.</summary>
    private static CharacterState? FoeAhead(CharacterState hero)
    {
        const float step = 1.2f, aim = 0.6f;
        var way = EasyTouchMove.instance.Alive()?.Meant ?? default;
        if (way == default || SceneBaseManager.instance.Alive() is not { } scene)
            return null;
        var (found, least) = ((CharacterState?)null, hero.AttackRange + step);
        foreach (var unit in scene.agents)
        {
            if (!BattleUtil.IsTargeted(hero, unit, hero.TargetRange))
                continue;
            var there = BattleUtil.Flat(unit.Object.Position - hero.Object.Position);
            var far = there.Length();
            if (far - GameLibrary.GetExtendDis(unit) < least && Vector3.Dot(there, way) > aim * far && !BattleUtil.IsOffTheRoad(hero, unit))
                (found, least) = (unit, far - GameLibrary.GetExtendDis(unit));
        }

        return found;
    }

    /// <summary>The steered hero walks straight into whom they would strike.</summary>
    internal bool WalksIntoFoe(SkillNode blow) => playerCS.Alive() is { } hero && FoeAhead(hero) is { } foe && foe == hero.attackTarget && !HasToCome(blow);

    private CharacterState? FoeOf(CharacterState hero) =>
        hero.attackTarget.Alive() is { isDie: false } target ? target : GetAttackTarget(MathF.Max(CommandSight, hero.TargetRange), hero);

    /// <summary>How far the command reaches. On courts a blow leads nobody away: from their post, or below a tower.</summary>
    private float Sight(CharacterState hero) => !isUseSkill && (GameLibrary.CheckSceneMoba() || GameLibrary.CheckSceneType(SceneType.TP))
        ? hero.TargetRange : MathF.Max(CommandSight, hero.TargetRange);

    /// <summary>For whom the player's command is. A held attack follows the way to the next fight, where there is one.</summary>
    private CharacterState? MeantBy(CharacterState hero) =>
        GetAttackTarget(Sight(hero), hero) ?? (StoryRules.IsStory && (isUseSkill || PlaceToGo(hero) == null) ? GetAttackTarget(StorySight, hero) : null);

    private static bool IsInReach(CharacterState hero, SkillNode skill) =>
        Vector3.Distance(hero.attackTarget!.Object.Position, hero.Object.Position) < GameLibrary.GetSkillDistBySkillAndTarget(hero, skill);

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
        if (hero.attackTarget == null || hero.attackTarget.isDie)
        {
            shouldMove = false;
            PlayerStop();
            return;
        }

        Rotating(hero);
        if (!IsInReach(hero, skill))
        {
            hero.pm?.ComeTo(hero.attackTarget.Object.Position);
            return;
        }

        PlayerStop();
        if (!IsReady(hero, skill, isUseSkill))
            return;
        var result = Release(hero, skill);
        if (isUseSkill && FightTouch._instance.Alive() is { } controls)
            controls.OnReleased(mCurIndex, result);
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

    /// <summary>Who has fallen or left the picture isn't locked any more.</summary>
    private void DropLostLock()
    {
        if (lockedTarget != null && (lockedTarget.isDie || Camera.Main != null && !BattleUtil.IsInView(lockedTarget.Object.Position)))
            lockedTarget = null;
    }

    /// <summary>The player touched a unit: an enemy stays the target until it falls or leaves the picture.</summary>
    internal void Lock(CharacterState touched)
    {
        if (touched.groupIndex != playerGroupIndex && SceneBaseManager.instance != null && !TouchManager.InFightTouch)
            lockedTarget = touched;
    }

    /// <summary>The ring under whom the hero fights. Around a large foe it stays close, or it would look like a warning.</summary>
    private void ShowRing(CharacterState? target)
    {
        const float growth = 0.4f;
        if (target == null)
        {
            if (redCircle != null)
                redCircle.Active = false;
            return;
        }

        if (redCircle == null)
            redCircle = Resource.CreatPrefabs("Effect_targetselected01", Object, Vector3.Zero, "Effect/Prefabs/Targetselected/");
        if (redCircle == null)
            return;
        redCircle.Active = true;
        var size = target.Object.LocalScale * (4 * (BattleUtil.GetModelNode(target.CharData)?.showSize ?? 0.25f));
        redCircle.LocalScale = size * (size.X > 1 ? (1 + (size.X - 1) * growth) / size.X : 1);
        redCircle.Position = target.GetComponent<ModelRenderer>() is { } body ? body.Foot : target.Object.Position;
    }
}
