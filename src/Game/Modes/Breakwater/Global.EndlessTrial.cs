namespace Harbour.Game;

// The heroes of the endless trial, who keep their state from wave to wave.
public static partial class Global
{
    public static int[] endlessTrialFightHero = new int[6];

    /// <summary>Heroes as they came out of the last wave; they go before <see cref="endlessTrialFightHero"/>.</summary>
    public static HeroData?[] endlessTrialFightHeroData = new HeroData?[6];

    /// <summary>The heroes' state in the endless trial, as the server sent it.</summary>
    public static JsonMap endlessTrialHeroData = [];

    public static HeroData?[] endlessTrialFightTeam =>
        CheckArr(endlessTrialFightHeroData) ? endlessTrialFightHeroData : GetDatasFromLocalDict(endlessTrialFightHero);
}
