using Harbour.Engine;

namespace Harbour.Game;

/// <summary>What the guild has to drink, and what works for the player.</summary>
[PerAccount]
public sealed class SocietyDrinks
{
    private static SocietyDrinks? instance;

    /// <summary>The drinks on the shelf.</summary>
    public List<int> alcoholList = [];

    /// <summary>What the player has drunk last; see <see cref="Left"/>.</summary>
    public WineNode? winenode;

    /// <summary>Drinks that the player had today.</summary>
    public int DrinkCount;

    public bool FirstFree => DrinkCount == 0;

    /// <summary>Seconds for which it still works.</summary>
    public long Left => winenode is { } drink
        ? Math.Max(0, SocietyManager.Single().playerSocietyData.restTiem + drink.time - Auxiliary.GetNowTime()) : 0;

    /// <summary>Diamonds for the next one.</summary>
    public int Price =>
        FirstFree ? 0 : (Tables.Row<GuildNode>(SocietyManager.Single().playerSocietyData.societyLevel)?.expense ?? [])
        .LastOrDefault(row =>
            row is [var first, var last, _, _, ..] && first <= DrinkCount && (last == 0 || last >= DrinkCount))?[3] ?? 0;

    public static SocietyDrinks Single() => instance ??= new SocietyDrinks();

    /// <summary>Somebody has drunk it at that time.</summary>
    public void Take(int drink, long since) =>
        (winenode, SocietyManager.Single().playerSocietyData.restTiem) = (Tables.Row<WineNode>(drink), since);
}
