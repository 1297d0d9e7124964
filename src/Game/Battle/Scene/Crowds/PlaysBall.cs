using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>They stand in a ring, throw a ball to each other, and see nothing else. Whoever strikes one of them has it bounce from head to head.</summary>
internal sealed class PlaysBall : CrowdAct
{
    /// <summary>So far from each other they stand, and so high and long the ball flies.</summary>
    private const float Apart = 0.95f, Smallest = 1.1f, High = 1.3f, FlySeconds = 0.85f, BallHigh = 0.4f;

    /// <summary>From head to head it takes so long; whom it has met is flat for a moment, then falls over and lies there.</summary>
    private const float Bounces = 0.2f, BounceHigh = 0.7f, Flat = 0.35f, Lies = 2, RollsOff = 4, Costs = 0.45f;

    private const float Reads = 0.8f, SaysEvery = 2.2f;

    private readonly List<CharacterState> ring = [];
    private SceneObject ball = null!;
    private Vector3 middle;
    private CharacterState? from, to;
    private float thrownAt, saidAt;
    private float struckAt = float.MaxValue;
    private int bounced = -1, throws;

    public override SceneObject? Beckons => IsSeen && !IsDecided ? Beside(Nearest(Crowd)) : null;

    protected override bool IsDecided => struckAt < float.MaxValue;

    protected override string Tip => "StrikeWhoPlays";

    protected override int Least => 3;

    protected override void Begin()
    {
        middle = Middle;
        ring.AddRange(Crowd);
        ball = Show("beach_ball", SceneBaseManager.instance!.Object, middle);
        (from, to, thrownAt) = (ring[0], ring[ring.Count / 2], Time.Seconds);
    }

    protected override void Play(CharacterState hero)
    {
        if (IsDecided)
        {
            Bounce(hero);
            return;
        }

        var wide = Math.Max(Smallest, Apart * Crowd.Count / MathF.Tau);
        for (var n = 0; n < Crowd.Count; n++)
        {
            var turn = MathF.Tau * n / Crowd.Count;
            Station(Crowd[n], middle + new Vector3(MathF.Sin(turn), 0, MathF.Cos(turn)) * wide);
            Crowd[n].pm?.RotateTo(ball.Position);
        }

        var share = (Time.Seconds - thrownAt) / FlySeconds;
        if (share >= 1 || to == null || to.isDie)
        {
            (from, thrownAt, share) = (to.Alive() ?? Crowd[0], Time.Seconds, 0);
            to = Crowd[(Math.Max(0, IndexOf(from)) + Crowd.Count / 2 + throws++ % 2) % Crowd.Count];
        }

        Fly(from, to, High, share);
        if (!IsSeen || Time.Seconds < saidAt + SaysEvery)
            return;
        saidAt = Time.Seconds;
        Say(to, throws % 2 == 0 ? "BallIsMine" : "BallIsYours", 1.2f);
    }

    protected override void Struck(CharacterState one, CharacterState hero)
    {
        if (IsDecided || Since < Reads)
            return;
        struckAt = Time.Seconds;
        FightSounds.Tell("spring", one);
        // Round the ring, from whoever was struck.
        var first = ring.IndexOf(one);
        CharacterState[] order = [.. ring.Skip(first), .. ring.Take(first)];
        ring.Clear();
        ring.AddRange(order.Where(static each => each != null && !each.isDie));
        from = null;
    }

    protected override void OnEnd() => ball.Alive()?.Destroy();

    private int IndexOf(CharacterState? one)
    {
        for (var n = 0; n < Crowd.Count; n++)
        {
            if (Crowd[n] == one)
                return n;
        }

        return -1;
    }

    /// <summary>Bonk, bonk, bonk.</summary>
    private void Bounce(CharacterState hero)
    {
        var gone = (Time.Seconds - struckAt) / Bounces;
        for (; bounced < Math.Min((int)gone, ring.Count) - 1; bounced++)
            Bonk(ring[bounced + 1], hero, bounced + 2 == ring.Count);
        var next = (int)gone;
        if (next < ring.Count)
        {
            Fly(next == 0 ? null : ring[next - 1], ring[next], BounceHigh, gone - next);
            return;
        }

        var off = Time.Seconds - struckAt - ring.Count * Bounces;
        if (ball != null)
        {
            ball.Position = middle + Ahead * (off * RollsOff) + Vector3.UnitY * (BallHigh + BounceHigh * MathF.Abs(MathF.Cos(off * 5)) / (1 + 2 * off));
            ball.LocalAngles = new Vector3(off * 500, 0, 0);
        }

        if (off > Lies)
            End();
    }

    private void Bonk(CharacterState one, CharacterState hero, bool isLast)
    {
        if (one == null || one.isDie)
            return;
        Daze(one, hero, Costs);
        Squashed.Begin(one, Flat);
        FightSounds.Tell("bowled", one);
        var away = BattleUtil.Flat(one.Object.Position - middle) is var way && way.Length() > 0.1f ? Vector3.Normalize(way) : Vector3.UnitZ;
        one.CallLater(() => Toppled.Begin(one, away, Lies - Flat), Flat);
        if (!isLast)
            return;
        ThirdCamera.instance.Alive()?.DoShake(1);
        Say(one, "WhoseBallWasIt", 2.2f);
    }

    private void Fly(CharacterState? by, CharacterState at, float high, float share)
    {
        var (here, there) = (OverHead(by) ?? ball.Position, OverHead(at) ?? middle);
        ball.Position = Maths.Arc(here, there, high, share);
        ball.LocalAngles = new Vector3(Time.Seconds * 240 % 360, 0, 0);
    }

    private static Vector3? OverHead(CharacterState? one) => one.Alive() is { } who ? who.Object.Position + Vector3.UnitY * (ThirdCamera.HeightOf(who.Object) + BallHigh) : null;
}
