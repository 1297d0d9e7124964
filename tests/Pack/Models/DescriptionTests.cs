/*
 * Builds unit a from texts with one mistake each and checks that the exception names the file, the
 * line and the exact words. The text is a file of its own beside the kit, so its lines count from
 * 1, blank ones included.
 */
namespace Harbour.Pack.Tests;

public class DescriptionTests
{
    [Theory]
    [InlineData("unit a\n  head box\n", 2, "word 3 is missing")]
    [InlineData("unit a\n\n  head box main size 1,x", 3, "\"x\" in \"1,x\" is no number")]
    [InlineData("unit a\n  head cone main", 2, "there is no shape \"cone\"")]
    [InlineData("unit a\n  nose box main", 2, "there is no bone \"nose\"")]
    [InlineData("unit a\n  head box mian", 2, "there is no tone \"mian\"")]
    [InlineData("unit a\n  wear hat", 2, "there is no \"piece hat\"")]
    [InlineData("unit a\n  tones main=red", 2, "\"red\" is no tone: write #rrggbb, #rrggbb*gloss or #rrggbb~")]
    [InlineData("unit a\n  head tube main path 0,0,0", 2, "\"path\" needs rows of 4 numbers")]
    [InlineData("unit a\n  stance dance", 2, "there is no \"pose dance\"")]
    [InlineData("  head box", 1, "a heading must come before this line")]
    [InlineData("unit a\nunit a", 2, "\"unit a\" stands in unit.txt:1 already")]
    public void A_mistake_names_its_line(string text, int line, string message)
    {
        // The book is filled inside the lambda, so a mistake may show itself while the text is
        // added or later while the unit is built.
        var mistake = Assert.Throws<SourceException>(() => UnitBuilder.Build(Samples.BookWith(text), "a"));
        // The whole message is compared; whoever rewords one has to change it here too.
        Assert.Equal(("unit.txt", line, message), (mistake.File, mistake.Line, mistake.Message));
    }
}
