/*
 * Handles the messages about energy, friendly-fight records, followed players, online state and
 * player cards. Each handler first updates the shared model, or the card record in playerData, and
 * then tells the view concerned, if it is open. Closed views are skipped, since Open gives null
 * for them. Apart from commonQueryPlayerInfoRet, which gets the raw packet, the handlers run
 * inside Take, which catches their FormatException and updates the badges afterwards.
 */
using Harbour.Engine;
using PB_Datas;

namespace Harbour.Game;

// What friends do for each other: energy, fights, and news of whom the player follows.
public sealed partial class CFriendHandle
{
    private const int Follow = 102244, Unfollow = 102245;

    /// <summary>
    /// Energy was collected or given; after a refusal, too, the server tells how often the player can still collect.
    /// </summary>
    private static bool GetOrGivePower(JsonMap data)
    {
        // This comes before the check of "ret", because a refusal carries the count too. That is
        // why the handler is registered with isRefusedToo and tests the code itself.
        TakeCollectionsLeft(data);
        var type = AscertainUtil.TryGetInt(data, "types", 0);
        var friends = Maps(data, "operlist")
            .Select(static friend =>
                (Id: AscertainUtil.TryGetLong(friend, "friendId", 0), Closeness: AscertainUtil.TryGetInt(friend, "friendrel", 0)))
                    .ToArray();
        // Closeness is taken over even when the request was refused; ids that aren't friends are
        // passed over.
        foreach (var (friend, closeness) in friends)
        {
            if (Model.friendList.TryGetValue(friend, out var known))
                known.friendCloseValue = closeness;
        }

        if (AscertainUtil.TryGetInt(data, "ret", 0) is not 0 and var code)
        {
            ServerErrorCode.ShowServerErrorTip(code);
            return true;
        }

        var (id, tab) = (AscertainUtil.TryGetLong(data, "destId", 0), UIFriendPanelMgr.Instance?.getPowerCtrl);
        // A destId of 0 stands for everybody in "operlist". Any other id limits the change to that
        // one friend.
        foreach (var friend in id == 0 ? friends.Select(static f => f.Id) : [id])
        {
            if (!Model.friendList.TryGetValue(friend, out var known))
                continue;
            // Collecting uses up canGet and giving uses up canSend, so the same action isn't
            // offered again.
            if (type == CFriendSend.Collect)
                known.canGet = false;
            else
                known.canSend = false;
        }

        // After an action on all friends the whole tab is shown anew; after a single one, only
        // that friend's result is passed on.
        if (id == 0)
            Refresh(tab);
        else
            Open(tab)?.Resut(id, (byte)type);
        return true;
    }

    private static void TakeCollectionsLeft(JsonMap data)
    {
        // Without "bqt" the old count stays, rather than falling to 0.
        if (!data.ContainsKey("bqt"))
            return;
        Model.todayStrengthCollectedCount = AscertainUtil.TryGetInt(data, "bqt", 0);
        Open(UIFriendPanelMgr.Instance?.getPowerCtrl)?.ShowCount();
    }

    private static bool PowerNotify(JsonMap data)
    {
        var id = AscertainUtil.TryGetLong(data, "destId", 0);
        // The count is taken before the friend is looked up, so it is kept even when the sender is
        // unknown.
        TakeCollectionsLeft(data);
        if (!Model.friendList.TryGetValue(id, out var friend))
        {
            Log.Error("未找到赠送体力的好友,id:" + id);
            return true;
        }

        friend.canGet = true;
        Open(UIFriendPanelMgr.Instance?.getPowerCtrl)?.ChangeGetPoweState(id);
        return true;
    }

    /// <summary>A friend's line-up, and the fights that there were.</summary>
    private static bool FriendPkInfo(JsonMap data)
    {
        const int Slots = 6, Hidden = 7, ThreeAndTwo = 2;
        var id = AscertainUtil.TryGetLong(data, "destId", 0);
        if (!Model.friendList.TryGetValue(id, out var friend))
            return false;
        // Without both maps there is no line-up to show, so Take logs the message and returns
        // false.
        if (data.GetValueOrDefault("battle") is not JsonMap battle || battle.GetValueOrDefault("hl") is not JsonMap heroes)
            throw new FormatException("battle");
        // The formation sits among the heroes, under key 6 or, in a shorter map, under the key
        // equal to its count. Seven entries read key "6"; four entries read key "4".
        var formation = AscertainUtil.TryGetInt(heroes, heroes.Count >= Slots ? $"{Slots}" : $"{heroes.Count}", 0);
        var slots = new RankItemTipsData?[Slots];
        // Places 1 to 5 fill slots 0 to 4. A place whose value isn't a map, such as the formation
        // number in a short map, leaves its slot null.
        for (var place = 1; place < Slots; place++)
            slots[place - 1] = At(place);
        // The hidden hero has key 7, since 6 can hold the formation, and goes into the last slot,
        // index 5.
        slots[^1] = At(Hidden);

        var tab = Open(UIFriendPanelMgr.Instance?.friendPkCtrl);
        // The player may have picked another friend while the answer was under way; a late line-up
        // must not replace the one on view.
        if (tab == null || tab.currSelectId != id)
            return true;
        // timeDes holds how long ago the fight was, as text: now 1000 and time 940 give "60". A
        // time ahead of the local clock gives "0".
        tab.ChangePkInfos(formation == ThreeAndTwo, slots, [.. Maps(data, "record").Select(fight => new BattleLogData
        {
            iconId = friend.friendHeroId, targetName = friend.friendName, selfName = playerData.GetInstance().selfData.playeName,
            lv = friend.friendLevel, recordUrl = AscertainUtil.TryGetString(fight, "record", ""),
            win = AscertainUtil.TryGetInt(fight, "win", 0),
            timeDes = $"{Math.Max(0, Auxiliary.GetNowTime() - AscertainUtil.TryGetLong(fight, "time", 0))}",
        })]);
        return true;

        RankItemTipsData? At(int place) => heroes.GetValueOrDefault($"{place}") is not JsonMap hero ? null : new RankItemTipsData
        {
            id = AscertainUtil.TryGetInt(hero, "id", 0), iconId = AscertainUtil.TryGetLong(hero, "id", 0),
            lv = AscertainUtil.TryGetInt(hero, "lvl", 0), star = AscertainUtil.TryGetInt(hero, "star", 0),
            grade = AscertainUtil.TryGetInt(hero, "gd", 0), fight = AscertainUtil.TryGetInt(hero, "fc", 0),
        };
    }

    private static bool Common_follow_list_ret(JsonMap data)
    {
        // The whole list is read before the old one is cleared. If an entry can't be read, the
        // exception leaves attentionList as it was.
        var followed = Players(data, "list");
        Model.attentionList.Clear();
        followed.ForEach(static player => Model.attentionList[player.friendId] = player);
        return true;
    }

    private static bool Common_follow_msg_list_ret(JsonMap data)
    {
        // When the contacts aren't open, the list isn't even built. The skin comes from
        // attentionList, and is 0 for somebody who isn't in it.
        Contacts?.CreateBaiXiaoSheng([.. Maps(data, "list").Select(static news =>
        {
            var id = AscertainUtil.TryGetLong(news, "destId", 0);
            return new BaiXiaoShengInfo
            {
                destId = id, isPraise = AscertainUtil.TryGetByte(news, "isPraise", 0) == 1,
                param0 = AscertainUtil.TryGetString(news, "param0", ""), param1 = AscertainUtil.TryGetLong(news, "param1", 0),
                param2 = AscertainUtil.TryGetLong(news, "param2", 0), popularity = AscertainUtil.TryGetInt(news, "popularity", 0),
                timestamp = AscertainUtil.TryGetInt(news, "timestamp", 0), code = AscertainUtil.TryGetInt(news, "code", 0),
                skinId = Model.attentionList.GetValueOrDefault(id)?.friendSkinId ?? 0,
            };
        })]);
        return true;
    }

    private static bool Common_follow_ret(JsonMap data)
    {
        var id = AscertainUtil.TryGetLong(data, "dest_id", 0);
        // Only the branch that adds needs "dest". Without it PlayerDate throws, and neither the
        // list, the label nor the contacts change.
        if (AscertainUtil.TryGetByte(data, "isAttention", 0) != 0)
            Model.attentionList.Remove(id);
        else
            Model.attentionList[id] = PlayerDate(data.GetValueOrDefault("dest") as JsonMap);
        // The label follows the player in friendListData.destId, which need not be the one this
        // message is about.
        if (FriendItemInfoTips.Instance is { } card)
            card.attentionBtnLabel.Text =
                TI18N.GetLang(Model.attentionList.ContainsKey(playerData.GetInstance().friendListData.destId) ? Unfollow
                    : Follow);
        Contacts?.ChangeFriendState(1);
        return true;
    }

    /// <summary>Somebody has come or gone.</summary>
    private static bool Common_friend_notify_push(JsonMap data)
    {
        const int Online = 1;
        var (id, isOnLine) = (AscertainUtil.TryGetLong(data, "friendId", 0),
            AscertainUtil.TryGetInt(data, "online", 0) == Online);
        // One player can be in several lists, for instance as a friend and as somebody followed,
        // with a separate FriendModel in each. So all six are searched, without stopping at the
        // first hit.
        foreach (var list in (ReadOnlySpan<OrderedDictionary<long, FriendModel>>)
                 [Model.friendList, Model.inviteeList, Model.attentionList, Model.blackList, Model.inviterList,
                     Model.strangerList])
        {
            if (list.TryGetValue(id, out var known))
                known.isOnLine = isOnLine;
        }

        Contacts?.ChangeOnlineState(id, isOnLine);
        Open(UIFriendPanelMgr.Instance?.friendPkCtrl)?.ChangeOnlineState(id);
        return true;
    }

    /// <summary>Who another player is, and their line-up: three and two heroes, and one who surprises.</summary>
    private static bool commonQueryPlayerInfoRet(CReadPacket packet)
    {
        if (!Succeeded(packet))
            return true;
        var (card, data) = (playerData.GetInstance().playerInfoDataTips, packet.data);
        // The one record is reused for every player. A field that the message lacks keeps its
        // former value, except about, which becomes empty.
        card.playerId = AscertainUtil.TryGetLong(data, "playerId", card.playerId);
        card.accountId = AscertainUtil.TryGetLong(data, "account", card.accountId);
        card.heroId = AscertainUtil.TryGetLong(data, "heroId", card.heroId);
        card.skinId = AscertainUtil.TryGetLong(data, "skinId", card.skinId);
        card.name = AscertainUtil.TryGetString(data, "name", card.name);
        card.lv = AscertainUtil.TryGetInt(data, "level", card.lv);
        card.unionId = AscertainUtil.TryGetLong(data, "unionId", card.unionId);
        card.unionName = AscertainUtil.TryGetString(data, "unionName", card.unionName);
        card.rank = AscertainUtil.TryGetInt(data, "rnk", card.rank);
        card.sunFight = AscertainUtil.TryGetInt(data, "afc", card.sunFight);
        card.battlesType = AscertainUtil.TryGetInt(data, "pru", card.battlesType);
        card.about = AscertainUtil.TryGetString(data, "about", "");
        if (data!.ContainsKey("bat"))
            playerData.GetInstance().friendListData.fridePlayCount = AscertainUtil.TryGetInt(data, "bat", 0);
        // If the hero isn't in the data tables, icon and rarity stay as they were.
        if (DatasManager.Instance.GetData<HeroPbData>(card.heroId) is { } hero)
            (card.iconId, card.rarity) = (GameLibrary.GetDefaultHeroSkin(hero)?.iconName ?? "", hero.rarity);
        // The line-up comes last because ReadLineUp splits the rows by battlesType, which must be
        // the new one by now.
        ReadLineUp(card, data.GetValueOrDefault("item") as JsonMap);
        return true;
    }

    private static void ReadLineUp(PlayerInfoDataTips card, JsonMap? heroes)
    {
        const int Places = 5, Surprise = 7;
        // A battlesType of 1 puts places 1 to 3 in the first list and 4 to 5 in the second. Any
        // other value gives 1 to 2 and 3 to 5.
        var inFront = card.battlesType == 1 ? 3 : 2;
        card.rankItemTipsOneList = [.. Enumerable.Range(1, inFront).Select(At)];
        card.rankItemTipsTwoList = [.. Enumerable.Range(inFront + 1, Places - inFront).Select(At)];
        card.rankItemTipsSneak = At(Surprise);

        // A hero is a list of exactly five numbers: id, level, star, grade and power. Any other
        // shape or a missing place gives an empty entry, never null, so the rows keep their three
        // and two cells. The entry's id is the place; the hero's own id goes into iconId.
        RankItemTipsData At(int place) =>
            Json.Numbers<long>(heroes?.GetValueOrDefault($"{place}")) is [var id, var level, var star, var grade, var power]
            ? new RankItemTipsData { id = place, iconId = id, lv = (int)level, star = (int)star, grade = (int)grade,
                fight = (int)power }
            : new RankItemTipsData();
    }
}
