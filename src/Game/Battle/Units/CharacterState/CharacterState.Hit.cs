using System.Globalization;
using Harbour.Engine;

namespace Harbour.Game;

// What happens when a strike or spell reaches the unit.
public sealed partial class CharacterState
{
    /// <summary>What meets somebody within so many seconds is one mark, however often it strikes.</summary>
    private const float OneMark = 0.9f;

    internal const byte PhysicalHit = 1, MagicHit = 2;
    private const int FixedHit = 3;

    /// <summary>Whoever was hit counts as fighting for so long.</summary>
    internal const float SecondsOfFight = 5;

    /// <summary>Healing by damage is shown from here on.</summary>
    private const float ShownHealing = 50;

    /// <summary>Summoned doubles: what they do is shown, whoever they fight.</summary>
    private static readonly long[] AlwaysShown = [215003500, 215003510];

    private float struckAt = float.NegativeInfinity;

    /// <summary>Until then no marked blow meets them: a skill has got them away in time.</summary>
    internal float SavedUntil { get; set; }

    /// <summary>When something of theirs last met anybody, whether it harmed them or not, or a thing that takes blows.</summary>
    public float MetAt { get; internal set; } = float.MinValue;

    /// <summary>When each of their skills last met somebody who felt it, by place.</summary>
    private readonly float[] skillMetAt = new float[MostSkills];
    private const int MostSkills = 8;

    public bool HasMetSince(int site, float at) => site >= MostSkills || skillMetAt[site] >= at;

    /// <summary>Something has covered the fight, or everybody has only just begun to move again: nothing that couldn't be seen coming costs them anything.</summary>
    internal void SeeFirst() => seesFirstUntil = Time.Seconds + SeesFirst;

    /// <summary>Nothing takes any health from it, and no number says so: everybody has to dance to its team's bell.</summary>
    private bool IsSafe => Keeps >= 1;

    /// <summary>What was still on its way as the player won harms none of those who have won: they stand in the last picture.</summary>
    private bool HasWon => state == Modestatus.Player && StoryRules.IsStory && !GameLibrary.autoMode && SceneBaseManager.instance.Alive() is { IsDecided: true };

    internal const float SeesFirst = 1;
    private float seesFirstUntil = float.MinValue;

    /// <summary>The blow that meets the unit at this moment; none for what a fall or a fire costs.</summary>
    internal SkillNode? BlowNow => struckAt == Time.Seconds ? LastBlow : null;

    private float mMagicShields;

    /// <summary>Damage that its shield still takes.</summary>
    public float MagicShields
    {
        get => mMagicShields;
        set
        {
            mMagicShields = value;
            RefreshHpBar();
        }
    }

    /// <summary>Towers and summoned units neither dodge nor take critical hits, nor can they be drained.</summary>
    private bool IsFlesh => state <= Modestatus.Boss;

    /// <summary>The player's hero is up in the air, or has just come down: nothing meets them.</summary>
    private bool IsAloft
    {
        get
        {
            const float comesDown = 1.1f;
            return this == CharacterManager.Steered && StoryRules.IsStory
                && (mCurSkillNode is { GoesUp: true } && mCurSkillStatus == SkillStatus.skill4 || LastCast is { Skill.GoesUp: true } cast && Time.Seconds < cast.At + comesDown);
        }
    }

    private void NoteMet(SkillNode with, bool isFelt)
    {
        MetAt = Time.Seconds;
        if (isFelt && with.site < MostSkills)
            skillMetAt[with.site] = Time.Seconds;
    }

    public static bool AttackIsCanDodge(SkillNode skill) => skill.types == PhysicalHit && skill.attack_type is 1 or 2;

    public static bool AttackIsCanCriticalHit(SkillNode skill) =>
        AttackIsCanDodge(skill) || skill.types == MagicHit && skill.attack_type is 1 or 2 or 3;

    public static bool AttackIsCanSuckBlood(SkillNode skill) => skill.types is PhysicalHit or MagicHit && skill.attack_type is 1 or 2 or 3;

    /// <summary>Applies one hit: buffs, dodge, damage, critical, health, and what comes back to the attacker.</summary>
    /// <param name="attackerCS">Who struck. Their body may be gone by now: then nothing comes back to them.</param>
    /// <param name="attackerData">The attacker as of the cast: see <see cref="GameLibrary.SetSkillDamageCharaData"/>.</param>
    /// <param name="isNeedSetFix">Nothing lessens the damage, whatever its kind.</param>
    /// <param name="isBindEffect">The hit shows its effect on the unit.</param>
    public void HitBy(SkillNode skillNode, CharacterState attackerCS, CharacterData attackerData, bool isNeedSetFix, bool isBindEffect)
    {
        attackerCS.Alive()?.NoteMet(skillNode, isFelt: !(Invincible || IsOnGuard) || !StoryRules.IsStory);
        var isInVain = Invincible || FendsOff(attackerCS);
        if (isInVain)
            GlanceOff(attackerCS, skillNode);
        if (isDie || isDying || isInVain || HasWon || IsAloft || UIFubenTaskDialogue.IsOpen || CharData is not { } data || IsNotFor(attackerCS))
            return;
        if (this == CharacterManager.Steered && attackerCS.Alive() is { state: Modestatus.Monster, Invincible: true, Invisible: true })
            return; // whom nobody can meet meets nobody: in the air, or in bed
        if (this == CharacterManager.Steered && (skillNode.alertedType == 0 ? attackerCS.Alive()?.GetComponent<Boss_AI>() is { MissesSteered: true } || attackerCS.Alive()?.GetComponent<Monster_AI>() is { IsUnannounced: true } : Time.Seconds < SavedUntil || HasLeftMark(skillNode, attackerCS)))
            return;
        CheckSkillInterrupt(AddBuffManager(skillNode, attackerCS, attackerData));
        var showHud = GameLibrary.ShouldShowHud(this, attackerCS);
        if (Dodges(skillNode, attackerData))
        {
            Hp(0, HUDType.Miss, showHud, null, false);
            Recoil("dodge");
            if (showHud)
                FightSounds.Tell("missed", this);
            return;
        }

        tdHeroAddSkillDamage?.Invoke(this, attackerData.skill_Damage);
        var raw = attackerData.skill_Damage + (skillNode.site != 0 && attackerCS != null ? attackerCS.addSkillDamage : 0);
        var kind = isNeedSetFix ? FixedHit : skillNode.types;
        lastWorth = SceneBaseManager.instance.Alive()?.WorthOf(this, attackerCS, skillNode) ?? 1;
        var damage = GameLibrary.NewCalcSkillDamage(raw, kind, data.lvl, attackerData.lvl, skillNode, this, attackerCS!) * StrengthOf(skillNode, attackerCS) * lastWorth;
        if (damage > 0 && attackerData.groupIndex == data.groupIndex)
            damage = 0;
        if (damage < 0)
            Hp((int)damage, HUDType.Cure, showHud, attackerCS, false);
        else if (damage > 0)
            Suffer(new Hit(skillNode, attackerCS!, attackerData, raw, kind, isBindEffect, showHud), damage);
        else if (isBindEffect && ShowsHelp(skillNode, attackerCS))
            ShowHit(skillNode, attackerCS!);
        CheckHeroSelfBuff();
    }

    /// <summary>Where nothing is red any more nothing hurts: a blow that comes down several times is for whoever stood on its mark the first time.</summary>
    private bool HasLeftMark(SkillNode blow, CharacterState? attacker) => StoryRules.IsPlayed && attacker != null && EffectBossWarn.IsPast(attacker, blow, this);

    /// <summary>Whose blows mean anything to it; everybody's where nothing is said.</summary>
    public Func<CharacterState?, bool>? Heeds { get; set; }

    /// <summary>What is lost is for whoever plays to find: no friend's blow opens it for them.</summary>
    private bool IsNotFor(CharacterState? attacker) => Heeds?.Invoke(attacker) == false ||
        CharData?.attrNode?.types == SceneBaseManager.Uncounted && CharacterManager.Steered is { } hero && attacker != null && attacker != hero && attacker.groupIndex == hero.groupIndex;

    /// <summary>The same, but it costs at least so much, whatever armour leaves of it; 0 where nothing is asked for.</summary>
    internal void HitForAtLeast(int least, SkillNode blow, CharacterState by, CharacterData worth)
    {
        var before = currentHp;
        HitBy(blow, by, worth, false, true);
        if (least > 0 && !IsAloft && Time.Seconds >= SavedUntil && before - currentHp is var lost && lost < least)
            Hp((int)(least - lost), HUDType.DamageEnemy, true, by, false);
    }

    /// <summary>Takes what the shield leaves of a number, and the rest from the shield.</summary>
    public int AttackDamageMinusShield(int count)
    {
        if (count <= 0 || mMagicShields <= 0)
            return count;
        var left = count - mMagicShields;
        MagicShields = Math.Max(0, -left);
        if (mMagicShields == 0)
        {
            OnShieldOff?.Invoke(this);
            if (this == CharacterManager.playerCS)
                FightSounds.Tell("shield-breaks", this);
        }

        return (int)Math.Max(0, left);
    }

    private bool Dodges(SkillNode skill, CharacterData attacker) =>
        AttackIsCanDodge(skill) && IsFlesh && attacker.groupIndex != groupIndex
        && Formula.GetFinalDodgeValue(CharData!, attacker) is > 0 and var chance && chance > Chance.Value;

    private void Suffer(Hit hit, float damage)
    {
        var (skill, attacker, worth) = (hit.Skill, hit.Attacker, hit.Worth);
        var rebound = (int)MathF.Ceiling(GameLibrary.CalcReboundDamage(damage, hit.Kind, CharData!.lvl, worth.lvl, skill, this, attacker));
        BeforeHit?.Invoke(this);
        if (IngroHarm)
            return;
        BeginFight(attacker);
        if (attacker.Alive() is { IsMainHero: true })
            Grade = GradeNow;
        (LastBlow, struckAt) = (skill, Time.Seconds);
        var isFirstBeat = Time.Seconds > MarkedAt + OneMark;
        if (skill.alertedType != 0)
            MarkedAt = Time.Seconds;
        var isCritical = IsCritical(skill, worth);
        if (isCritical && Formula.GetFinalCriticalEffectByType(skill, worth) is > 0 and var harder)
            damage *= harder;
        var whole = (int)MathF.Ceiling(damage);
        var all = whole + (int)AttackExtraHurt(skill, attacker, worth);
        if (GoesOver(skill, attacker, isCritical))
            all = Math.Max(all, (int)currentHp);
        if (skill.alertedType != 0 && SceneBaseManager.instance.Alive() is { } scene)
            all = scene.CostOfWarned(this, attacker, all, isFirstBeat);
        var words = isCritical ? HUDType.Crit : HUDType.DamagePlayer;
        var shield = mMagicShields;
        if (isNetworking && attacker != null)
            TellServer(attacker, all, words);
        else if (!Lose(hit, all, words, rebound))
            return;
        Drain(hit, all);
        if (attacker != null)
            OnBeAttack?.Invoke(attacker);
        ShowBlow(hit, isCritical);
        if (ReplaySystem.Instance is not { isReplayMode: true })
            OnAttackDmg?.Invoke(this, attacker, Math.Max(0, whole - (int)Math.Max(0, shield - mMagicShields)));
        hit.Attacker.TotalMakedDamage += whole;
        OnHelp?.Invoke(this, attacker, priority);
        OnEndAttack?.Invoke(this);
    }

    /// <summary>Whoever is hit is in a fight, and can be seen.</summary>
    private void BeginFight(CharacterState attacker)
    {
        if (GameLibrary.CheckInvisiblityCanReveal(this))
            GameLibrary.BrokenInvisibility(this);
        if (SceneBaseManager.instance.Alive() is HeroTeamScene team)
            team.NoteFight();
        inBattleTimer = SecondsOfFight;
        if (StoryRules.GuestsAreBold && attacker != null && attacker == CharacterManager.Steered && BattleUtil.IsBoss(CharData))
            attacker.inBattleTimer = SecondsOfFight;
        OnBattleTime?.Invoke(this);
        LastAttackBy = attacker;
    }

    private bool IsCritical(SkillNode skill, CharacterData attacker) =>
        AttackIsCanCriticalHit(skill) && IsFlesh && Formula.GetFinalCriticalRateByType(skill, CharData!, attacker) > Chance.Value;

    /// <summary>On shared maps the server keeps the health. It hears of what the player and their guest do.</summary>
    private void TellServer(CharacterState attacker, int damage, HUDType words)
    {
        if (!IsLocalPlayers(attacker))
            return;
        if (HUDAndHPBarManager.instance.Alive() is { } screen)
            screen.HUD(Object, damage, words, 0, attacker);
        ClientSendDataMgr.GetSingle().GetWalkSend().SendHp(attacker.keyId, keyId, damage, 0, 0);
    }

    /// <summary>The hit costs health, or gives some to whom damage heals. False when the unit shrugs it off.</summary>
    private bool Lose(Hit hit, int damage, HUDType words, int rebound)
    {
        var (attacker, worth) = (hit.Attacker, hit.Worth);
        if (CheckXukongSkill3State())
            return false;
        if (SceneBaseManager.instance.Alive()?.IsToldByServer(this, attacker) == true)
        {
            if (attacker != null)
                OnBeAttack?.Invoke(attacker);
            return false;
        }

        if (DamageConvertHp > 0)
        {
            var asFixed = GameLibrary.NewCalcSkillDamage(hit.Raw, FixedHit, CharData!.lvl, worth.lvl, hit.Skill, this, attacker);
            var healing = DamageConvertHp * (int)asFixed;
            Hp(-(int)healing, HUDType.SuckBlood, healing > ShownHealing, attacker, false);
        }
        else
        {
            var isPlayers = worth.state is Modestatus.Player or Modestatus.SummonHero
                || SceneBaseManager.instance.Alive()?.players.Contains(attacker) == true;
            arriving = hit.Skill;
            Hp(damage, isPlayers ? words : HUDType.DamageEnemy, IsShown(hit), attacker, false);
        }

        if (rebound >= 1 && attacker.IsStanding())
            attacker.Hp(rebound, HUDType.DamageEnemy, true, null, false);
        return true;
    }

    /// <summary>What the hit heals the attacker.</summary>
    private void Drain(Hit hit, int damage)
    {
        var (skill, attacker, worth) = (hit.Skill, hit.Attacker, hit.Worth);
        if (!attacker.IsStanding() || !IsFlesh || !AttackIsCanSuckBlood(skill))
            return;
        var drain = (int)MathF.Ceiling(damage * Formula.GetFinalSuckBloodValueByType(skill, worth)
            * (1 + Formula.GetSingleAttribute(worth, AttrType.regain_effect)));
        drain += skill.life_drain is [{ } mode, { } amount, ..] ? DrainOf(mode, amount, damage, worth.lvl) : 0;
        if (drain >= 1)
            attacker.Hp(-drain, HUDType.SuckBlood, attacker.state == Modestatus.Player, attacker, false);
    }

    /// <summary>Some skills drain by the attacker's level, others a share of the hit.</summary>
    private static int DrainOf(object mode, object told, int damage, int level)
    {
        var amount = Math.Max(0, Convert.ToSingle(told, CultureInfo.InvariantCulture));
        return Convert.ToInt32(mode, CultureInfo.InvariantCulture) switch
        {
            1 => (int)MathF.Ceiling(amount * level),
            2 => (int)MathF.Ceiling(damage * amount / 100),
            _ => 0,
        };
    }

    private static bool IsShown(Hit hit) => hit.ShowHud || Array.IndexOf(AlwaysShown, hit.Worth.id) >= 0;

    /// <summary>The flash and the sparks. Monsters among themselves do without.</summary>
    private void ShowBlow(Hit hit, bool isCritical)
    {
        if (state == Modestatus.Monster && hit.Worth.state == Modestatus.Monster)
            return;
        if (IsShown(hit))
        {
            if (!IsFriendsHelp(hit.Attacker) && !IsWastedBy(hit.Attacker))
                SkinSlish();
            ShakeBy(hit.Attacker, hit.Skill, isCritical);
        }

        if (hit.ShowsEffect && hit.Attacker != null && !IsWastedBy(hit.Attacker))
            ShowHit(hit.Skill, hit.Attacker);
    }

    private void ShowHit(SkillNode skill, CharacterState attacker)
    {
        if (emission != null)
            emission.PlayHitEffect(skill, this, attacker);
    }

    /// <summary>The local player's unit, or the guest that they summoned.</summary>
    private static bool IsLocalPlayers(CharacterState unit)
    {
        var own = playerData.GetInstance().selfData.keyId;
        return unit.keyId == own || unit.state == Modestatus.SummonHero && unit.Master.Alive()?.keyId == own;
    }

    /// <summary>One hit on its way through.</summary>
    private readonly record struct Hit(SkillNode Skill, CharacterState Attacker, CharacterData Worth, float Raw, int Kind, bool ShowsEffect, bool ShowHud);
}
