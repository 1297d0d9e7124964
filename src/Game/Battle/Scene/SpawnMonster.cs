using System.Globalization;
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>A place from which monsters come: at once, after a while, when the hero is near, or one after the other.</summary>
public partial class SpawnMonster : Component
{
    private const int Endless = 999;
    private const float LookSeconds = 0.2f;
    private const float AfterDeath = 2;
    private const float EscapeSeconds = 0.1f;
    private const string FieldOfFollowers = "LGhuangyuan", Follower = "gw_116";
    private const string Arrivals = "Effect/Prefabs/NPC/shuaxin/";

    public delegate void OnCreat(SceneObject go, CharacterData data);

    /// <summary>Somebody has come.</summary>
    [NotContent] public OnCreat? OnCreatMonster;

    /// <summary>The place's number within the level.</summary>
    public int spawnID = 1;

    /// <summary>The monster's row, and how many of them; from 999 on without end.</summary>
    public int spawnQueue, monsterCount = 1;
    public int monsterLevel = 1;
    public float monsterScale = 1, lvlRate = 1;

    /// <summary>It waits until somebody steps here.</summary>
    public SpawnTrigger? trigger;

    /// <summary>It waits until the hero is this near; 0 for at once. Story levels keep the wave's number here.</summary>
    public int distance;

    /// <summary>Seconds before the first, and between two.</summary>
    public float spawnTimer, interval;
    public bool spawnAfterDie;
    public uint groupIndex;
    public int monsterAreaId;
    public SceneObject[]? autos;
    public string effectSign = "";
    public bool isKM = true, isElite, isTP;
    public int spawnDialogid;
    public float fight;

    /// <summary>Whoever comes has always stood there: nothing tells of an arrival.</summary>
    [NotContent] public bool isThere;

    /// <summary>The last has been made.</summary>
    public bool spawnOver;

    /// <summary>The unit made last.</summary>
    public CharacterState? thismCs;

    private LevelConfigsNode? config;

    public MonsterData? monsterData { get; private set; }

    private static SceneType Kind => SceneBaseManager.instance.Alive()?.sceneType ?? SceneType.NONE;

    /// <summary>Begins; what the place waits for is in its fields.</summary>
    public void StartSpawn()
    {
        if (Kind == SceneType.ES)
            spawnTimer = EscapeSeconds;
        if (lvlRate == 0)
            lvlRate = monsterLevel;
        TakeRow();
        if (spawnQueue == 0)
            return;
        if (trigger != null)
            trigger.Triggered += CreatMonster;
        else if (distance > 0 && isKM)
            CallEvery(InvokeCheckDistance, 0, LookSeconds);
        else if (spawnTimer <= 0)
            CreatMonster();
        else if (!isTP)
            CallLater(CreatMonster, spawnTimer);
        else
            CallEvery(InvokeMonster, spawnTimer, interval);
    }

    /// <summary>Nobody comes from here, and the gate doesn't wait for them.</summary>
    public void StayEmpty()
    {
        spawnOver = true;
        for (; monsterCount > 0; monsterCount--)
            Object.Parent?.GetComponent<EffectBlock>()?.ChangeCount();
    }

    public void StopCreatMonster()
    {
        CancelCalls();
        StopAllRoutines();
    }

    /// <summary>Makes one monster, as long as there are some left.</summary>
    public void CreatMonster() => Make(static (scene, data, place) => scene.CreateBattleMonster(data, place, true));

    /// <summary>The same for guests whose health the server keeps.</summary>
    public void CreatMonster(long maxhp, long curhp) => Make((scene, data, place) => scene.CreateBattleMonster(data, place, maxhp, curhp));

    /// <summary>Makes other monsters than its own.</summary>
    public void PropCreatMonster(int id, float lvl, float scale, int count, string sign)
    {
        Become(id, lvl, scale, count, sign);
        CreatMonster();
    }

    public void PropCreatMonster(int id, float lvl, float scale, int count, long maxhp, long curhp, string sign)
    {
        Become(id, lvl, scale, count, sign);
        CreatMonster(maxhp, curhp);
    }

    /// <summary>One more for the road.</summary>
    private void InvokeMonster() => PropCreatMonster(spawnQueue, lvlRate, 1, 1, "");

    private void Become(int id, float lvl, float scale, int count, string sign)
    {
        (lvlRate, monsterScale, spawnQueue, monsterCount, monsterLevel) = (lvl, scale, id, count, (int)lvl);
        if (sign.Length > 0)
            effectSign = sign;
    }

    /// <summary>Levels with a template of their own tell in rows who comes.</summary>
    private void TakeRow()
    {
        if (GameLibrary.dungeonId < LevelNumbers.Supplies || Kind is SceneType.TD or SceneType.MB1 or SceneType.Dungeons_MB1)
            return;
        var key = GameLibrary.dungeonId.ToString(CultureInfo.InvariantCulture) + spawnID.ToString("000", CultureInfo.InvariantCulture);
        config = Tables.Row<LevelConfigsNode>(long.Parse(key, CultureInfo.InvariantCulture));
        if (config is not null)
            (spawnQueue, monsterLevel, lvlRate, monsterScale) = (config.monsterID, (int)config.monsterlvl, config.monsterlvl, config.scale);
    }

    private void InvokeCheckDistance()
    {
        if (distance <= 0 || CharacterManager.player is not { } hero || Vector3.Distance(hero.Position, Object.Position) > distance)
            return;
        distance = 0;
        CancelCalls(InvokeCheckDistance);
        CallLater(CreatMonster, spawnTimer);
    }

    private void Make(Func<SceneBaseManager, MonsterData, SceneObject, CharacterState?> make)
    {
        if (SceneBaseManager.instance.Alive() is not { } scene || !Count())
            return;
        monsterData = new MonsterData(spawnQueue, (int)lvlRate)
        {
            lvlRate = lvlRate, groupIndex = groupIndex, monsterAreaId = monsterAreaId, fight = fight,
        };
        if (monsterData.attrNode is not MonsterAttrNode row)
        {
            GameDebug.LogError($"Not fond monster id {spawnQueue}", DebugLevel.None);
            return;
        }

        monsterData.state = BattleUtil.IsBoss(monsterData) ? Modestatus.Boss : Modestatus.Monster;
        ShowArrival(scene, row);
        thismCs = make(scene, monsterData, Object);
        if (thismCs != null)
            SetUp(thismCs, row);
        if (monsterCount <= 0)
            return;
        if (!spawnAfterDie && interval < Endless)
            CallLater(CreatMonster, interval);
        else if (spawnAfterDie && thismCs != null)
            thismCs.OnDead += _ => CallLater(CreatMonster, interval + AfterDeath);
    }

    private bool Count()
    {
        if (monsterCount >= Endless)
            return true;
        spawnOver |= --monsterCount == 0;
        return monsterCount >= 0;
    }

    private void ShowArrival(SceneBaseManager scene, MonsterAttrNode row)
    {
        if (!string.IsNullOrEmpty(row.effect_sign))
            effectSign = row.effect_sign;
        if (isThere || effectSign.Length == 0)
            return;
        if (scene.enemyModel.TryGetValue(effectSign, out var loaded))
            loaded.Copy(Object);
        else
            Resource.CreateByPool(effectSign, Object, Vector3.Zero, Arrivals);
    }

    private void SetUp(CharacterState unit, MonsterAttrNode row)
    {
        unit.OnDead += Die;
        var scale = config is null && row.model_size > 0 ? row.model_size : monsterScale > 0 ? monsterScale : 1;
        unit.Object.LocalScale = new Vector3(scale);
        unit.Object.LocalAngles = Vector3.Zero;
        if (row.spawnAnimation != 0)
            unit.pm?.PlayInitAnimator();
        unit.Emerge();
        var mind = Minds.OfMonster(unit.Object, monsterData!, Kind);
        (mind.autoPoints, mind.DiaLogID) = (autos, spawnDialogid);
        if (mind is EscoerMonster_AI hunter)
            hunter.IsElite = isElite;
        (unit.RecieveMagicDamage, unit.RecievePhysicDamage) = (BattleKind.Of(Kind).MagicHurts, BattleKind.Of(Kind).BlowsHurt);
        OnCreatMonster?.Invoke(unit.Object, monsterData!);
    }

    /// <summary>The wall before it counts who is calm.</summary>
    private void Die(CharacterState dead)
    {
        if (Object.Parent?.GetComponent<EffectBlock>() is { } wall)
            wall.ChangeCount();
        if (World.Current.SceneName == FieldOfFollowers && dead.CharData?.attrNode?.icon_name == Follower)
            Object.Parent?.GetComponent<BossChuChangField>()?.ChangeCount();
    }
}

/// <summary>Calls the places that wait for it when somebody steps in.</summary>
public class SpawnTrigger : Component, ITriggerListener
{
    /// <summary>It works a single time.</summary>
    public bool once = true;

    public event Action? Triggered;

    void ITriggerListener.OnTriggerEnter(Collider other)
    {
        Triggered?.Invoke();
        SceneBaseManager.instance.Alive()?.ReachTrigger();
        if (once)
            Object.Active = false;
    }
}
