namespace Harbour.Game;

/// <summary>The battle that teaches a new player.</summary>
public partial class SceneNewbieGuide : SceneBaseManager
{
    /// <summary>The running one; null outside of it.</summary>
    public static new SceneNewbieGuide? instance;
}
