using System.Numerics;
using Harbour.Engine;
using Harbour.Game;

namespace Harbour.Client;

// Who comes along to a fight.
internal sealed partial class Follower
{
    private const int TeamSize = 6, InFront = 3;

    /// <summary>Of strength, of skill, of wit.</summary>
    private static readonly int[] Kinds = [1, 3, 2];

    /// <summary>Those who were asked into the line-up; who still isn't in it had no room.</summary>
    private HashSet<long> asked = [];

    /// <summary>Levels before which one has looked at the line-up since.</summary>
    private HashSet<string> linedUp = [];

    private bool isClearing, hasCleared;
    private int swaps;

    /// <summary>Those who are worth looking after: the strongest, as many as a line-up takes.</summary>
    internal static IEnumerable<HeroData> Best => playerData.GetInstance().herodataList.OrderByDescending(static hero => hero.fc).Take(TeamSize);

    /// <summary>Chooses who comes along, if that is asked.</summary>
    internal void ChooseTeam()
    {
        for (var looks = 5 * TeamSize; looks > 0 && Driver.Find("UIEmbattle") is not null; looks--)
        {
            driver.Pass(ReadingSeconds);
            if (LineUp() is { } next)
                driver.Touch(next.Point);
        }
    }

    /// <summary>The strongest come along: as long as there is room, then in place of who is weaker.</summary>
    private (string What, Vector2 Point)? LineUp()
    {
        if (Driver.Find("UIEmbattle") is not { } page)
            return null;
        var rows = page.GetComponentsBelow<EmbattleListItem>().Where(static row => row.IsActiveAndEnabled && row.heroData is not null && row.deadSprite is not { Object.Active: true }).ToArray();
        var wanted = Team().Select(static hero => hero.id).ToArray();
        var weakest = rows.Where(static row => row.heroData!.isPlay).OrderBy(row => wanted.Contains(row.heroData!.id)).ThenBy(static row => row.heroData!.fc).FirstOrDefault();
        var next = wanted.Select(id => Array.Find(rows, row => row.heroData!.id == id && !row.heroData.isPlay)).FirstOrDefault(static row => row is not null)
            ?? (rows.Count(static row => row.heroData!.isPlay) < InFront ? rows.Where(row => !row.heroData!.isPlay && !asked.Contains(row.heroData.id)).MaxBy(static row => row.heroData!.fc) : null);
        if (!isClearing && next is not null && !asked.Contains(next.heroData!.id) && Driver.FreePoint(next.icon.Object) is { } come)
        {
            asked.Add(next.heroData.id);
            return ($"UIEmbattle: {next.heroData.id} comes", come);
        }

        // Who was asked and isn't there had no room.
        if (!isClearing && next is not null && weakest is not null && swaps < TeamSize && !wanted.Contains(weakest.heroData!.id) && Driver.FreePoint(weakest.icon.Object) is { } go)
        {
            swaps++;
            asked.Remove(next.heroData!.id);
            return ($"UIEmbattle: {weakest.heroData.id} goes", go);
        }

        // Whoever is put in takes the first free place: to have the right ones in front, all leave once.
        isClearing |= !hasCleared && !IsInOrder(page);
        if (isClearing && weakest is not null && Driver.FreePoint(weakest.icon.Object) is { } leave)
        {
            hasCleared = true;
            asked.Remove(weakest.heroData!.id);
            return ($"UIEmbattle: {weakest.heroData.id} waits", leave);
        }

        if (isClearing)
        {
            (isClearing, asked) = (false, []);
            return null;
        }

        if (Driver.FreePoint(Ready) is not { } point)
            return null;
        (swaps, asked, hasCleared) = (0, [], false);
        return (Ready, point);
    }

    /// <summary>The strongest, and in front somebody of each kind: three who all stand before a boss fall together.</summary>
    private static HeroData[] Team()
    {
        var best = Best.ToArray();
        var front = Kinds.Select(kind => Array.Find(best, hero => hero.node?.types == kind)).OfType<HeroData>().ToArray();
        return [.. front, .. best.Except(front)];
    }

    private static bool IsInOrder(SceneObject page)
    {
        var team = page.GetComponentsBelow<FormationHeroIconItem>().Where(static place => place.IsActiveAndEnabled).Select(static place => place.heroData).OfType<HeroData>().ToArray();
        return team.Length <= InFront || Team().Take(InFront).All(hero => Array.Exists(team[..InFront], other => other.id == hero.id));
    }

    private bool IsBadlyLinedUp() => Driver.Find("SceneEntry") is { } level && !linedUp.Contains(Driver.Read(LevelName)) && !IsInOrder(level);
}
