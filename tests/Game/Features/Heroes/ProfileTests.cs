/*
 * Checks two static calculations: the reason number that ChangeName.FaultOf gives for a name, 0
 * meaning it is taken, and the total that UIRoleInfo.CountSkins draws from a set of heroes. Each
 * case runs with its own Host.
 */
using Harbour.Engine;

namespace Harbour.Game.Tests;

/// <summary>What the player's own page counts, and which names it takes.</summary>
public sealed class ProfileTests : IDisposable
{
    private readonly Host host = new();

    public void Dispose() => host.Dispose();

    [Theory]
    [InlineData("A", 101533)]
    [InlineData("Al", 0)]
    [InlineData("Harbour", 0)]
    [InlineData("Harbours", 101534)]
    [InlineData("1abc", 101531)]
    [InlineData("A b", 101532)]
    public void A_name_that_cant_be_is_refused_with_its_reason(string name, int reason) => Assert.Equal(reason, ChangeName.FaultOf(name));

    [Theory]
    [InlineData(new[] { 3, 1, 2 }, 3)]
    [InlineData(new[] { 1, 0 }, 0)]
    public void Outfits_count_beyond_the_first_of_each_hero(int[] owned, int count)
    {
        // Turns each number into a hero with that many skins: 3, 1, 2 give 2 + 0 + 1 = 3. A hero
        // with none adds 0, not -1.
        var heroes = owned.Select(static skins => new HeroData
        {
            haveSkinIDList = new(Enumerable.Range(1, skins).Select(i => KeyValuePair.Create((long)i, false))),
        });
        Assert.Equal(count, UIRoleInfo.CountSkins([.. heroes]));
    }
}
