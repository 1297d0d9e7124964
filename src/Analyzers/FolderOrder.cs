using Microsoft.CodeAnalysis;

namespace Harbour.Analyzers;

/// <summary>
/// The list beside a project's folders. Each line is a level of the order, the lowest first: folders on it may call each other.
/// </summary>
internal sealed class FolderOrder
{
    private readonly string root;
    private readonly Dictionary<string, int> ranks = [];

    private FolderOrder(string root) => this.root = root;

    public static FolderOrder Read(AdditionalText list, CancellationToken stop)
    {
        var order = new FolderOrder(Path.GetDirectoryName(list.Path)!.Replace('\\', '/') + "/");
        var level = 0;
        foreach (var line in list.GetText(stop)!.Lines.Select(static l => l.ToString().Trim())
            .Where(static l => l != "" && l[0] != '#'))
        {
            level++;
            foreach (var folder in line.Split([' '], StringSplitOptions.RemoveEmptyEntries))
                order.ranks[folder] = level;
        }

        return order;
    }

    /// <summary>The top folder of a file; a file beside the folders is in none.</summary>
    public static string FolderOf(string file) => file.Contains('/') ? file.Substring(0, file.IndexOf('/')) : "";

    /// <summary>The file as the list names it, from the project's folder.</summary>
    public string FileOf(SyntaxTree tree)
    {
        var path = tree.FilePath.Replace('\\', '/');
        return path.StartsWith(root, StringComparison.Ordinal) ? path.Substring(root.Length) : "";
    }

    /// <summary>Folders that the list doesn't order are below all others, and hold to nothing.</summary>
    public int Rank(string folder) => ranks.TryGetValue(folder, out var rank) ? rank : 0;

    public bool IsAfter(string folder, string file) => Rank(FolderOf(file)) is var own and > 0 && Rank(folder) > own;
}
