using System.Numerics;

namespace Harbour.Engine;

/// <summary>How somebody looks whose own trick has landed on them: outlines that one could draw from memory.</summary>
public enum Wreck
{
    None,

    /// <summary>Has run into something: spread flat like a fly on a window, and slides down.</summary>
    Splat,

    /// <summary>Something has come down on their head: short and wide.</summary>
    Pressed,

    /// <summary>All air has gone out of them: sunk back and aside, everything limp.</summary>
    Limp,

    /// <summary>It is over, they believe: shoulders, head and arms drop.</summary>
    Sags,
}

/// <summary>
/// A whole body gives up for as long as one needs to see it, whatever it is made of; it does nothing else meanwhile, and then pulls itself together with a shake. It is drawn for whoever looks on,
/// since from above a flat body only looks large: it lies back so far that one sees all of it, and its face. Only the picture moves.
/// </summary>
internal struct Broken
{
    /// <summary>How it rings at first: it has its shape as the picture is held; how long it takes to spring out of it, how high it does, and how it quivers and shakes itself afterwards.</summary>
    private const float Over = 0.22f, Rings = 34, Dies = 11, Springs = 0.16f, Long = 0.3f, Calm = 6.5f, Quiver = 20, Shakes = 0.3f, ShakesOften = 26, IsOver = 0.75f;

    /// <summary>Who lies back doesn't lie in the ground.</summary>
    private const float Thick = 0.12f;

    /// <summary>Who lies already gets so much flatter and wider for each share of their height.</summary>
    private const float Flatter = 0.55f, Wider = 0.25f;

    private Wreck wreck;
    private Vector3 eye;
    private float begun, ends;
    private bool isLeft;

    /// <param name="Size">Of its width, height and depth, as it begins.</param>
    /// <param name="Sunk">The same as it ends.</param>
    /// <param name="Back">How far it lies back, to whoever looks on: 1 shows them all of its front.</param>
    /// <param name="Aside">In radians, as it begins and as it ends.</param>
    /// <param name="Slides">So far down the picture, in heights of the body.</param>
    /// <param name="Hand">Where both are, in arm lengths.</param>
    /// <param name="Foot">In leg lengths.</param>
    private readonly record struct Outline(Vector3 Size, Vector3 Sunk, float Back, Vector2 Aside, float Slides, Vector3 Hand, Vector3 Foot, string Face);

    private static readonly Outline[] Outlines =
    [
        default,
        new(new(1.2f, 1, 0.3f), new(1.1f, 1.1f, 0.3f), 0.3f, new(0.1f, 0.35f), 0, new(0.95f, 0.5f, 0), new(0.45f, 0.2f, 0), "flattened"),
        new(new(1.15f, 0.62f, 1.1f), new(1.12f, 0.7f, 1.1f), 0.3f, default, 0, new(1, -0.1f, 0), new(0.5f, 0.1f, 0), "flattened"),
        new(new(1.1f, 0.85f, 0.9f), new(1.15f, 0.75f, 0.9f), 0.8f, new(0.3f, 0.55f), 0.1f, new(0.75f, -0.65f, 0.1f), new(0.45f, 0.15f, 0.3f), "dazed"),
        new(new(1.08f, 0.8f, 1), new(1.12f, 0.72f, 1), 0.25f, new(0, 0.12f), 0, new(0.3f, -1, 0.1f), default, "relieved"),
    ];

    private readonly bool Is(float now) => wreck != Wreck.None && now >= begun && now < ends + Springs + IsOver;

    /// <summary>For so long it does nothing else.</summary>
    public readonly float Left(float now) => Is(now) ? MathF.Max(ends - now, 0) : 0;

    /// <param name="toEye">From it to whoever looks on.</param>
    /// <param name="left">The side to which it sinks.</param>
    public void Begin(Wreck how, Vector3 toEye, bool left, float seconds, float now) => (wreck, eye, isLeft, begun, ends) = (how, toEye, left, now, now + seconds);

    /// <summary>How far they are out of shape, from 0 to 1.</summary>
    private readonly float At(float now) => !Is(now) ? 0 : now < ends ? 1 : 1 - Maths.Smooth(MathF.Min(1, (now - ends) / Springs));

    public readonly Mien Face(Mien own, float now) => Is(now) ? own.Towards(Mien.Named(Outlines[(int)wreck].Face), MathF.Max(At(now), Maths.Smooth(1 - (now - ends) / IsOver))) : own;

    /// <param name="stance">How they stand when nothing moves them.</param>
    /// <param name="hasFeet">They give way, too.</param>
    public readonly void Bend(Pose pose, Pose stance, bool hasFeet, float now)
    {
        const float apart = 0.45f, hangs = 18, onGround = -0.9f;
        var share = At(now);
        if (share <= 0)
            return;
        var looks = Outlines[(int)wreck];
        pose.Approach(stance, share);
        pose[Track.Head] += new Vector3(0, 0, isLeft ? hangs : -hangs) * share;
        foreach (var hand in (ReadOnlySpan<Track>)[Track.HandR, Track.HandL])
            pose[hand] = Vector3.Lerp(pose[hand], stance[hand].Y > onGround ? looks.Hand : pose[hand] + new Vector3(apart, 0, 0), share); // who walks on them has them slide apart
        if (!hasFeet)
            return;
        pose[Track.FootR] = Vector3.Lerp(pose[Track.FootR], looks.Foot, share);
        pose[Track.FootL] = Vector3.Lerp(pose[Track.FootL], looks.Foot, share);
    }

    /// <summary>Where the unit is seen that stands there.</summary>
    /// <param name="foot">The ground under it.</param>
    /// <param name="lies">It is turned over, and stays as it lies.</param>
    public readonly Matrix4x4 Move(Matrix4x4 place, Vector3 foot, bool lies, float height, float now)
    {
        if (!Is(now) || eye.LengthSquared() < 0.01f)
            return place;
        var (looks, share) = (Outlines[(int)wreck], At(now));
        var sinks = Maths.Smooth(Math.Clamp((now - begun) / MathF.Max(ends - begun, 0.01f), 0, 1));
        var rings = 1 + Over * MathF.Exp(-Dies * (now - begun)) * MathF.Cos(Rings * (now - begun));
        var size = Vector3.One + (Vector3.Lerp(looks.Size, looks.Sunk, sinks) - Vector3.One) * (share * rings);
        var twist = 0f;
        if (now >= ends)
        {
            var after = now - ends;
            var left = MathF.Exp(-Calm * after) * MathF.Min(1, (Springs + IsOver - after) / 0.2f);
            size.Y += Long * left * MathF.Sin(Quiver * after);
            twist = Shakes * left * MathF.Sin(ShakesOften * after);
        }

        if (lies)
            return place * Matrix4x4.CreateTranslation(-foot) * Matrix4x4.CreateRotationY(twist) * Matrix4x4.CreateScale(1 + (1 - size.Y) * Wider, 1 - (1 - size.Y) * Flatter, 1 + (1 - size.Y) * Wider) * Matrix4x4.CreateTranslation(foot);
        var pressed = Matrix4x4.CreateScale(Vector3.Max(size, new Vector3(0.15f))) * Matrix4x4.CreateRotationY(twist);
        var own = new Vector3(place.M31, place.M32, place.M33).Length();
        if (share <= 0)
            return pressed * place;
        var level = Vector3.Normalize(eye with { Y = 0 });
        var front = Vector3.Normalize(Vector3.Lerp(level, Vector3.Normalize(eye), looks.Back));
        var right = Vector3.Normalize(Vector3.Cross(Vector3.UnitY, front));
        var up = Vector3.Cross(front, right);
        var shown = new Matrix4x4(right.X, right.Y, right.Z, 0, up.X, up.Y, up.Z, 0, front.X, front.Y, front.Z, 0, 0, 0, 0, 1);
        var aside = Maths.Lerp(looks.Aside.X, looks.Aside.Y, sinks) * (isLeft ? 1 : -1);
        var turn = Quaternion.Slerp(Quaternion.CreateFromRotationMatrix(Matrix4x4.CreateScale(1 / own) * place with { Translation = default }),
            Quaternion.CreateFromRotationMatrix(Matrix4x4.CreateRotationZ(aside) * shown), share);
        return pressed * Matrix4x4.CreateScale(own) * Matrix4x4.CreateFromQuaternion(turn)
            * Matrix4x4.CreateTranslation(Vector3.Lerp(place.Translation, foot, share) + (Vector3.UnitY * (Thick * looks.Back) + level * (looks.Slides * sinks)) * (height * share));
    }
}
