using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// A ship that has never floated smells water, and runs after whoever carries some. Three buckets fill a paddling pool, and in she leaps; whom she runs into spills theirs.
/// </summary>
internal sealed class LongsForWater(Boss_AI mind, CharacterState guest, BossActNode act) : Riddle(mind, guest, act)
{
    private const int Buckets = 3;

    /// <summary>How far the pump stands from the middle of her floor, and the pool on the other side, and how close one has to come to them.</summary>
    private const float ToPump = 2.5f, ToPool = 1.9f, AtPump = 0.85f, AtPool = 1.35f;

    /// <summary>She is slower than a hero, and never turns on the spot; empty-handed people don't interest her.</summary>
    private const float Pace = 1.35f, Idle = 0.45f, Turns = 2.4f, Bumps = 0.8f, Shove = 0.9f, BumpSeconds = 1.6f;

    private const float LeapSeconds = 0.9f, High = 1.8f, BathSeconds = 5, WordsSeconds = 1.8f, HintAfter = 4.5f, OverHead = 1.15f;

    private SceneObject pump = null!, pool = null!, water = null!, bucket = null!, ring = null!;
    private Vector3 from, heading;
    private int filled;
    private float leaptAt, bumpedAt = float.MinValue;
    private bool isCarrying;

    protected override float Waits => 18;

    protected override bool IsDone => leaptAt > 0 && Time.Seconds >= leaptAt + LeapSeconds;

    public override SceneObject? Beckons => leaptAt > 0 ? null : isCarrying ? pool : pump;

    public override float? HeroesPace => 1.2f;

    public override void Begin()
    {
        base.Begin();
        Middle = Mind.MiddleOfFloor;
        var side = HerosSide;
        Mind.PutUp(Guest.Object.Position);
        heading = Guest.Object.Forward;
        pump = Show("ship_pump", Middle + side * ToPump);
        ring = Show("ring_gold", pump.Position, 2);
        pool = Show("paddling_pool", Middle - side * ToPool);
        water = Show("pool_water", pool.Position);
        bucket = Show("water_bucket", pump.Position, 1.5f);
        (water.Active, bucket.Active) = (false, false);
    }

    public override void Play()
    {
        if (leaptAt > 0)
        {
            Fling(from, pool.Position, High, 0, Math.Min(1, (Time.Seconds - leaptAt) / LeapSeconds));
            return;
        }

        if (CharacterManager.Steered is not { isDie: false } hero)
            return;
        var here = hero.Object.Position;
        Follow(hero);
        if (!isCarrying && BattleUtil.ReachPos(here, pump.Position, AtPump))
            Carry(true);
        else if (isCarrying && BattleUtil.ReachPos(here, pool.Position, AtPool))
            Pour();
        bucket.Position = here + Vector3.UnitY * OverHead;
        if (filled == 0 && Since > HintAfter)
            Hint("TurnLongsForWater");
    }

    public override void End()
    {
        base.End();
        foreach (var thing in (SceneObject[])[pump, ring, bucket])
            thing.Destroy();
        if (!CharacterManager.IsSteered || leaptAt == 0)
        {
            Drain();
            Mind.Move(Guest.Object.Position);
            Boast("DryAgain", WordsSeconds);
            return;
        }

        Mind.Move(pool.Position);
        EffectPool.Instance.Show("Effect/Prefabs/Item/lands", pool.Position, WordsSeconds);
        FightSounds.Tell("gear-boat", Guest);
        Mind.Outwit("victory", BathSeconds);
        Mind.AfterRest(Drain);
    }

    /// <summary>Where she smells water, there she goes.</summary>
    private void Follow(CharacterState hero)
    {
        var way = BattleUtil.Flat(hero.Object.Position - Guest.Object.Position);
        var far = way.Length();
        if (Time.Seconds < bumpedAt + BumpSeconds || far < 0.01f)
            return;
        heading = Vector3.Normalize(Vector3.Lerp(heading, way / far, Math.Min(1, Turns * Time.Delta)) + way * 0.001f);
        Guest.Object.LookAt(Guest.Object.Position + heading);
        if (far > Bumps)
        {
            var step = heading * ((isCarrying ? Pace : Idle) * Time.Delta);
            if (!Navigation.Ray(Guest.Object.Position, Guest.Object.Position + step, out _, Navigation.WalkMask))
                Guest.Object.Position += step;
            return;
        }

        if (!isCarrying)
            return;
        bumpedAt = Time.Seconds;
        Carry(false);
        hero.pm!.FastMove(way / far * Shove, false);
        Rolling.Dust(hero.Object.Position);
        FightSounds.Tell("bowled", hero);
        Say("SheSpills", WordsSeconds);
    }

    private void Carry(bool isFull)
    {
        isCarrying = isFull;
        (bucket.Active, ring.Position) = (isFull, isFull ? pool.Position : pump.Position);
        if (!isFull)
            return;
        FightSounds.Tell("haul", Guest);
        Say("SheSmellsWater" + (filled + 1), WordsSeconds);
    }

    private void Pour()
    {
        filled++;
        Carry(false);
        water.Active = true;
        water.LocalScale = new Vector3((float)filled / Buckets, 1, (float)filled / Buckets);
        FightSounds.Tell("haul", Guest);
        ThirdCamera.instance.Alive()?.DoShake(1);
        if (filled < Buckets)
            return;
        (leaptAt, from) = (Time.Seconds, Guest.Object.Position);
        Guest.Object.LookAt(pool.Position with { Y = from.Y });
        FightSounds.Say("big-one");
    }

    private void Drain()
    {
        pool.Destroy();
        water.Destroy();
    }
}
