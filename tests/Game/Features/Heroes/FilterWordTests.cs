/*
 * Fills the shared table of banned words, runs FilterWord over a text and checks both the masked
 * text and the words reported. The table is a process-wide singleton, so its rows are cleared
 * after each case. IllegalWords is read after Filter has run.
 */
using Oremond;

namespace Harbour.Game.Tests;

public class FilterWordTests : IDisposable
{
    private static readonly QvDataNodeTable<NastyWordsNode> Table = QvDataNodeTable<NastyWordsNode>.GetSingleton();

    public void Dispose() => Table.DataNodeList?.Clear();

    /// <summary>
    /// The shorter of two words is caught first, and spaces inside a word are masked with it. Found
    /// words are cut from the text as masked so far, hence "*c" after "ab". A word begun at the end
    /// of the text counts from two letters on: "zab" is masked, "za - " is not.
    /// </summary>
    [Theory]
    [InlineData("abc ab", "abc", "**c", "ab")]
    [InlineData("ab", "a b", "***", "a b")]
    [InlineData("ab", "Ab aB", "** aB", "Ab")]
    [InlineData("ab", "\uFF41b", "**", "\uFF41b")]
    [InlineData("x", "yxz", "y*z", "x")]
    [InlineData("abc", "zab", "z**", "ab")]
    [InlineData("abc", "zab - ", "z*****", "ab - ")]
    [InlineData("abc", "za - ", "za - ", "")]
    [InlineData("坏人 坏", "大坏 人!", "大***!", "坏,* 人")]
    [InlineData("ab ac", "abc", "***", "ab,*c")]
    [InlineData("ab ab", "", "", "")]
    public void Banned_words_are_masked(string words, string text, string masked, string found)
    {
        // The running count serves as the key, so the same word given twice becomes two rows.
        foreach (var word in words.Split(' '))
            Table.AddData(Table.DataNodeList?.Count ?? 0, new NastyWordsNode { word = word });
        var filter = new FilterWord { SourctText = text };
        Assert.Equal(masked, filter.Filter('*'));
        Assert.Equal(found, string.Join(',', filter.IllegalWords));
    }
}
