namespace Harbour.Game;

public sealed partial class playerData
{
    public readonly SingnData singnData = new();
}

/// <summary>What the server says of the player's stamps and meals.</summary>
public sealed class SingnData
{
    /// <summary>This month's stamps; null before the page was opened.</summary>
    public DailySigninInfo? SignInfo;

    /// <summary>Null before the welfare pages were opened.</summary>
    public WelfareInfo? WelfareInfo;
}

/// <summary>The stamps of a month.</summary>
public sealed class DailySigninInfo(JsonMap reply)
{
    private const int Boxes = 6;

    /// <summary>The server's date, and that of the last stamp: 20260301.</summary>
    public readonly int Today = AscertainUtil.TryGetInt(reply, "today", 0);

    public int Date = AscertainUtil.TryGetInt(reply, "sign_date", 0);

    /// <summary>Stamps of this month, and how many of them were made up for.</summary>
    public int SignCount = AscertainUtil.TryGetInt(reply, "sign_count", 0);

    public int ResignCount = AscertainUtil.TryGetInt(reply, "resign_count", 0);

    /// <summary>Boxes that were opened.</summary>
    public readonly List<bool> AccumSignStatusList = WelfareInfo.Bits(AscertainUtil.TryGetInt(reply, "accum_reward", 0), Boxes);

    /// <summary>Whose rewards count: the number of the month.</summary>
    public readonly string Month = AscertainUtil.TryGetString(reply, "months", "");

    /// <summary>The card of the hero whose tokens the month gives.</summary>
    public readonly long ShowHeroId = AscertainUtil.TryGetLong(reply, "heroId", 0);

    public bool IsSignedToday => Date == Today;

    public int DayOfMonth => Today % 100;
}

/// <summary>What the player has bought and eaten.</summary>
public sealed class WelfareInfo(JsonMap reply)
{
    private const int Meals = 3, Packs = 3;

    private const char Separator = '|';

    /// <summary>Packs that were bought today.</summary>
    public readonly List<bool> GiftPackStatus = Bits(AscertainUtil.TryGetInt(reply, "gift_pack", 0), Packs);

    /// <summary>Meals that were eaten today.</summary>
    public readonly List<bool> AddStrengthStatus = Bits(AscertainUtil.TryGetInt(reply, "add_strength", 0), Meals);

    /// <summary>Levels for which the fund has paid; null without the fund.</summary>
    public readonly HashSet<int>? GrowFundStatus = ReadFund(AscertainUtil.TryGetString(reply, "grow_fund", ""));

    internal static List<bool> Bits(int word, int count) => [.. Enumerable.Range(0, count).Select(at => (word >> at & 1) != 0)];

    private static HashSet<int>? ReadFund(string text) =>
        text.Length == 0 ? null : text == "1" ? [] : [.. text.Split(Separator).Select(FerrowUtil.StringToInt)];
}
