namespace Harbour.Game;

/// <summary>The player's choice of language.</summary>
public static partial class ChangeLanguage
{
    /// <summary>The player has changed the language in this run: tables are loaded anew.</summary>
    public static bool isInit;
}
