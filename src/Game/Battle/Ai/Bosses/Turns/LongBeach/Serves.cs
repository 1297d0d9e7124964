using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// Mister Tongs has a cup on his back and throws sugar. Whoever is there as a lump comes down, and strikes it, sends it back into his own cup: faster each time, and the third is too
/// much for it.
/// </summary>
internal sealed class Serves(Boss_AI mind, CharacterState guest, BossActNode act) : Riddle(mind, guest, act)
{
    private const int Lumps = 3;

    /// <summary>How long each is in the air, and how far aside it comes down; the first one at the hero's feet.</summary>
    private static readonly (float Seconds, float Aside)[] Throws = [(1.5f, 0), (1.35f, 1.2f), (1.15f, -1.3f)];

    private const float Back = 1.3f, Before = -0.9f, LeapsHigh = 1.2f, Begins = 1.5f, ShowsSeconds = 0.55f, BackSeconds = 0.42f, Pause = 0.55f;

    /// <summary>From so long before it comes down on one can strike it, this near to where it does.</summary>
    private const float Window = 0.5f, Reach = 1.35f;

    /// <summary>So far from him at least, and so high, it is met.</summary>
    private const float Away = 1.9f, Breast = 0.7f, High = 1.5f, Low = 0.5f, Large = 1.35f, InCup = 0.8f;

    /// <summary>What a lump on one's head costs, of what is left.</summary>
    private const float Costs = 0.12f;

    private const float Spins = 500, RingFrom = 2.6f, RingTo = 1.1f, OverGround = 0.06f, WordsSeconds = 1.6f, Overflows = 6.5f;
    private const string Splash = "Effect/Prefabs/monster/gw_001/act";

    /// <summary>Where they lie in his cup.</summary>
    private static readonly (Vector3 At, Vector3 Angles)[] Places = [(new(-0.14f, 0, -0.2f), new(20, 30, 10)), (new(0.19f, 0.06f, -0.15f), new(-12, 70, 24)), (new(0, 0.34f, -0.04f), new(30, 10, -20))];

    private SceneObject? lump, ring;
    private Vector3 from, to;
    private float throwsAt = Begins, begins, lands;
    private int returned;
    private bool isBack, hasMissed;

    public override bool TakesBlows => true;

    public override SceneObject? Beckons => !isBack ? ring.Alive() : null;

    protected override float Waits => 16;

    protected override bool IsDone => returned == Lumps && lump == null;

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
            if (Since >= throwsAt && returned < Lumps)
                Throw(hero);
            return;
        }

        var gone = Math.Clamp((Time.Seconds - begins) / (lands - begins), 0, 1);
        var cup = Guest.Object.Position + Vector3.UnitY * Breast;
        lump.Position = Time.Seconds < begins ? Tongs : isBack
            ? Maths.Arc(from, cup, Low, gone)
            : Maths.Arc(from, to + Vector3.UnitY * Breast, High, gone);
        if (Time.Seconds < begins)
            from = lump.Position;
        else
            lump.Angles = new Vector3(Time.Seconds * Spins, Time.Seconds * Spins / 3, 0);
        if (isBack)
        {
            if (gone >= 1)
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
        if (returned == Lumps)
        {
            Say("LumpsThree", WordsSeconds * 2);
            Mind.Outwit("outwitted", Overflows);
            if (!hasMissed)
                SceneBaseManager.instance.Alive()?.Note(Feats.Hat);
        }
        else
        {
            Boast("LumpsNone", WordsSeconds);
        }
    }

    private Vector3 Tongs => Guest.GetComponent<ModelRenderer>() is { } body ? body.DrawnAt(Bone.HandL).Translation + Vector3.UnitY * 0.5f : Guest.Object.Position;

    /// <summary>He holds it up first.</summary>
    private void Throw(CharacterState hero)
    {
        var (seconds, aside) = Throws[returned];
        var place = aside == 0 ? hero.Object.Position : Beyond(Before, aside);
        if (Between(place, Guest.Object.Position) < Away)
            place = Beyond(Before);
        to = Ground(place, Away, hero.Object.Position);
        (lump, ring, isBack) = (Show("sugar_lump", Tongs, Large), Show("ring_gold", to + Vector3.UnitY * OverGround, RingFrom), false);
        (begins, lands) = (Time.Seconds + ShowsSeconds, Time.Seconds + ShowsSeconds + seconds);
        Pose("exclaim");
        FightSounds.Tell("rush", Guest);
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
        FightWords.Say(hero.Object, $"{returned} / {Lumps}", WordsSeconds);
        if (returned == Lumps)
            Boss_AI.HoldBreath();
    }

    /// <summary>It falls into his tea.</summary>
    private void Sink()
    {
        var (at, angles) = Places[returned - 1];
        lump!.LocalScale = new Vector3(InCup);
        Stuck.On(Guest, Bone.Hips, lump, at, angles);
        lump = null;
        EffectPool.Instance.Show(Splash, Guest.Object.Position, WordsSeconds);
        FightSounds.Tell("gear-soup", Guest);
        ThirdCamera.instance.Alive()?.DoShake(1);
        throwsAt = Since + Pause;
        if (returned == Lumps)
            return;
        Pose("stagger");
        Say(returned == 1 ? "LumpsOne" : "LumpsTwo", WordsSeconds);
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
        Hint("TurnServes");
        hasMissed = true;
    }
}
