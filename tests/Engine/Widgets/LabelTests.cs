/*
 * Checks how a Label measures, wraps, shrinks and orders its text, and how MarkUp parts marks from
 * the letters that print. xUnit builds a new instance for each test case and disposes it
 * afterwards, so cases share neither host nor label. A label test sets overflow or size and then
 * Text, and reads the result at once through members such as PrintedSize or CharacterPositions;
 * only the group of captions needs a frame in between. The MarkUp tests build their own reader.
 */
using System.Numerics;

namespace Harbour.Engine.Tests;

public sealed class LabelTests : IDisposable
{
    private readonly Host host = new();
    /// <summary>
    /// Field initialisers run in the order they are written, so this must stay below the host: the
    /// scene object is then made while a host exists.
    /// </summary>
    private readonly Label label = new SceneObject("Label").AddComponent<Label>();

    public void Dispose() => host.Dispose();

    [Fact]
    public void A_free_label_has_its_new_size_in_the_call_that_sets_the_text()
    {
        var sizes = new List<float>();
        label.Overflow = Overflow.Free;
        label.Resized += () => sizes.Add(label.Width);
        label.Text = "Silver";
        label.Text = "Silver Harbour";
        // Setting the same text again must not raise Resized, hence two sizes from three
        // assignments.
        label.Text = "Silver Harbour";
        Assert.Equal(2, sizes.Count);
        Assert.True(sizes[1] > sizes[0] * 1.8f);
        Assert.Equal(label.PrintedSize, new Vector2(label.Width, label.Height));
    }

    [Theory]
    [InlineData("The harbour sleeps under a silver moon")]
    [InlineData("海港在银色的月光下沉睡着，灯塔为远方的船只守夜。")]
    [InlineData("ينام الميناء تحت قمر فضي وتحرس المنارة السفن البعيدة")]
    [InlineData("Aaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaaa")]
    public void A_text_wraps_within_its_width_and_loses_nothing(string text)
    {
        label.Width = 150;
        label.Text = text;
        Assert.True(label.LineCount > 1);
        Assert.True(label.PrintedSize.X <= 150);
        Assert.Equal(label.LineCount * 26, label.Height);
        // The last position is one past the final character, so its index equals the text's length
        // only if wrapping dropped nothing.
        Assert.Equal(text.Length, label.CharacterPositions()[^1].Index);
    }

    [Fact]
    public void Chinese_marks_never_begin_a_line()
    {
        // Four glyphs of 18 fit, which would leave the comma (index 4) to begin the second line.
        // The character before it (index 3) has to go down with it.
        label.Width = 18 * 4;
        label.Text = "银色海港，灯塔";
        var positions = label.CharacterPositions();
        Assert.Equal(positions[3].Position.Y, positions[4].Position.Y);
        Assert.NotEqual(positions[2].Position.Y, positions[3].Position.Y);
    }

    [Theory]
    [InlineData("花束炸成荆棘造成伤害。", 8)] // "伤害" stays whole
    [InlineData("花束炸成荆棘造成，好。", 9)]
    [InlineData("花束炸成荆棘在全镇第1", 9)]
    public void A_last_line_begins_with_a_whole_word(string text, int begins)
    {
        // Nine glyphs of 18 fit in 171. In the first case that would cut the word at 8 and 9 in
        // two, so the line ends one glyph early; in the others the break at 9 already stands.
        label.Width = 18 * 9.5f;
        label.Text = text;
        var positions = label.CharacterPositions();
        Assert.Equal(positions[0].Position.Y, positions[begins - 1].Position.Y);
        Assert.NotEqual(positions[0].Position.Y, positions[begins].Position.Y);
    }

    [Theory]
    [InlineData("六十只桶（精英）", 5, true)]
    [InlineData("六十只桶（精英和所有别的）", 5, false)]
    public void Short_brackets_stay_whole(string text, int inside, bool isWhole)
    {
        // Six glyphs fit. The short bracket (4 to 7) moves down whole, so the break falls after
        // index 3. The long one takes nine glyphs, more than a line, so it starts on the first
        // line and is split. Index ^2 is the closing bracket, as ^1 is the end position.
        label.Width = 18 * 6.5f;
        label.Text = text;
        var positions = label.CharacterPositions();
        Assert.Equal(isWhole, positions[3].Position.Y != positions[inside].Position.Y);
        Assert.Equal(isWhole, positions[^2].Position.Y == positions[inside].Position.Y);
    }

    [Theory]
    [InlineData("stars for 4 s now", 10, 12, true)]
    [InlineData("stars for 4 seconds", 10, 12, false)]
    [InlineData("所有来犯者眩晕4秒钟", 7, 8, true)]
    public void A_unit_stays_with_its_number(string text, int number, int unit, bool isTogether)
    {
        label.Text = text[..(number + 1)];
        // The width is taken from the text up to its number plus 4, so the number fits and the
        // unit does not. A short unit then pulls the number down with it, while a word such as
        // "seconds" wraps alone.
        label.Width = label.PrintedSize.X + 4;
        label.Text = text;
        var positions = label.CharacterPositions();
        Assert.Equal(isTogether, Math.Abs(positions[number].Position.Y - positions[unit].Position.Y) < 1);
    }

    /// <summary>
    /// Six or eight hex digits of either case make a colour, four do not. The letters of style
    /// marks are lower case, so [b] vanishes while [B] prints. Marks without a partner also take no
    /// room.
    /// </summary>
    [Theory]
    [InlineData("[2dd740][Name][-]", "[Name]")]
    [InlineData("[[A]VS[B]", "[[A]VS[B]")]
    [InlineData("[-][FF0000FF]a[00ff00]b[-]c", "abc")]
    [InlineData("[b]a[/b][u]b[/u][i]c", "abc")]
    [InlineData("[FF00]x]", "[FF00]x]")]
    public void Marks_take_no_room_and_other_brackets_print(string marked, string plain)
    {
        var marks = new MarkUp();
        marks.Read(marked);
        Assert.Equal(plain, marks.Text);
    }

    [Theory]
    [InlineData("[FF0000]Red")]
    [InlineData("[-]")]
    [InlineData("[b]")]
    [InlineData("-")]
    [InlineData("Rowan")]
    public void What_a_player_typed_prints_as_it_stands(string typed)
    {
        var marks = new MarkUp();
        // The typed text stands in brackets of its own, so an unescaped "-" would turn into the
        // closing mark [-] together with them.
        marks.Read($"[00FF00][{Label.Escape(typed)}][-]");
        Assert.Equal($"[{typed}]", marks.Text);
        Assert.All(marks.StyleOf, style => Assert.Equal(marks.StyleOf[0], style));
    }

    [Fact]
    public void Colours_end_with_their_mark_and_the_one_before_returns()
    {
        var marks = new MarkUp();
        // Colours nest: the first [-] returns from blue to red, the second to none, and the third
        // finds nothing to end and changes nothing.
        marks.Read("a[FF0000]b[0000FF]c[-]d[-]e[-]f");
        var (red, blue) = (new Colour(1, 0, 0), new Colour(0, 0, 1));
        Assert.Equal([null, red, blue, red, null, null], marks.StyleOf.Select(s => marks.Styles[s].Colour));
    }

    [Fact]
    public void Arabic_runs_to_the_left_and_numbers_in_it_to_the_right()
    {
        label.Overflow = Overflow.Free;
        label.Text = "درع 45 سيف";
        // Grouping keeps the first position of an index, so a repeated index cannot make
        // ToDictionary throw.
        var x = label.CharacterPositions().GroupBy(p => p.Index).ToDictionary(g => g.Key, g => g.First().Position.X);
        Assert.True(x[0] > x[4] && x[4] < x[5] && x[5] > x[7], "first word right, digits in order, last word left");
    }

    [Fact]
    public void A_number_stays_behind_the_Latin_word_that_it_belongs_to()
    {
        label.Overflow = Overflow.Free;
        label.Text = "مزايا VIP 3";
        var places = label.CharacterPositions().ToDictionary(p => p.Index, p => p.Position.X);
        // Though the line runs leftwards, the 3 joins the left-to-right run of VIP and so stands
        // right of its P.
        Assert.True(places[label.Text.IndexOf('P')] < places[label.Text.IndexOf('3')]);
    }

    [Fact]
    public void Arabic_lines_at_the_left_begin_below_each_other()
    {
        (label.Overflow, label.Align) = (Overflow.Free, TextAlign.Left);
        label.Text = "درع وسيف طويل\nدرع";
        var places = label.CharacterPositions().ToDictionary(p => p.Index, p => p.Position.X);
        // The first letter of an Arabic line is its rightmost. Equal X for a long and a short line
        // means that Left stands for the side where reading begins.
        Assert.Equal(places[0], places[label.Text.IndexOf('\n') + 1], 1.5f);
    }

    [Fact]
    public void A_free_text_without_room_for_all_its_words_takes_smaller_letters()
    {
        (label.Overflow, label.MaxLines, label.FontSize) = (Overflow.Free, 1, 40);
        var whole = label.Measure("Silver Harbour").X;
        // Letters scaled to this width would be near 40 * 0.85 = 34, inside the range checked
        // below.
        label.MaxWidth = whole * 0.85f;
        label.Text = "Silver Harbour";
        Assert.True(label.IsWhole && label.PrintedFontSize is >= 28 and < 40 && label.Width <= label.MaxWidth + 1);
    }

    [Fact]
    public void A_shrinking_text_takes_the_largest_size_that_fits()
    {
        label.Overflow = Overflow.Shrink;
        label.Resize(120, 30);
        label.FontSize = 40;
        label.Text = "Harbour";
        // The lower bound rules out a size that fits but is needlessly small.
        Assert.InRange(label.PrintedFontSize, 15, 21);
        Assert.True(label.IsWhole && label.PrintedSize.X <= 121);
    }

    [Fact]
    public void Captions_of_a_group_are_as_large_as_the_smallest_of_them()
    {
        var group = new SceneObject("Tabs", label.Object.Parent);
        group.AddComponent<SameLetters>();
        var captions = new[] { "Mail", "A longer name" }.Select(text =>
        {
            var caption = new SceneObject("Label", new SceneObject("Tab", group)).AddComponent<Label>();
            caption.Overflow = Overflow.Shrink;
            caption.Resize(100, 30);
            caption.Text = text;
            return caption;
        }).ToArray();
        host.Frame();
        Assert.True(captions[0].PrintedFontSize < captions[0].FontSize);
        Assert.Equal(captions[1].PrintedFontSize, captions[0].PrintedFontSize);

        // The shared size must also grow again once the long caption is gone, not only shrink.
        captions[1].Text = "Gifts";
        host.Frame();
        Assert.Equal(captions[0].FontSize, captions[0].PrintedFontSize);
    }

    [Fact]
    public void A_clamped_text_keeps_its_size_and_says_that_it_was_cut()
    {
        label.Overflow = Overflow.Clamp;
        // The height of 52 holds two lines of 26.
        label.Resize(100, 52);
        label.Text = "one two three four five six seven eight nine ten";
        Assert.Equal((2, 52f, false), (label.LineCount, label.Height, label.IsWhole));
    }
}
