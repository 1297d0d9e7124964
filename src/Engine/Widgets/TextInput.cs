using System.Numerics;

namespace Harbour.Engine;

/// <summary>
/// A text field with all that players expect: the first touch selects everything, then there are a caret, arrows, selection
/// and clipboard. Without its label it takes no typing.
/// </summary>
public sealed class TextInput : Component
{
    private const float BlinkSeconds = 0.5f;

    private readonly TextEditing text = new();
    private string hint = "";
    private Colour? textColour;
    private TextMarks? marks;

    /// <summary>The stretch of a long line that fits into the field.</summary>
    private (int From, int To) shown;

    private float changedAt;
    private bool isCaretOn;

    /// <summary>Where the pointer went down; -1 while it only chose the field.</summary>
    private int pressedAt = -1;

    private bool wasChosen;

    /// <summary>Raised when the text really changed; a handler may write it again.</summary>
    [NotContent] public Action<string>? Changed;

    /// <summary>Raised by the Enter key.</summary>
    [NotContent] public Action<string>? Submitted;

    [Content]
    public string Value
    {
        get => text.Text;
        set
        {
            if (Limit > 0)
                value = TextEditing.Cut(value, Limit);
            if (text.Text != value)
                Edit(() => text.Reset(value));
        }
    }

    [Content] public Label? Label { get; set; }

    /// <summary>Shown while nothing is typed.</summary>
    [Content]
    public string Hint
    {
        get => hint;
        set
        {
            hint = value;
            if (IsRunning)
                Show();
        }
    }

    /// <summary>At most so many characters; 0 for any number.</summary>
    [Content] public int Limit { get; set; }

    /// <summary>Shows dots, and gives nothing to the clipboard.</summary>
    [Content] public bool IsSecret { get; set; }

    [Content] public Colour HintColour { get; set; } = Colour.FromBytes(0xAE, 0xBD, 0xEB);

    /// <summary>The input that receives typing now.</summary>
    public static TextInput? Focused => TouchRouter.Selected == null ? null : TouchRouter.Selected.GetComponent<TextInput>();

    public bool HasFocus => Focused == this;

    /// <summary>The part of the text that the next letter replaces.</summary>
    public string Selected => text.Selected;

    private string Printed => IsSecret ? new string('•', Value.Length) : Value;

    /// <summary>A long text moves along inside a field for one line; a higher field breaks it.</summary>
    private bool IsOneLine => Label!.Overflow != Overflow.Free
        && (GetComponent<Widget>() ?? Label).Height < 2 * TextLayout.LineHeightOf(Label.FontSize);

    /// <summary>A field without a hint of its own keeps what its label says in the template.</summary>
    protected internal override void OnCreated()
    {
        if (hint.Length == 0 && Value.Length == 0 && Label != null)
            hint = Label.Text;
    }

    protected internal override void OnEnabled() => Show();

    protected internal override void OnDisabled()
    {
        if (HasFocus)
            TouchRouter.Select(null);
    }

    protected internal override void OnFrame()
    {
        if (!HasFocus || Label == null)
            return;
        while (Focused is { } field && Input.TryTakeStroke(out var stroke))
            field.Take(stroke);

        if (HasFocus && IsCaretOn() != isCaretOn)
            Mark();
    }

    private bool IsCaretOn() => (int)((Time.RealSeconds - changedAt) / BlinkSeconds) % 2 == 0;

    // ---- Typing ----

    private void Take(Stroke stroke)
    {
        if (stroke.Letters.Length > 0)
            Write(stroke.Letters);
        else if (stroke.WithControl)
            Command(stroke.Key);
        switch (stroke.Key)
        {
            case Key.Backspace or Key.Delete:
                Edit(() => text.Erase(stroke.Key == Key.Delete ? 1 : -1, stroke.WithControl));
                break;
            case Key.Left or Key.Right:
                var forward = stroke.Key == Key.Right != Directions.RunsLeft(Printed);
                Edit(() => text.Move(forward ? 1 : -1, stroke.WithControl, stroke.WithShift));
                break;
            case Key.Home or Key.Up:
                Edit(() => text.MoveTo(0, stroke.WithShift));
                break;
            case Key.End or Key.Down:
                Edit(() => text.MoveTo(Value.Length, stroke.WithShift));
                break;
            case Key.Tab:
                GoOn(stroke.WithShift ? -1 : 1);
                break;
            case Key.Enter:
                Submitted?.Invoke(Value);
                break;
        }
    }

    private void Command(Key key)
    {
        switch (key)
        {
            case Key.A:
                Edit(() => text.Select(0, Value.Length));
                break;
            case Key.C or Key.X when !IsSecret && Selected.Length > 0:
                Clipboard.Text = Selected;
                if (key == Key.X)
                    Write("");
                break;
            case Key.V:
                Write(Clipboard.Text);
                break;
        }
    }

    private void Write(string letters)
    {
        letters = new string(letters.Where(c => !char.IsControl(c)).ToArray());
        Edit(() => text.Write(letters, Limit));
    }

    private void Edit(Action change)
    {
        var before = Value;
        change();
        Show();
        if (Value != before)
            Changed?.Invoke(Value);
    }

    /// <summary>To the next field of the same panel, round and round.</summary>
    private void GoOn(int way)
    {
        if (Object.GetComponentAbove<Panel>() is not { } panel)
            return;
        var fields = panel.Object.GetComponentsBelow<TextInput>();
        TouchRouter.Select(fields[(fields.IndexOf(this) + way + fields.Count) % fields.Count].Object);
    }

    // ---- Pointing ----

    private void OnSelect(bool selected)
    {
        wasChosen = selected;
        text.Select(selected ? 0 : Value.Length, Value.Length);
        Show();
    }

    /// <summary>The touch that chooses the field leaves everything selected.</summary>
    private void OnPress(bool down)
    {
        if (!down || Label == null)
            return;
        pressedAt = PlaceAt(Input.Pointer);
        if (!wasChosen)
            Edit(() => text.MoveTo(pressedAt, Input.IsHeld(Key.LeftShift) || Input.IsHeld(Key.RightShift)));
        wasChosen = false;
    }

    private void OnDrag(Vector2 delta)
    {
        if (HasFocus && Label != null)
            Edit(() => text.Select(pressedAt, PlaceAt(Input.Pointer)));
    }

    private void OnDoubleClick() => Edit(() => text.SelectWord(pressedAt));

    private int PlaceAt(Vector2 pointer)
    {
        if (Value.Length == 0)
            return 0;
        var at = Label!.Object.ToLocal(ScreenSpace.ToWorld(pointer));
        return shown.From + Label.CaretPlaces()
            .MinBy(c => (MathF.Round(MathF.Abs(c.Position.Y - at.Y) / Label.FontSize), MathF.Abs(c.Position.X - at.X))).Index;
    }

    // ---- Looks ----

    private void Show()
    {
        if (Label == null)
            return;
        textColour ??= Label.Colour;
        var isHint = Value.Length == 0 && !HasFocus;
        Label.Colour = isHint ? HintColour : textColour.Value;
        shown = Stretch(Printed);
        Label.Text = isHint ? Hint : Label.Escape(Printed[shown.From..shown.To]);
        changedAt = Time.RealSeconds;
        Mark();
    }

    /// <summary>Without focus a long text shows its beginning, else the caret and what fits around it.</summary>
    private (int From, int To) Stretch(string printed)
    {
        if (!IsOneLine || Fits(0, printed.Length))
            return (0, printed.Length);
        var caret = HasFocus ? text.Caret : 0;
        var from = Math.Min(caret, shown.From);
        while (from < caret && !Fits(from, caret))
            from = text.Next(from, 1, byWord: false);
        var to = printed.Length;
        while (to > from && !Fits(from, to))
            to = text.Next(to, -1, byWord: false);
        return (from, to);

        bool Fits(int start, int end) => Label!.Measure(Label.Escape(printed[start..end])).X <= Label.Width;
    }

    private void Mark()
    {
        isCaretOn = HasFocus && IsCaretOn();
        if (marks == null && !HasFocus)
            return;
        if (marks == null)
        {
            marks = new SceneObject("Marks", Label!.Object).AddComponent<TextMarks>();
            marks.Depth = Label.Depth;
        }

        marks.Clear();
        if (!HasFocus)
            return;
        var places = Label!.CaretPlaces();
        var height = Label.FontSize * 1.2f;
        foreach (var line in places.Where(p => p.Index + shown.From >= text.Start && p.Index + shown.From <= text.End)
            .GroupBy(p => p.Position.Y))
        {
            var (left, right) = (line.Min(p => p.Position.X), line.Max(p => p.Position.X));
            if (right > left)
                marks.Select(new Vector2(left, line.Key - height / 2), new Vector2(right, line.Key + height / 2));
        }

        if (isCaretOn)
            marks.PutCaret(places.LastOrDefault(p => p.Index + shown.From <= text.Caret).Position, height, textColour!.Value);
    }
}
