/*
 * Checks that a strip of cape, cut into rows that hang on several carriers, neither tears nor
 * bunches up, and stays behind the hips however it swings back or aside.
 */
using System.Numerics;

namespace Harbour.Engine.Tests;

public class CapeTests
{
    [Theory]
    [InlineData(0, 0)]
    [InlineData(90, 40)]
    [InlineData(-30, 0)]
    public void Its_rows_hold_together_and_stay_behind_the_body(float back, float aside)
    {
        var (skeleton, carriers) = (Samples.Standing(), new Matrix4x4[Skeleton.CarrierCount]);
        skeleton.Solve(new Pose { [Track.Flow] = new Vector3(back, aside, 0) }, carriers);
        // With an origin of -1 and a grain of 1/1024, a coordinate of 1024 is 0. So twenty corners
        // hang straight down from 0 to about -0.89, 0.047 apart.
        var mesh = new Mesh(new Vector3(-1), 1 / 1024f, [.. Enumerable.Range(0, 20).Select(i => new MeshVertex { X = 1024, Y = (ushort)(1024 - i * 48), Z = 1024, Bone = (byte)Bone.Cape })], []);
        // Cut works on the mesh itself, so it must come before the places are worked out from its
        // corners and their bones.
        Cape.Cut(mesh, skeleton);
        var places = Array.ConvertAll(mesh.Vertices, corner => Vector3.Transform(mesh.Origin + new Vector3(corner.X, corner.Y, corner.Z) * mesh.Grain, carriers[corner.Bone]));

        Assert.All(mesh.Vertices, static corner => Assert.Equal(Bone.Cape, Cape.BoneOf(corner.Bone)));
        // Neighbours hang 0.047 apart to begin with; a tear between two rows would exceed 0.1, and
        // rows pushed into each other would fall below 0.02.
        Assert.All(places.Zip(places.Skip(1)), static pair => Assert.InRange(Vector3.Distance(pair.First, pair.Second), 0.02f, 0.1f));
        Assert.All(places, place => Assert.True(place.Z < carriers[(int)Bone.Hips].Translation.Z, $"{place}"));
    }
}
