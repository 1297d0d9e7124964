/*
 * Runs the pack build on a temporary folder with small steps that record what they were asked to
 * make. The constructor writes four sources; a test changes some with Source, builds with Run, and
 * looks at the files through PackIndex. Run makes a new PackBuild each time, so what one build
 * knows of the last has to come from the disk. TakeMade empties the record, so it is called
 * between runs to see what the next one adds.
 */
using System.Text;
using Harbour.Engine;

namespace Harbour.Pack.Tests;

public sealed class PackBuildTests : IDisposable
{
    private readonly string root = Directory.CreateTempSubdirectory("pack").FullName;
    /// <summary>
    /// Messages gather here over several runs; a test that wants those of one run clears the list
    /// first.
    /// </summary>
    private readonly List<string> said = [];
    private readonly TextStep texts = new();
    private readonly BookStep books = new();

    private string Content => Path.Combine(root, "content");

    private string Output => Path.Combine(root, "pack");

    public PackBuildTests()
    {
        Source("texts/Harbour.txt", "ships");
        // Gate takes its text from a file outside texts, so a change there can reach it only as
        // something it has read.
        Source("texts/inner/Gate.txt", "use shared/frame.txt");
        Source("texts/Tower.txt", "stone");
        Source("shared/frame.txt", "gold");
    }

    public void Dispose() => Directory.Delete(root, true);

    [Fact]
    public void Resources_are_found_by_path_in_any_case_with_either_slash()
    {
        Assert.Equal(0, Run());
        var index = new PackIndex(Output);
        // The last path is the further name that TextStep gives; the others differ in case,
        // slashes or a slash in front.
        foreach (var path in (string[])["Text/inner/Gate", "text/INNER/gate", "/Text/inner/Gate", @"Text\inner\Gate", "Gate"])
            Assert.Equal("gold", ReadText(index, path));
        Assert.Null(index.FileOf("Text/inner"));
    }

    [Fact]
    public void A_copied_pack_stays_and_what_the_game_could_not_read_is_made_again()
    {
        Run();
        texts.TakeMade();
        // Copying may change the times of files, so older times alone must not cause any work.
        foreach (var file in Directory.GetFiles(Output, "*", SearchOption.AllDirectories))
            File.SetLastWriteTimeUtc(file, DateTime.UtcNow.AddHours(-1));
        Run();
        Assert.Empty(texts.TakeMade());

        // The list holds paths relative to the pack, one on each line. The next run makes the item
        // behind such a path again, although its source is unchanged.
        File.WriteAllText(Path.Combine(Output, PackIndex.BrokenFiles), Path.GetRelativePath(Output, new PackIndex(Output).FileOf("Text/Tower")!) + "\n");
        Run();
        Assert.Equal(["Tower"], texts.TakeMade());
        Assert.Equal("stone", ReadText(new PackIndex(Output), "Text/Tower"));
    }

    [Fact]
    public void Only_what_depends_on_a_change_is_made_again()
    {
        Run();
        Assert.Equal(["Harbour", "Tower", "Gate"], texts.TakeMade());
        Assert.Single(books.TakeMade());

        Run();
        Assert.Empty(texts.TakeMade());
        Assert.Empty(books.TakeMade());

        // Gate has read the frame and the book has read Gate's result, so the change passes
        // through both.
        Source("shared/frame.txt", "silver");
        Run();
        Assert.Equal(["Gate"], texts.TakeMade());
        Assert.Single(books.TakeMade());
        Assert.Equal("ships stone silver", ReadText(new PackIndex(Output), "Book"));

        // Touched but equal: nothing depends on a time.
        File.SetLastWriteTimeUtc(Path.Combine(Content, "texts/Tower.txt"), DateTime.UtcNow.AddHours(1));
        Run();
        Assert.Empty(texts.TakeMade());

        // A new version makes the step's items again, but their results are the same as before, so
        // the book that reads them is left alone.
        texts.Raise();
        Run();
        Assert.Equal(["Harbour", "Tower", "Gate"], texts.TakeMade());
        Assert.Empty(books.TakeMade());
    }

    [Fact]
    public void Of_what_many_share_an_item_needs_only_what_it_asks_for()
    {
        const string Legs = "pose walks\n  legs 1,2\n", Arms = "pose waves\n  arms 3\n", Heads = "pose nods\n  head 4\n";
        var dances = new DanceStep();
        Source("kit/poses.txt", Legs + Arms);
        Source("list.tsv", "dance\tpose\nmarch\twalks\ngreet\twaves\n");
        Expect("greet", "march");
        Expect();

        // A remark, other line numbers and a pose that nobody asks for change nothing that an item
        // has read.
        Source("kit/poses.txt", "// What legs do\n" + Legs + Arms + Heads);
        Source("list.tsv", "dance\tpose\n\nmarch\twalks\ngreet\twaves\n");
        Expect();
        Source("kit/poses.txt", Legs.Replace('2', '3') + Arms);
        Expect("march");
        // Arms move to another file with the same content, so greet stays; legs go back from 3 to
        // 2, so march is made once more.
        Source("kit/poses.txt", Legs);
        Source("kit/more.txt", Arms);
        Expect("march"); // as it was before
        Source("list.tsv", "dance\tpose\nmarch\twalks\ngreet\tnods\n");
        // Greet is counted before its pose is looked up, so it appears as made although it fails.
        ExpectBroken(1, "greet");
        Source("kit/heads.txt", Heads);
        Expect("greet");

        // A mistake in it concerns all, and mending it none.
        Source("kit/more.txt", Arms + Legs);
        // The pose walks now stands in two files, so the book itself cannot be had. Both items
        // fail there, before they are counted.
        ExpectBroken(2);
        Source("kit/more.txt", Arms);
        Expect();

        void Expect(params string[] made) => ExpectBroken(0, made);

        void ExpectBroken(int broken, params string[] made)
        {
            Assert.Equal(broken, new PackBuild(Content, Output, [dances], said.Add).Run());
            Assert.Equal(made, dances.TakeMade());
        }
    }

    [Fact]
    public void What_lost_its_source_leaves_the_pack()
    {
        Run();
        // The path is asked for beforehand, as the index no longer knows it after the next run.
        var file = new PackIndex(Output).FileOf("Text/inner/Gate")!;
        File.Delete(Path.Combine(Content, "texts/inner/Gate.txt"));
        Assert.Equal(0, Run());
        // The folder has lost its last file and must go as well.
        Assert.False(Directory.Exists(Path.GetDirectoryName(file)));
        Assert.Null(new PackIndex(Output).FileOf("Gate"));
        Assert.Equal("ships stone", ReadText(new PackIndex(Output), "Book"));
    }

    [Fact]
    public void A_broken_source_is_named_and_the_others_go_on()
    {
        Run();
        Source("texts/Tower.txt", "fine\nbroken\nbroken");
        Source("texts/Harbour.txt", "boats\nto do");
        // Two mistakes in Tower make one broken item, and the note on Harbour does not count.
        // Harbour's new text is therefore written, while Tower keeps its last good result.
        Assert.Equal(1, Run());
        Assert.Contains("texts/Harbour.txt: This is to do", said);
        Assert.Contains("texts/Tower.txt:2: This is broken", said);
        Assert.Contains("texts/Tower.txt:3: This is broken", said);
        Assert.Equal("boats\nto do", ReadText(new PackIndex(Output), "Text/Harbour"));
        Assert.Equal("stone", ReadText(new PackIndex(Output), "Text/Tower"));

        // It stays broken until it is mended, and mending it by going back costs nothing.
        Assert.Equal(1, Run());
        // The record is emptied first, so the check below sees only the run after mending. The
        // kept result still fits the old text, and nothing needs to be made.
        texts.TakeMade();
        Source("texts/Tower.txt", "stone");
        Assert.Equal(0, Run());
        Assert.Empty(texts.TakeMade());
    }

    [Theory]
    [InlineData("texts/tower.txt", "brick", "made twice")]
    [InlineData("texts/Quay.txt", "name Lost/Place", "nothing makes")]
    public void Paths_that_clash_or_lead_nowhere_are_mistakes_until_mended(string file, string text, string complaint)
    {
        // The first case needs a file system that tells tower.txt from Tower.txt; the two then
        // lead to one path, as case does not count in the pack. The second gives a name to a path
        // without a resource.
        Source(file, text);
        // The second run finds nothing changed and still has to complain.
        for (var run = 0; run < 2; run++)
        {
            said.Clear();
            Assert.Equal(1, Run());
            Assert.Contains(said, line => line.Contains(complaint));
        }

        File.Delete(Path.Combine(Content, file));
        Assert.Equal(0, Run());
    }

    [Fact]
    public void A_run_that_was_killed_while_files_moved_is_mended_by_the_next()
    {
        Run();
        var file = new PackIndex(Output).FileOf("Text/Tower")!;
        // The state of a broken move: no index, a half-written result, and a working folder in
        // which a file has the name of a folder.
        File.Delete(Path.Combine(Output, PackIndex.FileName));
        File.WriteAllText(file, "half");
        Directory.CreateDirectory(Path.Combine(Output, ".new"));
        File.WriteAllText(Path.Combine(Output, ".new", "Text"), "left behind");

        Assert.Equal(0, Run());
        Assert.Equal("stone", ReadText(new PackIndex(Output), "Text/Tower"));
        Assert.False(Directory.Exists(Path.Combine(Output, ".new")));
    }

    [Fact]
    public void One_step_alone_leaves_the_others_results()
    {
        Run();
        Source("texts/Tower.txt", "brick");
        // The step is called Texts, so the case of the name does not matter here. The book keeps
        // the old stone until its own step runs.
        Assert.Equal(0, Run(only: "texts"));
        Assert.Equal("brick", ReadText(new PackIndex(Output), "Text/Tower"));
        Assert.Equal("ships stone gold", ReadText(new PackIndex(Output), "Book"));
        Run(only: "books");
        Assert.Equal("ships brick gold", ReadText(new PackIndex(Output), "Book"));
    }

    [Fact]
    public void Every_step_of_the_game_knows_its_code() =>
        Assert.All(PackSteps.All, step => Assert.NotEmpty(StepCode.FilesOf(step)));

    /// <summary>
    /// Books are handed over before texts, so the right order has to come from After. The result is
    /// 0 when nothing is broken.
    /// </summary>
    private int Run(string? only = null) => new PackBuild(Content, Output, [books, texts], said.Add).Run(only: only);

    private void Source(string file, string text)
    {
        var path = Path.Combine(Content, file);
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        File.WriteAllText(path, text);
    }

    private static string ReadText(PackIndex index, string path) => File.ReadAllText(index.FileOf(path)!);

    private abstract class CountingStep : PackStep
    {
        /// <summary>
        /// Locked wherever it is used, so that items may be built on several threads.
        /// </summary>
        private readonly List<string> made = [];
        private int version = 1;

        public override int Version => version;

        public void Raise() => version++;

        public string[] TakeMade()
        {
            lock (made)
            {
                // The order of building does not show: names are sorted, and as the second sort is
                // stable, Gate just moves to the end.
                var taken = made.Order(StringComparer.Ordinal).OrderBy(name => name == "Gate").ToArray();
                made.Clear();
                return taken;
            }
        }

        protected void Count(string name)
        {
            lock (made)
                made.Add(name);
        }
    }

    /// <summary>Each text becomes a resource; it may be another file's text, give a further name, or be broken.</summary>
    private sealed class TextStep : CountingStep
    {
        public override string Name => "Texts";

        public override IEnumerable<PackItem> Items(PackSources sources) =>
            sources.Files("texts", "*.txt").Select(file => new PackItem(file));

        public override void Build(PackItem item, PackBench bench)
        {
            // For example, texts/inner/Gate.txt becomes inner/Gate, of which Gate is counted.
            var path = item.Name["texts/".Length..^".txt".Length];
            Count(path[(path.LastIndexOf('/') + 1)..]);
            var text = bench.Text(item.Name);
            // The index begins at 0 and lines at 1. The loop goes on after a mistake, so each
            // broken line is reported.
            foreach (var (index, line) in text.Split('\n').Index())
                if (line == "broken")
                    bench.Mistake(item.Name, index + 1, "This is broken");
            if (text.EndsWith("to do"))
                bench.Note(item.Name, "This is to do");
            if (text.StartsWith("use "))
                bench.Name("Gate", "Text/" + path);
            if (text.StartsWith("name "))
                bench.Name("Other", text[5..]);
            // This is reached even after a mistake; that the earlier result stays in the pack is
            // up to the build. Reading the other file through the bench is what ties the item to
            // it.
            bench.Write("Text/" + path, ".txt", text.StartsWith("use ") ? bench.Text(text[4..]) : text);
        }
    }

    /// <summary>Dances of a list, each made of a pose of the kit.</summary>
    private sealed class DanceStep : CountingStep
    {
        public override string Name => "Dances";

        public override IEnumerable<PackItem> Items(PackSources sources) => [new PackItem("march"), new PackItem("greet")];

        public override void Build(PackItem item, PackBench bench)
        {
            // The book comes before the count, so an item whose book is broken is not recorded as
            // made.
            var kit = bench.Book("kit/*.txt");
            Count(item.Name);
            // Only the item's own line is asked for, so changes to other lines of the list do not
            // concern it.
            var pose = bench.Lines("list.tsv", item.Name).Single().Text.Split('\t')[1];
            // Just the first words of the lines are written, so a changed number makes the item
            // again but leaves its result as it was.
            bench.Write(item.Name, ".txt", string.Join(' ', kit.Get("pose " + pose).Select(line => line.Kind)));
        }
    }

    /// <summary>One book of all texts that the step before made.</summary>
    private sealed class BookStep : CountingStep
    {
        public override string Name => "Books";

        public override IReadOnlyList<string> After => ["Texts"];

        public override IEnumerable<PackItem> Items(PackSources sources) => [new PackItem("book")];

        public override void Build(PackItem item, PackBench bench)
        {
            Count("book");
            // The pages are listed from the sources, so a deleted text drops out of the book, but
            // their content is what the step before made of them.
            var pages = bench.Files("texts", "*.txt").Select(file => "Text/" + file["texts/".Length..^".txt".Length]);
            bench.Write("Book", ".txt", string.Join(' ', pages.Select(page => Encoding.UTF8.GetString(bench.Result(page)!))));
        }
    }
}
