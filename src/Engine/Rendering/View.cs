using System.Numerics;

namespace Harbour.Engine;

/// <summary>What a camera wipes before it draws.</summary>
public enum ClearKind
{
    /// <summary>All, and the sky of the place behind everything.</summary>
    Sky,

    /// <summary>All, with the camera's background colour.</summary>
    Colour,

    /// <summary>Only distances: what stands there lies above the picture so far.</summary>
    Depth,

    Nothing,
}

/// <summary>From where and how the world is seen: left-handed, looking along +z of its rotation.</summary>
public sealed class View
{
    public Vector3 Position { get; set; }

    public Quaternion Rotation { get; set; } = Quaternion.Identity;

    /// <summary>From the lower to the upper edge, in degrees.</summary>
    public float FieldOfView { get; set; } = 40;

    /// <summary>Half the height of what is seen, for a picture without perspective; 0 with it.</summary>
    public float OrthographicSize { get; set; }

    public float Near { get; set; } = 0.1f;

    public float Far { get; set; } = 150;

    /// <summary>The layers that are seen, a bit each.</summary>
    public int Mask { get; set; } = -1;

    public ClearKind Clear { get; set; }

    public Colour Background { get; set; } = Colour.Clear;

    /// <summary>Width of the ground on which shadows fall; 0 for none.</summary>
    public float ShadowSpan { get; set; } = 10;

    /// <summary>The middle of that ground.</summary>
    public Vector3 ShadowCentre { get; set; }

    /// <summary>What lies higher throws no shadow, but for units.</summary>
    public float ShadowTop { get; set; } = float.MaxValue;

    /// <summary>Units stand on a soft round shadow too: where there is no ground that takes theirs.</summary>
    public bool HasRoundShadows { get; set; }

    /// <summary>The corners of the picture sink into blue.</summary>
    public bool HasDarkCorners { get; set; } = true;

    /// <summary>How bright all is that stands still: below 1 those who move stand out, as on a stage.</summary>
    public float Backdrop { get; set; } = 1;

    /// <summary>How much of its colours what stands still gives up, from 0 to 1: who moves keeps theirs.</summary>
    public float Calm { get; set; }

    /// <summary>A point that nothing may hide; 0 at the end for none.</summary>
    public Vector4 Clearing { get; set; }

    /// <summary>How much flashes and spells around <see cref="Clearing"/> give way to what happens there, from 0 to 1.</summary>
    public float Hush { get; set; }

    /// <summary>Whoever must be seen shows through others.</summary>
    public bool ShowsThrough { get; set; } = true;

    /// <summary>A round piece of ground, its middle and its radius, that one sees through whoever <see cref="ModelRenderer.Opens"/>; 0 at the end for none.</summary>
    public Vector4 Opening { get; set; }

    /// <summary>Where one gets off marked ground soonest.</summary>
    public GreenStep WayOff { get; set; }

    /// <summary>
    /// The middle of what one has to see of a boss, or of whom the hero strikes, and half its height; 0 at the end for none.
    /// </summary>
    public Vector4 Boss { get; set; }

    /// <summary>So many seconds ago this is seen: wind and waves are as they were then.</summary>
    internal float Late { get; set; }

    internal float Seconds => Time.Seconds - Late;

    /// <summary>Width to height of the picture.</summary>
    public float Aspect { get; set; } = 16 / 9f;

    public Vector3 Forward => Vector3.Transform(Vector3.UnitZ, Rotation);

    public Vector3 Right => Vector3.Transform(Vector3.UnitX, Rotation);

    public Vector3 Up => Vector3.Transform(Vector3.UnitY, Rotation);

    /// <summary>
    /// The way to the light for those who stand as on a stage: half the sun, half a lamp beside the eye, on the sun's side.
    /// </summary>
    internal Vector3 StageLight(Vector3 sun)
    {
        var side = Vector3.Dot(sun, Right) < 0 ? -Right : Right;
        var lamp = Vector3.Normalize(side * 0.75f + Vector3.UnitY * 0.6f - Forward * 0.7f);
        return Vector3.Normalize(sun * 0.5f + lamp);
    }

    /// <summary>Half the height of what is seen one unit away, or anywhere without perspective.</summary>
    internal float HalfHeight => OrthographicSize > 0 ? OrthographicSize : MathF.Tan(FieldOfView * Maths.Radians / 2);

    /// <summary>
    /// A point of the world in the picture: x and y from 0 (left, bottom) to 1, z the distance along the way of looking, below 0
    /// behind the eye.
    /// </summary>
    public Vector3 ToPicture(Vector3 world)
    {
        var way = world - Position;
        var far = Vector3.Dot(way, Forward);
        var half = OrthographicSize > 0 ? OrthographicSize : HalfHeight * (MathF.Abs(far) < 1e-6f ? 1e-6f : far);
        return new Vector3(Vector3.Dot(way, Right) / (half * Aspect) / 2 + 0.5f, Vector3.Dot(way, Up) / half / 2 + 0.5f, far);
    }

    /// <summary>The point of the world that lies at a place of the picture, so far along the way of looking.</summary>
    public Vector3 ToWorld(Vector3 picture)
    {
        var half = OrthographicSize > 0 ? OrthographicSize : HalfHeight * picture.Z;
        return Position + Forward * picture.Z + Right * ((picture.X * 2 - 1) * half * Aspect) + Up * ((picture.Y * 2 - 1) * half);
    }

    /// <summary>World to screen as the graphics card wants it, by rows.</summary>
    internal void Rows(Span<Vector4> rows, bool upsideDown)
    {
        Vector3 right = Right, up = Up, forward = Forward;
        var high = 1 / HalfHeight;
        rows[0] = Row(right * (high / Aspect));
        rows[1] = Row(up * (upsideDown ? -high : high));
        rows[3] = Row(forward);
        if (OrthographicSize > 0)
        {
            rows[2] = rows[3] * (2 / (Far - Near)) - new Vector4(0, 0, 0, (Far + Near) / (Far - Near));
            rows[3] = new Vector4(0, 0, 0, 1);
            return;
        }

        rows[2] = rows[3] * ((Far + Near) / (Far - Near)) - new Vector4(0, 0, 0, 2 * Far * Near / (Far - Near));

        Vector4 Row(Vector3 axis) => new(axis, -Vector3.Dot(axis, Position));
    }

    /// <summary>Whether anything of a ball may be seen.</summary>
    internal bool Sees(Vector3 middle, float radius)
    {
        var way = middle - Position;
        var far = Vector3.Dot(way, Forward);
        if (far < -radius || far - radius > Far)
            return false;
        var tall = HalfHeight;
        var wide = tall * Aspect;
        float x = MathF.Abs(Vector3.Dot(way, Right)), y = MathF.Abs(Vector3.Dot(way, Up));
        if (OrthographicSize > 0)
            return x < wide + radius && y < tall + radius;
        return x - far * wide <= radius * MathF.Sqrt(1 + wide * wide) && y - far * tall <= radius * MathF.Sqrt(1 + tall * tall);
    }
}
