using System.Numerics;
using Harbour.Engine;

namespace Harbour.Pack;

/// <summary>
/// A soft colour over whatever the ground is made of: light below a lamp, a trodden middle, shade towards the edge. "wash tone out a,b" is full up to
/// a and gone at b, counted in paces from what follows: "around x,z ..." a point or line of the plan, "fights" their middles, "way", "edge" inwards from
/// the edge of the ground, beyond which it soon ends, "lamps" their feet. "share n" is how much it covers, "ragged n" lets its border wander.
/// </summary>
internal sealed class Wash
{
    private readonly Vector3 tone;
    private readonly Func<Vector2, float> measure;
    private readonly Vector2 range;
    private readonly float share;
    private readonly float ragged;
    private readonly int seed;

    private Wash(DescriptionLine line, Vector3 tone, Plan plan, IReadOnlyList<Vector2> lamps)
    {
        this.tone = tone;
        (share, ragged, seed) = (line.Number("share", 0.6f), line.Number("ragged", 0.6f) * Sculptor.Pace, (int)line.Number("seed", 41));
        range = line.Pair("out", 0, 1) * Sculptor.Pace;
        Vector2[] path = line.Has("around") ? [.. line.Rows("around", 2).Select(at => Plan.At(at[0], at[1]))] : [];
        Vector2[] spots = line.Says("fights") ? [.. plan.Fights.Select(static fight => fight.Flat)] : [.. lamps];
        measure = path.Length == 1 ? point => Vector2.Distance(point, path[0])
            : path.Length > 1 ? point => path.Zip(path.Skip(1)).Min(part => Stretches.Distance(point, part.First, part.Second))
            : line.Says("way") ? plan.Way
            : line.Says("edge") ? point => Inwards(-plan.Off(point))
            : spots.Length > 0 ? point => spots.Min(spot => Vector2.Distance(point, spot))
            : static _ => float.MaxValue;

        float Inwards(float deep) => deep < range.X ? range.X + (range.X - deep) * 2 : deep;
    }

    /// <summary>Colours what lies on the ground of finished meshes.</summary>
    public static void Over(IEnumerable<Mesh> meshes, IEnumerable<DescriptionLine> lines, Palette palette, Plan plan, IReadOnlyList<Lamp> lamps)
    {
        Matrix4x4.Invert(SceneWork.ToGame, out var back);
        Vector2[] feet = [.. lamps.Select(lamp => Plan.Flat(Vector3.Transform(lamp.Position, back)))];
        Wash[] washes = [.. lines.Where(static line => line.Kind == "wash").Select(line => new Wash(line, palette.Get(line.Word(1), line).Colour, plan, feet))];
        if (washes.Length == 0)
            return;
        Parallel.ForEach(meshes.Where(static mesh => !mesh.CastsShadow && !mesh.IsWater).SelectMany(Distances.Of).DistinctBy(static mesh => mesh.Vertices), mesh =>
        {
            foreach (ref var vertex in mesh.Vertices.AsSpan())
            {
                if (vertex.Gloss < MeshVertex.GlossByte(0))
                    continue; // it shines by itself
                var point = Plan.Flat(Vector3.Transform(mesh.Origin + new Vector3(vertex.X, vertex.Y, vertex.Z) * mesh.Grain, back));
                var own = new Vector3(vertex.Red, vertex.Green, vertex.Blue) / 255;
                var colour = own;
                foreach (var wash in washes)
                    colour = wash.On(colour, point);
                colour = Vector3.Clamp(colour, Vector3.Zero, Vector3.One) * 255;
                (vertex.Red, vertex.Green, vertex.Blue) = ((byte)colour.X, (byte)colour.Y, (byte)colour.Z);
            }
        });
    }

    private Vector3 On(Vector3 colour, Vector2 point)
    {
        var far = measure(point);
        if (far - ragged > range.Y)
            return colour;
        far += (Scatter.Noise(point * 0.45f, seed) - 0.5f) * 2 * ragged;
        var part = Math.Clamp((range.Y - far) / MathF.Max(0.01f, range.Y - range.X), 0, 1);
        return Vector3.Lerp(colour, tone, share * part * part * (3 - 2 * part));
    }
}
