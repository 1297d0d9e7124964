namespace Harbour.Game;

// How strong monsters are in a match.
public abstract partial class SceneMobaBase
{
    /// <summary>Matches measure their monsters by the player's first hero.</summary>
    public override float AttributeOf(MonsterData monster, AttrType type)
    {
        // Whoever comes through a skill, and not for the match, is what they are.
        if (!Kind.IsMatch || monster.fight <= 0)
            return base.AttributeOf(monster, type);
        const float toArmour = 10.5f, blows = 20;
        var armour = Formula.GetAttackLevelParamas(matchingLevel) / toArmour;
        if (type is AttrType.armor or AttrType.magic_resist)
            return armour;
        if (type is not (AttrType.hp or AttrType.attack or AttrType.magic))
            return base.AttributeOf(monster, type);
        var health = base.AttributeOf(monster, AttrType.hp);
        var force = Math.Max(base.AttributeOf(monster, AttrType.attack), base.AttributeOf(monster, AttrType.magic));
        var worth = (matchingCombat * monster.fight - 4 * armour) / (health + blows * force);
        return type == AttrType.hp ? MathF.Truncate(worth * health) : worth * force;
    }
}
