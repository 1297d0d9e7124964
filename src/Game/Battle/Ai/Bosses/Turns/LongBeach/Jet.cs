using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// Water that shoots out of somewhere: drop after drop, each on its own way from where it came out, so that whoever turns round meanwhile draws it after them, in one piece: each reaches to the one before it. What is in the air
/// comes down, also when no more follows.
/// </summary>
internal sealed class Jet(Func<SceneObject> makes)
{
    /// <summary>They come so soon after each other, fly so long, and rise so high over the straight way.</summary>
    private const float Every = 0.018f, Seconds = 0.38f, Rises = 0.3f;

    /// <summary>They spread as they fly, and no two are alike.</summary>
    private const float Thin = 0.65f, Broad = 1.5f, Differs = 0.25f, Strays = 0.16f;

    private readonly List<Drop> drops = [];
    private Drop? last;
    private Vector3 mouthBefore, endsBefore;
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
        if (nextAt < Time.Seconds - Time.Delta)
            (nextAt, last, mouthBefore, endsBefore) = (Time.Seconds - Time.Delta, null, mouth, ends); // it has only begun
        for (; nextAt <= Time.Seconds; nextAt += Every)
        {
            var share = 1 - (Time.Seconds - nextAt) / Math.Max(Time.Delta, Every);
            var stray = new Vector3(Looks.Range(-Strays, Strays), 0, Looks.Range(-Strays, Strays));
            var drop = drops.Find(static one => !one.Object.Active) ?? Make();
            drop.Begin(Maths.Lerp(mouthBefore, mouth, share), Maths.Lerp(endsBefore, ends, share) + stray, nextAt, strength * (1 + Looks.Range(-Differs, Differs)), last);
            last = drop;
        }

        (mouthBefore, endsBefore) = (mouth, ends);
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
        private float since, size, begunBefore;
        private Drop? before;

        public void Begin(Vector3 mouth, Vector3 ends, float at, float large, Drop? follows)
        {
            (from, to, since, size, before, begunBefore) = (mouth, ends, at, large, follows, follows == null ? 0 : follows.since);
            Object.Active = true;
            OnFrame();
        }

        protected override void OnFrame()
        {
            const float ahead = 0.05f, overlaps = 2.2f;
            var gone = (Time.Seconds - since) / Seconds;
            var (here, wide) = (At(gone), size * Maths.Lerp(Thin, Broad, gone));
            var isLed = before != null && before.since == begunBefore && gone < 1; // or it has come down, and is another one now
            var way = (isLed ? before!.At(Math.Min(1, (Time.Seconds - begunBefore) / Seconds)) : At(gone + ahead)) - here;
            (Object.Position, Object.Rotation, Object.LocalScale) = (here, Maths.LookRotation(way, Vector3.UnitY), new Vector3(wide, wide, isLed ? Math.Max(wide, overlaps * way.Length()) : wide));
            Object.Active = gone < 1;
        }

        /// <summary>Ever faster down to the ground.</summary>
        private Vector3 At(float gone) => Vector3.Lerp(from, to, gone) with { Y = Maths.Lerp(from.Y, to.Y, gone * gone) + 4 * Rises * gone * (1 - gone) };
    }
}
