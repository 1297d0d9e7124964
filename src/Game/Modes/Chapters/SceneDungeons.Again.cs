using Harbour.Engine;

namespace Harbour.Game;

// Whoever was beaten by the guest himself and tries again at once knows the way: nobody else is on it, and he is there in a moment.
[PerAccount]
public partial class SceneDungeons
{
    /// <summary>The level in which that has just happened.</summary>
    private static int lostTo;

    private bool knowsTheWay;

    private void RememberTheWay() => (knowsTheWay, lostTo) = (lostTo == GameLibrary.dungeonId && StoryRules.WayIsKnown, 0);

    private void NoteDefeat()
    {
        if (HasGuestCome && !GameLibrary.autoMode && GetMCurHeroNotDieCount() == 0)
            lostTo = GameLibrary.dungeonId;
    }

    private bool IsLeftOut(int wave) => CrowdActs.IsLeftOut(GameLibrary.dungeonId, wave) || knowsTheWay && !GameLibrary.autoMode && spwanList.SkipLast(1).Any(place => place.distance == wave);
}
