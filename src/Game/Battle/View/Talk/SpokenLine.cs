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

    /// <summary>One hears it slower than one reads it: seconds of a letter, of a Chinese sign, and of the breaths after a comma and after a sentence.</summary>
    private const float Sounding = 0.062f, SignSounding = 0.19f, Pausing = 0.16f, Breathing = 0.42f;

    /// <summary>For these the mouth is wide open, and for those it shuts.</summary>
    private static readonly SearchValues<char> Wide = SearchValues.Create("aeouäöüyàáâãèéêìíòóôõùúăơưąęóAEOUаеоاو"), Shut = SearchValues.Create("mbpfvMBPFVمبف");

    private static readonly SearchValues<char> Ends = SearchValues.Create(".!?…。！？؟");

    private const float ShortShare = 0.6f;

    /// <summary>When each letter is there, in seconds.</summary>
    private readonly List<float> moments = [];
    private readonly List<(char Mark, int Letters)> sentences = [];

    /// <summary>When each letter is heard, and each sentence begins.</summary>
    private readonly List<float> sounds = [], begins = [];
    private readonly List<float> ends = [];

    /// <summary>A word counts among those of so many seconds; so much does one at the end of a question or a call, in capitals, and any other.</summary>
    private const float Group = 1.2f, Called = 1, Capitals = 1.5f, Plainly = 0.7f;

    private readonly List<(float At, float Force)> stresses = [];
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

    /// <summary>When a sentence is heard; behind the last one the end of all.</summary>
    public float Begins(int sentence) => sentence < begins.Count ? begins[sentence] : sounds.LastOrDefault();

    /// <summary>When a sentence has been heard.</summary>
    public float Ended(int sentence) => sentence < ends.Count ? ends[sentence] : sounds.LastOrDefault();

    /// <summary>When each word is heard that counts, and how much.</summary>
    public IReadOnlyList<(float At, float Force)> Stresses => stresses;

    /// <summary>How far the speaker's mouth is open so long after the line began.</summary>
    public float MouthAt(float seconds)
    {
        var next = sounds.BinarySearch(seconds);
        next = next < 0 ? ~next : next;
        if (next == 0 || next >= sounds.Count || !char.IsLetterOrDigit(printed[next - 1]))
            return 0;
        var (letter, share) = (printed[next - 1], (seconds - sounds[next - 1]) / (sounds[next] - sounds[next - 1]));
        return letter >= '\u2E80' ? MathF.Sin(MathF.PI * share) : Wide.Contains(letter) ? 1 : Shut.Contains(letter) ? 0 : 0.4f;
    }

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
        Stress();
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
        sounds.Clear();
        begins.Clear();
        ends.Clear();
        var (letters, heard) = (0, 0f);
        foreach (var letter in printed)
        {
            if (letters == 0 && char.IsLetterOrDigit(letter))
                begins.Add(heard);
            sounds.Add(heard);
            heard += letter >= '\u2E80' && char.IsLetter(letter) ? SignSounding : Ends.Contains(letter) ? Breathing / (letter == '.' ? 1 : 1.2f) : letter is ',' or ';' or ':' or '，' or '：' or '、' ? Pausing : Sounding;
            if (char.IsLetterOrDigit(letter))
            {
                letters++;
            }
            else if (letters > 0 && Ends.Contains(letter))
            {
                sentences.Add((Plain(letter), letters));
                ends.Add(sounds[^1]);
                letters = 0;
            }
        }

        if (letters > 0 || sentences.Count == 0)
            sentences.Add(('.', letters));
    }

    /// <summary>In each breath the longest word counts, and each one in capitals.</summary>
    private void Stress()
    {
        stresses.Clear();
        var (began, longest, at) = (0f, 0, 0f);
        for (var i = 0; i < printed.Length; i++)
        {
            if (!char.IsLetterOrDigit(printed[i]))
            {
                if (printed[i] != ' ' && printed[i] != '\'')
                    Take(printed[i] is '!' or '！' ? Called : Plainly, i);
                continue;
            }

            var first = i;
            while (i + 1 < printed.Length && (char.IsLetterOrDigit(printed[i + 1]) || printed[i + 1] is '\'' or '’'))
                i++;
            var word = printed.AsSpan(first, i + 1 - first);
            if (word.Length > 1 && !word.ContainsAnyExceptInRange('A', 'Z'))
            {
                longest = 0;
                stresses.Add((sounds[first], Capitals));
            }
            else if (word.Length >= longest)
            {
                (longest, at) = (word.Length, sounds[first]);
            }

            if (sounds[i] - began > Group)
                Take(Plainly, i);
        }

        Take(Plainly, printed.Length - 1);

        void Take(float force, int letter)
        {
            if (longest > 0)
                stresses.Add((at, force));
            (longest, began) = (0, letter < 0 ? 0 : sounds[letter]);
        }
    }

    private void Show() => label.Shown = IsWhole ? float.PositiveInfinity : label.FullyShown * said / moments.Count;
}
