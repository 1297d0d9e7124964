using Harbour.Engine;

namespace Harbour.Game;

/// <summary>A monster or boss. Some lay a curse on whom their first skill meets.</summary>
public class MonsterAttack(CharacterState cs) : AttackBase(cs)
{
    protected override void MagicAnimatorAttack1(SkillNode skillNode, string key)
    {
        Attack(key);
        if (thisCs.GetMobaName() is "gw_061" or "gw_246")
            GiveAll(skillNode);
    }

    /// <summary>The target gets all buffs of a row, whatever becomes of its effect.</summary>
    protected void GiveAll(SkillNode skillNode)
    {
        if (thisCs.attackTarget.Alive() is { isDie: false } target)
            target.AddBuffManager(skillNode, thisCs, WorthOf(skillNode));
    }

    /// <summary>Does something later in the battle, unless the unit has fallen by then.</summary>
    protected void WhileAlive(float seconds, Action action) => After(seconds, () =>
    {
        if (!thisCs.isDie)
            action();
    });
}
