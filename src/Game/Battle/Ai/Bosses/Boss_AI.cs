using Harbour.Engine;

namespace Harbour.Game;

/// <summary>A boss: sees who comes, fights the nearest and goes home when nobody is left. What it does when is in its states.</summary>
public partial class Boss_AI : BasePlayerAI
{
    private const string Jumper = "boss_029";
    private const float SecondPhase = 0.6f, LastPhase = 0.3f;

    /// <summary>A tender spot after their trick, as its row says.</summary>
    private const long Tired = 306000019;

    private readonly BossAiController aiStateManager = new();
    private CharacterState? rival;

    public CharacterAiStateId aiState { get; internal set; }

    /// <summary>Where something is escorted or defended, whose heroes strike the boss draw it on themselves.</summary>
    internal CharacterState? Rival => rival.IsStanding() && !rival.Invisible ? rival : null;

    private static bool HasWard => BattleKind.Running.HasWard;

    /// <summary>The unit was attacked: the nearer foe counts.</summary>
    public void ChangeTarget(CharacterState tcs)
    {
        if (HasWard && tcs.state == Modestatus.Player && CharacterManager.PlayerAlive && !thisCs.Rificule)
            TakeTarget(rival = CharacterManager.playerCS);
        else
            TurnOnAttacker(tcs);
    }

    /// <summary>What it warned of has come down. Who fights in acts has tender spots of their own.</summary>
    internal virtual void NoteTrick()
    {
        if (!hasActs && StoryRules.GuestsTire)
            thisCs.AddStatesOf(Tired, thisCs);
        if (hasToStep = HasFloor)
            quietUntil = MathF.Max(quietUntil, Time.Seconds + AfterTrick);
    }

    public override CharacterState? GetAttackTarget(float radius) => CharacterManager.instance.Alive()?.GetAttackTarget(radius, thisCs);

    protected override void OnStart()
    {
        aiStateManager.InitState(thisCs);
        var skills = thisCs.GetSkills();
        aiSkillHandler.SetSkills(skills, skills.ConvertAll(static id => (AISkillHandler.GetNode(id)?.cooling ?? 0) / 2));
        if (GameLibrary.bossBlood.Alive() is { } bar)
            bar.ShowBlood(thisCs);
        thisCs.OnBeAttack += ChangeTarget;
        thisCs.OnBeAttack += BreakOff;
        thisCs.OnDead += EndGuests;
        thisCs.OnDead += _ =>
        {
            EndRest();
            if (!CharacterManager.IsSteered)
                TidyUp(); // else it is there until the picture of his last blow
        };
        PrepareActs();
        if (thisCs.GetMobaName() != Jumper)
            return;
        thisCs.OnHit += Boss029Skill2;
        thisCs.OnHit += Boss029Skill3;
    }

    protected override void OnFixedUpdate()
    {
        PlayActs();
        GetBreath();
        FollowSwing();
        if (ComesAlong())
            return;
        if (Turn?.GoesTo is { } goal)
            aiSkillHandler.WalkTo(goal);
        else if (IsResting || IsAway || HasStage || IsGloating)
            aiSkillHandler.Stand(true);
        else if (!thisCs.Rificule)
            Decide();
    }

    /// <summary>Somebody is there for whom he could mark the ground.</summary>
    protected virtual bool MayMark => targetCs != null;

    /// <summary>Whom he goes for, and with what.</summary>
    protected virtual void Decide() => aiStateManager.Update();

    private void Boss029Skill2(CharacterState cs)
    {
        if (cs.hpPercent is > SecondPhase or <= LastPhase)
            return;
        cs.OnHit -= Boss029Skill2;
        cs.pm!.SetSkillAnimator(2);
        cs.pm.canMove = false; // until the spell has ended
    }

    private void Boss029Skill3(CharacterState cs)
    {
        if (cs.hpPercent > LastPhase)
            return;
        cs.OnHit -= Boss029Skill3;
        cs.pm!.SetSkillAnimator(3);
    }
}
