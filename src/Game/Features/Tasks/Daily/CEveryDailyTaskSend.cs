namespace Harbour.Game;

/// <summary>Takes the rewards of daily tasks.</summary>
public sealed class CEveryDailyTaskSend(ClientSendDataMgr mgr) : CSendBase(mgr)
{
    /// <param name="type">1 a daily task, 2 a box, which its points name.</param>
    public void EveryDailyRequest(int id, int type, int boxIndex) => PackNormalKvpAndSend(
        MessageID.common_get_reward_props_req, new JsonMap { ["arg1"] = id, ["arg2"] = type, ["arg3"] = boxIndex },
        C2SMessageType.Active);
}

public sealed partial class ClientSendDataMgr
{
    public CEveryDailyTaskSend GetEveryDailyTaskSend() => Of<CEveryDailyTaskSend>();
}
