using System.Numerics;

namespace Harbour.Engine;

/// <summary>How the text is set into its rectangle.</summary>
public partial class Label
{
    private const int SmallestSize = 6;
    private const float LeastShare = 0.7f;

    private TextLayout? layout;
    private bool isUnset = true;
    private bool isSetting;
    private int roomySize;
    private int groupSize;

    /// <summary>Width of the longest line and height of all lines; nothing for an empty text.</summary>
    public Vector2 PrintedSize => Layout().Size;

    /// <summary>The font size that the text was set in: smaller than asked for when it had to shrink.</summary>
    public int PrintedFontSize => (int)Layout().Settings.Size;

    /// <summary>The largest font size in which a text that shrinks finds room, whatever the others of its group need.</summary>
    public int RoomyFontSize
    {
        get
        {
            Settle();
            return roomySize;
        }
    }

    /// <summary>
    /// What a text that shrinks never exceeds: <see cref="SameLetters"/> sets it to what the smallest of a group needs. 0 for no
    /// limit.
    /// </summary>
    public int GroupFontSize
    {
        get => groupSize;
        set => SetText(ref groupSize, value);
    }

    public int LineCount => Layout().Lines.Count;

    /// <summary>False when a part of the text found no room.</summary>
    public bool IsWhole
    {
        get
        {
            var set = Layout();
            var fits = overflow is Overflow.Free or Overflow.Height || (set.Size.X <= Width + 1 && set.Size.Y <= Height + 1);
            return fits && set.IsWhole;
        }
    }

    private TextAlign Side
    {
        get
        {
            var side = align != TextAlign.Automatic ? align : ((int)Pivot % 3) switch
            {
                0 => TextAlign.Left,
                1 => TextAlign.Centre,
                _ => TextAlign.Right,
            };
            return side switch
            {
                TextAlign.Left when IsMirrored => TextAlign.Right,
                TextAlign.Right when IsMirrored => TextAlign.Left,
                _ => side,
            };
        }
    }

    /// <summary>The size that another text would have in this label's lettering, on one line.</summary>
    public Vector2 Measure(string other)
    {
        var set = new TextLayout();
        set.Set(other, Settings(float.PositiveInfinity, fontSize));
        return set.Size;
    }

    /// <summary>
    /// Where the characters of the text stand, marks counted, and its end: left edge and middle of the line, in the label's
    /// own units. For things placed inside the text.
    /// </summary>
    public List<CharacterPosition> CharacterPositions()
    {
        var start = TextStart(Layout());
        var turn = IsMirrored ? TurnBack() : Matrix4x4.Identity;
        return Layout().Characters()
            .Select(c => c with { Position = Vector2.Transform(start + new Vector2(c.Position.X, -c.Position.Y), turn) })
            .ToList();
    }

    /// <summary>
    /// Where a caret stands before each printed character, marks not counted, and after the last one: in their order. In a text
    /// that runs to the left that is at a character's right.
    /// </summary>
    internal List<CharacterPosition> CaretPlaces()
    {
        var (set, turn) = (Layout(), IsMirrored ? TurnBack() : Matrix4x4.Identity);
        var start = TextStart(set);
        var places = set.Characters(withMarks: false).OrderBy(c => c.Index).ToList();
        if (places.Count == 0)
        {
            var side = Side switch { TextAlign.Centre => Width / 2, TextAlign.Right => Width, _ => 0 };
            places.Add(new CharacterPosition(0, new Vector2(side, start.Y - LocalStart.Y - Height / 2)));
        }

        if (Directions.RunsLeft(text))
        {
            var edges = places.Select(c => c.Position).OrderBy(p => p.Y).ThenByDescending(p => p.X).ToList();
            places = places.Select((c, i) => c with { Position = edges[i] }).ToList();
        }

        return places.ConvertAll(c => c with { Position = Vector2.Transform(start + c.Position * new Vector2(1, -1), turn) });
    }

    /// <summary>A panel around it was turned: texts at the left go to the right.</summary>
    internal void ChangeSide()
    {
        isUnset = true;
        Redraw();
    }

    internal override void Empty()
    {
        base.Empty();
        (layout, isUnset) = (null, true);
    }

    protected override void OnResized()
    {
        if (!isSetting)
            isUnset = true;
    }

    protected override void Settle()
    {
        if (isUnset && !isSetting)
            SetNow();
    }

    private TextLayout Layout()
    {
        Settle();
        return layout ??= new TextLayout();
    }

    /// <summary>Changes what decides the text's setting. On a living label its size follows inside this call.</summary>
    private void SetText<T>(ref T field, T value)
    {
        if (!Set(ref field, value))
            return;
        isUnset = true;
        if (WasCreated && overflow is Overflow.Free or Overflow.Height)
            Settle();
    }

    private TextSettings Settings(float width, float size) => new(face, size, width, Side, maxLines, spacing);

    private void SetNow()
    {
        isUnset = false;
        isSetting = true;
        layout ??= new TextLayout();
        switch (overflow)
        {
            case Overflow.Free:
                var free = Settings(maxWidth > 0 ? maxWidth : float.PositiveInfinity, fontSize) with { FitsLines = true };
                layout.Set(text, free);
                if (!layout.IsWhole)
                    Tighten(layout, free);
                Resize(layout.Size.X, Math.Max(layout.Size.Y, TextLayout.LineHeightOf(fontSize)));
                break;
            case Overflow.Height:
                layout.Set(text, Settings(Width, fontSize));
                if (!layout.IsWhole)
                    Tighten(layout, layout.Settings);
                Resize(Width, Math.Max(layout.Size.Y, TextLayout.LineHeightOf(fontSize)));
                break;
            case Overflow.Clamp:
                layout.Set(text, Clamped());
                break;
            default:
                Shrink(layout);
                break;
        }

        isSetting = false;
    }

    private TextSettings Clamped()
    {
        var line = Math.Max(1, TextLayout.LineHeightOf(fontSize) + spacing.Y);
        var room = Math.Max(1, (int)((Height + spacing.Y + 1) / line));
        return Settings(Width, fontSize) with { MaxLines = maxLines > 0 ? Math.Min(maxLines, room) : room };
    }

    /// <summary>
    /// A text with a line too many is set a little smaller. If that isn't enough it keeps its size and is cut off.
    /// </summary>
    private void Tighten(TextLayout to, TextSettings wanted)
    {
        for (var size = fontSize - 1; size >= fontSize * LeastShare; size--)
        {
            to.Set(text, wanted with { Size = size });
            if (to.IsWhole && to.Size.X <= wanted.Width + 1)
                return;
        }

        to.Set(text, wanted);
    }

    private void Shrink(TextLayout to)
    {
        roomySize = LargestFitting(to);
        if (groupSize > 0 && groupSize < roomySize)
            to.Set(text, Settings(Width, groupSize));
    }

    /// <summary>The largest size, from the one asked for down, in which the whole text fits. It is set in that.</summary>
    private int LargestFitting(TextLayout to)
    {
        var (low, high) = (Math.Min(SmallestSize, fontSize), fontSize);
        if (Fits(high))
            return high;
        while (low < high - 1)
        {
            var middle = (low + high) / 2;
            if (Fits(middle))
                low = middle;
            else
                high = middle;
        }

        Fits(low);
        return low;

        bool Fits(int size)
        {
            to.Set(text, Settings(Width, size));
            return to.IsWhole && to.Size.X <= Width + 1 && to.Size.Y <= Height + 1;
        }
    }

    /// <summary>The upper left corner of the text: it keeps to the pivot's edge.</summary>
    private Vector2 TextStart(TextLayout set)
    {
        var start = LocalStart;
        var room = Height - set.Size.Y;
        return new Vector2(start.X, start.Y + Height - room * ((int)Pivot / 3) / 2);
    }
}
