namespace Harbour.Game;

/// <summary>A level of the chapter map.</summary>
public partial class SceneDungeons : SceneBaseManager;

/// <summary>A duel between two bases.</summary>
public partial class SceneMoba1 : SceneBaseManager;

/// <summary>A fight over capture points.</summary>
public partial class SceneTotalPoints : SceneBaseManager;

/// <summary>A cart has to arrive.</summary>
public partial class NewSceneEscort : SceneBaseManager;

/// <summary>Waves run against a wall.</summary>
public partial class SceneTowerDefence : SceneBaseManager;

/// <summary>As much gold as fits into the time.</summary>
public partial class SceneGold : SceneBaseManager;
