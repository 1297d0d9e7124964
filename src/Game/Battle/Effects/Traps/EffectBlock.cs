using System.Collections;
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>A wall that opens when its guards are calm. Their places lie below it.</summary>
public partial class EffectBlock : Component, ITriggerListener
{
    private const float Depth = 0.7f;

    /// <summary>Guards that are left, and how many there were.</summary>
    public int count, totalNum;

    /// <summary>What one sees of it.</summary>
    public SceneObject? particle;

    [NotContent] public Action<int>? OnCloseWall;

    /// <summary>A cart has to wait before it.</summary>
    [NotContent] public Action<bool, EffectBlock>? OnCanMoveCarts;

    private List<SpawnMonster> sm = [];

    /// <summary>Counts the guests of the places below it.</summary>
    public void LoadSpawnMonster()
    {
        sm = Object.GetComponentsBelow<SpawnMonster>();
        totalNum = count = sm.Sum(static place => place.monsterCount);
        if (particle == null)
            particle = Object.Find("AirWall2/Animation");
    }

    /// <summary>One more guard has come.</summary>
    public void AddMonsterCount() => count++;

    /// <summary>A guard is calm.</summary>
    public void ChangeCount()
    {
        if (count == 0 || --count > 0)
            return;
        FightSounds.Say("gate-opens");
        StartRoutine(Open());
        OnCloseWall?.Invoke(totalNum);
    }

    /// <summary>Its guards have given up, and only run home: it opens at once.</summary>
    public void LeaveOpen()
    {
        if (!sm.TrueForAll(static place => place.spawnOver))
            return;
        count = Math.Min(count, 1);
        ChangeCount();
    }

    /// <summary>Lets the level's large guest enter.</summary>
    public void TriggerBoss()
    {
        if (SceneBaseManager.instance.Alive()?.bossChuChang is { } entrance && entrance != null)
            entrance.TriggerBoss(-1, "", 0);
    }

    void ITriggerListener.OnTriggerEnter(Collider other)
    {
        if (!BattleUtil.IsCart(other.Object))
            return;
        foreach (var place in sm)
        {
            if (place.Name != "Boss")
                place.StartSpawn();
        }

        if (SceneBaseManager.instance.Alive() is { enemy.Count: > 0 })
            OnCanMoveCarts?.Invoke(false, this);
    }

    private IEnumerator Open()
    {
        if (GetComponent<NavigationObstacle>() is { } obstacle)
            obstacle.Enabled = false;
        for (var sunk = 0f; sunk < Depth && particle != null; sunk += Time.Delta)
        {
            particle.LocalPosition -= new Vector3(0, Time.Delta, 0);
            yield return null;
        }

        if (particle != null)
            particle.Active = false;
        if (GetComponent<BoxCollider>() is { } body)
            body.Enabled = false;
        Enabled = false;
    }
}
