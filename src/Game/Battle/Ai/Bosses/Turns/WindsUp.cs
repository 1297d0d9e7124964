using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// He draws himself up for a blow from which nobody can step aside. Whatever meets him takes a part of it away and makes him stagger: plain blows a little, skills and friends, who are all
/// ready now, a lot. Who breaks it off finds him out of breath. Whom it strikes is in need, and has a moment to heal. Auto has nothing of it.
/// </summary>
internal abstract class WindsUp(Boss_AI mind, CharacterState guest, BossActNode act) : BossTurn(mind, guest, act)
{
    /// <summary>So long he gathers strength.</summary>
    protected virtual float Seconds => 6;

    /// <summary>So much breaks the blow off, and so much of it a plain blow is worth, and a skill or a friend.</summary>
    protected virtual int All => 12;

    private const int Plain = 1, Great = 5;

    /// <summary>What it costs the player's hero, of all their health, and what it leaves at least. Friends pay half.</summary>
    private const float Costs = 0.6f, Leaves = 0.2f;

    /// <summary>While he gathers strength he grows so much, and glows; each part that is gone takes some of it back.</summary>
    private const float Grows = 0.3f, Glows = 0.6f;

    /// <summary>He rocks from one foot to the other, faster and faster: so often in the first second, so much more often in each that follows, how far, in turns, and how high he hops.</summary>
    private const float Rocks = 1.1f, Quickens = 0.2f, Tilts = 0.075f, Hops = 0.3f;

    /// <summary>What meets him throws him back so far, in turns, for so long.</summary>
    private const float Jolt = 0.05f, GreatJolt = 0.13f, JoltSeconds = 0.35f;

    /// <summary>For so long he is pleased with himself, or good for nothing.</summary>
    private const float Pause = 3;

    private const float BlowSeconds = 2;

    /// <summary>The ground is red for so long before the blow, as far as that: until then nothing is to be feared there.</summary>
    private const float Reddens = 2, Everywhere = 9, Idles = 0.8f;

    private const int Shake = 3;
    private const string Heaves = "span", Ring = "Effect/Prefabs/Team/last-chance", Blow = "Effect/Prefabs/Team/great-blow";

    private static readonly Vector3 Hot = new(1, 0.2f, 0.05f);

    /// <summary>Whose skill has met him.</summary>
    private readonly HashSet<(CharacterState Who, int Skill)> met = [];
    private readonly Vector3 size = guest.Object.LocalScale;
    private SceneObject? ring, floor;
    private Vector3 thrown;
    private float taken, jolt, joltAt;

    protected bool IsBroken => taken >= All;

    /// <summary>The share of it that is broken off already.</summary>
    protected float Taken => Math.Min(1, taken / All);

    /// <summary>How far he leans just now, in turns.</summary>
    protected float Sway { get; private set; }

    public override bool IsThere => true;

    public override float Calm => Pause;

    /// <summary>Only that can end him: nobody strikes at an empty bar meanwhile.</summary>
    public override float OnceMore => Pause;

    protected override float Longest => CharacterManager.IsSteered ? IsBroken ? Seconds * 2 : Seconds : 0;

    protected override bool IsDone => IsBroken;

    protected override string Tip => "TurnWindsUp";

    /// <summary>All the ground is red, and whoever doesn't strike hasn't understood that it is blows that help.</summary>
    protected override string? Cry => floor.Alive() is not null && Time.Seconds > joltAt + Idles ? "TurnWindsUp" : null;

    public override (float Done, int All) Progress => (taken, All);

    public override void Begin()
    {
        base.Begin();
        Guest.OnBeAttack += Take;
        Guest.IsWindingUp = true;
        ring = EffectPool.Instance.Show(Ring, Middle, Seconds);
        FightTouch._instance.Alive()?.OfferAll();
    }

    public override void Play()
    {
        if (IsBroken)
            floor.Alive()?.Destroy();
        else if (floor == null && Since > Seconds - Reddens)
            Redden();
        var strength = Math.Max(0, Since / Seconds - taken / All);
        Resize(Grown(strength));
        Gather(strength);
        Rock(strength);
        Repeat(Guest.Object, Heaves);
    }

    private void Redden()
    {
        floor = Goal(Middle);
        var mark = floor.AddComponent<EffectBossWarn>();
        mark.Init(AISkillHandler.GetNode(RedCircle)!, Guest, Middle, Seconds - Since, size: new Vector2(Everywhere));
        mark.Spares = static _ => true; // nobody runs from what is everywhere
    }

    /// <summary>So many times as large as before he is meanwhile.</summary>
    protected virtual float Grown(float strength) => 1 + Grows * strength;

    protected void Resize(float times) => Guest.Object.LocalScale = size * times;

    /// <summary>What meets him throws him back by such a share of what it does to others.</summary>
    protected virtual float Lightness => 1;

    /// <summary>It is over, and he is as large as before.</summary>
    protected virtual void Relax() => Resize(1);

    /// <summary>What one sees of it.</summary>
    protected virtual void Gather(float strength) => Dye(Hot, Glows * strength);

    public override void End()
    {
        base.End();
        Guest.OnBeAttack -= Take;
        Guest.IsWindingUp = false;
        Mind.Roll(Vector3.UnitZ, 0);
        Relax();
        ring.Alive()?.Active = false;
        floor.Alive()?.Destroy();
        if (CharacterManager.Steered is not { } hero || Guest.isDie)
            return;
        if (IsBroken)
        {
            Rolling.Startle(Guest);
            return;
        }

        EffectPool.Instance.Show(Blow, Guest.Object.Position, BlowSeconds);
        ThirdCamera.Shake(Shake);
        FightSounds.Say("big-one");
        Bang.HoldFrame();
        Strike(hero, Costs);
        foreach (var friend in SceneBaseManager.instance!.players)
        {
            if (friend != null && friend != hero && !friend.isDie)
                Strike(friend, Costs / 2);
        }

        Mind.Gloat(Pause);
        hero.BreatherUntil = Engine.Time.Seconds + Pause;
        FightTouch._instance.Alive()?.OfferHealing();
    }

    /// <summary>From one foot to the other, or back from what has just met him.</summary>
    private void Rock(float strength)
    {
        if (Time.Seconds < joltAt + JoltSeconds)
        {
            var gone = Math.Max(0, Time.Seconds - joltAt) / JoltSeconds; // a clock that has stood still is a hair behind
            Sway = jolt * MathF.Sin(MathF.PI * MathF.Sqrt(gone));
            Mind.Roll(thrown, Sway);
            return;
        }

        var step = MathF.Sin((Rocks + Quickens * Since) * Since * MathF.Tau);
        Sway = step * Tilts * (0.4f + strength);
        Mind.Roll(Maths.RightOf(IntoPicture), Sway, MathF.Abs(step) * Hops * strength);
    }

    private void Strike(CharacterState one, float costs)
    {
        one.AddStatesOf(Thrown, Guest);
        Hurt(one, Math.Clamp(one.currentHp - Leaves * one.maxHp, 0, costs * one.maxHp));
    }

    private void Take(CharacterState attacker)
    {
        if (IsBroken || attacker != CharacterManager.Steered && attacker.state != Modestatus.SummonHero || Guest.LastBlow is not { } blow)
            return;
        var isGreat = blow.site > 0 && met.Add((attacker, blow.site)); // each of them counts once, however often it strikes
        if (blow.site > 0 && !isGreat)
            return;
        taken += isGreat ? Great : Plain;
        var way = BattleUtil.Flat(Guest.Object.Position - attacker.Object.Position);
        thrown = way.Length() > 0.1f ? way : IntoPicture;
        (jolt, joltAt) = (Lightness * (isGreat ? GreatJolt : Jolt), Time.Seconds);
        if (!isGreat)
            return;
        FightSounds.Tell("shield-breaks", Guest);
        ThirdCamera.Shake(1);
        Rolling.Dust(Guest.Object.Position);
        Mind.Hush();
    }
}
