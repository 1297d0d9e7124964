using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// All that is to be read in a fight, from what matters least to what matters most. Nobody reads two things at once: whatever is new waits until the last has been read, wherever
/// that stands, and until the hero's wound has been read (<see cref="HUDAndHPBarManager.IsHeroStruck"/>). Only a boss and what can't wait come at once, and large words above the fight silence everybody (<see cref="Headlines"/>).
/// </summary>
public enum Urgency { Hint, Goal, Deed, Speech, Now, Boss }

/// <summary>Something that is said over a fight, or waits for its turn.</summary>
public sealed class FightLine(Urgency urgency, string text, float seconds)
{
    /// <summary>Words have been read by then, and give way to everybody.</summary>
    private const float Read = 3;

    /// <summary>It takes so long to read something; a sign of a script without letters says as much as a few of them. A cry is seen rather than read.</summary>
    private const float Notice = 0.4f, ReadsLetter = 0.035f;

    /// <summary>So long anybody is heard out, however short it is.</summary>
    private const float Shortest = 0.6f;
    private const int LettersOfSign = 3, Cry = 12;
    private const char FirstSign = '\u2e80';

    /// <summary>What no longer holds goes at once, but doesn't flicker.</summary>
    private const float Blink = 0.3f;

    /// <summary>Longer than this hardly anything waits for its turn; what the level asks for has more time. What is told for longer than that stays until it is done, and comes back.</summary>
    private const float Patience = 3, GoalsPatience = 15;

    /// <summary>What somebody calls out belongs to its moment, but waits until what stands there has been read.</summary>
    private const float SpeakersPatience = 1.8f;

    private readonly int length = LengthOf(text);
    private bool hasEnded;

    public string Text => text;

    /// <summary>For so long it has stood there, and waited.</summary>
    public float Shown { get; set; }

    public float Waited { get; set; }

    /// <summary>Who says it: it goes with them. Whoever hides goes on from there.</summary>
    public SceneObject? Speaker { get; set; }

    /// <summary>It is shouted, and as large as that.</summary>
    public bool IsLoud { get; init; }

    /// <summary>The picture before a hint; none for most.</summary>
    public string? Icon { get; init; }

    /// <summary>Whether it is still true.</summary>
    public Func<bool>? Holds { get; init; }

    public Urgency Urgency => Shown < Read ? urgency : Urgency.Hint;

    /// <summary>Nobody of the same rank takes its place yet.</summary>
    public bool IsNew => IsSpoken ? IsUnread : Shown < Read;

    /// <summary>It is as short as a shout, and seen at a glance.</summary>
    public bool IsCry => length <= Cry;

    /// <summary>The player is still reading it.</summary>
    public bool IsUnread => !IsCry && Shown < SecondsToRead(text);

    /// <summary>Until then nobody takes its place, whoever they are.</summary>
    public bool IsHeardOut => Shown >= Shortest && !IsUnread;

    /// <summary>It comes once the player has read what stands elsewhere.</summary>
    public bool MayWait => !IsCry && urgency < Urgency.Now;

    /// <summary>It comes back after others have had their say.</summary>
    public bool IsLasting => seconds >= GoalsPatience;

    public bool IsOver => hasEnded || Shown > seconds && !(IsSpoken && IsUnread) || Waited > WaitsFor || IsSpoken && Speaker == null || (Shown == 0 || (IsSpoken ? IsHeardOut : Shown > Blink)) && Holds?.Invoke() == false;

    private bool IsSpoken => urgency is Urgency.Speech or Urgency.Boss;

    private float WaitsFor => urgency switch
    {
        Urgency.Speech or Urgency.Boss => SpeakersPatience,
        Urgency.Goal => GoalsPatience,
        _ => Math.Max(Patience, seconds),
    };

    /// <summary>It was cut off before anybody could read it: it comes back, from its beginning, whatever there is to do by then.</summary>
    public bool IsCutOff { get; private set; }

    /// <summary>Nobody has to read it any more.</summary>
    public void End() => hasEnded = true;

    public void CutOff() => (IsCutOff, Shown, Waited) = (true, 0, 0);

    internal static float SecondsToRead(string text) => Notice + ReadsLetter * LengthOf(text);

    private static int LengthOf(string text) => text.Sum(static letter => letter < FirstSign ? 1 : LettersOfSign);
}

/// <summary>All that is to be said in one place of the screen, one thing at a time. Who has to wait for long says nothing, and large words above the fight silence everybody.</summary>
internal sealed class FightLines
{
    /// <summary>Who says two things at once says the second.</summary>
    private const float Breath = 0.05f;

    private readonly List<FightLine> lines = [];

    /// <summary>What is said just now.</summary>
    public FightLine? Standing { get; private set; }

    /// <summary>Nobody says anything, and nobody wants to.</summary>
    public bool IsFree => lines.Count == 0;

    public FightLine Add(FightLine line)
    {
        lines.Add(line);
        return line;
    }

    /// <summary>What somebody says takes the place of what they still wanted to say.</summary>
    public void Hush(SceneObject speaker) => lines.FindAll(line => line.Speaker == speaker && line != Standing).ForEach(static line => line.End());

    /// <summary>Once a frame. Tells whether something else stands there now.</summary>
    /// <param name="isReading">The player still reads something in another place: new words wait.</param>
    /// <param name="isTaken">Something else stands here: only what can't wait takes its place.</param>
    /// <param name="isSilent">Nothing at all is said here just now.</param>
    public bool Turn(bool isReading, bool isTaken = false, bool isSilent = false)
    {
        foreach (var line in lines)
        {
            if (line == Standing)
                line.Shown += Time.Delta;
            else if (Headlines.IsFree)
                line.Waited += Time.Delta;
        }

        lines.RemoveAll(static line => line.IsOver);
        var next = Headlines.IsFree && !isSilent ? First(isReading, isTaken) : null;
        if (next == Standing)
            return false;
        if (Standing is { Speaker: null, IsUnread: true } hint)
            hint.CutOff();
        else if (Standing is { IsLasting: false } last && (last.Speaker == null || last.IsHeardOut))
            lines.Remove(last); // half a sentence isn't said again
        Standing = next;
        return true;
    }

    /// <summary>Among equals the latest, as soon as what stands there has been read; whoever has just spoken goes on before others.</summary>
    private FightLine? First(bool isReading, bool isTaken)
    {
        if (Standing is { Speaker: not null, IsHeardOut: false } last && lines.Contains(last))
            return last;
        FightLine? first = null;
        foreach (var line in lines)
        {
            if (isTaken && line.Urgency < Urgency.Now && !(line.IsUnread && (line == Standing || line.IsCutOff)) || isReading && line.MayWait && line != Standing || line.Speaker != null && line != Standing && line.Waited < Breath)
                continue;
            if (first is null || Weight(line) >= Weight(first))
                first = line;
        }

        return first;

        int Weight(FightLine line) => (int)line.Urgency * 2 + (line == Standing ? line.IsNew ? 1 : 0 : line.Speaker != null && line.Speaker == Standing?.Speaker ? 1 : 0);
    }
}
