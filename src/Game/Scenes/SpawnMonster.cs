using Harbour.Engine;

namespace Harbour.Game;

/// <summary>A place from which monsters come.</summary>
public abstract partial class SpawnMonster : Component
{
    /// <summary>The monster's row, and how many of them.</summary>
    public int spawnQueue, monsterCount = 1;
    public int spawnID = 1, monsterLevel = 1;
    public float monsterScale = 1, lvlRate = 1;

    /// <summary>It waits until the hero is this near; 0 for at once.</summary>
    public int distance;
    public uint groupIndex;

    public void StartSpawn() => NotYet.Built("SpawnMonster.StartSpawn");

    public void StopCreatMonster() => NotYet.Built("SpawnMonster.StopCreatMonster");
}
