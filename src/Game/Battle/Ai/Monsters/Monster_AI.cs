using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// An ordinary monster: fights the nearest enemy whom it sees, calls its neighbours, and walks its way when nobody is there. In the
/// open field it goes home when it was drawn too far away.
/// </summary>
public partial class Monster_AI : BasePlayerAI
{
    /// <summary>Monsters decide on one frame of so many, each on its own, so that a group never starts as one.</summary>
    private const int Frames = 7;
    private const float Earshot = 2, AtExit = 0.5f;

    /// <summary>Whoever has just come is seen first: a trick in that moment couldn't be answered.</summary>
    private const float Entrance = 2;

    /// <summary>In the ordinary levels of the first two chapters its blows are soft, but what it warns of is felt: there is always something to answer.</summary>
    private const float EarlyTrick = 4;

    /// <summary>Casts a single time, then only strikes.</summary>
    private const long CastsOnce = 1000230621;
    private const long Hardy = 202029600;

    /// <summary>Some give up at a share of their health, and end by themselves.</summary>
    private static readonly Dictionary<string, float> GivesUpAt = new() { ["gw_042"] = 0.3f, ["gw_296"] = 0.05f };

    /// <summary>It never casts, and one keeps its fights to itself.</summary>
    private const string Striker = "gw_042", Loner = "yx_035";

    /// <summary>Where it flees to; then it does nothing else.</summary>
    private SceneObject? escapePos;
    private int ownFrame;
    private string unitName = "";
    private Home home;

    /// <summary>It walks home and minds nobody.</summary>
    protected bool backFlag { get; set; }

    protected override float Beat => Frames * Time.Delta;

    /// <summary>The player's team, from the other side.</summary>
    private HeroTeamScene? Team => thisCs.groupIndex == CharacterManager.playerGroupIndex ? null : SceneBaseManager.instance.Alive() as HeroTeamScene;

    /// <summary>The battle is over for it.</summary>
    public void StopMonsterAI()
    {
        if (thisCs != null)
        {
            thisCs.SetCurrentHp(0);
            thisCs.HandleDieLogic(null, false);
        }

        Enabled = false;
    }

    /// <summary>The player's hero struck it: only that hero counts from now on. Tells whether it was so.</summary>
    protected bool TurnOnPlayer(CharacterState attacker)
    {
        if (!CharacterManager.PlayerAlive || attacker != CharacterManager.playerCS)
            return false;
        TakeTarget(attacker);
        return true;
    }

    /// <summary>It goes there and does nothing else; null ends that.</summary>
    public void StartEscape(SceneObject? pos) => escapePos = pos;

    /// <summary>It has been sent somewhere, and fights nobody.</summary>
    internal bool HasPost => escapePos != null;

    /// <summary>The unit was attacked: the nearer foe counts.</summary>
    public void ChangeTarget(CharacterState tcs)
    {
        if (thisCs.Rificule || targetCs == null || Team?.TurnsOn(thisCs, tcs, targetCs) is not { } turns)
            TurnOnAttacker(tcs);
        else if (turns)
            TakeTarget(tcs);
    }

    public override CharacterState? GetAttackTarget(float radius) =>
        Team?.QuarryOf(thisCs, radius) is { } hero ? hero : CharacterManager.instance.Alive()?.GetAttackTarget(radius, thisCs);

    /// <summary>How far it sees.</summary>
    protected virtual float GetMonsterView() => FieldSight.Of(thisCs);

    /// <summary>It decides now.</summary>
    protected bool IsItsTurn => Time.Frame % Frames == ownFrame && !thisCs.Rificule;

    protected override void OnAwake()
    {
        ownFrame = Chance.Range(0, Frames);
        if (StoryRules.IsFirstTwo && StoryRules.IsEarlyOrdinary && thisCs.groupIndex != CharacterManager.playerGroupIndex)
            thisCs.Force = (1, EarlyTrick);
    }

    protected override void OnStart()
    {
        home = Home.Of(thisCs);
        unitName = thisCs.GetMobaName();
        var skills = thisCs.GetSkills();
        aiSkillHandler.SetSkills(skills, skills.ConvertAll(static _ => Entrance));
        thisCs.OnBeAttack += ChangeTarget;
        thisCs.OnBeAttack += OnCaught;
        thisCs.OnBeAttack += StopRush;
        thisCs.OnDead += _ => EndRush();
        Drum.GiveTo(thisCs, this);
    }

    protected override void OnFixedUpdate()
    {
        FollowBlow();
        if (FollowThreat() || FollowRush() || !IsItsTurn)
            return;
        if (escapePos != null)
        {
            Escape(escapePos.Position);
            return;
        }

        if (backFlag && FieldSight.IsOpen)
        {
            TakeTarget(null);
            backFlag = !home.StepBack(thisCs);
            return;
        }

        LookForTarget();
        if (FieldSight.IsOpen && !BattleUtil.ReachPos(Object.Position, home.Place, GetMonsterChaseRangeBySceneType()))
        {
            backFlag = true;
            return;
        }

        Act();
        if (thisCs.attackTarget != null && unitName != Loner && BattleKind.Running.HasRoom)
            ShareOneMRangeTarget();
    }

    /// <summary>What it does with its target, or without one.</summary>
    protected virtual void Act()
    {
        if (thisCs.pm is not { } motion)
            return;
        var isCasting = motion.GetCurrentState() is >= SkillStatus.skill1 and <= SkillStatus.skill4;
        if (targetCs == null)
        {
            if (!isCasting)
                PathFinding();
            return;
        }

        thisCs.SetAttackTargetTo(targetCs);
        if (!isCasting && IsUnseen)
        {
            ComeIntoPicture();
            return;
        }

        var id = thisCs.CharData!.id;
        if (id != Hardy && GivesUpAt.TryGetValue(unitName, out var share) && thisCs.currentHp <= thisCs.maxHp * share)
        {
            thisCs.HandleDieLogic(null, true);
            Enabled = false;
        }
        else if (IsInCompany && !HasTurn && !isCasting)
        {
            WaitInRing();
        }
        else if (unitName == Striker || id == CastsOnce && aiSkillHandler.isUseSkill)
        {
            Strike();
        }
        else if (!isCasting && !aiSkillHandler.NormalAISkill(null, null, RestoreHp) && id != CastsOnce)
        {
            Strike();
        }
    }

    private void Escape(Vector3 place)
    {
        if (DistanceTo(place) < AtExit)
            aiSkillHandler.Stand(true);
        else
            aiSkillHandler.WalkTo(place);
    }

    private void LookForTarget()
    {
        if (GameLibrary.isMoba || targetCs == null || targetCs.Invisible || targetCs.isDie)
            TakeTarget(GetAttackTarget(GetMonsterView()));
        else if (thisCs.mCurSkillStatus == SkillStatus.run && GetAttackTarget(thisCs.AttackRange) is { } inTheWay && Team?.TurnsOn(thisCs, inTheWay, targetCs) != false)
            TakeTarget(inTheWay);
    }

    /// <summary>Calls those who stand beside it and have nobody to fight.</summary>
    private void ShareOneMRangeTarget()
    {
        foreach (var other in SceneBaseManager.instance!.enemy)
        {
            if (other == null || other.attackTarget != null || DistanceTo(other.Object.Position) >= Earshot)
                continue;
            var target = Team?.QuarryOf(other, Anywhere) is { } hero ? hero : thisCs.attackTarget;
            other.SetAttackTargetTo(target);
            if (other.GetComponent<Monster_AI>() is { } mind)
                mind.targetCs = target;
        }
    }
}
