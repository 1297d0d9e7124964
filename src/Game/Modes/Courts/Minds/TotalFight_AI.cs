using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// One of the player's heroes in a fight over a point. By itself it holds its post there, fights who comes near, and runs home
/// when it is badly hurt; the player can call it or tell it whom to fight.
/// </summary>
public partial class TotalFight_AI : Player_ManyPeopleAI
{
    private const float fleeHpRate = 0.3f, AtPost = 0.3f, FarFromLeader = 2;

    /// <summary>Its place in the team.</summary>
    public int heroIndex;

    private PointSide? side;

    /// <summary>It is on its way home, and stays there until it is well.</summary>
    private bool backBlood;

    /// <summary>Who is far away comes to the steered hero first.</summary>
    public override void SetTarget(CharacterState? target)
    {
        backBlood = false;
        if (target == null || mainPlayer == null)
            return;
        if (DistanceTo(mainPlayer.Object.Position) > FarFromLeader)
            CharacterManager.GetOrCreate().SetAssembleOrderState(thisCs.heroId, true);
        base.SetTarget(target);
    }

    public override void Assemble()
    {
        backBlood = false;
        CharacterManager.GetOrCreate().SetAssembleOrderState(thisCs.heroId, true);
        base.Assemble();
    }

    /// <summary>
    /// Heroes first, then towers that are nearly down, then whoever is nearest; nobody under the hostile tower.
    /// </summary>
    public override CharacterState? GetAttackTarget(float radius)
    {
        var choice = new CourtFoes.Choice(thisCs);
        foreach (var unit in SceneBaseManager.instance.Alive()?.enemy ?? [])
        {
            if (BattleUtil.IsTargeted(thisCs, unit, radius) && !side!.IsUnderFire(unit.Object.Position) && !side.IsSafe(unit)
                && choice.EndsWith(unit))
                break;
        }

        return choice.Best;
    }

    /// <summary>The other side's heroes keep nothing back either.</summary>
    protected override bool Keeps(SkillNode skill) => false;

    protected override void OnStart()
    {
        if (SceneTotalPoints.instance.Alive() is { } court)
            side = new PointSide(court, thisCs.groupIndex);
    }

    protected override void OnFixedUpdate()
    {
        PassTime();
        if (side is null || thisCs.Rificule)
            return;
        if (!GameLibrary.CanControlSwitch(thisCs.pm) || side.IsAtHome(Object.Position) && thisCs.currentHp < thisCs.maxHp)
        {
            aiSkillHandler.Stand(true);
            return;
        }

        backBlood = thisCs.currentHp < thisCs.maxHp && (backBlood || thisCs.hpPercent < fleeHpRate);
        if (backBlood && side.Home != null)
        {
            aiSkillHandler.Restore();
            aiSkillHandler.WalkTo(side.Home.Position);
        }
        else if (IsRegrouping)
        {
            Regroup();
        }
        else
        {
            ChooseFoe();
            Act();
        }
    }

    private void ChooseFoe()
    {
        if (!IsTold && IsFree && GetAttackTarget(thisCs.TargetRange) is { } found)
            targetCs = found;
        if (targetCs != null && (targetCs.isDie || side!.IsUnderFire(targetCs.Object.Position) || side.IsSafe(targetCs)))
            targetCs = null;
        if (targetCs == null && IsFree && mainPlayer != null)
            targetCs = Shared(mainPlayer.attackTarget)
                ?? (mainPlayer.attackTarget == null ? Shared(otherPlayer.Alive()?.attackTarget) : null);
        thisCs.SetAttackTargetTo(targetCs);
        SetMainPlayerRedCircle(targetCs);
    }

    private CharacterState? Shared(CharacterState? target) =>
        BattleUtil.CantBeAttack(thisCs, target) || side!.IsSafe(target!) ? null : target;

    private void Act()
    {
        if (IsFoe(targetCs))
            CastOrStrike();
        else if (!side!.IsWaiting && side.PostOf(heroIndex, Object.Position) is { } post && DistanceTo(post) > AtPost)
            aiSkillHandler.WalkTo(post);
        else
            aiSkillHandler.Stand(true);
    }
}
