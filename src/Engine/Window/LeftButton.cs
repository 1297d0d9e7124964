using System.Collections.Concurrent;
using System.Numerics;
using System.Runtime.InteropServices;

namespace Harbour.Engine;

/// <summary>
/// A press or release of the left mouse button, at a point of the window in real pixels from its upper left corner.
/// </summary>
internal readonly record struct ButtonChange(bool IsDown, Vector2 Position);

/// <summary>
/// Hears each press of the left mouse button from the window system, in order. The drawing library only keeps how the button
/// stood when it last looked: a press that began and ended during a long frame would be lost.
/// </summary>
internal static unsafe partial class LeftButton
{
    private const int ButtonPress = 4;
    private const int ButtonRelease = 5;
    private const byte Left = 1;

    private static readonly ConcurrentQueue<ButtonChange> Changes = new();
    private static readonly nint Own = (nint)(delegate* unmanaged<nint, nint, byte*, int>)&Read;

    /// <summary>What reads the events for the drawing library, by their kind.</summary>
    private static readonly nint[] Readers = new nint[ButtonRelease + 1];

    /// <summary>Begins to listen to the open window. False where the window system can't be heard.</summary>
    public static bool Listen()
    {
        Changes.Clear();
        try
        {
            var display = CurrentDisplay();
            if (display == 0)
                return false;
            foreach (var kind in (ReadOnlySpan<int>)[ButtonPress, ButtonRelease])
            {
                var before = SetReader(display, kind, Own);
                if (before != Own)
                    Readers[kind] = before;
            }

            return true;
        }
        catch (Exception missing) when (missing is DllNotFoundException or EntryPointNotFoundException)
        {
            return false;
        }
    }

    /// <summary>The next change that nobody has taken yet.</summary>
    public static bool TryTake(out ButtonChange change) => Changes.TryDequeue(out change);

    /// <summary>
    /// Called for each event as it arrives, with its 32 bytes: kind, button, ..., and the place in the window from 24 on.
    /// </summary>
    [UnmanagedCallersOnly]
    private static int Read(nint display, nint result, byte* wire)
    {
        var kind = wire[0] & 0x7F;
        if (wire[1] == Left)
            Changes.Enqueue(new ButtonChange(kind == ButtonPress, new Vector2(*(short*)(wire + 24), *(short*)(wire + 26))));
        return ((delegate* unmanaged<nint, nint, byte*, int>)Readers[kind])(display, result, wire);
    }

    [LibraryImport("libGL.so.1", EntryPoint = "glXGetCurrentDisplay")]
    private static partial nint CurrentDisplay();

    [LibraryImport("libX11.so.6", EntryPoint = "XESetWireToEvent")]
    private static partial nint SetReader(nint display, int kind, nint reader);
}
