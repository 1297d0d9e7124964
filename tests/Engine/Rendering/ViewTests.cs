using System.Numerics;

namespace Harbour.Engine.Tests;

public class ViewTests
{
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
        Assert.Equal(4, picture.Z, 4);
        Assert.True(Vector3.Distance(point, view.ToWorld(picture)) < 1e-4f);
    }

    [Fact]
    public void Only_what_may_be_in_the_picture_is_seen()
    {
        var view = new View { FieldOfView = 90, Aspect = 1 };

        Assert.True(view.Sees(new Vector3(0, 0, 5), 1));
        Assert.True(view.Sees(new Vector3(6, 0, 5), 1));
        Assert.False(view.Sees(new Vector3(7, 0, 5), 1));
        Assert.False(view.Sees(new Vector3(0, 0, -5), 1));
    }
}
