using System.Numerics;

namespace Harbour.Engine;

// What one sees of bodies behind each other, shape by shape, as they are drawn now: for who measures.
public sealed partial class ModelRenderer
{
    /// <summary>Of so many places all over a body one tells how much of it is hidden.</summary>
    private const int Samples = 48;

    /// <summary>Where all of its head is, with hair and hat.</summary>
    public IEnumerable<Vector3> HeadShape
    {
        get
        {
            if (model == null)
                return [];
            var head = model.Skeleton is { HasFace: true } skeleton ? skeleton.Face.On : Bone.Head;
            return Corners(model).Where(corner => corner.Bone == head).Select(static corner => corner.At);
        }
    }

    /// <summary>Its eyes and its mouth as they are drawn now, a finger's breadth before its face. Who has neither has a head.</summary>
    public IReadOnlyList<Vector3> Looks
    {
        get
        {
            const float before = 0.02f; // of its height
            if (model == null)
                return [];
            var (eyes, way) = Eyes;
            if (!model.Skeleton.HasFace)
                return [eyes];
            var (face, ahead) = (model.Skeleton.Face, way * (before * model.Plain.High.Y * Object.WorldScale.Y));
            var mouth = face.HasMouth ? face.Mouth : face.Smile;
            ReadOnlySpan<Vector3> parts = mouth == default ? [face.RightEye, face.LeftEye] : [face.RightEye, face.LeftEye, mouth];
            var seen = new Vector3[parts.Length];
            for (var i = 0; i < parts.Length; i++)
                seen[i] = Vector3.Transform(parts[i], DrawnAt(face.On)) + ahead;
            return seen;
        }
    }

    /// <summary>How many of its eyes a brim, a snout, an arm or whatever else is its own hides from whoever looks from there. What touches an eye hides nothing: lashes, a nose, a cheek.</summary>
    public int HidesOwnEyes(Vector3 eye)
    {
        const float touches = 0.7f; // widths between the eyes
        if (Looks is not [var right, var left, ..])
            return 0;
        var free = new List<Vector3> { right, left }.ConvertAll(at => at + Vector3.Normalize(eye - at) * (touches * Vector3.Distance(right, left)));
        Hide(free, eye);
        return 2 - free.Count;
    }

    /// <summary>The share of another body that this one hides from whoever looks from there.</summary>
    public float Hides(ModelRenderer other, Vector3 eye)
    {
        if (model == null || other.model == null)
            return 0;
        var body = other.Corners(other.model).Select(static corner => corner.At).ToArray();
        var step = Math.Max(1, body.Length / Samples);
        var places = body.Where((_, i) => i % step == 0).ToList();
        var count = places.Count;
        Hide(places, eye);
        return 1 - (float)places.Count / count;
    }

    /// <summary>Takes away those places which it hides from whoever looks from there.</summary>
    public void Hide(List<Vector3> places, Vector3 eye)
    {
        if (model == null || places.Count == 0)
            return;
        var ahead = Vector3.Normalize(places.Aggregate(static (all, place) => all + place) / places.Count - eye);
        var right = Vector3.Normalize(Vector3.Cross(Vector3.UnitY, ahead));
        var up = Vector3.Cross(ahead, right);
        var (low, high) = (new Vector3(float.MaxValue), new Vector3(float.MinValue));
        foreach (var place in places)
            (low, high) = (Vector3.Min(low, Seen(place)), Vector3.Max(high, Seen(place)));
        var (own, triangles) = (Corners(model).Select(corner => Seen(corner.At)).ToArray(), model.Plain.Triangles);
        for (var i = 0; i < triangles.Length && places.Count > 0; i += 3)
        {
            var (a, b, c) = (own[triangles[i]], own[triangles[i + 1]], own[triangles[i + 2]]);
            var (least, most) = (Vector3.Min(a, Vector3.Min(b, c)), Vector3.Max(a, Vector3.Max(b, c)));
            if (least.Z > 0 && least.Z < high.Z && least.X < high.X && most.X > low.X && least.Y < high.Y && most.Y > low.Y)
                places.RemoveAll(place => IsBehind(Seen(place), a, b, c));
        }

        Vector3 Seen(Vector3 at)
        {
            var deep = Vector3.Dot(at - eye, ahead);
            return new Vector3(Vector3.Dot(at - eye, right) / deep, Vector3.Dot(at - eye, up) / deep, deep);
        }

        static bool IsBehind(Vector3 place, Vector3 a, Vector3 b, Vector3 c)
        {
            var (first, second, third) = (Side(place, a, b), Side(place, b, c), Side(place, c, a));
            return (first >= 0 && second >= 0 && third >= 0 || first <= 0 && second <= 0 && third <= 0)
                && (first + second + third) / (first / c.Z + second / a.Z + third / b.Z) < place.Z; // as deep as the triangle lies right there
        }

        static float Side(Vector3 place, Vector3 from, Vector3 to) => (to.X - from.X) * (place.Y - from.Y) - (to.Y - from.Y) * (place.X - from.X);
    }
}
