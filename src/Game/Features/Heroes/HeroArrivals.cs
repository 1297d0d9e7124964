using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// Heroes who join. Whoever does so at the end of a fight waits for the player at home: the victory comes first. There they speak
/// for themselves, or else stand on the next level's card.
/// </summary>
[PerAccount]
internal static class HeroArrivals
{
    private static Queue<object?[]> waiting = new();
    private static List<long> unmet = [];

    /// <summary>Those who have joined since the last fight, and whom the player hasn't met.</summary>
    public static IReadOnlyList<long> Unmet => unmet;

    /// <summary>Shows a hero, with what the panel wants to know of them.</summary>
    public static void Show(object?[] who)
    {
        if (!GameLibrary.IsMajorOrYwScene())
        {
            waiting.Enqueue(who);
            return;
        }

        if (who is [long hero, _, HeroOrSoul.Hero, ..])
        {
            LineUps.Welcome(hero);
            if (StoryWay.IsHurried)
            {
                unmet.Add(hero);
                return;
            }
        }

        Control.ShowGUI(UIPanelID.UILottryHeroEffect, EnumOpenUIType.HalfOrChild, false, who);
    }

    /// <summary>Shows who waits. Returns whether anybody does.</summary>
    public static bool ShowNext()
    {
        if (!waiting.TryDequeue(out var who))
            return false;
        if (StoryWay.Awaiting != 0 && who is [long hero, _, HeroOrSoul.Hero, ..])
        {
            LineUps.Welcome(hero);
            unmet.Add(hero);
        }
        else
        {
            Show(who);
        }

        return true;
    }

    /// <summary>They fight along now.</summary>
    public static void Meet() => unmet.Clear();
}
