using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// Little anchors stand in a triangle, and the guest of the level is out for a roll. He comes at whoever steers: who stands before them and steps aside has them all fly, and they love it.
/// Blows only make them wobble: they wait for him. Whoever was a pin with them hears that it doesn't count.
/// </summary>
internal sealed class StandsLikePins : CrowdAct
{
    private const float Tall = 1.7f, Gap = 1.05f, Middling = 3;

    /// <summary>So many down at once are all of them, as a share, if he has just come through. Whom that doesn't count for lie so long, and stand once more.</summary>
    private const float Most = 0.55f, Lies = 2.2f, RollsFor = 1.5f;

    private const float SaysEvery = 4;

    /// <summary>A blow costs them this part of what it would.</summary>
    private const float Wobbles = 0.05f;

    /// <summary>They fly off mostly the way he rolls.</summary>
    private const float FliesHigh = 1.8f, Onwards = 0.7f;

    private readonly List<CharacterState> pins = [];
    private SceneObject goal = null!;
    private Vector3 middle, ahead;
    private float downUntil, rollsUntil;
    private bool hasFallen;

    /// <summary>The player's hero has been on the red, and hasn't left it.</summary>
    private bool isInTheWay;

    /// <summary>He comes from behind whoever steers, and rolls on into them.</summary>
    public override Vector3? ComesFrom => CharacterManager.Steered is { } hero ? hero.Object.Position * 2 - middle : null;

    protected override SceneObject? Goal => IsDown ? null : goal;

    protected override string Tip => IsRolling ? "TurnStepAside" : "TurnBeforePins";

    public override (float Done, int All) Progress => (pins.Count - Crowd.Count, pins.Count);

    /// <summary>Whoever stayed in his way has him come again.</summary>
    protected override float Patience => 11;

    protected override float Longest => 22;

    protected override bool TakesFeet => true;

    protected override int Least => Crowd.Count < pins.Count ? 0 : 3;

    public override int AtMost => 6;

    private bool IsDown => Time.Seconds < downUntil;

    /// <summary>The ground is red before him, or was a moment ago.</summary>
    private bool IsRolling => Time.Seconds < rollsUntil;

    protected override void Begin()
    {
        (middle, ahead) = (Middle, Ahead);
        pins.AddRange(Crowd);
        Grow(pins, Tall);
        goal = Mark(middle);
        for (var n = 0; n < pins.Count; n++)
        {
            Put(pins[n], PlaceOf(n));
            pins[n].Braced = Wobbles;
        }
    }

    protected override void Play(CharacterState hero)
    {
        goal.Position = Maths.MoveTowards(middle, hero.Object.Position, Middling);
        if (Crowd.Count == 0)
        {
            Decide(0);
            return;
        }

        if (IsLaneFor(hero))
            (rollsUntil, isInTheWay) = (Time.Seconds + RollsFor, EffectBossWarn.IsMarkedFor(hero, hero.Object.Position));
        if (IsDown)
            return;
        if (IsRolling && Crowd.Count(static one => one.GetComponent<Tumble>() is { Enabled: true }) >= Most * Crowd.Count)
        {
            if (isInTheWay)
                Fall();
            else
                Strike(hero);
            return;
        }

        foreach (var one in Crowd)
        {
            Station(one, PlaceOf(pins.IndexOf(one)));
            one.pm?.RotateTo(hero.Object.Position);
        }

        if (Speaks(SaysEvery))
            Say(Crowd[0], hasFallen ? "OnceMore" : "AllOfUs");
    }

    protected override void Struck(CharacterState one, CharacterState hero)
    {
        if (!IsNewBlow())
            return;
        FightSounds.Tell("bump", one);
        Rolling.Startle(one);
        DeedLine.Remind();
    }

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

    private void Fall()
    {
        downUntil = Time.Seconds + Lies;
        (isInTheWay, hasFallen, rollsUntil) = (false, true, 0);
        SpeakSoon(SaysEvery, 0);
        ThirdCamera.Shake(2);
        Say(Crowd[^1], "YouAreNoPin", Lies);
    }

    private void Strike(CharacterState hero)
    {
        ThirdCamera.Shake(2);
        FightSounds.Tell("bowled", Crowd[0]);
        Say(Crowd[^1], Crowd.Count == pins.Count ? "Strike" : "Spare", Lies);
        foreach (var (n, one) in Crowd.ToArray().Index())
            SendOff(one, hero, BattleUtil.Flat(one.Object.Position - middle) + ahead * Onwards, FliesHigh + n % 3 * 0.5f);
        Decide(Lies);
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
