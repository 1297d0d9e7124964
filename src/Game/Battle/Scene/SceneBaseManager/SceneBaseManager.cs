using BattleCore;
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// Runs the battle of a scene; each kind of battle has its own. This file has its life; units, placing, clock, stars and settlement
/// lie beside it.
/// </summary>
public partial class SceneBaseManager : Stage
{
    /// <summary>The running battle's; null outside battles.</summary>
    public static SceneBaseManager? instance;

    private const float LowHealth = 0.3f;

    private SceneType? type;

    /// <summary>The kind of battle, which the scene tells once. Only benches choose another.</summary>
    public SceneType sceneType
    {
        get => type ??= OwnType;
        set => type = value;
    }

    protected virtual SceneType OwnType => SceneType.NONE;

    public BattleKind Kind => BattleKind.Of(sceneType);

    /// <summary>The level's row; none before the battle is prepared.</summary>
    public SceneNode? sceneNode { get; private set; }

    /// <summary>Puts everybody in their place.</summary>
    public virtual void InitScene()
    {
        HPBar.currentDepth = 0;
        if (!Kind.CallsFoes)
            StartOwnPlaces();
        EnterDungensTask();
        InitStarConditions();
        if (sceneNode is not { } row || ThirdCamera.instance.Alive() is not { } camera)
            return;
        if (row.flatAngle != 0)
            camera._flatAngle = row.flatAngle;
        if (row.verticalAngle != 0)
            camera._angle = row.verticalAngle;
        if (row.disToPlayer != 0)
            camera._distanceToPlayer = row.disToPlayer;
    }

    // The player's icons: whom they steer, who comes back.
    public virtual bool CanChangeControllerPlayer(int index) => true;

    public virtual void ChangeControllerPlayer(int index, bool isControl) { }

    public virtual void HeroReborn(int index) { }

    public virtual void SetMainPlayerAutoFight(bool isAuto) { }

    /// <summary>All on one target, or all to the main hero.</summary>
    public virtual void SetFireOrClumpHandler(bool isSetFire)
    {
        if (isSetFire)
            SetAISetFire();
        else
            SetClump();
    }

    public virtual void SetAISetFire() { }

    public virtual void SetClump() { }

    /// <summary>A unit's health has changed: whoever shows it elsewhere than over its head does so.</summary>
    public virtual void ShowHealth(CharacterState unit)
    {
        if (unit.IsMainHero && SceneUIManager.instance.Alive() is { } screen)
            screen.SwitchBloodScreen(!unit.isDie && unit.hpPercent < LowHealth);
    }

    /// <summary>A newcomer is being taught.</summary>
    public virtual bool IsLesson => false;

    /// <summary>What is said when a button calls somebody, if not the name of what they can do.</summary>
    public virtual string? AnnouncementOf(int button) => null;

    /// <summary>An attribute of a monster as it counts here.</summary>
    public virtual float AttributeOf(MonsterData monster, AttrType type) => Formula.GetNewSingleAttribute(monster, type);

    /// <summary>The server tells what this one does: their own blow counts for nothing.</summary>
    public virtual bool IsToldByServer(CharacterState struck, CharacterState attacker) => false;

    /// <summary>The hero has stepped where others wait for it.</summary>
    public virtual void ReachTrigger() { }

    /// <summary>The escorted cart waits until a boss is dealt with.</summary>
    public virtual void HoldCart() { }

    /// <summary>Where the player could do more just now than in the fight; the arrow points there. Nobody goes there on auto.</summary>
    public virtual SceneObject? Beckons => GuestCalls;

    /// <summary>The player looks after a single thing: it is always in the picture.</summary>
    internal virtual bool IsAtFire => false;

    /// <summary>What foes are up to together just now: that is what one should look at.</summary>
    internal virtual CrowdAct? Sight => null;

    /// <summary>Somebody on the road still waits for the cart that the player drives.</summary>
    internal virtual bool IsRoadLeft => false;

    /// <summary>The player drives, that way.</summary>
    internal virtual Vector3? DrivesTo => null;

    /// <summary>The guest has called his people, and they do something together.</summary>
    internal virtual void LetPlay(CrowdAct act, IEnumerable<CharacterState> who) => act.End();

    /// <summary>Soon they will be.</summary>
    internal virtual bool IsSightDue => false;

    internal static bool GuestBeginsWithTrick => GuestsMind is { BeginsWithTrick: true };

    internal static bool GuestLiesLow => GuestsMind is { LiesLow: true };

    /// <summary>The guest is at something to which the player has an answer there.</summary>
    protected static SceneObject? GuestCalls => GuestsMind?.Beckons.Alive();

    internal static bool GuestLetsGuess => GuestsMind is { LetsGuess: true };

    /// <summary>He is at something that wants blows where the player's hero stands.</summary>
    public static bool GuestTakesBlows => GuestsMind is { TakesBlows: true };

    /// <summary>What a guest or a crowd is at asks for a place: one walks there oneself, and a held blow leads nobody anywhere else.</summary>
    internal static bool IsAskedToWalk => StoryRules.IsEarlyOrdinary && CharacterManager.Steered is { } hero
        && (GuestCalls != null && !GuestTakesBlows || instance.Alive()?.Sight?.IsLeftTo(hero) == true);

    /// <summary>A guest is at his own trick, or a crowd asks for a place, or one is only learning to strike: no blow of theirs carries the player's hero off.</summary>
    internal static bool WantsHeroThere => Global.isFightGuide || GuestIsAtTrick
        || CharacterManager.Steered is { } hero && instance.Alive() is { } scene && (scene.Errand != null || scene.Sight?.IsLeftTo(hero) == true);

    /// <summary>He is at his own trick: friends play along.</summary>
    internal static bool GuestIsAtTrick => GuestsMind is { IsAway: true };

    /// <summary>Somebody has them on their back, or is that one: they are neither in each other's way, nor seen beside each other.</summary>
    internal static bool IsCarried(SceneObject who) => GuestsMind?.Carries(who) == true || instance.Alive()?.Carries(who) == true;

    /// <summary>Something of the level carries them.</summary>
    private protected virtual bool Carries(SceneObject who) => false;

    private static Boss_AI? GuestsMind => GameLibrary.bossBlood.Alive()?.Boss.Alive()?.GetComponent<Boss_AI>().Alive();

    /// <summary>Somebody who stands there, and would like something to eat.</summary>
    internal virtual ModelRenderer? Hungry(int turn) => null;

    /// <summary>Something has fallen into the fire that one looks after.</summary>
    internal virtual void Smother(float share) { }

    /// <summary>What would win the third star just now: it shines.</summary>
    public virtual SceneObject? Dare => null;

    /// <summary>Leaves one more thing there to be used, where there are such things.</summary>
    internal virtual Plaything? Put(PlaythingNode row) => null;

    /// <summary>How many times its usual damage a blow counts here.</summary>
    public virtual float WorthOf(CharacterState struck, CharacterState? attacker, SkillNode blow) => 1;

    /// <summary>What a blow that was warned of costs here in the end.</summary>
    /// <param name="damage">What it would cost anywhere.</param>
    /// <param name="isFirst">Later beats of the same mark follow each other too fast to get away.</param>
    public virtual int CostOfWarned(CharacterState struck, CharacterState attacker, int damage, bool isFirst) => damage;

    /// <summary>What has been said here: a joke is told once.</summary>
    internal HashSet<string> Said { get; } = [];

    /// <summary>How many foes have fallen over because another flew into them.</summary>
    public int Toppled { get; internal set; }

    /// <summary>Where there are no stars to win: the sign that stands in their place, and what was done for it.</summary>
    public virtual (string Icon, string Words) Deed => ("trophy", "");

    /// <summary>What the mode has the player collect.</summary>
    public virtual int GetCollectionCount() => 0;

    protected override void OnCreated()
    {
        base.OnCreated();
        instance = this;
        StageManager.Instance.CurStage = this;
        Object.AddComponent<Bodies>().units = agents;
        if (StoryRules.IsStory)
        {
            Object.AddComponent<Bystanders>();
            Object.AddComponent<Air>();
        }

        ThirdCamera.Foes = enemy;
        EffectBase.IsFightOver = false;
        m_MapEditorMode = !string.IsNullOrEmpty(RowOf(GameLibrary.dungeonId)?.mapEditData);
        CallEvery(RecordBattleTime, 0, 1);
    }

    protected override void OnDestroyed()
    {
        StageManager.Instance.CurStage = null;
        ThirdCamera.Foes = null;
        EffectBase.IsFightOver = false;
        Time.Factor = 1;
        Dispose();
        base.OnDestroyed();
    }

    private static SceneNode? RowOf(int level) => Tables.Row<SceneNode>(level);

    private void StartOwnPlaces()
    {
        foreach (var place in Object.GetComponentsBelow<SpawnMonster>())
        {
            place.OnCreatMonster += NoteBoss;
            if (place.Name != "Boss" && !Kind.WaitsForCart && place.isKM)
                place.StartSpawn();
        }
    }
}
