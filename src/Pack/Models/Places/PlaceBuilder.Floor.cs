using System.Numerics;
using static Harbour.Pack.Scatter;

namespace Harbour.Pack;

/// <summary>
/// The soft ground of a place. Its tones meet in clean lines that cut through the triangles, and the light runs softly over it, so
/// that it looks painted and stays calm below the fighters.
/// </summary>
internal sealed partial class PlaceBuilder
{
    /// <summary>Squares of soft ground that make one part.</summary>
    private const int Patch = 6;

    /// <summary>How wide the lighter lip is with which a worn way or a patch ends.</summary>
    private const float Lip = 0.1f;

    private const float LipLight = 0.08f;

    /// <summary>
    /// "floor main patches way [beyond] step n wide n rise ...": a soft skin of triangles; the way is worn into it. "bands n" lays
    /// the patches in stripes.
    /// </summary>
    private void LayFloor(DescriptionLine line)
    {
        var step = line.Number("step", 0.9f) * (plan.IsSeenLevel ? 1.8f : 1);
        var reach = line.Number("to", line.Has("rise") ? 99 : 1.2f);
        int left = (int)MathF.Floor(low.X / step), across = (int)((high.X - low.X) / step) + 1;
        int back = (int)MathF.Floor(low.Y / step), deep = (int)((high.Y - low.Y) / step) + 1;
        var tones = line.Words.Skip(1).Select(name => work.Palette.Get(name, line)).ToArray();
        var points = new Soil[across + 1, deep + 1];
        Parallel.For(0, across + 1, x =>
        {
            for (var z = 0; z <= deep; z++)
            {
                var moved = new Vector2(Chance(left + x, back + z, 1) - 0.5f, Chance(left + x, back + z, 2) - 0.5f) * 0.6f;
                points[x, z] = SoilAt(line, tones.Length, (new Vector2(left + x, back + z) + moved) * step);
            }
        });

        var patches = new List<(int X, int Z)>();
        for (var x = 0; x < across; x += Patch)
        {
            for (var z = 0; z < deep; z += Patch)
                patches.Add((x, z));
        }

        var laid = new Shape[patches.Count][];
        Parallel.For(0, laid.Length, i => laid[i] = Skins(patches[i].X, patches[i].Z));
        foreach (var skins in laid)
        {
            for (var i = 0; i < skins.Length; i++)
            {
                if (skins[i].Points.Count > 0)
                    AddFlat(skins[i], tones[i], plan.Level(Plan.Flat(skins[i].Points[0])));
            }
        }

        Shape[] Skins(int fromX, int fromZ)
        {
            var skins = new Shape[tones.Length];
            for (var i = 0; i < skins.Length; i++)
                skins[i] = new Shape { Crease = line.Number("crease", 40) };
            for (var x = fromX; x < Math.Min(fromX + Patch, across); x++)
            {
                for (var z = fromZ; z < Math.Min(fromZ + Patch, deep); z++)
                {
                    Soil a = points[x, z], b = points[x, z + 1], c = points[x + 1, z + 1], d = points[x + 1, z];
                    // Moved corners may bend a square inwards: then only one of its diagonals lies within.
                    var isEven = IsUp(a, b, c) && IsUp(a, c, d) && ((left + x + back + z) % 2 == 0 || !IsUp(a, b, d) || !IsUp(b, c, d));
                    Add(a, b, isEven ? c : d);
                    Add(isEven ? a : b, c, d);
                }
            }

            return skins;

            void Add(Soil a, Soil b, Soil c)
            {
                if (MathF.Min(a.Off, MathF.Min(b.Off, c.Off)) < reach)
                    Paint(skins, Cut([a, b, c], soil => reach - soil.Off));
            }
        }
    }

    /// <summary>Cuts a face where one tone ends and the next begins.</summary>
    private static void Paint(Shape[] skins, List<Soil> face)
    {
        for (var tone = skins.Length - 1; tone > 0 && face.Count > 2; tone--)
        {
            var index = tone - 1;
            var rest = Cut(face, soil => -soil.Tones[index]);
            if (rest.Count == face.Count && !face.Exists(soil => soil.Tones[index] > 0))
                continue;
            Fill(skins[tone], Cut(face, soil => soil.Tones[index] - Lip), 0);
            Fill(skins[tone], Cut(Cut(face, soil => soil.Tones[index]), soil => Lip - soil.Tones[index]), LipLight);
            face = rest;
        }

        Fill(skins[0], face, 0);
    }

    private static bool IsUp(Soil a, Soil b, Soil c) => Vector3.Cross(b.At - a.At, c.At - a.At).Y > 0;

    private static void Fill(Shape skin, List<Soil> face, float light)
    {
        for (var i = 2; i < face.Count; i++)
        {
            if (!IsUp(face[0], face[i - 1], face[i]))
                continue; // bent strokes fold a face over its neighbour
            var count = skin.Points.Count;
            skin.Triangle(face[0].At, face[i - 1].At, face[i].At);
            if (skin.Points.Count > count)
                skin.SoftLight.AddRange([face[0].Light + light, face[i - 1].Light + light, face[i].Light + light]);
        }
    }

    /// <summary>
    /// The part of a face where a measure is above 0. Neighbours walk their common edge in opposite ways: both cut it from the
    /// inside, so that they meet in the same point.
    /// </summary>
    private static List<Soil> Cut(List<Soil> face, Func<Soil, float> measure) => Outline.Cut(face, measure, static (a, b, atA, atB) =>
        atA > 0 ? Soil.Between(a, b, atA / (atA - atB)) : Soil.Between(b, a, atB / (atB - atA)));

    private Soil SoilAt(DescriptionLine line, int tones, Vector2 p)
    {
        float off = plan.Off(p), way = plan.Way(p);
        var beyond = tones > 3 ? off - 0.3f : -1;
        var worn = tones > 2
            ? MathF.Min(line.Number("wide", 1.7f) - way - (Noise(p * 0.8f, 5) - 0.5f) * 1.5f, -off - 0.2f - 0.5f * Noise(p * 1.1f, 9)) // round where the ground has corners
            : -1;
        var patch = line.Has("bands")
            ? Stripe((off > 0 ? p.Y : off) / line.Number("bands", 2)) * line.Number("bands", 2)
            : (Noise(p * 0.3f, 8) + 0.18f * Math.Clamp(off + 0.5f, 0, 1) - 0.56f) * 3.5f;

        // The light gathers where one fights.
        var light = (Noise(p * 0.45f, 7) - 0.5f) * 0.24f + (Noise(p * 1.1f, 14) - 0.5f) * 0.08f
            + Math.Clamp(0.1f - way * 0.045f, -0.16f, 0.08f) * Math.Clamp(0.5f - off, 0, 1) - 0.1f * Math.Clamp(off + 0.5f, 0, 1)
            + line.Number("edge", 0.1f) * Math.Clamp(1.4f - MathF.Abs(off) * 2, 0, 1)
            + line.Number("glints") * Math.Clamp(1.5f - MathF.Abs(Noise(p * new Vector2(0.4f, 0.7f), 12) - 0.5f) * 20, 0, 1);
        return new Soil(new Vector3(p.X, Height(p), p.Y), off, light, new Vector3(patch, worn, beyond));

        // Above 0 in every other stripe, by the distance from its edge.
        static float Stripe(float at)
        {
            at = (at / 2 - MathF.Floor(at / 2)) * 2;
            return at < 1 ? MathF.Min(at, 1 - at) : -MathF.Min(at - 1, 2 - at);
        }
    }

    /// <summary>A spot of the floor: distance from the edge, light, and how far inside each further tone it is.</summary>
    private readonly record struct Soil(Vector3 At, float Off, float Light, Vector3 Tones)
    {
        public static Soil Between(Soil a, Soil b, float share) => new(Vector3.Lerp(a.At, b.At, share),
            a.Off + (b.Off - a.Off) * share, a.Light + (b.Light - a.Light) * share, Vector3.Lerp(a.Tones, b.Tones, share));
    }
}
