using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Forks come flying, one after another, and stick in the road, head down. Each blow knocks one out again, and off it flies. Every other one comes down once more, on whoever that was.</summary>
/// <param name="fire">They wanted to get there.</param>
internal sealed class SticksInTheRoad(Vector3 fire) : CrowdAct
{
    private const float Gap = 0.85f, Far = 2.2f, Larger = 1.15f;

    /// <summary>They fall from so high in so long, one so soon after another, and then stand on their heads and wobble.</summary>
    private const float FromHigh = 6, FallSeconds = 0.35f, Next = 0.14f, Deep = -0.12f, Wobbles = 0.025f, WobblePace = 14, Settles = 2;

    private const float FliesFar = 2.6f, FliesHigh = 1.9f, FlySeconds = 0.95f, Laughs = 0.6f;

    private readonly Dictionary<CharacterState, int> stuck = [];
    private Vector3 way;
    private float began;
    private int all, landed;

    public override (float Done, int All) Progress => (all - stuck.Count, all);

    protected override string Tip => "KnockThemOut";

    protected override int Least => 1;

    protected override float Reads => 0;

    /// <summary>Whom nobody knocks out gets out by themselves, and goes on to the fire.</summary>
    protected override float Longest => 9;

    protected override void Begin()
    {
        (began, all) = (Time.Seconds, Crowd.Count);
        Grow(Crowd, Larger);
        var ahead = Way(fire, Middle, Vector3.UnitZ);
        way = Maths.RightOf(ahead);
        for (var n = 0; n < all; n++)
        {
            Crowd[n].GetComponent<Monster_AI>().Alive()?.Enabled = false;
            Put(Crowd[n], fire + Vector3.Transform(ahead * Far, Maths.Turn((n - (all - 1) / 2f) * Gap / Far / Maths.Radians, Vector3.UnitY)));
            stuck[Crowd[n]] = n;
        }
    }

    protected override void Play(CharacterState hero)
    {
        foreach (var (one, n) in stuck)
        {
            var since = Time.Seconds - began - n * Next;
            var fallen = Math.Clamp(since / FallSeconds, 0, 1);
            if (fallen == 1 && n == landed)
            {
                landed++;
                Rolling.Dust(one.Object.Position);
                FightSounds.Tell("bump", one);
            }

            one.Pose(way, 0.5f + Wobbles * MathF.Sin(Time.Seconds * WobblePace + n) / (1 + Settles * Math.Max(0, since - FallSeconds)), Maths.Lerp(FromHigh, Deep, fallen));
        }
    }

    protected override void Struck(CharacterState one, CharacterState hero)
    {
        if (!stuck.Remove(one))
            return;
        if (stuck.Count == 0)
            Decide(FlySeconds + Laughs);
        FightSounds.Tell("spring", one);
        ThirdCamera.Shake(1);
        if (stuck.Count == 0 || (all - stuck.Count) % 2 == 0 || !ComesDownOn(hero, one))
            Lofted.Begin(one, Way(hero.Object.Position, one.Object.Position, Ahead) * FliesFar, FliesHigh, FlySeconds, 2, () => Calm(one, hero));
    }

    protected override void OnEnd() => StandUp(stuck.Keys, way);
}
