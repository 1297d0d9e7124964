/*
 * Reads the scene plans and offers small readers for their JSON, which the steps and Court use
 * through a static import. All parses line by line as it is enumerated and hands out the raw line
 * too, so that a step can keep it as a recipe and call Parse on it later.
 */
using System.Numerics;
using System.Text.Json;

namespace Harbour.Pack;

/// <summary>The plans of all scenes, one a line.</summary>
internal static class Plans
{
    public const string File = "scenes/places.jsonl";

    public static IEnumerable<(string Line, JsonElement Plan)> All(PackSources sources)
    {
        var number = 0;
        // Empty lines are skipped but counted, so a mistake is reported at its true line.
        foreach (var line in sources.Text(File).Split('\n'))
        {
            number++;
            if (line.Length > 0)
                yield return (line, Parse(line, number));
        }
    }

    public static JsonElement Parse(string line, int number = 0)
    {
        try
        {
            // The document isn't disposed, since the returned element still reads from it.
            return JsonDocument.Parse(line).RootElement;
        }
        catch (JsonException mistake)
        {
            throw new SourceException(File, number, mistake.Message);
        }
    }

    public static string? Word(JsonElement of, string name) => of.TryGetProperty(name, out var word) ? word.GetString() : null;

    /// <summary>
    /// An absent number is 0, so callers can't tell it from a written 0.
    /// </summary>
    public static float Number(JsonElement of, string name) => of.TryGetProperty(name, out var number) ? number.GetSingle() : 0;

    public static Vector3 Vector(JsonElement at) => new(at[0].GetSingle(), at[1].GetSingle(), at[2].GetSingle());

    /// <summary>What a plan lists under a name.</summary>
    public static IEnumerable<JsonElement> List(JsonElement of, string name) => of.TryGetProperty(name, out var list) ? list.EnumerateArray() : [];
}
