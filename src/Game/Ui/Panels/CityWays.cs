using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// The ways from the city into its features. Where the player can't go they are told why: a locked function says what opens it.
/// </summary>
internal static class CityWays
{
    private const int NotOpen = 100347, Level = 100734;

    public static bool IsOpen(int function) => FunctionOpenMng.GetInstance().GetFunctionOpen(function);

    /// <summary>The level that opens the function, as short as a lock has room for.</summary>
    public static string OpensAt(int function) =>
        Tables.Row<UnLockFunctionNode>(function) is { } row
        ? FerrowUtil.WithLevel(TI18N.GetLang(Level), row.condition_parameter) : "";

    /// <summary>What opens the function, in words.</summary>
    public static string WhenOpen(int function) =>
        Tables.Row<UnLockFunctionNode>(function)?.limit_tip ?? TI18N.GetLang(NotOpen);

    /// <summary>Whether the function is open; if not, the player reads when it will be.</summary>
    public static bool Enter(int function)
    {
        if (IsOpen(function))
            return true;
        Control.ShowGUI(UIPanelID.UIPromptBox, [WhenOpen(function)]);
        return false;
    }

    /// <summary>Opens a panel over the whole screen.</summary>
    public static void Open(UIPanelID panel, params object?[] parameters) =>
        Control.ShowGUI(panel, EnumOpenUIType.Fullscreen, false, parameters);

    /// <summary>Opens a panel beside others.</summary>
    public static void OpenBeside(UIPanelID panel, params object?[] parameters) =>
        Control.ShowGUI(panel, EnumOpenUIType.HalfOrChild, false, parameters);
}
