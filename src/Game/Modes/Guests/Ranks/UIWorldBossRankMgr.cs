/*
 * Asks the server for a guest's ranking or for one helper's deeds, and turns the answers into rows
 * for two panels. SendInfo notes the tab and the guest in static fields before it asks, and
 * WorldBossRankHandle reads them back when the list arrives. The list panel gets SendInfo as its
 * tab callback, so a change of tab sends a new request, and a tap on a row leads to
 * SendGetRankDetailInfo. Both handlers return false, and show nothing, when the answer is a
 * refusal or there is no UiRoot.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>A hero in somebody's team.</summary>
public sealed class RankHeroList
{
    public long iconId1;
    public int lv, star, iconIdFrame;
}

/// <summary>Somebody who has helped with a guest, and how.</summary>
public sealed class WorldBossRankData
{
    public int currentRank, playerId, playerLv, currentBossId;
    public string name = "", unionName = "";
    /// <summary>
    /// The list answer fills only totalDamage; the two others, like the hero lists and unionName,
    /// come with the detail answer.
    /// </summary>
    public long totalDamage, oneDamage, twoDamage;
    public List<ItemData> rewardGoodsList = [];
    public List<RankHeroList> oneDamageHeroList = [], twoDamageHeroList = [];
}

/// <summary>Who has done most to a guild's or a team's guest.</summary>
public sealed class SocieytBossDps
{
    public int index;
    public long Dps;
    public int playerid;
    public string name = "";
}

/// <summary>The best helpers with each guest of the town, and how they did it.</summary>
[PerAccount]
public sealed class UIWorldBossRankMgr : CHandleBase
{
    private const int MostRanks = 50, TeamSize = 3;

    /// <summary>
    /// The position in this table is the number of the tab, so its order has to match the tabs of
    /// the panel.
    /// </summary>
    private static readonly int[] Guests = [20100, 20200, 20300];

    private static UIWorldBossRankMgr? instance;
    private static UIWorldBossRankCall? view;
    private static UIWroldBossRankDetailCall? detail;
    private static int currentIndex, currentBossId;

    /// <summary>
    /// The instance made last is the one that Instance() hands out.
    /// </summary>
    public UIWorldBossRankMgr(CHandleMgr? mgr) : base(mgr) => instance = this;

    public static UIWorldBossRankMgr Instance() => instance ??= new UIWorldBossRankMgr(null);

    public override void RegistAllHandle()
    {
        RegistHandle(MessageID.pve_worldboss_rank_list_ret, WorldBossRankHandle);
        RegistHandle(MessageID.pve_worldboss_rank_info_ret, WorldBossRankDetailHandle);
    }

    /// <summary>Opens the list of a guest, by its tab.</summary>
    public void SendInfo(int index)
    {
        currentIndex = index;
        // A tab outside the table yields 0, which fails the pattern, so the guest chosen before
        // stays: tab 1 gives 20200, tab 3 changes nothing.
        currentBossId = Guests.ElementAtOrDefault(index) is > 0 and var guest ? guest : currentBossId;
        MessageController.Instance.Send(MessageID.pve_worldboss_rank_list_req, new JsonMap { ["arg1"] = currentBossId },
            C2SMessageType.Active);
    }

    public static void SendGetRankDetailInfo(int bossid, int playerid, int rank) =>
        MessageController.Instance.Send(MessageID.pve_worldboss_rank_info_req,
        new JsonMap { ["arg1"] = bossid, ["arg2"] = playerid, ["arg3"] = rank }, C2SMessageType.Active);

    /// <summary>
    /// An answer without "ret" counts as 0 and so as accepted.
    /// </summary>
    private static bool IsRefused(CReadPacket packet) => AscertainUtil.TryGetInt(packet.data, "ret", 0) != 0;

    /// <summary>
    /// Rows are looked up by the keys "1", "2" and so on up to the limit, which gives them in
    /// numeric order whatever the order of the map. Gaps are skipped: keys 1, 2 and 4 yield three
    /// rows. Without a map under the key the result is empty.
    /// </summary>
    private static IEnumerable<JsonMap> Numbered(JsonMap data, string key, int most) =>
        data.GetValueOrDefault(key) is JsonMap rows
        ? Enumerable.Range(1, most).Select(at => rows.GetValueOrDefault($"{at}")).OfType<JsonMap>() : [];

    private bool WorldBossRankHandle(CReadPacket packet)
    {
        if (IsRefused(packet) || UiRoot.Current == null)
            return false;
        // Each row is stamped with the guest asked for last, since the detail request needs its
        // number. Reward pairs with fewer than two numbers, and goods that yield no ItemData, are
        // left out.
        var rows = Numbered(packet.data!, "rInfo", MostRanks).Select(static row => new WorldBossRankData
        {
            playerId = AscertainUtil.TryGetInt(row, "playerId", 0), totalDamage = AscertainUtil.TryGetLong(row, "damage", 0),
            playerLv = AscertainUtil.TryGetInt(row, "level", 0), name = AscertainUtil.TryGetString(row, "name", ""),
            currentRank = AscertainUtil.TryGetInt(row, "rank", 0), currentBossId = currentBossId,
            rewardGoodsList = [.. (AscertainUtil.TryGetTwoIntArray(row, "item", null) ?? [])
                .Where(static pair => pair is { Length: > 1 })
                .Select(static pair => GoodsDataOperation.Instance.SetItemDataByIdAndCount(pair![0], pair[1], ""))
                .OfType<ItemData>()],
        }).ToList();
        // The back button destroys the panel's object but leaves this field set, so the object is
        // checked as well before the panel is used again.
        if (view is null || view.gameObject == null)
            view = new UIWorldBossRankCall(UiRoot.Current.Object, SendInfo);
        view.SetRankItemData(rows, currentIndex);
        return true;
    }

    private static bool WorldBossRankDetailHandle(CReadPacket packet)
    {
        if (IsRefused(packet) || UiRoot.Current == null)
            return false;
        var told = packet.data!;
        var helper = new WorldBossRankData
        {
            playerId = AscertainUtil.TryGetInt(told, "id", 0), name = AscertainUtil.TryGetString(told, "nm", ""),
            currentRank = AscertainUtil.TryGetInt(told, "rk", 0), oneDamage = AscertainUtil.TryGetLong(told, "ond", 0),
            twoDamage = AscertainUtil.TryGetLong(told, "twd", 0), totalDamage = AscertainUtil.TryGetLong(told, "dm", 0),
            unionName = AscertainUtil.TryGetString(told, "un", ""), oneDamageHeroList = TeamOf(told, "one"),
            twoDamageHeroList = TeamOf(told, "two"),
        };
        // The panel shows the first team on top, so damage and heroes change places together: 300
        // and 500 become 500 and 300, each still with its own heroes.
        if (helper.oneDamage < helper.twoDamage)
        {
            (helper.oneDamage, helper.twoDamage) = (helper.twoDamage, helper.oneDamage);
            (helper.oneDamageHeroList, helper.twoDamageHeroList) = (helper.twoDamageHeroList, helper.oneDamageHeroList);
        }

        if (detail is null || detail.gameObject == null)
            detail = new UIWroldBossRankDetailCall(UiRoot.Current.Object);
        detail.SetRankDetailData(helper);
        return true;
    }

    /// <summary>
    /// Reads up to three numbered places and drops those without an "id", so a team may have fewer
    /// heroes or none.
    /// </summary>
    private static List<RankHeroList> TeamOf(JsonMap told, string key) =>
    [
        .. Numbered(told, key, TeamSize).Where(static hero => hero.ContainsKey("id")).Select(static hero => new RankHeroList
        {
            iconId1 = AscertainUtil.TryGetLong(hero, "id", 0), lv = AscertainUtil.TryGetInt(hero, "lv", 0),
            star = AscertainUtil.TryGetInt(hero, "st", 0), iconIdFrame = AscertainUtil.TryGetInt(hero, "gd", 0),
        }),
    ];
}
