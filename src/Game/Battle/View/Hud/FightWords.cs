using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>How much it matters that the player reads something now: later ones are said before earlier ones.</summary>
public enum Urgency { Hint, Goal, Speech, Boss, Deed }

/// <summary>Something that is said over a fight, or waits for its turn.</summary>
public sealed class FightLine(Urgency urgency, string text, float seconds)
{
    /// <summary>Words have been read by then, and give way to everybody.</summary>
    private const float Read = 3;

    /// <summary>Whoever speaks may be interrupted sooner by others who do.</summary>
    private const float Glance = 1.2f;

    public string Text => text;

    public float Seconds => seconds;

    /// <summary>For so long it has stood there, and waited.</summary>
    public float Shown { get; set; }

    public float Waited { get; set; }

    /// <summary>Who says it: it goes with them.</summary>
    public SceneObject? Speaker { get; init; }

    /// <summary>Their picture: they keep it when they fall.</summary>
    public string Face { get; init; } = "";

    /// <summary>The picture before it, if nobody says it; none for hints.</summary>
    public string? Icon { get; init; }

    /// <summary>Somebody says it.</summary>
    public bool IsSpeech => urgency is Urgency.Speech or Urgency.Boss;

    /// <summary>Whether it is still true.</summary>
    public Func<bool>? Holds { get; init; }

    public Urgency Urgency => Shown < Read ? urgency : Urgency.Hint;

    /// <summary>Nobody of the same rank takes its place yet.</summary>
    public bool IsNew => Shown < (Speaker == null ? Read : Glance);

    public bool IsOver { get; private set; }

    /// <summary>Nobody has to read it any more.</summary>
    public void End() => IsOver = true;
}

/// <summary>
/// All that is said over a fight stands in one place, below the hero and between the hands, where nobody fights; and one thing at a time. What asks for a deed comes first, then
/// what a boss says, then everybody else; the level's goal and hints come last. Who has to wait for long says nothing. Large words above the fight silence this place.
/// </summary>
public sealed class FightWords : Component
{
    private const string Heads = "UIHeroHead";

    /// <summary>What has stood for less time doesn't count as said, nor does it flicker.</summary>
    private const float Moment = 1;

    /// <summary>Longer than this hardly anything waits for its turn; what the level asks for has more time. What is told for longer than that stays until it is done, and comes back.</summary>
    private const float Patience = 3, GoalsPatience = 15;

    /// <summary>Around the words, and the room of who speaks, who looks over the plate's edge, or of an icon.</summary>
    private const float Border = 16, Edge = 12, SpeakersRoom = 80, IconsRoom = 44, LeastHeight = 60;

    /// <summary>The room ends before the buttons, left of the middle: short words stand in the middle all the same.</summary>
    private const float FromMiddle = 80;

    /// <summary>On courts the way home and what works on the hero lie there.</summary>
    private const float OverOrders = 104;

    private readonly List<FightLine> lines = [];
    private FightLine? standing;
    private Vector3 home;
    private float widest;

    public Widget plate;
    public Label words;
    public SceneObject speaker;
    public Sprite face, icon;

    private static FightWords? Current => SceneUIManager.instance.Alive()?.Words.Alive();

    /// <summary>Nobody says anything, and nobody wants to.</summary>
    public static bool IsFree => Current is not { } place || place.lines.Count == 0 && Headlines.IsFree;

    /// <summary>The player reads something that nobody says: there one looks.</summary>
    public static bool IsHintRead => Current is { standing.Speaker: null };

    /// <summary>What is said just now.</summary>
    public static FightLine? Standing => Current?.standing;

    /// <summary>Asks for a deed, or warns.</summary>
    /// <param name="holds">Whether it is still true: else it goes.</param>
    public static FightLine? Ask(string text, float seconds, Func<bool>? holds = null, string? icon = null) =>
        Current?.Add(new FightLine(Urgency.Deed, text, seconds) { Holds = holds, Icon = icon });

    /// <summary>Something that is good to know.</summary>
    public static FightLine? Hint(string text, float seconds, Func<bool>? holds = null) => Current?.Add(new FightLine(Urgency.Hint, text, seconds) { Holds = holds });

    /// <summary>What the level asks for.</summary>
    public static FightLine? Goal(string text, float seconds, string icon) => Current?.Add(new FightLine(Urgency.Goal, text, seconds) { Icon = icon });

    /// <summary>Somebody speaks: their face says who.</summary>
    public static FightLine? Say(SceneObject? speaker, string text, float seconds, Func<bool>? holds = null) => speaker == null ? null
        : Current?.Add(new FightLine(IsBoss(speaker) ? Urgency.Boss : Urgency.Speech, text, seconds) { Speaker = speaker, Face = FaceOf(speaker), Holds = holds });

    private static bool IsBoss(SceneObject who) => who.GetComponent<CharacterState>() is { state: Modestatus.Boss };

    private static string FaceOf(SceneObject speaker) => speaker.GetComponent<CharacterState>() is not { } unit ? speaker.Name
        : unit.CharData is HeroData { heroSkin.iconName: { Length: > 0 } icon } ? icon : unit.GetMobaName();

    private FightLine Add(FightLine line)
    {
        lines.Add(line);
        return line;
    }

    protected override void OnCreated() => (home, widest) = (plate.Object.LocalPosition, plate.Width);

    protected override void OnFrame()
    {
        foreach (var line in lines)
        {
            if (line == standing)
                line.Shown += Time.Delta;
            else if (Headlines.IsFree)
                line.Waited += Time.Delta;
        }

        lines.RemoveAll(IsOver);
        var next = Headlines.IsFree ? First() : null;
        if (next == standing)
            return;
        if (standing is { Shown: > Moment, Seconds: < GoalsPatience } last)
            lines.Remove(last); // half a sentence isn't said again
        standing = next;
        plate.Object.Active = false; // each comes anew
        if (next is not null)
            Show(next);
    }

    private bool IsOver(FightLine line) => line.IsOver || line.Shown > line.Seconds || line.Waited > Math.Max(line.Urgency == Urgency.Goal ? GoalsPatience : Patience, line.Seconds)
        || line.IsSpeech && line.Speaker == null || line.Holds?.Invoke() == false && line.Shown is 0 or > Moment;

    /// <summary>Among equals the latest, as soon as what stands there has been read.</summary>
    private FightLine? First()
    {
        FightLine? first = null;
        foreach (var line in lines)
        {
            if (first is null || Weight(line) >= Weight(first))
                first = line;
        }

        return first;

        int Weight(FightLine line) => (int)line.Urgency * 2 + (line == standing && line.IsNew ? 1 : 0);
    }

    private void Show(FightLine line)
    {
        words.Text = line.Text;
        var room = line.Speaker != null ? SpeakersRoom : line.Icon is not null ? IconsRoom : 0;
        plate.Resize(words.PrintedSize.X + 2 * Border + room, Math.Max(words.Height + 2 * Edge, LeastHeight));
        words.Object.LocalPosition = new Vector3(room / 2, plate.Height / 2, 0);
        plate.Object.LocalPosition = home + new Vector3(Math.Min(FromMiddle, (widest - plate.Width) / 2), (BattleKind.Running.Parts & ScreenParts.Court) != 0 ? OverOrders : 0, 0);
        (speaker.Active, icon.Object.Active) = (line.Speaker != null, line.Icon is not null);
        var left = (room - plate.Width) / 2;
        if (line.Speaker != null)
        {
            (face.Atlas, face.SpriteName) = (ResourceManager.Instance.GetUIAtlas(Heads), line.Face);
            speaker.LocalPosition = new Vector3(left, SpeakersRoom / 2, 0);
        }
        else if (line.Icon is { } sign)
        {
            icon.SpriteName = sign;
            icon.Object.LocalPosition = new Vector3(left + Border / 2, plate.Height / 2, 0);
        }

        plate.Object.Active = true;
    }
}
