using System.Numerics;

namespace Harbour.Engine;

/// <summary>
/// Feet that stand stay where they are while the body above them turns and is pushed about; once it has gone too far they follow,
/// one step after the other. Whoever runs has feet that hold the ground by themselves. Only the picture moves.
/// </summary>
internal struct Footing
{
    /// <summary>How far hips stay behind with the feet: weight comes over last.</summary>
    private const float Hips = 0.35f;

    /// <summary>From this share of what a foot bears on it steps; once nobody is pushed any more, so much sooner.</summary>
    private const float Bears = 1, Untidy = 0.3f, Patience = 0.2f;

    /// <summary>
    /// Leg lengths a second: slower than this one stands, faster than that one dashes or is thrown. Nobody goes so far between
    /// two pictures.
    /// </summary>
    private const float Still = 0.15f, Dash = 5, Leap = 1.5f, Longest = 0.5f;

    private Foot right, left;
    private Vector3 at;
    private float time, pushedAt;

    /// <summary>Puts both feet of a pose where they stand.</summary>
    /// <param name="isFree">The movement itself knows where they are: it runs or spins.</param>
    public void Stand(Pose pose, Skeleton skeleton, Matrix4x4 place, bool isFree, float now)
    {
        if (!Matrix4x4.Invert(place, out var toUnit))
            return;
        var (seconds, leg) = (now - time, skeleton.Stride * new Vector3(place.M21, place.M22, place.M23).Length());
        var pushed = ((place.Translation - at) with { Y = 0 }).Length() / leg;
        (time, at) = (now, place.Translation);
        if (seconds is < 0 or > Longest || pushed > Leap)
            (right, left) = (default, default);
        if (pushed > Still * seconds)
            pushedAt = now;
        isFree |= pushed > Dash * seconds;
        right.Follow(pose, Track.FootR, 1, skeleton, place, toUnit, isFree, seconds);
        left.Follow(pose, Track.FootL, -1, skeleton, place, toUnit, isFree, seconds);

        // One carries the weight while the other steps.
        if (!isFree && !right.IsStepping && !left.IsStepping)
        {
            ref var next = ref right.Strain >= left.Strain ? ref right : ref left;
            if (next.Strain > (now - pushedAt > Patience ? Untidy : Bears))
                next.Step();
        }

        pose[Track.Hips] += (right.Away * new Vector3(1, 0, 1) + left.Away * new Vector3(-1, 0, 1)) * (Hips / 2);
        right.Put(pose, Track.FootR);
        left.Put(pose, Track.FootL);
    }

    /// <summary>One of them. All is in leg lengths, outwards and forwards as a pose has it.</summary>
    private struct Foot
    {
        /// <summary>How far from its place a foot bears to stand, and turned by how many degrees.</summary>
        private const float Reach = 0.32f, Twist = 36;

        /// <summary>So low it is on the ground.</summary>
        private const float OnGround = 0.05f;

        /// <summary>How long a step takes, how high it is for its length, and in which share of it the foot lands.</summary>
        private const float StepSeconds = 0.17f, StepHeight = 0.45f, Landing = 0.3f;

        /// <summary>
        /// A movement that pushes a foot over the ground lifts it: from this pace on, by so much of it, and at most.
        /// </summary>
        private const float Drags = 0.8f, Lifts = 0.05f, MostLift = 0.16f;

        /// <summary>How soon whoever runs forgets where they stood, and how soon a foot is as high as it should be.</summary>
        private const float Forgets = 16, Haste = 26;

        private Vector3 stands, last, stepFrom;
        private float heading, turnFrom, stepping, lift;
        private bool isThere;

        public Vector3 Away { get; private set; }

        /// <summary>Degrees that it still faces where the body did.</summary>
        public float Turned { get; private set; }

        /// <summary>In the air, and not about to land.</summary>
        public readonly bool IsStepping => stepping > StepSeconds * Landing;

        /// <summary>From 1 on it can't stay there.</summary>
        public readonly float Strain => MathF.Max(Away.Length() / Reach, MathF.Abs(Turned) / Twist);

        public void Step() => (stepping, stepFrom, turnFrom) = (StepSeconds, Away, Turned);

        public void Follow(Pose pose, Track foot, float side, Skeleton skeleton, Matrix4x4 place, Matrix4x4 toUnit, bool isFree,
            float seconds)
        {
            var (now, leg) = (pose[foot], skeleton.Stride);
            var outwards = new Vector3(side, 1, 1);
            var rest = skeleton.Joints[(int)(foot == Track.FootR ? Bone.FootR : Bone.FootL)];
            var facing = MathF.Atan2(place.M31, place.M33) / Maths.Radians;
            var moved = isThere ? (now - last) with { Y = 0 } : default;
            last = now;
            if (!isThere)
                (isThere, Away, Turned, stepping, lift) = (true, default, 0, 0, 0);
            else if (stepping > 0)
                Swing(seconds);
            else if (isFree || now.Y > OnGround)
                (Away, Turned) = (Away * MathF.Exp(-Forgets * seconds), Turned * MathF.Exp(-Forgets * seconds));
            else
            {
                // Where it stood, seen from where the body is now; a movement takes it along.
                Away = ((Vector3.Transform(stands, toUnit) - rest) * outwards / leg - now + moved) with { Y = 0 };
                Turned = Maths.DeltaAngle(facing, heading) * side;
            }

            if (Away.Length() is var far && far > 2 * Reach)
                Away *= 2 * Reach / far;
            Turned = Math.Clamp(Turned, -2 * Twist, 2 * Twist);
            stands = Vector3.Transform(rest + (now + Away) * outwards * leg, place);
            heading = facing + Turned * side;
            var dragged = isFree || seconds <= 0 ? 0 : Math.Clamp((moved.Length() / seconds - Drags) * Lifts, 0, MostLift);
            lift += (dragged - lift) * (1 - MathF.Exp(-Haste * seconds));
        }

        public readonly void Put(Pose pose, Track foot)
        {
            var up = lift;
            if (stepping > 0)
                up += MathF.Sin(MathF.PI * stepping / StepSeconds) * StepHeight
                    * MathF.Max(stepFrom.Length(), MathF.Abs(turnFrom) / Twist * Reach);
            pose[foot] += Away + new Vector3(0, up, 0);
            pose[foot + 1] += new Vector3(0, Turned, 0);
        }

        private void Swing(float seconds)
        {
            stepping = MathF.Max(0, stepping - seconds);
            var left = Maths.Smooth(stepping / StepSeconds);
            (Away, Turned) = (stepFrom * left, turnFrom * left);
        }
    }
}
