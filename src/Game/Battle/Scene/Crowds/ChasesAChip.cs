using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>One gull has a chip, and all the others run after it, round and round. Whoever stands in their way, or stops one of them, has them all run into each other; round whoever stands in their midst they run in closer, until they do.</summary>
/// <param name="prey">What they run after.</param>
internal sealed class ChasesAChip(string prey = "chip_cone", float size = 0.9f) : CrowdAct
{
    /// <summary>How wide they run, how far ahead each looks, and how much room one leaves for the next, in radians.</summary>
    private const float Larger = 1.4f, Wide = 1.9f, Leads = 0.9f, Apart = 0.5f, Waits = 0.2f;

    /// <summary>So much narrower their round becomes in a second, and no narrower than that.</summary>
    private const float Narrows = 2.5f, Narrowest = 0.7f;

    /// <summary>So near somebody runs into whoever stands there, and falls beside the others; later they fall wherever they are.</summary>
    private const float Bump = 0.75f, Near = 1.6f, Heaps = 1.1f, AtLast = 1.6f;

    /// <summary>They crash one after the other, so far apart.</summary>
    private const float Next = 0.12f;

    /// <summary>Their feet are so far from the middle.</summary>
    private const float Petals = 0.45f;

    private const float BouncesOff = 2.1f, Lies = 2.8f, ChipHigh = 1, ChipAhead = 0.1f, ChipFlies = 1.2f, ChipSeconds = 1, SaysEvery = 4, Costs = 0.75f;

    private readonly List<CharacterState> heap = [];
    private SceneObject chip = null!;
    private Vector3 middle, place;
    private float wide = Wide;

    /// <summary>Each lies between its neighbours.</summary>
    public override bool Holds(SceneObject one) => IsDecided && !AreBack && heap.Exists(gull => gull.Alive()?.Object == one);

    protected override bool TakesFeet => true;

    protected override string Tip => "StandInTheirWay";

    protected override void Begin()
    {
        middle = Nearer;
        chip = Show(prey, middle, size);
        Grow(Crowd, Larger);
        // The one with the chip comes round on the near side.
        var near = TurnOf(middle - Ahead);
        for (var n = 0; n < Crowd.Count; n++)
            Put(Crowd[n], At(near - n * Apart));
    }

    protected override void Play(CharacterState hero)
    {
        var midst = BattleUtil.V3ToV2Dis(hero.Object.Position, middle);
        if (Since > Reads && midst < Wide)
            wide = Maths.MoveTowards(wide, Math.Max(midst, Narrowest), Narrows * Time.Delta);
        for (var n = 0; n < Crowd.Count; n++)
        {
            var own = TurnOf(Crowd[n].Object.Position);
            // Who has caught up nearly waits: the one with the chip is always just out of reach.
            var isNear = n > 0 && MathF.IEEERemainder(TurnOf(Crowd[n - 1].Object.Position) - own, 2 * MathF.PI) is > 0 and < Apart;
            Station(Crowd[n], At(own + (isNear ? Waits : Leads)));
        }

        var thief = Crowd[0];
        chip.Position = ThirdCamera.FootOf(thief.Object) + Vector3.UnitY * (ChipHigh * ThirdCamera.HeightOf(thief.Object)) + thief.Object.Forward * ChipAhead;
        chip.LookAt(chip.Position + thief.Object.Forward);
        if (Speaks(SaysEvery))
            Say(Crowd[1], "MyChip");
        if (Since > Reads && Crowd.FirstOrDefault(one => BattleUtil.ReachPos(one, hero, Bump)) is { } first)
            Struck(first, hero);
    }

    protected override void Struck(CharacterState one, CharacterState hero)
    {
        if (!BattleUtil.ReachPos(one, hero, Near))
            return; // a chip is worth more than an arrow in the feathers
        Decide(AtLast + Lies);
        // They bounce off, and lie where there is room for all of them.
        place = hero.Object.Position + Way(hero.Object.Position, middle, Ahead) * BouncesOff;
        if (Navigation.Nearest(place, out var ground, 0.5f))
            place = ground;
        FightSounds.Tell("bump", one);
        Bang.At(Vector3.Lerp(one.Object.Position, hero.Object.Position, 0.5f), 2);
        Fall(one, hero);
        Tossed.Begin(chip, () => place + Vector3.UnitY * ChipAhead, ChipFlies, ChipSeconds, 1);
    }

    /// <summary>They can't stop, and lie there like the petals of a flower.</summary>
    protected override void GoOn(CharacterState hero)
    {
        foreach (var one in Crowd.Except(heap).ToArray())
        {
            Station(one, place);
            if (Gone > heap.Count * Next && (BattleUtil.ReachPos(one.Object.Position, place, Heaps) || Gone > AtLast))
                Fall(one, hero);
        }
    }

    private float TurnOf(Vector3 where) => MathF.Atan2(where.X - middle.X, where.Z - middle.Z);

    private Vector3 At(float turn) => middle + Around(turn) * wide;

    private void Fall(CharacterState one, CharacterState hero)
    {
        var (from, way) = (one.Object.Position, Around(MathF.Tau * heap.Count / Crowd.Count));
        heap.Add(one);
        Put(one, place + way * Petals);
        one.HopFrom(from);
        Daze(one, hero, Costs);
        Toppled.Begin(one, way, Lies);
        ThirdCamera.Shake(1);
        if (heap.Count == Crowd.Count)
            Say(one, "ChipInTheHeap", 2.5f);
    }
}
