/*
 * Checks the whole-number gain that GainOf draws from two growth values and a level.
 */
namespace Harbour.Game.Tests;

/// <summary>What a promotion of a hero comes to.</summary>
public sealed class PromotionTests
{
    /// <summary>
    /// The growth rises by 0.5: 4.5 at level 9 becomes 4, 5.5 at level 11 becomes 6.
    /// </summary>
    [Theory]
    [InlineData("12.5", "13", 9, 4)]
    [InlineData("12.5", "13", 11, 6)]
    [InlineData("", "3", 2, 6)]
    public void Gains_of_a_star_are_rounded_to_the_even_neighbour(string before, string after, int level, long gain) =>
        Assert.Equal(gain, HeroAttriUpgradeModule.GainOf(before, after, level));
}
