using Harbour.Engine;

namespace Harbour.Game;

/// <summary>The entrance of a boss.</summary>
public partial class BossChuChang : Component
{
    /// <summary>The place from which the boss comes.</summary>
    public SceneObject? bossobj;
    public bool isWarning;

    /// <summary>Lets the boss enter.</summary>
    /// <param name="type">How; -1 as the level's row says.</param>
    public void TriggerBoss(int type, string name, float distance)
    {
        NotYet.Built("BossChuChang.TriggerBoss");
        if (bossobj.Alive()?.GetComponent<SpawnMonster>() is { } place)
            place.StartSpawn();
    }
}
