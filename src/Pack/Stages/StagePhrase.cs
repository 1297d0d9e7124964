using System.Globalization;
using PB_StageDatas;

namespace Harbour.Pack;

/// <summary>What a line says at one of the places that a phrase leaves open.</summary>
internal sealed record StageWord(StageThing? Thing, float Number, string Text)
{
    public static StageWord? NumberOf(string word) =>
        float.TryParse(word, NumberStyles.Float, CultureInfo.InvariantCulture, out var number) ? new StageWord(null, number, "") : null;

    /// <summary>An action takes the one member that it needs.</summary>
    public TriggerHandlerParamInfo ToParameter(int index) => new()
    {
        index = index,
        handlerIntParam = (int)Number,
        handlerFloatParam = Number,
        handlerTarget = Thing?.Target,
        stringParam = Text,
    };
}

/// <summary>
/// A sentence of stage texts with open places: "place {group}", "wait {#}", "log {text}". Other places than # and text take the
/// name of a thing of that kind.
/// </summary>
internal abstract record StagePhrase(string Pattern)
{
    private readonly string[] parts = Pattern.Split(' ');

    /// <summary>
    /// The phrase that the words say, and what they put into its places. Of several that read alike, the one for things of that
    /// kind. Null when no phrase reads like this.
    /// </summary>
    public static (T Phrase, List<StageWord> Said)? Find<T>(IEnumerable<T> phrases, string[] words, StageNames names, StageLine line)
        where T : StagePhrase
    {
        var alike = phrases.Where(phrase => phrase.ReadsLike(words)).ToList();
        if (alike.Count == 0)
            return null;
        var phrase = alike.Find(p => p.Fits(words, names)) ?? alike[0];
        return (phrase, phrase.Read(words, names, line));
    }

    private static bool IsOpen(string part) => part[0] == '{';

    private static StageKind KindOf(string part) => Enum.Parse<StageKind>(part[1..^1], ignoreCase: true);

    private bool ReadsLike(string[] words) => words.Length == parts.Length && parts.Zip(words).All(static pair => pair.First switch
    {
        "{#}" => StageWord.NumberOf(pair.Second) is not null,
        _ => IsOpen(pair.First) || pair.First == pair.Second,
    });

    private bool Fits(string[] words, StageNames names) => parts.Zip(words).All(pair =>
        !IsOpen(pair.First) || pair.First is "{#}" or "{text}" || names.Find(pair.Second)?.Kind == KindOf(pair.First));

    private List<StageWord> Read(string[] words, StageNames names, StageLine line) =>
        [.. parts.Zip(words).Where(static pair => IsOpen(pair.First)).Select(pair => pair.First switch
        {
            "{#}" => StageWord.NumberOf(pair.Second)!,
            "{text}" => new StageWord(null, 0, pair.Second),
            _ => new StageWord(names.Get(pair.Second, KindOf(pair.First), line), 0, ""),
        })];
}
