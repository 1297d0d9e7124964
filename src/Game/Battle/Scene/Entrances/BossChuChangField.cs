using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Lets a boss rise in the open field once enough of its followers are down.</summary>
public sealed class BossChuChangField : Component
{
    /// <summary>Followers that still stand.</summary>
    public int count = 3;

    /// <summary>The boss's effect.</summary>
    public string queue = "";

    /// <summary>A follower is down.</summary>
    public void ChangeCount()
    {
        if (count == 0 || --count > 0 || Resource.CreatPrefabs(queue, null, Object.Position, SceneBaseManager.Entrances) == null)
            return;
        GameLibrary.isBossChuChang = true; // until the effect's life is over
        CharacterManager.instance.Alive()?.PlayerStop();
        Scenery.Current.HasFog = false;
    }
}
