using System.Text;
using Harbour.Engine;

namespace Harbour.Game.Tests;

public sealed class LanguageTests : IDisposable, IResourceSource
{
    private readonly Dictionary<string, string> files = new()
    {
        ["jsondata/elanguageconfig"] = """{"a":{"id":88888,"value":"Yes"},"b":{"id":"two","value":"A\\nB\\t"},"c":{"id":88888,"value":"No"},"d":5}""",
        ["jsondata/languageconfig"] = """{"a":{"id":88888,"value":"是"}}""",
    };

    public LanguageTests()
    {
        Resources.Use(this);
        Switch(LanguageType.english);
    }

    public void Dispose() => Switch(LanguageType.english);

    public Func<byte[]>? Find(string key) => files.TryGetValue(key, out var text) ? () => Encoding.UTF8.GetBytes(text) : null;

    [Theory]
    [InlineData("88888", "Yes", "Yes")]
    [InlineData("two", "A\nB\\t", "A\\nB\\t")]
    [InlineData("0", "", "0")]
    [InlineData("#", "", "#")]
    [InlineData("gone", "", "")]
    [InlineData(null, "", "")]
    public void A_key_gives_its_text_to_the_game_and_to_widgets(string? key, string shown, string stored)
    {
        Assert.Equal(shown, TI18N.GetLang(key));
        Assert.Equal(stored, Localization.Get(key));
    }

    [Fact]
    public void A_language_is_read_when_the_last_one_was_dropped()
    {
        Assert.Equal("Yes", TI18N.GetLang(88888));
        DataDefine.languageType = LanguageType.chinese;
        Assert.Equal("Yes", TI18N.GetLang(88888));
        Switch(LanguageType.chinese);
        Assert.Equal("是", TI18N.GetLang(88888));
        Switch(LanguageType.polish);
        Assert.Equal("", TI18N.GetLang(88888));
    }

    [Theory]
    [InlineData(LanguageType.polish, "jsondata/Planguageconfig")]
    [InlineData(LanguageType.cChinese, "jsondata/Clanguageconfig")]
    [InlineData(LanguageType.None, "jsondata/languageconfig/more")]
    public void Each_language_has_its_path(LanguageType language, string path)
    {
        DataDefine.languageType = language;
        Assert.Equal(path, ChangeLanguage.GetLanguageconfigPath("jsondata/languageconfig/more"));
        Assert.Equal("alone", ChangeLanguage.GetLanguageconfigPath("alone"));
    }

    private static void Switch(LanguageType language)
    {
        DataDefine.languageType = language;
        Global.languageConfigDic = null;
    }
}
