using System.Globalization;

namespace Harbour.Game;

/// <summary>The shapes that a skill can aim with.</summary>
public enum RangenType
{
    OuterCircle = 0,
    OuterCircle_InnerCube = 1,
    OuterCircle_InnerSector = 2,
    OuterCircle_InnerCircle = 3,
    InnerCube = 4,
}

/// <summary>The area that a skill aims at: a circle of reach, and in it the part that is struck.</summary>
public class RangenValue
{
    public RangenType type;
    public float length;
    public float width;
    public float outerRadius;
    public float innerRadius;

    /// <summary>In degrees.</summary>
    public float angle;

    public RangenValue()
    {
    }

    /// <summary>Reads the array form of the tables: the type, then the sizes that it has. A missing element is 0.</summary>
    public RangenValue(IReadOnlyList<string> cells)
    {
        type = (RangenType)(int)Size(0);
        switch (type)
        {
            case RangenType.OuterCircle:
                outerRadius = Size(1);
                break;
            case RangenType.OuterCircle_InnerCube:
                (outerRadius, length, width) = (Size(1), Size(2), Size(3));
                break;
            case RangenType.OuterCircle_InnerSector:
                (outerRadius, angle) = (Size(1), Size(2));
                break;
            case RangenType.OuterCircle_InnerCircle:
                (outerRadius, innerRadius) = (Size(1), Size(2));
                break;
            case RangenType.InnerCube:
                (length, width) = (Size(1), Size(2));
                break;
        }

        float Size(int index) => index < cells.Count ? float.Parse(cells[index], CultureInfo.InvariantCulture) : 0;
    }
}
