using System.Numerics;
using Harbour.Engine;
using static Harbour.Game.MobaObjectID;

namespace Harbour.Game;

/// <summary>Strikes everybody in a circle or box around it: at once, at the beats of its row, or when its caster's weapon arrives.</summary>
public partial class EffectAOECenter : EffectTrackBase
{
    /// <summary>These strike with the movement's hit. So do all areas of bosses and elite monsters.</summary>
    private static readonly HeroSlots LandsWithHit =
    [
        (HeroXiongmao, 1), (HeroHuonv, 3), (HeroTongkunvwang, 4), (HeroShawang, 1), (HeroShengqi, 1), (HeroChenmo, 1), (HeroShenniu, 3),
        (HeroMori, 2), (HeroXiaoxiao, 3), (HeroXiaolu, 3), (HeroLuosa, 2), (HeroLuosa, 4), (HeroFuwang, 1), (HeroFuwang, 4), (HeroTufu, 3),
        (HeroTufu, 4), (HeroYingmo, 1), (HeroYingmo, 4), (HeroYinci, 4),
    ];

    private static readonly HeroSlots LandsLater = [(HeroXiongmao, 4), (HeroWuyao, 3)];
    private static readonly HeroSlots Steered = [(HeroHuonv, 4)], Traps = [(HeroShengTangCiKe, 2)], Flames = [(HeroHuonv, 2)];
    private static readonly HeroSlots StunsAtLast = [(HeroFengHuang, 4)], ThrowsUpAtLast = [(HeroDifa, 4)], StrikesAgain = [(HeroXukong, 4)];
    private static readonly HeroSlots EndsWhenWalking = [(HeroBingnv, 4), (HeroHuonv, 4)], Pulls = [(HeroTufu, 4)], EndsWithShield = [(HeroMeidusha, 3)];

    /// <summary>These stay when their caster is stunned or falls.</summary>
    private static readonly HeroSlots OutlivesCaster = [(HeroHuonv, 4), (HeroYingmo, 4)];
    private static readonly (string Model, int Site)[] BossOutlives = [("boss_003", 3), ("boss_006", 4)];

    /// <summary>What the player has pressed strikes so soon after it has gone off, however long others take.</summary>
    private const float AtOnce = 0.1f;

    private const float Late = 0.4f, ThrowDelay = 0.15f, BeforeEnd = 1;

    /// <summary>The row's beats give the moments.</summary>
    protected bool isContinue { get; private set; }

    /// <summary>Which beat strikes: it picks the share of the damage.</summary>
    protected int mCdIndex { get; set; }

    /// <summary>The caster's weapon has arrived.</summary>
    protected bool isHitAction { get; private set; }

    /// <summary>So many seconds of its beginning are left out.</summary>
    private float early;

    private float pullSeconds;
    private Vector3 mForceForward;

    public override void OnInit() => FindPosTrans(Object);

    public override void Init(SkillNode skillNode, SceneObject? targetTrans, SceneObject? thisTrans, VoidResult? action)
    {
        base.Init(skillNode, targetTrans, thisTrans, action);
        if (IsOver || attackerCs == null)
            return;
        if (Steered.Has(attackerCs, skillNode))
        {
            if (IsSteeredByHand(attackerCs) && !SkillHabits.IsTurned(attackerCs))
                attackerCs.SetForward(); // it begins at whom they mean
            ShowAtCaster();
            foreach (var light in Object.GetComponentsBelow<EffectPlayer>(withInactive: true))
                light.IsAimed = true;
        }

        isContinue = skillNode.interval_time is { Length: > 0 };
        attackerCs.isPlaySkillEffect = true;
        Play();
        if (IsOver)
            return;
        destoryTime = skillNode.efficiency_time;
        if (!EndsWithShield.Has(attackerCs, skillNode) && !IsBoss("boss_003", 2))
            WaitFixedUpdate(destoryTime, End);
        if (StrikesAgain.Has(attackerCs, skillNode))
            WaitFixedUpdate(destoryTime - BeforeEnd, RepeatDamage);
        if (IsBoss("boss_041", 4))
            Scatter(skillNode.dist);
    }

    public override void LogicUpdate()
    {
        var row = mCurSkillNode!;
        if (isHitAction && Pulls.Has(attackerCs, row))
            Pull();
        if (row.effect_time != 0 && attackerCs != null && (attackerCs.isDie || !GameLibrary.CanControlSwitch(attackerCs.pm)))
        {
            BreakOff(row);
            return;
        }

        if (EndsWhenWalking.Has(attackerCs, row) && attackerCs!.mCurSkillStatus == SkillStatus.run)
        {
            End();
            return;
        }

        if (Steered.Has(attackerCs, row) && !attackerCs!.isDie)
            Steer(attackerCs);
        if (isJumping)
            DrawIn();
    }

    public override void OnDestroyThis()
    {
        if (attackerCs != null)
        {
            attackerCs.isPlaySkillEffect = false;
            attackerCs.HitActionDelegate -= SingleHitDamage;
            StopJump();
        }

        TakeTrapAway();
    }

    /// <summary>Decides when the strike lands.</summary>
    protected virtual void Play()
    {
        var row = mCurSkillNode!;
        BeginLater(isContinue ? row.interval_time![0] : LandsLater.Has(attackerCs, row) ? Late : 0);
        if (isContinue)
            StartBeats(row, row.interval_time!);
        else if (LandsWithHit.Has(attackerCs, row) || GameLibrary.CheckNotHeroBoss(attackerCs!) || BattleUtil.IsElite(attackerCs!.CharData))
            attackerCs!.HitActionDelegate += SingleHitDamage;
        else if (Traps.Has(attackerCs, row))
            CallLater(CreateSTCKtrap, 0);
        else if (LandsLater.Has(attackerCs, row))
            WaitFixedUpdate(Late - early, () => HitTarget(0));
        else if (Flames.Has(attackerCs, row))
            LightFlames();
        else
            StrikeNow();
    }

    /// <summary>Nobody waits for what they have pressed: it begins where it is about to strike.</summary>
    private void BeginLater(float strikesAfter)
    {
        early = StoryRules.IsStory && attackerCs == CharacterManager.Steered ? MathF.Max(0, strikesAfter - AtOnce) : 0;
        if (early > 0)
            GetComponent<EffectPlayer>().Alive()?.Advance(early);
    }

    /// <summary>Whom the area covers now. The next search fills the list anew.</summary>
    protected List<CharacterState> GetDamageTarget(SceneObject? middle = null) =>
        GetTargetByCondition(Fits, distance, middle.Alive() ?? pos!, aoeType);

    protected bool IsBoss(string model, int site) => mCurSkillNode!.site == site && attackerCs != null && attackerCs.GetMobaName() == model;

    /// <summary>Each beat may strike the same units again.</summary>
    protected void HitTarget(int beat)
    {
        mCdIndex = beat;
        mAllMonsters.Clear();
        Hit(GetDamageTarget());
    }

    private void StartBeats(SkillNode row, float[] beats)
    {
        for (var i = 0; i < beats.Length; i++)
        {
            var beat = i;
            WaitFixedUpdate(beats[i] - early, () => HitTarget(beat));
        }

        if (Steered.Has(attackerCs, row))
            WaitFixedUpdate(beats[^1] - early + Time.FixedDelta, End);
        if (StunsAtLast.Has(attackerCs, row))
            WaitFixedUpdate(beats[^1] - early, () => GiveAll(SkillBuffType.Dizzy, 3, null));
        if (ThrowsUpAtLast.Has(attackerCs, row))
            WaitFixedUpdate(beats[^1] - early + ThrowDelay, () => GiveAll(SkillBuffType.BlowUp, 1.4f, attackerCs));
        if (IsBoss("boss_029", 3))
            WaitForJump();
    }

    private void StrikeNow()
    {
        Hit(GetDamageTarget());
        ShareShield();
    }

    /// <summary>The caster's weapon arrives.</summary>
    private void SingleHitDamage(long skillId)
    {
        if (attackerCs == null || skillId != mCurSkillNode!.skill_id)
            return;
        attackerCs.HitActionDelegate -= SingleHitDamage;
        isHitAction = true;
        Hit(GetDamageTarget());
    }

    private void GiveAll(SkillBuffType buff, float seconds, CharacterState? by)
    {
        foreach (var unit in GetDamageTarget())
        {
            if (!unit.isDie)
                SkillBuffManager.GetInst().AddBuffs(0, (long)buff, seconds, unit, by, null, 1, true);
        }
    }

    /// <summary>What its caster has to keep up ends with him, or at least its glow at his hands.</summary>
    private void BreakOff(SkillNode row)
    {
        AudioController.Instance.StopEffectSound(attackerCs!);
        if (!OutlivesCaster.Has(attackerCs, row) && !BossOutlives.Contains((attackerCs!.GetMobaName(), row.site)))
            End();
        else if (attackerCs!.mCurMobalId != HeroYingmo && attackerCs.emission != null)
            attackerCs.emission.GetComponent<Effect_Quartz>()?.HideSf();
    }

    /// <summary>The beam follows the stick of whoever steers by hand; while that rests, and on auto, the caster's target.</summary>
    private void Steer(CharacterState caster)
    {
        const float byKeys = 8; // it follows a target slowly, and a key at once
        var isTurned = IsSteeredByHand(caster) && SkillHabits.IsTurned(caster);
        if (!isTurned && caster.attackTarget != null)
            mForceForward = (caster.attackTarget.Object.Position - Object.Position) with { Y = 0 };
        var way = isTurned ? TouchHandler.GetInstance().mOffset : mForceForward;
        if (way != Vector3.Zero)
            caster.Object.Rotation = Quaternion.Slerp(caster.Object.Rotation, Maths.LookRotation(way, Vector3.UnitY), Math.Min(1, logicDeltaTime * (isTurned ? byKeys : 1)));
        Object.Rotation = caster.Object.Rotation;
    }

    private static bool IsSteeredByHand(CharacterState caster) => caster.IsMainHero && caster.pm is { isAutoMode: false };

    private void Pull()
    {
        pullSeconds += logicDeltaTime;
        foreach (var unit in GetDamageTarget())
        {
            if (!unit.isDie && !unit.Invincible && unit.state != Modestatus.Boss && unit.RecieveControl)
                unit.Object.GetOrAddComponent<HitTractionAction>().Init(unit, mCurSkillNode!, pullSeconds, attackerCs!, Object);
        }
    }

    private void Scatter(float reach)
    {
        Object.Position += new Vector3(Chance.Range(-reach, reach), 0, Chance.Range(-reach, reach));
        BeginLooksHere();
    }
}
