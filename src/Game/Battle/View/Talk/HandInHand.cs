using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>A chain from both hands of whoever speaks to the hand of their neighbour on each side, and on to the next: all stand in one row, and nobody who speaks is the last link.</summary>
internal sealed class HandInHand : Component
{
    public const string Chain = "chain_links";

    private const int Stretches = 5;

    /// <summary>It comes out of the speaker's hands, and hangs so far in its middle.</summary>
    private const float Seconds = 0.5f, Hangs = 0.3f;

    private readonly List<(Func<Vector3> From, ModelRenderer To, Tether Links)> chains = [];
    private ModelRenderer speaker = null!;
    private float since;

    public static HandInHand Begin(ModelRenderer speaker, IEnumerable<ModelRenderer> others)
    {
        var made = new SceneObject("Hand in hand", speaker.Object.Parent).AddComponent<HandInHand>();
        (made.speaker, made.since) = (speaker, Time.RealSeconds);
        var left = speaker.LeftHand - speaker.RightHand;
        var bodies = SceneBaseManager.instance.Alive()?.GetComponent<Bodies>().Alive();
        if (bodies != null && ThirdCamera.instance.Alive() is { } camera)
            bodies.JoinHands(speaker, others, camera.IntoPicture);
        var sides = others.Where(one => one != speaker).ToLookup(one => Vector3.Dot(Seat(one) - speaker.Foot, left) > 0);
        foreach (var side in sides)
        {
            var from = side.Key ? () => speaker.LeftHand : (Func<Vector3>)(() => speaker.RightHand);
            foreach (var next in side.OrderBy(one => Vector3.Distance(Seat(one), speaker.Foot)))
            {
                made.chains.Add((from, next, new Tether(made.Object, Chain, Stretches)));
                from = () => next == null ? default : Vector3.Dot(next.LeftHand - next.RightHand, next.Foot - speaker.Foot) > 0 ? next.LeftHand : next.RightHand;
            }
        }

        return made;

        Vector3 Seat(ModelRenderer one) => bodies == null ? one.Foot : bodies.SeatOf(one.Object);
    }

    public void LetGo()
    {
        chains.ForEach(static chain => chain.Links.LetGo());
        Object.Destroy();
    }

    protected override void OnLateFrame()
    {
        if (speaker == null)
            return;
        var share = Maths.Smooth(Math.Min(1, (Time.RealSeconds - since) / Seconds));
        foreach (var (from, to, links) in chains)
        {
            if (to == null)
                continue;
            var hand = Vector3.Distance(to.LeftHand, from()) < Vector3.Distance(to.RightHand, from()) ? to.LeftHand : to.RightHand;
            links.Span(from, () => Vector3.Lerp(from(), hand, share), Hangs * share, speaker.Foot.Y);
        }
    }
}
