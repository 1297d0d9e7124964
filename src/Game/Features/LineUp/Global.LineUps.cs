namespace Harbour.Game;

// All line-ups that there are.
public static partial class Global
{
    /// <summary>The hero stands in some line-up.</summary>
    public static bool IsHeroInBattleTeam(long heroID)
    {
        // Line-ups that are null are skipped. One that is missing from this list doesn't count, so
        // a new kind of line-up has to be added here.
        int[]?[] teams =
        [
            onEnBattleHero, minifightHero, adFightHero, ed1FightHero, ed2FightHero, ed3FightHero, ed4FightHero, ed5FightHero,
            arenaFightHero, throneFightHero, expeditionFightHero, friendFightHero, fightHero, endlessTrialFightHero,
            worldBossFightHero, societyBossFightHero, teamBossFightHero, throneEnemyHero,
        ];
        return Array.Exists(teams, t => t is not null && Array.Exists(t, id => id == heroID));
    }
}
