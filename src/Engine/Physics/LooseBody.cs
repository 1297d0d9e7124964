using System.Numerics;

namespace Harbour.Engine;

/// <summary>What something is made of: how much of its pace it springs back with, how hard it rubs on what it touches, and how heavy it is for its size.</summary>
public sealed record Stuff(float Springs, float Rubs, float Heavy)
{
    public static readonly Stuff Wood = new(0.3f, 0.5f, 1), China = new(0.15f, 0.3f, 0.7f), Tin = new(0.5f, 0.25f, 0.6f), Soft = new(0.05f, 0.9f, 0.5f), Ball = new(0.65f, 0.5f, 0.25f);

    /// <summary>As content calls it.</summary>
    public static Stuff Named(string name) => name switch { "china" => China, "tin" => Tin, "soft" => Soft, "ball" => Ball, _ => Wood };
}

/// <summary>
/// A thing that falls, turns, bounces, rolls and comes to lie on one of its sides, as its shape and its weight have it. <see cref="LooseBodies"/> moves it, and nobody is stopped by it.
/// </summary>
public sealed class LooseBody
{
    private const float Gravity = 13, LeastBounce = 0.7f, Least = 0.02f, Speck = 1e-5f, Holds = 60;

    /// <summary>Corners as near to the ground as this carry it.</summary>
    private const float Even = 0.01f;

    /// <summary>What touches something turns so much less each second, the slower the more. It lies still once it has been slower than this for so long.</summary>
    private const float Tires = 1.6f, Slow = 0.7f, Rests = 0.15f, RestSeconds = 0.12f;

    /// <summary>What has sunk in comes out by this share at a time: at once would be a jump, and lift it.</summary>
    private const float Rises = 0.5f;
    private const int Passes = 3;

    private readonly Vector3[] corners, seen;
    private readonly Vector3 centre, scale, turns;
    private readonly Stuff stuff;
    private readonly float weight;
    private float calm;
    private bool touches;

    /// <param name="place">Where its model is drawn.</param>
    public LooseBody(Model model, Matrix4x4 place, Stuff stuff)
    {
        Matrix4x4.Decompose(place, out scale, out var turned, out var foot);
        this.stuff = stuff;
        centre = (model.Plain.Low + model.Plain.High) / 2 * scale;
        corners = [.. model.Hull.Select(corner => corner * scale - centre)];
        seen = new Vector3[corners.Length];
        Turn(turned);
        Middle = foot + Vector3.Transform(centre, turned);
        Size = corners.Max(static corner => corner.Length());
        var half = Vector3.Max((model.Plain.High - model.Plain.Low) / 2 * scale, new Vector3(Least));
        weight = stuff.Heavy * half.X * half.Y * half.Z;
        turns = 3 / weight * new Vector3(1 / (half.Y * half.Y + half.Z * half.Z), 1 / (half.X * half.X + half.Z * half.Z), 1 / (half.X * half.X + half.Y * half.Y));
    }

    /// <summary>It stands there.</summary>
    public LooseBody(Model model, Vector3 ground, float turn, float size, Stuff stuff)
        : this(model, Matrix4x4.CreateScale(size) * Matrix4x4.CreateFromQuaternion(Maths.Turn(turn, Vector3.UnitY)) * Matrix4x4.CreateTranslation(ground - Vector3.UnitY * (model.Plain.Low.Y * size)), stuff)
    {
    }

    public Vector3 Middle { get; private set; }

    public Quaternion Turned { get; private set; }

    public Vector3 Speed { get; set; }

    /// <summary>The axis about which it turns, as long as it is fast.</summary>
    public Vector3 Spin { get; set; }

    /// <summary>Nothing of it is further from its middle.</summary>
    public float Size { get; }

    /// <summary>It stands or lies, until something moves it.</summary>
    public bool IsStill { get; private set; }

    /// <summary>When it was last sent off.</summary>
    public float KnockedAt { get; internal set; } = float.MinValue;

    /// <summary>How hard it has just struck the ground or another thing.</summary>
    public float Struck { get; internal set; }

    /// <summary>Where its model stands.</summary>
    public Vector3 Foot => Middle - Vector3.Transform(centre, Turned);

    /// <summary>Where its model is drawn.</summary>
    public Matrix4x4 Place => Matrix4x4.CreateScale(scale) * Matrix4x4.CreateFromQuaternion(Turned) * Matrix4x4.CreateTranslation(Foot);

    /// <summary>How fast it flies when it is sent off, to a feather.</summary>
    internal float Flies => 1 / (1 + Holds * weight);

    public void Rest() => (IsStill, Speed, Spin) = (true, default, default);

    internal void Wake() => (IsStill, calm) = (false, 0);

    /// <summary>How far it reaches that way from its middle.</summary>
    public float Reach(Vector3 way)
    {
        var far = float.MinValue;
        foreach (var corner in seen)
        {
            if (Vector3.Dot(corner, way) is var one && one > far)
                far = one;
        }

        return far;
    }

    internal void Go(float seconds, float ground)
    {
        Speed -= Vector3.UnitY * (Gravity * seconds);
        Middle += Speed * seconds;
        if (Spin.Length() is > Speck and var fast)
            Turn(Quaternion.Normalize(Quaternion.Concatenate(Turned, Quaternion.CreateFromAxisAngle(Spin / fast, fast * seconds))));
        if (ground + Reach(-Vector3.UnitY) - Middle.Y is var deep && deep < 0)
            return;
        Middle += Vector3.UnitY * (deep * Rises);
        Meet(null, End(-Vector3.UnitY).At, Vector3.UnitY, stuff.Springs);
        for (var pass = 0; pass < Passes; pass++) // what rocks is stopped by each of its corners
        {
            foreach (var corner in seen)
            {
                if (Middle.Y + corner.Y < ground + Even)
                    Meet(null, Middle + corner, Vector3.UnitY, 0);
            }
        }
    }

    /// <summary>Once it has hardly moved for a moment, on the ground or on another thing, it lies.</summary>
    internal void Settle(float seconds)
    {
        if (!touches)
            return;
        touches = false;
        var pace = Speed.Length() + Spin.Length() * Size;
        Spin *= MathF.Exp(-Tires * (1 + Slow / MathF.Max(pace, Speck)) * seconds);
        calm = pace < Rests ? calm + seconds : 0;
        if (calm > RestSeconds)
            Rest();
    }

    /// <summary>How deep it is in another thing, and the shortest way out; 0 where they are apart.</summary>
    /// <param name="near">Those that are as near as this touch.</param>
    public float Overlaps(LooseBody other, out Vector3 way, float near = 0)
    {
        (var between, way) = (Middle - other.Middle, default);
        if (between.Length() >= Size + other.Size + near)
            return 0;
        // What is round is nearest to others wherever they are.
        Span<Vector3> axes = stackalloc Vector3[18];
        (axes[0], axes[1], axes[2]) = (between, between - Vector3.Dot(between, Axis(1)) * Axis(1), between - Vector3.Dot(between, other.Axis(1)) * other.Axis(1));
        for (var i = 0; i < 3; i++)
        {
            (axes[3 + i], axes[6 + i]) = (Axis(i), other.Axis(i));
            for (var k = 0; k < 3; k++)
                axes[9 + i * 3 + k] = Vector3.Cross(Axis(i), other.Axis(k));
        }

        var least = float.MaxValue;
        foreach (var one in axes)
        {
            if (one.Length() < 0.01f)
                continue;
            var axis = Vector3.Normalize(Vector3.Dot(one, between) < 0 ? -one : one);
            if (Reach(-axis) + other.Reach(axis) - Vector3.Dot(axis, between) + near is var deep && deep <= 0)
                return 0;
            if (deep < least)
                (least, way) = (deep, axis);
        }

        return least;
    }

    /// <summary>Both go out of each other, and bounce off; what is still stays so for a small push.</summary>
    internal void Part(LooseBody other)
    {
        const float wakes = 0.6f;
        if (Overlaps(other, out var way) is var deep && deep <= 0)
            return;
        if (other.IsStill && Vector3.Dot(Speed, way) < -wakes)
            other.Wake();
        var (mine, theirs) = (End(-way), other.End(way));
        var at = mine.Count == theirs.Count ? (mine.At + theirs.At) / 2 : mine.Count < theirs.Count ? mine.At : theirs.At;
        var share = other.IsStill ? 1 : other.weight / (weight + other.weight);
        Middle += way * (deep * share);
        other.Middle -= way * (deep * (1 - share));
        Meet(other, at, way, (stuff.Springs + other.stuff.Springs) / 2);
    }

    private void Turn(Quaternion turned)
    {
        Turned = turned;
        for (var i = 0; i < corners.Length; i++)
            seen[i] = Vector3.Transform(corners[i], turned);
    }

    private Vector3 Axis(int which) => Vector3.Transform(which == 0 ? Vector3.UnitX : which == 1 ? Vector3.UnitY : Vector3.UnitZ, Turned);

    /// <summary>The middle of all corners that are furthest that way.</summary>
    private (Vector3 At, int Count) End(Vector3 way)
    {
        var (far, sum, count) = (Reach(way) - Even, Vector3.Zero, 0);
        foreach (var corner in seen)
        {
            if (Vector3.Dot(corner, way) >= far)
                (sum, count) = (sum + corner, count + 1);
        }

        return (Middle + sum / count, count);
    }

    /// <summary>They touch there: it is pushed back that way, and whatever slides is held.</summary>
    /// <param name="other">Null for the ground; what is still gives way as little.</param>
    private void Meet(LooseBody? other, Vector3 at, Vector3 way, float springs)
    {
        if (other is { IsStill: true })
            other = null;
        var speed = SpeedAt(at) - (other?.SpeedAt(at) ?? default);
        var into = -Vector3.Dot(speed, way);
        touches = true;
        if (into <= 0)
            return;
        Struck = MathF.Max(Struck, into);
        var push = (1 + (into > LeastBounce ? springs : 0)) * into / (Gives(at, way) + (other?.Gives(at, way) ?? 0));
        Push(at, way * push);
        other?.Push(at, -way * push);
        speed = SpeedAt(at) - (other?.SpeedAt(at) ?? default);
        if (speed - way * Vector3.Dot(speed, way) is var slides && slides.Length() is > Speck and var fast)
        {
            var against = -slides / fast;
            against *= MathF.Min(stuff.Rubs * push, fast / (Gives(at, against) + (other?.Gives(at, against) ?? 0)));
            Push(at, against);
            other?.Push(at, -against);
        }
    }

    private Vector3 SpeedAt(Vector3 at) => Speed + Vector3.Cross(Spin, at - Middle);

    /// <summary>How much faster it goes there for a push there.</summary>
    private float Gives(Vector3 at, Vector3 way) => 1 / weight + Vector3.Dot(way, Vector3.Cross(SpinOf(at, way), at - Middle));

    private void Push(Vector3 at, Vector3 push) => (Speed, Spin) = (Speed + push / weight, Spin + SpinOf(at, push));

    private Vector3 SpinOf(Vector3 at, Vector3 push) => Vector3.Transform(turns * Vector3.Transform(Vector3.Cross(at - Middle, push), Quaternion.Inverse(Turned)), Turned);
}
