using System.Numerics;

namespace Harbour.Engine;

// Somebody is known from afar by one shape in a few tones, whatever they have put on.
public sealed partial class Model
{
    private readonly Dictionary<int, Mesh> uniforms = [];
    private List<Patch>? clothes;

    /// <summary>
    /// One of the <see cref="Things"/> as part of what somebody wears anyway: in the tone of the clothes that it lies on, lighter and darker where its own tones are. On hands, at feet and at a hip it is smaller, too.
    /// What is on a head stays as it is.
    /// </summary>
    public Mesh? Uniform(int thing)
    {
        if (!uniforms.TryGetValue(thing, out var shape) && Worn(thing) is { } own)
            uniforms[thing] = shape = own.Vertices.All(static corner => corner.Bone == (int)Bone.Head) ? own : InOwnTones(own);
        return shape;
    }

    private Mesh InOwnTones(Mesh own)
    {
        const float least = 0.7f, most = 1.4f, lit = 1.25f, small = 0.78f, joins = 0.35f;
        clothes ??= Clothes();
        var (corners, bones) = ((MeshVertex[])own.Vertices.Clone(), new Matrix4x4[Skeleton.CarrierCount]);
        Skeleton.Solve(Stance, bones);
        foreach (var part in corners.Index().GroupBy(static corner => corner.Item.Bone))
        {
            var (centre, light) = (Vector3.Zero, 0f);
            foreach (var (_, corner) in part)
            {
                centre += new Vector3(corner.X, corner.Y, corner.Z) / part.Count();
                light += LightOf(corner) / part.Count();
            }

            var tone = lit * ToneAt(Vector3.Transform(own.Origin + centre * own.Grain, bones[part.Key]));
            foreach (var (i, _) in part)
            {
                ref var corner = ref corners[i];
                if ((Bone)corner.Bone is Bone.HandR or Bone.HandL or Bone.ForeR or Bone.ForeL or Bone.FootR or Bone.FootL or Bone.Cape)
                    (corner.X, corner.Y, corner.Z) = (Nearer(corner.X, centre.X), Nearer(corner.Y, centre.Y), Nearer(corner.Z, centre.Z));
                var shade = Vector3.Lerp(new Vector3(corner.Red, corner.Green, corner.Blue), tone * Math.Clamp(MathF.Sqrt(LightOf(corner) / MathF.Max(1, light)), least, most), joins);
                (corner.Red, corner.Green, corner.Blue) = (Byte(shade.X), Byte(shade.Y), Byte(shade.Z));
            }
        }

        return new Mesh(own.Origin, own.Grain, corners, own.Triangles) { Low = own.Low, High = own.High, CastsShadow = own.CastsShadow, IsWater = own.IsWater };

        static ushort Nearer(ushort at, float centre) => (ushort)Maths.Lerp(centre, at, small);
        static byte Byte(float value) => (byte)Math.Clamp(value, 0, 255);
    }

    /// <summary>That of its own colours which most of the clothes around a place have.</summary>
    private Vector3 ToneAt(Vector3 place)
    {
        const float near = 0.15f;
        return clothes!.GroupBy(static patch => patch.Tone)
            .MaxBy(tone => tone.Sum(patch => patch.Area / MathF.Pow(near + Vector3.Distance(patch.At, place), 4)))?.Key ?? new Vector3(128);
    }

    /// <summary>Its clothes, each patch in the tone of all that are alike but for their shade. What little is of another colour, a buckle or a strap, doesn't count, and skin doesn't either.</summary>
    private List<Patch> Clothes()
    {
        const float much = 0.12f;
        var (bones, all) = (new Matrix4x4[Skeleton.CarrierCount], new List<(Bone On, Patch Patch)>());
        Skeleton.Solve(Stance, bones);
        for (var i = 0; i < Plain.Triangles.Length; i += 3)
        {
            var corner = Plain.Vertices[Plain.Triangles[i]];
            Vector3 a = At(i), b = At(i + 1), c = At(i + 2);
            all.Add(((Bone)corner.Bone, new Patch((a + b + c) / 3, Vector3.Cross(b - a, c - a).Length() / 2, new Vector3(corner.Red, corner.Green, corner.Blue))));
        }

        var eyes = Vector3.Transform((Skeleton.Face.RightEye + Skeleton.Face.LeftEye) / 2, bones[(int)Skeleton.Face.On]);
        var skin = all.Where(one => one.On == Skeleton.Face.On).Select(static one => one.Patch).DefaultIfEmpty().MinBy(patch => Vector3.Distance(patch.At, eyes)).Tone;
        var colours = new List<List<Patch>>();
        foreach (var (_, patch) in all.Where(one => one.On is not (Bone.Head or Bone.Hair or Bone.HandR or Bone.HandL or Bone.Pet) && (int)one.On < Countenance.Right && !AreAlike(one.Patch.Tone, skin)).OrderByDescending(static one => one.Patch.Area))
        {
            if (colours.Find(colour => AreAlike(colour[0].Tone, patch.Tone)) is { } known)
                known.Add(patch);
            else
                colours.Add([patch]);
        }

        var least = much * colours.Sum(AreaOf);
        return [.. colours.Where(colour => AreaOf(colour) > least).SelectMany(static colour =>
        {
            var tone = colour.Aggregate(Vector3.Zero, static (sum, patch) => sum + patch.Tone * patch.Area) / AreaOf(colour);
            return colour.Select(patch => patch with { Tone = tone });
        })];

        static float AreaOf(List<Patch> colour) => colour.Sum(static patch => patch.Area);

        Vector3 At(int i) => Vector3.Transform(Plain.At(i), bones[Plain.Vertices[Plain.Triangles[i]].Bone]);

        static bool AreAlike(Vector3 one, Vector3 other) => Vector3.Distance(Vector3.Normalize(one), Vector3.Normalize(other)) < 0.15f;
    }

    private static float LightOf(in MeshVertex corner) => 0.3f * corner.Red + 0.59f * corner.Green + 0.11f * corner.Blue;

    private readonly record struct Patch(Vector3 At, float Area, Vector3 Tone);
}
