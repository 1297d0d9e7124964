/*
 * Fills the shared card of another player, playerInfoDataTips, from the answer to a player query:
 * first the plain fields, then the look of their hero, then the line-up. The order matters,
 * because the hero lookup uses the heroId just read and ReadLineUp splits the places by the
 * battlesType just read. The other friend messages are only registered as not built.
 */
using PB_Datas;

namespace Harbour.Game;

/// <summary>Takes the server's messages about friends, their gifts and their fights.</summary>
public sealed class CFriendHandle(CHandleMgr? mgr) : CHandleBase(mgr)
{
    public override void RegistAllHandle()
    {
        RegistHandle(MessageID.common_query_player_info_ret, commonQueryPlayerInfoRet);
        RegistNotBuilt(
        MessageID.common_recommended_friend_list_ret, MessageID.common_player_friend_list_ret,
        MessageID.common_search_friend_ret, MessageID.common_add_friend_ret, MessageID.common_delete_friend_ret,
        MessageID.common_friend_fightrecord_listret, MessageID.common_allow_add_friend_ret,
        MessageID.common_player_friend_operation_notify, MessageID.common_init_friend_fight_ret,
        MessageID.common_friend_fight_settlement_ret, MessageID.common_friend_quick_action_ret,
        MessageID.common_add_friend_notify, MessageID.common_del_friend_notify,
        MessageID.common_sendjitui_notify, MessageID.common_friend_stranger_ret, MessageID.common_follow_list_ret,
        MessageID.common_follow_msg_list_ret, MessageID.common_follow_ret, MessageID.common_friend_notify_push);
    }

    /// <summary>Who another player is, and their line-up: three and two heroes, and one who surprises.</summary>
    private static bool commonQueryPlayerInfoRet(CReadPacket packet)
    {
        // A failed query leaves the card untouched, yet the handler still reports true.
        if (!Succeeded(packet))
            return true;
        var (card, data) = (playerData.GetInstance().playerInfoDataTips, packet.data);
        // Each field falls back to what the card holds, so a partial answer keeps the rest; only
        // about falls back to blank.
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
        if (DatasManager.Instance.GetData<HeroPbData>(card.heroId) is { } hero)
            (card.iconId, card.rarity) = (GameLibrary.GetDefaultHeroSkin(hero)?.iconName ?? "", hero.rarity);
        ReadLineUp(card, data?.GetValueOrDefault("item") as JsonMap);
        return true;
    }

    private static void ReadLineUp(PlayerInfoDataTips card, JsonMap? heroes)
    {
        const int Places = 5, Surprise = 7;
        // With battlesType 1, places 1 to 3 form the first list and 4 to 5 the second; with any
        // other value it is 1 to 2 and 3 to 5. Place 7 is read separately, and place 6 isn't read.
        var inFront = card.battlesType == 1 ? 3 : 2;
        card.rankItemTipsOneList = [.. Enumerable.Range(1, inFront).Select(At)];
        card.rankItemTipsTwoList = [.. Enumerable.Range(inFront + 1, Places - inFront).Select(At)];
        card.rankItemTipsSneak = At(Surprise);

        // The map is keyed by place number as text. An entry counts only with exactly five
        // numbers, in the order id, level, star, grade, power; otherwise the place gets an empty
        // record. The hero's id goes into iconId, while id holds the place.
        RankItemTipsData At(int place) => Json.Numbers<long>(heroes?.GetValueOrDefault($"{place}")) is [var id, var level, var star, var grade, var power]
            ? new RankItemTipsData { id = place, iconId = id, lv = (int)level, star = (int)star, grade = (int)grade, fight = (int)power }
            : new RankItemTipsData();
    }
}
