using Harbour.Engine;

namespace Harbour.Game;

/// <summary>What one looks at while people talk: who speaks, what they say, and the arrow that tells that it goes on.</summary>
[PerAccount]
public sealed class TalkView : Component
{
    private const float BreathStep = 0.02f, LeastLight = 0.3f;
    private const float BesideName = 16;
    private const float StepSeconds = 0.22f, StepWidth = 48;

    /// <summary>A key that was still hammered in a fight turns no line over.</summary>
    private const float KeyPause = 0.4f;

    /// <summary>Whoever has just been striking answers with that key once they have let go of it for so long.</summary>
    private const float LetsGo = 0.45f;

    /// <summary>After all of it has stood there for so long, a press is about nothing else.</summary>
    private const float IsPlain = 0.8f;

    /// <summary>A second gesture in a line comes so long after the first one, or not at all; the last is held for so long after the last word.</summary>
    private const float Apart = 3.2f, Lingers = 0.9f;

    /// <summary>Who has said everything stands still for so long; then somebody stirs now and again.</summary>
    private const float Patience = 2.6f, Pondering = 5;

    /// <summary>Hands begin once the picture has come near.</summary>
    private const float Arriving = 0.5f;

    /// <summary>Who hurries a line reads it so much faster, and needn't press again for the next one.</summary>
    private const float InHurry = 0.7f;

    /// <summary>
    /// Whoever turns a line over has read it: from then on lines go by themselves about as soon, and nobody needs a press for each. Those who let them go get a little more time with each.
    /// </summary>
    private static float readingShare = 1;
    private const float LeastShare = 0.8f, Spare = 1.3f, Unread = 0.25f, Easing = 0.05f;

    private const float Brisk = 2;

    /// <summary>What is said quietly is what one remembers: it has a breath more.</summary>
    private const float Sinking = 0.7f;

    /// <summary>Who has moved the pointer is about to press.</summary>
    private const float Reaching = 1;

    /// <summary>Before the first word one draws breath.</summary>
    private const float Drawing = 0.3f;

    /// <summary>A press so soon after a line has gone on by itself was meant for that one, and nobody has seen the new one yet.</summary>
    private const float TooLate = 0.7f;

    /// <summary>What hands do with a sentence that says nothing of its own to them, by its end: the first that this speaker hasn't just done.</summary>
    private static readonly string[] Asking = ["ask", "wonder", "lean"], Exclaiming = ["exclaim", "span"], Telling = ["talk", "talk3", "talk2"];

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
    private string[] acts = [], moods = [];

    /// <summary>The sentences of this line that hands go along with, and how many of them they have told.</summary>
    private readonly List<int> telling = [];
    private int told;
    private bool isHurried, isStriking, isQuiet;

    /// <summary>When the last line went on by itself.</summary>
    private float wentOnAt = float.NegativeInfinity;
    private float struckAt;

    /// <summary>Whom one hears and sees; null while only a voice speaks, or nobody.</summary>
    public static ModelRenderer? Speaking => Company.Speaking.Alive();

    /// <summary>Who has read the line needn't press for the next one.</summary>
    public bool TurnsByItself { get; set; }

    /// <summary>What the line leads to. It never goes while somebody is about to press it: their press would hit what comes next.</summary>
    public HitArea? Way { get; set; }

    /// <summary>More follows after this line: the arrow says so once it has been said.</summary>
    public bool GoesOn { get; set; } = true;

    /// <summary>Somebody says something. Where nobody is named, whoever spoke last goes on.</summary>
    /// <param name="acting">A gesture for each sentence as it was first written, "-" leaves it to the sentence's mark; behind a stroke what the face shows.</param>
    /// <param name="holds">What they hold meanwhile.</param>
    internal void Say(Speaker? who, string text, string acting = "", string holds = "")
    {
        var isFirst = !Company.IsTalking;
        if (who is { } somebody)
        {
            (playerName.Text, role.Text) = (somebody.Name, somebody.Role);
            role.Object.LocalPosition = role.Object.LocalPosition with { X = playerName.Object.LocalPosition.X + playerName.PrintedSize.X + BesideName };
            if (speaker.Model != somebody.Model)
                (speaker.Model, standsAt) = (somebody.Model, Time.RealSeconds);
            (speaker.Weapon, speaker.Worn) = somebody.Own == null ? (0, []) : WornGear.LooksOf(somebody.Own);
            speaker.HasPeace = ThirdCamera.IsAmongPeople || SceneBaseManager.instance.Alive()?.Risen != null;
            speaker.Object.Active = !company.Hear(somebody); // nobody is seen twice
        }

        (age, saidAt, restsAt) = (0, 0, isFirst ? Arriving : 0);
        if (isFirst)
            (isStriking, struckAt) = (TurnsByItself && (Input.IsHeld(Key.Space) || Time.Seconds - FightTouch.PressedAt < LetsGo), Time.RealSeconds);
        (told, isHurried) = (0, false);
        var parts = acting.Split(' ', StringSplitOptions.RemoveEmptyEntries);
        (acts, moods) = (Array.ConvertAll(parts, static part => part.Split('/')[0]), Array.ConvertAll(parts, static part => part.Split('/')[^1]));
        line.Pace = TurnsByItself ? Brisk : 1;
        line.Say(Speaker.Read(text));
        isQuiet = IsQuiet(text);
        Plan();
        company.Hold(holds);
        company.Show(isFirst, isQuiet, acts is ["span"], Array.Exists(acts, static act => act is "give" or "wave"));
        company.Begin(line, isQuiet);
        Gesture();
        StepIn();
    }

    /// <summary>Shows what is still to be said of the line. The first press on a line that has only just come never turns it over, however short it is.</summary>
    /// <returns>Whether there was anything.</returns>
    public bool Finish()
    {
        if (Time.RealSeconds - wentOnAt < TooLate || (line.Finish() || age < TooLate && !isHurried) && (isHurried = true))
            return true;
        var share = (age - saidAt) / line.ReadingSeconds;
        if (TurnsByItself && share > Unread)
            readingShare = Math.Clamp(share * Spare, LeastShare, 1);
        return false;
    }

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
        company.Follow(age - Drawing, line.MouthAt(age - Drawing), Mood);
        nextSprite.Enabled = GoesOn && line.IsWhole;
        if (!line.IsWhole)
            saidAt = age;

        if (Input.PointerDelta != default)
            reachedAt = Time.RealSeconds;
        if (line.IsWhole && TurnsByItself && !IsAboutToPress && age - saidAt > ReadingSeconds)
        {
            saidAt = age;
            readingShare += (1 - readingShare) * Easing;
            Turned?.Invoke();
            wentOnAt = Time.RealSeconds;
            return;
        }

        if (age > KeyPause && (Input.WentDown(Key.Enter) || (!IsStillStriking() || line.IsWhole && age - saidAt > IsPlain) && Input.WentDown(Key.Space)))
            Turned?.Invoke();
    }

    /// <summary>A talk has come in the midst of a fight, and the key that strikes hasn't rested since.</summary>
    private bool IsStillStriking()
    {
        isStriking &= Time.RealSeconds - struckAt < LetsGo;
        if (isStriking && Input.IsHeld(Key.Space))
            struckAt = Time.RealSeconds;
        return isStriking;
    }

    private float ReadingSeconds => (line.ReadingSeconds + (isQuiet ? Sinking : 0)) * Math.Min(readingShare, isHurried ? InHurry : 1);

    /// <summary>What the sentence that is being said feels like.</summary>
    private string Mood
    {
        get
        {
            var heard = line.Sentences.Count - 1;
            while (heard > 0 && line.Begins(heard) > age)
                heard--;
            return Of(moods, heard) ?? "";
        }
    }

    /// <summary>Whoever hesitates, comforts, whispers, is sad or ashamed is listened to from nearer by.</summary>
    private bool IsQuiet(string text) =>
        text.StartsWith("...", StringComparison.Ordinal) || text.StartsWith('…') || acts.Any(static act => act is "sigh" or "blush" or "hush" or "pat");

    private bool IsAboutToPress => Way.Alive() is { IsActiveAndEnabled: true } way && (Time.RealSeconds - reachedAt < Reaching || way.Contains(Input.Pointer) && Time.RealSeconds - reachedAt < age); // a hand that has rested there since before the line means nothing by it

    protected override void OnDisabled() => company.End();

    protected override void OnFixedStep()
    {
        nextSprite.Alpha = Math.Clamp(nextSprite.Alpha + breath, LeastLight, 1);
        if (nextSprite.Alpha is LeastLight or 1)
            breath = -breath;
    }

    /// <summary>One gesture belongs to a line, that of its last sentence which has one: there the point is. A long line has room for others.</summary>
    private void Plan()
    {
        telling.Clear();
        var sentences = line.Sentences;
        for (var i = sentences.Count - 1; i >= 0; i--)
        {
            if (Of(acts, i) is not null && (telling.Count == 0 || line.Begins(telling[0]) - line.Begins(i) > Apart))
                telling.Insert(0, i);
        }

        while (isQuiet && telling is [> 0 and var first] && first * acts.Length / sentences.Count == (first - 1) * acts.Length / sentences.Count)
            telling[0]--; // who is sad sighs with the first word
        if (telling.Count == 0)
            telling.Add(sentences[^1].Mark is '?' or '!' ? sentences.Count - 1 : 0);
        for (var i = 0; i < sentences.Count && !isQuiet; i++)
        {
            var begins = line.Begins(i);
            if (telling.TrueForAll(other => MathF.Abs(line.Begins(other) - begins) > Apart))
                telling.Add(i);
        }

        telling.Sort();
    }

    /// <summary>Hands make a gesture, hold it while the words are heard, and rest. Much later somebody looks about.</summary>
    private void Gesture()
    {
        if (age < restsAt)
            return;
        var end = line.Begins(line.Sentences.Count);
        if (told < telling.Count)
        {
            var sentence = telling[told];
            if (age < line.Begins(sentence))
                return;
            var isLast = ++told == telling.Count;
            string[] usual = line.Sentences[sentence].Mark switch { '?' => Asking, '!' => Exclaiming, _ => Telling };
            speaker.Play(company.Tell(Of(acts, sentence) is { } own ? [own, .. usual] : usual, (isLast ? end + (isQuiet ? ReadingSeconds : Lingers) : line.Begins(telling[told])) - age, isLast && line.HasPoint));
        }
        else if (age > end + Patience)
        {
            speaker.Play("muse");
            company.Wait();
            restsAt = age + Pondering;
        }
    }

    /// <summary>A translation may have more sentences, or fewer.</summary>
    private string? Of(string[] each, int sentence) =>
        each.Length > 0 && each[sentence * each.Length / line.Sentences.Count] is not "-" and var own ? own : null;

    /// <summary>Who speaks next steps into the picture.</summary>
    private void StepIn()
    {
        var share = Math.Clamp((Time.RealSeconds - standsAt) / StepSeconds, 0, 1);
        var rest = (1 - share) * (1 - share);
        speaker.Alpha = 1 - rest;
        speaker.Object.LocalPosition = speaker.Object.LocalPosition with { X = home - StepWidth * rest };
    }
}
