using System.Globalization;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// The player's choice of language: kept in a file, in force from the start, and told to all that depends on it.
/// </summary>
public static class ChangeLanguage
{
    /// <summary>Panels that look the same in every language: heads-up displays, joysticks and effects.</summary>
    public static readonly IReadOnlyList<string> m_UnCoverUINameList =
    [
        "EasyTouchPanel", "MaskPanel", "PanelBtns", "PanelEasyTouch", "PanelUIEffects", "UITaskTracker",
        "teamboss", "UI_zhaohuan", "GuideMask", "UICreateName", "UIRewardTweenEffectPanel", "UILoading",
    ];

    // What the names of each language's own resources begin with, and the folders of its pictures that carry text.
    public const string CPath = "";
    public const string EPath = "E";
    public const string YPath = "Y";
    public const string APath = "A";
    public const string PPath = "P";
    public const string CCPath = "C";
    public const string CTexturePath = "Texture";
    public const string ETexturePath = "ETexture";
    public const string YTexturePath = "YTexture";
    public const string ATexturePath = "ATexture";
    public const string PTexturePath = "PTexture";

    /// <summary>The player has changed the language in this run: tables are loaded anew.</summary>
    public static bool isInit;

    private static string? ChoiceFile => Host.Current?.Options.Home is { } home ? Path.Combine(home, "Language.txt") : null;

    /// <summary>Brings the player's language into force. Called once, before the game shows its first text.</summary>
    public static void Begin()
    {
        DataDefine.languageType = IOReadLanguage();
        SetUICover();
        Label.StacksMarks = DataDefine.languageType == LanguageType.vietnam;
        Label.IsTraditional = DataDefine.languageType == LanguageType.cChinese;
        Label.Tone = Tones.Of;
        Label.Lookup = static key => LanguageMgr.Find(key) is null ? null : TI18N.GetLang(key);
    }

    /// <summary>
    /// Whenever the login scene begins. After a change of language all that was read in the old one is dropped and read anew.
    /// </summary>
    public static void InitLoad()
    {
        Begin();
        if (!isInit)
            return;
        ClearNode();
        DatasManager.Instance.JsonDataIsLoadOver = false;
        AudioController.Instance.PlayMusic(0, 1, "login", null, true);
        LanguageMgr.Instance.Init();
        DatasManager.Instance.ClearDatum();
        JsonDataLoadManager.Instance.StartLoadDatas(null);
    }

    /// <summary>The stored choice; without one the language that the build starts in, or the device's if that is open.</summary>
    public static LanguageType IOReadLanguage()
    {
        if (DataDefine.languageType == LanguageType.None)
            DataDefine.languageType = OfDevice(Device.Language);
        try
        {
            if (File.Exists(ChoiceFile) && File.ReadAllText(ChoiceFile) is { Length: > 0 } text)
            {
                if (int.TryParse(text, CultureInfo.InvariantCulture, out var stored) && stored >= 0
                    && Enum.IsDefined((LanguageType)stored))
                    return (LanguageType)stored;
                Log.Warning($"The choice of language can't be read: \"{text}\"");
            }
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"The choice of language can't be read: {exception.Message}");
        }

        return DataDefine.languageType;
    }

    /// <summary>Keeps the choice for later runs: the number of the language.</summary>
    public static void IOWriteLanguage(string text)
    {
        if (ChoiceFile is not { } file)
            return;
        try
        {
            Directory.CreateDirectory(Path.GetDirectoryName(file)!);
            File.WriteAllText(file, text);
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"The choice of language can't be saved: {exception.Message}");
        }
    }

    /// <summary>Puts the language's mark before the second piece of a path; what follows that piece is dropped.</summary>
    public static string GetLanguageconfigPath(string path) =>
        Mark() is { } mark && path.Split('/') is [var folder, var name, ..] ? $"{folder}/{mark}{name}" : path;

    /// <summary>Where a folder of sounds lies in the language. Both kinds of Chinese share theirs.</summary>
    public static string GetSoundPath(string path) => DataDefine.languageType == LanguageType.cChinese ? path : Mark() + path;

    /// <summary>A picture that carries text.</summary>
    public static Texture? GetTexture(string name) =>
        TexturePath() is { } folder ? Resources.Load<Texture>($"{folder}/{name}") : null;

    public static XMLType GetXMLTypePath() => DataDefine.languageType switch
    {
        LanguageType.english => XMLType.ELabelConfigLanguage,
        LanguageType.vietnam => XMLType.YLabelConfigLanguage,
        LanguageType.arabic => XMLType.ALabelConfigLanguage,
        LanguageType.polish => XMLType.PLabelConfigLanguage,
        _ => XMLType.LabelConfigLanguage,
    };

    /// <summary>Arabic turns the interface round, but neither faces nor things.</summary>
    private static void SetUICover()
    {
        var runsLeft = DataDefine.languageType == LanguageType.arabic;
        Mirroring.CoverUIByHorizontally = Mirroring.TextRTL = runsLeft;
        Mirroring.UnCoverPanelList = runsLeft ? [.. m_UnCoverUINameList] : [];
        foreach (var name in new[] { "Material", "Prop", "UIHeroHead" }.Where(n => runsLeft && Resources.Exists("Atlas/" + n)))
            Resources.Load<Atlas>("Atlas/" + name)?.KeepsSides = true;
    }

    /// <summary>
    /// Forgets what holds texts of the old language. What features know of the account went when it logged out.
    /// </summary>
    private static void ClearNode()
    {
        Global.languageConfigDic = null;
        GameLibrary.Instance().ItemStateList.Clear();
    }

    private static LanguageType OfDevice(string language) => language switch
    {
        "ar" => LanguageType.arabic,
        "zh" => LanguageType.chinese,
        "pl" => LanguageType.polish,
        _ => LanguageType.english,
    };

    /// <summary>What the names of the language's own resources begin with; null when there is no language.</summary>
    private static string? Mark() => DataDefine.languageType switch
    {
        LanguageType.chinese => CPath,
        LanguageType.english => EPath,
        LanguageType.vietnam => YPath,
        LanguageType.arabic => APath,
        LanguageType.polish => PPath,
        LanguageType.cChinese => CCPath,
        _ => null,
    };

    private static string? TexturePath() => DataDefine.languageType switch
    {
        LanguageType.chinese or LanguageType.cChinese => CTexturePath,
        LanguageType.english => ETexturePath,
        LanguageType.vietnam => YTexturePath,
        LanguageType.arabic => ATexturePath,
        LanguageType.polish => PTexturePath,
        _ => null,
    };
}
