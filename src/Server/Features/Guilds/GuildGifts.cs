namespace Harbour.Server;

/// <summary>
/// What members give to their guild, which makes it grow. Played ones give something once a day, and count for five.
/// </summary>
internal sealed class GuildGifts : Feature
{
    /// <summary>What a played member is worth to the guild beside the player, who is one.</summary>
    private const int CountsFor = 5;

    /// <summary>What four played members bring in a day, about.</summary>
    public const int UsualOfDay = 1000;

    /// <summary>For who comes back after long, so many days are made up for.</summary>
    private const int MostDays = 60;

    private const int Gold = 1, Diamonds = 2, RedDiamonds = 3;
    private const int GrownNews = 20017;

    public override void Answer(Answers on)
    {
        on.Message(Ask.GuildGifts, static call => Tell(call, Guilds.Need(call).House));
        on.Message(Ask.GiveToGuild, Give);

        // It rises by itself as soon as it can.
        on.Message(Ask.RaiseGuild, static call =>
        {
            Guilds.Need(call);
            throw new Refusal("not_finished");
        });
    }

    /// <summary>What a guild of that level needs to rise.</summary>
    public static long NeededFor(Tables tables, int level) =>
        tables.Rows<LevelRow>("guild").GetValueOrDefault(level)?.GuildExp ?? 0;

    /// <summary>Seconds that somebody who leaves waits for the next guild.</summary>
    public static int WaitAfter(Tables tables, House house) =>
        tables.Rows<LevelRow>("guild").GetValueOrDefault(house.Level)?.GuildQuitCd ?? 0;

    /// <summary>What a neighbour gives on a usual day.</summary>
    public static long UsualOf(long who) => 30 + 10 * (long)(5 * Rankings.Trait(who, 6));

    /// <summary>Books what the neighbours have given since somebody last looked. Each has an hour of the day for it.</summary>
    public static void Reckon(Turn turn, long id, House house)
    {
        var (today, hour) = (turn.Today, turn.Server.Time.GetLocalNow().Hour);
        var (level, given) = (house.Level, 0L);
        foreach (var (who, member) in house.Members)
        {
            if (who == turn.Player || Person.All(turn.Tables).GetValueOrDefault(who) is not { } person)
                continue;
            for (var day = Math.Max(member.Day + 1, today - MostDays); day < today
                || day == today && hour > person.Hours[0]; day++)
            {
                member.Give(day, UsualOf(who));
                given += CountsFor * UsualOf(who);
            }
        }

        Grow(turn, id, house, given);
    }

    private static void Grow(Turn turn, long id, House house, long by)
    {
        var rows = turn.Tables.Rows<LevelRow>("guild");
        house.Filled += by;
        while (rows.TryGetValue(house.Level, out var row) && house.Filled >= row.GuildExp)
        {
            if (!rows.TryGetValue(house.Level + 1, out var next))
            {
                house.Filled = row.GuildExp;
                break;
            }

            house.Filled -= row.GuildExp;
            house.Level++;
            var title = Guilds.TitleOf(turn, id, house);
            Post.Send(turn, "guild_level", things: [.. next.GoldReward ?? [], .. next.DiamondReward ?? []], words: title);
            turn.Tell(Say.News, new Body { ["code"] = GrownNews, ["guild"] = title, ["level"] = house.Level });
            GuildTalk.Mention(turn, "grown", $"{house.Level}");
            Envelopes.HandOut(turn, id, house, Envelopes.NewLevel);
        }
    }

    private static void Give(Call call)
    {
        var ((id, house), kind) = (Guilds.Need(call), call.Asked.Int("arg2"));
        var gift = call.Tables.Rows<Gift>("guild_donate").Values.FirstOrDefault(row =>
            row.Lv == house.Level && KindOf(row) == kind && kind != 0)
            ?? throw new Refusal("wrong_choice");
        if (GivenToday(call, kind) >= gift.Second)
            throw new Refusal("limit_reached");
        call.Ledger.Pay((int)gift.DonateItem[0], gift.DonateItem[1]);
        call.Ledger.Give(gift.RewardItem ?? []);
        call.Ledger.Give([gift.Contribution]);
        call.Of<GuildBook>().Gifts[kind] = GivenToday(call, kind) + 1;
        call.Of<Deeds>()[Deeds.Donations]++;
        house.Members[call.Player].Give(call.Today, gift.Contribution[1]);
        Grow(call, id, house, gift.Contribution[1]);
        GuildTalk.Mention(call, "gift");
        Membership.Honour(call, id, house);
        Tell(call, house);
    }

    private static void Tell(Call call, House house)
    {
        (call.Reply["bgt"], call.Reply["bat"], call.Reply["bct"]) =
            (GivenToday(call, Gold), GivenToday(call, Diamonds), GivenToday(call, RedDiamonds));
        call.Reply["lv"] = house.Level;
    }

    private static int GivenToday(Turn turn, int kind)
    {
        var book = turn.Of<GuildBook>();
        if (book.GiftDay != turn.Today)
            (book.GiftDay, book.Gifts) = (turn.Today, []);
        return book.Gifts.GetValueOrDefault(kind);
    }

    private static int KindOf(Gift gift) =>
        gift.DonateItem[0] switch { Thing.Gold => Gold, Thing.Diamonds => Diamonds, Thing.RedDiamonds => RedDiamonds, _ => 0 };

    private sealed record LevelRow(long GuildExp, int GuildQuitCd, long[][]? GoldReward, long[][]? DiamondReward);

    /// <param name="Second">How often a day.</param>
    /// <param name="Contribution">What the giver gets in seals; the guild learns as much.</param>
    private sealed record Gift(long[] DonateItem, int Second, long[][]? RewardItem, long[] Contribution, int Lv);
}
