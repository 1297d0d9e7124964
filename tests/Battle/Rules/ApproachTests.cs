/*
 * Plays the approach of a foe towards a hero four units away, once with a hero who stays and once
 * with one who leaves marked ground in time. Meets sets up the pair, steps the approach frame by
 * frame and returns whether it has met the hero.
 */
using System.Numerics;
using Harbour.Client;
using Harbour.Engine;
using Harbour.Game;

namespace Harbour.Battle.Tests;

/// <summary>Foes come for a player who strikes from afar, each kind in its own way.</summary>
public sealed class ApproachTests : IDisposable
{
    private readonly Host host = TestGame.Start(EngineRoom.ForUnits);
    private readonly Fight fight;

    public ApproachTests() => fight = new Fight(running: host);

    public void Dispose()
    {
        fight.Dispose();
        host.Dispose();
    }

    /// <summary>Whoever stays where they were is met, and whoever steps aside in time isn't.</summary>
    [Theory]
    [InlineData("gw_001")]
    [InlineData("gw_002")]
    [InlineData("gw_003")]
    [InlineData("gw_020")]
    [InlineData("gw_073")]
    public void Who_stays_is_met(string kind)
    {
        Assert.True(Meets(kind, leaves: false));
        Assert.False(Meets(kind, leaves: true));
    }

    private bool Meets(string kind, bool leaves)
    {
        var hero = fight.Add("yx_014", 1, 10);
        var foe = fight.Add(kind, 0, 10);
        Fight.Put(foe, hero.Object.Position + new Vector3(0, 0, 4));
        CharacterManager.GetOrCreate().SetMainHero(hero);
        var health = hero.currentHp = hero.maxHp;
        var approach = Approach.Of(foe, hero);
        // Play is called once a frame until it reports the end, which must come within six
        // seconds.
        for (var end = Time.Seconds + 6; !approach.Play(); host.Frame())
        {
            Assert.True(Time.Seconds < end);
            // The hero leaves late: with a mark landing at 10.4 they move after 9.9, two units to
            // the side. This is asked again every frame, so a further mark is dodged too.
            if (leaves && EffectBossWarn.Shown.Any(mark => mark.Covers(hero.Object.Position) && mark.Lands < Time.Seconds + 0.5f))
                Fight.Put(hero, hero.Object.Position + new Vector3(2, 0, 0));
        }

        approach.End();
        Assert.Empty(EffectBossWarn.Shown);
        // What the approach says must agree with the hero's health, and no mark may be left after
        // End.
        Assert.Equal(approach.HasMet, hero.currentHp < health);
        return approach.HasMet;
    }
}
