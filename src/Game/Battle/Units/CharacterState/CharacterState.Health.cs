using BattleCore;
using Harbour.Engine;

namespace Harbour.Game;

// The unit's health: what takes it, what gives it back, and who is told.
public sealed partial class CharacterState
{
    private const int Step = 5, Full = 100;
    private const float RestoreShare = 0.1f;
    private const int RestoreTimes = 3;

    /// <summary>At this share of its health a unit is worth more to those who look for targets.</summary>
    private const float Low = 0.2f;

    /// <summary>No honest hit is stronger than this, times the attacker's level.</summary>
    private const int MostDamage = 350;

    /// <summary>A monster whose blows make no sound.</summary>
    private const long Quiet = 209006301;

    /// <summary>Shares of health that the stage has already heard of.</summary>
    private readonly HashSet<int> hpDrop5at100Flag = [];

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
        if (isDie || isDying || count > 0 && (Time.Seconds < seesFirstUntil || IsSafe || HasWon))
            return;
        Note(count, attackerCS);
        if (isNetworking && !isOtherPlayer && !TellAndAsk(count, attackerCS))
            return;
        if (count > 0 && StoryRules.IsPlayed && this == CharacterManager.Steered)
            count = FeltBy(count);
        var change = (int)MathF.Floor(count * (count > 0 ? Math.Max(0, DamagePercent) * Bracing * Pace : CurePercent));
        (var blow, arriving) = (arriving, null);
        if (blow == null && OwnHealth == null)
            Grade = BlowGrade.Good; // a fire, or a thing
        var bite = blow != null && change >= 0 ? OwnHealth?.Bite(blow, attackerCS, change) : null;
        change = bite?.Costs ?? change;
        if (change > 0 && !PassShield(ref change, attackerCS))
            return;
        if (currentHp - change < 1 && CheckShiwangqishiS3State())
            return;
        var before = currentHp;
        if (before - change < 1 && state == Modestatus.Monster && GetComponent<Monster_AI>().Alive()?.LeftFor(blow) is > 0 and var left)
            change = Math.Max(0, before - left);
        // A battle that is watched again tells itself who dies when.
        var lives = ReplaySystem.Instance is { isReplayMode: true } && GetComponent<ReplayElementBase>() != null;
        currentHp = Math.Clamp(before - change, lives ? Math.Min(1, maxHp) : Math.Min(before, (int)((OwnHealth?.LeftBy(attackerCS, bite != null) ?? Keeps) * maxHp)), maxHp);
        // Whoever can save the unit does so now, before anybody hears of its end.
        if (currentHp == 0)
            OnDeadDmg?.Invoke(this);
        if (change > 0 && attackerCS != null)
            OnDamageBy?.Invoke(this, attackerCS);
        TellStage(before);
        if (change > 0 && attackerCS != null && IsHeard(attackerCS))
        {
            if (blow == null && state == Modestatus.Boss)
                AsItLands(attackerCS, () => Sound(attackerCS, hType));
            else
                Sound(attackerCS, hType);
        }

        var isInVain = state == Modestatus.Monster && IsKept && change > 0 && currentHp == before;
        if (isInVain && showHUD)
            Ring(attackerCS); // a number would be a lie
        var changesNothing = isInVain || IsMainHero && (count > 0 ? change == 0 : currentHp == before);
        var shown = showHUD && !changesNothing ? ShowNumber(bite?.Says ?? NumberOf(count, change, before - currentHp), hType, attackerCS, blow == null && count > 0 && state == Modestatus.Boss) : 0;
        if (attackerCS != null && attackerCS.state == Modestatus.SummonHero)
            ShowGuestsSkill(attackerCS, shown);
        if (currentHp > 0)
            LiveOn(change);
        else
            HandleDieLogic(attackerCS, false);
        RefreshHpBar();
    }

    /// <summary>What came of the last blow of the player's own hero.</summary>
    internal BlowGrade Grade { get; set; } = BlowGrade.Good;

    private BlowGrade GradeNow => IsOpen || HomeBell.Leads(this) ? BlowGrade.Great : OwnHealth?.Grade ?? BlowGrade.Good;

    private bool IsWastedBy(CharacterState? attacker) => Grade == BlowGrade.Wasted && attacker.Alive() is { IsMainHero: true };

    private void Sound(CharacterState attacker, HUDType number)
    {
        AudioController.Instance.PlayMusic(0, UnitSound, attacker.GetMobaName() + "/Hit", attacker, true);
        FightSounds.Strike(this, attacker, number);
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
        (maxHp, isDying) = (hp, false);
        currentHp = CharData is HeroData hero && BattleKind.Running.HealthLeft(hero) is { } left ? left : hp;
        hpDrop5at100Flag.Clear();
    }

    /// <summary>Works out the most health that it can have. What it has moves along, but nobody dies of that.</summary>
    public void InitMaxHp()
    {
        if (isNetworking || CharData is not { } data)
            return;
        if (data is HeroData && data.finalAttrs[0] > 0 && SceneBaseManager.instance.Alive() is { sceneType: SceneType.MB3 or SceneType.Dungeons_MB1 })
            data.useServerAttr = true;
        var most = (int)MathF.Floor(Formula.GetSingleAttribute(data, AttrType.hp));
        if (most == maxHp)
            return;
        if (currentHp > 0 || maxHp == 0)
            currentHp = Math.Max(1, Math.Min(most, currentHp + most - maxHp));
        maxHp = most;
    }

    /// <summary>Gives it so many times its health: it has just come.</summary>
    public void ScaleHealth(float times)
    {
        Formula.AddAttrWith(ref CharData!.buffAttrs, AttrType.hp, maxHp * (times - 1) / Formula.GetCorrectValue(AttrType.hp));
        InitMaxHp();
    }

    public void SetHP(int maxhp, int curhp) => (maxHp, currentHp) = (maxhp, curhp);

    /// <summary>Gives it this much health, and no more.</summary>
    public void openj(int hj) => SetHP(hj, hj);

    public void SetCurrentHp(int hp)
    {
        currentHp = hp;
        RefreshHpBar();
    }

    public override void DropHp(int value) => Hp(value, HUDType.DamageEnemy, false, null, false);

    /// <summary>Out of a fight a unit can rest.</summary>
    public bool CanAIRestore() => currentHp < maxHp && MayRest;

    /// <summary>Until then it can rest in the midst of a fight.</summary>
    [NotContent] public float BreatherUntil;

    public bool HasBreather => Time.Seconds < BreatherUntil;

    /// <summary>No fight is near, or it leaves them a moment.</summary>
    internal bool MayRest => inBattleTimer <= 0 || HasBreather || IsAlone;

    /// <summary>Whoever steers has nobody near who could disturb them: they needn't wait until the last blow is forgotten.</summary>
    private bool IsAlone => StoryRules.IsStory && this == CharacterManager.Steered && SceneBaseManager.instance.Alive() is { isFinish: false } scene && !scene.enemy.Exists(foe => foe.IsStanding() && BattleUtil.ReachPos(foe, this, foe.inBattleTimer > 0 ? Near : Waiting));

    /// <summary>Whoever hasn't fought yet, and waits for them further on, disturbs nobody.</summary>
    private const float Near = 9, Waiting = 5;

    /// <summary>The same for the player's button, which has to be ready.</summary>
    public bool canRestore() => CanAIRestore() && !(state == Modestatus.Player && FightTouch._instance.Alive() is { skillRestore.isCD: true });

    /// <summary>Rests: heals a tenth three times, for as long as nobody disturbs it.</summary>
    public bool Restore(bool isAI)
    {
        if (isAI ? !CanAIRestore() : !canRestore())
            return false;
        var healing = (int)MathF.Ceiling(maxHp * RestoreShare);
        CDTimer.GetInstance().AddCD(1, (_, _) =>
        {
            if (this != null && CanAIRestore())
                Hp(-healing, HUDType.Cure, IsMainHero, this, false);
        }, RestoreTimes, doInstant: true);
        if (isAI && isNetworking)
            ClientSendDataMgr.GetSingle().GetWalkSend().SendRestoreHp(RestoreTimes * healing);
        return true;
    }

    /// <summary>Weak towers and rivals draw more attention.</summary>
    public void ChangePriority()
    {
        if (currentHp > Low * maxHp || CharData is null)
            return;
        if (state == Modestatus.Tower && groupIndex == 0)
            priority = MobaAIPlayerPriority.TowerHigh;
        else if (state == Modestatus.NpcPlayer)
            priority = MobaAIPlayerPriority.FriendHeroHigh;
    }

    private void Note(int count, CharacterState? attacker)
    {
        if (attacker == null || attacker.CharData is not { } data)
            return;
        if (data is not HeroData && Math.Abs((long)count) > MostDamage * (long)data.lvl)
            GameDebug.LogError($"伤害值:  {count} 施法者： {attacker.Name} 受击者： {Name}", DebugLevel.Battle);
        if (attacker.state != Modestatus.Player || SceneBaseManager.instance.Alive() is not { } scene)
            return;
        scene.currentBattleMaxDamage += count;
        scene.maxbattleHeroid = attacker.heroId;
    }

    /// <summary>On shared maps the server hears of what the player does. Another player's hero changes only by its word.</summary>
    private bool TellAndAsk(int count, CharacterState? attacker)
    {
        if (attacker != null && IsLocalPlayers(attacker))
            ClientSendDataMgr.GetSingle().GetWalkSend().SendHp(attacker.keyId, keyId, count, 0, 0);
        return CharData is not HeroData || IsLocalPlayers(this);
    }

    /// <summary>This share of all health a blow of whoever steers costs a guest whose shield takes the rest.</summary>
    private const float Through = 0.002f;

    /// <summary>Lets the shield take what it can; false when nothing is left. Hedda's only takes magic.</summary>
    private bool PassShield(ref int damage, CharacterState? attacker)
    {
        if (mMagicShields <= 0 || mCurMobalId == MobaObjectID.HeroDifa && attacker.Alive()?.mCurSkillNode?.types != MagicHit)
            return true;
        if (HasNumbers && HUDAndHPBarManager.instance.Alive() is { } screen)
            screen.HUD(Object, (int)Math.Min(mMagicShields, damage), HUDType.Absorb, 0, attacker);
        if (IsMainHero || attacker.Alive() is { IsMainHero: true })
            FightSounds.Tell("blocked", this);
        damage = AttackDamageMinusShield(damage);
        if (damage > 0)
            return true;
        if (OwnHealth != null && StoryRules.IsPlayed && attacker == CharacterManager.Steered)
            SetCurrentHp(Math.Max(1, currentHp - (int)(Through * maxHp))); // a guest feels it through his coat
        return false;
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
            var share = maxHp == 0 ? 0 : (int)((long)currentHp * Full / maxHp);
            for (var step = Full; step >= share && step >= 0; step -= Step)
            {
                if (hpDrop5at100Flag.Add(step))
                    EditorEvent_EntityHPDrop5At100.GetPtr().Set(editor, id).Raise(editor);
            }
        }

        EditorEvent_EntityHPChange.GetPtr().Set(editor, id).Raise(editor);
    }

    /// <summary>A guest's, who has a bar of his own; none for all others.</summary>
    public HealthRule? OwnHealth { get; set; }

    private float Pace => Paced * (OwnHealth?.Pace ?? 1);

    /// <summary>Blows do next to nothing to a guest who waits for his marks to come down.</summary>
    internal bool IsOnGuard => Bracing < Guard;

    /// <summary>Whoever dances to the player's bell has no arm free: blows count, as the line says.</summary>
    private float Bracing => HomeBell.Leads(this) ? 1 : Braced;

    private const float Guard = 0.3f;

    /// <summary>The blow that is about to cost health; none for all that isn't one.</summary>
    private SkillNode? arriving;

    /// <summary>Arenas are watched without numbers.</summary>
    private static bool HasNumbers => SceneManage.Instance.SceneType != EnumSceneType.Juedouchang;

    /// <summary>Some foes can't be hurt yet, or less than usual; the blow looks none the weaker. What the hero loses is true.</summary>
    private int NumberOf(int blow, int change, int lost) => OwnHealth != null && StoryRules.BitesAreSeen && change > 0 ? lost
        : Global.isFightGuide && blow > 0 && !IsMainHero ? blow : Pace > 0 ? (int)(change / Pace) : change;

    /// <summary>It is up to something, and can lose no more until that is over.</summary>
    internal bool IsKept => Keeps > 0 && currentHp <= (int)(Keeps * maxHp);

    /// <summary>Lets the number rise, and returns what it says.</summary>
    /// <param name="isOfGame">It isn't the blow itself that costs a guest so much, but his own game: it may be ahead of the weapon.</param>
    private int ShowNumber(int change, HUDType hType, CharacterState? by, bool isOfGame)
    {
        if (groupIndex == 0 && Invisible || !HasNumbers || HUDAndHPBarManager.instance.Alive() is not { } screen)
            return 0;
        if (OwnHealth != null && StoryRules.BitesAreSeen)
        {
            if (hType is HUDType.DamagePlayer or HUDType.Crit && (change == 0 || IsOnGuard && by != CharacterManager.Steered))
                return 0;
        }
        else if (Bracing < 1 && change > 0)
        {
            Ring(by);
            return 0;
        }

        // The first fight is told in large numbers.
        var shown = Global.isFightGuide ? change * 100 + Looks.Range(0, 100) : change;
        if (isOfGame)
            AsItLands(by, () => screen.HUD(Object, shown, hType, 0, by));
        else
            screen.HUD(Object, shown, hType, 0, by);
        return shown;
    }

    /// <summary>The tip about the player's guest counts what their skill does. In the first chapters there is nobody to compare them with.</summary>
    private static void ShowGuestsSkill(CharacterState guest, int shown)
    {
        if (Global.isFightGuide || StoryRules.IsFirstTwo || guest.Master.Alive() is not { IsMainHero: true } || guest.CharData is not HeroData { heroSkin: { } face } hero
            || HeroAttributeData.Instance.GetSkillIconName(hero).ElementAtOrDefault(hero.summonHeroSkillIndex - 1) is not { } skill)
            return;
        var whose = string.Format(TI18N.GetLang(shown < 0 ? "HealedBy" : "DamageBy"), hero.node?.name());
        EventManager.Instance.Trigger(new Evt_RefreshSummonSkillTipValue(face.headIconAtlas, face.iconName, whose, shown, skill.skilltype));
    }

    private void LiveOn(int damage)
    {
        if (damage > 0)
            OnHit?.Invoke(this);
        ChangePriority();
    }

    private bool IsHeard(CharacterState attacker) => Object.Tag switch
    {
        // All together on one guest would drown everything else.
        "Boss" when attacker != CharacterManager.playerCS => false,
        "Monster" or "Boss" => !attacker.isDie && GameLibrary.CanControlSwitch(attacker.pm) && attacker.CharData?.id != Quiet,
        "Cart" => !GameLibrary.isMoba,
        _ => false,
    };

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
