/*
 * Plays short clips of poses through a Manner and measures where the hands end up. Act starts a
 * gesture at a given time, Over lays it on the unit's stance for the moment asked, and the
 * skeleton solves the result into bones. Reaching makes the poses for the clips, and Bones and
 * Hand read the outcome. The manner keeps its gesture between calls, so within a test the times
 * run forward.
 */
using System.Numerics;

namespace Harbour.Engine.Tests;

/// <summary>What hands do while people talk.</summary>
public class GestureTests
{
    private readonly Model unit = Samples.Unit();
    /// <summary>
    /// The test framework makes a new object for every case, so no gesture is left over from
    /// another one.
    /// </summary>
    private readonly Manner manner = new();

    [Theory]
    [InlineData(4, 0, 5)]
    [InlineData(-5, 0, 1)]
    [InlineData(0, 0, 5)]
    public void A_hand_points_at_what_is_meant(float x, float y, float z)
    {
        // The clip reaches straight ahead with the left hand; the place given to Act has to turn
        // it.
        var ahead = Reaching(new Vector3(0, 0, 0.95f));
        manner.Act(new PoseClip("point", false, new PoseKey(ahead, 0), new PoseKey(ahead, 2)), 0, at: new Vector3(x, y, z));

        var arm = Bones(1);
        // For the target at x = 4 the right hand is expected to point, although the clip moves the
        // left.
        var (hand, shoulder) = x > 2 ? (Bone.HandR, Bone.ArmR) : (Bone.HandL, Bone.ArmL);
        // Height is left out because the direction over the ground is what counts; 0.97 allows
        // about 14 degrees.
        var way = Vector3.Normalize((arm[(int)hand].Translation - arm[(int)shoulder].Translation) with { Y = 0 });
        Assert.True(Vector3.Dot(way, Vector3.Normalize(new Vector3(x, 0, z))) > 0.97f, $"{way}");
    }

    [Fact]
    public void One_gesture_gives_way_to_the_next_without_a_jump()
    {
        var (up, down) = (Reaching(new Vector3(0, 0.9f, 0)), Reaching(new Vector3(0, -0.9f, 0)));
        manner.Act(new PoseClip("up", false, new PoseKey(up, 0), new PoseKey(up, 2)), 0);
        // The result isn't needed; the manner is asked for an earlier picture, as in a running
        // game.
        Hand(0.9f);
        var before = Hand(1);
        manner.Act(new PoseClip("down", false, new PoseKey(down, 0), new PoseKey(down, 2)), 1);

        // A hundredth of a second into the new gesture the hand is still almost where the old one
        // had it, though the clips lie far apart.
        Assert.InRange(Vector3.Distance(before, Hand(1.01f)), 0, 0.05f);
        Assert.True(Hand(1.6f).Y < before.Y - 0.3f);
    }

    [Fact]
    public void A_gesture_is_held_where_it_ends_and_then_the_hand_comes_to_rest()
    {
        var up = Reaching(new Vector3(0, 0.9f, 0));
        var clip = new PoseClip("ask", false, new PoseKey(unit.Stance, 0), new PoseKey(up, 0.4f), new PoseKey(unit.Stance, 1));
        // Taken before any gesture begins, as the measure for the return.
        var rest = Hand(0);
        // Begun at 1, the hand is up at 1.4, stays for the two seconds of hold until 3.4 and is
        // back at 4. So 1.5 and 3.2 must agree, and 4.1 is rest again.
        manner.Act(clip, 1, hold: 2);

        var held = Hand(1.5f);
        Assert.True(held.Y > rest.Y + 0.3f);
        Assert.InRange(Vector3.Distance(held, Hand(3.2f)), 0, 0.05f);
        Assert.InRange(Vector3.Distance(rest, Hand(4.1f)), 0, 0.001f);

        // With a share of a half the hand must stop clearly between its rest and the full height.
        manner.Act(clip, 5, share: 0.5f);
        Assert.InRange(Hand(5.4f).Y, rest.Y + 0.05f, held.Y - 0.05f);
    }

    [Fact]
    public void Who_bends_less_for_a_gesture_still_makes_all_of_it_with_the_hand()
    {
        var bow = Reaching(new Vector3(0, 0.9f, 0));
        bow[Track.Head] = new Vector3(40, 0, 0);
        var clip = new PoseClip("bow", false, new PoseKey(bow, 0), new PoseKey(bow, 2));
        Assert.InRange(unit.MovesFace(clip).Turn, 0.6f, 0.8f);

        // A quarter of the head's 40 degrees is 10, while the hand still goes up to its 0.9.
        manner.Act(clip, 0, bends: 0.25f);

        var seen = manner.Over(unit.Stance, Matrix4x4.Identity, 1);
        Assert.Equal(10, seen[Track.Head].X, 1f); // and breathes meanwhile
        Assert.Equal(0.9f, seen[Track.HandL].Y, 0.1f);
    }

    private Vector3 Hand(float now) => Bones(now)[(int)Bone.HandL].Translation;

    private Matrix4x4[] Bones(float now)
    {
        var bones = new Matrix4x4[Skeleton.CarrierCount];
        unit.Skeleton.Solve(manner.Over(unit.Stance, Matrix4x4.Identity, now), bones);
        return bones;
    }

    /// <summary>
    /// The stance is copied first, since the unit's own would otherwise be changed for whatever
    /// else uses it.
    /// </summary>
    private Pose Reaching(Vector3 hand)
    {
        var pose = new Pose();
        pose.CopyFrom(unit.Stance);
        pose[Track.HandL] = hand;
        return pose;
    }
}
