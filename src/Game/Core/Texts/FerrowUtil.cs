using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Functions that the whole game shares.</summary>
public static partial class FerrowUtil
{
    /// <summary>The text of a key in the player's language; "0", "#" and the empty key stand for themselves.</summary>
    public static string GetLanguageConfigValue(string? key)
    {
        if (key is "0" or "#" or "")
            return key;
        NotYet.Built("FerrowUtil.GetLanguageConfigValue");
        return "";
    }

    /// <summary>Lays a label out as the player's language wants it.</summary>
    public static void SetLabelConfig(Label label, string key) => NotYet.Built("FerrowUtil.SetLabelConfig");
}
