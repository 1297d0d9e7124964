using System.Text;
using System.Text.Json;

namespace Harbour.Pack;

/// <summary>The game's texts by key, each in all languages. Cells are never trimmed: many texts begin or end with a blank.</summary>
internal sealed class GameTexts
{
    /// <summary>The languages, in the order of their columns.</summary>
    public static readonly string[] Languages = ["en", "zh", "vi", "pl", "ar"];

    private readonly OrderedDictionary<string, string[]> texts = [];

    public IEnumerable<KeyValuePair<string, string[]>> All => texts;

    public string[] this[string key] => texts[key];

    public bool Has(string key) => texts.ContainsKey(key);

    /// <summary>Keeps the text unless the key has one, and says whether it did.</summary>
    public bool Add(string key, string[] words) => texts.TryAdd(key, words);

    /// <summary>Reads the authors' files: a head line, then key, five languages, and what the text is for.</summary>
    public void ReadSources(PackBench bench)
    {
        foreach (var file in bench.Files("texts", "*.tsv"))
        {
            foreach (var (index, line) in bench.Text(file).Split('\n').Index().Skip(1).Where(line => line.Item.Length > 0))
            {
                var cells = line.Split('\t');
                if (cells.Length < 1 + Languages.Length)
                    bench.Mistake(file, index + 1, "A text needs a key and five languages");
                else if (!Add(cells[0], cells[1..(1 + Languages.Length)]))
                    bench.Mistake(file, index + 1, $"The text {cells[0]} stands twice");
            }
        }
    }

    /// <summary>Reads texts that an earlier step collected: a line each, without a head.</summary>
    public static IEnumerable<(string Key, string[] Words)> Collected(byte[] bytes)
    {
        foreach (var line in Encoding.UTF8.GetString(bytes).Split('\n', StringSplitOptions.RemoveEmptyEntries))
        {
            var cells = line.Split('\t');
            yield return (cells[0], cells[1..]);
        }
    }

    /// <summary>One language as the game reads it.</summary>
    public byte[] ToJson(string language, Traditional traditional)
    {
        var column = Array.IndexOf(Languages, language == Traditional.Language ? "zh" : language);
        using var memory = new MemoryStream();
        using (var json = new Utf8JsonWriter(memory, new JsonWriterOptions { Encoder = System.Text.Encodings.Web.JavaScriptEncoder.UnsafeRelaxedJsonEscaping }))
        {
            json.WriteStartObject();
            foreach (var (index, (key, words)) in texts.Index())
            {
                json.WriteStartObject((index + 1).ToString());
                json.WriteString("id", key);
                json.WriteString("value", language == Traditional.Language ? traditional.Find(key, words[column]) : words[column]);
                json.WriteEndObject();
            }

            json.WriteEndObject();
        }

        return memory.ToArray();
    }
}
