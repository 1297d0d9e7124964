using Harbour.Engine;

namespace Harbour.Game;

/// <summary>The two rows in which five heroes stand on a court: two in front as the court has it, or three.</summary>
internal static class CourtRows
{
    /// <summary>With three in front, the court's rows change places.</summary>
    /// <param name="places">Where everybody stands, by their seats.</param>
    /// <param name="rows">The side's places as the court has them: two in front, three behind.</param>
    /// <param name="first">The side's first seat.</param>
    public static void Place(SceneObject[] places, bool hasThreeInFront, SceneObject[] rows, int first)
    {
        if (!hasThreeInFront || rows is not [var a, var b, var c, var d, var e])
            return;
        var (front, back) = (a.LocalPosition.Z, c.LocalPosition.Z);
        foreach (var (place, depth, at) in (ReadOnlySpan<(SceneObject, float, int)>)[(c, front, 0), (d, front, 1), (e, front, 2),
            (a, back, 3), (b, back, 4)])
        {
            place.LocalPosition = place.LocalPosition with { Z = depth };
            places[first + at] = place;
        }
    }
}
