using Harbour.Engine;

namespace Harbour.Game;

/// <summary>A wall that opens when its guards are calm.</summary>
public partial class EffectBlock : Component
{
    /// <summary>Guards that are left.</summary>
    public int count;

    [NotContent] public Action<int>? OnCloseWall;

    /// <summary>Counts the places behind it, whose guests guard it.</summary>
    public void LoadSpawnMonster() => count = Object.GetComponentsBelow<SpawnMonster>().Sum(static place => place.monsterCount);

    /// <summary>A guard is calm.</summary>
    public void ChangeCount()
    {
        if (--count == 0)
            NotYet.Built("opening walls");
    }
}
