/*
 * Checks sheets of unit portraits: which shots wait to be drawn, and where units and camera stand
 * for a picture of several. The first test shows a sprite from an atlas over such a sheet and
 * reads the sheet's Waiting after each change. The others call ViewOf, which places the draw items
 * it is given, and then look at these items. The host lives as long as the test object, as the
 * widgets need it.
 */
using System.Numerics;

namespace Harbour.Engine.Tests;

public sealed class UnitSheetTests : IDisposable
{
    private readonly Host host = new();

    public void Dispose() => host.Dispose();

    [Fact]
    public void Only_portraits_that_a_widget_shows_are_drawn()
    {
        // Written and read again as a plain Texture, so the cast also checks that the reader makes
        // a UnitSheet out of the bytes.
        var sheet = (UnitSheet)Texture.Read(new UnitSheet(256, 128,
            [new UnitShot("mage", ShotKind.Head, 0, 0, 128, 128), new UnitShot("knight", ShotKind.Head, 128, 0, 128, 128)]).Write(), "");
        // The sheet has 2 pixels to each unit of the atlas, so a shot of 128 pixels is a sprite of
        // 64, and the knight starts at 64.
        var atlas = new Atlas([new AtlasSheet(sheet, 2)], [new("mage", 0, 0, 64, 64), new("knight", 64, 0, 64, 64)]);
        var page = new SceneObject("Page", UiRoot.Make().Object);
        page.AddComponent<Panel>();
        var sprite = new SceneObject("Head", page).AddComponent<Sprite>();
        sprite.Atlas = atlas;
        Assert.Equal(0, Shown());

        sprite.SpriteName = "knight";
        Assert.Equal(1, Shown());
        sprite.FlipX = true;
        Assert.Equal(1, Shown());
        sprite.SpriteName = "mage";
        // The knight's shot still waits, since nothing has drawn it, and the mage's comes on top.
        // Flipping asked for no further shot.
        Assert.Equal(2, Shown());

        int Shown()
        {
            new DrawList().Update();
            return sheet.Waiting;
        }
    }

    [Fact]
    public void A_company_stands_side_by_side_in_the_middle_of_its_picture()
    {
        // ToArray matters: ViewOf moves these very items, while a lazy query would make new ones
        // each time it is read and lose their places.
        var company = Enumerable.Range(0, 3).Select(static _ => Samples.Unit()).Select(static unit => (unit, new DrawItem(unit))).ToArray();

        var view = new UnitShot("a+b+c", ShotKind.Company, 0, 0, 800, 200, "square").ViewOf(company);

        var places = company.Select(static c => c.Item2.Middle.X).ToArray();
        Assert.True(places[0] < places[1] && places[1] < places[2]);
        Assert.Equal(0, view.Position.X);
        // Half the width seen at z = 0: the distance times the tangent of half the angle gives
        // half the height, and 800 / 200 = 4 widens it.
        var halfWidth = -view.Position.Z * MathF.Tan(view.FieldOfView / 2 * MathF.PI / 180) * 4;
        Assert.All(places, x => Assert.InRange(x, -halfWidth, halfWidth));
    }

    [Fact]
    public void For_a_photograph_everybody_takes_the_place_that_the_stage_has_for_them()
    {
        var company = Enumerable.Range(0, 2).Select(static _ => Samples.Unit()).Select(static unit => (unit, new DrawItem(unit))).ToArray();
        var stage = new Place { Meshes = [], Spots = [new("stand a idle", new(3, 0, 1), 180, 0), new("stand b idle", new(-2, 0, 4), 180, 0)] };

        // The returned view is dropped; what counts is that the call has put each item's foot on
        // its spot, in the order of the company.
        new UnitShot("a+b", ShotKind.Photo, 0, 0, 800, 400, "stage").ViewOf(stage, company);

        Assert.Equal([new Vector3(3, 0, 1), new Vector3(-2, 0, 4)], company.Select(static c => c.Item2.Foot));
    }
}
