namespace Harbour.Game;

/// <summary>Runs the battle of a scene; each kind of battle has its own.</summary>
public partial class SceneBaseManager : BattleCore.Stage
{
    /// <summary>The running battle's; null outside battles.</summary>
    public static SceneBaseManager? instance;

    public SceneType sceneType { get; set; }
}
