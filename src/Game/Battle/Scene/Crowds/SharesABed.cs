using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// They share a bed in the middle of the street, and sleep. The first knock is slept through, the second is too loud, and the third has all of them fly out: a newcomer's first blows. The bed
/// comes down where the next ones wait (<see cref="WantsTheBed"/>).
/// </summary>
internal sealed class SharesABed(Vector3 next) : CrowdAct
{
    private const int Knocks = 3;

    /// <summary>Between two knocks.</summary>
    private const float Apart = 0.75f;

    private const float BedSize = 1.25f, Larger = 1.1f, Gap = 0.68f, FromHead = 0.2f, Lies = 0.55f, LeansBack = -0.14f, SnoresEvery = 4;

    /// <summary>Each breath lifts them a little, each knock the whole bed.</summary>
    private const float Breath = 0.05f, BreathPace = 2.4f, Hop = 0.3f, Rocks = 5, RockPace = 26, HopSeconds = 0.5f;

    private const float FlyHigh = 2.1f, FlySeconds = 0.85f, Sits = 1.6f, Costs = 0.5f;
    private const float BedHigh = 3.5f, BedSeconds = 1.5f, BedTurns = 1, BedStays = 86400;

    private readonly Climb climb = new();
    private SceneObject bed = null!;
    private Vector3 middle, ahead;
    private int knocks;
    private float knockedAt = float.MinValue;

    public SceneObject Bed => bed;

    /// <summary>The lesson says what to do.</summary>
    protected override string? Tip => null;

    protected override float Reads => 0;

    /// <summary>They have time.</summary>
    protected override float Longest => float.MaxValue;

    protected override SceneObject? Goal => null;

    public override bool Holds(SceneObject one) => !IsDecided && Crowd.Any(sleeper => sleeper.Object == one);

    protected override void Begin()
    {
        (middle, ahead) = (Middle, Ahead);
        bed = Show("great_bed", middle, BedSize);
        bed.LookAt(middle + ahead);
        Grow(Crowd, Larger);
        foreach (var (n, one) in Crowd.Index())
        {
            Put(one, Pillow(n));
            one.Object.LookAt(one.Object.Position - ahead);
            (one.RecieveControl, one.StaysPut) = (false, true); // one knock doesn't get anybody out of there
        }
    }

    protected override void Play(CharacterState hero)
    {
        climb.Over(bed, hero);
        var left = Math.Max(0, 1 - (Time.Seconds - knockedAt) / HopSeconds);
        var hop = knocks * Hop * Maths.Thrown(1 - left);
        bed.Position = middle + Vector3.UnitY * hop;
        bed.LocalAngles = bed.LocalAngles with { Z = Rocks * knocks * left * MathF.Sin(Time.Seconds * RockPace) };
        foreach (var (n, one) in Crowd.Index())
        {
            one.pm?.FastMove(BattleUtil.Flat(Pillow(n) - one.Object.Position), false); // they would make room for each other
            one.Lean(ahead, LeansBack, Lies + hop + Breath * MathF.Sin(Time.Seconds * BreathPace + n));
        }

        if (knocks == 0 && Speaks(SnoresEvery))
            Say(Crowd[Spoken % Crowd.Count], "BedSnores", 2);
    }

    protected override void GoOn(CharacterState hero) => climb.Over(null, hero);

    protected override void Struck(CharacterState one, CharacterState hero)
    {
        if (!IsNewBlow(Apart))
            return;
        (knockedAt, knocks) = (Time.Seconds, knocks + 1);
        if (knocks == Knocks)
        {
            ThrowOut(hero);
            return;
        }

        FightSounds.Tell("bump", one);
        Rolling.Dust(middle);
        Say(Crowd[knocks % Crowd.Count], knocks == 1 ? "BedIsPolite" : "BedIsLoud", 1.6f);
    }

    private Vector3 Pillow(int n) => middle + Maths.RightOf(ahead) * ((n - (Crowd.Count - 1) / 2f) * Gap) + ahead * FromHead;

    private void ThrowOut(CharacterState hero)
    {
        Decide(FlySeconds + Sits);
        ThirdCamera.Shake(2);
        FightSounds.Tell("spring", Crowd[0]);
        Leave(bed, BedStays);
        bed.LocalAngles = bed.LocalAngles with { Z = 0 };
        Tossed.Begin(bed, () => next, BedHigh, BedSeconds, BedTurns, () =>
        {
            Rolling.Dust(next);
            FightSounds.Tell("bump", hero);
        });
        foreach (var (n, one) in Crowd.Index())
        {
            (one.RecieveControl, one.StaysPut) = (true, false);
            var way = Maths.RightOf(ahead) * ((n - (Crowd.Count - 1) / 2f) * 0.6f);
            Lofted.Begin(one, way, FlyHigh, FlySeconds, 1, () => Land(one, hero, isFirst: n == 0), Lies);
        }
    }

    private void Land(CharacterState one, CharacterState hero, bool isFirst)
    {
        Daze(one, hero, Costs);
        if (isFirst)
            Say(one, "BedIsLeft", 2.2f);
    }

    protected override void OnEnd()
    {
        foreach (var one in Crowd)
        {
            one.RecieveControl = true;
            one.Lean(ahead, 0);
        }
    }
}
