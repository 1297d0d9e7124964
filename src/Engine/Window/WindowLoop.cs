using System.Numerics;
using Raylib_cs;

namespace Harbour.Engine;

/// <summary>
/// Runs a host in the window's time: 30 logic frames a second, pictures between them where there is time (<see cref="Rhythm"/>), and the
/// player's hands on mouse and keyboard.
/// </summary>
public sealed class WindowLoop(Host host, Window window, InputDevice hands)
{
    private static readonly Dictionary<KeyboardKey, Key> Keys = MapKeys();

    private readonly HashSet<KeyboardKey> pressed = [];
    private readonly bool hearsButton = LeftButton.Listen();
    /// <summary>By their place on the pad, whatever its maker wrote on them.</summary>
    private static readonly (GamepadButton From, Key To)[] PadButtons =
    [
        (GamepadButton.RightFaceLeft, Key.Pad0), (GamepadButton.RightFaceDown, Key.Pad1),
        (GamepadButton.RightFaceRight, Key.Pad2), (GamepadButton.RightFaceUp, Key.Pad3), (GamepadButton.LeftTrigger1, Key.Pad4),
        (GamepadButton.RightTrigger1, Key.Pad5), (GamepadButton.LeftTrigger2, Key.Pad6), (GamepadButton.RightTrigger2, Key.Pad7),
        (GamepadButton.MiddleLeft, Key.Pad8), (GamepadButton.MiddleRight, Key.Pad9),
    ];

    private readonly Rhythm rhythm = new(Raylib.GetTime(), 1.0 / (window.ScreenRate + 1)); // its rate is rounded down
    private bool isFocused = true;
    private bool isHidden;
    private bool isClosing;

    /// <summary>Hears what each frame took. Without it nothing is measured.</summary>
    public Action<FrameUse>? Measured { get; init; }

    /// <summary>The window or the game wants to end.</summary>
    public bool IsOver => host.IsQuitting || isClosing || window.ShouldClose;

    /// <summary>Waits until the next logic frame is due and runs it; meanwhile it draws what lies between the last two.</summary>
    public void NextFrame()
    {
        if (rhythm.Miss(Raylib.GetTime()) is > 0 and var missed)
            host.Miss(missed);
        ReadHands();
        while (true)
        {
            const double nap = 0.002;
            var now = Raylib.GetTime();
            var wait = rhythm.Wait(now);
            if (wait <= 0 && rhythm.IsStepDue(now))
                break;
            if (wait <= 0 && !isHidden && host.MayDrawAgain)
            {
                DrawAgain();
                continue;
            }

            Raylib.WaitTime(wait > 0 ? Math.Min(nap, wait) : nap);
            Listen();
        }

        if (Measured is null)
            Advance();
        else
            Measured(FrameCost.Measure(Advance, Raylib.GetTime));
    }

    private void Advance()
    {
        ReadFocus();
        Draw(null);
    }

    /// <summary>Runs one more frame and saves what it shows as PNG. False when the picture is blank.</summary>
    public bool Save(string file) => Draw(file);

    /// <summary>The picture can only be read before it is shown.</summary>
    private bool Draw(string? file)
    {
        var share = rhythm.Begin(Raylib.GetTime(), isStep: true);
        host.Share = file is null ? share : 1;
        window.Begin();
        host.Frame();
        Listen();
        var isFilled = file is null || window.Screenshot(file);
        using (FrameCost.Aside("show"))
            window.End();
        rhythm.End(Raylib.GetTime());
        return isFilled;
    }

    private void DrawAgain()
    {
        host.Share = rhythm.Begin(Raylib.GetTime(), isStep: false);
        window.Begin();
        host.DrawAgain();
        window.End();
        rhythm.End(Raylib.GetTime());
        ReadHands();
    }

    private void ReadFocus()
    {
        if (isHidden != Raylib.IsWindowMinimized())
            host.ChangePaused(isHidden = !isHidden);
        if (isFocused != Raylib.IsWindowFocused())
            host.ChangeFocus(isFocused = !isFocused);
    }

    /// <summary>Often, so that what moves is seen where it is now.</summary>
    private void Listen()
    {
        Raylib.PollInputEvents();
        ReadHands();
    }

    private void ReadHands()
    {
        isClosing |= window.ShouldClose;
        ReadButton();
        if (Raylib.GetMouseDelta() != Vector2.Zero)
            hands.MovePointer(window.ToScreen(Raylib.GetMousePosition()));
        if (Raylib.GetMouseWheelMove() is not 0 and var steps)
            hands.Turn(steps);
        ReadKeys();
        ReadPad();
    }

    private void ReadPad()
    {
        foreach (var (from, to) in PadButtons)
        {
            if (Raylib.IsGamepadButtonPressed(0, from))
                hands.Press(to);
            if (Raylib.IsGamepadButtonReleased(0, from))
                hands.Release(to);
        }

        // Pads count downwards.
        hands.Lean(Raylib.IsGamepadAvailable(0)
            ? new Vector2(Raylib.GetGamepadAxisMovement(0, GamepadAxis.LeftX),
                -Raylib.GetGamepadAxisMovement(0, GamepadAxis.LeftY))
            : Vector2.Zero);
    }

    private void ReadButton()
    {
        while (LeftButton.TryTake(out var change))
        {
            hands.MovePointer(window.ToScreen(change.Position));
            if (change.IsDown)
                hands.Press();
            else
                hands.Release();
        }

        if (hearsButton)
            return;
        if (Raylib.IsMouseButtonPressed(MouseButton.Left))
            hands.Press();
        if (Raylib.IsMouseButtonReleased(MouseButton.Left))
            hands.Release();
    }

    /// <summary>
    /// The window keeps the presses since the last look in order, and apart from them the letters; of releases it only tells that
    /// a key is up again.
    /// </summary>
    private void ReadKeys()
    {
        for (var next = (KeyboardKey)Raylib.GetKeyPressed(); next != KeyboardKey.Null; next = (KeyboardKey)Raylib.GetKeyPressed())
        {
            if (Keys.TryGetValue(next, out var key))
            {
                if (!pressed.Add(next))
                    hands.Release(key);
                hands.Press(key);
            }

            if (next is >= KeyboardKey.Space and < KeyboardKey.Escape)
                TypeNext();
        }

        while (TypeNext())
        {
        }

        foreach (var key in pressed)
        {
            if (Raylib.IsKeyDown(key) || !pressed.Remove(key))
                continue;
            hands.Release(Keys[key]);
        }
    }

    private bool TypeNext()
    {
        var letter = Raylib.GetCharPressed();
        if (letter > 0)
            hands.Type(char.ConvertFromUtf32(letter));
        return letter > 0;
    }

    private static Dictionary<KeyboardKey, Key> MapKeys()
    {
        var keys = new Dictionary<KeyboardKey, Key>
        {
            [KeyboardKey.Backspace] = Key.Backspace, [KeyboardKey.Tab] = Key.Tab, [KeyboardKey.Enter] = Key.Enter,
            [KeyboardKey.KpEnter] = Key.Enter,
            [KeyboardKey.Escape] = Key.Escape, [KeyboardKey.Space] = Key.Space, [KeyboardKey.Delete] = Key.Delete,
            [KeyboardKey.Up] = Key.Up, [KeyboardKey.Down] = Key.Down, [KeyboardKey.Left] = Key.Left,
            [KeyboardKey.Right] = Key.Right,
            [KeyboardKey.Home] = Key.Home, [KeyboardKey.End] = Key.End, [KeyboardKey.LeftShift] = Key.LeftShift,
            [KeyboardKey.RightShift] = Key.RightShift, [KeyboardKey.LeftControl] = Key.LeftControl,
            [KeyboardKey.RightControl] = Key.RightControl, [KeyboardKey.LeftAlt] = Key.LeftAlt,
            [KeyboardKey.RightAlt] = Key.RightAlt,
        };
        for (var i = 0; i < 26; i++)
            keys[KeyboardKey.A + i] = Key.A + i;
        for (var i = 0; i < 10; i++)
            keys[KeyboardKey.Zero + i] = Key.D0 + i;
        for (var i = 0; i < 12; i++)
            keys[KeyboardKey.F1 + i] = Key.F1 + i;
        return keys;
    }
}
