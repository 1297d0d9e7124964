/*
 * Each fixed step sends the monster one of three ways: run home, step back to its place when it
 * has no target, or fight. An attack on one member reaches CallCamp, which offers the attacker to
 * the whole camp through CheckChangeTarget. backFlag joins the two paths: while it is set the
 * monster only runs home, and CallCamp passes it over.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Lives in a camp that only fights back, all together. Drawn too far away, it runs home, where nobody can hurt it, and recovers.</summary>
public partial class Monster_WildAI : BasePlayerAI
{
    private const float Haste = 2, HealSeconds = 0.1f, HealShare = 0.1f;

    private Home home;
    private bool backFlag;
    private float nextHeal;

    protected override void OnStart()
    {
        home = Home.Of(thisCs);
        thisCs.OnBeAttack += CallCamp;
    }

    protected override void OnFixedUpdate()
    {
        if (thisCs.Rificule)
            return;
        if (targetCs != null && targetCs.isDie)
            targetCs = null;
        // The |= keeps the flag set even when the monster is back within ChaseRange; RunHome
        // clears it once StepBack returns true.
        backFlag |= !BattleUtil.ReachPos(Object.Position, home.Place, thisCs.ChaseRange);
        if (backFlag)
            RunHome();
        else if (targetCs == null)
            home.StepBack(thisCs);
        else
            Fight();
    }

    private void Fight()
    {
        thisCs.SetAttackTargetTo(targetCs);
        CastOrStrike();
    }

    private void CallCamp(CharacterState attacker)
    {
        foreach (var mate in SceneBaseManager.instance.Alive()?.agents ?? [])
        {
            if (mate.groupIndex == thisCs.groupIndex && mate.CharData?.monsterAreaId == thisCs.CharData!.monsterAreaId
                && mate.GetComponent<Monster_WildAI>() is { backFlag: false } mind)
                mind.CheckChangeTarget(attacker);
        }
    }

    private void RunHome()
    {
        TakeTarget(null);
        thisCs.Invincible = true;
        thisCs.moveSpeed = thisCs.moveInitSpeed * Haste;
        backFlag = !home.StepBack(thisCs);
        // The countdown runs only during the run home. With 1000 maxHp each heal gives 100, passed
        // to Hp as a negative number.
        if ((nextHeal -= Time.Delta) > 0 || thisCs.currentHp >= thisCs.maxHp)
            return;
        nextHeal = HealSeconds;
        thisCs.Hp(-(int)(thisCs.maxHp * HealShare), HUDType.Cure, true, null, false);
    }
}
