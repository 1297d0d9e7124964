using System.Numerics;

namespace Harbour.Game;

/// <summary>What minds on courts know of those whom they could fight.</summary>
internal static class CourtFoes
{
    private const float NearlyDown = 0.2f;

    /// <summary>A tower that needs only a little more.</summary>
    public static bool IsNearlyDown(CharacterState unit) => unit.state == Modestatus.Tower && unit.hpPercent < NearlyDown;

    /// <summary>
    /// Goes through foes one by one: the first who is a hero, or a tower that is nearly down, is taken; without them whoever is
    /// nearest.
    /// </summary>
    public struct Choice(CharacterState fighter)
    {
        private float least = float.MaxValue;

        public CharacterState? Best { get; private set; }

        /// <returns>Nobody else needs to be looked at.</returns>
        public bool EndsWith(CharacterState foe)
        {
            var isWanted = BattleUtil.IsHeroTarget(foe) || IsNearlyDown(foe);
            var distance = isWanted ? 0 : Vector3.DistanceSquared(foe.Object.Position, fighter.Object.Position);
            if (isWanted || distance < least)
                (Best, least) = (foe, distance);
            return isWanted;
        }
    }
}

/// <summary>
/// In a match heroes who fight by themselves take a breath after each cast: four skills at one stroke leave nobody time for an
/// answer.
/// </summary>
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
