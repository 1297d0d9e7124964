using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// One animation of a <see cref="GoAnim"/>: when it plays, how long, and how it gets from its first value to its second.
/// </summary>
[Content]
public class AnimContainer
{
    public string Name = "";

    /// <summary>Seconds after the start before it does anything.</summary>
    public float Delay;

    /// <summary>Least and longest wait before each play, in seconds.</summary>
    public Vector2 Interval;

    /// <summary>Shortest and longest play, in seconds.</summary>
    public Vector2 Duration = Vector2.One;

    public Curve Interpolation = new();

    /// <summary>Begins anew at once, without a wait.</summary>
    public bool Loop;

    /// <summary>Plays so often; 0 for ever.</summary>
    public int MaxPlayCount;

    private float m_startTime;
    private float m_timeScale = 1;
    private int m_playCount;

    /// <summary>How far it is, 0 to 1.</summary>
    public float CurTime { get; internal set; }

    protected float Weight => Math.Clamp(Interpolation.At(CurTime), 0, 1);

    public void ResetPlayCount() => m_playCount = 0;

    /// <summary>Draws the next wait and length.</summary>
    public virtual void Reset()
    {
        const float shortest = 0.001f;
        m_startTime = Time.Seconds + Looks.Range(Interval.X, Interval.Y);
        m_timeScale = 1 / Math.Max(shortest, Looks.Range(Duration.X, Duration.Y));
    }

    /// <summary>Moves on by so many seconds; negative ones play backwards.</summary>
    protected void Step(float seconds)
    {
        if (MaxPlayCount < 1 || m_playCount < MaxPlayCount)
            CurTime += m_timeScale * seconds;
        if (CurTime is > 1 or < 0)
            EndPlay(CurTime > 1);
        if (Time.Seconds < m_startTime)
            CurTime = 0;
    }

    private void EndPlay(bool atEnd)
    {
        m_playCount++;
        if (Loop)
        {
            CurTime -= MathF.Floor(CurTime);
            return;
        }

        CurTime = atEnd ? 0 : 1;
        Reset();
    }
}

/// <summary>Which ends of a random movement are drawn anew for each play. Smooth: it goes on from where the object is.</summary>
public enum TransformRandomType { StartRandom = 0, EndRandom = 1, BothRandom = 2, SmoothRandom = 3 }

/// <summary>Moves, turns and grows an object, counted from where it stood. Equal ends leave a part alone.</summary>
[Content]
public sealed class TransformAnimContainer : AnimContainer
{
    public bool IsLocal = true;

    /// <summary>The ends are drawn between the two values.</summary>
    public bool IsRandomRange;
    public TransformRandomType RandomType;
    public bool ResetTransformOnLoop = true;

    public Vector3 Position0, Position1;
    public Vector3 Rotation0, Rotation1;
    public Vector3 Scale0, Scale1;

    private SceneObject? cachedTransform;
    private (Vector3 Position, Quaternion Rotation, Vector3 Scale)? start;
    private (Vector3 From, Vector3 To) position, rotation, scale;

    public void Reset(SceneObject transform)
    {
        cachedTransform = transform;
        if (ResetTransformOnLoop && start is { } first)
            (Position, Rotation, transform.LocalScale) = first;
        else
            start = (Position, Rotation, transform.LocalScale);
        base.Reset();
        position = Ends(Position0, Position1, Position);
        rotation = Ends(Rotation0, Rotation1, IsLocal ? transform.LocalAngles : transform.Angles);
        scale = Ends(Scale0, Scale1, transform.LocalScale);
    }

    public override void Reset()
    {
        if (cachedTransform != null)
            Reset(cachedTransform);
    }

    internal void Update(float seconds)
    {
        Step(seconds);
        if (cachedTransform == null || start is not { } from)
            return;
        if (Position0 != Position1)
            Position = Vector3.Lerp(position.From, position.To, Weight) + from.Position;
        if (Rotation0 != Rotation1)
            Rotation = Maths.Turn(Vector3.Lerp(rotation.From, rotation.To, Weight)) * from.Rotation;
        if (Scale0 != Scale1)
            cachedTransform.LocalScale = Vector3.Lerp(scale.From, scale.To, Weight) + from.Scale;
    }

    private Vector3 Position
    {
        get => IsLocal ? cachedTransform!.LocalPosition : cachedTransform!.Position;
        set
        {
            if (IsLocal)
                cachedTransform!.LocalPosition = value;
            else
                cachedTransform!.Position = value;
        }
    }

    private Quaternion Rotation
    {
        get => IsLocal ? cachedTransform!.LocalRotation : cachedTransform!.Rotation;
        set
        {
            if (IsLocal)
                cachedTransform!.LocalRotation = value;
            else
                cachedTransform!.Rotation = value;
        }
    }

    private (Vector3 From, Vector3 To) Ends(Vector3 one, Vector3 other, Vector3 now)
    {
        if (!IsRandomRange)
            return (one, other);
        var from = RandomType switch
        {
            TransformRandomType.EndRandom => one,
            TransformRandomType.SmoothRandom => now,
            _ => Between(one, other),
        };
        return (from, RandomType == TransformRandomType.StartRandom ? other : Between(one, other));
    }

    private static Vector3 Between(Vector3 one, Vector3 other) =>
        new(Looks.Range(one.X, other.X), Looks.Range(one.Y, other.Y), Looks.Range(one.Z, other.Z));
}

public enum MaterialValueType { Float = 0, Vector = 1, Color = 2, Texture = 3 }

/// <summary>
/// Changes a part of the object's look: "_Color", "_Opacity", "_Saturation", or the part of its texture that shows.
/// </summary>
[Content]
public sealed class MaterialAnimContainer : AnimContainer
{
    public string ValueId = "";
    public MaterialValueType ValueType;
    public float ValueFloat0, ValueFloat1;
    public Vector4 ValueVector0, ValueVector1;
    public Colour ValueColor0, ValueColor1;
    public Vector2 ValueTexOffset0, ValueTexOffset1;
    public Vector2 ValueTexScale0, ValueTexScale1;
    public bool ResetTexOnLoop = true;

    private (Vector2 Offset, Vector2 Scale)? start;

    internal void Reset(Surface look)
    {
        base.Reset();
        if (ValueType != MaterialValueType.Texture)
            return;
        if (ResetTexOnLoop && start is { } first)
            (look.Offset, look.Scale) = first;
        else
            start = (look.Offset, look.Scale);
    }

    internal void Update(float seconds, Surface look)
    {
        Step(seconds);
        if (ValueType == MaterialValueType.Float)
            look.Set(ValueId, ValueFloat0 + (ValueFloat1 - ValueFloat0) * Weight);
        else if (ValueType == MaterialValueType.Vector)
            look.Set(ValueId, Vector4.Lerp(ValueVector0, ValueVector1, Weight));
        else if (ValueType == MaterialValueType.Color)
            look.Set(ValueId, Vector4.Lerp(Parts(ValueColor0), Parts(ValueColor1), Weight));
        else if (start is { } from)
            Show(look, from.Offset, from.Scale);
    }

    internal static Vector4 Parts(Colour colour) => new(colour.R, colour.G, colour.B, colour.A);

    private void Show(Surface look, Vector2 offset, Vector2 scale)
    {
        if (ValueTexScale0 != ValueTexScale1)
            look.Scale = Vector2.Lerp(ValueTexScale0, ValueTexScale1, Weight) + scale;
        if (ValueTexOffset0 != ValueTexOffset1)
            look.Offset = Vector2.Lerp(ValueTexOffset0, ValueTexOffset1, Weight) + offset;
    }
}

/// <summary>Changes the lamp of an object.</summary>
[Content]
public sealed class LightAnimContainer : AnimContainer
{
    public Colour ValueColor0, ValueColor1;
    public float Intensity0, Intensity1;
    public float Range0, Range1;

    internal void Update(float seconds, LampLight light)
    {
        Step(seconds);
        if (ValueColor0 != ValueColor1)
        {
            var now = Vector4.Lerp(MaterialAnimContainer.Parts(ValueColor0), MaterialAnimContainer.Parts(ValueColor1), Weight);
            light.Colour = new Colour(now.X, now.Y, now.Z, now.W);
        }

        if (Intensity0 != Intensity1)
            light.Strength = Intensity0 + (Intensity1 - Intensity0) * Weight;
        if (Range0 != Range1)
            light.Reach = Range0 + (Range1 - Range0) * Weight;
    }
}
