using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// Water that shoots out of somewhere: drop after drop, each on its own way from where it came out, so that whoever turns round meanwhile draws it after them. What is in the air comes down, also when no more follows.
/// </summary>
internal sealed class Jet(Func<SceneObject> makes)
{
    /// <summary>They come so soon after each other, fly so long, and rise so high over the straight way.</summary>
    private const float Every = 0.018f, Seconds = 0.38f, Rises = 0.3f;

    /// <summary>They spread as they fly, and no two are alike.</summary>
    private const float Thin = 0.65f, Broad = 1.5f, Differs = 0.25f, Strays = 0.16f;

    private readonly List<Drop> drops = [];
    private float nextAt;

    /// <summary>There it comes down.</summary>
    public Vector3 Ends { get; private set; }

    /// <summary>It goes on for another frame.</summary>
    /// <param name="mouth">There it comes out.</param>
    /// <param name="ends">And there it would come down, if it stayed so.</param>
    /// <param name="strength">1 is all that there is.</param>
    public void Flow(Vector3 mouth, Vector3 ends, float strength)
    {
        Ends = ends;
        for (nextAt = Math.Max(nextAt, Time.Seconds - Time.Delta); nextAt <= Time.Seconds; nextAt += Every)
        {
            var stray = new Vector3(Looks.Range(-Strays, Strays), 0, Looks.Range(-Strays, Strays));
            var drop = drops.Find(static one => !one.Object.Active) ?? Make();
            drop.Begin(mouth, ends + stray, nextAt, strength * (1 + Looks.Range(-Differs, Differs)));
        }
    }

    public void Clear() => drops.ForEach(static drop => drop.Alive()?.Object.Destroy(Seconds));

    private Drop Make()
    {
        var thing = makes();
        thing.GetComponent<ModelRenderer>()!.CastsShadow = false;
        drops.Add(thing.AddComponent<Drop>());
        return drops[^1];
    }

    private sealed class Drop : Component
    {
        private Vector3 from, to;
        private float since, size;

        public void Begin(Vector3 mouth, Vector3 ends, float at, float large)
        {
            (from, to, since, size) = (mouth, ends, at, large);
            Object.Active = true;
            OnFrame();
        }

        protected override void OnFrame()
        {
            const float ahead = 0.05f;
            var gone = (Time.Seconds - since) / Seconds;
            var (here, next) = (At(gone), At(gone + ahead));
            (Object.Position, Object.Rotation, Object.LocalScale) = (here, Maths.LookRotation(next - here, Vector3.UnitY), new Vector3(size * Maths.Lerp(Thin, Broad, gone)));
            Object.Active = gone < 1;
        }

        /// <summary>Ever faster down to the ground.</summary>
        private Vector3 At(float gone) => Vector3.Lerp(from, to, gone) with { Y = Maths.Lerp(from.Y, to.Y, gone * gone) + 4 * Rises * gone * (1 - gone) };
    }
}
