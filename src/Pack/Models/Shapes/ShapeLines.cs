using System.Numerics;
using Harbour.Engine;

namespace Harbour.Pack;

/// <summary>
/// Reads shapes from lines such as "head ball skin at 0,.25,0 size .5 both": the bone or "root" first, then the kind, then the
/// tone. With the word "front" it lies against a wall: nobody sees its back, nor its edges from far away.
/// </summary>
internal static class ShapeLines
{
    /// <summary>Below this fineness small bevels are left out: nobody sees them.</summary>
    private const float WithoutSmallBevels = 0.7f;

    /// <summary>Below this fineness four sides are enough for what is round.</summary>
    private const float SmallUnits = 0.5f;

    /// <summary>From far away blocks smaller than this have no visible bevels; those of larger ones bend the light on their faces.</summary>
    private const float FarBlock = 1.1f;

    /// <param name="line">The line.</param>
    /// <param name="detail">How finely it is cut: 1 for portraits, 0.6 for battles, less for who is small in the picture.</param>
    /// <param name="isFar">For who sees it from far away: without bevels and round ends.</param>
    /// <param name="bends">It is cloth: a plate has a row wherever it bends.</param>
    public static Shape Read(DescriptionLine line, float detail, bool isFar = false, bool bends = false)
    {
        var size = line.Vector("size", Vector3.One);
        var shape = line.Word(1) switch
        {
            "box" => Shape.Box(size, line.Pair("top", 1, 1), Bevel(line.Number("bevel", 0.03f))),
            "ball" => Shape.Ball(size, line.Number("square"), Sides(10)),
            "rock" => Shape.Box(size, line.Pair("top", 0.75f, 0.75f),
                MathF.Min(size.X, MathF.Min(size.Y, size.Z)) * line.Number("bevel", 0.24f),
                line.Number("rough", 0.3f), (int)line.Number("seed", 1)),
            "tube" => Tube(),
            "lathe" => Shape.Lathe(line.Rows("rows", 2), Sides(10), line.Number("depth", 1), line.Number("crease", 40),
                line.Number("jag")),
            "plate" => Shape.Plate(bends ? Finer(line.Rows("rows", 2)) : line.Rows("rows", 2), line.Number("thick", 0.04f), line.Number("edge", 0.3f),
                line.Number("bend"), line.Number("lean")),
            "pool" => Shape.Pool(size, Sides(30), (int)line.Number("seed", 1)),
            var other => throw line.Mistake($"there is no shape \"{other}\""),
        };
        if (line.Word(1) == "rock")
            shape.Crease = 12;
        if (line.Has("crease"))
            shape.Crease = line.Number("crease");
        return line.Says("front") ? shape.Facing(isFar ? 0.01f : -0.5f) : shape;

        Shape Tube()
        {
            var path = line.Rows("path", 4);
            return path.Length < 2
                ? throw line.Mistake("a tube needs two points")
                : Shape.Tube(path, Sides(7), line.Number("flat", 1),
                    (int)line.Number("steps", path.Length > 2 && detail == 1 ? 2 : 1), !isFar);
        }

        int Sides(int or) => Math.Max(Math.Min(detail < SmallUnits ? 4 : 5, or), (int)MathF.Round(line.Number("sides", or) * detail));

        float Bevel(float bevel) =>
            detail < WithoutSmallBevels && bevel < 0.045f || isFar && MathF.Max(size.X, MathF.Max(size.Y, size.Z)) < FarBlock ? 0 : bevel;
    }

    private static float[][] Finer(float[][] rows)
    {
        const float most = 0.1f;
        var finer = new List<float[]> { rows[0] };
        foreach (var (from, to) in rows.Zip(rows.Skip(1)))
        {
            var parts = Math.Max(1, (int)MathF.Ceiling(MathF.Abs(to[1] - from[1]) / most));
            for (var part = 1; part <= parts; part++)
                finer.Add([.. Enumerable.Range(0, Math.Max(from.Length, to.Length)).Select(i => Maths.Lerp(from.ElementAtOrDefault(i), to.ElementAtOrDefault(i), (float)part / parts))]);
        }

        return [.. finer];
    }

    /// <summary>
    /// Where it stands: "at", "turn"; "times n step v" repeats it, each in a slightly other tone; "both" mirrors it.
    /// </summary>
    public static IEnumerable<(Matrix4x4 Place, float Light)> PlacesOf(DescriptionLine line)
    {
        var times = (int)line.Number("times", 1);
        for (var i = 0; i < times; i++)
        {
            var place = Turn(line.Vector("turn")) * Matrix4x4.CreateTranslation(line.Vector("at") + line.Vector("step") * i);
            var light = times > 1 ? (i * 0.618f % 1 - 0.5f) * 0.2f : 0;
            yield return (place, light);
            if (line.Says("both"))
                yield return (place * Matrix4x4.CreateScale(-1, 1, 1), light);
        }
    }

    /// <summary>Degrees about x, y and z.</summary>
    public static Matrix4x4 Turn(Vector3 degrees) =>
        Matrix4x4.CreateFromYawPitchRoll(degrees.Y * MathF.PI / 180, degrees.X * MathF.PI / 180, degrees.Z * MathF.PI / 180);
}
