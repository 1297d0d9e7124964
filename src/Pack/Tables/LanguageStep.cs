namespace Harbour.Pack;

/// <summary>Makes the text table of each language from the authors' files, the texts in rows and the texts in templates.</summary>
public sealed class LanguageStep : PackStep
{
    /// <summary>The paths by which the game loads its languages.</summary>
    private static readonly (string Path, string Language)[] Tables =
        [("languageconfig", "zh"), ("Elanguageconfig", "en"), ("Ylanguageconfig", "vi"), ("Planguageconfig", "pl"), ("Alanguageconfig", "ar"),
            ("Clanguageconfig", Traditional.Language)];

    public override string Name => "Languages";

    public override IReadOnlyList<string> Code => ["Tables"];

    public override IReadOnlyList<string> After => ["Tables", "Templates"];

    public override IEnumerable<PackItem> Items(PackSources sources) => sources.Files("texts", "*.tsv").Count > 0 ? [new PackItem("languages")] : [];

    public override void Build(PackItem item, PackBench bench)
    {
        var texts = new GameTexts();
        texts.ReadSources(bench);

        // Line breaks stand in rows as such; in all other texts the game itself makes them from "\n".
        if (bench.Result(TableStep.RowTexts) is { } rows)
        {
            foreach (var (key, words) in GameTexts.Collected(rows))
                texts.Add(key, [.. words.Select(text => text.Replace("\\n", "\n"))]);
        }

        foreach (var file in bench.Files("templates", "*.xml"))
            AddTemplate(file, texts, bench);
        var traditional = new Traditional(bench);
        foreach (var (path, language) in Tables)
            bench.Write("jsondata/" + path, ".json", texts.ToJson(language, traditional));
    }

    /// <summary>A key may stand in several places, but says one thing.</summary>
    private static void AddTemplate(string file, GameTexts texts, PackBench bench)
    {
        if (bench.Result("Texts/" + file["templates/".Length..^".xml".Length]) is not { } found)
            return;
        foreach (var (key, words) in GameTexts.Collected(found))
        {
            if (!texts.Add(key, words) && texts[key][0] != words[0])
                bench.Mistake(file, 0, $"\"{words[0]}\" has the key {key}, which says \"{texts[key][0]}\" elsewhere");
        }
    }
}
