using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// She has been in the water, and now everybody has to. First she sends it to them, a bucket after the other, and whoever splashes back is right; then there is room for one more, and nobody has beaten her.
/// Whoever only stands there gets wet all the same.
/// </summary>
internal sealed class WantsCompany(Boss_AI mind, CharacterState guest, BossActNode act) : WholeFight(mind, guest, act)
{
    /// <summary>So many buckets come, the first after so long, and each at once after the last; none more once she has been splashed enough. What one costs, and a splash, of all health; so much she keeps for the end.</summary>
    private const int Buckets = 2;
    private const float FirstBucket = 0.8f, Wets = 0.16f, Felt = 0.03f, BetweenSplashes = 0.3f, OarHigh = 1, FliesHigh = 2;
    public const float Keeps = 0.08f;

    /// <summary>Once one has heard her a step towards her from so near is one over the brim, and a blow leaps there from anywhere.</summary>
    private const float Hears = 0.7f, Brim = 2.4f, Step = 0.25f;

    /// <summary>Whoever doesn't come for so long has water come to them.</summary>
    private const float Waits = 5, BucketSize = 1.5f;

    /// <summary>She makes room, and everybody enjoys it for so long; so much of her health is left for that.</summary>
    private const float MakesRoom = 0.45f, Together = 1.5f, Sliver = 0.03f;

    /// <summary>Where the hero and friends sit in the pool, from its middle: to the right, and into the picture.</summary>
    private static readonly (float Right, float Into)[] Seats = [(-0.4f, -0.6f), (0.4f, -0.6f), (0.8f, -0.05f), (-0.8f, -0.05f)];

    /// <summary>So soon whoever jumps in is in the water.</summary>
    private const float HopsIn = 0.35f;

    private const float WordsSeconds = 1.8f;
    private const string Splash = "Effect/Prefabs/Monster/drenched";

    private SceneObject ring = null!;
    private Vector3 pool;
    private float joinedAt, invitedAt, furthest, waitsUntil, nextAt = FirstBucket;
    private int thrown;

    protected override string? Tip => joinedAt > 0 ? "" : Invites ? "TurnJumpIn" : "TurnSplash";

    internal override bool IsHisEnd => joinedAt > 0;

    private bool Invites => invitedAt > 0;

    protected override bool IsDone => joinedAt > 0 && Time.Seconds > joinedAt + Together;

    protected override bool IsContent => true;

    /// <summary>Whoever has jumped in sits there, and not beside her.</summary>
    public override bool Carries(SceneObject who) => joinedAt > 0;

    public override SceneObject? Beckons => joinedAt > 0 || !Invites ? null : ring;

    public override bool TakesBlows => joinedAt == 0;

    /// <summary>No skill ends what is to end in the pool, nor a dance.</summary>
    public override float LeftByBlows => Keeps;

    public override float LeftInDance => Keeps;

    public override void Begin()
    {
        base.Begin();
        pool = Mind.Left.FirstOrDefault()?.Position ?? Middle;
        ring = Show(Signs.Thing, pool, LongsForWater.RoundPool);
        ring.Active = false;
        Mind.PutUp(pool);
        Say("SheWantsCompany", WordsSeconds);
    }

    public override void Play()
    {
        FaceUs();
        Repeat(Guest.Object, "victory");
        Mind.Roll(Maths.RightOf(IntoPicture), 0.03f * MathF.Sin(Since * 6) + 0.0001f);
        if (CharacterManager.Steered is not { isDie: false } hero)
            return;
        if (joinedAt > 0)
        {
            Sit(hero);
            return;
        }

        if (!Invites)
        {
            if (Since < nextAt)
                return;
            if (thrown == Buckets || thrown > 0 && Guest.hpPercent <= Keeps)
                Invite();
            else if (EffectBossWarn.MayAim)
                Throw(hero);
            return;
        }

        var far = Between(hero.Object.Position, pool);
        furthest = Math.Max(furthest, far);
        var strikes = StrikesAnew(hero);
        if (Time.Seconds > invitedAt + Hears && (strikes || far < Math.Min(Brim, furthest - Step)))
        {
            JumpIn(hero);
        }
        else if (Time.Seconds > waitsUntil)
        {
            waitsUntil = Time.Seconds + Waits;
            Say("RoomForTwo", WordsSeconds);
            SlipMarked(hero, "water_bucket", BucketSize);
        }
    }

    public override void End()
    {
        ring.Destroy();
        Mind.Move(Ground(Guest.Object.Position, 2, Mind.MiddleOfFloor));
        base.End();
    }

    private void Throw(CharacterState hero)
    {
        thrown++;
        nextAt = Since + ComesBackIn;
        EffectPool.Instance.Show(Splash, pool, WordsSeconds);
        FightSounds.Tell("gear-boat", Guest);
        ComeBackAt(hero, hero.maxHp * Wets);
        var (bucket, place) = (Show("water_bucket", pool + Vector3.UnitY * OarHigh, BucketSize), hero.Object.Position);
        Tossed.Begin(bucket, () => place, FliesHigh, ComesBackIn, 1, () =>
        {
            EffectPool.Instance.Show(Splash, place, WordsSeconds);
            bucket.Destroy();
        });
    }

    private void Invite()
    {
        (invitedAt, waitsUntil, ring.Active) = (Time.Seconds, Time.Seconds + Waits, true);
        Say("RoomForTwo", WordsSeconds);
    }

    /// <summary>What arrives is water, whatever one strikes with.</summary>
    protected override void Struck(CharacterState hero)
    {
        if (Invites || !IsNewBlow(BetweenSplashes))
            return;
        EffectPool.Instance.Show(Splash, pool, WordsSeconds);
        var left = Guest.hpPercent - Keeps;
        CostPlainly(left < Felt * 3 / 2 ? Math.Max(0, left) : Felt); // none of them is worth next to nothing
    }

    /// <summary>There is room for two, and then for everybody.</summary>
    private void JumpIn(CharacterState hero)
    {
        joinedAt = Time.Seconds;
        ring.Active = false;
        Mind.PutUp(pool + IntoPicture * MakesRoom);
        Say("SheHasCompany", Together);
        Mind.CallLater(() =>
        {
            Bang.At(pool, 4, Splash);
            FightSounds.Tell("gear-boat", Guest);
            FightSounds.Say("big-one");
            CostPlainly(Math.Max(0, Guest.hpPercent - Sliver));
        }, HopsIn);
        var all = Friends.Prepend(hero).Select(static one => (One: one, From: one.Object.Position)).ToArray();
        foreach (var (one, _) in all)
            Rest(one, true);
        Sit(hero);
        foreach (var (one, from) in all)
            one.HopFrom(from);
    }

    /// <summary>They stay there, whoever wants to go where, and look at the player.</summary>
    private void Sit(CharacterState hero)
    {
        var (into, n) = (IntoPicture, 0);
        foreach (var one in Friends.Prepend(hero))
        {
            var (right, deep) = Seats[n++ % Seats.Length];
            one.pm!.FastMove(BattleUtil.Flat(pool + Maths.RightOf(into) * right + into * deep - one.Object.Position), false);
            one.Object.LookAt(one.Object.Position - into);
            Repeat(one.Object, "victory");
        }
    }
}
