using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>The ants have found out what they lack: somebody who steers. They pick up whoever comes near and run where the hero wants to, at least until there is cake.</summary>
/// <param name="thief">Who stands under what they are after, and runs off with it. Whoever cuts a corner has it sooner, and in the end its legs are too short.</param>
internal sealed class CarriesTheHero(string? thief = null) : CrowdAct
{
    /// <summary>They stand and run in rows of so many.</summary>
    private const int Row = 3;

    /// <summary>Whoever runs off chooses between so many ways.</summary>
    private const int Ways = 16;

    private const float Larger = 1.3f, Gap = 0.54f, Runs = 2.4f, PicksUp = 0.7f;

    /// <summary>So fast a hero is on their backs, how quickly they keep up, and where their backs are.</summary>
    private const float Fast = 1.5f, Keep = 16, Back = 0.75f, Sways = 0.012f, SwayPace = 11;

    /// <summary>So near to the cake they let go of everything else, and the hero flies on into it.</summary>
    private const float SmellsIt = 1.35f, FliesHigh = 0.9f, FlySeconds = 0.5f, Into = 0.5f, FallSeconds = 0.15f;

    /// <summary>What it costs them to run with somebody in armour: they stop, fall over each other, and lie there.</summary>
    private const float Tires = 0.75f, Next = 0.06f, Lies = 2.2f;

    /// <summary>It runs while they are so near, and waits for them: one sees it. And so many times as fast as they it is then and when it has no breath left, after so long. It turns so many degrees a second.</summary>
    private const float Flees = 3.3f, Fastest = 1.35f, Slowest = 0, Breath = 6, Turns = 500, ThiefSize = 1.3f, OnTop = 0.5f, Hops = 0.12f, HopPace = 14;

    /// <summary>It looks so many seconds ahead, and where they could be by then.</summary>
    private const float Foresight = 0.4f;
    private static readonly float[] Steps = [0.1f, 0.2f, 0.3f, Foresight];

    /// <summary>So many paces it lets them come nearer before it runs into a corner, and so far it strays from where they stood.</summary>
    private const float Cornered = 0.5f, Strays = 3.5f;

    /// <summary>Rather no further than this before them: below that the picture ends.</summary>
    private const float Below = 2, InSight = 0.6f;

    private const float SaysEvery = 3.5f, Wonders = 1.1f;
    private const string Rides = "span";

    private SceneObject? cake, legs;
    private CharacterState? rider;
    private Vector3 middle, home;
    private float rodeAt, fledAt, bearing;
    private bool wasTouched;

    private bool IsTouched => cake.Alive()?.GetComponent<Plaything>() is { IsBusy: true };

    public override float? HeroesPace => rider != null ? Fast : null;

    protected override bool TakesFeet => true;

    /// <summary>They are seen under the hero, not beside them.</summary>
    public override bool Holds(SceneObject one) => rider != null && (one == rider.Object || Crowd.Any(ant => ant.Object == one));

    protected override string Tip => "SteerToTheCake";

    /// <summary>Whoever is on their backs has other keys to find, and nothing worse to fear than that they walk on without a driver.</summary>
    protected override float Patience => rider != null ? 7 : base.Patience;

    protected override int Least => Row;

    /// <summary>One sees who rides on them, and who dances in their midst afterwards.</summary>
    public override int AtMost => 2 * Row;

    protected override float Reads => 1.2f;

    protected override SceneObject? Goal => rider != null ? cake.Alive() : base.Goal;

    protected override void Begin()
    {
        (middle, home, cake) = (Nearer, Middle, Toy?.Object);
        Grow(Crowd, Larger);
        for (var n = 0; n < Crowd.Count; n++)
            Put(Crowd[n], middle + InRanks(n, Row, Gap, Ahead));
    }

    protected override void Play(CharacterState hero)
    {
        if (rider == null)
        {
            Wait(hero);
            return;
        }

        if (hero != rider || cake == null)
        {
            End();
            return;
        }

        Carry(hero);
        if (thief != null)
            RunOff(hero, cake);
        if (BattleUtil.ReachPos(hero.Object.Position, cake.Position, SmellsIt) || IsTouched && !wasTouched)
            Drop(hero); // an archer touches it from up there: that is as good as there
    }

    protected override void Struck(CharacterState one, CharacterState hero)
    {
        if (rider == null)
            PickUp(hero);
    }

    protected override void OnEnd() => SetDown();

    private void Wait(CharacterState hero)
    {
        if (Since > Reads)
            middle = Maths.MoveTowards(middle, hero.Object.Position, Runs * Time.Delta);
        var ahead = Ahead;
        Line(middle, -ahead, 0);
        if (Since > Reads && BattleUtil.ReachPos(middle, hero.Object.Position, PicksUp))
            PickUp(hero);
        if (Speaks(SaysEvery))
            Say(Nearest(Crowd), "NeedADriver");
    }

    /// <summary>Away from them, as long as there is breath left.</summary>
    private void RunOff(CharacterState hero, SceneObject loot)
    {
        var (here, off) = (legs.Alive()?.Position ?? loot.Position, BattleUtil.Flat(loot.Position - hero.Object.Position));
        if (legs == null)
        {
            if (off.Length() > Flees)
                return;
            (fledAt, bearing) = (Time.Seconds, Maths.Bearing(off));
            legs = Show(thief!, here, ThiefSize);
            legs.GetComponent<ModelRenderer>()?.Play("run");
            FightSounds.Tell("spring", hero);
            Crowd[0].CallLater(() => Say(Crowd.FirstOrDefault(), "CakeHasLegs", holds: () => rider != null), Wonders);
        }

        var pace = hero.moveSpeed * Fast * Maths.Lerp(Fastest, Slowest, MathF.Pow(Math.Min(1, (Time.Seconds - fledAt) / Breath), 2));
        var way = Enumerable.Range(0, Ways).Select(n => Maths.Towards(360f * n / Ways, pace * Foresight)).MaxBy(way =>
        {
            var end = Navigation.Ray(here, here + way, out var edge, Navigation.WalkMask) ? edge.Position : here + way;
            return Steps.Min(step => BattleUtil.V3ToV2Dis(Maths.MoveTowards(here, end, step * pace), hero.Object.Position) - step * hero.moveSpeed * Fast) - Cornered * (1 - BattleUtil.V3ToV2Dis(here, end) / (pace * Foresight)) - Math.Max(0, BattleUtil.V3ToV2Dis(end, home) - Strays)
                + InSight * Math.Min(0, Vector3.Dot(end - hero.Object.Position, ThirdCamera.Into) + Below);
        });
        bearing = Maths.TurnTowards(bearing, Maths.Bearing(way), Turns * Time.Delta);
        if (off.Length() < Flees && Navigation.Nearest(here + Maths.Towards(bearing, pace * Time.Delta), out var ground, 1))
            legs.Position = ground;
        loot.Position = legs.Position + Vector3.UnitY * (OnTop + Hops * MathF.Abs(MathF.Sin(Time.Seconds * HopPace)));
        legs.Angles = new Vector3(0, bearing, 0);
    }

    private void PickUp(CharacterState hero)
    {
        (rider, rodeAt, wasTouched) = (hero, Time.Seconds, IsTouched);
        foreach (var one in Crowd)
            one.Invisible = true; // nobody strikes those on whom they ride
        FightSounds.Tell("haul", hero);
        ThirdCamera.Shake(1);
        Say(Crowd[0], "GotADriver");
    }

    private void Carry(CharacterState hero)
    {
        var gone = Maths.Smooth(Math.Min(1, (Time.Seconds - rodeAt) * 4));
        Line(hero.Object.Position, hero.Object.Forward, Keep * gone);
        var up = Back * Crowd.Max(static one => ThirdCamera.HeightOf(one.Object)) * gone;
        hero.Lean(hero.Object.Forward, Sways * MathF.Sin(Time.Seconds * SwayPace), up);
        if (hero.GetComponent<ModelRenderer>() is { IsActing: false } body)
            body.Act(Rides);
    }

    /// <param name="keep">How quickly they take their places; 0 is as fast as they walk.</param>
    private void Line(Vector3 place, Vector3 ahead, float keep)
    {
        for (var n = 0; n < Crowd.Count; n++)
        {
            var (one, own) = (Crowd[n], place + InRanks(n, Row, Gap, -ahead));
            Station(one, keep > 0 ? own + ahead : own);
            if (keep > 0)
                one.pm?.FastMove(BattleUtil.Flat(own - one.Object.Position) * Math.Min(1, keep * Time.Delta), false);
            one.pm?.RotateTo(one.Object.Position + ahead);
        }
    }

    private void Drop(CharacterState hero)
    {
        var way = BattleUtil.Flat(cake!.Position - hero.Object.Position);
        SetDown();
        Decide(Lies);
        Say(Crowd[0], "CarriersArrive", Lies);
        foreach (var (n, one) in Crowd.ToArray().Index())
        {
            Daze(one, hero, Tires);
            one.CallLater(() => Toppled.Begin(one, Vector3.Normalize(way), Lies - n * Next), n * Next);
        }

        if (legs.Alive() is { } thief)
        {
            var ground = thief.Position;
            Tossed.Begin(cake, () => ground, 0, FallSeconds);
            FightSounds.Tell("bump", hero);
        }

        Lofted.Begin(hero, way * Math.Max(0, 1 - Into / way.Length()), FliesHigh, FlySeconds, 1);
    }

    private void SetDown()
    {
        foreach (var one in Crowd)
            one.Invisible = false;
        if (rider == null)
            return;
        rider.Lean(Vector3.UnitZ, 0);
        rider.GetComponent<ModelRenderer>().Alive()?.StopActing(Rides);
        rider = null;
    }
}
