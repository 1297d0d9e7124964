using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Asks the server about levels: their lists, the way in, how it ended, and sweeps.</summary>
public sealed class CBattleSend(ClientSendDataMgr mgr) : CSendBase(mgr)
{
    private const int TeamPlaces = 6;

    /// <summary>Asks for the chapters that there are.</summary>
    public void SendQueryWorldMap() => NormalSend(MessageID.pve_worldmap_list_req, C2SMessageType.ActiveWait);

    /// <summary>Asks how the levels of chapters stand: 1 the normal ones, 2 the elite ones.</summary>
    public void SendQueryDungeonList(List<int> mapId, int types) =>
        PackNormalKvpAndSend(MessageID.pve_dungeon_list_req, new JsonMap { ["arg1"] = mapId, ["arg2"] = types },
            C2SMessageType.ActiveWait);

    /// <summary>Wants to enter a level of the story.</summary>
    public void SendIntoDungeon(int mapId, int dungeonId, int types, HeroData?[] hero) =>
        PackNormalKvpAndSend(MessageID.pve_into_dungeon_req, Entry(mapId, dungeonId, types, hero), C2SMessageType.ActiveWait);

    /// <summary>The level's scene has loaded.</summary>
    public void SendPlayerDungeonSlotReq(int mapId, int dungeonId, int types, HeroData?[] hero) =>
        PackNormalKvpAndSend(MessageID.PlayerdungeonFightInSceneSlotRequest, Entry(mapId, dungeonId, types, hero),
            C2SMessageType.ActiveWait);

    /// <summary>Everybody stands: the clock may run.</summary>
    public void SendStartFight(int mapId, int dungeonId) =>
        PackNormalKvpAndSend(MessageID.pve_start_dungeon_fight_req, new JsonMap { ["arg1"] = mapId, ["arg2"] = dungeonId },
            C2SMessageType.Active);

    /// <summary>A level of the story has ended: 2 won, 9 lost, 1 the gold on an escape's way.</summary>
    public void SendFightSettlement(int mapId, int dungeonId, int types, int[] star, int st) => Settle(
        MessageID.pve_dungeon_settlement_req, C2SMessageType.ActiveWait,
        new JsonMap { ["arg1"] = mapId, ["arg2"] = dungeonId, ["arg5"] = types, ["arg4"] = star, ["arg3"] = st });

    /// <summary>Wants a chapter's chest, which opens at so many stars.</summary>
    public void SendDrawDungeonBoxReward(int mapId, int dungeonId, int types, int star) =>
        PackNormalKvpAndSend(MessageID.pve_draw_dungeon_box_reward_req,
            new JsonMap { ["arg1"] = mapId, ["arg2"] = dungeonId, ["arg3"] = types, ["arg4"] = star }, C2SMessageType.ActiveWait);

    /// <summary>Wins a level of the story several times without a fight.</summary>
    public void SendFlashDungeonFight(int mapId, int dungeonId, int types, int times) =>
        PackNormalKvpAndSend(MessageID.pve_flash_dungeon_req,
            new JsonMap { ["arg1"] = mapId, ["arg2"] = dungeonId, ["arg3"] = types, ["arg4"] = times }, C2SMessageType.Active);

    /// <summary>The player looks at the elite levels.</summary>
    public void SendSeenElite() =>
        PackNormalKvpAndSend(MessageID.ommon_red_flag_label_elite_first_req,
            new JsonMap { ["player_id"] = playerData.GetInstance().selfData.playerId }, C2SMessageType.Active);

    /// <summary>Buys more fights of the day at an elite level.</summary>
    public void SendResetEliteDungeon(int mapId, int dungeonId) =>
        PackNormalKvpAndSend(MessageID.pve_reset_elite_dungeon_req, new JsonMap { ["arg1"] = mapId, ["arg2"] = dungeonId },
            C2SMessageType.ActiveWait);

    /// <summary>Buys things that are sold wherever they are missing, such as sweep vouchers.</summary>
    public void SendBuySomeone(long itemId, int amount) =>
        PackNormalKvpAndSend(MessageID.common_buy_someone_req, new JsonMap { ["arg1"] = itemId, ["arg2"] = amount },
            C2SMessageType.ActiveWait);

    /// <summary>Wants to fetch supplies.</summary>
    public void SendIntoEventDungeon(int dungeonId, HeroData?[] hero) =>
        PackNormalKvpAndSend(MessageID.pve_into_eventdungeon_req,
            new JsonMap { ["arg1"] = dungeonId, ["arg2"] = playerData.GetHeroList(hero) }, C2SMessageType.ActiveWait);

    /// <summary>As <see cref="SendFightSettlement"/>, for supplies; what was collected there comes along.</summary>
    public void SendEventFightSettlement(int dungeonId, int types, int[] star, int st)
    {
        var values = new JsonMap { ["arg1"] = dungeonId, ["arg2"] = types, ["arg3"] = st, ["arg4"] = star };
        if (SceneBaseManager.instance.Alive() is { } battle)
            values["arg5"] = battle.GetCollectionCount();
        Settle(MessageID.pve_eventdungeon_settlement_req, C2SMessageType.Active, values);
    }

    /// <summary>Fetches supplies several times without a fight.</summary>
    public void SendEventFlashDungeonFight(int mapId, int dungeonId, int times, HeroData?[] hero)
    {
        var team = playerData.GetHeroList(hero);
        for (var place = team.Count + 1; place <= TeamPlaces; place++)
            team.Add($"{place}", 0);
        PackNormalKvpAndSend(MessageID.pve_eventdungeon_flash_req,
            new JsonMap { ["arg1"] = mapId, ["arg2"] = dungeonId, ["arg3"] = times, ["arg4"] = team }, C2SMessageType.Active);
    }

    /// <summary>Asks for the attributes with which heroes fight.</summary>
    public void SendGetHerosBattleAttr(long[] heroIds) =>
        PackNormalKvpAndSend(MessageID.common_specified_hero_attrib_req, new JsonMap { ["arg1"] = heroIds },
            C2SMessageType.ActiveWait);

    /// <summary>A duel against towers may begin: 1 alone, 3 with three heroes.</summary>
    public void Sendpve_init_moba_fight_req(int arg1) =>
        PackNormalKvpAndSend(MessageID.pve_init_moba_fight_req, new JsonMap { ["arg1"] = arg1 }, C2SMessageType.ActiveWait);

    /// <summary>The trial without end is over, for now: how far the player came, and how the heroes are.</summary>
    public void SendEndlessTrialSettlement(int wave, int isWin, JsonMap heroDict)
    {
        var values = new JsonMap { ["arg1"] = wave, ["arg2"] = isWin, ["arg3"] = heroDict };
        AddRecords(values);
        MessageController.Instance.Send(MessageID.common_endless_trial_settlement_req, values, C2SMessageType.ActiveWait);
    }

    /// <summary>Challenges somebody on the Gladiators' Stage.</summary>
    /// <param name="arg2">The own heroes by their seats, from "1".</param>
    public void SendInitArenaFighting(long arg1, OrderedDictionary<string, string> arg2, long arg3) =>
        PackNormalKvpAndSend(MessageID.pve_init_arena_fight_req,
            new JsonMap { ["arg1"] = arg1, ["arg2"] = arg2, ["arg3"] = arg3 }, C2SMessageType.ActiveWait);

    /// <summary>Both teams stand there.</summary>
    public void SendStarArenaFighting(int arg1) =>
        PackNormalKvpAndSend(MessageID.pve_start_arena_fight_req, new JsonMap { ["arg1"] = arg1 }, C2SMessageType.Active);

    /// <summary>How a challenge ended: 1 won, -1 lost; and where it can be seen again.</summary>
    public void SendArenaSettlement(long arg1, int arg2, string arg3) =>
        Settle(MessageID.pve_arena_settlement_req, C2SMessageType.ActiveWait,
            new JsonMap { ["arg1"] = arg1, ["arg2"] = arg2, ["arg3"] = arg3 });

    /// <summary>The same for a duel among friends.</summary>
    public void SendFriendPkResult(long arenaPlaterID, int v, string url) =>
        PackNormalKvpAndSend(MessageID.common_friend_fight_settlement_req,
            new JsonMap { ["destId"] = arenaPlaterID, ["win"] = v, ["cc"] = url }, C2SMessageType.ActiveWait);

    /// <summary>The same for a floor of the lighthouse.</summary>
    public void SendThroneSettlement(int floor, int outcome, string records) =>
        Settle(MessageID.pve_throne_settlement_req, C2SMessageType.ActiveWait,
            new JsonMap { ["arg1"] = floor, ["arg2"] = outcome, ["records"] = records });

    /// <summary>
    /// How a fight at a gate beyond the chart ended: 1 won, 2 lost; and what health heroes have left, by their number.
    /// </summary>
    public void SendExpeditionSettlement(int gate, int outcome, JsonMap theirs, JsonMap own) =>
        Settle(MessageID.pve_expedition_finish_req, C2SMessageType.ActiveWait,
            new JsonMap { ["arg1"] = gate, ["arg2"] = outcome, ["arg3"] = theirs, ["arg4"] = own });

    /// <summary>How a friendly fight ended.</summary>
    public void SendFriendPkResult(int arenaPlaterID, int v, string url) =>
        PackNormalKvpAndSend(MessageID.common_friend_fight_settlement_req,
        new JsonMap { ["destId"] = arenaPlaterID, ["win"] = v, ["cc"] = url }, C2SMessageType.Active);

    private static JsonMap Entry(int mapId, int dungeonId, int types, HeroData?[] hero) => new()
    {
        ["arg1"] = mapId, ["arg2"] = dungeonId, ["types"] = types, ["arg3"] = playerData.GetHeroList(hero),
    };

    private static void AddRecords(JsonMap values)
    {
        if (SceneBaseManager.instance.Alive() is not { } battle)
            return;
        (values["passTime"], values["clock"]) = (battle.battleTime, battle.IsByHand ? battle.Clock : 0);
        values["damageMax"] = battle.currentBattleMaxDamage;
        values["heroId"] = battle.maxbattleHeroid;
    }

    private void Settle(uint request, C2SMessageType kind, JsonMap values)
    {
        AddRecords(values);
        UnsettledFight.Note(request, values);
        PackNormalKvpAndSend(request, values, kind);
    }
}

public sealed partial class ClientSendDataMgr
{
    public CBattleSend GetBattleSend() => Of<CBattleSend>();
}
