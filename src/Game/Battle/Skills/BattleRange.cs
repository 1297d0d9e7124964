using System.Numerics;

namespace Harbour.Game;

/// <summary>An area on the ground around a unit.</summary>
public abstract partial class BattleRange
{
    public float Size;
    public Vector2 OffsetCenter;
}

/// <summary>A circle or a part of it.</summary>
public partial class SectorRange : BattleRange
{
    public float Angle = 360;
    public Vector2 Direction;

    public SectorRange(float size) => Size = size;
}
