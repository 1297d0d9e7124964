/*
 * Tests the motion that is added to a unit for the eye alone: leaning, turning, flinching, flying,
 * stepping, idling and gesturing. Most tests feed one such helper a place and a time, picture by
 * picture, and measure what it draws. These helpers remember earlier calls, so the local functions
 * carry place and time on, and the order of their calls matters. The later tests with an
 * AnimationRoom run a whole ModelRenderer built by Animated, and compare the hand the rules use
 * with the one that is seen.
 */
using System.Numerics;

namespace Harbour.Engine.Tests;

/// <summary>What only the picture of a unit does: it leans, looks, gestures and is thrown.</summary>
public class MannerTests
{
    /// <summary>
    /// Step is the time of one picture in seconds, and Pace a speed in units per second.
    /// </summary>
    private const float Step = 1 / 60f, Pace = 2.2f;

    [Fact]
    public void Bodies_lean_into_a_start_and_back_at_a_stop_and_then_stand_straight()
    {
        var sway = new Sway();
        var (place, now) = (0f, 1f);
        // The first call tells the sway where the body is, so that the next ones have something to
        // move from.
        sway.Move(Matrix4x4.Identity, 1, now);

        Assert.InRange(Most(Pace, 0.3f), 0.05f, 0.4f);
        // Runs on until the lean of the start has died away; otherwise it would mix with that of
        // the stop.
        Most(Pace, 2);
        Assert.InRange(Most(0, 0.3f), -0.4f, -0.05f);
        Most(0, 3);
        Assert.InRange(Most(0, 0.1f), -0.002f, 0.002f);

        // How far the head is before the feet, at most.
        float Most(float pace, float seconds)
        {
            var most = 0f;
            for (var left = seconds; left > 0; left -= Step)
            {
                (place, now) = (place + pace * Step, now + Step);
                // The point one unit above the feet stands for the head. Without a lean it is
                // drawn right above the place, and the difference is 0.
                var head = Vector3.Transform(Vector3.UnitY, sway.Move(Matrix4x4.CreateTranslation(0, 0, place), 1, now)).Z - place;
                // Compares sizes but keeps the sign, so -0.3 wins over 0.1 and a lean back stays
                // negative.
                most = MathF.Abs(head) > MathF.Abs(most) ? head : most;
            }

            return most;
        }
    }

    [Fact]
    public void Blows_that_are_felt_screw_up_a_face_and_between_two_of_them_it_opens_its_eyes()
    {
        var jolt = new Jolt();
        // A blow of 0.05 is too slight to be felt; those of 0.3 below are not.
        jolt.Begin(Vector3.UnitZ * 0.05f, 1);
        Assert.Equal(0, jolt.Wince(1.05f));

        var open = 0;
        for (var blow = 0; blow < 10; blow++)
        {
            jolt.Begin(Vector3.UnitZ * 0.3f, 2 + blow * 0.3f);
            if (blow == 0)
                Assert.Equal(1, jolt.Wince(2.01f));
            // Looks a hundredth of a second before the next blow is due, where the eyes may have
            // opened again.
            open += jolt.Wince(2.29f + blow * 0.3f) == 0 ? 1 : 0;
        }

        // Between three and seven times of ten: the eyes neither stay shut through a row of blows
        // nor open after each.
        Assert.InRange(open, 3, 7);
        Assert.Equal(0, jolt.Wince(9));
    }

    [Fact]
    public void Whom_blows_meet_from_all_sides_turns_with_them_and_never_flips_over()
    {
        var (jolt, seen) = (new Jolt(), 0f);
        for (var picture = 0; picture < 240; picture++)
        {
            var now = 1 + picture * Step;
            // A blow falls every eighth picture, and its angle goes on by 8 * 17 = 136 each time,
            // so they come from changing sides.
            if (picture % 8 == 0)
                jolt.Begin(Vector3.Transform(Vector3.UnitZ * 0.7f, Maths.Turn(picture * 17, Vector3.UnitY)), now, halt: 0.01f);
            // Picture 200 also has a blow, since 200 is a multiple of 8. So the throw meets a body
            // already struck, and with its wait of half a second it takes hold about 30 pictures
            // later.
            if (picture == 200)
                jolt.Throw(Vector3.UnitX * 0.1f, now, wait: 0.5f);
            var own = picture * 0.03f; // and turns meanwhile
            var drawn = jolt.Move(Matrix4x4.CreateRotationY(own), now);
            // The third row of the matrix is where the body faces. Its own turn is taken off, and
            // the remainder brings the difference between minus and plus half a circle.
            var turned = MathF.IEEERemainder(MathF.Atan2(drawn.M31, drawn.M33) - own, MathF.Tau);
            // At most 0.7 radians, about 40 degrees, from one picture to the next; a flip would be
            // near 3.
            Assert.InRange(turned - seen, -0.7f, 0.7f);
            seen = turned;
        }
    }

    [Fact]
    public void Who_turns_about_comes_round_and_then_faces_that_way()
    {
        var sway = new Sway();
        sway.Move(Matrix4x4.Identity, 1, 1);
        // Three radians, a little less than half a circle, so that there is a shorter way round.
        var back = Matrix4x4.CreateRotationY(3);

        // After 0.05 seconds the body has left its old direction (1) but isn't round yet; after
        // 0.3 it has nearly reached the cosine of 3, which is -0.99.
        Assert.InRange(AheadAfter(0.05f), -0.5f, 0.95f);
        Assert.InRange(AheadAfter(0.3f), -1, -0.97f);

        float AheadAfter(float seconds) => Vector3.TransformNormal(Vector3.UnitZ, sway.Move(back, 1, 1 + seconds)).Z;
    }

    [Fact]
    public void Who_turns_looks_there_first_and_ends_straight()
    {
        var sway = new Sway();
        sway.Move(Matrix4x4.Identity, 1, 1);

        var (head, chest) = AheadAfter(0.03f);
        Assert.InRange(chest, 10, 60);
        // The head must lead the chest by at least 10 degrees, and the chest in turn the hips.
        Assert.InRange(head, chest + 10, 100);
        Assert.InRange(AheadAfter(0.6f).Head, -2, 2);

        // Degrees by which they are ahead of the hips.
        (float Head, float Chest) AheadAfter(float seconds)
        {
            // Half a step is added so that rounding can't drop the last picture: 0.03 seconds give
            // two, at 1/60 and 2/60.
            for (var now = Step; now < seconds + Step / 2; now += Step)
                sway.Move(Matrix4x4.CreateRotationY(2), 1, 1 + now);
            var pose = new Pose();
            // Twist writes what the last Move has left over, so it comes after the moves.
            sway.Twist(pose);
            return (pose[Track.Head].Y, pose[Track.Chest].Y);
        }
    }

    [Fact]
    public void Who_turns_back_in_a_run_leaves_a_foot_where_it_stands_for_a_moment()
    {
        const float fast = 3;
        var (skeleton, plant, place, now) = (Samples.Standing(), new Plant(), 0f, 1f);
        // While nothing is left of a turn the foot stays where the pose has it.
        for (var i = 0; i < 10; i++)
            Assert.Equal(default, Run(1, 0));

        // The turn begins here with 3 left, which then runs down; the first picture after it isn't
        // measured.
        Run(-1, 3);
        // The two calls run from left to right, so first is the earlier picture.
        var (first, then) = (Run(-1, 2.8f), Run(-1, 2.6f));
        Assert.InRange(first.Z, 0.2f, 1.2f);
        // The pose counts in strides, so the difference is multiplied by the stride to get units.
        // The body goes 3 / 60 = 0.05 in a picture, and the foot must fall behind by 0.025 to
        // 0.075.
        Assert.InRange((then.Z - first.Z) * skeleton.Stride, fast * Step * 0.5f, fast * Step * 1.5f); // the body leaves it behind
        // A quarter of a second with nothing left is enough for the foot to be let go entirely.
        for (var i = 0; i < 15; i++)
            Run(-1, 0);
        Assert.Equal(default, Run(-1, 0));

        // Where the left foot is, from where it would stand.
        Vector3 Run(int way, float left)
        {
            (place, now) = (place + way * fast * Step, now + Step);
            var pose = new Pose();
            plant.Stand(pose, skeleton, Matrix4x4.CreateTranslation(0, 0, place), left, isRunning: true, now);
            return pose[Track.FootL];
        }
    }

    [Fact]
    public void Who_turns_back_glides_on_for_a_hand_and_whom_a_blow_halts_comes_after()
    {
        const float fast = 3, hand = 0.25f;
        var (sway, place, now) = (new Sway(), 0f, 1f);
        for (var i = 0; i < 60; i++)
            Run(1);
        // Run is called before place is read, so both belong to the same picture.
        Assert.Equal(0, Run(1) - place, 0.01f);
        // The body already goes back while the picture still glides on, so it is seen ahead of its
        // place, but by no more than a hand.
        Assert.InRange(Run(-1) - place, 0.02f, hand);
        for (var i = 0; i < 60; i++)
            Run(-1);
        Assert.Equal(0, Run(-1) - place, 0.01f);

        var seen = Run(-1);
        // The place goes on by 0.05 in each of these pictures, yet a halted body is drawn where it
        // was.
        Assert.Equal(seen, Run(-1, halts: true), 0.001f);
        Assert.Equal(seen, Run(-1, halts: true), 0.001f);
        // A second of standing still lets the picture catch up with the place.
        for (var i = 0; i < 60; i++)
            Run(0);
        Assert.Equal(0, Run(0) - place, 0.01f);

        float Run(int way, bool halts = false)
        {
            (place, now) = (place + way * fast * Step, now + Step);
            return sway.Move(Matrix4x4.CreateTranslation(0, 0, place), 1, now, halts: halts).Translation.Z;
        }
    }

    [Fact]
    public void However_far_a_blow_throws_somebody_one_sees_them_fly_there_and_come_back()
    {
        var (jolt, last, furthest) = (new Jolt(), 0f, 0f);
        jolt.Begin(Vector3.UnitZ * 2.4f, 1, up: 1);
        for (var now = 1f; now < 3; now += Step)
        {
            var seen = jolt.Move(Matrix4x4.Identity, now).Translation.Z;
            // At most 0.4 forward in a picture, so a throw of 2.4 units takes at least six of them
            // and can be followed by the eye.
            Assert.InRange(seen - last, -0.3f, 0.4f);
            (last, furthest) = (seen, MathF.Max(furthest, seen));
        }

        Assert.InRange(furthest, 2.2f, 2.5f);
        // Compared without tolerance: the body must be back exactly, not merely close.
        Assert.Equal(0, last);
    }

    [Fact]
    public void Whoever_is_put_elsewhere_stands_straight_there()
    {
        var sway = new Sway();
        sway.Move(Matrix4x4.Identity, 1, 1);
        // Twenty units in one picture are no run. The matrix has to come out unchanged, without a
        // lean and without gliding after.
        var there = Matrix4x4.CreateTranslation(20, 0, 0);

        Assert.Equal(there, sway.Move(there, 1, 1 + Step));
    }

    [Fact]
    public void The_last_blow_throws_a_body_away_from_it_and_there_it_lies()
    {
        var jolt = new Jolt();
        jolt.Throw(new Vector3(1, 0, 0), 5);
        jolt.Begin(new Vector3(-3, 0, 0), 5.1f); // who strikes the fallen moves them no more

        // At the moment of the throw nothing has moved yet; a quarter of a second later the body
        // is in the air.
        Assert.Equal(0, jolt.Move(Matrix4x4.Identity, 5).Translation.X);
        Assert.True(jolt.Move(Matrix4x4.Identity, 5.25f).Translation.Y > 0.2f);
        // One second and four seconds after the throw the body lies in the same place, one unit
        // away, so it doesn't get up or slide on.
        foreach (var later in (float[])[6, 9])
        {
            var lies = jolt.Move(Matrix4x4.Identity, later);
            Assert.True(Vector3.Distance(Vector3.UnitX, lies.Translation) < 1e-3f, $"{lies.Translation}");
            Assert.True(Vector3.TransformNormal(Vector3.UnitZ, lies).X < -0.99f, "the face is where the blow came from");
        }
    }

    [Fact]
    public void Whom_the_ground_throws_up_comes_down_on_their_feet_where_they_stood()
    {
        var toss = new Toss();
        // Begin returns how long the whole toss takes, so adding the start gives the moment of
        // landing.
        var lands = 5 + toss.Begin(Vector3.UnitX, 5, 0.1f, 1.2f);
        // The chest is the point followed, because a body that tumbles turns its feet away from
        // where it stood.
        var chest = new Vector3(0, 0.6f, 0);

        for (var now = 5f; now < lands + 1; now += Step)
        {
            var seen = Vector3.Transform(chest, toss.Move(Matrix4x4.Identity, chest, now));
            Assert.True(seen is { X: > -0.05f and < 0.05f, Y: > 0.3f }, $"{seen} at {now}");
        }

        // The flight starts at 5.1, after a wait of 0.1, so this is its middle, and the chest must
        // be well above its usual 0.6.
        Assert.True(Vector3.Transform(chest, toss.Move(Matrix4x4.Identity, chest, (5.1f + lands) / 2)).Y > 1);
        // M22 is how far the body's own up still points up; above 0.5 it comes down on its feet,
        // not on its head.
        Assert.True(toss.Move(Matrix4x4.Identity, chest, lands).M22 > 0.5f);
        Assert.Equal(Matrix4x4.Identity, toss.Move(Matrix4x4.Identity, chest, lands + 1));
    }

    [Fact]
    public void Whoever_is_struck_hops_away_and_is_back_before_long()
    {
        var jolt = new Jolt();
        jolt.Begin(new Vector3(1, 0, 0), 5, Jolt.Still, 0.3f);
        // Soon after the blow the body is seen near the full unit, and at 5.2 it is still near the
        // top of its hop of 0.3.
        Assert.InRange(jolt.Move(Matrix4x4.Identity, 5.15f).Translation.X, 0.8f, 1);
        Assert.InRange(jolt.Move(Matrix4x4.Identity, 5.2f).Translation.Y, 0.2f, 0.3f);

        jolt.Begin(new Vector3(1, 0, 0), 5.2f); // the next blow meets them where they are seen
        Assert.InRange(jolt.Move(Matrix4x4.Identity, 5.21f).Translation.X, 0.8f, 1);
        // 0.6 seconds after the second blow nothing is left of either, down to the last digit.
        Assert.Equal(Matrix4x4.Identity, jolt.Move(Matrix4x4.Identity, 5.8f));
    }

    [Fact]
    public void Somebody_heavy_slides_back_on_the_ground_and_takes_his_time_to_return()
    {
        var jolt = new Jolt();
        jolt.Begin(new Vector3(0, 0, -0.6f), 5, Jolt.Still, heavy: 0.2f);
        // Sampled through the whole second, on the way out and back, since a hop or a turn might
        // show just briefly.
        for (var time = 5f; time < 6; time += 0.02f)
        {
            var seen = jolt.Move(Matrix4x4.Identity, time);
            Assert.Equal(0, seen.Translation.Y);
            Assert.True(Vector3.Normalize(Vector3.TransformNormal(Vector3.UnitZ, seen)).Z > 0.85f, "his face stays where it was");
        }

        // After 0.24 seconds he is almost the whole 0.6 back, and at 5.5 about halfway home.
        Assert.InRange(jolt.Move(Matrix4x4.Identity, 5.24f).Translation.Z, -0.6f, -0.55f);
        Assert.InRange(jolt.Move(Matrix4x4.Identity, 5.5f).Translation.Z, -0.4f, -0.2f);

        jolt.Begin(new Vector3(0, 0, -0.1f), 5.24f, heavy: 0.05f); // a light blow doesn't fetch him back
        Assert.InRange(jolt.Move(Matrix4x4.Identity, 5.4f).Translation.Z, -0.6f, -0.55f);
        Assert.Equal(Matrix4x4.Identity, jolt.Move(Matrix4x4.Identity, 6.2f));
    }

    [Fact]
    public void Leaves_lean_away_from_a_blow_and_come_to_rest()
    {
        var gusts = new Gusts();
        gusts.Begin(new Vector3(3, 0, 4), 2, 1, 5);

        // A gust is packed into four numbers: X and Z of its place, the second argument of Begin,
        // and its force in W, which is 0 at first.
        Assert.Equal(new Vector4(3, 4, 2, 0), gusts.At(5)[0]);
        // The force reaches about the 1 given to Begin after 0.12 seconds and is gone after two.
        Assert.InRange(gusts.At(5.12f)[0].W, 0.9f, 1.1f);
        Assert.Equal(0, gusts.At(7)[0].W);
    }

    [Fact]
    public void Heads_turn_to_what_is_looked_at_but_never_right_round()
    {
        var (unit, manner) = (Samples.Unit(), new Manner());
        // This target lies at 45 degrees, 0.79 radians, which a head can reach.
        Assert.InRange(Look(new Vector3(5, 1, 5)), 0.6f, 0.9f);
        // Here it lies at about 1.77 radians, more than a neck allows, so the head stops a little
        // above 1.
        Assert.InRange(Look(new Vector3(5, 1, -1)), 1, 1.1f);
        // What is almost straight behind isn't followed at all, and the face stays ahead.
        Assert.InRange(Look(new Vector3(0.1f, 1, -5)), -0.01f, 0.01f);

        float Look(Vector3 there)
        {
            var bones = new Matrix4x4[Skeleton.CarrierCount];
            manner.Gaze = there;
            // The head takes its time, so three seconds of pictures pass before it is measured.
            for (var now = 0f; now < 3; now += 0.05f)
            {
                unit.Skeleton.Solve(manner.Over(unit.Stance, Matrix4x4.Identity, now), bones);
                // Look turns the head within bones already solved, so it has to follow Solve,
                // which would overwrite it.
                manner.Look(bones, Matrix4x4.Identity);
            }

            return MathF.Atan2(bones[(int)Bone.Head].M31, bones[(int)Bone.Head].M33);
        }
    }

    [Fact]
    public void A_gesture_is_seen_but_leaves_the_hand_where_the_rules_have_it()
    {
        using var host = new Host();
        var (plain, raised) = (Samples.Unit(), new Pose());
        raised.CopyFrom(plain.Stance);
        raised[Track.HandR] = new Vector3(0, 0.9f, 0);
        var wave = new PoseClip("wave", false, new PoseKey(raised, 0), new PoseKey(raised, 2));
        var unit = new SceneObject("Unit").AddComponent<ModelRenderer>();
        // The same unit as the sample, with the wave as its one clip.
        unit.Model = new Model(plain.Skeleton, plain.Stance, plain.Fine, plain.Plain, [wave]);
        host.Frame();
        // Kept from before the gesture, to be compared with the hand while it runs.
        var hand = unit.PlaceOf(Bone.HandR);

        Assert.False(unit.Act("none of that name"));
        Assert.True(unit.Act("wave"));
        host.Frame();

        Assert.True(unit.IsActing);
        // Equal to the last digit: the place the rules ask for knows nothing of the wave, though
        // the unit is acting.
        Assert.Equal(hand, unit.PlaceOf(Bone.HandR));
        var (manner, seen) = (new Manner(), new Matrix4x4[Skeleton.CarrierCount]);
        // The other half of the proof: the same clip on a manner of its own lifts the seen hand by
        // more than 0.3.
        manner.Act(wave, 0);
        plain.Skeleton.Solve(manner.Over(plain.Stance, Matrix4x4.Identity, 1), seen);
        Assert.True(seen[(int)Bone.HandR].Translation.Y > hand.Translation.Y + 0.3f);
    }

    [Fact]
    public void A_look_is_drawn_and_the_rules_hands_stay()
    {
        using var host = new Host(null, new AnimationRoom());
        // Two hands far apart in height tell by themselves which clip was used.
        var (low, high) = (new Pose { [Track.HandR] = new(0.2f, -0.9f, 0) }, new Pose { [Track.HandR] = new(0.2f, 0.9f, 0) });
        // The clip with the suffix Look is the one to be drawn, while the plain one of the same
        // name stays with the rules.
        var model = new Model(Samples.Standing(), low, Samples.Triangle, Samples.Triangle,
            [new PoseClip("idle", true, new PoseKey(low, 0)), new PoseClip("idle" + Model.Look, true, new PoseKey(high, 0))]);
        var shown = Animated(model, "idle");

        host.Run(0.3f);
        shown.Update();

        var hand = shown.PlaceOf(Bone.HandR).Translation.Y;
        Assert.True(hand < 0.8f, $"{hand}");
        // The blade follows the hand that is seen, so it must be well above the one the rules
        // have.
        Assert.True(shown.BladeAt(Time.Seconds).Low.Y > hand + 0.5f);
    }

    [Fact]
    public void The_same_blow_is_seen_otherwise_the_next_time_and_who_is_in_a_fight_stands_ready()
    {
        using var host = new Host(null, new AnimationRoom());
        var (low, middle, high) = (new Pose { [Track.HandR] = new(0.2f, -0.9f, 0) }, new Pose { [Track.HandR] = new(0.9f, 0, 0) }, new Pose { [Track.HandR] = new(0.2f, 0.9f, 0) });
        // The blow has two looks, one low and one high, and a ready pose in the middle, so the
        // height of the hand tells them apart.
        var model = new Model(Samples.Standing(), low, Samples.Triangle, Samples.Triangle,
        [
            new PoseClip("blow", false, new PoseKey(low, 0)), new PoseClip("blow" + Model.Look, false, new PoseKey(low, 0)), new PoseClip($"blow{Model.Look}2", false, new PoseKey(high, 0)),
            new PoseClip("blow" + Model.Ready, false, new PoseKey(middle, 0)),
        ]);
        var shown = Animated(model, "blow");
        var moves = shown.GetComponent<Animator>()!;

        var hands = new List<float>();
        for (var blow = 0; blow < 4; blow++)
        {
            moves.Play("blow");
            hands.Add(Seen());
        }

        // Plays take the looks in turn: the first and third agree, the second and fourth too, and
        // neighbours lie more than 0.5 apart.
        Assert.Equal(hands[0], hands[2], 0.01f);
        Assert.Equal(hands[1], hands[3], 0.01f);
        Assert.True(MathF.Abs(hands[0] - hands[1]) > 0.5f, string.Join(' ', hands));
        moves.IsReady = true;
        // No blow is started here, so the hand must settle at the ready pose, clearly between the
        // two looks.
        Assert.InRange(Seen(), MathF.Min(hands[0], hands[1]) + 0.2f, MathF.Max(hands[0], hands[1]) - 0.2f);

        float Seen()
        {
            // Half a second lets the change from one pose to the next die away before the hand is
            // read.
            host.Run(0.5f);
            shown.Update();
            return shown.SeenAt(Bone.HandR).Translation.Y;
        }
    }

    [Fact]
    public void A_string_follows_the_hand_that_draws_it()
    {
        // ToArray makes a copy, so moving two joints leaves the sample skeleton alone.
        var joints = Samples.Standing().Joints.ToArray();
        (joints[(int)Bone.Cape2], joints[(int)Bone.Tail]) = (new(0, 0.5f, -0.1f), new(0, -0.5f, -0.1f));
        var bones = new Matrix4x4[Skeleton.BoneCount];

        foreach (var drawn in (float[])[0, 1])
        {
            // The Z of the right toe says how far the string is drawn: 0 leaves it at rest, 1
            // brings it to the hand.
            var pose = new Pose { [Track.HandR] = new(0.2f, -0.2f, 0.1f), [Track.HandL] = new(0, 0, 0.9f), [Track.AimL] = Vector3.UnitY, [Track.ToeR] = new(0, 0, drawn) };
            new Skeleton(joints, hasBow: true).Solve(pose, bones);

            // Both halves end at the same point, and there the arrow lies.
            var ends = new[] { Bone.Cape2, Bone.Tail }.Select(half => Vector3.Transform(new Vector3(0, 0.5f, 0), bones[(int)half])).ToArray();
            // Each half is followed to its end, half a unit along its bone; a gap between the ends
            // would show as a broken string.
            Assert.True(Vector3.Distance(ends[0], ends[1]) < 1e-4f);
            Assert.Equal(drawn == 1, Vector3.Distance(ends[0], bones[(int)Bone.HandR].Translation) < 1e-4f);
        }
    }

    [Theory]
    [InlineData(2.2f)]
    [InlineData(4)]
    public void However_fast_one_runs_the_foot_that_stands_stays_on_its_place(float pace)
    {
        using var host = new Host(null, new AnimationRoom());
        // Each pair is the foot's way ahead and its height. It stands through the first three
        // keys, from 0.3 to -0.3, and is lifted on the way back; the last key equals the first, so
        // the loop closes after 0.48 seconds.
        PoseKey[] keys = [.. new[] { (0.3f, 0f), (0, 0), (-0.3f, 0), (-0.3f, 0.4f), (0, 0.5f), (0.3f, 0.4f), (0.3f, 0) }
            .Select((foot, i) => new PoseKey(new Pose { [Track.FootL] = new(0, foot.Item2, foot.Item1) }, i * 0.08f, true))];
        var model = new Model(Samples.Standing(), keys[0].Pose, Samples.Triangle, Samples.Triangle,
            [new PoseClip("run", true, new PoseKey(keys[0].Pose, 0), new PoseKey(keys[0].Pose, 1)), new PoseClip("run" + Model.Look, true, keys)]);
        var shown = Animated(model, "run");

        var (stands, slid, last) = (0, 0f, Vector3.Zero);
        for (var frame = 0; frame < 200; frame++)
        {
            shown.Object.Position += new Vector3(0, 0, pace / 30);
            host.Frame();
            var foot = shown.SeenAt(Bone.FootL).Translation;
            // A foot counts as standing within 0.01 of its joint's height, and must do so in two
            // pictures running, so that landing and lifting aren't taken for sliding.
            var ground = model.Skeleton.Joints[(int)Bone.FootL].Y + 0.01f;
            if (foot.Y < ground && last.Y < ground && frame > 1)
                (stands, slid) = (stands + 1, slid + MathF.Abs(foot.Z - last.Z));
            last = foot;
        }

        // Comes first, because the average below means nothing without enough standing pictures.
        Assert.True(stands > 5, $"{stands}");
        // The body goes pace / 30 in a picture, and the foot may slide a fifth of that: at a pace
        // of 4 that is 0.027 of 0.133.
        Assert.True(slid / stands < 0.4f * pace / 60, $"{slid / stands}");
    }

    [Theory]
    [InlineData(false, false, true)]
    [InlineData(true, false, false)]
    [InlineData(true, true, true)]
    public void Feet_take_part_in_a_deed_but_not_in_a_flinch_nor_of_whoever_runs_on(bool isDeed, bool isRunning, bool keepsFeet)
    {
        var (own, hit) = (new Pose { [Track.FootL] = new(0, 0, 0.2f), [Track.HandR] = new(0.2f, -0.9f, 0) }, new Pose { [Track.FootL] = new(0, 0.6f, 0), [Track.HandR] = new(0.2f, 0.9f, 0) });
        var manner = new Manner { IsRunning = isRunning };
        manner.Act(new PoseClip("does", false, new PoseKey(hit, 0), new PoseKey(hit, 1)), 5, quick: true, whole: isDeed);

        var seen = manner.Over(own, Matrix4x4.Identity, 5.1f);

        // The clip lifts the foot to 0.6. It comes through for a deed done standing; a flinch or a
        // runner keeps the foot at its own height of 0.
        Assert.Equal(keepsFeet ? 0 : 0.6f, seen[Track.FootL].Y, 0.01f);
        // The hand takes part in every case, so feet that stay can't come from a gesture that
        // didn't start.
        Assert.True(seen[Track.HandR].Y > 0.5f);
    }

    [Fact]
    public void Who_turns_on_the_spot_steps_round_one_foot_after_the_other()
    {
        var (skeleton, footing, place) = (Samples.Standing(), new Footing(), Matrix4x4.Identity);
        float highest = 0, together = 0;
        for (var now = 1f; now < 3; now += Step)
        {
            // The body turns by 2.4 radians within one picture, and the feet have to come after
            // it.
            if (now > 1.5f)
                place = Matrix4x4.CreateRotationY(2.4f);
            var pose = new Pose();
            footing.Stand(pose, skeleton, place, isFree: false, now);
            highest = MathF.Max(highest, pose[Track.FootL].Y);
            // The lower foot of each picture, at its highest: it stays small if one foot stands
            // while the other steps.
            together = MathF.Max(together, MathF.Min(pose[Track.FootL].Y, pose[Track.FootR].Y));
            // Before the turn and from a second after it the feet must be close to where the pose
            // wants them, with the toes nearly straight.
            if (now is < 1.5f or > 2.5f)
                Assert.True(pose[Track.FootL].Length() < 0.15f && MathF.Abs(pose[Track.ToeL].Y) < 12, $"{now}: {pose[Track.FootL]} {pose[Track.ToeL]}");
        }

        Assert.True(highest > 0.05f && together < highest / 2, $"{highest} {together}");
    }

    [Fact]
    public void Who_waits_shifts_their_weight_and_looks_around_until_there_is_something_to_do()
    {
        var ease = new Ease();
        Assert.InRange(Most(true, 20, static pose => pose[Track.Hips].X), 0.04f, 0.1f);
        Assert.InRange(Most(true, 20, static pose => pose[Track.Head].Y), 10, 40);
        // What it measures is thrown away; the 0.3 seconds give the shift and the look time to
        // fade out.
        Most(false, 0.3f, static pose => 0);
        // Summed over both tracks, and exactly 0 as long as there is something to do.
        Assert.Equal(0, Most(false, 9, static pose => pose[Track.Hips].X + pose[Track.Head].Y));

        float Most(bool isWaiting, float seconds, Func<Pose, float> what)
        {
            var most = 0f;
            for (var now = 0f; now < seconds; now += Step)
            {
                var pose = new Pose();
                ease.Stand(pose, isWaiting, looks: false, 0.3f, now);
                most = MathF.Max(most, MathF.Abs(what(pose)));
            }

            return most;
        }
    }

    [Fact]
    public void What_hangs_trails_behind_a_start_swings_on_at_a_stop_and_comes_to_rest()
    {
        var (slack, place, now) = (new Slack(), 0f, 1f);
        // A moment of standing still first, so that the start is a change of speed and not the
        // first thing seen.
        Flow(0, 0.1f);

        Assert.InRange(Flow(Pace, 0.2f), 8, 90);
        Flow(Pace, 2);
        // Below 0 the cloth swings on ahead of the body that has stopped, by less than it may hang
        // back at the start.
        Assert.InRange(Flow(0, 0.2f), -30, -5);
        Flow(0, 3);
        Assert.InRange(Flow(0, 0.1f), -0.5f, 0.5f);

        // How far it hangs back, at most.
        float Flow(float pace, float seconds)
        {
            var most = 0f;
            for (var left = seconds; left > 0; left -= Step)
            {
                (place, now) = (place + pace * Step, now + Step);
                // An empty pose each time, so Flow holds just what this picture adds.
                var pose = new Pose();
                slack.Follow(pose, Matrix4x4.Identity, Matrix4x4.CreateTranslation(0, 0, place), 1, now);
                most = MathF.Abs(pose[Track.Flow].X) > MathF.Abs(most) ? pose[Track.Flow].X : most;
            }

            return most;
        }
    }

    [Fact]
    public void Who_is_rolled_nowhere_still_has_a_face()
    {
        using var host = new Host();
        var body = new SceneObject("Unit").AddComponent<ModelRenderer>();

        // A roll without a direction has no length to divide by, and a plain normalising would
        // make the facing not a number.
        body.Roll(Vector3.Zero, 0.1f, 0.5f, 0);

        Assert.True(float.IsFinite(body.TurnTowards(Vector3.UnitZ)));
    }

    /// <summary>
    /// Builds a unit whose machine has a single state, named like the clip it plays, so that name
    /// must be among the model's clips.
    /// </summary>
    private static ModelRenderer Animated(Model model, string clip)
    {
        var machine = new StateMachine();
        machine.AddLayer("Base").AddState(clip, new AnimationClip(clip, model.Clip(clip), 1));
        var shown = new SceneObject("Unit").AddComponent<ModelRenderer>();
        shown.Model = model;
        shown.Object.AddComponent<Animator>().Machine = machine;
        return shown;
    }
}
