namespace Harbour.Game;

/// <summary>The player's choice of language, and where its resources lie.</summary>
public static partial class ChangeLanguage
{
    /// <summary>The player has changed the language in this run: tables are loaded anew.</summary>
    public static bool isInit;

    /// <summary>Puts the language's mark before the second piece of a path; what follows that piece is dropped.</summary>
    public static string GetLanguageconfigPath(string path)
    {
        string? mark = DataDefine.languageType switch
        {
            LanguageType.chinese => "",
            LanguageType.english => "E",
            LanguageType.vietnam => "Y",
            LanguageType.arabic => "A",
            LanguageType.polish => "P",
            LanguageType.cChinese => "C",
            _ => null,
        };
        return mark != null && path.Split('/') is [var folder, var name, ..] ? $"{folder}/{mark}{name}" : path;
    }

    public static XMLType GetXMLTypePath() => DataDefine.languageType switch
    {
        LanguageType.english => XMLType.ELabelConfigLanguage,
        LanguageType.vietnam => XMLType.YLabelConfigLanguage,
        LanguageType.arabic => XMLType.ALabelConfigLanguage,
        LanguageType.polish => XMLType.PLabelConfigLanguage,
        _ => XMLType.LabelConfigLanguage,
    };
}
