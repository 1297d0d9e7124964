using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>They hold on to each other, and together hardly feel a blow. One of them is very small: whoever strikes that one has broken the chain.</summary>
internal sealed class HoldsHands : CrowdAct
{
    private const int Stretches = 4;
    /// <summary>First they stand in a line, so far apart: one sees who they are, and who is between them.</summary>
    private const float Gap = 1.25f, StandsFor = 6;

    private const float Bears = 0.2f, Tiny = 0.8f, Hands = 0.5f, Slack = 0.35f, Lies = 2.8f, Costs = 0.25f, Shivers = 0.05f, ShiverPace = 40, ProudEvery = 5;

    private static readonly Vector3 Gold = new(1, 0.8f, 0.2f);

    private readonly List<Tether> chains = [];
    private CharacterState weakest = null!;
    private SceneObject ring = null!;
    private Vector3 middle, way;
    private float size, proudAt = float.MinValue;

    public override SceneObject? Beckons => IsSeen ? weakest.Alive()?.Object : null;

    protected override string Tip => "WeakestLink";

    protected override void Begin()
    {
        middle = Middle;
        way = Maths.RightOf(Ahead);
        weakest = Crowd.MinBy(static one => one.Object.LocalScale.X)!;
        size = weakest.Object.LocalScale.X * Tiny;
        ring = Show("ring_gold", weakest.Object, Vector3.Zero);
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
        if (Since > 0.8f && proudAt == float.MinValue)
        {
            proudAt = Time.Seconds;
            Say(weakest, "DontLookAtMe", 2.5f);
        }
    }

    protected override void Struck(CharacterState one, CharacterState hero)
    {
        if (one != weakest)
        {
            if (Time.Seconds < proudAt + ProudEvery)
                return;
            proudAt = Time.Seconds;
            Say(one, "ChainHolds");
            return;
        }

        var others = Crowd.Where(other => other != weakest).ToArray();
        End();
        ThirdCamera.instance.Alive()?.DoShake(1);
        foreach (var other in others)
        {
            var away = BattleUtil.Flat(other.Object.Position - weakest.Object.Position);
            Toppled.Begin(other, away.Length() < 0.1f ? way : Vector3.Normalize(away), Lies, () =>
            {
                other.AddStatesOf(Rolling.Covered, hero);
                other.Hp((int)(other.maxHp * Costs), HUDType.DamagePlayer, true, hero, false);
            });
        }

        Say(weakest, "ChainIsBroken", 2.5f);
    }

    protected override void OnEnd()
    {
        chains.ForEach(static chain => chain.LetGo());
        ring.Alive()?.Destroy();
        if (weakest != null)
            weakest.Object.LocalScale = new Vector3(size);
    }

    private static Vector3 HandsOf(CharacterState one) => one.Object.Position + Vector3.UnitY * (ThirdCamera.HeightOf(one.Object) * Hands);
}
