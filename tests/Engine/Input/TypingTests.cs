/*
 * Checks how keys, typed text and the pointer reach a text field. The constructor builds a host, a
 * root and one field; Tap and Strike then queue strokes on the simulated device and run the host
 * for 0.1 s, so that the queue is worked off before a test looks. Most expectations are read from
 * the field's value, its selection or the text of its label. The first two tests look at the input
 * state itself, below any field.
 */
using System.Numerics;

namespace Harbour.Engine.Tests;

public sealed class TypingTests : IDisposable
{
    private readonly InputDevice hands = new();
    private readonly Host host;
    private readonly SceneObject root;
    private readonly TextInput field;

    public TypingTests()
    {
        host = new Host(null, hands, new TouchRouter());
        // One unit under the root is one pixel, with the root at (640, 360), where the first field
        // lies.
        root = new SceneObject("UI Root") { LocalScale = new Vector3(2 / 720f) };
        root.AddComponent<Panel>();
        field = Field("first", 0);
    }

    public void Dispose() => host.Dispose();

    [Fact]
    public void A_key_that_was_held_when_a_game_ended_is_free_in_the_next()
    {
        hands.Press(Key.W);
        host.Frame();
        Assert.True(Input.IsHeld(Key.W));
        // The key is never released on the device, so ending the host has to clear it. Dispose
        // ends the same host once more after the test and must bear that.
        host.Dispose();
        using var next = new Host(null);
        Assert.False(Input.IsHeld(Key.W));
    }

    /// <summary>A frame of the window may be long: what began and ended meanwhile is reported at once.</summary>
    [Fact]
    public void Presses_between_two_frames_come_one_after_the_other_where_they_were()
    {
        var seen = new List<string>();
        hands.MovePointer(new(100, 100));
        hands.Press();
        hands.Release();
        hands.MovePointer(new(200, 200));
        hands.Press();
        hands.Release();
        hands.MovePointer(new(300, 300));
        // A and B can go down in the same frame, but the second A cannot before the first has come
        // up. It therefore arrives in the third frame, together with the second press of the
        // pointer.
        foreach (var key in (Key[])[Key.A, Key.B, Key.A])
        {
            hands.Press(key);
            hands.Release(key);
        }

        for (var i = 0; i < 6; i++)
        {
            host.Frame();
            var button = Input.PointerWentDown ? "down" : Input.PointerWentUp ? "up" : "-";
            // The keys are sorted, so the order in which they are kept doesn't matter. Without
            // keys the line ends in a space.
            seen.Add($"{button} {Input.Pointer.X} {string.Join("", Input.KeysWentDown.Order())}");
        }

        Assert.Equal(["down 100 AB", "up 100 ", "down 200 A", "up 200 ", "- 300 ", "- 300 "], seen);
    }

    /// <summary>
    /// Each row starts with "hot tea" wholly selected. In "Right Left Left Backspace u", Right
    /// drops the selection at the end, two steps left put the caret before "ea", Backspace removes
    /// the "t" and "u" takes its place: "hot uea".
    /// </summary>
    [Theory]
    [InlineData("soup", "soup")]
    [InlineData("Right soup", "hot teasoup")]
    [InlineData("Left soup", "souphot tea")]
    [InlineData("Right Left Left Backspace u", "hot uea")]
    [InlineData("Home Delete c", "cot tea")]
    [InlineData("End Shift+Home x", "x")]
    [InlineData("End Shift+Left Shift+Left Delete", "hot t")]
    [InlineData("End Control+Backspace", "hot ")]
    [InlineData("End Control+Left Shift+End Control+X Home Control+V", "teahot ")]
    [InlineData("Control+C End Control+V", "hot teahot tea")]
    [InlineData("End Control+A Left -", "-hot tea")]
    public void A_field_edits_as_every_field_does(string strokes, string result)
    {
        field.Value = "hot tea";
        Tap(640, 360);
        // The touch that gives the focus selects everything, which is why "soup" replaces the
        // whole text.
        Assert.Equal("hot tea", field.Selected);
        foreach (var stroke in strokes.Split(' '))
            Strike(stroke);
        Assert.Equal(result, field.Value);
    }

    [Fact]
    public void The_pointer_places_the_caret_and_drags_a_selection()
    {
        field.Value = "hot tea";
        // Turns the label's own positions into screen points: the label is pinned by its left
        // edge, so its x and the centre of the screen are added. Entry 3 is the gap behind "hot".
        var ends = field.Label!.CharacterPositions().ConvertAll(c => 640 + field.Label.Object.LocalPosition.X + c.Position.X);
        Tap(640, 360);
        host.Run(1);
        // The field already has the focus, so this touch places the caret instead of selecting
        // all.
        Tap(ends[3], 360);
        Strike("!");
        Assert.Equal("hot! tea", field.Value);

        host.Run(1);
        // The "!" was put in behind "hot", so the points measured before still hold for entries 0
        // to 3.
        hands.MovePointer(new(ends[0], 360));
        hands.Press();
        host.Frame();
        hands.MovePointer(new(ends[3], 360));
        host.Frame();
        hands.Release();
        host.Frame();
        Assert.Equal("hot", field.Selected);
    }

    [Fact]
    public void A_long_text_moves_along_with_its_caret()
    {
        field.Value = "What shall we call out when the soup is ready, and to whom?";
        Assert.StartsWith("What", field.Label!.Text);
        // Only as much of the text as fits the label is shown, so its beginning and its end are
        // never seen together.
        Assert.InRange(field.Label.PrintedSize.X, 100, field.Label.Width);
        Tap(640, 360);
        Strike("End");
        Assert.EndsWith("whom?", field.Label.Text);
        Strike("Home");
        Assert.StartsWith("What", field.Label.Text);
    }

    [Fact]
    public void A_secret_stays_out_of_the_clipboard_and_tab_goes_to_the_next_field()
    {
        var next = Field("second", 100);
        Clipboard.Text = "old";
        (field.IsSecret, field.Value) = (true, "swordfish");
        Tap(640, 360);
        Strike("Control+C");
        Assert.Equal("old", Clipboard.Text);
        // The secret begins and ends with "s", so a single letter showing through at either end
        // would be noticed.
        Assert.DoesNotContain("s", field.Label!.Text);
        Strike("Tab");
        Assert.True(next.HasFocus);
        Strike("hello");
        Assert.Equal(("swordfish", "hello"), (field.Value, next.Value));
    }

    /// <summary>
    /// Builds a field of 300 by 40 with a label of 280 inside it, starting 10 units from the left
    /// edge. The result of Notices.Of is not needed, only the call.
    /// </summary>
    private TextInput Field(string name, float y)
    {
        var at = new SceneObject(name, root) { LocalPosition = new Vector3(0, y, 0) };
        var widget = at.AddComponent<Widget>();
        (widget.Width, widget.Height) = (300, 40);
        Notices.Of(at);
        var label = new SceneObject("label", at) { LocalPosition = new Vector3(-140, 0, 0) }.AddComponent<Label>();
        (label.Pivot, label.Width) = (Pivot.Left, 280);
        var input = at.AddComponent<TextInput>();
        input.Label = label;
        return input;
    }

    /// <summary>"Home" and "Control+C" are keys, anything else is typed.</summary>
    private void Strike(string stroke)
    {
        var parts = stroke.Split('+');
        var held = parts[0] switch { "Shift" => Key.LeftShift, "Control" => Key.RightControl, _ => Key.None };
        if (held != Key.None)
            hands.Press(held);
        // Without a modifier a single letter counts as text, so "x" is typed although it might
        // name a key; after "Control+" one letter is enough for a key. A word such as "soup" names
        // no key and is typed.
        if (parts[^1].Length > (held == Key.None ? 1 : 0) && Enum.TryParse<Key>(parts[^1], out var key))
        {
            hands.Press(key);
            hands.Release(key);
        }
        else
        {
            hands.Type(stroke);
        }

        // Released after the key itself, so that the modifier is down when the key arrives.
        if (held != Key.None)
            hands.Release(held);
        host.Run(0.1f);
    }

    /// <summary>
    /// Press and release are queued without a frame between them; the run that follows delivers
    /// them in separate frames.
    /// </summary>
    private void Tap(float x, float y)
    {
        hands.MovePointer(new(x, y));
        hands.Press();
        hands.Release();
        host.Run(0.1f);
    }
}
