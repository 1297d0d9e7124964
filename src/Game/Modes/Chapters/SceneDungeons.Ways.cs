namespace Harbour.Game;

// From ground to ground heroes run.
public partial class SceneDungeons
{
    /// <summary>From this chapter on what a level was before is measured by those who have caught their breath on the way.</summary>
    private const int BeforeTuned = 400;

    private static bool HasHaste => GameLibrary.dungeonId < AfterStory && (GameLibrary.dungeonId < BeforeTuned || GameLibrary.dungeonId % 2 == 1);

    private void KeepPace()
    {
        if (HasHaste && Steered is { isDie: false } leader)
            KeepPace(mCurHero, leader);
    }
}
