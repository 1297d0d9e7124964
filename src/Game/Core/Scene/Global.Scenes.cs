using Harbour.Engine;

namespace Harbour.Game;

// What a change of scene hands over.
public static partial class Global
{
    [OutlivesAccount] public static float LoadTime = 1;
    [OutlivesAccount] public static string LoadScenceName = "Anmaodao_KM2";

    /// <summary>Called when the loading screen is full, before the scene appears.</summary>
    [OutlivesAccount] public static Action? completed;
    [OutlivesAccount] public static Action? callBack;

    /// <summary>No scene has been loaded by the loading screen yet.</summary>
    [OutlivesAccount] public static bool IsFirstLoadingGame = true;

    /// <summary>The player comes into the city for the first time since login.</summary>
    public static bool firstIntoCity = true;

    /// <summary>The panel to open again in the city, then its parameters.</summary>
    public static object[]? backPanelParameter;
}
