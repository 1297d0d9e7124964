/*
 * Turns the declared tables and their rows into what the game and the local server load. Build
 * fills a Table for each declaration, and TableChecks goes over them before anything is written.
 * WriteGame then takes the tables that are not for the server, while the database takes them all,
 * along with the texts.
 */
using Harbour.Engine;

namespace Harbour.Pack;

/// <summary>
/// Makes the game's tables from <c>content/tables</c>: the two containers that the game loads, the tables that it reads alone,
/// and the local server's database.
/// </summary>
public sealed class TableStep : PackStep
{
    /// <summary>Where the texts that stood in rows wait for the languages.</summary>
    internal const string RowTexts = "Texts/Tables";

    public override string Name => "Tables";

    /// <summary>Rows name what these make.</summary>
    public override IReadOnlyList<string> After => ["Names", "UnitPrefabs", "Scenes", "Controllers", "Stages", "Effects", "Sound", "Pictures", "Templates"];

    /// <summary>Rows lead to rows of other tables, so all are made in one go.</summary>
    public override IEnumerable<PackItem> Items(PackSources sources) => sources.Exists(TableList.Columns) ? [new PackItem("tables")] : [];

    public override void Build(PackItem item, PackBench bench)
    {
        var list = new TableList(bench.Text(TableList.Columns));
        var tables = Read(list, bench);
        var texts = new GameTexts();
        texts.ReadSources(bench);
        var checks = new TableChecks(list, tables, texts, bench);
        foreach (var table in tables.Values)
            checks.Check(table);
        checks.CheckCalled(bench.Text(TableList.Called));
        checks.CheckAwaited();
        // Every check has run by now, so one build can report many mistakes; a broken bench ends
        // here, before the first output.
        if (bench.IsBroken)
            return;

        WriteGame(tables.Values.Where(table => !table.Declaration.IsForServer).ToList(), bench);
        // Line breaks within the words become a backslash and an n, or one text would spread over
        // several lines.
        bench.Write(RowTexts, ".tsv", string.Concat(checks.RowTexts.Select(text => $"{text.Key}\t{string.Join('\t', text.Words).Replace("\n", "\\n")}\n")));
        // This must come before texts.All goes to the database, which would otherwise lack the
        // texts from rows.
        foreach (var (key, words) in checks.RowTexts)
            texts.Add(key, words);
        using var database = new ServerDatabase();
        foreach (var table in tables.Values)
            database.Add(table);
        database.Add(texts.All, new Traditional(bench));
        bench.Write("server", ".db", database.Finish());
    }

    private static OrderedDictionary<string, Table> Read(TableList list, PackBench bench)
    {
        var tables = new OrderedDictionary<string, Table>();
        // Each declared table gets an entry, in the order of the list, even when no file holds
        // rows for it.
        foreach (var (name, declaration) in list.Tables)
            tables.Add(name, new Table(declaration));
        foreach (var file in bench.Files("tables", "*.jsonl"))
        {
            // The part after the first slash names the table: tables/Unit/a.jsonl adds to Unit,
            // and several files may fill one table.
            if (tables.TryGetValue(file.Split('/')[1], out var table))
                table.Read(file, bench);
            else
                bench.Mistake(file, 0, $"{TableList.Columns} declares no such table");
        }

        return tables;
    }

    private static void WriteGame(IReadOnlyList<Table> tables, PackBench bench)
    {
        var messages = new Messages(bench.Text(Messages.File));
        // Tables without a message become JSON. The list is made once, as both the container and
        // the single files use it.
        var json = tables.Where(table => !messages.Has(table.Name)).Select(table => KeyValuePair.Create(table.Name, table.ToJson())).ToList();
        bench.Write("pbdatum.vorrel", "", AssetBundle.Write(tables.Where(table => messages.Has(table.Name))
            .Select(table => KeyValuePair.Create(table.Name, messages.Write(table)))));
        bench.Write("jsondatum.vorrel", "", AssetBundle.Write(json));
        // These stand in the container as well; a table that has a message is not in this list and
        // gets no file here.
        foreach (var (name, text) in json.Where(table => tables.Any(other => other.Name == table.Key && other.Declaration.Rules.Contains(TableDeclaration.Alone))))
            bench.Write("jsondata/" + name, ".json", text);
    }
}
