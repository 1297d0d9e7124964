using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// A rope or a chain, tied to whatever its ends say: each picture lays it anew between them, as one sees them there. It hangs, and is taut while somebody pulls.
/// </summary>
internal sealed class Tether
{
    private const float OverGround = 0.06f;
    private static readonly Vector3 Ring = new(0, 0.54f, 0);

    /// <summary>From one stretch to the next. What sticks out behind its beginning reaches as far into the stretch before it: links hang in each other.</summary>
    private readonly float length;
    private readonly List<SceneObject> parts;
    private Func<(float Length, Func<float, Vector3> At)>? line;
    private int count;

    /// <param name="model">A stretch of it, along its z axis.</param>
    public Tether(SceneObject parent, string model, int stretches)
    {
        length = Resources.Load<Model>("models/" + model) is { } part ? part.Plain.High.Z + part.Plain.Low.Z : 1;
        parts = [.. Enumerable.Range(0, stretches).Select(_ => new SceneObject(model, parent).LookLike(model))];
        for (var n = 0; n < parts.Count; n++)
            parts[n].GetComponent<ModelRenderer>()!.Sits = n == 0 ? Follow : static () => { }; // the first is drawn first, and takes the others along
    }

    /// <summary>In both hands of whoever holds it.</summary>
    public static Func<Vector3> InHands(SceneObject one) => Seen(one, static body => (body.DrawnAt(Bone.HandL).Translation + body.DrawnAt(Bone.HandR).Translation) / 2);

    /// <summary>Anchors have it in the ring on their heads.</summary>
    public static Func<Vector3> InRing(SceneObject anchor) => On(anchor, Bone.Hips, Ring);

    /// <param name="at">Seen from the bone.</param>
    public static Func<Vector3> On(SceneObject one, Bone bone, Vector3 at = default) => Seen(one, body => Vector3.Transform(at, body.DrawnAt(bone)));

    /// <summary>As one sees them. Whoever is gone has left it where it was.</summary>
    private static Func<Vector3> Seen(SceneObject one, Func<ModelRenderer, Vector3> place)
    {
        var (body, last) = (one.GetComponent<ModelRenderer>()!, one.Position);
        return () => body == null || !body.Object.ActiveInTree ? last : last = place(body);
    }

    /// <param name="slack">How far it hangs in its middle. A taut one has links that are as long as they are, and as many as it takes.</param>
    /// <param name="ground">It doesn't hang lower than this.</param>
    public void Span(Func<Vector3> from, Func<Vector3> to, float slack, float ground) => Thread(from, [to], slack, ground, isWhole: slack > 0);

    /// <summary>It is swung, and its middle is so far off the straight way.</summary>
    public void Bow(Func<Vector3> from, Func<Vector3> to, Vector3 bow, float ground) => Lay(() =>
    {
        var (begins, ends) = (from(), to());
        return (float.MaxValue, share =>
        {
            var place = Vector3.Lerp(begins, ends, share) + bow * (4 * share * (1 - share));
            return place with { Y = Math.Max(place.Y, ground + OverGround) };
        });
    });

    /// <summary>It goes through several places, and hangs up to the first. Its links stay as long as they are: what is too much of it isn't seen.</summary>
    /// <param name="isWhole">All of it is seen all the same.</param>
    public void Thread(Func<Vector3> from, IReadOnlyList<Func<Vector3>> through, float slack, float ground, bool isWhole = false) => Lay(() =>
    {
        var (begins, places, ends) = (from(), new Vector3[through.Count], new float[through.Count]);
        for (var n = 0; n < ends.Length; n++)
        {
            places[n] = through[n]();
            ends[n] = n == 0 ? Vector3.Distance(begins, places[0]) : ends[n - 1] + Vector3.Distance(places[n - 1], places[n]);
        }

        return (isWhole ? float.MaxValue : ends[^1], At);

        Vector3 At(float share)
        {
            var far = share * ends[^1];
            var n = Math.Min(Array.FindIndex(ends, end => far <= end) is >= 0 and var found ? found : ends.Length, ends.Length - 1);
            return n == 0 ? Hanging(begins, places[0], slack, ground, ends[0] > 0 ? far / ends[0] : 0) : Vector3.Lerp(places[n - 1], places[n], (far - ends[n - 1]) / (ends[n] - ends[n - 1]));
        }
    });

    private static Vector3 Hanging(Vector3 from, Vector3 to, float slack, float ground, float share)
    {
        var place = Vector3.Lerp(from, to, share) - Vector3.UnitY * (4 * slack * share * (1 - share));
        return place with { Y = Math.Max(place.Y, ground + OverGround) };
    }

    private void Lay(Func<(float Length, Func<float, Vector3> At)> along)
    {
        line = along;
        count = (int)MathF.Min(parts.Count, MathF.Max(1, MathF.Round(along().Length / length)));
        for (var n = 0; n < parts.Count; n++)
            parts[n].Active = n < count;
        Follow();
    }

    private void Follow()
    {
        if (line?.Invoke().At is not { } at)
            return;
        for (var n = 0; n < parts.Count && n < count; n++)
        {
            var (begins, ends) = (at((float)n / count), at((n + 1f) / count));
            parts[n].Position = begins;
            parts[n].LookAt(ends);
            parts[n].LocalScale = new Vector3(1, 1, Vector3.Distance(begins, ends) / length);
        }
    }

    public void LetGo()
    {
        parts.ForEach(static part => part.Destroy());
        parts.Clear();
    }
}
