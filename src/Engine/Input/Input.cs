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

/// <summary>A key, or letters that one or more keys have made.</summary>
public readonly record struct Stroke(Key Key, string Letters, bool WithShift, bool WithControl);

/// <summary>
/// What the player does: pointer, touches, keys, typed text. Positions count from the lower left corner of the 1280 x 720
/// picture, whatever the window's size.
/// </summary>
public static class Input
{
    public const int ScreenWidth = 1280;
    public const int ScreenHeight = 720;

    private static InputFrame now = new();

    public static Vector2 Pointer => now.Pointer;

    public static Vector2 PointerDelta => now.PointerDelta;

    public static bool IsPointerHeld => now.IsHeld;

    public static bool PointerWentDown => now.WentDown;

    public static bool PointerWentUp => now.WentUp;

    public static float Wheel => now.Wheel;

    public static IReadOnlyList<Touch> Touches => now.Touches;

    /// <summary>
    /// The next of this frame's letters and keys that nobody has taken, in the order in which they were typed. A held key comes
    /// again and again.
    /// </summary>
    public static bool TryTakeStroke(out Stroke stroke) => now.Strokes.TryDequeue(out stroke);

    public static bool IsHeld(Key key) => now.Held.Contains(key);

    public static bool WentDown(Key key) => now.Down.Contains(key);

    public static bool WentUp(Key key) => now.Up.Contains(key);

    public static IReadOnlyCollection<Key> KeysWentDown => now.Down;

    /// <summary>
    /// "Horizontal" or "Vertical": -1 to 1 from WASD, or from a gamepad's left stick. Up and down arrow walk too; left and right
    /// are the camera's.
    /// </summary>
    public static float Axis(string name) => name switch
    {
        "Horizontal" => Math.Clamp(Way(Key.D) - Way(Key.A) + now.Lean.X, -1, 1),
        "Vertical" => Math.Clamp(Way(Key.Up, Key.W) - Way(Key.Down, Key.S) + now.Lean.Y, -1, 1),
        _ => 0,
    };

    internal static void Show(InputFrame next) => now = next;

    private static float Way(params ReadOnlySpan<Key> keys)
    {
        foreach (var key in keys)
        {
            if (IsHeld(key))
                return 1;
        }

        return 0;
    }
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
    public Vector2 Lean;
    public Queue<Stroke> Strokes = new();
    public HashSet<Key> Held = [];
    public HashSet<Key> Down = [];
    public HashSet<Key> Up = [];
    public List<Touch> Touches = [];
}

/// <summary>
/// The hands on mouse and keyboard: the window reports the player's, a script moves its own. Every press lasts at least one
/// frame, however short it was, and touches where the pointer was then.
/// </summary>
public sealed class InputDevice : EngineRoom
{
    private const float StickRest = 0.2f;

    /// <summary>In frames: while the game hangs, nobody holds a key for longer than they meant to.</summary>
    private const int RepeatAfter = 14, RepeatEvery = 2;

    private readonly HashSet<Key> held = [];
    private readonly Queue<(Key Key, bool Down)> keys = new();
    private readonly Queue<(bool Down, Vector2 At)> buttons = new();

    /// <summary>Held as last reported; the game learns of it key by key.</summary>
    private readonly HashSet<Key> down = [];
    private Queue<Stroke> strokes = new();
    private readonly InputFrame frame = new();
    private Stroke repeated;
    private int nextRepeat;
    private Vector2 pointer = new(640, 360);
    private Vector2 lastPointer = new(640, 360);
    private bool isHeld;
    private float wheel;
    private Vector2 lean;

    public void MovePointer(Vector2 position) => pointer = position;

    public void Press() => buttons.Enqueue((true, pointer));

    public void Release() => buttons.Enqueue((false, pointer));

    public void Turn(float steps) => wheel += steps;

    /// <summary>A gamepad's left stick, to the right and up. Near its middle it rests.</summary>
    public void Lean(Vector2 way) => lean = way.Length() < StickRest ? Vector2.Zero : way;

    public void Press(Key key)
    {
        keys.Enqueue((key, true));
        down.Add(key);
        repeated = new Stroke(key, "", IsDown(Key.LeftShift, Key.RightShift), IsDown(Key.LeftControl, Key.RightControl));
        nextRepeat = Time.Frame + RepeatAfter;
        strokes.Enqueue(repeated);
    }

    public void Release(Key key)
    {
        keys.Enqueue((key, false));
        down.Remove(key);
    }

    public void Type(string text) => strokes.Enqueue(new Stroke(Key.None, text, false, false));

    public override void Begin(Host host) => Input.Show(new InputFrame());

    public override void BeginFrame()
    {
        Repeat();
        (frame.Pointer, frame.Wheel, frame.Lean, frame.WentDown, frame.WentUp) = (pointer, wheel, lean, false, false);
        (frame.Strokes, strokes) = (strokes, frame.Strokes);
        strokes.Clear();
        frame.Down.Clear();
        frame.Up.Clear();
        frame.Held.Clear();
        frame.Touches.Clear();
        if (buttons.TryDequeue(out var change) && change.Down != isHeld)
        {
            isHeld = change.Down;
            (frame.WentDown, frame.WentUp, frame.Pointer) = (isHeld, !isHeld, change.At);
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

        frame.Held.UnionWith(held);
        frame.IsHeld = isHeld;
        frame.PointerDelta = frame.Pointer - lastPointer;
        if (isHeld || frame.WentUp)
            frame.Touches.Add(new Touch(0, PhaseOf(frame), frame.Pointer, frame.PointerDelta));
        Input.Show(frame);
        (lastPointer, wheel) = (frame.Pointer, 0);
    }

    private bool IsDown(Key one, Key other) => down.Contains(one) || down.Contains(other);

    private void Repeat()
    {
        if (!down.Contains(repeated.Key) || Time.Frame < nextRepeat)
            return;
        strokes.Enqueue(repeated);
        nextRepeat = Time.Frame + RepeatEvery;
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
