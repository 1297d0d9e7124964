using System.Globalization;
using System.Numerics;

namespace Harbour.Game;

/// <summary>An area on the ground around a unit.</summary>
public abstract class BattleRange(float size, Vector2 offCenter)
{
    public float Size { get; } = size;

    /// <summary>From the unit to the area's middle.</summary>
    public Vector2 OffsetCenter { get; } = offCenter;

    public abstract bool InRange(Vector2 targetPos, Vector2 basePos);

    /// <summary>A number of a list; 0 past its end.</summary>
    protected static float GetParam(string[] config, int index) =>
        index < config.Length ? float.Parse(config[index], CultureInfo.InvariantCulture) : 0;
}

/// <summary>A circle.</summary>
public sealed class SectorRange(float size, Vector2 offCenter = default) : BattleRange(size, offCenter)
{
    public SectorRange(string[] config) : this(GetParam(config, 0), new Vector2(GetParam(config, 1), GetParam(config, 2))) { }

    public override bool InRange(Vector2 targetPos, Vector2 basePos) =>
        Vector2.Distance(targetPos, basePos + OffsetCenter) <= Size;
}

/// <summary>A rectangle, or only a band along its edges.</summary>
/// <param name="depth">How far inward from the edges it reaches; as far as the rectangle for all of it.</param>
public sealed class RectRange(float size, float height, Vector2 depth, Vector2 offCenter = default) : BattleRange(size, offCenter)
{
    public RectRange(string[] config)
        : this(GetParam(config, 0), GetParam(config, 3) > 0 ? GetParam(config, 3) : GetParam(config, 0),
        new Vector2(GetParam(config, 4), GetParam(config, 5)), new Vector2(GetParam(config, 1), GetParam(config, 2))) { }

    public override bool InRange(Vector2 targetPos, Vector2 basePos)
    {
        var away = Vector2.Abs(targetPos - basePos - OffsetCenter);
        return IsIn(away.X, Size, depth.X) && IsIn(away.Y, height, depth.Y);
    }

    private static bool IsIn(float away, float length, float depth) => away > (length - depth) / 2 && away < length / 2;
}
