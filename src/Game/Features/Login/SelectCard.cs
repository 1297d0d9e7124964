namespace Harbour.Game;

/// <summary>What a newcomer has chosen.</summary>
public static partial class SelectCard
{
    /// <summary>The area in which the account plays.</summary>
    public static string selectAreaId = "";

    /// <summary>The hero to begin with.</summary>
    public static long selectCardId;
}
