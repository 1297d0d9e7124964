using Harbour.Engine;

namespace Harbour.Game;

// Texts of the player's language, and where labels stand in it.
public static partial class Global
{
    /// <summary>The texts of the player's language by key; null until they are read.</summary>
    [OutlivesAccount] public static Dictionary<string, string>? languageConfigDic;

    /// <summary>Where labels stand in the player's language, by key; null until it is read.</summary>
    [OutlivesAccount] public static Dictionary<string, LabelConfig>? labelConfigDic;
}
