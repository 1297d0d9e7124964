using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// What else the player should know than what there is to do stands in the same corner, below that (<see cref="DeedLine"/>): answers to a press come at once, hints wait until there is nothing to do.
/// What people say to each other stands over their heads (<see cref="FightBubble"/>), and never takes the place of a hint.
/// </summary>
public sealed class FightWords : Component
{
    /// <summary>Around the words, and the room of an icon.</summary>
    private const float Border = 16, Edge = 12, IconsRoom = 44, LeastHeight = 48, Widest = 420;

    /// <summary>From what stands above it, and how far it looks for room below other things of that corner.</summary>
    private const float Gap = 8, Furthest = 240;

    /// <summary>As a fight or a guest's own begins, and after each deed, the next thing to do comes first: a hint would stand there for a blink.</summary>
    private const float Settles = 0.8f, Begins = 2.5f;

    private readonly FightLines lines = new();
    private float busyUntil;

    /// <summary>Its upper left one, in the template.</summary>
    private Vector2 corner;

    public Widget plate;
    public Label words;
    public Sprite icon;

    private static FightWords? Current => SceneUIManager.instance.Alive()?.Words.Alive();

    /// <summary>There is nothing to read, and nothing waits.</summary>
    public static bool IsFree => Current is not { } place || place.lines.IsFree && Headlines.IsFree && Time.Seconds >= place.busyUntil && !DeedLine.IsShown;

    /// <summary>What the player reads just now.</summary>
    public static FightLine? Standing => Current?.lines.Standing;

    /// <inheritdoc cref="DeedLine.BesideIt"/>
    internal static Vector2 BesideIt(Vector2 middle, Vector2 half) => DeedLine.Beside(Current?.plate, middle, half);

    /// <summary>Asks for a deed.</summary>
    /// <param name="holds">Whether it is still true: else it goes.</param>
    public static FightLine? Ask(string text, float seconds, Func<bool>? holds = null) => Current?.lines.Add(new FightLine(Urgency.Deed, text, seconds) { Holds = holds });

    /// <summary>Answers a press, or warns of what is about to happen: a moment later it would be too late.</summary>
    public static FightLine? Warn(string text, float seconds, Func<bool>? holds = null, string? icon = null) =>
        Current?.lines.Add(new FightLine(Urgency.Now, text, seconds) { Holds = holds, Icon = icon });

    /// <summary>Something that is good to know.</summary>
    public static FightLine? Hint(string text, float seconds, Func<bool>? holds = null) => Current?.lines.Add(new FightLine(Urgency.Hint, text, seconds) { Holds = holds });

    /// <summary>What the level asks for.</summary>
    public static FightLine? Goal(string text, float seconds, string icon, Func<bool>? holds = null) => Current?.lines.Add(new FightLine(Urgency.Goal, text, seconds) { Icon = icon, Holds = holds });

    /// <summary>Somebody in the fight speaks.</summary>
    /// <param name="seconds">At most.</param>
    public static FightLine? Say(SceneObject? speaker, string text, float seconds, Func<bool>? holds = null, bool isLoud = false) =>
        speaker == null ? null : SceneUIManager.instance.Alive()?.Speech.Alive()?.Say(speaker, text, seconds, holds, isLoud);

    protected override void OnCreated()
    {
        corner = new Vector2(plate.Object.LocalPosition.X - plate.Width / 2, plate.Object.LocalPosition.Y);
        busyUntil = Time.Seconds + Begins;
    }

    protected override void OnFrame()
    {
        if (DeedLine.IsShown || GameLibrary.isBossChuChang || Time.Seconds < EffectBossWarn.SeenAt + Settles)
            busyUntil = Math.Max(busyUntil, Time.Seconds + Settles);
        if (!lines.Turn(FightBubble.Standing is { IsUnread: true } || HUDAndHPBarManager.IsHeroStruck || DeedLine.IsUrgent, Time.Seconds < busyUntil, isSilent: DeedLine.CalledOut is { Plate: not DeedLine.Plain }))
            return;
        plate.Object.Active = false; // each comes anew
        if (lines.Standing is { } next)
            Show(next);
    }

    /// <summary>Sets a text in one line, or in several that are about as long as each other.</summary>
    /// <param name="widest">Of a line.</param>
    internal static void Write(Label words, string text, float widest)
    {
        const float aWord = 50, unbroken = 4000;
        (words.Width, words.Text) = (unbroken, text);
        var whole = words.PrintedSize.X;
        words.Width = Math.Min(widest, whole <= widest ? widest : whole / MathF.Ceiling(whole / widest) + aWord);
    }

    private void Show(FightLine line)
    {
        var room = line.Icon is not null ? IconsRoom : 0;
        Write(words, line.Text, Widest - 2 * Border - room);
        plate.Resize(words.PrintedSize.X + 2 * Border + room, Math.Max(words.Height + 2 * Edge, LeastHeight));
        Put(corner.Y);
        SceneUIManager.instance.Alive()?.Plates.LookAgain();
        for (var down = 0f; down < Furthest && PlateRoom.IsTaken(plate); down += Gap)
            Put(plate.Object.LocalPosition.Y - Gap);
        words.Object.LocalPosition = new Vector3(room / 2, -plate.Height / 2, 0);
        icon.Object.Active = line.Icon is not null;
        if (line.Icon is { } sign)
        {
            icon.SpriteName = sign;
            icon.Object.LocalPosition = new Vector3((room - plate.Width + Border) / 2, -plate.Height / 2, 0);
        }

        plate.Object.Active = true;
    }

    /// <summary>What there is to do comes first, also where it comes later.</summary>
    protected override void OnLateFrame()
    {
        if (plate.Object.Active)
            Put(plate.Object.LocalPosition.Y);
    }

    private void Put(float high) => plate.Object.LocalPosition = new Vector3(corner.X + plate.Width / 2, Math.Min(high, DeedLine.Foot - Gap), plate.Object.LocalPosition.Z);
}
