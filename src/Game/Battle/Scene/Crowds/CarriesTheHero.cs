using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>The ants have found out what they lack: somebody who steers. They pick up whoever comes near and run where the hero wants to, at least until there is cake.</summary>
internal sealed class CarriesTheHero : CrowdAct
{
    /// <summary>They stand and run in rows of so many.</summary>
    private const int Row = 3;
    private const float Larger = 1.3f, Gap = 0.54f, Runs = 2.4f, PicksUp = 0.7f;

    /// <summary>So fast a hero is on their backs, how quickly they keep up, and where their backs are.</summary>
    private const float Fast = 1.5f, Keep = 16, Back = 0.75f, Sways = 0.012f, SwayPace = 11;

    /// <summary>So near to the cake they let go of everything else, and the hero flies on into it.</summary>
    private const float SmellsIt = 1.6f, FliesHigh = 0.9f, FlySeconds = 0.5f, Into = 0.5f;

    /// <summary>What it costs them to run with somebody in armour: they stop, fall over each other, and lie there.</summary>
    private const float Tires = 0.75f, Next = 0.06f, Lies = 2.2f;

    private const float SaysEvery = 3.5f;
    private const string Rides = "span";

    private SceneObject? cake;
    private CharacterState? rider;
    private Vector3 middle;
    private float rodeAt;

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
        (middle, cake) = (Nearer, Toy?.Object);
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
        if (BattleUtil.ReachPos(hero.Object.Position, cake.Position, SmellsIt))
            Drop(hero);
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

    private void PickUp(CharacterState hero)
    {
        (rider, rodeAt) = (hero, Time.Seconds);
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
