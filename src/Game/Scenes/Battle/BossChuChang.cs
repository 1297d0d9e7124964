using Harbour.Engine;

namespace Harbour.Game;

/// <summary>The entrance of a boss.</summary>
public partial class BossChuChang : Component, ITriggerListener
{
    /// <summary>The place from which the boss comes.</summary>
    public SceneObject? bossobj;
    public bool isWarning;

    private bool hasEntered;

    /// <summary>Lets the boss enter, once.</summary>
    /// <param name="type">How; -1 as the level's row says.</param>
    public void TriggerBoss(int type, string name, float distance)
    {
        if (hasEntered)
            return;
        hasEntered = true;
        NotYet.Built("BossChuChang.TriggerBoss");
        if (bossobj.Alive()?.GetComponent<SpawnMonster>() is { } place)
            (place.distance, place.isKM) = (0, false);
        bossobj.Alive()?.GetComponent<SpawnMonster>()?.StartSpawn();
    }

    void ITriggerListener.OnTriggerEnter(Collider other)
    {
        if (other.Object.Tag == "Player")
            TriggerBoss(-1, "", 0);
    }
}
