namespace Harbour.Server;

/// <summary>
/// How far a player is with what achievements, titles and others ask for, by the numbers of `Deeds`. Some of it is counted as it is done,
/// the rest is what the player has.
/// </summary>
internal static class Feats
{
    public const int Heroes = 3, AccountLevel = 5, Power = 6, HeroesOfStar = 7, HeroesOfColour = 8, GearOfColour = 11, RunesInPlace = 14, Pets = 16, Mounts = 17;

    // What only the festival asks for.
    public const int HeroesOfGrade = -1, PiecesOfColour = -2;

    /// <summary>The best place on the Gladiators' Stage: the lower, the better.</summary>
    public const int BestRank = 43;

    /// <summary>The first grade of each colour.</summary>
    private static readonly int[] Colours = [1, 2, 4, 7, 11, 16];

    /// <param name="least">From which star, colour or chapter on it counts, where that matters.</param>
    public static int CountOf(Turn turn, int deed, int least = 0) => deed switch
    {
        Heroes => turn.Of<Roster>().Heroes.Count,
        AccountLevel => turn.Ledger.Level,
        Power => turn.Of<Roster>().Heroes.Keys.Select(id => (int)HeroStrength.Of(turn, id).Power).DefaultIfEmpty().Max(),
        HeroesOfStar => turn.Of<Roster>().Heroes.Values.Count(hero => hero.Star >= least),
        HeroesOfColour => turn.Of<Roster>().Heroes.Values.Count(hero => Colours.Count(first => hero.Grade >= first) >= least),
        GearOfColour => turn.Of<Roster>().Heroes.Values.Select(hero => hero.Places.Count(place => place.Worn != 0 && Combining.ColourOf(place.Worn) >= least)).DefaultIfEmpty().Max(),
        HeroesOfGrade => turn.Of<Roster>().Heroes.Values.Count(hero => hero.Grade >= least),
        PiecesOfColour => turn.Of<Roster>().Heroes.Values.Sum(hero => hero.Places.Count(place => place.Worn != 0 && Combining.ColourOf(place.Worn) >= least)),
        RunesInPlace => turn.Of<RuneBook>().Pages.Values.Max(static page => page.Sites.Values.Count(static rune => rune != 0)),
        Pets => turn.Of<PetYard>().Kept.Count,
        Mounts => turn.Of<Stables>().Owned.Count,
        Deeds.Floors => turn.Of<Climb>().Floor,
        Deeds.Waves => turn.Of<Watch>().Best,
        Deeds.Mastered => turn.Of<Progress>().Stars.Count(won => won.Value[^1] == 1 && turn.Tables.Rows<LevelRow>("dungeons").GetValueOrDefault(won.Key)?.AsksForHand == true),
        Deeds.Chapters when least > 0 => turn.Of<Deeds>()[deed] >= least ? 1 : 0,
        _ => turn.Of<Deeds>()[deed],
    };

    /// <summary>Whether so much is reached: a count, then from what on it counts.</summary>
    public static bool IsReached(Turn turn, int deed, int[] wanted) => deed == BestRank
        ? turn.Of<StageRecord>().Best is > 0 and var place && place <= wanted[0]
        : CountOf(turn, deed, wanted.ElementAtOrDefault(1)) >= wanted[0];
}
