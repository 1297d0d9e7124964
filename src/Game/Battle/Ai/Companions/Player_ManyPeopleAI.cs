using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// One of up to three heroes who fight together. A companion keeps to the hero whom the player steers, joins the fights that have
/// begun, and comes when it is called. While the player looks on, the steered hero fights through the same mind.
/// </summary>
public partial class Player_ManyPeopleAI : Player_AutoAI, ITeamMind
{
    /// <summary>How near a companion comes when it was called, and otherwise.</summary>
    private const float CalledDistance = 0.7f, JoinDistance = 1;
    private const float OrderSeconds = 1, RestoreSeconds = 30, RestoreRate = 0.3f;

    /// <summary>Set off by the player, it has all skills at hand, for so long.</summary>
    private const float JoinSeconds = 1.6f, AllReady = 60;
    private const int FullTeam = 3;

    /// <summary>On auto the team rests between two fights below this share of health, for so long. In the first chapter less health will do: a rest begins with quiet seconds.</summary>
    private const float HurtRate = 0.7f, HurtAtFirst = 0.6f, RestingSeconds = 2.2f;

    /// <summary>Its place is behind the steered hero, to one side; a player who steers has friends beside them, not before the eye.</summary>
    private const float PlaceDistance = 0.6f, PlaceAngle = 120, BesideDistance = 0.95f, BesideAngle = 95;

    /// <summary>Followers are quick on their feet, and a little faster than who leads.</summary>
    private const float FollowTurn = 1000, CatchUp = 1.1f;

    /// <summary>How far it sees whom to fight next: about as far as the player's picture reaches ahead.</summary>
    private const float Sight = 6.5f;

    /// <summary>
    /// In the first two chapters' ordinary levels it only strikes at first. Its greatest skill it keeps for longer, and before a few foes
    /// all of them: the last are the first hero's. Later it fights as hard as it can.
    /// </summary>
    private const float KeptSeconds = 8, BlowsOnly = 5;
    private const int GreatestSkill = 4, Few = 2;

    private readonly Predicate<Vector3> isInSight;
    private float m2OtherAassembleDis = CalledDistance;
    private float restoreTime;

    /// <summary>Seconds for which it keeps to the target that it was told.</summary>
    private float setTargetTime;

    /// <summary>What is left of the time for which it keeps its greatest skill in this fight, and for which it lets go of all.</summary>
    private float keptTime, joinsTime;

    /// <summary>It waits for those who rest; what is left of its own rest.</summary>
    private bool isResting;
    private float restingTime;

    /// <summary>It plays the steered hero while the player looks on.</summary>
    private bool autoFight;

    public Player_ManyPeopleAI() => isInSight = place => DistanceTo(place) < Sight;

    /// <summary>Whom it keeps to, and who else does.</summary>
    protected CharacterState? mainPlayer { get; private set; }

    protected CharacterState? otherPlayer { get; private set; }

    /// <summary>How far it may be from the steered hero, without and with somebody to fight; beyond, it comes back.</summary>
    protected virtual float followDis => 1.2f;

    protected virtual float haveTargetFollowDis => 6;

    /// <summary>How near it comes after it had strayed.</summary>
    protected virtual float returnDis => followDis;

    /// <summary>The steered hero looks for the next fight, wherever in the level that is.</summary>
    protected virtual bool SeeksFights => true;

    /// <summary>It goes where the next foe is, not along the level's way.</summary>
    protected override SceneObject[] Way => [];

    private static float Hurt => StoryRules.IsEasedOnAuto ? HurtAtFirst : HurtRate;

    private bool NeedsRest => !thisCs.isDie && (restingTime > 0 || thisCs.hpPercent < Hurt && aiSkillHandler.restoreCD == 0);

    /// <summary>Its hero was called, or has strayed.</summary>
    protected bool IsRegrouping => Order == true;

    protected bool IsFree => Order == false;

    /// <summary>The player has just told it whom to fight.</summary>
    protected bool IsTold => setTargetTime > 0;

    private bool? Order =>
        CharacterManager.instance.Alive() is { } hub && hub.assembleOrderDic.TryGetValue(thisCs.heroId, out var order) ? order : null;

    /// <summary>Whom it keeps to; who isn't given stays as before.</summary>
    public void SetOtherPlayer(CharacterState? mMainPlayer, CharacterState? mOtherPlayer)
    {
        if (mMainPlayer != null)
            mainPlayer = mMainPlayer;
        if (mOtherPlayer != null)
            otherPlayer = mOtherPlayer;
    }

    /// <summary>All on this one.</summary>
    public virtual void SetTarget(CharacterState? target)
    {
        if (target == null)
            return;
        setTargetTime = OrderSeconds;
        TakeTarget(target);
    }

    public void JoinIn(CharacterState foe)
    {
        setTargetTime = joinsTime = JoinSeconds;
        if (!IsFoe(targetCs) || BattleUtil.IsBoss(foe.CharData))
            TakeTarget(foe); // who has a foe of their own lets go of it all there
        if (!BattleUtil.IsBoss(foe.CharData)) // before a boss nothing was kept
            aiSkillHandler.Hurry(AllReady);
    }

    /// <summary>Gather around the main hero.</summary>
    public virtual void Assemble() => m2OtherAassembleDis = CalledDistance;

    public void SetMainPlayerAutoFight(bool isAuto) => autoFight = isAuto;

    public float[] GetSkillCd() => aiSkillHandler.GetSkillCd();

    protected override void OnFixedUpdate()
    {
        PassTime();
        if (GameLibrary.isBossChuChang)
            aiSkillHandler.Stand(true);
        else if (SeeksFights && thisCs.IsMainHero && NextFight() is { } place)
            GoOn(place);
        else if (autoFight)
            FightForPlayer();
        else if (!thisCs.Rificule)
            Accompany();
    }

    protected void PassTime()
    {
        restoreTime -= Time.Delta;
        restingTime -= Time.Delta;
        setTargetTime -= Time.Delta;
        joinsTime -= Time.Delta;
    }

    /// <summary>The steered hero's own fight, while the player looks on.</summary>
    protected virtual void FightForPlayer() => base.OnFixedUpdate();

    /// <summary>Skills are for large foes, and for fights that last.</summary>
    protected override bool Keeps(SkillNode skill) => !thisCs.IsMainHero && !HasBossBefore
        && (HeroTeamScene.WaitsForLead ? KeepsForLead(skill) : StoryRules.IsEarlyOrdinary && keptTime > (skill.site == GreatestSkill || IsFacingFew ? 0 : KeptSeconds - BlowsOnly));

    private bool HasBossBefore => targetCs.Alive() is { state: Modestatus.Boss };

    /// <summary>Beside a player who steers there it heals who needs it, and lets go of the rest when the player sets the team off.</summary>
    private bool KeepsForLead(SkillNode skill) => skill.IsRestore() ? SceneBaseManager.instance.Alive() is HeroTeamScene { IsAnybodyHurt: false } : joinsTime <= 0;

    private bool IsFacingFew => SceneBaseManager.instance.Alive() is { } scene && scene.enemy.Count <= Few;

    /// <summary>Beside a hero who runs it runs along, else it waits.</summary>
    protected override void PathFinding()
    {
        if (mainPlayer != null && mainPlayer.mCurSkillStatus == SkillStatus.run)
            FollowMainPlayer();
        else
            aiSkillHandler.Stand(true);
    }

    /// <summary>To the next fight, but first whoever is hurt and can rest does so.</summary>
    private void GoOn(SceneObject place)
    {
        isResting = SceneBaseManager.instance.Alive()?.players.Exists(static hero => hero.GetComponent<Player_ManyPeopleAI>() is { NeedsRest: true }) == true;
        if (!isResting)
        {
            thisCs.pm!.Move(place.Position, true);
            return;
        }

        aiSkillHandler.Stand(true);
        Rest();
    }

    private void Rest()
    {
        if (NeedsRest && restingTime <= 0 && aiSkillHandler.Restore())
            restingTime = RestingSeconds;
    }

    /// <summary>None while it sees one: how wide the player's picture is makes no difference.</summary>
    private SceneObject? NextFight() => SceneBaseManager.instance.Alive()?.NextFight(Object.Position, isInSight);

    private void Accompany()
    {
        if (!GameLibrary.CanControlSwitch(thisCs.pm))
        {
            aiSkillHandler.Stand(true);
            return;
        }

        if (LeavesDanger())
            return;
        if (targetCs == null && NeedsRest || mainPlayer.Alive()?.GetComponent<Player_ManyPeopleAI>() is { isResting: true, IsActiveAndEnabled: true })
            Rest();
        else if (thisCs.currentHp < RestoreRate * thisCs.maxHp && restoreTime <= 0 && aiSkillHandler.Restore())
            restoreTime = RestoreSeconds;
        if (IsRegrouping)
            Regroup();
        else if (PlaysAlong())
            return;
        else if (GameLibrary.CheckSceneType(SceneType.ES) || CheckDistance())
            Help();
    }

    /// <summary>Comes to the steered hero, and is free again once it is there.</summary>
    protected void Regroup()
    {
        TakeTarget(null);
        if (mainPlayer == null)
            return;
        if (DistanceTo(mainPlayer.Object.Position) >= m2OtherAassembleDis)
        {
            FollowMainPlayer();
            return;
        }

        CharacterManager.GetOrCreate().SetAssembleOrderState(thisCs.heroId, false);
        m2OtherAassembleDis = JoinDistance;
    }

    /// <summary>Near enough to fight; else it drops everything and comes back.</summary>
    private bool CheckDistance()
    {
        if (mainPlayer == null)
            return false;
        if (DistanceTo(mainPlayer.Object.Position) <= (targetCs == null ? followDis : haveTargetFollowDis))
            return true;
        CharacterManager.GetOrCreate().SetAssembleOrderState(thisCs.heroId, true);
        m2OtherAassembleDis = returnDis;
        FollowMainPlayer();
        return false;
    }

    private void Help()
    {
        if (targetCs != null && (targetCs.isDie || LooksOn && !IsTold))
            targetCs = null;
        if (IsFree && ChooseFoe() is { } foe)
            targetCs = foe;
        keptTime = targetCs == null ? KeptSeconds : keptTime - Time.Delta;
        if (targetCs == null)
        {
            thisCs.SetAttackTargetTo(null);
            PathFinding();
        }
        else if (IsFree)
        {
            thisCs.SetAttackTargetTo(targetCs);
            if (!TakesPlace())
                AttackTarget();
        }
    }

    /// <summary>The one it was told; the nearest who fights, or beside a player who steers one of its own; the one it has; whom the others fight.</summary>
    private CharacterState? ChooseFoe()
    {
        if (setTargetTime > 0 && targetCs != null)
            return targetCs;
        if (CharacterManager.GetOrCreate().GetAttackTarget(thisCs.TargetRange, thisCs) is { } near && HasBegun(near))
            return OwnFoe(near);
        if (targetCs != null)
            return targetCs;
        var shared = mainPlayer.Alive()?.attackTarget.Alive() ?? otherPlayer.Alive()?.attackTarget.Alive();
        return shared != null && !BattleUtil.CantBeAttack(thisCs, shared) && HasBegun(shared) ? shared : null;
    }

    /// <summary>Opening a fight is up to the player: companions leave those alone who have nobody to fight yet. Whoever lies open has somebody, dazed as he is.</summary>
    private bool HasBegun(CharacterState foe) => !LooksOn
        && (foe.attackTarget != null || CharacterManager.IsSteered && foe.IsOpen || mainPlayer != null && mainPlayer.attackTarget == foe && mainPlayer.pm?.CheckPlayerSkillState() == true);

    /// <summary>What the player has just done to a crowd has the stage for itself.</summary>
    private static bool LooksOn => CharacterManager.IsSteered && SceneBaseManager.instance.Alive()?.Sight is { IsAnsweredNow: true };

    protected virtual void FollowMainPlayer()
    {
        if (mainPlayer == null)
            return;
        var (far, angle) = CharacterManager.IsSteered ? (BesideDistance, BesideAngle) : (PlaceDistance, PlaceAngle);
        var way = Maths.Turn(mainPlayer.Object.Angles.Y + (StandsLeft() ? -angle : angle), Vector3.UnitY);
        var agent = thisCs.pm!.nav;
        agent.AngularSpeed = FollowTurn;
        aiSkillHandler.WalkTo(mainPlayer.Object.Position + Vector3.Transform(Vector3.UnitZ, way) * far);
        agent.Speed = Math.Max(agent.Speed, mainPlayer.moveSpeed * mainPlayer.Haste * CatchUp);
    }

    /// <summary>Of two companions the earlier one in the team goes on the left. Beside a player who steers it is whoever is there already: nobody changes over because their hero has turned round.</summary>
    private bool StandsLeft()
    {
        if (otherPlayer == null || SceneBaseManager.instance.Alive() is not HeroTeamScene team || team.GetMCurHeroNotDieCount() != FullTeam)
            return true;
        var aside = CharacterManager.IsSteered ? Vector3.Dot(Object.Position - otherPlayer.Object.Position, Maths.RightOf(mainPlayer!.Object.Forward)) : 0;
        return aside == 0 ? team.GetIndex(thisCs.heroId) <= team.GetIndex(otherPlayer.heroId) : aside < 0;
    }
}
