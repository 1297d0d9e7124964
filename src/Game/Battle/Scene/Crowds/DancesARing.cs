using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>They have found out what hands are for: they dance in a ring, around whoever steers, and ever faster. Whoever strikes one of them has the ring break, and all fly off.</summary>
internal sealed class DancesARing : CrowdAct
{
    /// <summary>So far they are from its middle, which comes along with the hero.</summary>
    private const float Wide = 2.2f, Follows = 4.5f, Amidst = 1.4f, Waits = 2.6f, Tall = 1.45f;

    /// <summary>How fast they go round at first, in radians, and how much faster with each second.</summary>
    private const float Pace = 0.8f, Faster = 0.5f, Fastest = 3;

    private const int Stretches = 3;

    /// <summary>Whoever is further from the next has no hand to hold yet.</summary>
    private const float ArmsLength = 2.6f;

    private const float Slack = 0.15f, SingsEvery = 2.6f, Hops = 0.25f, HopPace = 9;

    /// <summary>They let go one after another, and fly on the way they were dancing.</summary>
    private const float Next = 0.09f, Onwards = 0.6f, Ends = 2.2f;

    private readonly List<Tether> chains = [];
    private Vector3 middle;
    private SceneObject center = null!;
    private float turned;
    private bool isAround;

    /// <summary>One goes into their midst first, where one sees them all fly; who shoots needn't.</summary>
    protected override SceneObject? Goal => isAround ? base.Goal : center;

    protected override string? Tip => isAround ? "BreakTheRing" : null;

    protected override int Least => 4;

    public override int AtMost => 7;

    protected override void Begin()
    {
        middle = Middle;
        center = Mark(middle);
        Grow(Crowd, Tall);
        for (var n = 0; n < Crowd.Count; n++)
            Put(Crowd[n], middle + Out(n) * Wide);
    }

    protected override void Play(CharacterState hero)
    {
        if (IsSeen && Maths.MoveTowards(middle, hero.Object.Position, Follows * Time.Delta) is var next && HasRoom(next))
            middle = next;
        center.Position = middle;
        isAround |= Since > Waits || BattleUtil.ReachPos(hero.Object.Position, middle, Amidst);
        turned += Math.Min(Fastest, Pace + Since * Faster) * Time.Delta;
        for (var n = 0; n < Crowd.Count; n++)
        {
            Station(Crowd[n], middle + Out(n) * Wide);
            Crowd[n].pm?.RotateTo(middle);
            Lean(Crowd[n], Vector3.UnitZ, 0.0001f, Hops * MathF.Abs(MathF.Sin(Time.Seconds * HopPace + n % 2 * MathF.PI / 2)));
        }

        HoldHands();
        if (Speaks(SingsEvery))
            Say(Crowd.MaxBy(one => BattleUtil.V3ToV2Dis(one.Object.Position, hero.Object.Position)), "RingSong" + Spoken % 2);
    }

    protected override void Struck(CharacterState one, CharacterState hero)
    {
        if (!isAround)
            return;
        var all = Crowd.ToArray();
        Decide(all.Length * Next + Ends);
        LetGoOfHands();
        ThirdCamera.instance.Alive()?.DoShake(2);
        Say(all.MaxBy(other => BattleUtil.V3ToV2Dis(other.Object.Position, hero.Object.Position)), "RingBreaks", 2);
        for (var n = 0; n < all.Length; n++)
        {
            var (other, way) = (all[n], Out(n) + Vector3.Cross(Vector3.UnitY, Out(n)) * Onwards);
            other.CallLater(() => SendOff(other, hero, way), n * Next);
        }
    }

    protected override void OnEnd()
    {
        foreach (var one in Crowd)
            Lean(one, Vector3.UnitZ, 0);
        LetGoOfHands();
    }

    /// <summary>As soon as all are there.</summary>
    private void HoldHands()
    {
        var pairs = Crowd.Select((one, n) => (One: one, Next: Crowd[(n + 1) % Crowd.Count])).ToList();
        if (!pairs.TrueForAll(static pair => BattleUtil.ReachPos(pair.One, pair.Next, ArmsLength)))
        {
            LetGoOfHands();
            return;
        }

        if (chains.Count != pairs.Count)
            LetGoOfHands();
        while (chains.Count < pairs.Count)
            chains.Add(new Tether(SceneBaseManager.instance!.Object, "chain_links", Stretches));
        foreach (var (n, (one, next)) in pairs.Index())
            chains[n].Span(HandsOf(one), HandsOf(next), Slack, middle.Y);
    }

    /// <summary>All of the ring is on the ground there.</summary>
    private bool HasRoom(Vector3 place) => Enumerable.Range(0, Crowd.Count).All(n => Navigation.Nearest(place + Out(n) * Wide, out var ground, 1) && BattleUtil.ReachPos(ground, place + Out(n) * Wide, 0.3f));

    private Vector3 Out(int n) => Around(turned + n * 2 * MathF.PI / Crowd.Count);

    private void LetGoOfHands()
    {
        chains.ForEach(static chain => chain.LetGo());
        chains.Clear();
    }
}
