/*
 * Tests the following camera by itself, without a level. The constructor gives it a bare object to
 * follow, jumps to it and runs half a second, so that each test begins with the camera at rest.
 * The tests then shake it or put a wall behind the hero, and judge by the camera's position alone.
 */
using System.Numerics;
using Harbour.Engine;
using Harbour.Game;

namespace Harbour.Battle.Tests;

/// <summary>Where the camera that follows a hero is.</summary>
public sealed class CameraTests : IDisposable
{
    private readonly Host host = TestGame.Start();
    private readonly ThirdCamera camera;

    public CameraTests()
    {
        var eye = new SceneObject("Eye");
        eye.AddComponent<Camera>();
        camera = eye.AddComponent<ThirdCamera>();
        camera._MainPlayer = new SceneObject("Hero");
        camera.Jump();
        host.Run(0.5f);
    }

    public void Dispose() => host.Dispose();

    [Theory]
    [InlineData(0, 0)]
    [InlineData(3, 0.22f)]
    [InlineData(8, 0.26f)]
    [InlineData(9, 0)]
    public void A_shake_lasts_as_its_kind_says_and_ends_where_it_began(int kind, float seconds)
    {
        var rest = (camera.Object.Position, camera.Object.Rotation);
        camera.DoShake(kind);
        Assert.Equal(rest, (camera.Object.Position, camera.Object.Rotation)); // never in the same frame
        // Thirty frames count as one second. Kind 3 with its 0.22 s may thus move the camera in 5
        // to 8 frames, and a kind of 0 seconds in 2 at most.
        var shaken = 0;
        for (var i = 0; i < 30; i++)
        {
            host.Frame();
            if (Vector3.Distance(rest.Position, camera.Object.Position) > 1e-4f)
                shaken++;
        }

        Assert.InRange(shaken / 30f, seconds - 0.07f, seconds + 0.07f);
        Assert.True(Vector3.Distance(rest.Position, camera.Object.Position) < 1e-4f);
    }

    [Theory]
    [InlineData(-3, 14)]
    [InlineData(-1, 72)]
    public void In_town_it_stays_before_the_wall_of_a_house(float wall, float steepest)
    {
        (camera._distanceToPlayer, camera._angle, camera.offsetY) = (6, 14, 0.5f);
        host.Run(2);
        // With nothing in the way it stands farther back than either wall, so the wall alone
        // brings it nearer.
        Assert.True(camera.Object.Position.Z < -5.5f);

        var house = new SceneObject("House").AddComponent<PlaceRenderer>();
        // One triangle, upright behind the hero: its corners differ only in X and Y.
        house.Place = new Place { Meshes = [new Mesh(new Vector3(-5, 0, wall), 0.5f, [default, new() { X = 20 }, new() { Y = 20 }], [0, 1, 2])] };
        camera._MainPlayer!.Position = new Vector3(0.01f, 0, 0);
        host.Run(2);
        // From the point above the hero that the camera looks from to the camera itself; the
        // arcsine of its rise over its length is the steepness in degrees. Before the wall at -1
        // the camera may climb to 73, before the one at -3 only to 15.
        var way = camera.Object.Position - new Vector3(0, 0.5f, 0);
        Assert.InRange(camera.Object.Position.Z, wall, wall / 2);
        Assert.InRange(MathF.Asin(way.Y / way.Length()) * 180 / MathF.PI, 10, steepest + 1);
    }
}
