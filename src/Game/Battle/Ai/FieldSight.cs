using Harbour.Engine;

namespace Harbour.Game;

/// <summary>What a level says of its field: how far foes see there, and whether one falls off its edge.</summary>
public static class FieldSight
{
    private const float Hall = 6;

    /// <summary>What the present level adds.</summary>
    public static float Added => Level?.addview ?? 0;

    /// <summary>How far below its ground the water lies into which one can fall; 0 where one can't.</summary>
    public static float Below => Level?.below ?? 0;

    /// <summary>The field has room to lure somebody away from home: they see further, and go back when they were drawn too far.</summary>
    public static bool IsOpen => SceneBaseManager.instance.Alive()?.sceneType is SceneType.KM or SceneType.KV;

    private static SceneNode? Level => Tables.Row<SceneNode>(GameLibrary.dungeonId);

    /// <summary>
    /// Who waits at the end of a way comes for the heroes wherever in the hall they stand. Large guests, who have a show of their own,
    /// wait until they are met.
    /// </summary>
    public static float Of(CharacterState unit) =>
        unit.TargetRange + (IsOpen ? Added + (BattleUtil.IsBoss(unit.CharData) && Level is { BossMeets: true } ? Hall : 0) : 0);
}
