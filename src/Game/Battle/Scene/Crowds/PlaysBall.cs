using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>They stand in a ring, throw a ball to each other, and see nothing else. Whoever strikes one of them has it bounce from head to head.</summary>
internal sealed class PlaysBall : CrowdAct
{
    /// <summary>So far from each other they stand, and so high and long the ball flies.</summary>
    private const float Larger = 1.4f, Apart = 0.95f, Smallest = 1.1f, High = 1.3f, FlySeconds = 0.85f, BallHigh = 0.4f;

    /// <summary>From head to head it takes so long; whom it has met is flat for a moment, then falls over and lies there.</summary>
    private const float Bounces = 0.2f, BounceHigh = 0.7f, Flat = 0.35f, Lies = 2, RollsOff = 4, Costs = 0.75f;

    private const float SaysEvery = 2.2f;

    private readonly List<CharacterState> ring = [];
    private SceneObject ball = null!;
    private Vector3 middle;
    private CharacterState? from, to;
    private float thrownAt;
    private int met, throws;

    public override float RoomAbove => 2.4f;

    protected override string Tip => "StrikeWhoPlays";

    protected override int Least => 3;

    protected override void Begin()
    {
        middle = Nearer;
        Grow(Crowd, Larger);
        ball = Show("beach_ball", middle);
        (from, to, thrownAt) = (Crowd[0], Crowd[Crowd.Count / 2], Time.Seconds);
    }

    protected override void Play(CharacterState hero)
    {
        var wide = Math.Max(Smallest, Apart * Crowd.Count / MathF.Tau);
        for (var n = 0; n < Crowd.Count; n++)
        {
            Station(Crowd[n], middle + Around(MathF.Tau * n / Crowd.Count) * wide);
            Crowd[n].pm?.RotateTo(ball.Position);
        }

        var share = (Time.Seconds - thrownAt) / FlySeconds;
        if (share >= 1 || !to.IsStanding())
        {
            (from, thrownAt, share) = (to.Alive() ?? Crowd[0], Time.Seconds, 0);
            to = Crowd[(Math.Max(0, Crowd.ToList().IndexOf(from)) + Crowd.Count / 2 + throws++ % 2) % Crowd.Count];
        }

        Fly(from, to, High, share);
        if (Speaks(SaysEvery))
            Say(to, Spoken % 2 == 0 ? "BallIsMine" : "BallIsYours", 1.2f);
    }

    /// <summary>Round the ring it goes, from whoever was struck.</summary>
    protected override void Struck(CharacterState one, CharacterState hero)
    {
        var first = Math.Max(0, Crowd.ToList().IndexOf(one));
        ring.AddRange([.. Crowd.Skip(first), .. Crowd.Take(first)]);
        Decide(ring.Count * Bounces + Lies);
        FightSounds.Tell("spring", one);
    }

    /// <summary>Bonk, bonk, bonk.</summary>
    protected override void GoOn(CharacterState hero)
    {
        var next = (int)(Gone / Bounces);
        for (; met < Math.Min(next, ring.Count); met++)
            Bonk(ring[met], hero, met == ring.Count - 1);
        if (next < ring.Count)
        {
            Fly(next == 0 ? null : ring[next - 1], ring[next], BounceHigh, Gone / Bounces - next);
            return;
        }

        var off = Gone - ring.Count * Bounces;
        ball.Position = middle + Ahead * (off * RollsOff) + Vector3.UnitY * (BallHigh + BounceHigh * MathF.Abs(MathF.Cos(off * 5)) / (1 + 2 * off));
        ball.LocalAngles = new Vector3(off * 500, 0, 0);
    }

    private void Bonk(CharacterState one, CharacterState hero, bool isLast)
    {
        if (isLast)
            ThirdCamera.Shake(1);
        if (!one.IsStanding())
            return;
        Daze(one, hero, Costs);
        Squashed.Begin(one, Flat);
        FightSounds.Tell("bowled", one);
        one.CallLater(() => Toppled.Begin(one, Way(middle, one.Object.Position, Vector3.UnitZ), Lies - Flat), Flat);
        if (isLast)
            Say(one, "WhoseBallWasIt", 2.2f);
    }

    private void Fly(CharacterState? by, CharacterState at, float high, float share)
    {
        ball.Position = Maths.Arc(OverHead(by) ?? ball.Position, OverHead(at) ?? middle, high, share);
        ball.LocalAngles = new Vector3(Time.Seconds * 240 % 360, 0, 0);
    }

    private static Vector3? OverHead(CharacterState? one) => one.Alive() is { } who ? who.Object.Position + Vector3.UnitY * (ThirdCamera.HeightOf(who.Object) + BallHigh) : null;
}
