/*
 * Special behaviours that the area's general code starts and stops. Play lights the flames, lays
 * the trap's trigger or, after a plain strike, shares the shield; StartBeats makes the boss wait
 * for his jump, and LogicUpdate calls DrawIn while isJumping is set. OnDestroyThis ends with
 * StopJump and TakeTrapAway, which undo the subscriptions, the trigger and the place in the trap
 * queue.
 */
using System.Numerics;
using Harbour.Engine;
using static Harbour.Game.MobaObjectID;

namespace Harbour.Game;

// Areas that are more than a strike: flames, hives, a shared shield, a leap that draws everybody in.
public partial class EffectAOECenter
{
    /// <summary>
    /// Seconds are counted from the cast for each flame, not from the flame before it.
    /// </summary>
    private static readonly (string Name, float Seconds)[] FlamePoints =
        [("GameObject1", 0.1f), ("GameObject2", 0.4f), ("GameObject3", 0.8f)];

    private static readonly HeroSlots SharesShield = [(HeroLanpang, 3)];

    private bool isJumping, isTrap;
    private ColliderDetect? Cd;

    private void LightFlames()
    {
        foreach (var (name, seconds) in FlamePoints)
        {
            // The search sits inside the delayed call, so a flame hits whoever stands at it when
            // its time comes, not those who stood there at the cast.
            if (Object.Find(name) is { } flame)
                WaitFixedUpdate(seconds, () => Hit(GetDamageTarget(flame)));
        }
    }

    /// <summary>One hero's stronger skill also gives a shield: to one of several whom it reached, else to himself.</summary>
    private void ShareShield()
    {
        const float seconds = 5;
        var caster = attackerCs!;
        if (!caster.isStrengthenSkill || !SharesShield.Has(caster, mCurSkillNode!))
            return;
        var reached = GetDamageTarget();
        // With exactly one unit reached the caster still gets the shield; the draw needs at least
        // two.
        var chosen = reached.Count > 1 ? reached[Chance.Range(0, reached.Count)] : caster;
        var value = 2 * caster.GetFinalBuffValue(mCurSkillNode!, caster, characterData!, 0);
        SkillBuffManager.GetInst().AddBuffs(value, (long)SkillBuffType.AbsorbDamage, seconds, chosen, null, null, 1, true);
        // Spends the strengthening, so the next cast gives no shield unless it is strengthened
        // again.
        caster.isStrengthenSkill = false;
    }

    /// <summary>Only so many hives stand at a time: the oldest makes room.</summary>
    protected void LayTrap()
    {
        if (!Traps.Has(attackerCs, mCurSkillNode!))
            return;
        var (traps, most) = (GameLibrary.Instance().trap_queue, GameLibrary.Instance().count);
        // Traps that are already gone must leave the list first, or they would count towards the
        // limit and push out one that still stands.
        traps.RemoveAll(static trap => trap == null);
        traps.Add(Object);
        isTrap = true;
        if (traps.Count <= most)
            return;
        // New traps join at the end, so index 0 is the oldest. With a limit of 3, laying a fourth
        // removes the first.
        var oldest = traps[0];
        traps.RemoveAt(0);
        EffectPool.Instance.Despawn(oldest, true);
    }

    private void CreateSTCKtrap()
    {
        Cd = Object.GetOrAddComponent<ColliderDetect>();
        Cd.AddBoxCollider(true, Vector3.Zero, new Vector3(0.7f));
        Cd.onTriggerEnterEvent = OnEnterSTCKtrap;
    }

    private void OnEnterSTCKtrap(SceneObject obj)
    {
        if (attackerCs == null || obj.GetComponent<CharacterState>() is not { } unit || unit.groupIndex == attackerCs.groupIndex)
            return;
        var burst = BattleUtil.AddEffectTo(mResourceRoot + "skill2_2", Object, "", null, null);
        if (burst != null)
        {
            // Taken out from under the trap before End is called below, so the burst can play out
            // its one second on its own.
            burst.SetParent(EffectManager.EffectNip);
            burst.Active = true;
            EffectPool.Instance.Despawn(burst, 1, true);
        }

        GetCommonDamageRange(Object);
        Hit(mCurMonsters);
        End();
    }

    private void TakeTrapAway()
    {
        if (Cd != null)
            Cd.Remove();
        // Frees the place in the shared queue when a trap ends by itself, for example after
        // somebody stepped on it.
        if (isTrap)
            GameLibrary.Instance().trap_queue.Remove(Object);
    }

    private void WaitForJump()
    {
        attackerCs!.JumpStartDelegate += BeginJump;
        attackerCs.JumpOverDelegate += Land;
    }

    /// <summary>
    /// Runs for every area with a caster, also those that never waited for a jump: removing a
    /// handler that was not added does nothing.
    /// </summary>
    private void StopJump()
    {
        isJumping = false;
        attackerCs!.JumpStartDelegate -= BeginJump;
        attackerCs.JumpOverDelegate -= Land;
    }

    private void BeginJump() => isJumping = true;

    /// <summary>Whoever is below the leaping boss slides towards him.</summary>
    private void DrawIn()
    {
        const float strength = 0.4f;
        // Each call covers a fraction of the distance that is left, so the pull weakens as units
        // come closer. At a step of 0.02 seconds that is 0.8 percent, about a third of the way in
        // one second.
        foreach (var unit in GetDamageTarget())
            unit.Object.Position = Vector3.Lerp(unit.Object.Position, attackerCs!.Object.Position, Time.FixedDelta * strength);
    }

    /// <summary>The landing makes him stronger, and shows it over his head.</summary>
    private void Land()
    {
        const float value = 20, seconds = 200;
        // Unsubscribes first, so a later jump during the same effect neither draws anybody in nor
        // adds the buffs again.
        StopJump();
        var boss = attackerCs!;
        SkillBuffManager.GetInst().AddBuffs(value, (long)SkillBuffType.AddAttack, seconds, boss, boss, null, 1, true);
        SkillBuffManager.GetInst().AddBuffs(value, (long)SkillBuffType.AddAtkSpeed, seconds, boss, boss, null, 1, true);
        if (boss.emission != null && boss.emission.GetComponent<Effect_Quartz>() is { } flashes)
            flashes.Quartz(mResourceRoot + "skill3_buff", boss.Object.Find("Headbuff") ?? boss.Object, seconds,
                new Vector3(0, -0.177f, 0.34f));
    }
}
