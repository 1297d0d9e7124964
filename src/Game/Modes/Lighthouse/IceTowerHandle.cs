/*
 * Turns three lighthouse answers into screens or player state, and sends the requests about
 * first-time rewards. RegistAllHandle ties each message to its handler, which returns false before
 * using an answer that failed and true once it has dealt with it. The reward list opens a panel, a
 * taken reward goes to the panel that is already there, and records of past fights are written
 * into the player's throneData.
 */
using System.Globalization;

namespace Harbour.Game;

/// <summary>Takes the server's messages about rewards of the first time, and about how others got past a floor.</summary>
public sealed class IceTowerHandle(CHandleMgr? mgr) : CHandleBase(mgr)
{
    private const int Title = 102468;

    public override void RegistAllHandle()
    {
        RegistHandle(MessageID.pve_throne_carnet_reward_list_ret, OnPve_throne_carnet_reward_list_retHandle);
        RegistHandle(MessageID.pve_throne_carnet_reward_ret, OnPve_throne_carnet_reward_retHandle);
        RegistHandle(MessageID.pve_throne_record_list_ret, RecordListHandle);
    }

    private static bool OnPve_throne_carnet_reward_list_retHandle(CReadPacket packet)
    {
        if (!Succeeded(packet))
            return false;
        // The floor is told once for the whole answer, so each entry below gets the same
        // currLevel.
        var floor = packet.GetInt("floor");
        // A missing list, or one of another type, counts as empty, and the panel still opens.
        var infos = (packet.data!.GetValueOrDefault("list") as JsonMap[] ?? [])
            .Select(told => new FirstRewardInfo(AscertainUtil.TryGetLong(told, "id", 0))
        {
            btnState = (FirstRewardBtnState)AscertainUtil.TryGetInt(told, "btnStatus", 0), currLevel = floor,
        }).ToList();
        CityWays.Open(UIPanelID.FirstRewardPanel, TI18N.GetLang(Title), infos);
        return true;
    }

    private static bool OnPve_throne_carnet_reward_retHandle(CReadPacket packet)
    {
        if (!Succeeded(packet))
            return false;
        // Without a panel there is nobody to tell, but the answer still counts as handled.
        FirstRewardPanel.Instance?.GetRewradResurt(packet.GetInt("floor"));
        return true;
    }

    private static bool RecordListHandle(CReadPacket packet)
    {
        if (packet.data is not { } told || packet.GetInt("ret") != 0)
            return false;
        var state = playerData.GetInstance().throneData;
        (state.record_type, state.record_Layer, state.record_def_fc) =
            (packet.GetInt("type"), packet.GetInt("layer"), packet.GetInt("def_fc"));
        // Takes an array of any element type and drops what isn't a map, so one odd entry doesn't
        // spoil the rest.
        state.recordList = [.. (told.GetValueOrDefault("list") as Array ?? Array.Empty<object>()).OfType<JsonMap>().Select(Read)];
        return true;
    }

    private static UIIceTowerRecordData Read(JsonMap told)
    {
        var record = new UIIceTowerRecordData
        {
            id = AscertainUtil.TryGetInt(told, "id", 0), battle_time = AscertainUtil.TryGetLong(told, "battle_time", 0),
            recordName = AscertainUtil.TryGetString(told, "records", ""),
            record_replayUrl = AscertainUtil.TryGetString(told, "records", ""), layer = AscertainUtil.TryGetInt(told, "layer", 0),
            power = AscertainUtil.TryGetInt(told, "fc", 0), play_count = AscertainUtil.TryGetInt(told, "player_count", 0),
            playerName = AscertainUtil.TryGetString(told, "name", ""),
        };
        if (told.GetValueOrDefault("player_info") is JsonMap heroes)
        {
            // Without player_info this loop is skipped, and the arrays stay as the new record made
            // them.
            for (var place = 0; place < UIIceTowerRecordData.Places; place++)
                CachHeroData(place, heroes, ref record);
        }

        return record;
    }

    private static void CachHeroData(int index, JsonMap player_info, ref UIIceTowerRecordData record)
    {
        // The server's keys count from 1 and are text: index 0 reads "1", index 4 reads "5".
        var hero = player_info.GetValueOrDefault((index + 1).ToString(CultureInfo.InvariantCulture)) as JsonMap;
        record.LeftLevels[index] = Value("lvl");
        record.LeftIDs[index] = Value("id");
        record.LeftStars[index] = Value("star");
        record.LeftSkin_ids[index] = Value("skin_id");
        record.LeftGrades[index] = Value("grade");

        // A place without a hero gets Nobody in all five arrays; a hero who merely lacks a key
        // gets 0 for that key.
        int Value(string key) => hero == null ? UIIceTowerRecordData.Nobody : AscertainUtil.TryGetInt(hero, key, 0);
    }
}

/// <summary>Asks for rewards of the first time.</summary>
public sealed class IceTowerSend(ClientSendDataMgr mgr) : CSendBase(mgr)
{
    public void GetItemList() => NormalSend(MessageID.pve_throne_carnet_reward_list_req, C2SMessageType.ActiveWait);

    /// <summary>Takes what a floor's sleeper left.</summary>
    public void GetItemReward(long id) =>
        PackNormalKvpAndSend(MessageID.pve_throne_carnet_reward_req, new JsonMap { ["arg1"] = id }, C2SMessageType.ActiveWait);
}

public sealed partial class ClientSendDataMgr
{
    public IceTowerSend GetIceTowerSend() => Of<IceTowerSend>();
}
