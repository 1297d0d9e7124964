using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// Whoever was beaten by the guest himself and tries again at once begins at his door, and meets nobody else.
[PerAccount]
public partial class SceneDungeons
{
    /// <summary>The level in which that has just happened.</summary>
    private static int lostTo;

    /// <summary>It lies so far before where he comes in, along the way.</summary>
    private const float HisDoor = 5.5f;

    private bool knowsTheWay;

    /// <summary>How late the guest came there, and so much of that who begins at his door has been spared: it counts all the same. Nobody wins a race by losing.</summary>
    private static int cameAfter;
    private int spared;

    protected override int KnownWay => spared;

    private void RememberTheWay() => (knowsTheWay, lostTo) = (lostTo == GameLibrary.dungeonId && StoryRules.WayIsKnown, 0);

    private void BeginAtHisDoor()
    {
        if (!knowsTheWay || GameLibrary.autoMode || !StoryRules.IsEarly || CharacterManager.GetOrCreate().autos is not { Length: > 1 } way || BackAlong(way, HisDoor) is not { } door || mCurHero is not [var first, ..])
            return;
        CharacterManager.GetOrCreate().autos = way[^1..]; // the arrow leads there, and not back to where the way begins
        var hall = spwanList[^1].Object.Position;
        var step = door - first.Object.Position;
        foreach (var hero in mCurHero)
        {
            hero.Object.Position = Navigation.Nearest(hero.Object.Position + step, out var ground, 2) ? ground : hero.Object.Position + step;
            hero.Object.FaceTo(hall);
        }
    }

    private void NoteArrival() => (cameAfter, spared) = knowsTheWay && !GameLibrary.autoMode ? (cameAfter, Math.Max(0, cameAfter - Clock)) : (Clock, 0);

    private void NoteDefeat()
    {
        if (HasGuestCome && !GameLibrary.autoMode && GetMCurHeroNotDieCount() == 0)
            lostTo = GameLibrary.dungeonId;
    }

    private bool IsLeftOut(int wave) => CrowdActs.IsLeftOut(GameLibrary.dungeonId, wave) || knowsTheWay && !GameLibrary.autoMode && spwanList.SkipLast(1).Any(place => place.distance == wave);
}
