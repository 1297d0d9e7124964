using System.Numerics;

namespace Harbour.Game;

/// <summary>What minds on courts know of those whom they could fight.</summary>
internal static class CourtFoes
{
    private const float NearlyDown = 0.2f;

    /// <summary>A tower that needs only a little more.</summary>
    public static bool IsNearlyDown(CharacterState unit) => unit.state == Modestatus.Tower && unit.hpPercent < NearlyDown;

    /// <summary>The first who is a hero, or a tower that is nearly down; without them whoever is nearest.</summary>
    public static CharacterState? Choose(CharacterState fighter, IEnumerable<CharacterState>? foes)
    {
        CharacterState? nearest = null;
        var least = float.MaxValue;
        foreach (var foe in foes ?? [])
        {
            if (BattleUtil.IsHeroTarget(foe) || IsNearlyDown(foe))
                return foe;
            var distance = Vector3.DistanceSquared(foe.Object.Position, fighter.Object.Position);
            if (distance < least)
                (nearest, least) = (foe, distance);
        }

        return nearest;
    }
}

/// <summary>In a match heroes who fight by themselves take a breath after each cast: four skills at one stroke leave nobody time for an answer.</summary>
internal struct CastPace
{
    private const float Breath = 1.5f;

    private bool hasCast;

    public void Keep(AISkillHandler skills)
    {
        if (skills.allSkillCD && !hasCast && BattleKind.Running.IsMatch)
            skills.Hold(Breath);
        hasCast = skills.allSkillCD;
    }
}
