using Harbour.Engine;

namespace Harbour.Game;

/// <summary>How far foes see in the open field: some levels let them see further than their rows say.</summary>
public static class FieldSight
{
    private const float Hall = 6;

    /// <summary>What the present level adds.</summary>
    public static float Added => QvDataNodeTable<SceneNode>.GetSingleton().FindDataByType(GameLibrary.dungeonId)?.addview ?? 0;

    /// <summary>The field has room to lure somebody away from home: they see further, and go back when they were drawn too far.</summary>
    public static bool IsOpen => SceneBaseManager.instance.Alive()?.sceneType is SceneType.KM or SceneType.KV;

    /// <summary>Who has made his entrance at the end of a way comes for the heroes, wherever in the hall they stand.</summary>
    public static float Of(CharacterState unit) =>
        unit.TargetRange + (IsOpen ? Added + (BattleUtil.IsBoss(unit.CharData) ? Hall : 0) : 0);
}
