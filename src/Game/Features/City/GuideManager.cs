using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Leads a new player through the game, tap by tap.</summary>
public sealed partial class GuideManager
{
    private static GuideManager? instance;

    public static GuideManager Single() => instance ??= new GuideManager();

    /// <summary>Goes on where the player's info words say that the guide stopped.</summary>
    public void InitData() => NotYet.Built("GuideManager.InitData");

    /// <summary>The player has touched something: perhaps what the guide waits for.</summary>
    public void SetObject(SceneObject go) => NotYet.Built("GuideManager.SetObject");
}
