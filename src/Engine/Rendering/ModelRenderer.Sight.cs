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
            return Drawn(model).Where(corner => corner.Bone == head).Select(static corner => corner.At);
        }
    }

    /// <summary>The share of another body that this one hides from whoever looks from there.</summary>
    public float Hides(ModelRenderer other, Vector3 eye)
    {
        if (model == null || other.model == null)
            return 0;
        var ahead = Vector3.Normalize(other.Foot - eye);
        var right = Vector3.Normalize(Vector3.Cross(Vector3.UnitY, ahead));
        var up = Vector3.Cross(ahead, right);
        var body = other.Drawn(other.model).Select(corner => Seen(corner.At)).ToArray();
        var step = Math.Max(1, body.Length / Samples);
        var places = body.Where((_, i) => i % step == 0).ToList();
        var (count, low, high) = (places.Count, new Vector3(float.MaxValue), new Vector3(float.MinValue));
        foreach (var place in places)
            (low, high) = (Vector3.Min(low, place), Vector3.Max(high, place));
        var (own, triangles) = (Drawn(model).Select(corner => Seen(corner.At)).ToArray(), model.Plain.Triangles);
        for (var i = 0; i < triangles.Length && places.Count > 0; i += 3)
        {
            var (a, b, c) = (own[triangles[i]], own[triangles[i + 1]], own[triangles[i + 2]]);
            var (least, most) = (Vector3.Min(a, Vector3.Min(b, c)), Vector3.Max(a, Vector3.Max(b, c)));
            if (least.Z > 0 && least.Z < high.Z && least.X < high.X && most.X > low.X && least.Y < high.Y && most.Y > low.Y)
                places.RemoveAll(place => place.Z > most.Z && IsWithin(place, a, b, c));
        }

        return 1 - (float)places.Count / count;

        Vector3 Seen(Vector3 at)
        {
            var deep = Vector3.Dot(at - eye, ahead);
            return new Vector3(Vector3.Dot(at - eye, right) / deep, Vector3.Dot(at - eye, up) / deep, deep);
        }

        static bool IsWithin(Vector3 place, Vector3 a, Vector3 b, Vector3 c) =>
            Side(place, a, b) is var first && Side(place, b, c) is var second && Side(place, c, a) is var third && (first >= 0 && second >= 0 && third >= 0 || first <= 0 && second <= 0 && third <= 0);

        static float Side(Vector3 place, Vector3 from, Vector3 to) => (to.X - from.X) * (place.Y - from.Y) - (to.Y - from.Y) * (place.X - from.X);
    }

    private IEnumerable<(Bone Bone, Vector3 At)> Drawn(Model body)
    {
        if (shownAt != Time.Seconds)
            Update();
        return Corners(body);
    }
}
