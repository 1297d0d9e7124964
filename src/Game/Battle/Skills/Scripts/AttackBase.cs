using Harbour.Engine;

namespace Harbour.Game;

/// <summary>When a strike or skill is asked for: at the command, or at the moment of its movement.</summary>
public enum AttackOccasion { Natural, Animator }

/// <summary>Turns a unit's commands and the moments of its movements into strikes and spells.</summary>
public partial class AttackBase(CharacterState cs)
{
    public CharacterState thisCs { get; } = cs;

    /// <summary>The way in for every command and moment.</summary>
    /// <param name="key">The movement: "attack1", "skill2"; none at a command.</param>
    public void Attack(AttackOccasion occasion, SkillNode skillNode, string? key) => NotYet.Built("AttackBase.Attack");
}

/// <summary>A hero without habits of their own.</summary>
public class HeroAttack(CharacterState cs) : AttackBase(cs);

/// <summary>A monster or boss without habits of its own.</summary>
public class MonsterAttack(CharacterState cs) : AttackBase(cs);

/// <summary>Who has which script.</summary>
public static class AttackScripts
{
    /// <summary>Heroes with habits of their own.</summary>
    private static readonly Dictionary<MobaObjectID, Func<CharacterState, AttackBase>> Heroes = [];

    /// <summary>Monsters and bosses with habits of their own, by model.</summary>
    private static readonly Dictionary<string, Func<CharacterState, AttackBase>> Others = [];

    public static AttackBase Make(CharacterState cs)
    {
        if (cs.mCurMobalId != MobaObjectID.None)
            return Heroes.TryGetValue(cs.mCurMobalId, out var hero) ? hero(cs) : new HeroAttack(cs);
        return Others.TryGetValue(cs.GetMobaName(), out var other) ? other(cs) : new MonsterAttack(cs);
    }
}
