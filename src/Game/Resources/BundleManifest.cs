namespace Harbour.Game;

/// <summary>Says which bundles a bundle needs: a line for each, its name and theirs, apart by tabs.</summary>
internal sealed class BundleManifest
{
    private readonly Dictionary<string, string[]> needs = [];

    public BundleManifest(string text)
    {
        foreach (var line in text.Split('\n', StringSplitOptions.RemoveEmptyEntries))
        {
            var names = line.TrimEnd('\r').Split('\t');
            needs[names[0]] = names[1..];
        }
    }

    public IReadOnlyList<string> GetDirectDependencies(string bundle) => needs.GetValueOrDefault(bundle, []);

    /// <summary>Whatever the bundle needs, also by way of others; what is needed comes first.</summary>
    public List<string> GetAllDependencies(string bundle)
    {
        var found = new List<string>();
        Add(bundle, [bundle]);
        return found;

        void Add(string of, HashSet<string> seen)
        {
            foreach (var needed in GetDirectDependencies(of).Where(seen.Add))
            {
                Add(needed, seen);
                found.Add(needed);
            }
        }
    }
}
