using System.Numerics;

namespace Harbour.Engine;

/// <summary>Keys and game-pad buttons. The numbers are those that the game's settings use.</summary>
public enum Key
{
    None = 0, Backspace = 8, Tab = 9, Enter = 13, Escape = 27, Space = 32,
    D0 = 48, D1, D2, D3, D4, D5, D6, D7, D8, D9,
    A = 97, B, C, D, E, F, G, H, I, J, K, L, M, N, O, P, Q, R, S, T, U, V, W, X, Y, Z,
    Delete = 127, Up = 273, Down, Right, Left, Home = 278, End,
    F1 = 282, F2, F3, F4, F5, F6, F7, F8, F9, F10, F11, F12,
    RightShift = 303, LeftShift, RightControl, LeftControl, RightAlt, LeftAlt,
    Pad0 = 330, Pad1, Pad2, Pad3, Pad4, Pad5, Pad6, Pad7, Pad8, Pad9,
    Pad23 = 353, Pad24 = 354, Pad27 = 357,
}

public enum TouchPhase { Began, Moved, Stationary, Ended, Cancelled }

/// <summary>A finger on the screen; on a desktop the held left button.</summary>
public readonly record struct Touch(int Id, TouchPhase Phase, Vector2 Position, Vector2 Delta);

/// <summary>
/// What the player does: pointer, touches, keys, typed text. Positions count from the lower left corner of the 1280 x 720
/// picture, whatever the window's size.
/// </summary>
public static class Input
{
    public const int ScreenWidth = 1280;
    public const int ScreenHeight = 720;

    private static InputFrame now = new();

    /// <summary>False on a desktop: code that asks reads the mouse.</summary>
    public static bool HasTouchScreen => false;

    public static Vector2 Pointer => now.Pointer;

    public static Vector2 PointerDelta => now.PointerDelta;

    public static bool IsPointerHeld => now.IsHeld;

    public static bool PointerWentDown => now.WentDown;

    public static bool PointerWentUp => now.WentUp;

    public static float Wheel => now.Wheel;

    public static IReadOnlyList<Touch> Touches => now.Touches;

    /// <summary>Letters typed in this frame.</summary>
    public static string Typed => now.Typed;

    public static bool IsHeld(Key key) => now.Held.Contains(key);

    public static bool WentDown(Key key) => now.Down.Contains(key);

    public static bool WentUp(Key key) => now.Up.Contains(key);

    public static IReadOnlyCollection<Key> KeysWentDown => now.Down;

    /// <summary>"Horizontal" or "Vertical": -1 to 1 from arrows and WASD.</summary>
    public static float Axis(string name) => name switch
    {
        "Horizontal" => Way(Key.Right, Key.D) - Way(Key.Left, Key.A),
        "Vertical" => Way(Key.Up, Key.W) - Way(Key.Down, Key.S),
        _ => 0,
    };

    internal static void Show(InputFrame next) => now = next;

    private static float Way(Key one, Key other) => IsHeld(one) || IsHeld(other) ? 1 : 0;
}

/// <summary>Everything that was pressed and moved in one frame.</summary>
internal sealed class InputFrame
{
    public Vector2 Pointer;
    public Vector2 PointerDelta;
    public bool IsHeld;
    public bool WentDown;
    public bool WentUp;
    public float Wheel;
    public string Typed = "";
    public HashSet<Key> Held = [];
    public HashSet<Key> Down = [];
    public HashSet<Key> Up = [];
    public List<Touch> Touches = [];
}

/// <summary>
/// The hands on mouse and keyboard: the window reports the player's, a script moves its own. Every press lasts at least one
/// frame, however short it was.
/// </summary>
public sealed class InputDevice : EngineRoom
{
    private readonly HashSet<Key> held = [];
    private readonly Queue<(Key Key, bool Down)> keys = new();
    private readonly Queue<bool> buttons = new();
    private Vector2 pointer = new(640, 360);
    private Vector2 lastPointer = new(640, 360);
    private bool isHeld;
    private float wheel;
    private string typed = "";

    public void MovePointer(Vector2 position) => pointer = position;

    public void Press() => buttons.Enqueue(true);

    public void Release() => buttons.Enqueue(false);

    public void Turn(float steps) => wheel += steps;

    public void Press(Key key) => keys.Enqueue((key, true));

    public void Release(Key key) => keys.Enqueue((key, false));

    public void Type(string text) => typed += text;

    public override void Begin(Host host) => Input.Show(new InputFrame());

    public override void BeginFrame()
    {
        var frame = new InputFrame { Pointer = pointer, PointerDelta = pointer - lastPointer, Wheel = wheel, Typed = typed };
        if (buttons.TryDequeue(out var down) && down != isHeld)
        {
            isHeld = down;
            (frame.WentDown, frame.WentUp) = (down, !down);
        }

        // One change a key and frame: a quick press and release is seen as both, one after the other.
        for (var n = keys.Count; n > 0; n--)
        {
            var (key, isDown) = keys.Dequeue();
            if (frame.Down.Contains(key) || frame.Up.Contains(key))
                keys.Enqueue((key, isDown));
            else if (isDown && held.Add(key))
                frame.Down.Add(key);
            else if (!isDown && held.Remove(key))
                frame.Up.Add(key);
        }

        frame.Held = [.. held];
        frame.IsHeld = isHeld;
        if (isHeld || frame.WentUp)
            frame.Touches.Add(new Touch(0, PhaseOf(frame), frame.Pointer, frame.PointerDelta));
        Input.Show(frame);
        (lastPointer, wheel, typed) = (pointer, 0, "");
    }

    private static TouchPhase PhaseOf(InputFrame frame)
    {
        if (frame.WentDown)
            return TouchPhase.Began;
        if (frame.WentUp)
            return TouchPhase.Ended;
        return frame.PointerDelta == Vector2.Zero ? TouchPhase.Stationary : TouchPhase.Moved;
    }
}
