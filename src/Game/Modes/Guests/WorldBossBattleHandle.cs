using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Tells the server what was done to a guest of the town. Its answer says how the guest is.</summary>
public sealed class WorldBossBattleHandle : CHandleBase
{
    private static WorldBossBattleHandle? _Instance;

    public WorldBossBattleHandle(CHandleMgr? mgr) : base(mgr) => _Instance = this;

    public static WorldBossBattleHandle Instance => _Instance ??= new WorldBossBattleHandle(null);

    /// <param name="damage">0 only asks.</param>
    public void SendSyncHpInfo(int mapId, int damage)
    {
        try
        {
            MessageController.Instance.Send(MessageID.pve_worldboss_sync_hp_req,
                new JsonMap { ["arg1"] = mapId, ["damage"] = damage }, C2SMessageType.ActiveWait);
        }
        catch (Exception exception)
        {
            Log.Error("SendSyncHpInfo Error:" + exception.Message);
        }
    }
}
