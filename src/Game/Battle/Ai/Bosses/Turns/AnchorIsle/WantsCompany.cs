using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// She has been in the water, and now everybody has to: she comes to push one in. But she has no brakes, and whoever stands behind the pool sees her go in herself, time after time, until she doesn't want to get out again.
/// </summary>
internal sealed class WantsCompany(Boss_AI mind, CharacterState guest, BossActNode act) : WholeFight(mind, guest, act)
{
    /// <summary>She stands so far from the middle of the pool, and whoever is behind it stands so far on the other side.</summary>
    private const float Off = 3, Behind = 2.3f;

    /// <summary>So long she takes aim, rolls back a little for it, and comes; so near to the middle of the pool she is in it.</summary>
    private const float Aims = 2.4f, Rocks = 0.14f, RockSeconds = 0.5f, Pace = 5.5f, Furthest = 6, Falls = 1.4f;

    /// <summary>Whom she meets first is in the water so soon, and it costs them so much of what they have.</summary>
    private const float Bumps = 0.75f, SlideSeconds = 0.35f, Costs = 0.08f;

    /// <summary>So often she goes in, and aims so much shorter each time; so much of her health is left for the last time.</summary>
    private const int Dives = 3;
    private const float Sooner = 0.5f, Sliver = 0.06f;

    private const float HopSeconds = 0.55f, HopHigh = 1.1f, DiveSeconds = 0.5f, DiveHigh = 0.7f, Bathes = 1.3f, WordsSeconds = 1.8f, RingSize = 2;
    private const string Splash = "Effect/Prefabs/Monster/overboard";

    private SceneObject ring = null!;
    private Vector3 pool, from, way, slides;
    private float aimsFrom, slidUntil, doveAt;
    private int dives;
    private bool isWet;

    protected override string? Tip => "TurnWantsCompany";

    public override bool LooksAway => Time.Seconds > aimsFrom + Aims - dives * Sooner;

    protected override bool IsDone => dives == Dives && Time.Seconds > doveAt + DiveSeconds + Bathes;

    public override SceneObject? Beckons => doveAt > 0 ? null : ring;

    public override void Begin()
    {
        base.Begin();
        pool = Mind.Left.FirstOrDefault()?.Position ?? Middle;
        var off = BattleUtil.Flat(Mind.MiddleOfFloor - pool);
        way = off.Length() > 0.1f ? -Vector3.Normalize(off) : -HerosSide;
        from = Guest.Object.Position;
        Mind.PutUp(from);
        Say("SheWantsCompany", WordsSeconds);
        aimsFrom = Time.Seconds + HopSeconds;
        ring = Show("ring_gold", pool + way * Behind, RingSize);
    }

    public override void Play()
    {
        if (doveAt > 0)
        {
            Dive();
            return;
        }

        if (CharacterManager.Steered is not { isDie: false } hero)
            return;
        if (Time.Seconds < slidUntil)
            hero.pm!.FastMove(slides * (Time.Delta / SlideSeconds), false);
        var aimed = Time.Seconds - aimsFrom;
        if (aimed < 0)
            Fling(from, pool - way * Off, HopHigh, 0, 1 + aimed / HopSeconds);
        else if (aimed < Aims - dives * Sooner)
            Aim(hero, aimed);
        else
            Rush(hero);
    }

    public override void End()
    {
        ring.Destroy();
        Mind.Move(Ground(Guest.Object.Position, 2, Mind.MiddleOfFloor));
        base.End();
    }

    /// <summary>In she goes, and out again on her own side; but for the last time.</summary>
    private void Dive()
    {
        var gone = (Time.Seconds - doveAt) / DiveSeconds;
        Fling(from, pool, DiveHigh, 0, Math.Min(1, gone));
        if (gone < 1)
            return;
        if (!isWet)
        {
            isWet = true;
            dives++;
            EffectPool.Instance.Show(Splash, pool, WordsSeconds);
            FightSounds.Tell("gear-boat", Guest);
            ThirdCamera.instance.Alive()?.DoShake(dives);
            Cost(Math.Max(0, Guest.hpPercent - Sliver) / (Dives - dives + 1), null);
            Pose("victory");
            Say(dives == 1 ? "RoomForTwo" : dives == 2 ? "SheMissesAgain" : "SheStaysIn", Bathes + WordsSeconds);
        }

        if (dives == Dives || Time.Seconds < doveAt + DiveSeconds + Bathes)
            return;
        (isWet, doveAt, from, aimsFrom, ring.Active) = (false, 0, pool, Time.Seconds + HopSeconds, true);
    }

    /// <summary>She looks at whom she means, and the place behind the pool is the one across from her.</summary>
    private void Aim(CharacterState hero, float aimed)
    {
        if (from != default)
            (from, Guest.Object.Position) = (default, pool - way * Off);
        way = BattleUtil.Flat(hero.Object.Position - Guest.Object.Position);
        way = way.Length() > 0.1f ? Vector3.Normalize(way) : Guest.Object.Forward;
        Guest.Object.LookAt(Guest.Object.Position + way);
        Guest.Object.Position += way * (Rocks * MathF.Cos(aimed / RockSeconds * MathF.Tau) * MathF.Tau * Time.Delta / RockSeconds);
        ring.Position = Ground(pool + Vector3.Normalize(BattleUtil.Flat(pool - Guest.Object.Position)) * Behind, 1, pool);
        if (Guest.GetComponent<ModelRenderer>() is { IsActing: false } body)
            body.Act("run");
    }

    private void Rush(CharacterState hero)
    {
        var here = Guest.Object.Position;
        var step = way * (Pace * Time.Delta);
        if (Between(here, pool) < Falls)
        {
            (doveAt, from, ring.Active) = (Time.Seconds, here, false);
            FightSounds.Say("big-one");
            return;
        }

        if (Between(here, hero.Object.Position) < Bumps)
        {
            (slides, slidUntil) = (BattleUtil.Flat(pool - hero.Object.Position), Time.Seconds + SlideSeconds);
            Hurt(hero, hero.currentHp * Costs);
            EffectPool.Instance.Show(Splash, pool, WordsSeconds);
            FightSounds.Tell("bowled", hero);
            Say("SheShares", WordsSeconds);
            aimsFrom = Time.Seconds;
        }
        else if (Time.Seconds > aimsFrom + Aims + Furthest / Pace || Navigation.Ray(here, here + step, out _, Navigation.WalkMask))
        {
            aimsFrom = Time.Seconds;
        }
        else
        {
            Guest.Object.Position += step;
        }
    }
}
