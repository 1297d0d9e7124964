using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>They hold on to each other, and together hardly feel a blow. One of them is very small: whoever strikes that one has broken the chain.</summary>
internal sealed class HoldsHands : CrowdAct
{
    private const int Stretches = 4;
    /// <summary>First they stand in a line, so far apart: one sees who they are, and who is between them.</summary>
    private const float Gap = 1.7f, StandsFor = 6;

    private const float Tall = 1.35f, Sorry = 2.5f, Falls = 2.4f;

    private const float Bears = 0.2f, Tiny = 0.85f, Slack = 0.35f, Lies = 2.8f, Costs = 0.25f, Shivers = 0.05f, ShiverPace = 40, ProudEvery = 5;

    private static readonly Vector3 Gold = new(1, 0.8f, 0.2f);

    private readonly List<Tether> chains = [];
    private CharacterState weakest = null!;
    private Vector3 middle, way;
    private float size;

    protected override SceneObject? Goal => weakest.Alive()?.Object;

    /// <summary>The others are huge.</summary>
    public override float RoomAbove => 2.6f;

    protected override string Tip => "WeakestLink";

    protected override void Begin()
    {
        (middle, way) = RowAt((Crowd.Count - 1) / 2f * Gap, isNear: true);
        weakest = Crowd.MinBy(static one => one.Object.LocalScale.X)!;
        size = weakest.Object.LocalScale.X * Tiny;
        Grow(Crowd.Where(one => one != weakest), Tall);
        Show("ring_gold", Vector3.Zero, parent: weakest.Object);
        for (var n = 1; n < Crowd.Count; n++)
            chains.Add(new Tether(SceneBaseManager.instance!.Object, "chain_links", Stretches));
        foreach (var one in Crowd)
            one.Braced = one == weakest ? 1 : Bears;
        Stand(Put);
    }

    protected override void Play(CharacterState hero)
    {
        if (!weakest.IsStanding())
        {
            End();
            return;
        }

        var row = Row;
        for (var n = 0; n < chains.Count; n++)
        {
            if (n + 1 < row.Count)
                chains[n].Span(HandsOf(row[n]), HandsOf(row[n + 1]), Slack, row[n].Object.Position.Y);
        }

        weakest.Object.LocalScale = new Vector3(size * (1 + Shivers * MathF.Sin(Time.Seconds * ShiverPace)));
        foreach (var skin in weakest.GetSkins())
            skin.Alive()?.Dye(Gold, 0.4f);
        if (Since < StandsFor)
        {
            Stand(Station);
            row.ForEach(one => one.pm?.RotateTo(hero.Object.Position));
        }
        else
        {
            row.Remove(weakest);
            row.ForEach(Free);
            Station(weakest, row.Aggregate(Vector3.Zero, static (sum, one) => sum + one.Object.Position) / row.Count);
        }

        weakest.pm?.RotateTo(hero.Object.Position);
        if (Since > 0.8f && Spoken < 0 && Speaks(ProudEvery))
            Say(weakest, "DontLookAtMe", 2.5f);
    }

    protected override void Struck(CharacterState one, CharacterState hero)
    {
        if (one != weakest)
        {
            if (Speaks(ProudEvery))
                Say(one, "ChainHolds");
            return;
        }

        var others = Crowd.Where(other => other != weakest).ToArray();
        End();
        ThirdCamera.instance.Alive()?.DoShake(1);
        foreach (var other in others)
        {
            other.Paced = Falls; // without the small one there is nothing to them
            Toppled.Begin(other, Way(weakest.Object.Position, other.Object.Position, way), Lies, () => Hurt(other, hero, Costs));
        }

        Say(weakest, "ChainIsBroken", Sorry);
        weakest.CallLater(() => GoesHome.Begin(weakest, hero), Sorry);
    }

    /// <summary>The small one has somebody on both sides.</summary>
    private List<CharacterState> Row
    {
        get
        {
            var row = Crowd.Where(one => one != weakest).ToList();
            row.Insert(row.Count / 2, weakest);
            return row;
        }
    }

    private void Stand(Action<CharacterState, Vector3> at)
    {
        foreach (var (n, one) in Row.Index())
            at(one, middle + way * ((n - (Crowd.Count - 1) / 2f) * Gap));
    }

    protected override void OnEnd()
    {
        chains.ForEach(static chain => chain.LetGo());
        if (weakest != null)
            weakest.Object.LocalScale = new Vector3(size);
    }
}
