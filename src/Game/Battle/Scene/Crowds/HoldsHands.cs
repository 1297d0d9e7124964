using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>They hold on to each other, and together hardly feel a blow. One of them is very small: whoever strikes that one has broken the chain.</summary>
internal sealed class HoldsHands : CrowdAct
{
    private const int Stretches = 4;
    /// <summary>First they stand in a line, so far apart: one sees who they are, and who is between them.</summary>
    private const float Gap = 1.25f, StandsFor = 6;

    private const float Bears = 0.2f, Tiny = 0.8f, Slack = 0.35f, Lies = 2.8f, Costs = 0.25f, Shivers = 0.05f, ShiverPace = 40, ProudEvery = 5;

    private static readonly Vector3 Gold = new(1, 0.8f, 0.2f);

    private readonly List<Tether> chains = [];
    private CharacterState weakest = null!;
    private Vector3 middle, way;
    private float size;

    protected override SceneObject? Goal => weakest.Alive()?.Object;

    protected override string Tip => "WeakestLink";

    protected override void Begin()
    {
        middle = Middle;
        way = Maths.RightOf(Ahead);
        weakest = Crowd.MinBy(static one => one.Object.LocalScale.X)!;
        size = weakest.Object.LocalScale.X * Tiny;
        Show("ring_gold", Vector3.Zero, parent: weakest.Object);
        for (var n = 1; n < Crowd.Count; n++)
            chains.Add(new Tether(SceneBaseManager.instance!.Object, "chain_links", Stretches));
        foreach (var one in Crowd)
            one.Braced = one == weakest ? 1 : Bears;
    }

    protected override void Play(CharacterState hero)
    {
        if (weakest == null || weakest.isDie)
        {
            End();
            return;
        }

        var others = Crowd.Where(one => one != weakest).ToList();
        // Small ones have somebody on both sides.
        var row = others.Take(others.Count / 2).Append(weakest).Concat(others.Skip(others.Count / 2)).ToList();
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
            for (var n = 0; n < row.Count; n++)
            {
                Station(row[n], middle + way * ((n - (row.Count - 1) / 2f) * Gap));
                row[n].pm?.RotateTo(hero.Object.Position);
            }
        }
        else
        {
            others.ForEach(Free);
        }

        if (Since >= StandsFor)
            Station(weakest, others.Aggregate(Vector3.Zero, static (sum, one) => sum + one.Object.Position) / others.Count);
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
            Toppled.Begin(other, Way(weakest.Object.Position, other.Object.Position, way), Lies, () => Hurt(other, hero, Costs));
        Say(weakest, "ChainIsBroken", 2.5f);
    }

    protected override void OnEnd()
    {
        chains.ForEach(static chain => chain.LetGo());
        if (weakest != null)
            weakest.Object.LocalScale = new Vector3(size);
    }
}
