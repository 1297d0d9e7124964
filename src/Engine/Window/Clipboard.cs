using Raylib_cs;

namespace Harbour.Engine;

/// <summary>What players copy and paste: the desktop's clipboard, or without a window one of the game's own.</summary>
public static class Clipboard
{
    private static string own = "";

    public static string Text
    {
        get => Window.Current is null ? own : Raylib.GetClipboardText_();
        set
        {
            own = value;
            if (Window.Current is not null)
                Raylib.SetClipboardText(value);
        }
    }
}
