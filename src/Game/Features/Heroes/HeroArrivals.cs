using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Heroes who join. Whoever does so at the end of a fight waits for the player at home: the victory comes first.</summary>
[PerAccount]
internal static class HeroArrivals
{
    private static Queue<object?[]> waiting = new();

    /// <summary>Shows a hero, with what the panel wants to know of them.</summary>
    public static void Show(object?[] who)
    {
        if (!GameLibrary.IsMajorOrYwScene())
        {
            waiting.Enqueue(who);
            return;
        }

        if (who is [long hero, _, HeroOrSoul.Hero, ..])
            LineUps.Welcome(hero);
        Control.ShowGUI(UIPanelID.UILottryHeroEffect, EnumOpenUIType.HalfOrChild, false, who);
    }

    /// <summary>Shows who waits. Returns whether anybody does.</summary>
    public static bool ShowNext()
    {
        if (!waiting.TryDequeue(out var who))
            return false;
        Show(who);
        return true;
    }
}
