using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// Whoever was beaten by the guest himself and tries again at once begins at his door, and meets nobody else. Where nobody comes to the level's first place one begins before the next.
[PerAccount]
public partial class SceneDungeons
{
    /// <summary>The level in which that has just happened.</summary>
    private static int lostTo;

    /// <summary>It lies so far before where he comes in, along the way; and whoever begins before a crowd sees it whole.</summary>
    private const float HisDoor = 5.5f, BeforeCrowd = 5;

    private bool knowsTheWay;

    /// <summary>How late the guest came there, and so much of that who begins at his door has been spared: it counts all the same. Nobody wins a race by losing.</summary>
    private static int cameAfter;
    private int spared;

    protected override int KnownWay => spared;

    private void RememberTheWay() => (knowsTheWay, lostTo) = (lostTo == GameLibrary.dungeonId && StoryRules.WayIsKnown, 0);

    /// <summary>Nobody walks through what they know, or where nobody is: one begins before whoever comes first.</summary>
    private void BeginBeforeTheFirst()
    {
        var first = knowsTheWay ? spwanList.LastOrDefault() : IsLeftOut(1) && RowsOf<BoxMonsterNode>(static row => row.sceneId == GameLibrary.dungeonId) is [] ? spwanList.SkipLast(1).Where(place => !IsLeftOut(place.distance)).MinBy(static place => place.distance) : null;
        if (first == null || GameLibrary.autoMode || !StoryRules.IsEarly || CharacterManager.GetOrCreate().autos is not { Length: > 1 } way || mCurHero is not [var leader, ..])
            return;
        var goal = first.Object.Position;
        var passed = knowsTheWay ? way.Length - 1 : way.Count(point => Vector3.Distance(point.Position, way[0].Position) < Vector3.Distance(goal, way[0].Position));
        if (BackAlong(knowsTheWay ? way : [.. way[..passed], first.Object], knowsTheWay ? HisDoor : BeforeCrowd) is not { } door)
            return;
        CharacterManager.GetOrCreate().autos = way[Math.Min(passed, way.Length - 1)..]; // the arrow leads there, and not back to where the way begins
        var step = door - leader.Object.Position;
        foreach (var hero in mCurHero)
        {
            hero.Object.Position = Navigation.Nearest(hero.Object.Position + step, out var ground, 2) ? ground : hero.Object.Position + step;
            hero.Object.FaceTo(goal);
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
