using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// He draws himself up for a blow from which nobody can step aside. Each skill of the player's and each friend whom they call takes a part of it away: who breaks
/// it off finds him out of breath. Whom it strikes is in need, and has a moment to heal. Auto has nothing of it.
/// </summary>
internal sealed class WindsUp(Boss_AI mind, CharacterState guest, BossActNode act) : BossTurn(mind, guest, act)
{
    private const float Seconds = 6;

    /// <summary>So many answers break the blow off, skills or friends.</summary>
    private const int Parts = 2;

    /// <summary>What it costs the player's hero, of all their health, and what it leaves at least. Friends pay half.</summary>
    private const float Costs = 0.6f, Leaves = 0.2f;

    /// <summary>While he gathers strength he grows so much, and glows; each part that is gone takes some of it back.</summary>
    private const float Grows = 0.3f, Glows = 1.2f;

    /// <summary>He rocks from one foot to the other, faster and faster: so often in the first second, so much more often in each that follows, how far, in turns, and how high he hops.</summary>
    private const float Rocks = 1.1f, Quickens = 0.2f, Tilts = 0.075f, Hops = 0.3f;

    /// <summary>For so long he is pleased with himself, or good for nothing.</summary>
    private const float Pause = 3;

    private const float BlowSeconds = 2;
    private const int Shake = 3;
    private const long Thrown = 306000027;
    private const string Heaves = "span", Ring = "Effect/Prefabs/Team/last-chance", Blow = "Effect/Prefabs/Team/great-blow";

    private static readonly Vector3 Hot = new(1, 0.2f, 0.05f);

    /// <summary>Whose skill has met him.</summary>
    private readonly HashSet<(CharacterState Who, int Skill)> met = [];
    private readonly Vector3 size = guest.Object.LocalScale;
    private SceneObject? ring;

    public override bool IsThere => true;

    public override float Calm => Pause;

    protected override float Longest => CharacterManager.IsSteered ? Seconds : 0;

    protected override bool IsDone => met.Count >= Parts;

    protected override string Tip => "TurnWindsUp";

    public override (float Done, int All) Progress => (met.Count, Parts);

    public override void Begin()
    {
        base.Begin();
        Guest.OnBeAttack += Take;
        Guest.IsWindingUp = true;
        ring = EffectPool.Instance.Show(Ring, Middle, Seconds);
        FightTouch._instance.Alive()?.OfferCalls();
    }

    public override void Play()
    {
        var strength = Math.Max(0, Since / Seconds - met.Count * 0.5f / Parts);
        Guest.Object.LocalScale = size * (1 + Grows * strength);
        Dye(Hot, Glows * strength);
        var step = MathF.Sin((Rocks + Quickens * Since) * Since * MathF.Tau);
        Mind.Roll(Maths.RightOf(IntoPicture), step * Tilts * (0.4f + strength), MathF.Abs(step) * Hops * strength);
        if (Guest.GetComponent<ModelRenderer>() is { IsActing: false } body)
            body.Act(Heaves);
    }

    public override void End()
    {
        base.End();
        Guest.OnBeAttack -= Take;
        Guest.IsWindingUp = false;
        Mind.Roll(Vector3.UnitZ, 0);
        Guest.Object.LocalScale = size;
        ring.Alive()?.Active = false;
        if (CharacterManager.Steered is not { } hero || Guest.isDie)
            return;
        if (IsDone)
        {
            Rolling.Startle(Guest);
            return;
        }

        EffectPool.Instance.Show(Blow, Guest.Object.Position, BlowSeconds);
        ThirdCamera.instance.Alive()?.DoShake(Shake);
        FightSounds.Say("big-one");
        Boss_AI.HoldBreath();
        Strike(hero, Costs);
        foreach (var friend in SceneBaseManager.instance!.players)
        {
            if (friend != null && friend != hero && !friend.isDie)
                Strike(friend, Costs / 2);
        }

        Mind.Gloat(Pause);
        hero.BreatherUntil = Time.Seconds + Pause;
        FightTouch._instance.Alive()?.OfferHealing();
    }

    private void Strike(CharacterState one, float costs)
    {
        one.AddStatesOf(Thrown, Guest);
        Hurt(one, Math.Clamp(one.currentHp - Leaves * one.maxHp, 0, costs * one.maxHp));
    }

    private void Take(CharacterState attacker)
    {
        if (IsDone || attacker != CharacterManager.Steered && attacker.state != Modestatus.SummonHero || Guest.LastBlow is not { site: > 0 } blow || !met.Add((attacker, blow.site)))
            return;
        FightSounds.Tell("shield-breaks", Guest);
        ThirdCamera.instance.Alive()?.DoShake(1);
        Mind.Hush();
    }
}
