using System.Numerics;
using Harbour.Engine;

namespace Harbour.Pack.Tests;

public class EffectCompilerTests
{
    /// <summary>
    /// Bob's accent is a red on purpose: asked for the side's colour, the compiler has to give his
    /// main tone instead.
    /// </summary>
    private const string Tones = "tones\n  all foe=#ff0000 gold=#ffff00\n  anybody accent=#00ff00\n  ann accent=#0000ff\n  bob main=#00ffff accent=#e8303a\n";

    [Fact]
    public void What_is_like_another_takes_other_tones_places_and_times()
    {
        // The start is paced first and moved after: .1 * 2 + .2 = .4, and last becomes .5 * 2 = 1.
        // The flight stays at .4, so neither start nor pace touches the clock.
        var effect = Build("ann/both", """
            effect burst
              clock fly .4
              floor disc side start .1 last .5; bits gold star count 6
            effect ann/both
              like burst self gold=foe star=leaf start .2 size 4 pace 2
            """);

        var (disc, bits) = (effect.Layers[0], effect.Layers[1]);
        Assert.Equal((EffectAnchor.Ground, new Vector3(0, 0, 1)), (disc.Anchor, disc.Colour));
        Assert.Equal((0.4f, 1f, 4f, 2f), (disc.Start, disc.Last, disc.Grow, disc.Many));
        Assert.Equal((BitShape.Leaf, new Vector3(1, 0, 0)), (bits.Shape, bits.Colour));
        Assert.Equal(0.4f, effect.Flight);
    }

    [Theory]
    [InlineData("ann/throw<", 1, true)]
    [InlineData("ann/throw>", 2, false)]
    [InlineData("ann/throw", 2, false)]
    public void What_flies_and_what_follows_can_be_had_alone(string name, int layers, bool isCarried)
    {
        // Throw and hit have three layers between them and no name yields three, so the counts
        // show that something is left out each time.
        var effect = Build(name, """
            effect ann/throw
              clock fly .5
              flight glow gold last 1
              target star gold start .5 last .2
            effect ann/hit
              target sparks gold last .3
            """);
        Assert.Equal((layers, isCarried), (effect.Layers.Count, effect.IsCarried));
    }

    [Fact]
    public void Colours_are_those_of_who_casts_it()
    {
        const string text = "effect rim\n  floor ring side\n";
        Assert.Equal(new Vector3(0, 1, 0), Build("rim", text).Layers[0].Colour);
        Assert.Equal(new Vector3(0, 0, 1), Build("rim@ann", text).Layers[0].Colour);
    }

    [Theory]
    [InlineData("main", 1, 0, 1)]
    [InlineData("accent", 1, 1, 1)]
    public void Units_strike_in_the_colours_of_their_body_unless_they_say_otherwise(string tone, float r, float g, float b)
    {
        // Main comes from the body and accent from the blows line, which wins over the body's
        // black. Gold stays the shared yellow although the crab has a blue one. The gloss of .8
        // does not dim the colour.
        const string crab = "unit crab\n  tones main=#ff00ff*.8 accent=#000000 gold=#0000ff\n  blows accent=#ffffff\n";
        var layers = Build("rim@crab", $"effect rim\n  floor ring {tone}; ring gold\n", crab).Layers;
        Assert.Equal((new Vector3(r, g, b), new Vector3(1, 1, 0)), (layers[0].Colour, layers[1].Colour));
    }

    [Fact]
    public void No_rim_is_red_and_strong_ones_belong_to_foes()
    {
        const string text = "effect rim\n  floor ring side last .5 wide .1\n";
        var (own, foe) = (Build("rim@bob", text).Layers[0], Build("rim@bob!", text).Layers[0]);
        Assert.Equal((new Vector3(0, 1, 1), new Vector3(0, 1, 1)), (own.Colour, foe.Colour));
        Assert.True(own.Last < foe.Last && own.Number(EffectKey.Wide) < foe.Number(EffectKey.Wide));
    }

    [Fact]
    public void The_same_text_gives_the_same_bytes()
    {
        const string text = "effect fall\n  floor solid crate size 1,.5\npiece crate\n  root box gold size .4 both\n";
        // The facets are checked as well, so that the equal bytes are known to include a piece's
        // geometry.
        Assert.Equal(Build("fall", text).Write(), Build("fall", text).Write());
        Assert.NotEmpty(Build("fall", text).Layers[0].Facets);
    }

    [Theory]
    [InlineData("  floor rin gold", "\"rin\" is none of")]
    [InlineData("  flor ring gold", "\"flor\" is none of")]
    [InlineData("  floor ring pearl", "no tone \"pearl\"")]
    [InlineData("  floor bits gold round", "\"round\" is none of")]
    [InlineData("  floor solid crate", "no \"piece crate\"")]
    [InlineData("  like other", "no \"effect other\"")]
    public void A_mistake_tells_its_line(string line, string message)
    {
        var mistake = Assert.Throws<SourceException>(() => Build("wrong", $"effect wrong\n  floor ring gold\n{line}\n"));
        Assert.Equal(("effects/test.txt", 3), (mistake.File, mistake.Line));
        Assert.Contains(message, mistake.Message);
    }

    private static Effect Build(string name, string text, string unit = "")
    {
        var kit = new DescriptionBook();
        // The unit goes into the kit under a monster's path, even when it is empty. The last
        // argument of Build below is the line that asks for the effect; mistakes in the text
        // itself name effects/test.txt.
        kit.Add("units/monsters/crab.txt", unit);
        var book = new DescriptionBook();
        book.Add("effects/test.txt", text);
        book.Add("effects/tones.txt", Tones);
        return EffectCompiler.Build(book, kit, name, new DescriptionLine(name, "effects/paths.tsv", 1));
    }
}
