using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// Mister Tongs has a cup on his back and throws sugar. Whoever is there as a lump comes down, and strikes it, sends it back into his own cup. Then he has learned to strike back himself:
/// one great lump goes to and fro, left and right, until he misses it.
/// </summary>
internal sealed class Serves(Boss_AI mind, CharacterState guest, BossActNode act) : Riddle(mind, guest, act)
{
    private const int Lumps = 2;

    /// <summary>How long each is in the air, and how far aside it comes down; the first one at the hero's feet.</summary>
    private static readonly (float Seconds, float Aside)[] Throws = [(1.5f, 0), (1.35f, 1.2f)];

    /// <summary>The same for the great one, which one has to run for: left, right, left.</summary>
    private static readonly (float Seconds, float Aside)[] Rally = [(1.5f, 0), (1.25f, 1.15f), (1.2f, -1.15f), (1.1f, 1.15f), (1, -1.15f)];

    private const float Back = 1.3f, Before = -0.9f, LeapsHigh = 1.2f, Begins = 1.5f, ShowsSeconds = 0.55f, BackSeconds = 0.42f, Pause = 0.55f;

    /// <summary>From so long before it comes down on one can strike it, this near to where it does.</summary>
    private const float Window = 0.5f, Reach = 1.35f;

    /// <summary>So far from him at least, and so high, it is met.</summary>
    private const float Away = 1.9f, Breast = 0.7f, High = 1.5f, Low = 0.5f, Large = 1.35f, Great = 1.8f, InCup = 0.8f, OnBelly = 1.2f;

    /// <summary>What a lump on one's head costs, of what is left.</summary>
    private const float Costs = 0.12f;

    private const float Spins = 500, RingFrom = 2.6f, RingTo = 1.1f, OverGround = 0.06f, WordsSeconds = 1.6f, FullSeconds = 3.5f, Overflows = 6.5f;
    private const string Splash = "Effect/Prefabs/monster/gw_001/act";

    /// <summary>Where they lie in his cup, and the great one on his belly, once he has tipped over.</summary>
    private static readonly (Vector3 At, Vector3 Angles)[] Places = [(new(-0.14f, 0, -0.2f), new(20, 30, 10)), (new(0.19f, 0.06f, -0.15f), new(-12, 70, 24)), (new(0, -0.55f, 0.05f), new(8, 20, 0))];

    private SceneObject? lump, ring;
    private Vector3 from, to;
    private float throwsAt = Begins, begins, lands;
    private int returned;
    private bool isBack;

    public override bool TakesBlows => true;

    public override SceneObject? Beckons => !isBack ? ring.Alive() : null;

    public override (float Done, int All) Progress => (returned, Wanted);

    protected override float Waits => 16;

    protected override bool IsDone => returned == Wanted && lump == null;

    private int Wanted => IsEncore ? Rally.Length : Lumps;

    private (float Seconds, float Aside) Next => (IsEncore ? Rally : Throws)[returned];

    public override void Begin()
    {
        base.Begin();
        Mind.LeapTo(Beyond(Back), LeapsHigh);
    }

    public override void Play()
    {
        if (CharacterManager.Steered is not { isDie: false } hero)
            return;
        if (Since > Begins / 2)
            Guest.Object.LookAt(hero.Object.Position with { Y = Guest.Object.Position.Y });
        if (lump == null)
        {
            if (Since >= throwsAt && returned < Wanted)
                Throw(hero);
            return;
        }

        var gone = Math.Clamp((Time.Seconds - begins) / (lands - begins), 0, 1);
        var cup = Guest.Object.Position + Vector3.UnitY * Breast;
        lump.Position = Time.Seconds < begins ? Tongs : isBack
            ? Maths.Arc(from, cup, Low, gone)
            : Maths.Arc(from, to + Vector3.UnitY * Breast, IsEncore ? Low : High, gone);
        if (Time.Seconds < begins)
            from = lump.Position;
        else
            lump.Angles = new Vector3(Time.Seconds * Spins, Time.Seconds * Spins / 3, 0);
        if (isBack)
        {
            if (gone < 1)
                return;
            if (IsEncore && returned < Rally.Length)
                StrikeBack(hero);
            else
                Sink();
            return;
        }

        ring.Alive()?.LocalScale = new Vector3(Maths.Lerp(RingFrom, RingTo, gone));
        if (Time.Seconds > lands - Window && Between(hero.Object.Position, to) < Reach && Strikes(hero))
            Return(hero);
        else if (gone >= 1)
            Miss(hero);
    }

    public override void End()
    {
        base.End();
        lump.Alive()?.Destroy();
        ring.Alive()?.Destroy();
        if (returned < Wanted)
        {
            Boast("LumpsNone", WordsSeconds);
            return;
        }

        Say(IsEncore ? "LumpsFive" : "LumpsTwo", WordsSeconds * 2);
        if (Mind.HasEncore)
            Mind.Outwit(null, FullSeconds);
        else
            Mind.Outwit("outwitted", Overflows);
    }

    /// <summary>Beside his face, however large it is.</summary>
    private Vector3 Tongs => Guest.GetComponent<ModelRenderer>() is { } body
        ? body.DrawnAt(Bone.HandL).Translation is var hand && IsEncore ? hand + Vector3.Normalize(BattleUtil.Flat(hand - body.Face)) * 0.6f + Vector3.UnitY * 0.3f : hand + Vector3.UnitY * 0.5f
        : Guest.Object.Position;

    /// <summary>He holds it up first.</summary>
    private void Throw(CharacterState hero)
    {
        to = Aim(hero);
        (lump, ring, isBack) = (Show("sugar_lump", Tongs, IsEncore ? Great : Large), Show("ring_gold", to + Vector3.UnitY * OverGround, RingFrom), false);
        (begins, lands) = (Time.Seconds + ShowsSeconds, Time.Seconds + ShowsSeconds + Next.Seconds);
        Pose("exclaim");
        FightSounds.Tell("rush", Guest);
    }

    private Vector3 Aim(CharacterState hero)
    {
        var place = Next.Aside == 0 ? hero.Object.Position : Beyond(Before, Next.Aside);
        if (Between(place, Guest.Object.Position) < Away)
            place = Beyond(Before);
        return Ground(place, Away, hero.Object.Position);
    }

    /// <summary>He can do that, too.</summary>
    private void StrikeBack(CharacterState hero)
    {
        (from, to, isBack) = (lump!.Position, Aim(hero), false);
        (begins, lands) = (Time.Seconds, Time.Seconds + Next.Seconds);
        ring = Show("ring_gold", to + Vector3.UnitY * OverGround, RingFrom);
        Pose("attack1");
        Rolling.Dust(from);
        FightSounds.Tell("critical", Guest);
    }

    private void Return(CharacterState hero)
    {
        hero.Object.LookAt(Guest.Object.Position with { Y = hero.Object.Position.Y });
        (from, isBack, begins, lands) = (lump!.Position, true, Time.Seconds, Time.Seconds + BackSeconds);
        ring.Alive()?.Destroy();
        returned++;
        Rolling.Dust(from);
        FightSounds.Tell("critical", hero);
        ThirdCamera.instance.Alive()?.DoShake(1);
        if (returned == Wanted)
            Boss_AI.HoldBreath();
    }

    /// <summary>It falls into his tea.</summary>
    private void Sink()
    {
        var (at, angles) = Places[IsEncore ? Lumps : returned - 1];
        lump!.LocalScale = new Vector3(IsEncore ? OnBelly : InCup);
        Stuck.On(Guest, Bone.Hips, lump, at, angles);
        Mind.Left.Add(lump);
        lump = null;
        EffectPool.Instance.Show(Splash, Guest.Object.Position, WordsSeconds);
        FightSounds.Tell("gear-soup", Guest);
        ThirdCamera.instance.Alive()?.DoShake(1);
        throwsAt = Since + Pause;
        if (returned == Wanted)
            return;
        Pose("stagger");
        Say("LumpsOne", WordsSeconds);
    }

    private void Miss(CharacterState hero)
    {
        Rolling.Dust(to);
        lump!.Destroy();
        ring.Alive()?.Destroy();
        lump = null;
        throwsAt = Since + Pause;
        if (Between(hero.Object.Position, to) < Reach / 2)
            Hurt(hero, hero.currentHp * Costs);
        Pose("laugh");
    }
}
