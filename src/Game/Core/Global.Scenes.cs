namespace Harbour.Game;

/// <summary>What a change of scene hands over.</summary>
public static partial class Global
{
    public static float LoadTime;
    public static string LoadScenceName = "";

    /// <summary>Called when the loading screen is full, before the scene appears.</summary>
    public static Action? completed;
    public static Action? callBack;

    /// <summary>The player comes into the city for the first time since login.</summary>
    public static bool firstIntoCity;

    /// <summary>The panel to open again in the city, then its parameters.</summary>
    public static object[]? backPanelParameter;
}
