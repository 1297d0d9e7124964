/*
 * Builds the small skeleton, mesh and unit that the rendering tests work with. Unit joins the
 * skeleton from Standing and the Triangle to a model with an idle clip. Standing and Unit make new
 * objects at each call, while Triangle is one mesh shared by whoever uses it.
 */
using System.Numerics;

namespace Harbour.Engine.Tests;

/// <summary>The least of a mesh and a unit.</summary>
internal static class Samples
{
    public static readonly Mesh Triangle = new(Vector3.Zero, 0.5f,
        [new() { X = 1, Bone = 3 }, new() { Y = 2 }, new() { Z = 3, Open = 9 }], [0, 1, 2])
    {
        // The largest vertex numbers times the grain of 0.5: 1, 2 and 3 become 0.5, 1 and 1.5.
        High = new Vector3(0.5f, 1, 1.5f),
    };

    public static Model Unit()
    {
        var pose = new Pose { [Track.HandR] = new Vector3(0.2f, -0.9f, 0), [Track.HandL] = new Vector3(0.2f, -0.9f, 0) };
        return new Model(Standing(), pose, Triangle, Triangle, [new PoseClip("idle", true, new PoseKey(pose, 0))]);
    }

    public static Skeleton Standing()
    {
        var joints = new Vector3[Skeleton.BoneCount];
        joints[(int)Bone.Hips] = new(0, 0.64f, 0);
        joints[(int)Bone.Chest] = new(0, 0.77f, 0);
        joints[(int)Bone.Cape] = new(0, 1.15f, -0.15f);
        foreach (var side in new[] { 1, -1 })
        {
            var (arm, leg) = side > 0 ? (Bone.ArmR, Bone.LegR) : (Bone.ArmL, Bone.LegL);
            for (var i = 0; i < 3; i++)
            {
                // Counting up from the first bone needs the three bones of a limb to follow one
                // another in Bone. Arms get the heights 1.09, 0.85 and 0.61, legs 0.61, 0.345 and
                // 0.08, with the right side at +x.
                joints[(int)arm + i] = new(side * 0.27f, 1.09f - 0.24f * i, 0);
                joints[(int)leg + i] = new(side * 0.125f, 0.61f - 0.265f * i, 0);
            }
        }

        return new Skeleton(joints);
    }
}
