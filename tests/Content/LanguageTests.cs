/*
 * Reads the text tables of the languages and compares them, and checks where a level number is put
 * into a phrase. Read sets the static DataDefine.languageType, by which the path of the table is
 * chosen, and returns the texts by id. That setting stays after the call, so whatever depends on
 * the language must set it first.
 */
using System.Text.Json;
using System.Text.RegularExpressions;
using Harbour.Engine;
using Harbour.Game;

namespace Harbour.Content.Tests;

/// <summary>What the texts of all languages have in common.</summary>
public sealed partial class LanguageTests : IDisposable
{
    /// <summary>Signs that are only written so in simplified Chinese.</summary>
    private const string Simplified = "这们对说时门吗还给让请级开东车书买见觉记谁谢过进远连边关长问间听话语读钱钟铁锚鱼鸟马龙灯号战图节欢乐样条桥极归当头实宝华单卖卫厅历压双发变";

    private readonly Host host = TestGame.Start(new InputDevice(), new TouchRouter());

    public void Dispose() => host.Dispose();

    /// <summary>What the game fills in, colours and the bars between lines.</summary>
    [Theory]
    [InlineData(LanguageType.chinese)]
    [InlineData(LanguageType.vietnam)]
    [InlineData(LanguageType.polish)]
    [InlineData(LanguageType.arabic)]
    [InlineData(LanguageType.cChinese)]
    public void Every_language_has_the_same_marks(LanguageType language)
    {
        var texts = Read(language);
        // Goes through the English ids: an id the other language lacks throws and so fails the
        // test, while extra ids there go unnoticed.
        Assert.Empty(Read(LanguageType.english).Where(text => !MarksOf(text.Value).SequenceEqual(MarksOf(texts[text.Key])))
            .Select(text => $"{text.Key}: {text.Value} / {texts[text.Key]}"));

        // Sorted, so word order may differ but number and kind may not: "{0} of {1}" matches "{1}:
        // {0}", but not "{0}".
        static IEnumerable<string> MarksOf(string text) => Mark().Matches(text).Select(static mark => mark.Value).Order(StringComparer.Ordinal);
    }

    /// <summary>A text that lacks its line shows the simplified one: content/balance/traditional.py drafts it.</summary>
    [Fact]
    public void Traditional_Chinese_is_written_throughout() =>
        Assert.Empty(Read(LanguageType.cChinese).Where(static text => text.Value.AsSpan().ContainsAny(Simplified)).Select(static text => $"{text.Key}: {text.Value}"));

    /// <summary>
    /// The last two cases share a language but put the number on different sides, so the words have
    /// to decide as well.
    /// </summary>
    [Theory]
    [InlineData(LanguageType.english, "Opens at level ", "Opens at level 12")]
    [InlineData(LanguageType.chinese, "级开放", "12级开放")]
    [InlineData(LanguageType.cChinese, "級開放", "12級開放")]
    [InlineData(LanguageType.cChinese, "等級 ", "等級 12")]
    public void A_level_stands_where_the_language_has_it(LanguageType language, string words, string text)
    {
        DataDefine.languageType = language;
        Assert.Equal(text, FerrowUtil.WithLevel(words, 12));
    }

    private static Dictionary<string, string> Read(LanguageType language)
    {
        DataDefine.languageType = language;
        // ToDictionary reads everything at once, before the language can change again, and throws
        // if an id occurs twice.
        return JsonDocument.Parse(Resources.Bytes(ChangeLanguage.GetLanguageconfigPath("jsondata/languageconfig"))!).RootElement.EnumerateObject()
            .ToDictionary(static text => text.Value.GetProperty("id").GetString()!, static text => text.Value.GetProperty("value").GetString()!);
    }

    /// <summary>
    /// Square brackets count only without spaces inside: "[N]" is a mark, "[two words]" is plain
    /// text.
    /// </summary>
    [GeneratedRegex(@"\{\d+\}|%d|&W|\||\[[^\]\s]*\]")]
    private static partial Regex Mark();
}
