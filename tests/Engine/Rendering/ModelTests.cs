/*
 * Checks model and place files, clips, poses and skeletons through their public calls, with no
 * host running. The file tests write an object, read the bytes back and compare values and a
 * second writing, or hand over bytes that must be refused. The motion tests sample clips or let a
 * skeleton turn a pose into bone matrices, whose translations are then measured. Skeletons and the
 * triangle mesh come from Samples.
 */
using System.Numerics;

namespace Harbour.Engine.Tests;

public class ModelTests
{
    [Fact]
    public void A_model_file_gives_back_what_was_written()
    {
        var pose = new Pose { [Track.HandR] = new Vector3(1, 2, 3) };
        // The last key stands at 1, and this is where the clip gets the length of 1 that is
        // expected below.
        var file = new Model(Samples.Standing(), pose, Samples.Triangle, Samples.Triangle,
            [new PoseClip("wave", true, new(pose, 0), new(new Pose(), 0.5f, true), new(pose, 1))]).Write();

        var model = Model.Read(file, "");

        Assert.Equal(new Vector3(1, 2, 3), model.Stance[Track.HandR]);
        Assert.Equal(Samples.Triangle.Vertices, model.Plain.Vertices);
        Assert.Equal((1f, true), (model.Clips["wave"].Length, model.Clips["wave"].Loops));
        // Comparing the bytes of a second writing also covers what isn't compared above, such as
        // the clip's middle key.
        Assert.Equal(file, model.Write());
    }

    [Fact]
    public void A_place_file_gives_back_what_was_written()
    {
        // The spot's name isn't plain ASCII, so its text has to survive the encoding as well.
        var place = new Place
        {
            Meshes = [Samples.Triangle], Lamps = [new(Vector3.One, 2, Vector3.UnitX)], Spots = [new("门 1", Vector3.UnitY, 90, 1)],
            Outline = [new(1, 2)],
            Holes = [[new(3, 4)]], Floors = [new([new(5, 6)], 1, 2)], Light = new() { FogFrom = 7 },
            View = new(Vector3.One, 1, 2, 3, 4),
        };

        var read = Place.Read(place.Write(), "");

        Assert.Equal(place.Spots, read.Spots);
        Assert.Equal((place.Light, place.View), (read.Light, read.View));
        Assert.Equal(place.Write(), read.Write());
    }

    [Fact]
    public void Damaged_and_foreign_files_are_refused()
    {
        var place = new Place { Meshes = [Samples.Triangle] }.Write();

        // First a whole file of the other kind, then one without its last 8 bytes, then one of 2
        // bytes. Each has to end in InvalidDataException, not in some other error from reading
        // past the end.
        Assert.Throws<InvalidDataException>(() => Model.Read(place, ""));
        Assert.Throws<InvalidDataException>(() => Place.Read(place[..^8], ""));
        Assert.Throws<InvalidDataException>(() => Place.Read([1, 2], ""));
    }

    [Fact]
    public void A_blow_is_seen_where_it_lands_when_the_rules_say_so()
    {
        var back = new Pose { [Track.HandR] = new Vector3(0.2f, -0.2f, -0.9f), [Track.AimR] = -Vector3.UnitZ };
        var ahead = new Pose { [Track.HandR] = new Vector3(0, -0.1f, 0.9f), [Track.AimR] = Vector3.UnitZ };
        var look = new PoseClip("attack1-look", false, new(back, 0), new(back, 0.2f), new(ahead, 0.24f, true), new(ahead, 0.5f), new(back, 0.8f));
        var blow = new PoseClip("attack1", false, new(back, 0), new(back, 0.8f)) { Moments = [new(PoseDeed.Hit, 0.2f)] };
        // The model is dropped, but making it ties the look to the blow, as nothing else here
        // brings the two together. The blow hits at 0.2 while the look's hand arrives at 0.24, so
        // InStep(0.2) has to give a time near 0.24. Without that, the look would still have its
        // hand behind the body at 0.2, with z at -0.9.
        _ = new Model(Samples.Standing(), back, Samples.Triangle, Samples.Triangle, [blow, look]);

        var seen = new Pose();
        foreach (var time in new[] { 0.2f, 0.23f }) // it stands there for a moment
        {
            look.Sample(look.InStep(time), seen);
            Assert.True(seen[Track.HandR].Z > 0.8f, $"{seen[Track.HandR]} at {time}");
        }

        // Both ends of the clip keep their times, so fitting the middle changes neither its start
        // nor its length.
        Assert.Equal((0, 0.8f), (look.InStep(0), look.InStep(0.8f)));
    }

    [Fact]
    public void Feet_stay_where_the_pose_puts_them_however_the_body_moves()
    {
        var skeleton = Samples.Standing();
        var bones = new Matrix4x4[Skeleton.BoneCount];
        var pose = new Pose { [Track.Hips] = new Vector3(0.05f, -0.2f, 0.1f), [Track.Turn] = new Vector3(10, 30, 0),
            [Track.HandR] = new Vector3(0, 0, 0.9f) };

        skeleton.Solve(pose, bones);

        // The hips are moved and turned, but no foot track is set, so the foot has to be where it
        // is at rest.
        Assert.True(Vector3.Distance(skeleton.Joints[(int)Bone.FootL], bones[(int)Bone.FootL].Translation) < 1e-3f);
        var arm = bones[(int)Bone.HandR].Translation - bones[(int)Bone.ArmR].Translation;
        // The sample arm is 0.24 + 0.24 = 0.48 long, so more than 0.4 forwards means nearly
        // stretched. The tiny x shows that the 30 degrees of Turn don't swing the hand aside.
        Assert.True(arm.Z > 0.4f && MathF.Abs(arm.X) < 0.01f, $"{arm}");
    }

    [Fact]
    public void A_spin_turns_the_whole_body_and_is_never_taken_back()
    {
        var skeleton = Samples.Standing();
        var bones = new Matrix4x4[Skeleton.BoneCount];
        skeleton.Solve(new Pose { [Track.Spin] = new Vector3(0, 180, 0), [Track.FootL] = new Vector3(0, 0, 0.5f) }, bones);
        // Half a turn brings the foot that was put 0.5 ahead behind the body, and the right hand
        // from +x to -x.
        Assert.True(bones[(int)Bone.FootL].Translation.Z < -0.1f && bones[(int)Bone.HandR].Translation.X < 0);

        var pose = new Pose { [Track.Spin] = new Vector3(0, 10, 0) };
        pose.Approach(new Pose { [Track.Spin] = new Vector3(0, 350, 0) }, 0.5f);
        // From 10 to 350 the short way is 20 degrees back, so halfway lies 0. A plain mean would
        // give 180.
        Assert.Equal(0, pose[Track.Spin].Y, 3);
    }

    [Fact]
    public void A_looping_clip_goes_on_where_it_ends_and_another_holds_its_last_pose()
    {
        // The clip is 2 long and ends in the pose it began with. Looping, 4.4 becomes 4.4 - 2 * 2
        // = 0.4; without a loop, 9 is past the end and gives the last key, where x is 0.
        PoseKey[] keys = [new(At(0), 0), new(At(1), 1, true), new(At(0), 2, true)];
        Assert.Equal(Sample(true, 0.4f), Sample(true, 4.4f), 4);
        Assert.Equal(0, Sample(false, 9));

        float Sample(bool loops, float time)
        {
            var pose = new Pose();
            new PoseClip("", loops, keys).Sample(time, pose);
            return pose[Track.Hips].X;
        }

        static Pose At(float x) => new() { [Track.Hips] = new Vector3(x, 0, 0) };
    }
}
