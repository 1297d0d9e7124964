using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// A ship that has never been in the water sits in a dry paddling pool and rows. The first bucket makes her leap out: nobody has told her that it's wet. Now she wants to see who brings that, and has no brakes:
/// whoever she meets has spilled it, a blow sends her rolling, and where the pool is in her way she is in the water once more. After the second bucket, for which she comes running, the pump is stuck, and who has no
/// brakes can help with that: she rams it as she comes for whoever stands behind it, and it fills the pool by itself. Now that is full, and she stands before it, dips a wheel in and doesn't dare, until somebody gives her a push. Then she WantsCompany.
/// </summary>
internal sealed class LongsForWater(Boss_AI mind, CharacterState guest, BossActNode act) : WholeFight(mind, guest, act)
{
    private const int Buckets = 3;

    /// <summary>How far the pump stands from the middle of her floor, and the pool on the other side, and how large it is.</summary>
    private const float ToPump = 2.8f, ToPool = 1.1f, PoolSize = 1.1f, Brim = 1.15f;

    /// <summary>How wide the ring is that shows where somebody is wanted.</summary>
    private const float RoundPlace = 2;
    public const float RoundPool = 6.2f;

    /// <summary>How close one has to come to the pump and to the brim of the pool, and to her back: one touches it. The ring lies so far behind her.</summary>
    private const float AtPump = 1.3f, AtPool = 0.75f, AtBack = 1.15f, Behind = 0.9f, Reach = 1.6f, AtHandle = 0.95f;

    /// <summary>She leaps out to where the hero is no nearer than this.</summary>
    private const float Room = 2, Elsewhere = 60;

    /// <summary>Water flies into the pool for so long, so high; and whoever pushes goes a little way with her.</summary>
    private const float PourSeconds = 0.35f, PourHigh = 0.5f, Lunge = 0.35f;

    /// <summary>Each stroke moves her so far, and nowhere. So far she leans over the water.</summary>
    private const float Stroke = 0.16f, StrokeSeconds = 0.9f, Leans = 0.07f, DipSeconds = 1.1f;

    /// <summary>She stands so far from the pool, and looks at it so long before one can push her.</summary>
    private const float Off = 0.8f, Dares = 1.2f;

    /// <summary>Whoever is at her stern shoves her so fast, and she brakes with all oars; so far, and she tips over the brim.</summary>
    private const float ShovePace = 0.65f, ShoveFar = 0.9f, AtStern = 0.5f, Stern = 1.1f, ToStern = 12, HeavesEvery = 0.5f;

    /// <summary>What each bucket costs her, of all health, and what it does if she rolls into the water by herself; and so much she has left when she floats.</summary>
    private const float Felt = 0.14f, OwnFault = 0.05f, Floats = 0.4f;

    /// <summary>Where her way leads so near past the middle of the pool she ends in it, with a hop over the brim.</summary>
    private const float InWater = 1, OverBrim = 0.8f;

    /// <summary>She has forgotten what she came for, and bobs: so long one can splash her, and so much of her health that takes at most.</summary>
    private const float Swims = 2.4f, BySplashes = 0.3f, BetweenSplashes = 0.3f, Bobs = 0.03f, BobSeconds = 1.2f;

    /// <summary>She rests so long before she rolls at whoever steers, and one sees for so long where. In her dry pool she only does that if nobody brings anything.</summary>
    private const float Rests = 0.4f, DryPatience = 6, AimSeconds = 1.35f, RollSeconds = 0.5f, RollsBeyond = 1.6f, RollsAtMost = 6, SentFar = 2.8f, LaneHalf = 0.8f, Costs = 0.1f;

    /// <summary>Whoever she runs into is thrown so far ahead of her. She is sorry for so long, in which they can fetch another one.</summary>
    private const float Throws = 1.5f, IsSorry = 2.5f;

    private const float HopSeconds = 0.55f, HopHigh = 1.2f, FallSeconds = 0.8f, FallHigh = 1, WordsSeconds = 1.8f, OverHead = 1.15f;

    /// <summary>Who rolls past the pump as near as this rams it with her bow, and bounces off. Somebody is wanted behind it; for whoever stands anywhere as near to it as that she makes straight for it. It leans so far from then on, in degrees, and what it spits out flies so long, so high.</summary>
    private const float Rams = 1.1f, Bow = 0.8f, BehindPump = 1.4f, BesidePump = 2.3f, Bounces = 0.8f, BounceSeconds = 0.35f, BounceHigh = 0.5f, Bent = 35, SpitSeconds = 0.7f, SpitHigh = 2.6f;

    private const string Splash = "Effect/Prefabs/Monster/drenched";

    private SceneObject pump = null!, pool = null!, water = null!, bucket = null!, ring = null!, stand = null!;
    private EffectBossWarn lane = null!;

    /// <summary>From the middle of the pool to the pump, and to where she stands at the brim.</summary>
    private Vector3 side, brink;
    private Vector3 from, to;
    private int filled;

    /// <summary>She is on her way into the water: so much it will cost her.</summary>
    private float plunge;
    private float shoved, splashedAt, heavedAt, toldAt, flewAt, flies, high, restsUntil, swimsSince, rollsAt = float.MaxValue;
    private bool isCarrying, isPouring, isRolling, isSentOff;

    protected override string? Tip => Guest.IsOpen ? "TurnSplash" : IsPushed || isPouring ? "" : IsFull ? "PushHerIn" : isCarrying ? "WaterToPool" : IsStuck ? "PumpIsStuck" : null;

    public override (float Done, int All) Progress => IsFull ? default : (filled, Buckets);

    public override bool ShowsFace => filled == 0;

    internal override BossTurn Then { get; } = new WantsCompany(mind, guest, act);

    protected override bool IsDone => swimsSince > 0 && !Guest.IsOpen;

    public override SceneObject? Beckons => IsPushed || isPouring ? null : IsStuck || IsFull ? stand : ring;

    /// <summary>Only she herself: whoever fetches water walks, and strikes whom they want to.</summary>
    public override SceneObject? ToStrike => IsFull ? Beckons : null;

    public override float? HeroesPace => 1.2f;

    public override bool TakesBlows => swimsSince == 0 && (IsFull || MayBeSentOff);

    /// <summary>Nobody beats her before she has been in the water.</summary>
    public override float LeftByBlows => WantsCompany.Keeps;

    public override bool GivesSkillsBack => !IsFull;

    private bool IsFull => filled == Buckets;

    /// <summary>No way is like the one before: the last of it she fetches herself.</summary>
    private bool IsStuck => filled == Buckets - 1;

    /// <summary>She stands on her wheels, and has rolled since the last time.</summary>
    private bool MayBeSentOff => filled > 0 && !IsFull && !isSentOff && !isPouring && plunge == 0 && Time.Seconds > flewAt + flies;

    private bool IsPushed => IsFull && to == pool.Position;

    public override void Begin()
    {
        base.Begin();
        Middle = Mind.MiddleOfFloor;
        side = brink = HerosSide;
        pump = Show("ship_pump", Middle + side * ToPump);
        pool = Show("paddling_pool", Middle - side * ToPool, PoolSize);
        water = Show("pool_water", pool.Position);
        foreach (var part in (SceneObject[])[pool, water])
            part.GetComponent<ModelRenderer>()!.ComesFirst = true; // whoever is in the water is seen in it
        bucket = Show("water_bucket", pump.Position, 1.5f);
        bucket.GetComponent<ModelRenderer>()!.Lies = null; // nobody leaves it in the pool
        ring = Show(Signs.Thing, pump.Position, RoundPlace);
        stand = ShowRing(pump.Position);
        lane = Goal(Middle).AddComponent<EffectBossWarn>();
        (water.Active, bucket.Active) = (false, false);
        Mind.PutUp(pool.Position);
        Guest.Object.LookAt(Guest.Object.Position + side);
        toldAt = Time.Seconds;
    }

    public override void Play()
    {
        if (flewAt > 0 && Time.Seconds < flewAt + flies)
            Roll();
        else if (plunge > 0)
            Plunge();
        else if (IsPushed)
            Swim();
        else if (IsFull)
            Dip();
        else if (filled > 0 || rollsAt < float.MaxValue || Time.Seconds > toldAt + DryPatience)
            RollAbout();
        else
            Row();
        Pump();
        (ring.Active, stand.Active) = (Beckons == ring, Beckons == stand);
        if (IsPushed || isPouring || CharacterManager.Steered is not { isDie: false } hero)
            return;
        var here = hero.Object.Position;
        if (StrikesAnew(hero) && MayBeSentOff && Between(here, Guest.Object.Position) < ReachOf(hero))
            Guest.AsItLands(hero, () => SendOff(hero));
        bucket.Position = here + Vector3.UnitY * OverHead;
        if (IsFull)
        {
            var way = BattleUtil.Flat(here - Guest.Object.Position);
            var far = Math.Max(0.01f, way.Length());
            var isAtStern = Vector3.Dot(way / far, brink) > AtStern;
            if (shoved > 0 || Time.Seconds > toldAt + Dares && (isAtStern && far < AtBack || Strikes(hero) && far < ReachOf(hero)))
            {
                if (shoved == 0 && (!isAtStern || far > Reach))
                    HopTo(hero, Guest.Object.Position + brink * Stern); // from wherever they strike, it is a push
                Shove(hero);
            }
        }
        else if (isCarrying && Between(here, pool.Position) < Brim + AtPool)
        {
            isPouring = true;
            FightSounds.Tell("haul", Guest);
            Tossed.Begin(bucket, () => pool.Position, PourHigh, PourSeconds, 0.5f, Pour);
        }
        else if (!isCarrying && !IsStuck && BattleUtil.ReachPos(here, pump.Position, AtPump))
        {
            Carry();
        }
    }

    public override void End()
    {
        base.End();
        ComeBack();
        foreach (var thing in (SceneObject[])[pump, ring, stand, bucket, lane.Object])
            thing.Destroy();
        if (!IsDone)
        {
            Drain();
            Mind.Move(Ground(Middle, 1, Guest.Object.Position));
            return;
        }

        Mind.Move(pool.Position);
        Mind.Left.AddRange([pool, water]);
    }

    private void Swim()
    {
        if (swimsSince == 0)
        {
            swimsSince = Time.Seconds;
            Guest.Object.Position = pool.Position;
            Bang.At(pool.Position, 3, Splash);
            FightSounds.Tell("gear-boat", Guest);
            Say("SheFloats", Swims);
            CostPlainly(Math.Max(0, Guest.hpPercent - Floats));
            LieOpen(Swims, BySplashes, "victory", isFeast: true);
        }

        FaceUs();
        Mind.Roll(Maths.RightOf(IntoPicture), Bobs * MathF.Sin((Time.Seconds - swimsSince) / BobSeconds * MathF.Tau) + 0.0001f);
    }

    /// <summary>Whatever one strikes with, what arrives is water.</summary>
    protected override void Struck(CharacterState hero)
    {
        if (!Guest.IsOpen || Time.Seconds < splashedAt + BetweenSplashes)
            return;
        splashedAt = Time.Seconds;
        EffectPool.Instance.Show(Splash, pool.Position, WordsSeconds);
        FightSounds.Tell("gear-boat", Guest);
    }

    private void Row()
    {
        var stroke = Since / StrokeSeconds % 1;
        Guest.Object.Position = pool.Position + side * (Stroke * MathF.Sin(stroke * MathF.Tau));
        Repeat(Guest.Object, "run");
    }

    private void Roll()
    {
        Fling(from, to, high, 0, (Time.Seconds - flewAt) / flies);
        if (high == 0 && IsStuck && Between(Guest.Object.Position, pump.Position) < Rams && Vector3.Dot(pump.Position - Guest.Object.Position, Vector3.Normalize(to - from)) is > 0 and < Bow)
        {
            if (isRolling && CharacterManager.Steered is { isDie: false } near && EffectBossWarn.Exposes(near))
                Spill(near); // who stands on the red before the pump is met, too
            Ram();
            return;
        }

        if (!isRolling || CharacterManager.Steered is not { isDie: false } hero || Between(Guest.Object.Position, hero.Object.Position) > LaneHalf || !EffectBossWarn.Exposes(hero))
            return;
        isRolling = false;
        Spill(hero);
        HopTo(hero, Ground(hero.Object.Position + Vector3.Normalize(BattleUtil.Flat(to - from)) * Throws, 1, Middle));
    }

    /// <summary>Straight at whoever steers, and a little further.</summary>
    private void RollAbout()
    {
        if (isPouring || CharacterManager.Steered is not { isDie: false } hero)
            return;
        var here = Guest.Object.Position;
        if (rollsAt < float.MaxValue)
        {
            Guest.Object.Position += Vector3.Normalize(to - from) * (Leans * MathF.Cos(Time.Seconds * 25) * Time.Delta * 9);
            if (Time.Seconds < rollsAt)
                return;
            rollsAt = float.MaxValue;
            SetOut();
            (isRolling, isSentOff) = (true, false);
            return;
        }

        var goal = IsStuck && Between(hero.Object.Position, pump.Position) < BesidePump ? pump.Position : hero.Object.Position;
        Guest.Object.FaceTo(goal);
        CoverFrom(here);
        if (filled > 0 && Time.Seconds < restsUntil || !EffectBossWarn.HasBreath)
            return;
        var off = BattleUtil.Flat(goal - here);
        var way = off.Length() > 0.1f ? Vector3.Normalize(off) : side;
        (from, to, rollsAt, toldAt) = (here, EndOf(way, Math.Min(RollsAtMost, off.Length() + RollsBeyond)), Time.Seconds + AimSeconds, Time.Seconds + AimSeconds);
        if (filled > 0)
            Say("SheWantsMore", AimSeconds);
        lane.Init(AISkillHandler.GetNode(RedLane)!, Guest, here with { Y = Middle.Y }, AimSeconds + Boss_AI.SecondsFor(here, to, RollSeconds), Maths.Bearing(way), size: new Vector2(LaneHalf, IsStuck && MeetsPump(here, way) is { } far ? far : Between(here, to)));
        lane.FillIn(AimSeconds);
    }

    /// <summary>She is on her way into what the player has poured: nobody waits for her to roll at them.</summary>
    public override bool IsAnswered => IsDone || plunge > 0;

    /// <summary>There one has the pump between her and oneself.</summary>
    private void CoverFrom(Vector3 place) => stand.Position = Ground(pump.Position + Vector3.Normalize(BattleUtil.Flat(pump.Position - place)) * BehindPump, 1, pump.Position);

    /// <summary>Whoever stands behind the pump is safe: she gets no further.</summary>
    /// <returns>How far it is to there, if it is in her way.</returns>
    private float? MeetsPump(Vector3 here, Vector3 way)
    {
        var far = Vector3.Dot(BattleUtil.Flat(pump.Position - here), way);
        return far > 0 && far < Between(here, to) && Between(here + way * far, pump.Position) < Rams ? far : null;
    }

    /// <summary>Where she comes to stand if she rolls that way: where it leads into the water she stays there.</summary>
    private Vector3 EndOf(Vector3 way, float far)
    {
        var here = Guest.Object.Position;
        var toPool = Vector3.Dot(BattleUtil.Flat(pool.Position - here), way);
        var isWet = toPool > InWater && toPool < far + InWater && Between(here + way * toPool, pool.Position) < InWater;
        return Ground(here + way * (isWet ? toPool : far), 2, Middle);
    }

    private void SetOut()
    {
        plunge = filled > 0 && Between(to, pool.Position) < InWater ? OwnFault : 0;
        Fly(to, Boss_AI.SecondsFor(Guest.Object.Position, to, RollSeconds), plunge > 0 ? OverBrim : 0);
        FightSounds.Tell("rush", Guest);
    }

    /// <summary>That hurts both.</summary>
    private void Ram()
    {
        isPouring = bucket.Active = true;
        lane.Cancel();
        Fly(Guest.Object.Position - Vector3.Normalize(to - from) * Bounces, BounceSeconds, BounceHigh);
        CostPlainly(Felt);
        pump.LocalAngles += new Vector3(0, 0, Bent);
        bucket.Position = pump.Position + Vector3.UnitY;
        Bang.At(pump.Position, Buckets, Splash);
        FightSounds.Tell("gear-boat", Guest);
        Tossed.Begin(bucket, () => pool.Position, SpitHigh, SpitSeconds, 2, Pour);
    }

    private void Spill(CharacterState hero)
    {
        Slip(hero, Costs);
        restsUntil += IsSorry;
        if (!isCarrying)
            return;
        Say("SheHasSpilled", WordsSeconds);
        isCarrying = bucket.Active = false;
        EffectPool.Instance.Show(Splash, hero.Object.Position, WordsSeconds);
        Call(pump.Position, RoundPlace);
    }

    /// <summary>A friend stands at the pump for as long as somebody is to come there.</summary>
    private void Pump()
    {
        if (Friends.FirstOrDefault() is not { } friend)
            return;
        if (IsFull || IsStuck)
            Rest(friend, false);
        else
            Await(friend, pump.Position + side * AtHandle, "pulls");
    }

    /// <summary>She has no brakes: a blow sends her rolling.</summary>
    private void SendOff(CharacterState hero)
    {
        if (IsOver || !MayBeSentOff)
            return;
        isSentOff = true;
        lane.Cancel();
        rollsAt = float.MaxValue;
        var way = BattleUtil.Flat(Guest.Object.Position - hero.Object.Position);
        to = EndOf(way.Length() > 0.1f ? Vector3.Normalize(way) : side, SentFar);
        SetOut();
        ThirdCamera.Shake(1);
    }

    /// <summary>She leans over the water, and thinks better of it.</summary>
    private void Dip() => Mind.Roll(-brink, Leans * MathF.Max(0, MathF.Sin((Time.Seconds - flewAt - flies) / DipSeconds * MathF.Tau)));

    private void Carry()
    {
        isCarrying = bucket.Active = true;
        Call(pool.Position, RoundPool);
        toldAt = Time.Seconds;
        FightSounds.Tell("haul", Guest);
        if (filled == 0)
            Say("SheSmellsWater", WordsSeconds);
    }

    private void Pour()
    {
        if (IsOver)
            return;
        filled++;
        isPouring = isCarrying = bucket.Active = false;
        bucket.LocalAngles = Vector3.Zero;
        water.Active = true;
        water.LocalScale = new Vector3(PoolSize * filled / Buckets, 1, PoolSize * filled / Buckets);
        toldAt = Time.Seconds;
        EffectPool.Instance.Show(Splash, pool.Position, WordsSeconds);
        FightSounds.Tell("haul", Guest);
        lane.Cancel();
        rollsAt = float.MaxValue;
        if (IsFull)
        {
            Say("SheDoesntDare", WordsSeconds);
            LeapOut();
            stand.Position = pool.Position + brink * (Brim + Off + Behind);
            return;
        }

        Call(pump.Position, RoundPlace);
        CoverFrom(pool.Position);
        plunge = Felt; // that is for her
        Fly(pool.Position, Between(Guest.Object.Position, pool.Position) < InWater ? 0 : HopSeconds, HopHigh);
    }

    /// <summary>Into the water she goes gladly, and out of it at once.</summary>
    private void Plunge()
    {
        CostPlainly(Math.Clamp(Guest.hpPercent - Floats, 0, plunge));
        EffectPool.Instance.Show(Splash, pool.Position, WordsSeconds);
        FightSounds.Tell("gear-boat", Guest);
        ThirdCamera.Shake(1);
        if (plunge > OwnFault)
            Say(filled == 1 ? "SheIsWet" : "SheIsStillWet", WordsSeconds);
        plunge = 0;
        LeapOut();
    }

    /// <summary>To the brim, beside whoever stands there.</summary>
    private void LeapOut()
    {
        var hero = CharacterManager.Steered.Alive()?.Object.Position ?? Middle;
        brink = ((float[])[0, Elsewhere, -Elsewhere]).Select(turn => Vector3.Transform(side, Maths.Turn(turn, Vector3.UnitY)))
            .MaxBy(way => Math.Min(Room, Between(pool.Position + way * (Brim + Off), hero)));
        Fly(pool.Position + brink * (Brim + Off), HopSeconds, HopHigh);
        Guest.Object.LookAt(Guest.Object.Position - brink);
    }

    /// <summary>Here somebody is wanted.</summary>
    private void Call(Vector3 place, float wide) => (ring.Position, ring.LocalScale) = (place, new Vector3(wide, 1, wide));

    private static float ReachOf(CharacterState hero) => hero.IsShooter ? RollsAtMost : Reach;

    /// <summary>She goes, however hard she rows against it.</summary>
    private void Shove(CharacterState hero)
    {
        if (shoved == 0)
            Say("SheIsShoved", WordsSeconds);
        var step = ShovePace * Time.Delta;
        shoved += step;
        Guest.Object.Position -= brink * step;
        stand.Position -= brink * step;
        hero.pm!.FastMove(BattleUtil.Flat(Guest.Object.Position + brink * Stern - hero.Object.Position) * Math.Min(1, ToStern * Time.Delta), false);
        hero.Object.FaceTo(Guest.Object.Position);
        Repeat(Guest.Object, "run");
        if (Time.Seconds > heavedAt + HeavesEvery)
        {
            heavedAt = Time.Seconds;
            hero.Does("pushes", Guest.Object);
            Rolling.Dust(Guest.Object.Position);
            FightSounds.Tell("bump", Guest);
        }

        if (shoved > ShoveFar)
            Push(hero);
    }

    private void Push(CharacterState hero)
    {
        hero.pm!.FastMove(-brink * Lunge, false);
        Rolling.Dust(hero.Object.Position);
        FightSounds.Tell("bump", Guest);
        Fly(pool.Position, FallSeconds, FallHigh);
        FightSounds.Say("big-one");
        ThirdCamera.Shake(2);
    }

    private void Fly(Vector3 place, float seconds, float up) => (from, to, flewAt, flies, high, restsUntil, isRolling) = (Guest.Object.Position, place, Time.Seconds, seconds, up, Time.Seconds + seconds + Rests, false);

    private void Drain()
    {
        pool.Destroy();
        water.Destroy();
    }
}
