using Harbour.Engine;

namespace Harbour.Game;

/// <summary>A match between two bases with their towers.</summary>
public abstract partial class SceneMobaBase : SceneBaseManager
{
    /// <summary>The level and strength of the player's first hero: the match measures its monsters by them.</summary>
    public int matchingLevel;
    public float matchingCombat;
}

/// <summary>A duel between two bases.</summary>
public partial class SceneMoba1 : SceneMobaBase
{
    public CharacterState? CampRed, CampBlue, TowerRed, TowerBlue;
    public SceneObject? HomeRed, HomeBlue, enemyBornPos;
    public SceneObject[] matesPos = [];
}

/// <summary>A fight over capture points.</summary>
public partial class SceneTotalPoints : SceneBaseManager
{
    public SceneObject? red_Tower, blue_Tower;
}
