/*
 * Checks the cutting of a skirt and the flash on whoever is struck. The skirt test cuts a mesh of
 * three corners in place, solves the skeleton for a pose and carries the corners by the resulting
 * matrices. The flare test plays two seconds frame by frame and counts the frames in which a tint
 * or a line shows.
 */
using System.Numerics;

namespace Harbour.Engine.Tests;

public class SkirtTests
{
    [Fact]
    public void A_skirt_gives_way_to_the_knee_in_front_and_hangs_still_on_who_stands()
    {
        var skeleton = Samples.Standing();
        var mesh = new Mesh(new Vector3(-1), 1 / 1024f, [Corner(0, -0.02f, 0.1f), Corner(0, -0.2f, 0.1f), Corner(0, -0.2f, -0.1f)], [0, 1, 2]);
        Skirt.Cut(mesh, skeleton);

        // The corner 0.02 below the hips stays with them. The two at 0.2 are the hem, and they
        // have to move with the legs.
        Assert.Equal((byte)Bone.Hips, mesh.Vertices[0].Bone);
        var still = Hem(new Pose());
        Assert.True(Vector3.Distance(new Vector3(0, -0.2f, 0.1f), still.Front) < 0.01f, $"{still}");
        var step = Hem(new Pose { [Track.FootL] = new Vector3(0, 0.1f, 0.6f), [Track.FootR] = new Vector3(0, 0.1f, -0.5f) });
        // The left foot steps forwards and the right one back, so the hem must spread both ways by
        // more than 0.03.
        Assert.True(step.Front.Z > still.Front.Z + 0.03f && step.Back.Z < still.Back.Z - 0.03f, $"{step}");

        (Vector3 Front, Vector3 Back) Hem(Pose pose)
        {
            // After Cut a vertex's Bone is an index into this array, which is why it has room for
            // all carriers and not just for the bones.
            var carriers = new Matrix4x4[Skeleton.CarrierCount];
            skeleton.Solve(pose, carriers);
            return (Place(1), Place(2));

            Vector3 Place(int corner)
            {
                var at = mesh.Vertices[corner];
                return Vector3.Transform(mesh.Origin + new Vector3(at.X, at.Y, at.Z) * mesh.Grain, carriers[at.Bone])
                    - carriers[(int)Bone.Hips].Translation;
            }
        }

        // Turns metres from the hips into the mesh's whole numbers, undoing its origin of -1 and
        // grain of 1/1024. The cast cuts off: -0.2 gives 819.2 and is kept as 819, less than a
        // thousandth off.
        static MeshVertex Corner(float x, float y, float z) => new()
        {
            X = (ushort)((x + 1) * 1024), Y = (ushort)((y + 1) * 1024), Z = (ushort)((z + 1) * 1024), Bone = (byte)Bone.Hips,
        };
    }

    [Fact]
    public void Whoever_is_struck_has_a_line_around_them_and_keeps_their_colours()
    {
        var flare = new Flare();
        var (bright, lines) = (0, 0);
        for (var frame = 0; frame < 60; frame++)
        {
            var now = 1 + frame / 30f;
            // Set is called with 1 in every frame, yet the tint must not stay on. Rim comes at
            // frames 0 and 30, and 6 to 12 frames of 60 make 3 to 6 for each of them, or 0.1 to
            // 0.2 seconds.
            flare.Set(1, now);
            if (frame % 30 == 0)
                flare.Rim(0.1f, now);
            Assert.InRange(flare.Over(Colour.Clear, now).A, 0, 0.15f);
            bright += flare.Over(Colour.Clear, now).A > 0 ? 1 : 0;
            lines += flare.Around(Colour.Clear, now).A > 1 ? 1 : 0;
        }

        Assert.InRange(bright, 6, 12);
        Assert.InRange(lines, 6, 12);
    }
}
