using System.Globalization;

namespace Harbour.Game;

/// <summary>The game's own texts in the player's language, ready to be shown; empty for an unknown key.</summary>
public static class TI18N
{
    public static string GetLang(int key) => GetLang(key.ToString(CultureInfo.InvariantCulture));

    public static string GetLang(string? key) => LanguageMgr.Instance.GetTextValue(key);
}

/// <summary>The widgets' look-up of texts, which leaves them as they are stored.</summary>
public static class Localization
{
    public static string Get(string? key) => FerrowUtil.GetLanguageConfigValue(key);
}
