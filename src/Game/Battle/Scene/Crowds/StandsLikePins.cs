using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// Little anchors stand in a triangle, and the guest of the level is out for a roll. He comes at whoever steers: who stands before them and steps aside has him roll into them. Whom he meets stays down,
/// and with the last of them all fly, and love it. Blows only make them wobble, and whoever taps on has one after another fly: they wait for him.
/// </summary>
internal sealed class StandsLikePins : CrowdAct
{
    private const float Tall = 1.7f, Gap = 1.05f, Middling = 3;

    /// <summary>So far aslant of their rows he still meets them, in degrees; and so far on they stand, to leave him room in the picture.</summary>
    private const float Aslant = 35, Further = 1.2f;

    /// <summary>The last one falls over by itself. So long he may roll, and so long one sees them fly.</summary>
    private const int FallsAlone = 1;
    private const float Flies = 2.2f, RollsFor = 1.5f;

    /// <summary>So soon after the last of them all fly: later he has pushed them out of the picture.</summary>
    private const float Waits = 0.1f;

    /// <summary>On their backs they wobble so much, and so fast.</summary>
    private const float OnItsBack = 0.25f, Rocks = 0.02f, RockPace = 9;

    private const float SaysEvery = 4;

    /// <summary>Where to stand lies on the ground until the ground is red. He comes at once for whoever is there; its edge counts, too.</summary>
    private const float RingSize = 3, RingEdge = 1.2f, OverGround = 0.1f;

    /// <summary>A blow costs them this part of what it would.</summary>
    private const float Wobbles = 0.05f;

    /// <summary>They fly past the eye, in a fan that is so wide to either side, in radians: one sees their faces.</summary>
    private const float FliesHigh = 1.2f, Fan = 1.25f;

    private readonly List<CharacterState> pins = [];

    /// <summary>He has met them, and they count.</summary>
    private readonly HashSet<CharacterState> down = [];
    private SceneObject goal = null!;
    private Vector3 middle, ahead;
    private float rollsUntil, fliesAt = float.MaxValue;

    /// <summary>He comes from behind whoever steers, across the picture, and rolls on into them.</summary>
    public override Vector3? ComesFrom => CharacterManager.Steered is { } hero ? hero.Object.Position - WayFrom(hero) : null;

    public override bool AwaitsHero => !IsOver && CharacterManager.Steered is { } hero && !BattleUtil.ReachPos(hero.Object.Position, goal.Position, RingEdge);

    protected override SceneObject? Goal => IsRolling ? null : goal;

    protected override string Tip => "TurnBeforePins";

    public override (float Done, int All) Progress => (pins.Count - Standing.Count(), pins.Count);

    public override Vector3 Place => middle;

    public override bool IsLanding => IsRolling || base.IsLanding;

    /// <summary>Whoever stayed in his way has him come again.</summary>
    protected override float Patience => 11;

    protected override float Longest => 22;

    /// <summary>Here one has to stand and wait for him: nobody is hurried.</summary>
    protected override bool IsOptional => true;

    protected override bool GoesHomeInTheEnd => true;

    protected override bool TakesFeet => true;

    protected override int Least => Crowd.Count < pins.Count ? 0 : 3;

    public override int AtMost => 6;

    public override bool TellsOfFalls => true;

    private IEnumerable<CharacterState> Standing => Crowd.Where(one => !down.Contains(one));

    private Vector3 MiddleOfStanding => Standing.ToArray() is { Length: > 0 } left ? left.Aggregate(Vector3.Zero, (sum, one) => sum + PlaceOf(pins.IndexOf(one))) / left.Length : middle;

    /// <summary>The ground is red before him, or was a moment ago.</summary>
    private bool IsRolling => Time.Seconds < rollsUntil;

    protected override void Begin()
    {
        ahead = Maths.RightOf(ThirdCamera.instance.Alive()?.IntoPicture ?? Vector3.UnitZ);
        ahead *= Vector3.Dot(Ahead, ahead) < 0 ? -1 : 1;
        middle = Navigation.Nearest(Middle + ahead * Further, out var ground, 1) ? ground : Middle;
        pins.AddRange(Crowd);
        Grow(pins, Tall);
        goal = ShowStand(middle, RingSize);
        for (var n = 0; n < pins.Count; n++)
        {
            Put(pins[n], PlaceOf(n));
            pins[n].Braced = Wobbles;
        }
    }

    protected override void Play(CharacterState hero)
    {
        if (Time.Seconds > fliesAt)
        {
            Strike(hero);
            return;
        }

        goal.Position = MiddleOfStanding - ahead * Middling + Vector3.UnitY * OverGround;
        goal.Active = !IsRolling;
        if (Crowd.Count == 0)
        {
            Decide(0);
            return;
        }

        if (IsLaneFor(hero))
            rollsUntil = Time.Seconds + RollsFor;
        foreach (var one in Crowd)
        {
            if (down.Contains(one))
                Lie(one);
            else if (IsRolling && one.GetComponent<Tumble>() is { Enabled: true })
                Meet(one);
            else
                Await(one, hero);
        }

        if (fliesAt == float.MaxValue && down.Count > 0 && Standing.Count() <= FallsAlone)
        {
            foreach (var one in Standing.ToArray())
                down.Add(one);
            fliesAt = Time.Seconds + Waits;
        }

        if (Speaks(SaysEvery))
            Say(down.FirstOrDefault() ?? Crowd[0], down.Count > 0 ? "DownAtLast" : "AllOfUs");
    }

    protected override void Struck(CharacterState one, CharacterState hero)
    {
        if (fliesAt == float.MaxValue)
            StruckInVain(one, hero);
    }

    private float AslantOf(CharacterState hero) => MathF.IEEERemainder(Maths.Bearing(MiddleOfStanding - hero.Object.Position) - Maths.Bearing(ahead), 360);

    /// <summary>Through whoever steers into them, as far as that goes across the picture.</summary>
    private Vector3 WayFrom(CharacterState hero) => Maths.Towards(Maths.Bearing(ahead) + Math.Clamp(AslantOf(hero), -Aslant, Aslant));

    /// <summary>He is still to come.</summary>
    private static bool IsLaneFor(CharacterState hero)
    {
        foreach (var mark in EffectBossWarn.Shown)
        {
            if (mark.Threatens(hero))
                return true;
        }

        return false;
    }

    protected override void OnEnd()
    {
        foreach (var one in down.Where(static one => one.IsStanding() && one.GetComponent<FliesOff>() == null))
            one.Lean(Vector3.UnitZ, 0);
    }

    private void Await(CharacterState one, CharacterState hero)
    {
        Station(one, PlaceOf(pins.IndexOf(one)));
        one.pm?.RotateTo(hero.Object.Position);
    }

    private void Meet(CharacterState one)
    {
        down.Add(one);
        ThirdCamera.Shake(1);
    }

    private void Lie(CharacterState one)
    {
        if (one.GetComponent<Tumble>() is { Enabled: true })
            return;
        Station(one, one.Object.Position);
        one.Lean(-one.Object.Forward, OnItsBack + Rocks * MathF.Sin(Time.Seconds * RockPace + pins.IndexOf(one)));
    }

    private void Strike(CharacterState hero)
    {
        Decide(Flies);
        ThirdCamera.Shake(3);
        FightSounds.Tell("bowled", Crowd[0]);
        Say(Crowd[Crowd.Count / 2], "Strike", Flies); // it flies past the eye
        var into = ThirdCamera.instance.Alive()?.IntoPicture ?? ahead;
        var right = Maths.RightOf(into);
        foreach (var (n, one) in Crowd.ToArray().Index())
        {
            var turn = Fan * (2f * n / (pins.Count - 1) - 1);
            SendOff(one, hero, right * MathF.Sin(turn) - into * MathF.Cos(turn), FliesHigh + n % 3 * 0.4f);
        }
    }

    /// <summary>The first stands in front, and behind it two and three.</summary>
    private Vector3 PlaceOf(int n)
    {
        var row = 0;
        while (n > row)
            n -= ++row;
        return middle + Maths.RightOf(ahead) * ((n - row / 2f) * Gap) + ahead * ((row - 1) * Gap);
    }
}
