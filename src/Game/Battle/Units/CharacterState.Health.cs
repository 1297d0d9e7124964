using System.Collections;
using System.Numerics;
using BattleCore;
using Harbour.Engine;

namespace Harbour.Game;

// The unit's health, its end and what follows.
public sealed partial class CharacterState
{
    private const int Step = 5, Full = 100;
    private const float DeadSeconds = 1, SinkSeconds = 1, SinkSpeed = 0.3f, HeroSeconds = 2;
    private const float RestoreShare = 0.1f;
    private const int RestoreTimes = 3;

    /// <summary>Plain monsters are sometimes thrown back as they fall.</summary>
    private const float ThrowChance = 0.3f, ThrowStep = 0.2f;
    private const int ThrowSteps = 6, PlainMonster = 2;

    /// <summary>Monsters that do something else than sink: their movement, and seconds until they go.</summary>
    private static readonly Dictionary<string, (int Skill, float Seconds)> LastDeeds = new() { ["gw_042"] = (1, 2), ["gw_296"] = (2, 10) };

    /// <summary>Shares of health that the stage has already heard of.</summary>
    private readonly HashSet<int> hpDrop5at100Flag = [];
    private bool isDying;

    public int currentHp { get; set; }

    public int maxHp { get; set; }

    public float hpPercent => maxHp == 0 ? 0 : (float)currentHp / maxHp;

    /// <summary>How far it follows who flees.</summary>
    public float ChaseRange => CharData?.attrNode?.chase_range ?? 0;

    /// <summary>Takes health away, or gives some when <paramref name="count"/> is below 0.</summary>
    /// <param name="hType">How the number over its head looks.</param>
    /// <param name="isOtherPlayer">Another player's blow, told by the server.</param>
    public void Hp(int count, HUDType hType, bool showHUD, CharacterState? attackerCS, bool isOtherPlayer)
    {
        if (isDie || isDying || isNetworking && !isOtherPlayer && !IsMainHero)
            return;
        NoteForResult(count, attackerCS);
        var change = (int)MathF.Floor(count * (count > 0 ? DamagePercent : CurePercent));
        if (change > 0 && !PassShield(ref change, attackerCS) || currentHp - change < 1 && CheckShiwangqishiS3State())
            return;
        var before = currentHp;
        currentHp = Math.Clamp(before - change, 0, maxHp);
        if (currentHp == 0)
            OnDeadDmg?.Invoke(this);
        if (change > 0 && attackerCS != null)
            OnDamageBy?.Invoke(this, attackerCS);
        TellStage(before);
        if (showHUD && (groupIndex != 0 || !Invisible) && HUDAndHPBarManager.instance.Alive() is { } screen)
            screen.HUD(Object, change, hType, 0);
        if (currentHp > 0)
            LiveOn(change, attackerCS);
        else
            HandleDieLogic(attackerCS, false);
        RefreshHpBar();
    }

    /// <summary>The server says how much is left.</summary>
    public void ChangeHp(int count, HUDType hType, bool showHUD)
    {
        var change = count - currentHp;
        if (isDie || change == 0)
            return;
        if (hType != HUDType.Absorb)
            currentHp = count;
        if ((hType == HUDType.Absorb || IsMainHero && showHUD) && HUDAndHPBarManager.instance.Alive() is { } screen)
            screen.HUD(Object, change, hType, 0);
        RefreshHpBar();
    }

    /// <summary>Gives it full health, or what it brings from the fight before.</summary>
    public void InitHp(int hp)
    {
        (maxHp, currentHp, isDying) = (hp, hp, false);
        hpDrop5at100Flag.Clear();
        if (CharData is not HeroData hero)
            return;
        if (GameLibrary.CheckSceneType(SceneType.EndlessTrial) && hero.currentHp > 0)
            currentHp = (int)hero.currentHp;
        else if (GameLibrary.CheckSceneType(SceneType.Expedition) && hero.currentExpeditionHp >= 0)
            currentHp = hero.currentExpeditionHp;
    }

    /// <summary>Works out the most health that it can have; what it has moves along.</summary>
    public void InitMaxHp()
    {
        if (isNetworking || CharData is null)
            return;
        var most = (int)MathF.Floor(Formula.GetSingleAttribute(CharData, AttrType.hp));
        if (most == maxHp)
            return;
        var isAlive = currentHp > 0;
        currentHp = isDie || isDying ? 0 : currentHp + most - maxHp;
        if (isAlive)
            currentHp = Math.Max(1, currentHp);
        maxHp = most;
    }

    public void SetCurrentHp(int hp)
    {
        currentHp = hp;
        RefreshHpBar();
    }

    public override void DropHp(int value) => Hp(value, HUDType.DamageEnemy, false, null, false);

    /// <summary>Out of a fight a unit can rest.</summary>
    public bool CanAIRestore() => currentHp < maxHp && inBattleTimer <= 0;

    /// <summary>The same for the player's button, which has to be ready.</summary>
    public bool canRestore() => CanAIRestore() && !(state == Modestatus.Player && FightTouch._instance.Alive() is { skillRestore.isCD: true });

    /// <summary>Rests: heals a tenth three times, for as long as nobody disturbs it.</summary>
    public bool Restore(bool isAI)
    {
        if (isAI ? !CanAIRestore() : !canRestore())
            return false;
        CDTimer.GetInstance().AddCD(1, (_, _) =>
        {
            if (this != null && CanAIRestore())
                Hp(-(int)MathF.Ceiling(maxHp * RestoreShare), HUDType.Cure, IsMainHero, this, false);
        }, RestoreTimes, doInstant: true);
        return true;
    }

    /// <summary>The moment of a movement in which the weapon arrives.</summary>
    public void HitAction(string key)
    {
        if (!CanShowDeeds() || EffectEmission.GetSkillNodeByKey(key, this) is not { } skill)
            return;
        HitActionDelegate?.Invoke(skill.skill_id);
        if (emission != null)
            emission.HitAction(skill, attackTarget.Alive()?.Object);
    }

    /// <summary>The moment of a movement that shakes the camera: of the player's hero and of bosses.</summary>
    public void ShakeAction(int count)
    {
        if (Enabled && (IsMainHero || state == Modestatus.Boss) && !GameLibrary.VRMode && ThirdCamera.instance.Alive() is { } camera
            && BattleUtil.IsInView(Object.Position))
            camera.DoShake(count);
    }

    /// <summary>Its end begins. It falls, counts as dead a moment later, and leaves nothing behind.</summary>
    /// <param name="isStopSink">The body stays.</param>
    public void HandleDieLogic(CharacterState? attacker, bool isStopSink)
    {
        if (isDie || isDying)
            return;
        isDying = true;
        StartRoutine(Fall(attacker, isStopSink));
    }

    /// <summary>Stops or wakes what thinks for the unit.</summary>
    public void DisableScripts(bool enable)
    {
        if (GetComponent<BasePlayerAI>() is { } mind)
            mind.Enabled = enable;
        if (GetComponent<BullockCarts>() is { } cart)
            cart.Enabled = enable;
    }

    /// <summary>Nobody meets it or walks around it any more.</summary>
    public void DisableComponents()
    {
        if (pm is not { isRiding: true })
        {
            if (cc is { } capsule)
                capsule.Enabled = false;
            if (GetComponent<NavigationAgent>() is { } agent)
                agent.Enabled = false;
        }

        DisableScripts(false);
    }

    /// <summary>Leaves nothing of a battle in the unit's record. Its buffs have to be gone before.</summary>
    public void ClearBattleData()
    {
        if (CharData is { } data)
            Array.Clear(data.buffAttrs);
    }

    private static void NoteForResult(int count, CharacterState? attacker)
    {
        if (attacker == null || attacker.state != Modestatus.Player || SceneBaseManager.instance.Alive() is not { } scene)
            return;
        scene.currentBattleMaxDamage += count;
        scene.maxbattleHeroid = attacker.heroId;
    }

    /// <summary>Lets the shield take what it can; false when nothing is left.</summary>
    private bool PassShield(ref int damage, CharacterState? attacker)
    {
        const byte magic = 2;
        if (mMagicShields <= 0 || mCurMobalId == MobaObjectID.HeroDifa && attacker.Alive()?.mCurSkillNode?.types != magic)
            return true;
        if (HUDAndHPBarManager.instance.Alive() is { } screen)
            screen.HUD(Object, (int)Math.Min(mMagicShields, damage), HUDType.Absorb, 0);
        damage = AttackDamageMinusShield(damage);
        return damage > 0;
    }

    private void TellStage(int before)
    {
        var (editor, id) = (EditorID, GetID());
        if (currentHp > before)
        {
            EditorEvent_EntityHPRise.GetPtr().Set(editor, id).Raise(editor);
        }
        else
        {
            EditorEvent_EntityHPDrop.GetPtr().Set(editor, id).Raise(editor);
            var share = (int)(hpPercent * Full);
            for (var step = Full; step >= share && step >= 0; step -= Step)
            {
                if (hpDrop5at100Flag.Add(step))
                    EditorEvent_EntityHPDrop5At100.GetPtr().Set(editor, id).Raise(editor);
            }
        }

        EditorEvent_EntityHPChange.GetPtr().Set(editor, id).Raise(editor);
    }

    private void LiveOn(int damage, CharacterState? attacker)
    {
        const float low = 0.2f;
        if (damage > 0)
        {
            OnHit?.Invoke(this);
            if (attacker != null && !attacker.isDie && (Object.Tag == "Monster" || Object.Tag == "Cart" && !GameLibrary.isMoba))
                AudioController.Instance.PlayMusic(0, UnitSound, attacker.GetMobaName() + "/Hit", attacker, true);
        }

        if (hpPercent <= low && state is Modestatus.Tower or Modestatus.NpcPlayer)
            priority = state == Modestatus.Tower ? MobaAIPlayerPriority.TowerHigh : MobaAIPlayerPriority.FriendHeroHigh;
        HandleHpPassiveSkill();
    }

    private IEnumerator Fall(CharacterState? attacker, bool isStopSink)
    {
        pm?.Die();
        if (CharData?.attrNode?.types == PlainMonster && Chance.Value <= ThrowChance)
        {
            for (var i = 0; i < ThrowSteps; i++)
            {
                yield return Wait.FixedStep;
                Object.Position -= Vector3.Normalize(Object.Forward) * ThrowStep;
            }
        }

        isDie = true;
        EditorEvent_EnityDied.GetPtr().Set(EditorID, GetID()).Raise(EditorID);
        EntityDieEvent.GetPtr().Set(GetID(), attacker.Alive()?.GetID() ?? 0).Raise(GetID());
        DeleteHpAndHud(0.3f, 1);
        OnDead?.Invoke(this);
        if (attacker != null && attacker.IsMainHero && !attacker.isDie)
            OnFuWangDead?.Invoke(attacker);
        DisableComponents();
        SkillBuffManager.GetInst().ClearBuffsFrom(this);
        Go(isStopSink);
    }

    private void Go(bool isStopSink)
    {
        if (isNetworking || state == Modestatus.Tower)
            return;
        if (BattleUtil.IsHeroTarget(this))
        {
            CallLater(SetHeroDeathEffect, HeroSeconds);
            return;
        }

        var seconds = DeadSeconds;
        if (LastDeeds.TryGetValue(GetMobaName(), out var last))
        {
            pm?.SetSkillAnimator(last.Skill);
            (seconds, isStopSink) = (last.Seconds, true);
        }

        StartRoutine(Sink(seconds, isStopSink));
    }

    private IEnumerator Sink(float seconds, bool isStopSink)
    {
        yield return Wait.Seconds(seconds);
        for (var left = SinkSeconds; left > 0; left -= Time.Delta)
        {
            if (!isStopSink)
                Object.Position -= new Vector3(0, SinkSpeed * Time.Delta, 0);
            yield return null;
        }

        EffectPool.Instance.Despawn(Object, true);
    }

    /// <summary>Once a second the player's heroes recover a little.</summary>
    private void HpRegain()
    {
        if (state != Modestatus.Player || CharData is not { } data || currentHp >= maxHp || currentHp <= 0)
            return;
        var healing = (Formula.GetSingleAttribute(data, AttrType.hp_regain_value)
            + (Formula.GetSingleAttribute(data, AttrType.hp_regain) + 0.01f) * maxHp) / 5;
        Hp(-(int)MathF.Ceiling(healing), HUDType.Cure, false, this, false);
        CheckHeroSelfBuff();
    }
}
