/*
 * Registers a handler for each guild message and copies what the packets say into the shared
 * SocietyManager, from which other code can read it. A handler typically tests Succeeded, replaces
 * the stored list or fields, and may show a tip or ask the server for fresh data. Read, ReadMember
 * and PostOf translate the server's short keys into guild and member records, so the lists and the
 * detailed view agree on their meaning. The activities and the player's own joining or leaving are
 * handled in the other parts of this class.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Takes the server's messages about guilds, and keeps what they tell in <see cref="SocietyManager"/>.</summary>
public sealed partial class CSocietyHandle(CHandleMgr? mgr) : CHandleBase(mgr)
{
    /// <summary>
    /// The values of "type" in the answer to an approval, as ApproveJoinSocietyResult reads them.
    /// </summary>
    private const int Accepted = 1, Refused = 2;
    private const int NoGuilds = 102291, Founded = 102289, Applied = 102288, WaitFor = 102303, LetIn = 102257, Declined = 102302,
        Dissolved = 101974, Left = 101975,
        Removed = 101976, Saved = 101978, Thanks = 102440;

    /// <summary>Guilds on a page of the list.</summary>
    public const int PageSize = 10;

    private static SocietyManager Guild => SocietyManager.Single();

    public override void RegistAllHandle()
    {
        RegistHandle(MessageID.union_query_uncion_list_ret, SocietyListResult);
        RegistHandle(MessageID.union_search_someone_ret, SearchSocietyListResult);
        RegistHandle(MessageID.union_create_someone_ret, CreateSocietyResult);
        RegistHandle(MessageID.union_disband_someone_ret, static packet => Tell(packet, Dissolved));
        RegistHandle(MessageID.union_application_join_ret, ApplicationJoinSocietyResult);
        RegistHandle(MessageID.id_g2c_player_cancel_apply_response, Succeeded);
        // The answer to a request is tested for success first, while the server's own notice on
        // the next line goes straight to TakeApplicants.
        RegistHandle(MessageID.union_query_application_list_ret, static packet => Succeeded(packet) && TakeApplicants(packet));
        RegistHandle(MessageID.union_apply_list_notify, TakeApplicants);
        RegistHandle(MessageID.union_approve_application_ret, ApproveJoinSocietyResult);
        RegistHandle(MessageID.union_exits_someone_ret, static packet => Tell(packet, Left));
        // The chain stops at the first false, so the members are asked for again only after a
        // removal that succeeded.
        RegistHandle(MessageID.union_kickout_someone_ret, static packet => Tell(packet, Removed) && AskForMembers());
        RegistHandle(MessageID.union_change_someone_position_ret, static packet => Succeeded(packet) && AskForMembers());
        RegistHandle(MessageID.union_query_all_member_ret, GetSocietyMemberListResult);
        RegistHandle(MessageID.union_change_some_info_ret, static packet => Tell(packet, Saved));
        RegistHandle(MessageID.union_query_detailed_info_ret, GetSocietyInfoResult);
        RegistHandle(MessageID.union_information_changed_notify, PlayerSocietyInfoUpdate);
        RegistHandle(MessageID.union_query_journal_list_ret, GetSocietyLogInfoResult);
        RegistHandle(MessageID.union_player_donation_info_ret, GetSocietyDonateInfoResult);
        // Donating returns the same fields as the donation query, so the same reader stores them
        // before the thanks are shown.
        RegistHandle(MessageID.union_player_donation_ret, static packet => GetSocietyDonateInfoResult(packet) && Tip(Thanks));
        RegistHandle(MessageID.union_uplevel_info_ret, Succeeded);
        RegistActivities();
    }

    /// <summary>
    /// Returns true, as the string version does, so that a handler can end with a tip and still
    /// report success.
    /// </summary>
    private static bool Tip(int text) => Tip(TI18N.GetLang(text));

    private static bool Tip(string text)
    {
        Control.Tip(text);
        return true;
    }

    /// <summary>
    /// Covers answers that need only a message: the tip appears on success, and a failure gives
    /// false without it.
    /// </summary>
    private static bool Tell(CReadPacket packet, int text) => Succeeded(packet) && Tip(text);

    private static bool AskForMembers()
    {
        CSocietySend.Ask(MessageID.union_query_all_member_req);
        return true;
    }

    /// <summary>
    /// Like Parts, but for the key "item": missing data or a value that is no array gives an empty
    /// sequence, and entries that are not maps are skipped.
    /// </summary>
    private static IEnumerable<JsonMap> Items(CReadPacket packet) =>
        (packet.data?.GetValueOrDefault("item") as Array)?.OfType<JsonMap>() ?? [];

    private static bool SocietyListResult(CReadPacket packet)
    {
        if (!Succeeded(packet))
            return false;
        var data = packet.data!;
        // Cleared only after the success test, so a refused request keeps the guilds already
        // listed.
        Guild.societyList.Clear();
        Guild.playerApplicationSocietyList = Applications(data);
        // Keeps the earlier time when the message has none. ApplicationJoinSocietyResult measures
        // the player's remaining wait against it.
        Guild.CreateSocietyTime = AscertainUtil.TryGetLong(data, "jointime", Guild.CreateSocietyTime);
        // Without an array there are no guilds to show: the list stays empty, the page index keeps
        // its old value and the player is told.
        if (data.GetValueOrDefault("item") is not Array)
            return Tip(NoGuilds);
        Guild.societyList.AddRange(Items(packet).Select(static guild => Read(guild, new SocietyData())));
        // Works out the page from the highest rank received, rounded up: rank 20 gives 29 / 10 = 2
        // and rank 23 gives 32 / 10 = 3. An array without guilds gives 9 / 10 = 0, because
        // DefaultIfEmpty supplies a zero for Max.
        Guild.getSocietyListIndex = (Guild.societyList.Select(static guild => guild.societyRank).DefaultIfEmpty().Max() + PageSize
            - 1) / PageSize;
        return true;
    }

    /// <summary>Where the player has applied. A list that names none is left out of the message.</summary>
    private static int[] Applications(JsonMap data) => AscertainUtil.TryGetIntArr(data, "auj", []) ?? [];

    private static bool SearchSocietyListResult(CReadPacket packet)
    {
        if (!Succeeded(packet))
            return false;
        Guild.searchSocietyList.Clear();
        // A search answers with a single map under "item", not an array. When nothing is found the
        // list stays empty and the packet still counts as handled.
        if (packet.data!.GetValueOrDefault("item") is JsonMap found)
            Guild.searchSocietyList.Add(Read(found, new SocietyData()));
        return true;
    }

    private static bool CreateSocietyResult(CReadPacket packet)
    {
        if (!Succeeded(packet))
            return false;
        Control.ShowGUI(UIPanelID.UIHaveJoinSocietyPanel, EnumOpenUIType.Fullscreen, false, null);
        return Tip(Founded);
    }

    /// <summary>
    /// Tests for a waiting time before Succeeded, so a refusal with at least 1 left to wait shows
    /// that time and returns at once. Any other refusal is left to Succeeded. On success the list
    /// of guilds applied to is replaced by the one in the answer.
    /// </summary>
    private static bool ApplicationJoinSocietyResult(CReadPacket packet)
    {
        // Whoever has to wait wants to know how long.
        if (AscertainUtil.TryGetInt(packet.data, "ret", 0) != 0
            && Guild.CreateSocietyTime - Auxiliary.GetNowTime() is >= 1 and var wait)
        {
            Tip(TI18N.GetLang(WaitFor).Replace("[N]", TimeManager.Instance.GetTimeClockText(wait), StringComparison.Ordinal));
            return false;
        }

        if (!Succeeded(packet))
            return false;
        Guild.playerApplicationSocietyList = Applications(packet.data!);
        return Tip(Applied);
    }

    /// <summary>
    /// Replaces the whole list of applicants. It makes no success test of its own, since the
    /// server's notice comes here directly; a packet without items empties the list.
    /// </summary>
    private static bool TakeApplicants(CReadPacket packet)
    {
        Guild.SocietyApplicationList.Clear();
        foreach (var applicant in Items(packet))
        {
            // Looked up in the hero table further down before a HeroData is built, so an id
            // without an entry gives an empty icon name.
            var hero = AscertainUtil.TryGetInt(applicant, "heroId", 0);
            Guild.SocietyApplicationList.Add(new SocietyApplicationData
            {
                playerId = AscertainUtil.TryGetLong(applicant, "playerId", 0),
                playeName = AscertainUtil.TryGetString(applicant, "name", ""),
                applicationTime = AscertainUtil.TryGetString(applicant, "ct", ""),
                playerLevel = AscertainUtil.TryGetInt(applicant, "level", 0),
                playerPower = AscertainUtil.TryGetLong(applicant, "afc", 0), heroId = hero,
                icon = DatasManager.Instance.GetData<PB_Datas.HeroPbData>(hero) == null ? ""
                : new HeroData(hero).heroSkin?.iconName ?? "",
            });
        }

        return true;
    }

    private static bool ApproveJoinSocietyResult(CReadPacket packet)
    {
        if (!Succeeded(packet))
        {
            // The list that the player sees isn't true any more.
            MessageController.Instance.Send(MessageID.union_query_application_list_req, C2SMessageType.ActiveWait);
            return false;
        }

        // Any other type, or none at all, is accepted without a tip.
        return AscertainUtil.TryGetInt(packet.data, "type", 0) switch
        {
            Accepted => Tip(LetIn),
            Refused => Tip(Declined),
            _ => true,
        };
    }

    private static bool GetSocietyMemberListResult(CReadPacket packet)
    {
        if (!Succeeded(packet))
            return false;
        Guild.societyMemberlist.Clear();
        foreach (var record in Items(packet))
        {
            var member = ReadMember(record);
            // Only the full member list reads the logout time; ReadMember leaves it out because
            // the detailed view shares that method.
            member.logout = AscertainUtil.TryGetLong(record, "logout", 0);
            Guild.societyMemberlist.Add(member);
        }

        return true;
    }

    private static bool GetSocietyInfoResult(CReadPacket packet)
    {
        if (!Succeeded(packet))
            return false;
        // Fills the existing playerSocietyData instead of a new object, so guild and
        // Guild.playerSocietyData are the same record and the changes below show in both.
        var (data, guild) = (packet.data!, Read(packet.data!, Guild.playerSocietyData));
        // The contribution is a long and exp an int, so larger values stop at the top of the
        // range: 3,000,000,000 becomes 2,147,483,647.
        guild.exp = (int)Math.Min(int.MaxValue, guild.contributionValue);
        guild.dayContributionValue = AscertainUtil.TryGetLong(data, "dep", 0);
        Guild.autoallow = AscertainUtil.TryGetInt(data, "autojoin", 0) == 1;
        Guild.mainSocietyMemberList.Clear();
        // AddRange runs the reader once and stores the finished members, so the places set in the
        // next loop stay on the objects in the list.
        Guild.mainSocietyMemberList.AddRange(Items(packet).Select(ReadMember));
        // Places count from 1 here, whereas the index of a log entry starts at 0.
        foreach (var (place, member) in Guild.mainSocietyMemberList.Index())
            member.index = place + 1;
        // The guild's strength is the sum of its members' power. Without members in the message
        // the former sum is kept, not set to zero.
        if (Guild.mainSocietyMemberList.Count > 0)
            guild.allAtk = Guild.mainSocietyMemberList.Sum(static member => member.power);
        return true;
    }

    private static bool GetSocietyLogInfoResult(CReadPacket packet)
    {
        if (!Succeeded(packet))
            return false;
        Guild.societyLogDataList.Clear();
        foreach (var (place, record) in Items(packet).Index())
        {
            // Entries keep the server's order, and index records that order from zero.
            Guild.societyLogDataList.Add(new SocietyLogData
            {
                index = place, beop_name = AscertainUtil.TryGetString(record, "beop_name", ""),
                beop_playerid = AscertainUtil.TryGetLong(record, "beop_playerid", 0),
                op_playerid = AscertainUtil.TryGetLong(record, "op_playerid", 0),
                op_name = AscertainUtil.TryGetString(record, "op_name", ""),
                op_time = AscertainUtil.TryGetLong(record, "op_time", 0),
                op_type = AscertainUtil.TryGetLong(record, "op_type", 0), param = AscertainUtil.TryGetLong(record, "param", 0),
            });
        }

        return true;
    }

    /// <summary>
    /// Serves both the donation query and a donation just made. Counts missing from the message
    /// become zero, and the guild's level is written into the player's own guild record.
    /// </summary>
    private static bool GetSocietyDonateInfoResult(CReadPacket packet)
    {
        if (!Succeeded(packet))
            return false;
        var data = packet.data!;
        Guild.goldDonateCount = AscertainUtil.TryGetInt(data, "bgt", 0);
        Guild.diamondDonateCount = AscertainUtil.TryGetInt(data, "bat", 0);
        Guild.ReddiamondDonateCount = AscertainUtil.TryGetInt(data, "bct", 0);
        Guild.playerSocietyData.societyLevel = AscertainUtil.TryGetInt(data, "lv", 0);
        return true;
    }

    /// <summary>
    /// Writes into the record it is given and returns that same one. Lists pass a new SocietyData
    /// for each guild, the detailed view passes the player's own. A key missing from the message
    /// resets its field to zero or empty text, while fields not named here, such as allAtk, are
    /// left alone.
    /// </summary>
    private static SocietyData Read(JsonMap record, SocietyData guild)
    {
        guild.societyID = AscertainUtil.TryGetLong(record, "ui", 0);
        guild.societyIcon = AscertainUtil.TryGetString(record, "ic", "");
        guild.societyName = AscertainUtil.TryGetString(record, "un", "");
        guild.societyLevel = AscertainUtil.TryGetInt(record, "lv", 0);
        guild.presidentId = AscertainUtil.TryGetLong(record, "ci", 0);
        guild.presidentName = AscertainUtil.TryGetString(record, "cn", "");
        guild.societyCurrentCount = AscertainUtil.TryGetInt(record, "cp", 0);
        guild.societyMaxCount = AscertainUtil.TryGetInt(record, "mp", 0);
        guild.societyManifesto = AscertainUtil.TryGetString(record, "mo", "");
        guild.createTime = AscertainUtil.TryGetString(record, "ct", "");
        guild.contributionValue = AscertainUtil.TryGetLong(record, "ep", 0);
        guild.societyRank = AscertainUtil.TryGetInt(record, "rank", 0);
        guild.minLevel = AscertainUtil.TryGetInt(record, "minlv", 0);
        return guild;
    }

    private static SocietyMemberData ReadMember(JsonMap record)
    {
        // Someone in the member list has to hold some post, so an unknown or missing one is shown
        // as plain Member below. PlayerSocietyInfoUpdate keeps Null instead, since the player may
        // be out of the guild.
        var post = PostOf(record);
        return new SocietyMemberData
        {
            playerId = AscertainUtil.TryGetLong(record, "id", 0), accountId = AscertainUtil.TryGetLong(record, "ac", 0),
            heroid = AscertainUtil.TryGetLong(record, "pt", 0),
            memberIcon = record.ContainsKey("sd")
            ? FerrowUtil.GetIconSpriteNameBySindId(AscertainUtil.TryGetLong(record, "sd", 0)) : "",
            memberName = AscertainUtil.TryGetString(record, "nm", ""),
            societyStatus = post == SocietyStatus.Null ? SocietyStatus.Member : post,
            contributionValue = AscertainUtil.TryGetLong(record, "adn", 0),
            weekContributionValue = AscertainUtil.TryGetLong(record, "wdn", 0),
            state = AscertainUtil.TryGetInt(record, "ol", 0) == 1, level = AscertainUtil.TryGetInt(record, "lv", 0),
            power = AscertainUtil.TryGetLong(record, "afc", 0),
        };
    }

    /// <summary>
    /// Reads a missing post as 0 and turns a number that SocietyStatus does not define into Null,
    /// so callers only meet defined values. The var pattern always matches and merely names the
    /// value for the check.
    /// </summary>
    private static SocietyStatus PostOf(JsonMap? record) =>
        (SocietyStatus)AscertainUtil.TryGetInt(record, "up", 0) is var post && Enum.IsDefined(post) ? post : SocietyStatus.Null;
}
