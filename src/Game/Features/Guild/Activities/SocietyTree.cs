using Harbour.Engine;

namespace Harbour.Game;

public enum FrultState { None, Growing, Mature }

/// <summary>A fruit on the player's branches of the guild's tree.</summary>
/// <param name="index">Its place on the tree.</param>
/// <param name="rarity">From 1 to 4, the finest.</param>
/// <param name="seconds">Until it is ripe.</param>
public sealed class TreeFrultClass(int index, int rarity, long seconds)
{
    public int index = index, rarity = rarity;

    /// <summary>When it is ripe, in seconds since 1970.</summary>
    private readonly long ripe = Auxiliary.GetNowTime() + seconds;

    public long time => Math.Max(0, ripe - Auxiliary.GetNowTime());

    public FrultState state => time > 0 ? FrultState.Growing : FrultState.Mature;

    public GuildTreeNode1? Row => Tables.Row<GuildTreeNode1>(rarity);

    /// <summary>What is in it.</summary>
    public IEnumerable<ItemData> award =>
        (Row?.dropItem ?? []).OfType<int[]>().Select(static thing => new ItemData(thing[0]) { Count = thing[1] });
}

/// <summary>What the server told of the guild's tree.</summary>
[PerAccount]
public sealed class SocietyTree
{
    private const int FreeSwaps = 11;

    private static SocietyTree? instance;

    public List<TreeFrultClass> FrultClassList = [];

    /// <summary>Free and paid swaps that were made today.</summary>
    public int _freerefreshCount, _diamondrefreshCount;

    /// <summary>What the guild has given today, and how much makes everybody's fruit the finest.</summary>
    public int Given, Wanted;

    /// <summary>Who has given most this week, and how much.</summary>
    public List<(string Name, int Count)> Givers = [];

    /// <summary>Free swaps a day.</summary>
    public int freerefreshCount => (int)(Tables.Row<ParameterNode>(FreeSwaps)?.parameter_value ?? 0);

    public int FreeLeft => Math.Max(0, freerefreshCount - _freerefreshCount);

    /// <summary>Diamonds for the next swap; 0 while swaps are free.</summary>
    public int need => FreeLeft == 0 && Tables.Row<ResetLaterNode>(1)?.fruit_refresh_pay is { Length: > 0 } prices
        ? (int)prices[Math.Min(_diamondrefreshCount, prices.Length - 1)] : 0;

    /// <summary>Seconds until all is ripe.</summary>
    public long time => FrultClassList.Select(static fruit => fruit.time).DefaultIfEmpty().Max();

    public static SocietyTree Single() => instance ??= new SocietyTree();
}
