using BattleCore;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// Runs the battle of a scene; each kind of battle has its own. This file has its life; units, placing, clock, stars and settlement
/// lie beside it, and what only single battles answer otherwise.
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

    /// <summary>What has been said here: a joke is told once.</summary>
    internal HashSet<string> Said { get; } = [];

    /// <summary>How many foes have fallen over because another flew into them.</summary>
    public int Toppled { get; internal set; }

    protected override void OnCreated()
    {
        base.OnCreated();
        instance = this;
        StageManager.Instance.CurStage = this;
        Object.AddComponent<Bodies>().units = agents;
        if (StoryRules.IsStory)
        {
            Object.AddComponent<Bystanders>();
            Object.AddComponent<Benches>();
            Object.AddComponent<Air>();
            Object.AddComponent<LooseThings>();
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
