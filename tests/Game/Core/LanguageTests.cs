/*
 * Checks how a key becomes text in the player's language, on labels and in panels. The class is
 * its own resource source: Resources.Use(this) sends lookups to the small table in files. The
 * language lies in DataDefine.languageType and the texts read for it in Global.languageConfigDic;
 * both are static, so Switch sets them together and Dispose goes back to English. Tests that need
 * scene objects or stored settings open a Host and register the source again.
 */
using System.Text;
using Harbour.Engine;

namespace Harbour.Game.Tests;

public sealed class LanguageTests : IDisposable, IResourceSource
{
    /// <summary>
    /// Two English entries share the id 88888, and the first one wins. Ids may be numbers or
    /// strings, and "d" is no entry at all and must be passed over. Polish has no table here, and
    /// the layout exists for English alone.
    /// </summary>
    private readonly Dictionary<string, string> files = new()
    {
        ["jsondata/elanguageconfig"] = """{"a":{"id":88888,"value":"Yes"},"b":{"id":"two","value":"A\\nB\\t"},"c":{"id":88888,"value":"No"},"e":{"id":102233,"value":"Gifts"},"d":5}""",
        ["config/elabelconfiglanguage"] =
            """<files><label key="two" posX="10" posY="5" fontSize="30" overflow="1" alignment="2" sizeX="200" sizeY="40" spacingX="2.5" /></files>""",
        ["jsondata/languageconfig"] = """{"a":{"id":88888,"value":"是"}}""",
    };

    public LanguageTests()
    {
        Resources.Use(this);
        Switch(LanguageType.english);
    }

    public void Dispose() => Switch(LanguageType.english);

    /// <summary>
    /// A known key gives a function that makes the bytes when called; null says that the source
    /// does not have the resource.
    /// </summary>
    public Func<byte[]>? Find(string key) => files.TryGetValue(key, out var text) ? () => Encoding.UTF8.GetBytes(text) : null;

    /// <summary>
    /// The table holds a backslash and an n. GetLang turns the pair into a line break but leaves
    /// the \t pair, while Localization hands out the text as stored. "0" and "#" mean no text to
    /// the game, yet widgets get them back unchanged.
    /// </summary>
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
        // Changing the language alone has no effect while the texts already read are kept; Switch
        // drops them, and the next lookup reads the other table.
        Assert.Equal("Yes", TI18N.GetLang(88888));
        Switch(LanguageType.chinese);
        Assert.Equal("是", TI18N.GetLang(88888));
        Switch(LanguageType.polish);
        // A language without a table gives empty text and does not fall back on the one before.
        Assert.Equal("", TI18N.GetLang(88888));
    }

    /// <summary>
    /// A language with a letter gets it in front of the file name, and whatever follows is cut off.
    /// None leaves the path whole, and a path without a slash comes back untouched in every case.
    /// </summary>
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

    /// <summary>The stored number is the language's; anything else leaves the language that the build starts in.</summary>
    [Theory]
    [InlineData("3", LanguageType.arabic)]
    [InlineData("5", LanguageType.cChinese)]
    [InlineData("7", LanguageType.english)]
    [InlineData("Klingon", LanguageType.english)]
    [InlineData("", LanguageType.english)]
    public void The_players_choice_outlasts_the_game(string stored, LanguageType expected)
    {
        var home = Directory.CreateTempSubdirectory("language").FullName;
        // The first host writes the choice and is closed. The second shares nothing with it but
        // the home directory, so the choice must have been stored there.
        using (new Host(new HostOptions { Home = home }))
            ChangeLanguage.IOWriteLanguage(stored);
        using (new Host(new HostOptions { Home = home }))
        {
            Resources.Use(this);
            // English is set by hand so that a different language afterwards can come only from
            // Begin.
            Switch(LanguageType.english);
            ChangeLanguage.Begin();
            Assert.Equal(expected, DataDefine.languageType);
            Assert.Equal(expected == LanguageType.arabic, Mirroring.CoverUIByHorizontally);
            // Arabic alone turns the screens round, and it brings twelve panels that are exempt.
            Assert.Equal(expected == LanguageType.arabic ? 12 : 0, Mirroring.UnCoverPanelList.Count);
        }

        Directory.Delete(home, recursive: true);
    }

    [Fact]
    public void Labels_show_the_text_of_their_key_and_take_its_layout()
    {
        using var host = new Host();
        Resources.Use(this);
        ChangeLanguage.Begin();
        var label = new SceneObject("o").AddComponent<Label>();
        label.Text = "as drawn";
        label.Key = "unknown";
        // A key without text leaves what was drawn on the label.
        Assert.Equal("as drawn", label.Text);

        // The key is put together from "tw" and the name of the label's object, "o", which gives
        // "two".
        FerrowUtil.ToLocalization(label, "tw");
        Assert.Equal("A\nB\\t", label.Text);
        Assert.Equal((30, Overflow.Clamp, TextAlign.Centre, 200f, 2.5f), (label.FontSize, label.Overflow, label.Align, label.Width, label.Spacing.X));
        Assert.Equal(10, label.Object.LocalPosition.X);

        Switch(LanguageType.chinese);
        label.FontSize = 18;
        FerrowUtil.SetLabelConfig(label, "two");
        // Chinese has no layout for the key, so the size set by hand stays.
        Assert.Equal(18, label.FontSize);
    }

    [Theory]
    [InlineData(2, "Gifts")]
    [InlineData(1, "First gift")]
    public void The_citys_first_gift_is_called_otherwise_once_it_was_taken(int state, string name)
    {
        using var host = new Host();
        Resources.Use(this);
        playerData.GetInstance().selfData.fRecharge = state;
        // The entry stays inactive until label and text are in place, because the component does
        // its work when it is switched on.
        var entry = new SceneObject("Entry") { Active = false };
        var label = entry.AddComponent<Label>();
        label.Text = "First gift";
        entry.AddComponent<UIMajorCityDefaultPanleLocalizationCtrl>().firstChargeLabel = label;
        entry.Active = true;
        Assert.Equal(name, label.Text);
    }

    [Fact]
    public void The_city_rests_behind_the_bank()
    {
        using var host = new Host();
        var told = new List<bool>();
        // The model is told false when the bank appears and true when it is gone; a frame has to
        // run after either change for the news to arrive.
        ShowOrHideModel.ShowEvent = told.Add;
        var bank = new SceneObject("Bank");
        bank.AddComponent<UIChargePanelLocalizationCtrl>();
        host.Frame();
        bank.Destroy();
        host.Frame();
        Assert.Equal([false, true], told);
    }

    private static void Switch(LanguageType language)
    {
        DataDefine.languageType = language;
        // Without this the texts of the former language would go on being used.
        Global.languageConfigDic = null;
    }
}
