/*
 * Checks that a gull rises when the hero comes near and settles again once he has gone. The hero
 * is made known through the ThirdCamera on the camera object.
 */
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game.Tests;

public sealed class ShyGullTests
{
    [Fact]
    public void A_gull_flies_up_before_the_hero_and_comes_back_to_its_place()
    {
        using var host = new Host();
        var eye = new SceneObject("Eye");
        eye.AddComponent<Camera>();
        var hero = new SceneObject("Hero") { Position = new Vector3(9, 0, 0) };
        eye.AddComponent<ThirdCamera>()._MainPlayer = hero;
        var gull = new SceneObject("Gull") { Position = new Vector3(1, 0, 2) };
        gull.AddComponent<ShyGull>();

        host.Run(1);
        Assert.Equal(new Vector3(1, 0, 2), gull.Position);

        // The hero moves from about 8.2 units away to 1.
        hero.Position = new Vector3(1, 0, 1);
        host.Run(3);
        Assert.True(gull.Position.Y > 2);

        hero.Position = new Vector3(9, 0, 0);
        host.Run(3);
        // The exact comparison means that the gull must land on its old place, not just close to
        // it.
        Assert.Equal(new Vector3(1, 0, 2), gull.Position);
    }
}
