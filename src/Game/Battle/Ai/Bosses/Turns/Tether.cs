using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>A rope or a chain between two places. It hangs, and is taut while somebody pulls.</summary>
/// <param name="model">A stretch of it, along its z axis.</param>
internal sealed class Tether(SceneObject parent, string model, int stretches)
{
    private const float OverGround = 0.06f;

    /// <summary>From one stretch to the next. What sticks out behind its beginning reaches as far into the stretch before it: links hang in each other.</summary>
    private readonly float length = Resources.Load<Model>("models/" + model) is { } part ? part.Plain.High.Z + part.Plain.Low.Z : 1;
    private readonly List<SceneObject> parts = [.. Enumerable.Range(0, stretches).Select(_ => new SceneObject(model, parent).LookLike(model))];

    /// <param name="slack">How far it hangs in its middle. A taut one has links that are as long as they are, and as many as it takes.</param>
    /// <param name="ground">It doesn't hang lower than this.</param>
    public void Span(Vector3 from, Vector3 to, float slack, float ground) => Lay(slack > 0 ? parts.Count : CountFor(Vector3.Distance(from, to)), share => Hanging(from, to, slack, ground, share));

    /// <summary>It is swung, and its middle is so far off the straight way.</summary>
    public void Bow(Vector3 from, Vector3 to, Vector3 bow, float ground) => Lay(parts.Count, share =>
    {
        var place = Vector3.Lerp(from, to, share) + bow * (4 * share * (1 - share));
        return place with { Y = Math.Max(place.Y, ground + OverGround) };
    });

    /// <summary>It goes through several places, and hangs up to the first. Its links stay as long as they are: what is too much of it isn't seen.</summary>
    public void Thread(Vector3 from, IReadOnlyList<Vector3> places, float slack, float ground)
    {
        var ends = new float[places.Count];
        for (var n = 0; n < ends.Length; n++)
            ends[n] = n == 0 ? Vector3.Distance(from, places[0]) : ends[n - 1] + Vector3.Distance(places[n - 1], places[n]);
        Lay(CountFor(ends[^1]), At);

        Vector3 At(float share)
        {
            var far = share * ends[^1];
            var n = Math.Min(Array.FindIndex(ends, end => far <= end) is >= 0 and var found ? found : ends.Length, ends.Length - 1);
            return n == 0 ? Hanging(from, places[0], slack, ground, far / ends[0]) : Vector3.Lerp(places[n - 1], places[n], (far - ends[n - 1]) / (ends[n] - ends[n - 1]));
        }
    }

    private int CountFor(float far) => Math.Min(Math.Max(1, (int)MathF.Round(far / length)), parts.Count);

    private static Vector3 Hanging(Vector3 from, Vector3 to, float slack, float ground, float share)
    {
        var place = Vector3.Lerp(from, to, share) - Vector3.UnitY * (4 * slack * share * (1 - share));
        return place with { Y = Math.Max(place.Y, ground + OverGround) };
    }

    private void Lay(int count, Func<float, Vector3> at)
    {
        for (var n = 0; n < parts.Count; n++)
        {
            parts[n].Active = n < count;
            if (n >= count)
                continue;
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
