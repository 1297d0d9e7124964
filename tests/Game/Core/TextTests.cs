/*
 * Checks the text helpers: StringEnricher, which fills "[@...]" placeholders from registered
 * getters and functions, and the static helpers of StringUtil and FerrowUtil. xUnit builds a new
 * instance of the class for each case, so registrations and logged errors do not carry over from
 * one case to the next. The language is static, however, so Dispose has to put it back. Most cases
 * pair an input with its exact output, and failures are checked through the log or the message of
 * the exception.
 */
using Harbour.Engine;

namespace Harbour.Game.Tests;

public class TextTests : IDisposable
{
    private readonly Host host = new();
    private readonly LogLines log = new();
    private readonly StringEnricher enricher = new();

    public void Dispose()
    {
        log.Dispose();
        host.Dispose();
        // Left on chinese, the language would change the amounts that later tests expect.
        DataDefine.languageType = LanguageType.english;
    }

    /// <summary>
    /// The rows go from plain text to nested calls. Brackets without "@" stay as they are, and
    /// words after a name are kept, so "[@$count items]" gives "15 items". Arguments are worked out
    /// before the call: the inner Join(1,2) gives "1;2", and the outer one joins it to 15 as
    /// "15;1;2".
    /// </summary>
    [Theory]
    [InlineData("no placeholder [here]", "no placeholder [here]")]
    [InlineData("[@$count] items", "15 items")]
    [InlineData("[@$count items]", "15 items")]
    [InlineData("[@hello world]", "hello world")]
    [InlineData("[@Join($count, b)]", "15; b")]
    [InlineData("[@Join(\"a,b\", c)]", "\"a,b\"; c")]
    [InlineData("[@Join([@$count],Join(1,2))]", "15;1;2")]
    [InlineData("[@Join()]", "")]
    [InlineData("[@Twice(21)] and [@Twice([@$count])]", "42 and 30")]
    public void Placeholders_are_filled(string text, string expected)
    {
        enricher.RegisterStringGetter(static name => name == "count" ? "15" : null);
        enricher.RegisterFunction("Join", static (string[] parts) => string.Join(";", parts));
        enricher.RegisterFunction("Twice", static (long number) => (number * 2).ToString());
        Assert.Equal(expected, enricher.EnrichString(text));
        Assert.Empty(log.Errors);
    }

    /// <summary>
    /// The names imitate placeholders, calls, an argument that closes its call early, colour marks
    /// and two special characters. Their escaped form has to come out whether a name is filled in
    /// directly or passes through a function.
    /// </summary>
    [Theory]
    [InlineData("[@$name]")]
    [InlineData("$name")]
    [InlineData("Secret(1)")]
    [InlineData("a), Secret(1")]
    [InlineData("\uFFFF0\uFFFE")]
    [InlineData("\uFFFF7\uFFFE")]
    [InlineData("[ff0000]red[-]")]
    public void What_a_player_typed_is_never_expanded_nor_read_as_marks(string name)
    {
        var shown = Label.Escape(name);
        enricher.RegisterStringGetter(_ => name);
        // Registered so that a name read as a call would show up as "secret" in the result.
        enricher.RegisterFunction("Secret", static (int _) => "secret");
        enricher.RegisterFunction("Bold", static (string text) => $"<{text}>");
        Assert.Equal($"<{shown}> wins, {shown}!", enricher.EnrichString("[@Bold([@$name])] wins, [@$name]!"));
        Assert.Equal($"<{shown}>", enricher.EnrichString("[@Bold($name)]"));
    }

    /// <summary>
    /// The index counts from 0 within the statement: in "f(1,,2)" the second comma is the character
    /// at 4.
    /// </summary>
    [Theory]
    [InlineData("f(1,,2)", "unexpected char ',', at index : 4")]
    [InlineData("f(1, )", "unexpected char ')', at index : 5")]
    [InlineData("f (1)", "Statement not finished !")]
    [InlineData("f(1", "Statement not finished !")]
    [InlineData(")", "unexpected char ')', at index : 0")]
    public void Malformed_statements_fail(string statement, string message) =>
        Assert.Equal(message, Assert.Throws<FormatException>(() => enricher.GetString(statement)).Message);

    [Fact]
    public void Unknown_names_and_bad_arguments_are_logged()
    {
        enricher.RegisterFunction("Twice", static (long number) => (number * 2).ToString());
        // One bad placeholder does not stop the rest: an unknown getter name falls back to the
        // name itself, while a bad argument and an unknown function leave nothing.
        Assert.Equal("count, , .", enricher.EnrichString("[@$count], [@Twice(abc)], [@Nothing(1)]."));
        Assert.Equal(
            [
                "Cannot find string value of 'count' !",
                "fail to parse 'abc' into Long",
                "cannot find matched command : Nothing(1)",
            ],
            log.Errors);

        // The calculator gets arguments that do not parse as numbers. Its 21.9 is cut to 21 for
        // the long parameter and doubled to 42; rounding would give 44.
        enricher.calculator = static _ => 21.9;
        Assert.Equal("42", enricher.EnrichString("[@Twice(abc)]"));
    }

    [Fact]
    public void Functions_that_can_not_be_called_are_refused()
    {
        // Refused are a result that is no string, an array that is not the last parameter, a
        // DateTime parameter and an empty name.
        Assert.False(enricher.RegisterFunction("f", static () => 1));
        Assert.False(enricher.RegisterFunction("f", static (int[] a, int b) => ""));
        Assert.False(enricher.RegisterFunction("f", static (DateTime time) => ""));
        Assert.False(enricher.RegisterFunction("", static () => ""));
        Assert.True(enricher.RegisterFunction("f", static () => "first"));
        // A second function under a taken name returns true, yet f() still calls the first.
        Assert.True(enricher.RegisterFunction("f", static () => "second"));
        Assert.Equal("first", enricher.GetString("f()"));
        Assert.Equal(5, log.Errors.Count);
    }

    [Fact]
    public void Parts_of_texts_end_where_the_text_ends()
    {
        // The length comes before the start: six characters from index 3 leave just "4" of "1234"
        // and nothing of "12".
        Assert.Equal("4", StringUtil.SubString("1234", 6, 3));
        Assert.Equal("", StringUtil.SubString("12", 6, 3));
        // The range picks the text to look for, here "abc", and both places where it occurs are
        // replaced.
        Assert.Equal("xyzxyz", StringUtil.StrReplace("abcabc", "xyz", 0, 3));
        Assert.Equal("ab", StringUtil.StrRemove("abcd", 2, 9));
        Assert.Equal("aBCd", StringUtil.ToUpper("abcd", 1, 2));
        Assert.Equal(["a", "b", ""], StringUtil.SplitString("a|b|", '|'));
        Assert.Equal(["a", "1", "b", "2"], StringUtil.Params2Array("a=1;b=2;"));
        // A last ";" is allowed, but one pair without "=" empties the whole result.
        Assert.Empty(StringUtil.Params2Array("a=1;b"));
    }

    /// <summary>
    /// The row with a line break matters because "$" in a .NET pattern also matches before a final
    /// one.
    /// </summary>
    [Theory]
    [InlineData("192.168.0.1", true)]
    [InlineData("256.1.1.1", false)]
    [InlineData("1.2.3", false)]
    [InlineData("1.2.3.4.5", false)]
    [InlineData("1.2.3.4.", false)]
    [InlineData("1.2.3.4\n", false)]
    public void Addresses_are_told_from_other_texts(string text, bool isOne) =>
        Assert.Equal(isOne, StringUtil.ValidationIsIPAddress(text));

    [Fact]
    public void Numbers_in_texts_never_fail()
    {
        Assert.Equal("ab3", FerrowUtil.MoreStringFormat("a", "b", null, 3));
        Assert.Equal("0.3 0.1", FerrowUtil.MoreStringFormat("", 0.1 + 0.2, " ", 0.1f));
        Assert.Equal(0, FerrowUtil.StringToInt("12x"));
        Assert.Equal(0u, FerrowUtil.StringToUInt("-1"));
        // Numbers out of range stop at the nearest limit instead of wrapping round: 1L << 32 is
        // one more than uint.MaxValue.
        Assert.Equal(int.MaxValue, FerrowUtil.LongToInt(3_000_000_000));
        Assert.Equal(uint.MaxValue, FerrowUtil.LongToUInt(1L << 32));
        Assert.Equal(0u, FerrowUtil.LongToUint(-5));
        Assert.Equal(1.5f, FerrowUtil.StringToFloat("1.5"));
        Assert.Equal(0f, FerrowUtil.StringToFloat("x"));
    }

    /// <summary>
    /// English amounts are cut, so 1999 is "1.9K". In Chinese, 199,999,999 becomes "2.0亿" but
    /// 12,345,678,901 becomes "123.4亿", so neither plain cutting nor plain rounding passes both
    /// rows.
    /// </summary>
    [Theory]
    [InlineData(999, "999", "999")]
    [InlineData(1999, "1.9K", "1999")]
    [InlineData(999_999, "999.9K", "99万")]
    [InlineData(1_234_567, "1.2M", "123万")]
    [InlineData(123_456_789, "123.4M", "1.2亿")]
    [InlineData(199_999_999, "199.9M", "2.0亿")]
    [InlineData(12_345_678_901, "12.3B", "123.4亿")]
    [InlineData(-5000, "-5000", "-5000")]
    public void Amounts_are_cut_to_a_few_characters(long amount, string english, string chinese)
    {
        Assert.Equal(english, FerrowUtil.ToFomatMomey(amount));
        DataDefine.languageType = LanguageType.chinese;
        Assert.Equal(chinese, FerrowUtil.ToFomatMomey(amount));
    }
}
