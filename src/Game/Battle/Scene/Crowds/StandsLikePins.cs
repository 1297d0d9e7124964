using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// Little anchors stand in a triangle, and the guest of the level is out for a roll. He comes at whoever steers: who stands before them and steps aside has them all fly. They love it, and
/// stand there once more. Whoever was a pin with them hears that it doesn't count.
/// </summary>
internal sealed class StandsLikePins : CrowdAct
{
    private const float Tall = 1.7f, Gap = 1.05f, Middling = 3;

    /// <summary>So many down at once are all of them, as a share. They lie so long, and stand once more, with so much left; the second time that was it.</summary>
    private const float Most = 0.55f, Lies = 2.2f, KeepsForMore = 0.25f;

    private const float SaysEvery = 4;

    /// <summary>The last time they fly off for good, mostly the way he rolls.</summary>
    private const float FliesHigh = 1.8f, Onwards = 0.7f;

    private readonly List<CharacterState> pins = [];
    private SceneObject goal = null!;
    private Vector3 middle, ahead;
    private float downUntil;
    private int strikes;

    /// <summary>The player's hero has been on the red, and hasn't left it.</summary>
    private bool isInTheWay;

    /// <summary>He comes from behind whoever steers, and rolls on into them.</summary>
    public override Vector3? ComesFrom => CharacterManager.Steered is { } hero ? hero.Object.Position * 2 - middle : null;

    protected override SceneObject? Goal => IsDown ? null : goal;

    protected override string Tip => "StandBeforePins";

    protected override bool IsAnswered => strikes > 0;

    /// <summary>Whoever stayed in his way has him come again.</summary>
    protected override float Patience => 11;

    protected override float Longest => 26;

    protected override int Least => 3;

    public override int AtMost => 6;

    private bool IsDown => Time.Seconds < downUntil;

    protected override void Begin()
    {
        (middle, ahead) = (Middle, Ahead);
        pins.AddRange(Crowd);
        Grow(pins, Tall);
        goal = Mark(middle);
        for (var n = 0; n < pins.Count; n++)
            Put(pins[n], PlaceOf(n));
    }

    protected override void Play(CharacterState hero)
    {
        goal.Position = Maths.MoveTowards(middle, hero.Object.Position, Middling);
        if (EffectBossWarn.IsMarkedFor(hero, hero.Object.Position))
            isInTheWay = true;
        else if (IsLaneFor(hero))
            isInTheWay = false;
        if (IsDown)
            return;
        if (Crowd.Count(static one => one.GetComponent<Tumble>() is { Enabled: true }) >= Math.Max(2, Most * Crowd.Count))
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
            Say(Crowd[0], strikes > 0 ? "OnceMore" : "AllOfUs");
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
        isInTheWay = false;
        SpeakSoon(SaysEvery, 0);
        ThirdCamera.instance.Alive()?.DoShake(2);
        Say(Crowd[^1], "YouAreNoPin", Lies);
    }

    private void Strike(CharacterState hero)
    {
        downUntil = Time.Seconds + Lies;
        SpeakSoon(SaysEvery, 0);
        ThirdCamera.instance.Alive()?.DoShake(2);
        FightSounds.Tell("bowled", Crowd[0]);
        var isLast = strikes > 0;
        strikes++;
        Say(Crowd[^1], isLast ? "Spare" : "Strike", Lies);
        foreach (var (n, one) in Crowd.ToArray().Index())
        {
            if (isLast)
                SendOff(one, hero, BattleUtil.Flat(one.Object.Position - middle) + ahead * Onwards, FliesHigh + n % 3 * 0.5f);
            else
                one.Keeps = KeepsForMore;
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
