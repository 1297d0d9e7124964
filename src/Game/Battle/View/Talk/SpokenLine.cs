using System.Buffers;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Lets what somebody says appear on its label at a reader's pace, with a breath after each part of it.</summary>
public sealed class SpokenLine : Component
{
    private const float SecondsALetter = 0.012f;

    /// <summary>Who reads slowly needs so much longer than the line took to appear, and a joke a moment to land.</summary>
    private const float LeastReading = 2.4f, ReadingShare = 2.8f;

    /// <summary>So many letters long are a Chinese sign, and the breaths after a comma and after a sentence.</summary>
    private const float Sign = 2.4f, ShortBreath = 5, LongBreath = 12;

    private static readonly SearchValues<char> Ends = SearchValues.Create(".!?…。！？؟");

    private const float ShortShare = 0.6f;

    /// <summary>When each letter is there, in seconds.</summary>
    private readonly List<float> moments = [];
    private readonly List<(char Mark, int Letters)> sentences = [];
    private Label label = null!;
    private string printed = "";
    private float age;
    private int said;

    /// <summary>Whoever is on the way somewhere is talked to more briskly; there is as much time to read.</summary>
    [NotContent] public float Pace = 1;

    /// <summary>The whole line is there to be read.</summary>
    public bool IsWhole => said >= moments.Count;

    /// <summary>What ends each sentence ("?", "!", or anything else), and how many letters it has.</summary>
    public IReadOnlyList<(char Mark, int Letters)> Sentences => sentences;

    /// <summary>The last sentence is a short one after longer ones: it is the one to wonder at.</summary>
    public bool HasPoint
    {
        get
        {
            var line = printed.AsSpan().TrimEnd().TrimEnd(".。…");
            var before = line.LastIndexOfAny(Ends);
            return before > 0 && line.Length - before < before * ShortShare;
        }
    }

    /// <summary>How long the whole line stays until everybody has read it.</summary>
    public float ReadingSeconds => LeastReading + ReadingShare * moments.LastOrDefault();

    private static char Plain(char mark) => mark switch { '？' or '؟' => '?', '！' => '!', _ => mark };

    public void Say(string text)
    {
        label = GetComponent<Label>()!;
        label.Text = text;
        (age, said) = (0, 0);
        moments.Clear();
        var moment = 0f;
        printed = Label.Printed(text);
        foreach (var letter in printed)
        {
            moments.Add(moment);
            moment += SecondsALetter * letter switch
            {
                '.' or '!' or '?' or '…' or '。' or '！' or '？' or '؟' => LongBreath,
                ',' or ';' or ':' or '—' or '，' or '；' or '：' or '、' or '،' => ShortBreath,
                >= '\u2E80' => Sign,
                _ => 1,
            };
        }

        Divide();
        Show();
    }

    /// <summary>Shows the rest at once.</summary>
    /// <returns>Whether there was any.</returns>
    public bool Finish()
    {
        if (IsWhole)
            return false;
        said = moments.Count;
        Show();
        return true;
    }

    protected override void OnFrame()
    {
        if (IsWhole)
            return;
        age += Time.RealDelta * Pace;
        while (said < moments.Count && moments[said] <= age)
            said++;
        Show();
    }

    private void Divide()
    {
        sentences.Clear();
        var letters = 0;
        foreach (var letter in printed)
        {
            if (char.IsLetterOrDigit(letter))
            {
                letters++;
            }
            else if (letters > 0 && Ends.Contains(letter))
            {
                sentences.Add((Plain(letter), letters));
                letters = 0;
            }
        }

        if (letters > 0 || sentences.Count == 0)
            sentences.Add(('.', letters));
    }

    private void Show() => label.Shown = IsWhole ? float.PositiveInfinity : label.FullyShown * said / moments.Count;
}
