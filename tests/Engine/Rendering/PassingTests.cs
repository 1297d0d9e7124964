/*
 * Checks how things ease into and out of the scenery, with time driven by hand. Seen gives a thing
 * that has had a second to grow, Make one that has just come, and SizeOf the scale at which it is
 * drawn. The tests hide, replace or destroy such a thing and then look at the items left in
 * Scenery.Current. Where a passing item has to move on or go, they call Passings.Update
 * themselves.
 */
using System.Numerics;

namespace Harbour.Engine.Tests;

/// <summary>What comes and goes while one looks.</summary>
public class PassingTests
{
    private readonly Host host = new();
    private readonly Model model = Samples.Unit();

    [Fact]
    public void What_is_hidden_shrinks_away_where_it_was()
    {
        var thing = Seen();

        thing.Object.Active = false;
        host.Run(0.05f);
        // After 0.05 seconds the item must still be listed, though its object is already inactive.
        Assert.Single(Scenery.Current.Items);

        host.Run(1);
        Scenery.Current.Passings.Update();
        Assert.Empty(Scenery.Current.Items);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void What_takes_the_place_of_its_like_goes_on(bool comesFirst)
    {
        var thing = Seen();
        ModelRenderer? next = null;
        // The successor comes either before the old one is hidden or, by the ??= below, after it.
        // In both orders one item is left, and it has full size at once instead of growing.
        if (comesFirst)
            next = Make();
        thing.Object.Active = false;
        next ??= Make();

        Assert.Single(Scenery.Current.Items);
        Assert.Equal(1, SizeOf(next), 3);
    }

    [Fact]
    public void What_comes_grows()
    {
        Scenery.Current.EasesChanges = true;
        var thing = Make();
        Assert.InRange(SizeOf(thing), 0.1f, 0.9f);
        host.Run(1);
        Assert.Equal(1, SizeOf(thing), 3);
    }

    [Fact]
    public void What_lies_drops_and_stays_until_nobody_looks()
    {
        new SceneObject("Place").AddComponent<PlaceRenderer>().Place = new Place { Meshes = [], Outline = [new(-9, -9), new(9, -9), new(9, 9), new(-9, 9)], Holes = [], Floors = [] };
        var eye = new SceneObject("Eye") { Tag = Camera.MainTag, Position = new Vector3(0, 1, -8) };
        eye.AddComponent<Camera>();
        var thing = Seen(high: 2);
        thing.Lies = Stuff.Wood;
        var item = Assert.Single(Scenery.Current.Items);

        thing.Object.Destroy();
        // 90 frames of 1/30 second make 3 seconds. By then the thing has come down from its height
        // of 2, and it is still the same item at full scale.
        for (var frame = 0; frame < 90; frame++)
        {
            host.Run(1 / 30f);
            Scenery.Current.Passings.Update();
        }

        Assert.Same(item, Assert.Single(Scenery.Current.Items));
        Assert.InRange(item.Middle.Y, 0, 1.2f);
        Assert.Equal(1, item.Scale, 3);

        // Half a turn puts the thing behind the camera. No time passes here, so looking away is
        // enough to let the item go.
        eye.Angles = new Vector3(0, 180, 0);
        Scenery.Current.Passings.Update();
        Assert.Empty(Scenery.Current.Items);
    }

    private ModelRenderer Seen(float high = 0)
    {
        // This has to be set before the thing is made, or it wouldn't come in by growing; the
        // second of running below lets the growth end.
        Scenery.Current.EasesChanges = true;
        var thing = Make();
        thing.Object.Position = Vector3.UnitY * high;
        host.Run(1);
        _ = thing.Eyes;
        return thing;
    }

    private ModelRenderer Make()
    {
        var made = new SceneObject("thing").AddComponent<ModelRenderer>();
        // Things made here share one model, which makes them alike when one takes the other's
        // place.
        made.Model = model;
        return made;
    }

    private static float SizeOf(ModelRenderer thing)
    {
        thing.Update();
        // A uniform scale s has the determinant s * s * s however the bone is turned, so the cube
        // root gives s back: 0.125 means half size.
        return MathF.Cbrt(thing.DrawnAt(Bone.Chest).GetDeterminant());
    }
}
