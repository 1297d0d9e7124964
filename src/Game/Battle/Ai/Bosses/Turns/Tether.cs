using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>A rope or a chain between two places. It hangs, and is taut while somebody pulls.</summary>
/// <param name="model">A stretch of it, along its z axis.</param>
internal sealed class Tether(SceneObject parent, string model, int stretches)
{
    private const float OverGround = 0.06f;

    private readonly float length = Resources.Load<Model>("models/" + model) is { } part ? part.Plain.High.Z - part.Plain.Low.Z : 1;
    private readonly List<SceneObject> parts = [.. Enumerable.Range(0, stretches).Select(_ => new SceneObject(model, parent).LookLike(model))];

    /// <param name="slack">How far it hangs in its middle.</param>
    /// <param name="ground">It doesn't hang lower than this.</param>
    public void Span(Vector3 from, Vector3 to, float slack, float ground)
    {
        for (var n = 0; n < parts.Count; n++)
        {
            var (begins, ends) = (At(n), At(n + 1));
            parts[n].Position = begins;
            parts[n].LookAt(ends);
            parts[n].LocalScale = new Vector3(1, 1, Vector3.Distance(begins, ends) / length);
        }

        Vector3 At(int n)
        {
            var share = (float)n / parts.Count;
            var place = Maths.Arc(from, to, -slack, share);
            return place with { Y = Math.Max(place.Y, ground + OverGround) };
        }
    }

    public void LetGo() => parts.ForEach(static part => part.Destroy());
}
