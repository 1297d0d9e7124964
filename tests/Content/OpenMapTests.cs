/*
 * Checks that a walker can reach what the content tables place on a map. For each map it builds a
 * Surface from the outline, holes and floors of the place, then looks for a path from a fixed
 * start to the x and z of each table row. Rows without a complete path are listed in the failure.
 */
using System.Numerics;
using System.Text.Json;
using Harbour.Engine;

namespace Harbour.Content.Tests;

/// <summary>The open maps, where haystacks, trees and flower beds stand in the way.</summary>
public sealed class OpenMapTests : IDisposable
{
    private readonly Host host = TestGame.Start();

    public void Dispose() => host.Dispose();

    private const int Statue = 10;

    [Theory]
    [InlineData("UI_MajorCity01", "MajorCityTable", 30.2f, 26.2f)]
    [InlineData("LGhuangyuan", "LGhuangyuanTable", 12, 9)]
    [InlineData("Shiguangsenlin_YW", "ShiguangsenlinTable", 10, 10)]
    public void One_gets_to_everybody_and_everything(string scene, string table, float x, float z)
    {
        var place = Resources.Load<Place>("places/" + scene)!;
        var ground = new Surface(place.Outline.ToArray(), place.Holes.Select(static hole => new GroundCut(hole)), place.Floors);
        var way = new NavigationPath();
        var rows = Directory.GetFiles(Path.Combine(Root(), "content/tables", table), "*.jsonl").SelectMany(File.ReadLines).ToArray();
        // Without this, a table folder with no rows would pass with nothing checked.
        Assert.NotEmpty(rows);
        var unreachable = rows.Where(row =>
        {
            using var json = JsonDocument.Parse(row);
            if (json.RootElement.GetProperty("type").GetInt32() == Statue)
                return false; // it has its plinth
            var at = new Vector3(json.RootElement.GetProperty("x").GetSingle(), 0, json.RootElement.GetProperty("z").GetSingle());
            // A path that was found but isn't complete counts as unreachable too. The path object
            // is reused for each row, so its state is read right after the search.
            return !ground.FindPath(new Vector3(x, 0, z), at, 1, way) || way.State != PathState.Complete;
        });
        Assert.Empty(unreachable);
    }

    /// <summary>
    /// Climbs from the test's output folder until content/tables lies below; past the top of the
    /// drive there is no parent, and it throws.
    /// </summary>
    private static string Root()
    {
        var folder = AppContext.BaseDirectory;
        while (!Directory.Exists(Path.Combine(folder, "content", "tables")))
            folder = Path.GetDirectoryName(folder) ?? throw new DirectoryNotFoundException("content/tables");
        return folder;
    }
}
