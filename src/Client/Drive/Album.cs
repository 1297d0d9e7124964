using System.Globalization;
using Harbour.Engine;
using Harbour.Game;

namespace Harbour.Client;

/// <summary>
/// Keeps a picture of everything that opens, and of each of its tabs, as it stands when the player goes on to press something or has looked at it for
/// a while; and in texts.tsv what it says. In said.tsv stands all that there was to read, line after line as a player met it. What lies in the folder already isn't taken again, so that many scripts fill one album.
/// </summary>
internal sealed class Album(string folder, Func<string, bool> picture)
{
    /// <summary>Panels have eased in by then.</summary>
    private const float StandsSeconds = 0.2f;

    private const float LongSeconds = 1.5f;
    private const float PeriodSeconds = 0.1f;

    private static readonly string[] Shelves =
        ["UIPanel", "View", "Battle", "Friends", "Guild", "PVPTeam", "Welfare", "Achieve", "Carnival", "Lessons", "public"];

    /// <summary>What is there, since when, and whether it is in the album.</summary>
    private readonly Dictionary<string, float> since = [];

    private readonly HashSet<string> taken = [.. Directory.CreateDirectory(folder).GetFiles("*.png").Select(static file => Path.GetFileNameWithoutExtension(file.Name))];
    private readonly Dictionary<string, bool> isOpened = [];
    private float nextLook;

    /// <summary>What was said already, whatever its numbers.</summary>
    private readonly HashSet<string> said = [];

    /// <summary>The player is about to press something.</summary>
    public void Press() => Take(StandsSeconds);

    /// <summary>Time passes.</summary>
    public void Look()
    {
        if (Time.RealSeconds < nextLook)
            return;
        nextLook = Time.RealSeconds + PeriodSeconds;
        Write();
        Take(LongSeconds);
    }

    /// <summary>A picture of the moment, whatever is open.</summary>
    public void Keep(string name)
    {
        TextFaults.Tell(FileOf(name));
        picture(FileOf(name));
        File.AppendAllLines(Path.Combine(folder, "texts.tsv"), World.FindComponents<Label>()
            .Where(static label => label.Object.ActiveInTree && label.IsVisible && label.Text.Any(char.IsLetter))
            .Select(label => $"{name}\t{label.Object}\t{label.Text.ReplaceLineEndings(" ")}"));
    }

    private void Take(float seconds)
    {
        var there = new HashSet<string>();
        foreach (var root in World.Current.Roots.Concat(World.Current.KeptRoots))
            Note(root, there);
        foreach (var gone in since.Keys.Except(there).ToList())
            since.Remove(gone);
        foreach (var name in there)
            since.TryAdd(name, Time.RealSeconds);
        var fresh = there.Where(name => Time.RealSeconds - since[name] >= seconds && taken.Add(name)).ToList();
        if (fresh is not [var first, .. var others])
            return;
        Keep(first);
        foreach (var other in others)
            File.Copy(FileOf(first), FileOf(other), overwrite: true);
    }

    /// <summary>What is new to the player.</summary>
    private void Write()
    {
        var lines = World.FindComponents<Label>()
            .Where(static label => label.Object.ActiveInTree && label.IsVisible && label.Text.Count(char.IsLetter) > 2)
            .Where(label => said.Add(string.Concat(label.Text.Where(static sign => !char.IsDigit(sign)))))
            .Select(static label => string.Create(CultureInfo.InvariantCulture, $"{Time.RealSeconds:0.0}\t{label.Object}\t{label.Text.ReplaceLineEndings(" ")}")).ToArray();
        if (lines.Length > 0)
            File.AppendAllLines(Path.Combine(folder, "said.tsv"), lines);
    }

    private string FileOf(string name) => Path.Combine(folder, name + ".png");

    private void Note(SceneObject at, HashSet<string> there)
    {
        if (!at.Active)
            return;
        var name = at.Name.Replace("(Clone)", "", StringComparison.Ordinal);
        if (IsOpened(name))
            there.Add(name + string.Concat(at.GetComponentsBelow<GUISingleCheckBoxGroup>().Where(static tabs => tabs.State == CheckBoxGroupState.Single).Select(PageOf))
                + string.Concat(at.GetComponentsBelow<UIMallHeroTabBtnUI>().Where(static tab => tab.mask is { Active: true }).Select(static tab => PageOf((int)tab.curTabType + 1))));
        foreach (var child in at.Children)
            Note(child, there);
    }

    private static string PageOf(GUISingleCheckBoxGroup tabs) => PageOf(Array.IndexOf(tabs.GetIndexList(), 1) + 1);

    private static string PageOf(int page) => page > 1 ? $"-{page}" : "";

    /// <summary>Rows and things of the world have templates, too, but don't open.</summary>
    private bool IsOpened(string name)
    {
        if (!isOpened.TryGetValue(name, out var itIs))
            isOpened[name] = itIs = Shelves.Any(shelf => Resources.Exists($"Prefab/{shelf}/{name}"));
        return itIs;
    }
}
