using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// They stand in a ring and throw a ball to each other, and there is room for one more. Whoever joins in has it thrown to them, and sends it on with a blow: far too hard, and it bounces from head to head.
/// Whoever strikes one of them has it do so, too.
/// </summary>
internal sealed class PlaysBall : CrowdAct
{
    /// <summary>So far from each other they stand, and so high and long the ball flies.</summary>
    private const float Larger = 1.4f, Apart = 0.95f, Smallest = 1.1f, High = 1.3f, FlySeconds = 0.85f, BallHigh = 0.4f;

    /// <summary>From head to head it takes so long; whom it has met is flat for a moment, then falls over and lies there.</summary>
    private const float Bounces = 0.2f, BounceHigh = 0.7f, Flat = 0.35f, Lies = 2, RollsOff = 4, Costs = 0.75f;

    private const float SaysEvery = 2.2f;

    /// <summary>Whoever comes so near to the free place has joined in: their own hero may hide it from them.</summary>
    private const float Joins = 1.4f;

    /// <summary>The place that is free. A blow that has begun so soon before the ball is there still meets it; until then it hops on the player's own head.</summary>
    private const float PlaceSize = 1.6f, Soon = 0.5f, SwungBy = 0.35f, OverGround = 0.03f, Hops = 0.25f, HopPace = 7;

    private readonly List<CharacterState> ring = [];
    private SceneObject ball = null!, place = null!;
    private Vector3 middle;
    private float free;
    private CharacterState? from, to;
    private float thrownAt, meetsAt = float.MaxValue;
    private int met, throws;
    private bool isIn;

    public override float RoomAbove => 2.4f;

    protected override string Tip => isIn ? "StrikeTheBall" : "JoinTheBall";

    protected override bool IsAsTold => isIn;

    protected override SceneObject? Goal => isIn ? null : place;

    protected override int Least => 3;

    /// <summary>It is an invitation: nobody is beaten for having watched first.</summary>
    protected override float Patience => float.MaxValue;

    protected override float Longest => float.MaxValue;

    protected override void Begin()
    {
        middle = Nearer;
        Grow(Crowd, Larger);
        ball = Show("beach_ball", middle);
        free = Maths.Bearing(-Ahead) * MathF.PI / 180;
        place = Show(Signs.Soles, middle + Around(free) * Wide + Vector3.UnitY * OverGround, PlaceSize);
        place.LookAt(place.Position + ThirdCamera.Into);
        (from, to, thrownAt) = (Crowd[0], Crowd[Crowd.Count / 2], Time.Seconds);
    }

    protected override void Play(CharacterState hero)
    {
        for (var n = 0; n < Crowd.Count; n++)
        {
            Station(Crowd[n], middle + Around(free + MathF.Tau * (n + 1) / (Crowd.Count + 1)) * Wide);
            Crowd[n].pm?.RotateTo(ball.Position);
        }

        if (!isIn && IsSeen && (BattleUtil.ReachPos(place.Position, hero.Object.Position, Joins) || BattleUtil.ReachPos(middle, hero.Object.Position, Wide / 2)))
            Welcome(hero);
        var share = (Time.Seconds - thrownAt) / FlySeconds;
        if (isIn && to == hero)
        {
            Fly(from, hero, High, Math.Min(1, share));
            if (share < 1)
                return;
            ball.Position += Vector3.UnitY * (Hops * MathF.Abs(MathF.Sin((share - 1) * HopPace)));
            if (FightTouch.IsPressing || InOwnTime(FightTouch.SwungAt) > thrownAt + FlySeconds - Soon)
                meetsAt = MathF.Min(meetsAt, Time.Seconds + hero.LandsWithin(SwungBy));
            if (Time.Seconds < meetsAt)
                return;
            Bang.SendBack(hero, ball.Position, 1);
            SendOn(hero, Crowd[0]);
            return;
        }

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
    protected override void Struck(CharacterState one, CharacterState hero) => SendOn(hero, one);

    /// <summary>Whoever stands there, or in their midst, has the next one.</summary>
    private void Welcome(CharacterState hero)
    {
        isIn = true;
        (from, to, thrownAt) = (to.IsStanding() ? to : Crowd[0], hero, Time.Seconds);
        place.Destroy();
        Say(from, "BallIsForYou", 1.2f);
        FightSounds.Tell("spring", hero);
    }

    private void SendOn(CharacterState hero, CharacterState one)
    {
        place.Active = false;
        var first = Math.Max(0, Crowd.ToList().IndexOf(one));
        ring.AddRange([.. Crowd.Skip(first), .. Crowd.Take(first)]);
        Decide(ring.Count * Bounces + Lies);
        if (!isIn)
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

    private float Wide => Math.Max(Smallest, Apart * (Crowd.Count + 1) / MathF.Tau);

    private void Fly(CharacterState? by, CharacterState at, float high, float share)
    {
        ball.Position = Maths.Arc(OverHead(by) ?? ball.Position, OverHead(at) ?? middle, high, share);
        ball.LocalAngles = new Vector3(Time.Seconds * 240 % 360, 0, 0);
    }

    private static Vector3? OverHead(CharacterState? one) => one.Alive() is { } who ? who.Object.Position + Vector3.UnitY * (ThirdCamera.HeightOf(who.Object) + BallHigh) : null;
}
