using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// A companion with a place of its own: it fights who comes near, then goes back to where it entered the battle. The player can call it,
/// or tell it whom to fight.
/// </summary>
public abstract class StationedHeroAI : Player_AutoAI, ITeamMind
{
    private const float SearchSeconds = 0.3f, Near = 1, AtPost = 0.5f, RestsBelow = 0.8f;

    /// <summary>The player called it, or told it whom to fight until that one is down.</summary>
    private bool setClump, setFire;
    private float foundTime = SearchSeconds;

    /// <summary>Where it goes when nobody is there to fight.</summary>
    public Vector3 bornPosition { get; set; }

    /// <summary>How far it sees whom to fight.</summary>
    protected virtual float Sight => 8;

    /// <summary>Whom it comes to when it is called.</summary>
    protected abstract CharacterState? Leader { get; }

    /// <summary>What foes are up to is left to whoever steers.</summary>
    protected virtual bool LooksOn => false;

    /// <summary>Taunted, it does nothing but strike back.</summary>
    protected virtual bool HeedsTaunts => true;

    public void SetTarget(CharacterState? target)
    {
        if (target == null)
            return;
        (setClump, setFire) = (false, true);
        targetCs = target;
    }

    public void Assemble() => (setClump, setFire) = (true, false);

    public float[] GetSkillCd() => aiSkillHandler.GetSkillCd();

    /// <summary>It holds its place, whoever looks on.</summary>
    public void SetMainPlayerAutoFight(bool isAuto) { }

    public abstract void SetOtherPlayer(CharacterState? mMainPlayer, CharacterState? mOtherPlayer);

    protected override void OnFixedUpdate()
    {
        SetMainPlayerRedCircle(targetCs);
        if (HeedsTaunts && thisCs.Rificule)
            return;
        if (!GameLibrary.CanControlSwitch(thisCs.pm))
            aiSkillHandler.Stand(true);
        else if (LeavesDanger())
            return;
        else if (setClump && Leader.Alive() is { isDie: false } leader)
            Gather(leader);
        else if (setFire)
            FightAsTold();
        else if (!GameLibrary.isBossChuChang)
            Guard();
    }

    private void Gather(CharacterState leader)
    {
        setClump = DistanceTo(leader.Object.Position) > Near;
        if (setClump)
            aiSkillHandler.WalkTo(leader.Object.Position);
    }

    private void FightAsTold()
    {
        setFire = targetCs.IsStanding();
        if (!setFire)
            return;
        thisCs.SetAttackTargetTo(targetCs);
        CastOrStrike();
    }

    private void Guard()
    {
        if (!IsFoe(targetCs) || (foundTime -= Time.Delta) < 0)
        {
            foundTime = SearchSeconds;
            targetCs = CharacterManager.GetOrCreate().GetAttackTarget(Sight, thisCs);
        }

        thisCs.SetAttackTargetTo(targetCs);
        if (isAttack && targetCs != null && !LooksOn)
            CastOrStrike();
        else if (DistanceTo(bornPosition) > AtPost)
            aiSkillHandler.WalkTo(bornPosition);
        else
            Wait();
    }

    /// <summary>Who is hurt uses the time to rest.</summary>
    private void Wait()
    {
        aiSkillHandler.Stand(true);
        if (thisCs.hpPercent < RestsBelow)
            aiSkillHandler.Restore();
    }
}

/// <summary>A hero in the endless trial.</summary>
public partial class EndlessTrialHeroAI : StationedHeroAI
{
    private CharacterState? mainPlayer;

    protected override CharacterState? Leader => mainPlayer;

    public override void SetOtherPlayer(CharacterState? mMainPlayer, CharacterState? mOtherPlayer)
    {
        if (mMainPlayer != null)
            mainPlayer = mMainPlayer;
    }
}

/// <summary>A hero who defends a wall. All of them come to the same leader.</summary>
public partial class TDHeroAI : StationedHeroAI
{
    private const float Wide = 12;

    private static CharacterState? mainPlayer;

    protected override CharacterState? Leader => mainPlayer;

    protected override bool HeedsTaunts => false;

    protected override bool LooksOn => SceneBaseManager.instance.Alive() is { Sight.AsksForBlows: true };

    /// <summary>From the third chapter on it also goes to foes at the towers: those keep off fewer there.</summary>
    protected override float Sight => StoryRules.IsEarly ? base.Sight : Wide;

    public override void SetOtherPlayer(CharacterState? mMainPlayer, CharacterState? mOtherPlayer) => SetMainPlayer(mMainPlayer);

    public void SetMainPlayer(CharacterState? mMainPlayer)
    {
        if (mMainPlayer != null)
            mainPlayer = mMainPlayer;
    }
}
