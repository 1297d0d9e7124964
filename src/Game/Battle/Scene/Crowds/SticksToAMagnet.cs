using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// Little anchors are iron, and there is a magnet. They stand around it, lean away with all they have, and would rather not look at it: blows only ring on them. Whoever touches it, or strikes them until one bumps into it, has all of them fly there and stick,
/// one on top of the other; a blow then turns it round, and its other end wants none of them: off they fly.
/// </summary>
internal sealed class SticksToAMagnet : CrowdAct
{
    /// <summary>Before it they stand in an arc that is so wide, in radians; it draws them so far, they step back again, and lean so far away from it.</summary>
    private const float Far = 3, Arc = 2.5f, Slides = 0.22f, SlidePace = 3.1f, Leans = 0.05f, Tall = 1.35f;

    /// <summary>A blow costs them this part of what it would.</summary>
    private const float Rings = 0.05f;

    /// <summary>Every other one hangs further up; all lie aslant, and wriggle.</summary>
    private const float Near = 0.85f, Higher = 0.7f, HangsHigh = 0.85f, Aslant = 0.13f, Wriggles = 0.02f, WrigglePace = 11;

    /// <summary>So long one sees them stick before a blow turns it.</summary>
    private const float Sticks = 0.8f;

    private const float Turned = 900, TurnSeconds = 0.9f, FliesHigh = 1.6f, Lies = 1.8f, SaysEvery = 3.6f;

    private readonly List<CharacterState> all = [];
    private Plaything? magnet;
    private Vector3 beyond;
    private float stuckAt = float.MaxValue;
    private bool isStruck;

    private bool AreStuck => stuckAt < float.MaxValue;

    protected override string Tip => AreStuck ? "TurnTheMagnet" : "TouchTheMagnet";

    protected override SceneObject? Goal => AreStuck ? base.Goal : magnet.Alive()?.Object;

    public override SceneObject? ToStrike => AreStuck || IsDecided ? null : magnet.Alive()?.Object;

    protected override bool TakesFeet => !AreStuck;

    /// <summary>There is one thing to look at.</summary>
    public override bool AwaitsHero => !IsOver;

    public override int AtMost => 8;

    public override float RoomAbove => 2.4f;

    protected override float Longest => 24;

    protected override float Patience => 7;

    public override bool Holds(SceneObject one) => AreStuck && !IsDecided && !AreBack && all.Exists(anchor => anchor.Alive()?.Object == one);

    protected override void Begin()
    {
        magnet = Toy;
        all.AddRange(Crowd);
        if (magnet == null)
            return;
        beyond = Way(magnet.Object.Position, Middle, Ahead);
        Grow(all, Tall);
        for (var n = 0; n < all.Count; n++)
        {
            Put(all[n], PlaceOf(n));
            all[n].Braced = Rings;
        }
    }

    protected override void Play(CharacterState hero)
    {
        if (magnet == null || Crowd.Count == 0)
        {
            Decide(0);
            return;
        }

        if (!AreStuck && !magnet.IsNew)
            Stick();
        foreach (var (n, one) in all.Index().Where(anchor => Crowd.Contains(anchor.Item)))
        {
            if (AreStuck)
                Hang(one, n);
            else
                Resist(one, n);
        }

        if (isStruck && Time.Seconds > stuckAt + Sticks)
            TurnRound(hero);
        else if (!AreStuck && Speaks(SaysEvery))
            Say(Crowd[Crowd.Count / 2], Spoken == 0 ? "DontLookAtIt" : "ItLooksAtMe", holds: () => !AreStuck);
    }

    protected override void Struck(CharacterState one, CharacterState hero)
    {
        isStruck = AreStuck;
        if (AreStuck)
            return;
        if (magnet != null && WearsOut(one, hero))
        {
            magnet.Push(hero);
            Stick();
        }
        else
        {
            StruckInVain(one, hero);
        }
    }

    protected override void OnEnd()
    {
        foreach (var one in all.Where(static one => one.IsStanding() && one.GetComponent<FliesOff>() == null))
            one.Lean(Vector3.UnitZ, 0);
    }

    private Vector3 OutOf(int n) => Vector3.Transform(beyond, Maths.Turn(Arc / Maths.Radians * (n / Math.Max(1f, all.Count - 1) - 0.5f), Vector3.UnitY));

    private Vector3 PlaceOf(int n) => magnet!.Object.Position + OutOf(n) * (Far + n % 2 * Higher);

    private void Resist(CharacterState one, int n)
    {
        var slides = Slides * MathF.Sin(Time.Seconds * SlidePace + n * 2);
        Station(one, PlaceOf(n) - OutOf(n) * slides);
        one.pm?.RotateTo(magnet!.Object.Position);
        one.Lean(OutOf(n), Leans + slides / 10);
    }

    /// <summary>It has just called them.</summary>
    private void Stick()
    {
        stuckAt = Time.Seconds;
        foreach (var (n, one) in all.Index().Where(anchor => Crowd.Contains(anchor.Item)))
        {
            var from = one.Object.Position; // one still sees them on the way there
            Put(one, magnet!.Object.Position + OutOf(n) * Near);
            one.HopFrom(from);
        }
    }

    private void Hang(CharacterState one, int n)
    {
        Station(one, magnet!.Object.Position + OutOf(n) * Near);
        one.Pose(Maths.RightOf(OutOf(n)), 1 + (n % 4 < 2 ? Aslant : -Aslant) + Wriggles * MathF.Sin(Time.Seconds * WrigglePace + n), n % 2 * HangsHigh);
    }

    /// <summary>Each flies where it hung.</summary>
    private void TurnRound(CharacterState hero)
    {
        Decide(Lies);
        var turns = magnet!.Object.AddComponent<TurnTween>();
        (turns.To, turns.Seconds, turns.FollowsGameTime) = (new Vector3(0, Turned, 0), TurnSeconds, true);
        magnet.Finish();
        ThirdCamera.Shake(3);
        FightSounds.Tell("bowled", Crowd[0]);
        Say(Crowd[Crowd.Count / 2], "WrongEnd", Lies);
        foreach (var (n, one) in all.Index().Where(anchor => Crowd.Contains(anchor.Item)).ToArray())
            SendOff(one, hero, OutOf(n), FliesHigh, n % 2 * HangsHigh);
    }
}
