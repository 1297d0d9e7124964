using System.Globalization;

namespace Harbour.Client;

/// <summary>
/// How a fight went in one hand: what a table tells of it, and its seconds, or where one does as much as one can, the seconds for
/// the same deed.
/// </summary>
internal readonly record struct Try(string Story, float Seconds)
{
    /// <summary>The title of the last cell.</summary>
    public const string Gain = "faster than auto: middling, good";

    /// <summary>
    /// A row of a table: the tries on auto, in middling hands, in good ones and in others; then by how many per cent the first
    /// two hands are faster than auto, the middle try of each.
    /// </summary>
    public static string Row(string name, IEnumerable<IEnumerable<Try>> hands)
    {
        var tries = hands.Select(static hand => hand.ToArray()).ToArray();
        var middle = tries.Take(3).Select(static hand => Middle(hand)).ToArray();
        var gains = middle.Skip(1).Select(seconds =>
            string.Create(CultureInfo.InvariantCulture, $"{100 * (1 - seconds / middle[0]):0} %"));
        return $"| {name} | {string.Join(" | ", tries.Select(static hand => string.Join(", ", hand.Select(static one => one.Story))))} | {string.Join(", ", gains)} |";
    }

    private static float Middle(Try[] tries)
    {
        var sorted = tries.Select(static one => one.Seconds).Order().ToArray();
        return (sorted[(sorted.Length - 1) / 2] + sorted[sorted.Length / 2]) / 2;
    }
}
