using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// Says what there is to do, always in the same place: the upper left corner. It pops there as it changes, so that one sees it from the corner of one's eye, stands there with how far one is until it is done, and leaves with a tick.
/// Of several deeds the latest is said. If somebody is at what the hero guards that takes its place, in red. What belongs to a moment is called out (<see cref="MomentCall"/>).
/// On red ground one voice speaks (<see cref="Speaks"/>), and all others are silent.
/// </summary>
public sealed class DeedLine : Component
{
    private const float Border = 14, High = 52, Edge = 9, SignRoom = 44, PipRoom = 26, BarRoom = 150, RowHigh = 28;

    /// <summary>What can't be done any more goes within a blink.</summary>
    private const float Answers = 0.3f;

    private const float TickSeconds = 1.2f, PopSeconds = 0.25f;

    /// <summary>Who lies open doesn't do so for long: a tick that says "done" would have one wait, and goes so much sooner.</summary>
    private const float SoonOver = 0.6f;

    /// <summary>From the corner to a guest's bar.</summary>
    private const float Widest = 388;

    /// <summary>More of them are a bar.</summary>
    private const int MostPips = 8;

    /// <summary>A bar that looks full is done: until then one sees that something is missing.</summary>
    private const float NearlyFull = 0.9f;

    /// <summary>Each that is filled leaps up, and stays clear of those beside it.</summary>
    private const float PipPops = 1.3f;

    private const string Tick = "check";

    internal const string Plain = "plate", Red = "plate-red", Green = "plate-green";

    /// <summary>Whoever has pressed something else than what stands here looks at it.</summary>
    private const float Leaps = 1.1f;

    /// <summary>So often, while they hold the attack key where one is asked to walk.</summary>
    private const float LeapsAgain = 1.5f;

    /// <summary>It comes and goes so fast, in shares of a second; whoever sees less than half of it reads nothing.</summary>
    private const float Fades = 6, Read = 0.5f;

    /// <summary>Nobody has understood it sooner.</summary>
    private const float Understands = 0.15f;

    private static readonly Colour Open = new(0.35f, 0.4f, 0.6f), Filled = new(1, 0.8f, 0.3f);

    private readonly List<IDeed> deeds = [];
    private readonly Urgent alarm = new();
    private readonly RedLeft red = new();
    private readonly FindsOut finds = new();
    private readonly Steady makesWay = new();
    private float alarmUntil;
    private string? calls;
    private IDeed? shown;
    private string? text;
    private float since, saidAt, tickedUntil, steppedAt, leaptAt, unseenAt, workedAt = float.MinValue;
    private Vector3 corner;
    private int all, filled;

    /// <summary>What stands there asks for just that, whatever there is to do by now.</summary>
    private bool isAboutLeaving;

    /// <summary>The player may still find out, or has read it: nothing of it is seen.</summary>
    private bool isQuiet;

    /// <summary>New words leap to the eye as soon as one sees them.</summary>
    private bool pops;

    /// <summary>What stands there could be read, if only for a moment, or whole.</summary>
    private bool wasSeen, isRead;

    public Widget plate;
    public Label words;
    public Sprite sign;
    public SceneObject pips;
    public Slider bar;

    private static DeedLine? Current => SceneUIManager.instance.Alive()?.Deeds.Alive();

    /// <summary>There is something to do: what is only good to know waits.</summary>
    internal static bool IsShown => Current is { } line && (line.shown is not null || line.plate.Object.Active);

    /// <summary>The hero stands on red ground: nobody asks for anything else. The green step beyond its edge is safe, and needs no word.</summary>
    public static bool IsUrgent => CharacterManager.IsSteered && IsOnRed();

    /// <summary>
    /// On red ground there is one voice. Whoever has to learn about it, or lingers there, is called off it at their hero; to all others the ground speaks, with its green way out. Nobody looks into a corner then:
    /// only an order that says itself what to do about it stays there. All others are back as soon as one is off it, and are read from their beginning. Nobody who is off it already is told to leave it.
    /// </summary>
    private bool Speaks(IDeed next) => next.NeedsRed ? !red.IsCalled && (red.IsOnIt || wasSeen) : !IsUrgent || next.IsAboutRed;

    /// <summary>An order leads to a place where one is safe: the ground shows the way there.</summary>
    internal static bool LeadsOffRed => IsAboutRed && CharacterManager.Steered is { } hero
        && SceneBaseManager.instance.Alive()?.Beckons.Alive() is { } goal && !EffectBossWarn.IsMarkedFor(hero, goal.Position, isSeen: true);

    /// <summary>What there is to do says itself what to do about red ground: nobody else calls them off it.</summary>
    public static bool IsAboutRed => Current is { } line && line.Next() is { IsAboutRed: true, NeedsRed: false };

    /// <summary>The player's own hero lies there: that comes before whoever dances.</summary>
    internal static bool AsksForHelp => Current is { } line && line.Next() is { ComesFirst: true };

    /// <summary>Whoever is told that they have got away has done something for it.</summary>
    internal static bool HasGotAway => Current is not { } line || line.red.HasGotAway;

    /// <summary>What can't wait for a look into the corner, and on which plate. Red ground comes first, unless what there is to do is done there: the step that is safe is called by its colour, and has it.</summary>
    internal static (string Text, string Plate)? CalledOut
    {
        get
        {
            if (Current is not { } line || GameLibrary.isBossChuChang || UIFubenTaskDialogue.IsOpen || line.Next() is var next && next == line.alarm)
                return null;
            if (IsUrgent && (!IsAboutRed || LeadsOffRed))
                return !line.red.IsCalled ? null : next?.OffRed is { } own ? (TI18N.GetLang(own), Red) : line.red.HasStep ? (TI18N.GetLang("OntoTheGreen"), Green) : (TI18N.GetLang("OffTheRed"), Red);
            return next?.CallsOut is { } call ? (call, Plain) : null;
        }
    }

    /// <summary>That is what stands there: the arrow that belongs to it leads nobody anywhere while something else does.</summary>
    internal static bool Says(IDeed? deed) => deed is not null && Current is { } line && line.Next() == deed;

    /// <summary>When the player got one further with what stands there, or did all of it.</summary>
    internal static float SteppedAt => Current?.steppedAt ?? 0;

    /// <summary>What stands there is pale: it can't be done just now.</summary>
    internal static bool HasToWait => Current is { shown: { Works: false } };

    /// <summary>Nobody has been told yet, or still reads it: no arrow shows them, either.</summary>
    public static bool LetsTry => Current is { shown: not null } line && (line.isQuiet || Time.Seconds < line.saidAt + FindsOut.Reads);

    /// <summary>So low it reaches down: what else there is to read in this corner stands below it.</summary>
    internal static float Foot => Current is { plate: { Object.Active: true, Alpha: > 0 } plate } line ? line.corner.Y - plate.Height : float.MaxValue;

    /// <summary>Where something else has to stand so as not to lie on it: to its right or below it, whichever is nearer.</summary>
    /// <param name="half">So much room that needs around its middle.</param>
    internal static Vector2 BesideIt(Vector2 middle, Vector2 half) => Beside(Current?.plate, middle, half);

    /// <summary>The same for any plate in that corner.</summary>
    internal static Vector2 Beside(Widget? shown, Vector2 middle, Vector2 half)
    {
        if (shown.Alive() is not { Object.Active: true, Alpha: > 0 } plate)
            return middle;
        var place = ScreenSpace.FromWorld(plate.Object.Position);
        var free = new Vector2(place.X + plate.Width / 2 + half.X, place.Y - plate.Height - half.Y);
        return middle.X >= free.X || middle.Y <= free.Y ? middle : free.X - middle.X < middle.Y - free.Y ? middle with { X = free.X } : middle with { Y = free.Y };
    }

    /// <summary>The player has hardly read it yet: nobody else says anything.</summary>
    internal static bool IsUnread => Current is { shown: not null, isQuiet: false, isRead: false, plate.Alpha: > Read };

    public static void Begin(IDeed deed)
    {
        if (Current is { } line && !line.deeds.Contains(deed))
            line.deeds.Add(deed);
    }

    /// <summary>What the player has pressed does nothing now: what there is to do instead leaps to the eye, and where.</summary>
    /// <returns>Something stands there.</returns>
    internal static bool Remind()
    {
        if (SceneBaseManager.WhatToDo is { } thing && BattleUtil.IsInView(thing.Position))
            Signs.PointOut(thing);
        if (MomentCall.Leap())
            return true;
        if (Current is not { shown: not null } line || !line.plate.Object.Active)
            return false;
        line.finds.TryInVain();
        if (line.isQuiet)
            return true;
        line.leaptAt = Time.Seconds;
        GrowTween.Begin(line.plate.Object, new Vector3(Leaps), Vector3.One, PopSeconds);
        SceneUIManager.instance.Alive()?.guideArrow.Alive()?.Leap();
        return true;
    }

    /// <summary>Something can't wait: for so long nothing else is said.</summary>
    internal static void Call(string text, float seconds)
    {
        if (Current is { } line)
            (line.calls, line.alarmUntil) = (text, Time.Seconds + seconds);
    }

    /// <param name="isDone">The player has done it; else it can't be done any more.</param>
    public static void End(IDeed deed, bool isDone)
    {
        if (Current is not { } line || !line.deeds.Remove(deed) || line.shown != deed)
            return;
        line.shown = null;
        if (isDone && line.MayPraise(deed))
            line.ShowEnd();
        else if (!isDone)
        {
            line.finds.Forget();
            line.text = null;
        }
    }

    /// <summary>Nobody is praised for what has hit them, nor for having left red ground before they have read that they should.</summary>
    private bool MayPraise(IDeed deed)
    {
        red.Look();
        return plate.Object.Active && !deed.IsSigned && !red.IsSore && (!isAboutLeaving || Time.Seconds > unseenAt + Understands && red.IsSo(since));
    }

    protected override void OnCreated() => corner = plate.Object.LocalPosition - new Vector3(plate.Width / 2, 0, 0);

    /// <summary>What there is to say just now, whatever still stands there; nothing where the tick of the last one may stay.</summary>
    public string? Due => Next() is { IsDone: false, IsSigned: false } next ? next.Asks : null;

    /// <summary>After all that there is to speak of has changed: nobody reads what was true a moment ago.</summary>
    protected override void OnLateFrame()
    {
        red.Look();
        if (red.IsOnIt && CharacterManager.Steered is { } warned)
            HUDAndHPBarManager.ForgetPraise(warned);
        var last = shown;
        if (deeds.RemoveAll(static deed => deed.HasPassed) > 0 && last is not null && !deeds.Contains(last) && last is not HomeBell)
            shown = null;

        var next = Next();
        var isTicked = Time.Seconds < tickedUntil - (next is { IsSigned: true } ? SoonOver : 0) && !GameLibrary.isBossChuChang && !red.IsSore;
        if (isTicked && next != alarm && next is not HomeBell)
        {
            plate.Alpha = Maths.MoveTowards(plate.Alpha, IsUrgent ? 0 : 1, Fades * Time.Delta);
            return;
        }

        var isLeft = shown is { NeedsRed: true } && isAboutLeaving && !red.IsAtIt;
        if (isLeft || next is { IsDone: true })
        {
            if ((isLeft || next == shown) && MayPraise(shown!))
            {
                shown = null;
                ShowEnd();
                return;
            }

            next = isLeft ? next : null; // what follows from what is done goes by itself
        }

        if (next is null)
        {
            if (!isTicked)
                Clear();
            return;
        }

        Tell(next);
    }

    /// <summary>It stands there as it is now, and its words for whoever needs them.</summary>
    private void Tell(IDeed next)
    {
        var colour = next == alarm || next.NeedsRed || next.IsAboutRed && IsOnRed() ? Red : Plain;
        if (plate is Sprite back && back.SpriteName != colour)
            back.SpriteName = colour;
        var (done, of) = next.Progress;
        var isNew = next != shown || next.Asks != text || of != all;
        if (isNew)
            Show(next, of);
        finds.Look(next, isSore: red.IsSore, isUrgent: next == alarm || next.ComesFirst, isSeen: plate.Alpha > Read);
        if (isQuiet == finds.IsTold)
        {
            (isQuiet, saidAt) = (!finds.IsTold, Time.Seconds);
            isNew |= finds.IsTold; // what has been read fades
        }

        if (isNew)
            LayOut();

        Fill(done);
        if (next.Works)
            workedAt = Time.Seconds;
        if (FightTouch.HeldFor > LeapsAgain && Time.Seconds > leaptAt + LeapsAgain && SceneBaseManager.IsAskedToWalk)
            Remind();
        Fade(next, isNew);
    }

    /// <summary>It comes and goes, and leaps to the eye once one sees it.</summary>
    private void Fade(IDeed next, bool isNew)
    {
        var isHushed = next != alarm && !Speaks(next) || next.CallsOut != null || Time.Seconds > Math.Max(saidAt, leaptAt) + FindsOut.Reads && makesWay.Is(PlateRoom.HidesLead(plate));
        plate.Alpha = Maths.MoveTowards(isNew ? 0 : plate.Alpha, !isQuiet && !isHushed ? 1 : 0, isNew ? 1 : Fades * Time.Delta);
        if (plate.Alpha <= Read)
            unseenAt = Time.Seconds;
        else
            (wasSeen, isRead) = (true, isRead || Time.Seconds > Math.Max(saidAt, unseenAt) + FightLine.SecondsToRead(text!));
        if (!pops || plate.Alpha == 0)
            return;
        pops = false;
        plate.Object.GetComponent<GrowTween>()?.Replay();
        FightSounds.Say("toast");
    }

    /// <summary>The latest of all that is true, and of what matters most. What can't wait comes before it, and a bell before both.</summary>
    private IDeed? Next()
    {
        if (!CharacterManager.IsSteered)
            return null;
        if (!GameLibrary.isBossChuChang && HomeBell.Current is { Asks: not null } heard && !deeds.Exists(deed => deed.ComesFirst && IsTrue(deed)))
            return heard;
        var next = GameLibrary.isBossChuChang ? null : deeds.Where(IsTrue).Reverse().MaxBy(static deed => !deed.Works ? -1 : deed.IsAboutRed ? 2 : deed.ComesFirst ? 1 : 0);
        if (Time.Seconds >= alarmUntil)
            return next;
        alarm.Asks = calls;
        return alarm;
    }

    private void Clear()
    {
        (shown, text) = (null, null);
        plate.Object.Active = false;
    }

    /// <summary>It says something, one can do it, and what it speaks of is there.</summary>
    private bool IsTrue(IDeed deed) => (deed.Works || deed == shown && Time.Seconds < workedAt + Answers) && deed.Asks is { Length: > 0 } && (!deed.NeedsRed || red.IsAtIt);

    /// <summary>Whoever lies on it can't leave it yet, and isn't told to.</summary>
    private static bool IsOnRed() =>
        CharacterManager.Steered is { isDie: false } hero && GameLibrary.CanControlSwitch(hero.pm) && EffectBossWarn.IsMarkedFor(hero, hero.Object.Position, -EffectBossWarn.Foot, isSeen: true);

    private void Show(IDeed deed, int of)
    {
        finds.Begin(deed);
        (shown, text, all, filled, since, isAboutLeaving, tickedUntil, isQuiet, wasSeen, isRead) = (deed, deed.Asks, of, 0, Time.Seconds, deed.NeedsRed, 0, true, false, false);
    }

    private void LayOut()
    {
        plate.Object.Active = false; // each comes anew
        sign.Object.Active = false;
        var hasBar = all == 1 || all > MostPips;
        var row = all == 0 ? 0 : RowHigh;
        pops = !isQuiet;
        FightWords.Write(words, isQuiet ? "" : text!, Widest - 2 * Border - SignRoom); // a tick has room, too
        var wide = Math.Max(words.PrintedSize.X, hasBar ? BarRoom : all * PipRoom);
        Resize(wide + 2 * Border, Math.Max(High, words.Height + 2 * Edge) + row);
        words.Object.LocalPosition = new Vector3(0, (plate.Height + row) / 2 - plate.Height, 0);
        sign.Object.LocalPosition = new Vector3((Border + SignRoom - plate.Width) / 2, -plate.Height / 2, 0);
        var low = (RowHigh + Edge) / 2 - plate.Height;
        bar.Object.Active = hasBar;
        bar.Object.LocalPosition = new Vector3(0, low, 0);
        var n = 0;
        foreach (var pip in pips.Children)
        {
            pip.Active = !hasBar && n < all;
            pip.LocalPosition = new Vector3((n + 0.5f - all / 2f) * PipRoom, low, 0);
            pip.GetComponent<Sprite>()!.Colour = n++ < filled ? Filled : Open;
        }

        plate.Object.Active = true;
    }

    /// <summary>It keeps its left edge.</summary>
    private void Resize(float wide, float high)
    {
        plate.Resize(wide, high);
        plate.Object.LocalPosition = corner + new Vector3(wide / 2, 0, 0);
    }

    private void Fill(float done)
    {
        if (bar.Object.Active)
        {
            var share = done < all ? done / all * NearlyFull : 1;
            if (share > bar.Value)
                finds.GetOn();
            bar.Value = share;
            return;
        }

        if ((int)done == filled)
        {
            if (filled < pips.Children.Count)
                pips.Children[filled].GetComponent<Sprite>()!.Colour = Colour.Lerp(Open, Filled, done - filled); // what is begun is seen, too
            return;
        }

        if ((int)done > filled && Time.Seconds > since)
        {
            steppedAt = Time.Seconds;
            finds.GetOn();
        }

        var n = 0;
        foreach (var pip in pips.Children)
        {
            if (n >= filled && n < (int)done)
                GrowTween.Begin(pip, new Vector3(PipPops), Vector3.One, PopSeconds);
            pip.GetComponent<Sprite>()!.Colour = n++ < (int)done ? Filled : Open;
        }

        filled = (int)done;
    }

    /// <summary>All of it is done, and one sees that before it goes. What can't be done any more just goes.</summary>
    private void ShowEnd()
    {
        finds.Learn();
        Fill(all);
        steppedAt = Time.Seconds;
        if (isQuiet || Time.Seconds < saidAt + Understands)
        {
            Clear(); // whoever was done before there were words, or before they could be read, needs none any more
            return;
        }

        if (plate is Sprite back)
            back.SpriteName = Plain;
        (tickedUntil, text, plate.Alpha) = (Time.Seconds + TickSeconds, null, 1);
        if (!sign.Object.Active)
        {
            Resize(plate.Width + SignRoom, plate.Height);
            foreach (var part in (SceneObject[])[words.Object, bar.Object, .. pips.Children])
                part.LocalPosition += new Vector3(SignRoom / 2, 0, 0);
            sign.Object.LocalPosition = sign.Object.LocalPosition with { X = (Border + SignRoom - plate.Width) / 2 };
        }

        sign.Object.Active = true;
        sign.SpriteName = Tick;
        GrowTween.Begin(sign.Object, new Vector3(1.5f), Vector3.One, PopSeconds);
    }

    /// <summary>Nothing else matters as long as it stands there.</summary>
    private sealed class Urgent : IDeed
    {
        public string? Asks { get; set; }
    }
}
