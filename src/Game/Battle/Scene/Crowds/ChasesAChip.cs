using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>One gull has a chip, and all the others run after it, round and round. Whoever stands in their way, or stops one of them, has them all run into each other.</summary>
internal sealed class ChasesAChip : CrowdAct
{
    private const float Reads = 1.6f;

    /// <summary>How wide they run, how far ahead each looks, and how much room one leaves for the next, in radians.</summary>
    private const float Wide = 1.9f, Leads = 0.9f, Apart = 0.5f, Waits = 0.2f;

    /// <summary>So near somebody runs into whoever stands there, and falls on the others; later they fall wherever they are.</summary>
    private const float Bump = 0.75f, Heaps = 0.8f, AtLast = 1.6f;

    private const float Thick = 0.13f, Lies = 2.8f, ChipHigh = 0.85f, ChipAhead = 0.1f, ChipSize = 0.9f, ChipFlies = 1.2f, ChipSeconds = 1, SaysEvery = 4;

    private readonly List<CharacterState> heap = [];
    private SceneObject chip = null!, goal = null!;
    private Vector3 middle, place;
    private float stoppedAt = float.MaxValue, saidAt;

    public override SceneObject? Beckons => IsSeen && !IsDecided ? goal.Alive() : null;

    protected override bool IsDecided => stoppedAt < float.MaxValue;

    protected override string Tip => "StandInTheirWay";

    protected override void Begin()
    {
        middle = Middle;
        var scene = SceneBaseManager.instance!.Object;
        chip = Show("chip_cone", scene, middle, ChipSize);
        goal = new SceneObject("Goal", scene) { Position = middle };
    }

    protected override void Play(CharacterState hero)
    {
        if (IsDecided)
        {
            FallOver(hero);
            return;
        }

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
        goal.Position = At(TurnOf(hero.Object.Position));
        if (!IsSeen)
            return;
        if (Time.Seconds > saidAt + SaysEvery)
        {
            saidAt = Time.Seconds;
            Say(Crowd[1], "MyChip");
        }

        if (Since > Reads && Crowd.FirstOrDefault(one => BattleUtil.ReachPos(one, hero, Bump)) is { } first)
            Stop(first, hero);
    }

    protected override void Struck(CharacterState one, CharacterState hero)
    {
        if (!IsDecided && Since > Reads)
            Stop(one, hero);
    }

    protected override void OnEnd()
    {
        chip.Alive()?.Destroy();
        goal.Alive()?.Destroy();
    }

    private float TurnOf(Vector3 where) => MathF.Atan2(where.X - middle.X, where.Z - middle.Z);

    private Vector3 At(float turn) => middle + new Vector3(MathF.Sin(turn), 0, MathF.Cos(turn)) * Wide;

    private void Stop(CharacterState one, CharacterState hero)
    {
        (stoppedAt, place) = (Time.Seconds, one.Object.Position);
        FightSounds.Tell("bump", one);
        Fall(one, hero);
        var top = Crowd.Count * Thick + ChipAhead;
        Tossed.Begin(chip, () => place + Vector3.UnitY * top, ChipFlies, ChipSeconds, 1);
    }

    /// <summary>They can't stop, and each lies on the one before.</summary>
    private void FallOver(CharacterState hero)
    {
        foreach (var one in Crowd.Except(heap).ToArray())
        {
            Station(one, place);
            if (BattleUtil.ReachPos(one.Object.Position, place, Heaps) || Time.Seconds > stoppedAt + AtLast)
                Fall(one, hero);
        }

        if (Time.Seconds > stoppedAt + AtLast + Lies)
            End();
    }

    private void Fall(CharacterState one, CharacterState hero)
    {
        var to = BattleUtil.Flat(place - one.Object.Position);
        heap.Add(one);
        Daze(one, hero);
        Toppled.Begin(one, to.Length() < 0.1f ? one.Object.Forward : Vector3.Normalize(to), Lies, high: (heap.Count - 1) * Thick);
        ThirdCamera.instance.Alive()?.DoShake(1);
        if (heap.Count == Crowd.Count)
            Say(one, "ChipInTheHeap", 2.5f);
    }
}
