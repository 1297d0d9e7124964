/*
 * Checks the geometry of views: from world to picture and back, what is in sight, the boxes around
 * drawn things, and the view chosen for a unit at home. Picture coordinates run from 0 to 1 to the
 * right and upwards, with the depth along the view as z. The numbers are small enough to follow on
 * paper, and no host is needed.
 */
using System.Numerics;

namespace Harbour.Engine.Tests;

public class ViewTests
{
    /// <summary>
    /// 0 tries the perspective view, 3 the one without perspective.
    /// </summary>
    [Theory]
    [InlineData(0)]
    [InlineData(3)]
    public void What_lies_to_the_right_is_right_in_the_picture_and_found_again(float orthographicSize)
    {
        var view = new View { Position = new Vector3(5, 1, 0), Rotation = Maths.Turn(new Vector3(0, 90, 0)),
            OrthographicSize = orthographicSize };
        var point = new Vector3(9, 2, -1); // ahead is +x, so right is -z

        var picture = view.ToPicture(point);

        Assert.True(picture.X > 0.5f && picture.Y > 0.5f, $"{picture}");
        // Depth is measured along the view's direction, 9 - 5 = 4, and not straight to the point,
        // which is farther off.
        Assert.Equal(4, picture.Z, 4);
        Assert.True(Vector3.Distance(point, view.ToWorld(picture)) < 1e-4f);
    }

    [Fact]
    public void Only_what_may_be_in_the_picture_is_seen()
    {
        var view = new View { FieldOfView = 90, Aspect = 1 };

        Assert.True(view.Sees(new Vector3(0, 0, 5), 1));
        // With 90 degrees the edge at depth 5 is x = 5. From that slanting edge x = 6 is 1 / √2 =
        // 0.71 away, within the radius of 1; x = 7 is 1.41 away and out of sight.
        Assert.True(view.Sees(new Vector3(6, 0, 5), 1));
        Assert.False(view.Sees(new Vector3(7, 0, 5), 1));
        Assert.False(view.Sees(new Vector3(0, 0, -5), 1));
    }

    [Fact]
    public void The_box_around_a_thing_turns_and_grows_with_it_and_leaves_room_for_the_wind()
    {
        var item = new DrawItem(new Mesh(Vector3.Zero, 1, [], []) { Low = new Vector3(0, 0, 0), High = new Vector3(4, 1, 2) });

        item.Place(Matrix4x4.CreateScale(2) * Matrix4x4.CreateRotationY(MathF.PI / 2) * Matrix4x4.CreateTranslation(10, 0, 0));

        // Half the box is (2, 0.5, 1), doubled (4, 1, 2), and the quarter turn swaps x and z to
        // (2, 1, 4). Each side must be 0.1 to 0.5 larger than that.
        Assert.True(item.Half is { X: > 2.1f and < 2.5f, Y: > 1.1f and < 1.5f, Z: > 4.1f and < 4.5f }, $"{item.Half}");
        // The middle (2, 0.5, 1) becomes (4, 1, 2) by the scale, (2, 1, -4) by the turn and (12,
        // 1, -4) by the move, as matrices apply from left to right.
        Assert.True(Vector3.Distance(new Vector3(12, 1, -4), item.Middle) < 1e-4f, $"{item.Middle}");
    }

    [Fact]
    public void A_unit_at_home_is_in_the_picture_from_head_to_foot()
    {
        var home = new Vector3(2, 0, 6);
        var place = new Place { Meshes = [], Spots = [new Spot("start", Vector3.Zero, 0, 0), new Spot("fight", home, 0, 2)] };
        var unit = Samples.Unit();

        var view = new UnitShot("", ShotKind.AtHome, 0, 0, 200, 100).ViewOf(place, unit, new DrawItem(unit));

        // From the feet at 0 to the top of the mesh the unit must be inside the picture and near
        // its middle. Home is the second spot, so a view of the first would miss it.
        Assert.All([0, unit.Plain.High.Y], height =>
        {
            var picture = view.ToPicture(home + new Vector3(0, height, 0));
            Assert.True(picture is { X: > 0.4f and < 0.6f, Y: > 0 and < 1, Z: > 0 }, $"{picture}");
        });
    }
}
