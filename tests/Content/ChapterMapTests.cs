/*
 * Compares the chapter rows with the map prefabs, pictures and places in the pack. Check looks at
 * one page: its background, a button for each level and a picture whose place exists. The other
 * test compares the units in each chapter's closing picture with the stands in its place.
 */
using Harbour.Engine;
using Harbour.Game;
using Oremond;

namespace Harbour.Content.Tests;

/// <summary>The pages of the chapter map, as the game will look them up.</summary>
public sealed class ChapterMapTests : IDisposable
{
    private readonly Host host = TestGame.Start();

    public void Dispose() => host.Dispose();

    [Fact]
    public void Each_page_has_a_button_for_each_of_its_levels_on_a_picture_that_can_be_drawn()
    {
        var isRead = false;
        JsonDataLoadManager.Instance.StartLoadDatas(() => isRead = true);
        // Loading goes on over frames, so the host has to run until the callback has come.
        Assert.True(host.RunUntil(() => isRead));
        var chapters = QvDataNodeTable<MapNode>.GetSingleton().DataNodeList!.Values.Where(row => row.MapId <= 1200).ToArray();
        Assert.Equal(12, chapters.Length);
        foreach (var row in chapters)
        {
            // A chapter has two pages: the ordinary levels under MapId and the elite levels under
            // the number after it.
            Check(row.MapId, row.ordinary.Length, row.ordinary_bg_texture!);
            Check(row.MapId + 1, row.elite.Length, row.elite_bg_texture!);
        }
    }

    [Fact]
    public void Everybody_in_the_photograph_at_a_chapters_end_has_the_place_made_for_them()
    {
        for (var chapter = 1; chapter <= 12; chapter++)
        {
            var shot = Assert.Single(Assert.IsType<UnitSheet>(Resources.Load<Texture>($"Texture/chapter_end_{chapter}")).Shots);
            var stands = Resources.Load<Place>("places/" + shot.Place)!.Spots.Select(static spot => spot.Name.Split(' ')).Where(static name => name[0] == "stand");
            // Names and order must both agree: a unit text of a+b needs the spots stand a and
            // stand b, in that sequence.
            Assert.Equal(shot.Unit.Split('+'), stands.Select(static name => name[1]));
        }
    }

    private static void Check(int page, int levels, string picture)
    {
        var map = Resources.Load<SceneObject>($"Prefab/Maps/Map{page}")!;
        Assert.NotNull(map.Find("Map1Bg"));
        // The first button has no number. Three levels need LevelScene, LevelScene (1) and
        // LevelScene (2).
        for (var i = 0; i < levels; i++)
            Assert.NotNull(map.Find(i == 0 ? "LevelScene" : $"LevelScene ({i})"));
        var shot = Assert.Single(Assert.IsType<UnitSheet>(Resources.Load<Texture>("Texture/" + picture)).Shots);
        Assert.NotNull(Resources.Load<Place>("places/" + shot.Place));
    }
}
