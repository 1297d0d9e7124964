using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// A unit that stands, walks and fights: hero, monster, boss, tower, cart. This file has its state and its life; what it can do
/// lies beside it, a file for each concern.
/// </summary>
public sealed partial class CharacterState : BattleCore.Character, IStatusHandler, BattleAgent
{
    public delegate void LiveEvent(CharacterState mCs);

    public delegate void OnAttactDamage(CharacterState cs, CharacterState? attackerCs, float damage);

    public delegate void OnHpDamage(CharacterState cs, CharacterState? attackerCs);

    public delegate void HelpEvent(CharacterState mCs, CharacterState? targetCs, MobaAIPlayerPriority priotity);

    // Whoever adds a handler removes it, or lives no longer than the unit.
    [NotContent] public LiveEvent? OnBorn, OnDead, OnHit, BeforeHit, OnShieldOff, OnEnterOver, OnBattleTime, OnEndAttack, OnAttact;

    /// <summary>Its health has reached 0; a handler may still save it.</summary>
    [NotContent] public LiveEvent? OnDeadDmg;

    /// <summary>It was hit: gets the attacker.</summary>
    [NotContent] public LiveEvent? OnBeAttack;

    /// <summary>The player's main hero killed it: gets that hero.</summary>
    [NotContent] public LiveEvent? OnFuWangDead;

    /// <summary>What of a hit went past its shields.</summary>
    [NotContent] public OnAttactDamage? OnAttackDmg;

    /// <summary>Somebody cost it health.</summary>
    [NotContent] public OnHpDamage? OnDamageBy;

    /// <summary>It was hit and calls for help.</summary>
    [NotContent] public HelpEvent? OnHelp;

    // The moments of movements that effects wait for.
    [NotContent] public Action? BlinkDelegate, JumpStartDelegate, JumpOverDelegate;

    /// <summary>The weapon arrives: gets the skill's id.</summary>
    [NotContent] public Action<long>? HitActionDelegate;

    /// <summary>It is hit: gets the unit and what the attacker's skill is worth. Modes that make skills stronger listen.</summary>
    [NotContent] public Action<CharacterState, float>? tdHeroAddSkillDamage;

    // Who it is.
    public long heroId, playerId;
    public ModelType type;

    /// <summary>One of the local player's heroes.</summary>
    public bool IsPlayer;

    /// <summary>The server decides about its life; it stands for somebody there.</summary>
    public bool isNetworking;
    public uint keyId;
    public int rc;
    public float fight;
    public HeroAttackLine atkLine;
    public MobaAIPlayerPriority priority;

    /// <summary>The row of the line-up of an arena that it was made from.</summary>
    public ArenaPlayer? ReplayArenaPlayer;

    // Whom it has to do with.
    public CharacterState? LastAttackBy, LastAttack;

    /// <summary>The skill that hit it last.</summary>
    public SkillNode? LastBlow;

    /// <summary>The blow or skill that has gone off last, and when.</summary>
    public (SkillNode? Skill, float At) LastCast { get; internal set; }

    /// <summary>When it began its last blow or skill: that goes off a moment later.</summary>
    internal float BegunAt { get; set; } = float.MinValue;

    /// <summary>When a blow struck it last that had been foretold on the ground.</summary>
    internal float MarkedAt { get; private set; } = float.MinValue;

    /// <summary>The hero that it summoned, and the one that summoned it.</summary>
    public CharacterState? Summon, Master;

    // Its parts.
    public EffectEmission? emission;
    public SceneObject? emissionPoint, emissionPoint1, emissionPoint2, emissionPoint3;

    /// <summary>Over its head, and where blows land.</summary>
    public SceneObject? mHeadPoint, mHitPoint;
    public SceneObject? mShadowTrans, mBossShowCamera, mBossEnterEff;

    /// <summary>The ring under a chosen target.</summary>
    public SceneObject? redCircle;

    /// <summary>Where a hero's spell lies in the world.</summary>
    public SceneObject? mEffectPos;
    public ModelRenderer[] skins = [];
    public LogicAnimatorSystem? animatorSystem;
    public Vector3 mOriginHitPos, mOriginPos, mOriginLocalScale;

    // What it does now.
    /// <summary>What turns commands and moments into strikes and spells.</summary>
    public AttackBase? attack;
    public SkillStatus mCurSkillStatus;
    public SkillNode? mCurSkillNode;

    /// <summary>One of its spells is at work around it.</summary>
    public bool isPlaySkillEffect;

    /// <summary>The present spell needs a target and carries the unit to it.</summary>
    internal bool IsSpellBoundToTarget => emission.Alive()?.et.Alive() is { mCurSkillNode.target: TargetState.Need };

    /// <summary>What circles around it, in order.</summary>
    public List<SceneObject> AroundEff = [];

    /// <summary>Seconds for which it still counts as fighting.</summary>
    public float inBattleTimer;

    /// <summary>For how long a skill was gathered before it went off.</summary>
    public float chargeTime;

    // Speeds: of now, and of its row.
    public float animSpeed = 1, moveSpeed = 1, attackSpeed = 1, moveInitSpeed = 1, attackInitSpeed = 1;

    /// <summary>How many times as fast it walks while nobody is near to be fought.</summary>
    public float Haste = 1;

    // What reaches it. Battles and buffs shut some of it out.
    public bool RecievePhysicDamage = true, RecieveMagicDamage = true, RecieveFixDamage = true, RecieveControl = true;
    public bool Invincible, IngroHarm, Invisible, ImmuneSlow;
    public bool IsCanRotate = true;

    /// <summary>Nobody can strike them, nor comes for them.</summary>
    internal void SetOutOfReach(bool isAway) => (Invincible, Invisible) = (isAway, isAway);

    /// <summary>It hangs in the air.</summary>
    public bool mIsHangIn;

    /// <summary>Factors on healing and damage that it takes, and the share of damage that heals it.</summary>
    public float CurePercent = 1, DamagePercent = 1, DamageConvertHp;

    /// <summary>What is left of each blow while it braces itself, whatever tender spots it has.</summary>
    [NotContent] public float Braced = 1;

    /// <summary>What is left of each blow because its fight has further to go than its health says.</summary>
    [NotContent] public float Paced = 1;

    /// <summary>Just now no blow takes it below this share of its health.</summary>
    [NotContent] public float Keeps;

    /// <summary>What each blow that it warns of costs the player's hero: a share of what the hero has left, so that nobody falls to such blows alone. 0 as strong as it is.</summary>
    [NotContent] public float Toll;

    /// <summary>So many times as much, for who stands deep in it just now.</summary>
    internal float Dearer { get; set; } = 1;

    /// <summary>From this factor on its damage is so much more than usual that one should see it.</summary>
    private const float Tender = 1.2f;

    /// <summary>Blows hurt it much more than usual: its own great one has missed, or something has startled it.</summary>
    public bool IsTender => DamagePercent >= Tender && Braced == 1 && !isDie;

    /// <summary>A boss who is out of breath: he does nothing, and all of him says so (Boss_AI.Spent). Or a foe who has missed (<see cref="Opening"/>).</summary>
    [NotContent] public bool IsOpen;

    /// <summary>Besides, he was outwitted at a glance: blows land harder.</summary>
    [NotContent] public bool IsOffGuard;

    /// <summary>A boss who gathers strength for a blow that everything of the player's helps to break off (WindsUp).</summary>
    [NotContent] public bool IsWindingUp;

    /// <summary>Added to what each of its skills does.</summary>
    public float addSkillDamage;

    /// <summary>Shares of health at which minds leave home, flee and defend.</summary>
    public float outBaseHpRate = 0.95f, fleeHpRate = 0.2f, defendHpRate = 0.5f;

    public long TotalMakedDamage;

    /// <summary>Another unit has drawn this one's anger.</summary>
    public bool ridicule;

    /// <summary>How many lines the hero can say.</summary>
    public int mAmountDlg = 1;

    /// <summary>Size and height while it rides.</summary>
    public float changeScale = 1, changeHeight;

    /// <summary>Where the blow comes down of which this foe warns; zero when that isn't a place.</summary>
    public Vector3 ThrowBossWarn { get; set; }

    /// <summary>How much harder than usual it strikes: where nobody was warned, and where it has marked the ground.</summary>
    public (float Plain, float Warned) Force { get; set; } = (1, 1);

    private const float RegainSeconds = 1;

    private PlayerMotion? motion;
    private CapsuleCollider? body;
    private BuffComponent? m_buffComponent;

    public CharacterData? CharData { get; set; }

    public bool isDie { get; set; }

    public PlayerMotion? pm => motion != null ? motion : motion = GetComponent<PlayerMotion>();

    public CapsuleCollider? cc => body != null ? body : body = GetComponent<CapsuleCollider>();

    /// <summary>Its timed attributes; from its first step on.</summary>
    public BuffComponent? BuffComp => m_buffComponent;

    public uint groupIndex => CharData?.groupIndex ?? 0;

    public Modestatus state => CharData?.state ?? Modestatus.Monster;

    /// <summary>The player controls it.</summary>
    public bool IsMainHero => CharacterManager.playerCS.Alive() == this;

    public int EntityId => (int)GetID();

    /// <summary>Its place on the ground.</summary>
    public Vector2 Pos => new(Object.Position.X, Object.Position.Z);

    public override bool IsDead() => isDie;

    public override long Serial() => CharData?.attrNode?.id ?? 0;

    /// <summary>Makes it the unit of a record, which it keeps. Called right after it was added.</summary>
    public void InitData(CharacterData characterData)
    {
        TakeData(characterData);
        InitMaxHp();
        InitHp(maxHp);
        FinishData(characterData);
    }

    /// <summary>The same for those whose health the server keeps.</summary>
    public void InitData(CharacterData characterData, long maxhp, long curhp)
    {
        TakeData(characterData);
        characterData.finalAttrs[(int)AttrType.hp] = maxhp;
        characterData.IsSocietyBoss = true;
        maxHp = (int)maxhp;
        InitHp(maxHp);
        FinishData(characterData);
        InitMaxHp();
        SetCurrentHp((int)Math.Min(curhp, maxHp));
    }

    /// <summary>Lets it move and be met again. A rider's body belongs to the mount.</summary>
    public void EnableComponents()
    {
        if (GetComponent<Animator>() is { } animator)
            animator.Enabled = true;
        if (pm is { isRiding: true })
            return;
        if (cc is { } capsule)
            capsule.Enabled = true;
        if (GetComponent<NavigationAgent>() is { } agent)
            agent.Enabled = true;
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        mCurMobalId = GetMobalIdByStr();
        FindParts();
        AddHeroPassives();
        CallEvery(HpRegain, 0, RegainSeconds);
        AddLogicStates();
    }

    protected override void OnStarted()
    {
        m_buffComponent = new BuffComponent(this);
        animatorSystem = GetComponent<LogicAnimatorSystem>();
        attack = GetAttackScript();
        EnableComponents();
        ShowFullBar();
    }

    /// <summary>The unit has its own step: stage entities' components don't run on it.</summary>
    protected override void OnFixedStep()
    {
        if (inBattleTimer > 0)
            inBattleTimer -= Time.FixedDelta;
        else
            OnBattleTime?.Invoke(this);
        mLogicStateController?.LogicUpdate(Time.FixedDelta);
        m_buffComponent?.Tick();
    }

    /// <summary>Whoever was away for a while has states again.</summary>
    protected override void OnEnabled() => BattleStateFactory.AddStates(mLogicStateController, this);

    protected override void OnDisabled() => CleanBattleState();

    /// <summary>The object stays with the pool; whoever takes it gives it a fresh unit.</summary>
    protected override void OnReturnedToPool()
    {
        SkillBuffManager.GetInst().ClearBuffsFrom(this);
        DeleteHpAndHud(0.3f, 1);
        CancelCalls();
        if (Summon != null)
            EffectPool.Instance.Despawn(Summon.Object, true);
        Summon = null;
        foreach (var skin in skins)
        {
            if (skin != null)
                skin.Tint = Colour.White;
        }

        Destroy();
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        SkillBuffManager.GetInst().ClearBuffsFrom(this);
        ReturnEffects();
        HidePet();
    }

    private void TakeData(CharacterData data)
    {
        mOriginLocalScale = Object.LocalScale;
        isDie = false;
        mShadowTrans = Object.Find("Shadow");
        CharData = data;
        moveSpeed = moveInitSpeed = data.attrNode?.movement_speed ?? 1;
        attackSpeed = attackInitSpeed = data.attrNode?.attack_speed ?? 1;
    }

    private void FinishData(CharacterData data)
    {
        RefreshHpBar();
        for (var type = AttrType.hp; type <= AttrType.magic_addition; type++)
            Formula.SetAttrTo(ref data.battleInitAttrs, type, Formula.GetSingleAttribute(data, type));
        // What gear and runes add; the tempo itself is the hero's own.
        attackSpeed = attackInitSpeed *= 1 + Formula.GetAttr(data.battleInitAttrs, AttrType.speed_addition);
        if (data is HeroData)
            moveSpeed = moveInitSpeed *= 1 + Formula.GetAttr(data.battleInitAttrs, AttrType.movement_speedadd);
        skins = [.. Object.GetComponentsBelow<ModelRenderer>()];
        if (data is HeroData hero)
        {
            TakeVoices(hero);
            WornGear.Show(Object, hero, isOwn: hero.groupIndex == CharacterManager.playerGroupIndex && hero.state != Modestatus.NpcPlayer);
        }

        OnBorn?.Invoke(this);
        OnDead += static dead => dead.ReturnEffects();
    }

    private void FindParts()
    {
        emission = Object.GetComponentBelow<EffectEmission>(withInactive: true);
        (emissionPoint, emissionPoint1) = (Object.Find("EmissionPoint"), Object.Find("EmissionPoint1"));
        (emissionPoint2, emissionPoint3) = (Object.Find("EmissionPoint2"), Object.Find("EmissionPoint3"));
        (mHeadPoint, mHitPoint) = (Object.Find("Headbuff"), Object.Find("Hit"));
        mOriginHitPos = mHitPoint.Alive()?.LocalPosition ?? Vector3.Zero;
        (mBossShowCamera, mBossEnterEff) = (Object.Find("BossShowCamera"), Object.Find("Enter"));
        redCircle = Object.Find("Effect_targetselected01");
        if (redCircle != null)
            redCircle.Active = false;
    }
}
