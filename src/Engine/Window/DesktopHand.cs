using System.Numerics;
using System.Runtime.InteropServices;

namespace Harbour.Engine;

/// <summary>
/// Touches the window from outside, by way of the desktop, and lets go at once: for drive scripts that try what no touch from
/// inside can show. The pointer has to stand in the window.
/// </summary>
public static partial class DesktopHand
{
    private const int KeyPress = 2;
    private const int ButtonPress = 4;

    /// <summary>The left button, at a point in real pixels from the window's upper left corner.</summary>
    public static void Tap(Vector2 point) => Send(ButtonPress, _ => 1, point);

    /// <summary>A letter, or a key such as Enter or Escape: the desktop has these on a page of their own.</summary>
    public static void Strike(Key key) =>
        Send(KeyPress, display => KeyCode(display, key < Key.Space ? 0xFF00 | (int)key : (int)key), Vector2.Zero);

    private static void Send(int press, Func<nint, uint> detail, Vector2 at)
    {
        var display = OpenDisplay(null);
        if (display == 0)
            throw new NoScreenException("The desktop can't be reached.");
        var window = FindWindow(display);
        for (var kind = press; kind <= press + 1; kind++)
        {
            var change = new HandEvent { Kind = kind, Window = window, X = (int)at.X, Y = (int)at.Y, Detail = detail(display),
                IsSameScreen = 1 };
            _ = SendEvent(display, window, 0, 1 << (kind - 2), ref change);
        }

        _ = CloseDisplay(display);
    }

    /// <summary>The innermost window under the pointer.</summary>
    private static nint FindWindow(nint display)
    {
        var (window, inner) = (nint.Zero, RootWindow(display));
        while (inner != 0)
        {
            window = inner;
            _ = QueryPointer(display, window, out _, out inner, out _, out _, out _, out _, out _);
        }

        return window;
    }

    /// <summary>As the desktop lays it out.</summary>
    [StructLayout(LayoutKind.Explicit, Size = 192)]
    private struct HandEvent
    {
        [FieldOffset(0)] public int Kind;
        [FieldOffset(32)] public nint Window;
        [FieldOffset(64)] public int X;
        [FieldOffset(68)] public int Y;
        [FieldOffset(84)] public uint Detail;
        [FieldOffset(88)] public int IsSameScreen;
    }

    [LibraryImport("libX11.so.6", EntryPoint = "XOpenDisplay", StringMarshalling = StringMarshalling.Utf8)]
    private static partial nint OpenDisplay(string? name);

    [LibraryImport("libX11.so.6", EntryPoint = "XCloseDisplay")]
    private static partial int CloseDisplay(nint display);

    [LibraryImport("libX11.so.6", EntryPoint = "XDefaultRootWindow")]
    private static partial nint RootWindow(nint display);

    [LibraryImport("libX11.so.6", EntryPoint = "XQueryPointer")]
    private static partial int QueryPointer(
        nint display, nint window, out nint root, out nint child, out int rootX, out int rootY, out int x, out int y,
        out uint held);

    [LibraryImport("libX11.so.6", EntryPoint = "XKeysymToKeycode")]
    private static partial byte KeyCode(nint display, nint symbol);

    [LibraryImport("libX11.so.6", EntryPoint = "XSendEvent")]
    private static partial int SendEvent(nint display, nint window, int propagates, nint mask, ref HandEvent change);
}
