using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// Little anchors stand in a triangle, and the guest of the level is out for a roll. He comes at whoever steers: who stands before them and steps aside has them all fly. They love it, and
/// stand there once more.
/// </summary>
/// <param name="isSpread">They have learned, and stand so far apart that he only gets one. But they are iron.</param>
internal sealed class StandsLikePins(bool isSpread) : CrowdAct
{
    private const float Tall = 1.7f, Gap = 1.05f, Apart = 2.2f, Middling = 3;

    /// <summary>So many down at once are all of them, as a share. They lie so long, and stand once more, with so much left; the second time that was it, and so it is at a magnet.</summary>
    private const float Most = 0.55f, Lies = 2.2f, KeepsForMore = 0.25f;

    /// <summary>So fast they slide to a magnet, and so close they stick to it.</summary>
    private const float Slides = 7, Sticks = 0.95f, SaysEvery = 4;

    /// <summary>The last time they fly off for good, mostly the way he rolls.</summary>
    private const float FliesHigh = 1.8f, Onwards = 0.7f;

    private readonly List<CharacterState> pins = [];
    private SceneObject goal = null!;
    private Vector3 middle, ahead;
    private float downUntil;
    private bool isStuck;
    private int strikes;

    /// <summary>He comes from behind whoever steers, and rolls on into them.</summary>
    public override Vector3? ComesFrom => CharacterManager.Steered is { } hero ? hero.Object.Position * 2 - middle : null;

    protected override SceneObject? Goal => IsDown ? null : isSpread && !isStuck ? SceneBaseManager.instance!.ThingFor(middle) ?? goal : goal;

    protected override string Tip => isSpread ? "MagnetForPins" : "StandBeforePins";

    protected override bool IsAnswered => isStuck || strikes > 0;

    protected override int Least => 3;

    public override int AtMost => 6;

    private bool IsDown => Time.Seconds < downUntil;

    public override void Use(Vector3 place)
    {
        if (!isSpread || isStuck)
            return;
        (isStuck, middle) = (true, place);
        FightSounds.Tell("shield-breaks", Crowd[0]);
        Say(Nearest(Crowd), "StuckTogether", 2.5f);
    }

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
        if (IsDown)
            return;
        if (Crowd.Count(static one => one.GetComponent<Tumble>() is { Enabled: true }) >= Math.Max(2, Most * Crowd.Count))
        {
            Strike(hero);
            return;
        }

        foreach (var one in Crowd)
        {
            var place = PlaceOf(pins.IndexOf(one));
            Station(one, place);
            one.pm?.RotateTo(hero.Object.Position);
            if (isStuck && BattleUtil.Flat(place - one.Object.Position) is var way && way.Length() > Slides * Time.Delta)
                one.pm?.FastMove(Vector3.Normalize(way) * (Slides * Time.Delta), false);
        }

        if (Speaks(SaysEvery))
            Say(Crowd[0], strikes > 0 ? "OnceMore" : isStuck ? "StuckTogether" : isSpread ? "OnlyOneOfUs" : "AllOfUs");
    }

    private void Strike(CharacterState hero)
    {
        downUntil = Time.Seconds + Lies;
        SpeakSoon(SaysEvery, 0);
        ThirdCamera.instance.Alive()?.DoShake(2);
        FightSounds.Tell("bowled", Crowd[0]);
        var isLast = isSpread || strikes > 0;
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

    /// <summary>The first stands in front, and behind it two and three; or all around, out of each other's way; or all at the magnet.</summary>
    private Vector3 PlaceOf(int n)
    {
        if (isStuck || isSpread)
            return middle + Around(2 * MathF.PI * n / pins.Count) * (isStuck ? Sticks : Apart + n % 2);
        var row = 0;
        while (n > row)
            n -= ++row;
        return middle + Maths.RightOf(ahead) * ((n - row / 2f) * Gap) + ahead * ((row - 1) * Gap);
    }
}
