using Microsoft.CodeAnalysis;

namespace Harbour.Analyzers;

/// <summary>
/// The list beside a project's folders. A line without a colon is a level of the order, the lowest first: folders on it may call each
/// other. "FILE: FOLDER FOLDER" excuses a file that names types of these later folders.
/// </summary>
internal sealed class FolderOrder
{
    private readonly string root;
    private readonly Dictionary<string, int> ranks = [];
    private readonly HashSet<(string File, string Folder)> excuses = [];

    private FolderOrder(string root) => this.root = root;

    public IEnumerable<(string File, string Folder)> Excuses => excuses;

    public static FolderOrder Read(AdditionalText list, CancellationToken stop)
    {
        var order = new FolderOrder(Path.GetDirectoryName(list.Path)!.Replace('\\', '/') + "/");
        var level = 0;
        foreach (var line in list.GetText(stop)!.Lines.Select(static l => l.ToString().Trim()).Where(static l => l != "" && l[0] != '#'))
        {
            var parts = line.Split(':');
            var folders = parts[parts.Length - 1].Split([' '], StringSplitOptions.RemoveEmptyEntries);
            if (parts.Length == 1)
                level++;
            foreach (var folder in folders)
            {
                if (parts.Length == 1)
                    order.ranks[folder] = level;
                else
                    order.excuses.Add((parts[0], folder));
            }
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

    public bool IsExcused(string file, string folder) => excuses.Contains((file, folder));
}
