using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>They have found out what hands are for: they dance in a ring, around whoever steers, and ever faster. Whoever strikes one of them has the ring break, and all fly off. They like that, and begin again.</summary>
internal sealed class DancesARing : CrowdAct
{
    /// <summary>So far they are from its middle, which comes along with the hero.</summary>
    private const float Wide = 2.4f, Follows = 4.5f, Tall = 1.6f;

    /// <summary>How fast they go round at first, in radians, and how much faster with each second. When they begin again one sees them dance for a moment.</summary>
    private const float Pace = 0.8f, Faster = 0.35f, Fastest = 2.6f, Shows = 1;

    /// <summary>So often they dance, and so long they lie in between. Until the last time nobody has had enough.</summary>
    private const int Dances = 2;

    private const float Lies = 2.3f, Left = 0.25f;
    private const int Stretches = 3;
    /// <summary>Whoever is further from the next has no hand to hold yet.</summary>
    private const float ArmsLength = 2.6f;

    private const float Slack = 0.15f, SingsEvery = 2.6f, Hops = 0.12f, HopPace = 9;

    private readonly List<Tether> chains = [];
    private Vector3 middle;
    private float turned, begunAt;
    private int broken;

    protected override SceneObject? Goal => IsDancing ? base.Goal : null;

    protected override string Tip => "BreakTheRing";

    protected override bool IsAnswered => broken > 0;

    protected override int Least => 4;

    public override int AtMost => 7;

    private bool IsDancing => Time.Seconds >= begunAt;

    protected override void Begin()
    {
        middle = Middle;
        Grow(Crowd, Tall);
        for (var n = 0; n < Crowd.Count; n++)
            Put(Crowd[n], middle + Out(n) * Wide);
    }

    protected override void Play(CharacterState hero)
    {
        if (!IsDancing)
            return;
        if (IsSeen && Maths.MoveTowards(middle, hero.Object.Position, Follows * Time.Delta) is var next && HasRoom(next))
            middle = next;
        turned += Math.Min(Fastest, Pace + Since * Faster) * Time.Delta;
        for (var n = 0; n < Crowd.Count; n++)
        {
            Station(Crowd[n], middle + Out(n) * Wide);
            Crowd[n].pm?.RotateTo(middle);
            Lean(Crowd[n], Vector3.UnitZ, 0, Hops * MathF.Abs(MathF.Sin(Time.Seconds * HopPace + n % 2 * MathF.PI / 2)));
        }

        HoldHands();
        if (Speaks(SingsEvery))
            Say(Crowd.MaxBy(one => BattleUtil.V3ToV2Dis(one.Object.Position, hero.Object.Position)), "RingSong" + Spoken % 2);
    }

    protected override void Struck(CharacterState one, CharacterState hero)
    {
        if (broken > 0 && Time.Seconds < begunAt + Shows)
            return;
        var all = Crowd.ToArray();
        Break();
        begunAt = Time.Seconds + Lies;
        if (++broken == Dances)
            End();
        ThirdCamera.instance.Alive()?.DoShake(2);
        Say(one, broken < Dances ? "RingAgain" : "RingBreaks", 2);
        foreach (var other in all)
        {
            if (broken < Dances)
            {
                Free(other);
                other.Keeps = Left;
            }

            Rolling.Strike(other, hero, Rolling.Bowled, middle);
        }
    }

    protected override void OnEnd() => Break();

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

    private void Break()
    {
        foreach (var one in Crowd)
            Lean(one, Vector3.UnitZ, 0);
        LetGoOfHands();
    }

    private void LetGoOfHands()
    {
        chains.ForEach(static chain => chain.LetGo());
        chains.Clear();
    }
}
