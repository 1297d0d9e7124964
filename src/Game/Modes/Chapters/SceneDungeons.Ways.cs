namespace Harbour.Game;

// Between two fights nobody dawdles.
public partial class SceneDungeons
{
    /// <summary>With no foe within so many paces heroes run, so many times as fast as they fight.</summary>
    private const float Clear = 6.5f, Haste = 1.7f, HastySteps = 1.35f;

    /// <summary>From this chapter on what a level was before is measured by those who have caught their breath on the way.</summary>
    private const int BeforeTuned = 400;

    private static bool HasHaste => GameLibrary.dungeonId < AfterStory && (GameLibrary.dungeonId < BeforeTuned || GameLibrary.dungeonId % 2 == 1);

    private void KeepPace()
    {
        if (!HasHaste || Steered is not { isDie: false } leader)
            return;
        var isClear = !isDungeonsEnd && !enemy.Exists(foe => BattleUtil.IsTargeted(leader, foe, Clear));
        foreach (var hero in mCurHero)
            (hero.Haste, hero.animSpeed) = isClear ? (Haste, HastySteps) : (1, 1);
    }
}
