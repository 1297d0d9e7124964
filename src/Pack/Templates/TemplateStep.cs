/*
 * Each XML file in the templates folder is an item, and Build turns it into a ".tree" and, if it
 * has texts, a ".tsv". The steps depend on each other: the Arranger must have set starts and sizes
 * before the compiler reads them, and the compiler asks TemplateTexts for the keys of labels. The
 * look's own file is the exception and yields a list of colours.
 */
using System.Text;
using Harbour.Engine;

namespace Harbour.Pack;

/// <summary>Makes the templates of <c>content/templates</c>, each at its path, and the texts that stand in them.</summary>
public sealed class TemplateStep : PackStep
{
    private const string Colours = "Look/Colours";

    public override string Name => "Templates";

    public override IEnumerable<PackItem> Items(PackSources sources) =>
        sources.Files(TemplateReader.Folder, "*.xml").Select(f => new PackItem(f));

    public override void Build(PackItem item, PackBench bench)
    {
        var look = new Look(bench);
        if (item.Name == Look.File)
        {
            var lines = new StringBuilder();
            foreach (var (name, hex) in look.Colours)
                lines.Append(name).Append('\t').Append(hex).Append('\n');
            bench.Write(Colours, ".txt", lines.ToString());
            return;
        }

        if (bench.Bytes(item.Name).Length == 0)
            return; // is just being written, as by "./play --skeleton PANEL > FILE"
        // Cuts the folder with its slash and the four characters of ".xml":
        // "templates/Shop/Offer.xml" becomes "Shop/Offer".
        var path = item.Name[(TemplateReader.Folder.Length + 1)..^4];
        var reader = new TemplateReader(bench);
        if (reader.Read(path) is not { } root)
            return;
        new Arranger(look).Arrange(root);
        var texts = new TemplateTexts(root, look);
        bench.Write(path, ".tree", TreeFile.Write(new TemplateCompiler(reader, look, texts).Compile(root)));
        // The "vi" text serves as the test for whether the phrase has a line at all.
        foreach (var english in texts.Untranslated)
            bench.Note(item.Name, look.Translate(english, "vi") is null
                ? $"\"{english}\" has no line in templates/Texts.tsv: other languages show it in English"
                : $"\"{english}\" lacks its zh");
        if (!texts.IsEmpty)
            bench.Write("Texts/" + path, ".tsv", texts.Write());
    }
}
