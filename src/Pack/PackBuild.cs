using System.Collections.Concurrent;
using System.Diagnostics;
using System.Text;
using Harbour.Engine;

namespace Harbour.Pack;

/// <summary>
/// Makes the content pack: runs the steps on all cores, takes over what didn't change, and puts new files in place only when
/// all are made. A killed run leaves the old pack, or one without an index that the next run mends.
/// </summary>
/// <param name="content">The folder of text sources.</param>
/// <param name="output">The pack's folder, which nothing else writes to.</param>
/// <param name="steps">What makes the resources.</param>
/// <param name="say">Takes lines for the person who runs it.</param>
public sealed class PackBuild(string content, string output, IReadOnlyList<PackStep> steps, Action<string> say)
{
    private readonly string waiting = Path.Combine(output, ".new");
    private readonly Lock saying = new();
    private readonly HashSet<string> said = [];
    private int broken;
    private bool isMaking;

    /// <summary>Says at the end which steps and items took longest.</summary>
    public bool TellsTimes { get; init; }

    /// <summary>Brings the pack up to date.</summary>
    /// <param name="force">Makes everything anew.</param>
    /// <param name="only">Runs this step and those it needs, and leaves the others' results as they are.</param>
    /// <returns>How many things are broken. The last good result of a broken item stays in the pack.</returns>
    public int Run(bool force = false, string? only = null)
    {
        var watch = Stopwatch.StartNew();
        (broken, isMaking) = (0, false);
        said.Clear();
        Directory.CreateDirectory(output);
        using var alone = WaitForOthers();
        if (Directory.Exists(waiting))
            Directory.Delete(waiting, true);

        DropBroken();
        var before = PackRecords.Read(Path.Combine(output, ".records"));
        var sources = new PackSources(content, before.Sources);
        var chosen = only is null ? steps : WithNeeded(only);
        var jobs = RunSteps(chosen, before, new PackShelf(sources, output, waiting), force);

        var left = before.Items.Values
            .Where(item => chosen.All(step => step.Name != item.Step) && steps.Any(step => step.Name == item.Step));
        var after = new PackRecords();
        var index = MakeIndex([.. left, .. jobs.Select(job => job.Result).OfType<PackRecord>()], after);
        foreach (var (path, stamp) in sources.Stamps)
            after.Sources.Add(path, stamp);
        PutInPlace(jobs.Where(job => job.IsNew).SelectMany(job => job.Result!.Resources), before, after, index);

        say($"pack: {index.Count} resources, {jobs.Count(job => job.IsNew)} of {jobs.Count} items made"
            + $" in {watch.Elapsed.TotalSeconds:0.0} s" + (broken > 0 ? $", {broken} broken" : ""));
        if (TellsTimes)
            TellTimes(jobs);
        return broken;
    }

    private void TellTimes(List<Job> jobs)
    {
        const int most = 12;
        foreach (var step in jobs.GroupBy(job => job.Step.Name).OrderByDescending(step => step.Sum(job => job.Seconds)))
            say($"{step.Sum(job => job.Seconds),7:0.0} s {step.Key}");
        foreach (var job in jobs.OrderByDescending(job => job.Seconds).Take(most))
            say($"{job.Seconds,7:0.0} s {job.Step.Name}: {job.Item.Name}");
    }

    /// <summary>Two runs at a time would take each other's files: the second waits, and then finds everything made.</summary>
    private FileStream WaitForOthers()
    {
        for (var told = false; ; told = true)
        {
            try
            {
                return new FileStream(Path.Combine(output, ".lock"), FileMode.OpenOrCreate, FileAccess.Write, FileShare.None);
            }
            catch (IOException) when (File.Exists(Path.Combine(output, ".lock")))
            {
                if (!told)
                    say("pack: waiting for another run to end");
                Thread.Sleep(50);
            }
        }
    }

    private IReadOnlyList<PackStep> WithNeeded(string name)
    {
        var step = steps.FirstOrDefault(step => step.Name.Equals(name, StringComparison.OrdinalIgnoreCase))
            ?? throw new ArgumentException($"There is no step {name}, only {string.Join(", ", steps.Select(step => step.Name))}");
        return [.. step.After.SelectMany(WithNeeded).Append(step).Distinct()];
    }

    /// <summary>Runs all steps that wait for none of the others at once, then the next.</summary>
    private List<Job> RunSteps(IReadOnlyList<PackStep> chosen, PackRecords before, PackShelf shelf, bool force)
    {
        var done = new List<Job>();
        for (var left = chosen.ToList(); left.Count > 0;)
        {
            var ready = left.Where(step => !left.Any(other => step.After.Contains(other.Name))).ToList();
            if (ready.Count == 0)
                throw new InvalidOperationException($"{string.Join(", ", left.Select(step => step.Name))} wait for each other");
            left.RemoveAll(ready.Contains);

            var jobs = ready.SelectMany(step => JobsOf(step, before, shelf.Sources)).ToList();
            // More at a time would only fill the memory: an item that waits for its own parts lends its thread to others.
            Parallel.ForEach(Partitioner.Create(jobs, EnumerablePartitionerOptions.NoBuffering),
                new ParallelOptions { MaxDegreeOfParallelism = Environment.ProcessorCount }, job => Do(job, shelf, force));
            foreach (var job in jobs.Where(job => job.Result is not null))
                shelf.Offer(job.Result!, job.IsNew);
            done.AddRange(jobs);
        }

        return done;
    }

    private List<Job> JobsOf(PackStep step, PackRecords before, PackSources sources)
    {
        try
        {
            var code = StepCode.HashOf(step);
            return [.. step.Items(sources).Select(item => new Job(step, item)
            {
                Code = PackSources.HashOf(Encoding.UTF8.GetBytes($"{code} {item.Recipe}")),
                Result = before.Items.GetValueOrDefault((step.Name, item.Name)),
            })];
        }
        catch (Exception fault)
        {
            Complain(fault as SourceException ?? new SourceException(step.Name, 0, $"The step failed: {fault}"));
            return [.. before.Items.Values.Where(item => item.Step == step.Name)
                .Select(item => new Job(step, new PackItem(item.Item)) { Result = item, IsLeft = true })];
        }
    }

    private void Do(Job job, PackShelf shelf, bool force)
    {
        if (job.IsLeft || (!force && job.Result is { } last && last.Code == job.Code && IsCurrent(last, shelf)))
            return;
        SayOnceMaking();
        var begin = Stopwatch.GetTimestamp();
        var record = new PackRecord(job.Step.Name, job.Item.Name, job.Code);
        var bench = new PackBench(shelf, record);
        try
        {
            job.Step.Build(job.Item, bench);
            bench.Close();
        }
        catch (SourceException mistake)
        {
            bench.Mistake(mistake.File, mistake.Line, mistake.Message);
        }
        catch (Exception fault)
        {
            bench.Mistake(job.Item.Name, 0, $"{job.Step.Name} failed: {fault}");
        }

        if (bench.Mistakes.Count > 0)
            Complain([.. bench.Mistakes]);
        else
            (job.Result, job.IsNew) = (record, true);
        Say(bench.Notes);
        job.Seconds = Stopwatch.GetElapsedTime(begin).TotalSeconds;
    }

    private bool IsCurrent(PackRecord last, PackShelf shelf)
    {
        if (last.Inputs.Any(input => shelf.Answer(input.Key) != input.Value))
            return false;
        for (var i = 0; i < last.Resources.Count; i++)
        {
            var made = last.Resources[i];
            var file = new FileInfo(Path.Combine(output, made.File));
            if (!file.Exists || file.Length != made.Size)
                return false;
            if (file.LastWriteTimeUtc.Ticks == made.Time)
                continue;

            // A copied pack has other times, and the same content.
            if (PackSources.HashOf(File.ReadAllBytes(file.FullName)) != made.Hash)
                return false;
            last.Resources[i] = made with { Time = file.LastWriteTimeUtc.Ticks };
        }

        return true;
    }

    /// <summary>What the game couldn't read is made anew.</summary>
    private void DropBroken()
    {
        var list = Path.Combine(output, PackIndex.BrokenFiles);
        if (!File.Exists(list))
            return;
        foreach (var file in File.ReadAllLines(list))
            File.Delete(Path.Combine(output, file));
        File.Delete(list);
    }

    /// <summary>Maps every path to its file. What can't be mapped is a mistake, and its item is made again next time.</summary>
    private SortedDictionary<string, string> MakeIndex(IReadOnlyList<PackRecord> items, PackRecords after)
    {
        var index = new SortedDictionary<string, string>(StringComparer.Ordinal);
        var faulty = new HashSet<PackRecord>(ReferenceEqualityComparer.Instance);
        foreach (var item in items)
            foreach (var made in item.Resources)
                Add(item, made.Path, made.File);
        var files = index.ToDictionary();
        foreach (var item in items)
            foreach (var (name, target) in item.Names)
                Add(item, name, files.GetValueOrDefault(Resources.KeyOf(target)), target);
        foreach (var item in items)
            if (!after.Items.TryAdd((item.Step, item.Item), faulty.Contains(item) ? item with { Code = "" } : item))
                Complain(new SourceException(item.Item, 0, $"{item.Step} has two items of this name"));
        return index;

        void Add(PackRecord item, string path, string? file, string target = "")
        {
            if (file is not null && index.TryAdd(Resources.KeyOf(path), file))
                return;
            faulty.Add(item);
            Complain(new SourceException(item.Item, 0, file is null
                ? $"\"{path}\" leads to \"{target}\", which nothing makes"
                : $"\"{path}\" is made twice; the other is {index[Resources.KeyOf(path)]}"));
        }
    }

    /// <summary>The index goes first and comes back last, so that no game ever starts with a half-changed pack.</summary>
    private void PutInPlace(
        IEnumerable<PackResource> made, PackRecords before, PackRecords after, SortedDictionary<string, string> index)
    {
        var current = FilesOf(after).ToHashSet(StringComparer.Ordinal);
        var gone = FilesOf(before).Where(file => !current.Contains(file)).ToList();
        var files = made.Select(made => made.File).ToList();
        if (files.Count + gone.Count > 0)
            File.Delete(Path.Combine(output, PackIndex.FileName));
        foreach (var file in gone)
            Remove(file);
        foreach (var file in files)
        {
            Directory.CreateDirectory(Path.GetDirectoryName(Path.Combine(output, file))!);
            File.Move(Path.Combine(waiting, file), Path.Combine(output, file), true);
        }

        WriteWhole(".records", after.Write());
        WriteWhole(PackIndex.FileName, string.Concat(index.Select(entry => $"{entry.Key}\t{entry.Value}\n")));
        if (Directory.Exists(waiting))
            Directory.Delete(waiting, true);
    }

    private static IEnumerable<string> FilesOf(PackRecords records) =>
        records.Items.Values.SelectMany(item => item.Resources).Select(made => made.File);

    private void Remove(string file)
    {
        File.Delete(Path.Combine(output, file));
        for (var folder = Path.GetDirectoryName(file); !string.IsNullOrEmpty(folder); folder = Path.GetDirectoryName(folder))
        {
            var full = Path.Combine(output, folder);
            if (!Directory.Exists(full) || Directory.EnumerateFileSystemEntries(full).Any())
                return;
            Directory.Delete(full);
        }
    }

    private void WriteWhole(string file, string text)
    {
        var place = Path.Combine(output, file);
        if (File.Exists(place) && File.ReadAllText(place) == text)
            return;
        Directory.CreateDirectory(waiting);
        File.WriteAllText(Path.Combine(waiting, "whole"), text);
        File.Move(Path.Combine(waiting, "whole"), place, true);
    }

    /// <summary>Counts a broken thing. What several of them break on is told once.</summary>
    private void Complain(params ReadOnlySpan<SourceException> mistakes)
    {
        lock (saying)
        {
            broken++;
            foreach (var mistake in mistakes)
            {
                var line = $"{mistake.File}{(mistake.Line > 0 ? $":{mistake.Line}" : "")}: {mistake.Message}";
                if (said.Add(line))
                    say(line);
            }
        }
    }

    private void Say(IEnumerable<string> notes)
    {
        lock (saying)
        {
            foreach (var note in notes.Where(said.Add))
                say(note);
        }
    }

    private void SayOnceMaking()
    {
        lock (saying)
        {
            if (!isMaking)
                say("pack: making what is new; the first time takes up to a minute");
            isMaking = true;
        }
    }

    /// <summary>An item in this run. Its result is the last one until a new one is made.</summary>
    private sealed record Job(PackStep Step, PackItem Item)
    {
        public string Code { get; init; } = "";

        /// <summary>The step couldn't name its items, so what it made before stays.</summary>
        public bool IsLeft { get; init; }

        public PackRecord? Result { get; set; }

        public bool IsNew { get; set; }

        /// <summary>How long it took to make.</summary>
        public double Seconds { get; set; }
    }
}
