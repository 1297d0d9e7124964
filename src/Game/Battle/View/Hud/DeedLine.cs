using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Something that there is to do, for as long as it can be done.</summary>
public interface IDeed
{
    /// <summary>In a few words; nothing while one should only look.</summary>
    string? Asks { get; }

    /// <summary>How far the player is with it, and how often it takes that: 1 for what goes on and on, 0 where one sees it anyway.</summary>
    (float Done, int All) Progress => default;

    /// <summary>Whoever does it has the third star.</summary>
    bool BringsStar => false;

    /// <summary>What it is about comes into the picture at the lower edge: the line stands at the upper one.</summary>
    bool IsBelow => false;

    /// <summary>Nobody ends it: it has passed by itself.</summary>
    bool HasPassed => false;
}

/// <summary>
/// The one place that says what to do: a line in the middle of the lower edge, where no face is ever behind it. It stands there from the moment in which the thing can be done, with the star that it brings and with how far one is,
/// and leaves with a tick as soon as all of it is done. Of several deeds the latest is said. If what there is to go for would lie under it, it stands in the upper left corner, and before that guest from then on.
/// </summary>
public sealed class DeedLine : Component
{
    private const float Border = 14, High = 52, Edge = 9, Widest = 540, SignRoom = 44, PipRoom = 26, BarRoom = 116, Gap = 10;
    private const float TickSeconds = 1.2f, PopSeconds = 0.25f, Reads = 1.6f;

    /// <summary>From the lower edge to the upper one.</summary>
    private const float Above = 636;

    /// <summary>What lies so far below the picture is about to come up from under the line.</summary>
    private const float UnderEdge = 160;

    /// <summary>The upper left corner, beside a guest's bar.</summary>
    private const float CornerLeft = -624, CornerTop = 704, WidestInCorner = 360;

    /// <summary>More of them are a bar.</summary>
    private const int MostPips = 8;

    private const string Star = "star", Tick = "check";

    private static readonly Colour Open = new(0.35f, 0.4f, 0.6f), Filled = new(1, 0.8f, 0.3f);

    private readonly List<IDeed> deeds = [];
    private IDeed? shown;
    private string? text;
    private float since, tickedUntil, middle, low;
    private int all, filled;
    private bool isInCorner;

    /// <summary>Before this guest one reads there: a line that changes its place has to be looked for.</summary>
    private CharacterState? inCornerBefore;

    public Widget plate;
    public Label words;
    public Sprite sign;
    public SceneObject pips;
    public Slider bar;

    private static DeedLine? Current => SceneUIManager.instance.Alive()?.Deeds.Alive();

    /// <summary>There is something to do: whoever else has words for this place waits, unless they can't.</summary>
    internal static bool IsShown => Current is { } line && (line.shown is not null || line.plate.Object.Active);

    /// <summary>The player has hardly read it yet: nobody else says anything.</summary>
    internal static bool IsUnread => IsShown && Time.Seconds < Current!.since + Reads;

    public static void Begin(IDeed deed)
    {
        if (Current is { } line && !line.deeds.Contains(deed))
            line.deeds.Add(deed);
    }

    /// <param name="isDone">The player has done it; else it can't be done any more.</param>
    public static void End(IDeed deed, bool isDone)
    {
        if (Current is not { } line || !line.deeds.Remove(deed) || line.shown != deed)
            return;
        line.shown = null;
        if (isDone && !deed.BringsStar && line.plate.Object.Active) // a star has a place of its own
            line.ShowTick();
    }

    /// <summary>Something else comes to its place: it goes in the same moment, and comes anew afterwards.</summary>
    internal static void MakeWay()
    {
        if (Current is { } line)
            (line.shown, line.text, line.tickedUntil, line.plate.Object.Active) = (null, null, 0, false);
    }

    protected override void OnCreated() => (middle, low) = (plate.Object.LocalPosition.X, plate.Object.LocalPosition.Y);

    protected override void OnFrame()
    {
        if (Time.Seconds < tickedUntil && Headlines.IsFree)
            return;
        deeds.RemoveAll(static deed => deed.HasPassed);
        var next = CharacterManager.IsSteered && Headlines.IsFree ? deeds.FindLast(static deed => deed.Asks is { Length: > 0 }) : null;
        if (next is { Progress: { All: > 0 } whole } && whole.Done >= whole.All)
        {
            if (next == shown && plate.Object.Active && !next.BringsStar)
            {
                shown = null;
                ShowTick();
                return;
            }

            next = null; // what follows from it goes by itself
        }

        if (next is null)
        {
            (shown, text) = (null, null);
            plate.Object.Active = false;
            return;
        }

        if (FightWords.Standing is { Urgency: >= Urgency.Now })
        {
            (shown, text, plate.Object.Active) = (next, null, false);
            return;
        }

        var (done, of) = next.Progress;
        if (next != shown || next.Asks != text || of != all)
            Show(next, of, inCorner: !next.IsBelow && inCornerBefore != null && inCornerBefore == Guest);
        if (!isInCorner && !next.IsBelow && HidesGoal())
        {
            inCornerBefore = Guest;
            Show(next, of, inCorner: true);
        }

        Fill(done);
        KeepClear();
    }

    private static CharacterState? Guest => GameLibrary.bossBlood.Alive()?.Boss.Alive();

    private bool HidesGoal()
    {
        Span<Vector3> corners = stackalloc Vector3[4];
        plate.WorldCorners(corners);
        var (low, high) = (new Vector2(float.MaxValue), new Vector2(float.MinValue));
        foreach (var corner in corners)
            (low, high) = (Vector2.Min(low, ScreenSpace.FromWorld(corner)), Vector2.Max(high, ScreenSpace.FromWorld(corner)));
        return PlateRoom.HidesGoal(low with { Y = low.Y - UnderEdge }, high);
    }

    /// <summary>Buttons come and go on both sides.</summary>
    private void KeepClear()
    {
        if (isInCorner || FightTouch._instance.Alive() is not { } buttons)
            return;
        var ((from, to), at) = (buttons.FreeBand(plate.Object.Parent!), plate.Object.LocalPosition);
        plate.Object.LocalPosition = at with { X = Math.Min(Math.Max(middle, from + plate.Width / 2), to - plate.Width / 2) };
    }

    private void Show(IDeed deed, int of, bool inCorner)
    {
        (shown, text, all, filled, since, isInCorner) = (deed, deed.Asks, of, 0, Time.Seconds, inCorner);
        plate.Object.Active = false; // each comes anew
        sign.Object.Active = deed.BringsStar;
        sign.SpriteName = Star;
        var hasBar = of == 1 || of > MostPips;
        var (left, right) = (deed.BringsStar ? SignRoom : 0, of == 0 ? 0 : Gap + (hasBar ? BarRoom : of * PipRoom));
        var room = inCorner ? WidestInCorner : FightTouch._instance.Alive()?.FreeBand(plate.Object.Parent!) is var (from, to) ? Math.Clamp(to - from, WidestInCorner, Widest) : Widest;
        FightWords.Write(words, text!, room - left - right);
        plate.Resize(words.PrintedSize.X + 2 * Border + left + right, Math.Max(High, words.Height + 2 * Edge));
        plate.Object.LocalPosition = inCorner ? new Vector3(CornerLeft + plate.Width / 2, low - Border + CornerTop - plate.Height, 0) : new Vector3(this.middle, deed.IsBelow ? low + Above : low, 0);
        var (half, middle) = (plate.Width / 2, plate.Height / 2);
        words.Object.LocalPosition = new Vector3((left - right) / 2, middle, 0);
        sign.Object.LocalPosition = new Vector3(Border / 2 + SignRoom / 2 - half, middle, 0);
        bar.Object.Active = hasBar;
        bar.Object.LocalPosition = new Vector3(half - Border - BarRoom / 2, middle, 0);
        var n = 0;
        foreach (var pip in pips.Children)
        {
            pip.Active = !hasBar && n < of;
            pip.LocalPosition = new Vector3(half - Border - (of - n - 0.5f) * PipRoom, middle, 0);
            pip.GetComponent<Sprite>()!.Colour = Open;
            n++;
        }

        plate.Object.Active = true;
    }

    private void Fill(float done)
    {
        if (bar.Object.Active)
        {
            bar.Value = done / all;
            return;
        }

        if ((int)done == filled)
            return;
        var n = 0;
        foreach (var pip in pips.Children)
        {
            if (n >= filled && n < (int)done)
                GrowTween.Begin(pip, new Vector3(2), Vector3.One, PopSeconds);
            pip.GetComponent<Sprite>()!.Colour = n++ < (int)done ? Filled : Open;
        }

        filled = (int)done;
    }

    /// <summary>All of it is done, and one sees that before it goes.</summary>
    private void ShowTick()
    {
        Fill(all);
        (tickedUntil, text) = (Time.Seconds + TickSeconds, null);
        var side = -1;
        if (isInCorner && all > 0)
        {
            // Between the edge and a guest's bar there is no more room: it stands where one saw how far one was.
            side = 1;
            bar.Object.Active = false;
            foreach (var pip in pips.Children)
                pip.Active = false;
        }
        else if (!sign.Object.Active)
        {
            plate.Resize(plate.Width + 2 * SignRoom, plate.Height);
            if (isInCorner)
                plate.Object.LocalPosition += Vector3.UnitX * SignRoom;
        }

        sign.Object.Active = true;
        sign.SpriteName = Tick;
        sign.Object.LocalPosition = sign.Object.LocalPosition with { X = side * (plate.Width / 2 - Border / 2 - SignRoom / 2) };
        GrowTween.Begin(sign.Object, new Vector3(2), Vector3.One, PopSeconds);
        KeepClear();
    }
}

/// <summary>A deed that only takes a word: for so many seconds at most, and as long as it is true.</summary>
internal sealed class ShortDeed(string words, float seconds, Func<bool> holds) : IDeed
{
    private readonly float until = Time.Seconds + seconds;

    public string Asks => words;

    public bool HasPassed => Time.Seconds >= until || !holds();
}
