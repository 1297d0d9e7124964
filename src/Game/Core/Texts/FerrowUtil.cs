using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Functions that the whole game shares.</summary>
public static partial class FerrowUtil
{
    /// <summary>The text of a key as it is stored in the player's language; "0", "#" and the empty key stand for themselves.</summary>
    public static string GetLanguageConfigValue(string? key) => key is "0" or "#" or "" ? key : LanguageMgr.Find(key) ?? "";

    /// <summary>Lays a label out as the player's language wants it.</summary>
    public static void SetLabelConfig(Label label, string key) => NotYet.Built("FerrowUtil.SetLabelConfig");
}
