using Harbour.Engine;

namespace Harbour.Game;

/// <summary>The game's own texts in the player's language.</summary>
public static class TI18N
{
    public static string GetLang(int key) => GetLang(key.ToString());

    public static string GetLang(string key)
    {
        NotYet.Built("TI18N.GetLang");
        return "";
    }
}
