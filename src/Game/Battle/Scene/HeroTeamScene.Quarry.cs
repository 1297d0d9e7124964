using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// Foes share themselves out among the team of a player who steers. Auto is met as ever: whoever is nearest takes all.
public abstract partial class HeroTeamScene
{
    /// <summary>So many paces further a foe walks for each other who is after the same hero already, and for whoever has just struck it.</summary>
    private const float Crowding = 0.9f, Grudge = 0.6f;

    /// <summary>Who is sturdy draws them on themselves from so many paces further.</summary>
    private const float Draws = 1.2f;

    /// <summary>Whom of the team such a foe goes for; null where they aren't shared out.</summary>
    internal CharacterState? QuarryOf(CharacterState foe, float radius)
    {
        if (!HasTeamwork)
            return null;
        CharacterState? best = null;
        var least = float.MaxValue;
        foreach (var hero in mCurHero)
        {
            if (!BattleUtil.IsTargeted(foe, hero, radius) || CostOf(foe, hero) is var cost && cost >= least)
                continue;
            (best, least) = (hero, cost);
        }

        return best;
    }

    /// <summary>Struck by one of the team, it turns on them if it would choose them now.</summary>
    internal bool? TurnsOn(CharacterState foe, CharacterState attacker, CharacterState now) =>
        !HasTeamwork || !mCurHero.Contains(attacker) || !mCurHero.Contains(now) ? null : CostOf(foe, attacker) - Grudge < CostOf(foe, now);

    private float CostOf(CharacterState foe, CharacterState hero)
    {
        var others = 0;
        foreach (var other in enemy)
        {
            if (other != null && other != foe && !other.isDie && other.attackTarget == hero)
                others++;
        }

        return Vector3.Distance(foe.Object.Position, hero.Object.Position) + others * Crowding - (IsSturdy(hero) ? Draws : 0);
    }

    private static bool IsSturdy(CharacterState hero) => hero.CharData is HeroData known && FormationUtil.HeroIsType(known, HeroDescribe.Tank);
}
