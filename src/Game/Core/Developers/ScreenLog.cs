/*
 * Each frame joins the log's last entries into one text and hands it to a ScreenText; with the
 * display switched off it hands over an empty text, which hides the label.
 */
using Harbour.Engine;
using static Harbour.Game.GameDebugLog;

namespace Harbour.Game;

/// <summary>Shows developers who switched that on the latest lines of the <see cref="GameDebugLog"/>.</summary>
public sealed class ScreenLog : Component
{
    private const int LinesSeen = 30;

    /// <summary>Pictures a second and ping stand above.</summary>
    private const int BelowNumbers = 100;

    /// <summary>
    /// TextOf looks levels up unchecked, so a level without an entry here would throw.
    /// </summary>
    private static readonly Dictionary<LogLevel, LevelSetting> Levels = new()
    {
        [LogLevel.Normal] = new("Normal: ", "ffffff"),
        [LogLevel.Warning] = new("Warning: ", "ff8000"),
        [LogLevel.Error] = new("Error: ", "ff0000"),
        [LogLevel.Exception] = new("Exception: ", "ff0080"),
    };

    private readonly ScreenText shown = new("Log", logRect.X + 10, logRect.Y + BelowNumbers, 16);

    protected override void OnFrame() =>
        shown.Show(DataDefine.isShowLogOnScreen ? string.Join('\n', logs.TakeLast(LinesSeen).Select(TextOf)) : "", Colour.White);

    /// <summary>
    /// Only the message is escaped, since the title's colour tags must stay markup: an error starts
    /// with "[ff0000]Error: [-]".
    /// </summary>
    private static string TextOf(LogContent line) =>
        $"[{Levels[line.Level].TitleColor}]{Levels[line.Level].Title}[-]{Label.Escape(line.Msg)}";
}
