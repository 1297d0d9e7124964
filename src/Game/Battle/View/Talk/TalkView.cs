using Harbour.Engine;

namespace Harbour.Game;

/// <summary>What one looks at while people talk: who speaks, what they say, and the arrow that tells that it goes on.</summary>
public sealed class TalkView : Component
{
    private const float BreathStep = 0.02f, LeastLight = 0.3f;
    private const float BesideName = 16;
    private const float StepSeconds = 0.22f, StepWidth = 48;

    /// <summary>A key that was still hammered in a fight turns no line over.</summary>
    private const float KeyPause = 0.4f;

    /// <summary>So long hands take for a sentence, and whoever waits for an answer, before they move again.</summary>
    private const float Gesturing = 1.5f, Pondering = 3.2f, Patience = 0.6f;

    /// <summary>Hands begin once the picture has come near.</summary>
    private const float Arriving = 0.5f;

    /// <summary>A sentence of so few letters is said along with what hands do already.</summary>
    private const int Short = 9;

    /// <summary>Who hurries a line reads it so much faster, and needn't press again for the next one.</summary>
    private const float InHurry = 0.4f;

    private const float Brisk = 2;

    /// <summary>Who has moved the pointer is about to press.</summary>
    private const float Reaching = 1;

    /// <summary>Before the first word one draws breath.</summary>
    private const float Drawing = 0.2f;

    private static readonly string[] Telling = ["talk", "talk2", "talk3"];

    public Label playerName, playerContont, role;
    public Sprite nextSprite;
    public ModelView speaker;

    /// <summary>Enter and the space bar do what a tap does.</summary>
    [NotContent] public Action? Turned;

    private readonly Company company = new();
    private SpokenLine line = null!;
    private float breath = -BreathStep;
    private float age, standsAt, home, saidAt, restsAt;
    private float reachedAt = float.NegativeInfinity;
    private string[] acts = [];

    /// <summary>How many sentences hands have told of this line, and how many in all without a gesture of their own.</summary>
    private int told, plain;
    private bool isHurried;

    /// <summary>A line of this talk was hurried: the others are there at once.</summary>
    private bool isBrisk;

    /// <summary>Who has read the line needn't press for the next one.</summary>
    public bool TurnsByItself { get; set; }

    /// <summary>What the line leads to. It never goes while somebody is about to press it: their press would hit what comes next.</summary>
    public HitArea? Way { get; set; }

    /// <summary>More follows after this line: the arrow says so once it has been said.</summary>
    public bool GoesOn { get; set; } = true;

    /// <summary>Somebody says something. Where nobody is named, whoever spoke last goes on.</summary>
    /// <param name="gestures">One for each sentence as it was first written; "-" leaves it to the sentence's mark.</param>
    /// <param name="holds">What they hold meanwhile.</param>
    internal void Say(Speaker? who, string text, string gestures = "", string holds = "")
    {
        var isFirst = !Company.IsTalking;
        if (who is { } somebody)
        {
            (playerName.Text, role.Text) = (somebody.Name, somebody.Role);
            role.Object.LocalPosition = role.Object.LocalPosition with { X = playerName.Object.LocalPosition.X + playerName.PrintedSize.X + BesideName };
            if (speaker.Model != somebody.Model)
                (speaker.Model, standsAt) = (somebody.Model, Time.RealSeconds);
            (speaker.Weapon, speaker.Hat) = somebody.Own == null ? default : WornGear.LooksOf(somebody.Own);
            speaker.Object.Active = !company.Hear(somebody); // nobody is seen twice
        }

        (age, saidAt, restsAt) = (0, 0, isFirst ? Arriving : 0);
        (told, isHurried, acts) = (0, false, gestures.Split(' ', StringSplitOptions.RemoveEmptyEntries));
        line.Pace = TurnsByItself ? Brisk : 1;
        line.Say(Speaker.Read(text));
        isBrisk &= !isFirst;
        if (isBrisk)
            line.Finish();
        company.Hold(holds);
        company.Show(isFirst, IsQuiet(text, gestures));
        Gesture();
        StepIn();
    }

    /// <summary>Shows what is still to be said of the line.</summary>
    /// <returns>Whether there was anything.</returns>
    public bool Finish() => line.Finish() && (isHurried = isBrisk = true);

    protected override void OnCreated()
    {
        line = playerContont.Object.GetOrAddComponent<SpokenLine>();
        home = speaker.Object.LocalPosition.X;
        (speaker.SeesFace, speaker.Clip) = (true, "chat"); // whoever has a shield lowers it to talk; others stand as always
    }

    protected override void OnFrame()
    {
        age += Time.RealDelta;
        StepIn();
        Gesture();
        company.Follow(line.MouthAt(age - Drawing));
        nextSprite.Enabled = GoesOn && line.IsWhole;
        if (!line.IsWhole)
            saidAt = age;

        if (Input.PointerDelta != default)
            reachedAt = Time.RealSeconds;
        if (line.IsWhole && TurnsByItself && !IsAboutToPress && age - saidAt > ReadingSeconds)
        {
            saidAt = age;
            Turned?.Invoke();
            return;
        }

        if (age > KeyPause && (Input.WentDown(Key.Enter) || Input.WentDown(Key.Space)))
            Turned?.Invoke();
    }

    private float ReadingSeconds => line.ReadingSeconds * (isHurried ? InHurry : 1);

    /// <summary>Whoever hesitates, is ashamed or whispers is listened to from nearer by.</summary>
    private static bool IsQuiet(string text, string gestures) =>
        text.StartsWith("...", StringComparison.Ordinal) || text.StartsWith('…') || gestures.Contains("blush", StringComparison.Ordinal) || gestures.Contains("hush", StringComparison.Ordinal);

    private bool IsAboutToPress => Way.Alive() is { IsActiveAndEnabled: true } way && (Time.RealSeconds - reachedAt < Reaching || way.Contains(Input.Pointer));

    protected override void OnDisabled() => company.End();

    protected override void OnFixedStep()
    {
        nextSprite.Alpha = Math.Clamp(nextSprite.Alpha + breath, LeastLight, 1);
        if (nextSprite.Alpha is LeastLight or 1)
            breath = -breath;
    }

    /// <summary>Hands tell each sentence along; whoever has said everything looks about, and the others grow restless.</summary>
    private void Gesture()
    {
        if (age < restsAt || age < line.Begins(told))
            return;
        var sentences = line.Sentences;
        while (told > 0 && told < sentences.Count && sentences[told].Letters < Short && ActOf(told) is null)
            told++;
        if (told < sentences.Count)
        {
            var usual = sentences[told].Mark switch { '?' => "ask", '!' => "exclaim", _ => Telling[plain++ % Telling.Length] };
            var gesture = ActOf(told++) ?? usual;
            speaker.Play(gesture);
            company.Tell(gesture, usual, told == sentences.Count && line.HasPoint);
            restsAt = age + Gesturing;
        }
        else if (age > line.Begins(told) + Patience)
        {
            speaker.Play("muse");
            company.Wait();
            restsAt = age + Pondering;
        }
    }

    /// <summary>A translation may have more sentences, or fewer.</summary>
    private string? ActOf(int sentence) =>
        acts.Length > 0 && acts[sentence * acts.Length / line.Sentences.Count] is not "-" and var act ? act : null;

    /// <summary>Who speaks next steps into the picture.</summary>
    private void StepIn()
    {
        var share = Math.Clamp((Time.RealSeconds - standsAt) / StepSeconds, 0, 1);
        var rest = (1 - share) * (1 - share);
        speaker.Alpha = 1 - rest;
        speaker.Object.LocalPosition = speaker.Object.LocalPosition with { X = home - StepWidth * rest };
    }
}
