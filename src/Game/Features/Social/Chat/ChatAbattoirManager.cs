/*
 * Keeps duel records by fight id and the callbacks that wait for them. A known record is handed
 * over at once; otherwise the callback is queued and a request sent, and OnAbattoirRecordHandle
 * later serves the queue.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Duels that were shared in the chat: each is asked for once, however many lines show it.</summary>
[PerAccount]
public sealed class ChatAbattoirManager : Singleton<ChatAbattoirManager>
{
    private readonly Dictionary<int, BattleLogData> battleLogDataDict = [];
    private readonly Dictionary<int, List<Action<BattleLogData>>> chatAbattoirActionDict = [];

    /// <param name="playerId">Whose duel it is.</param>
    public void GetBattleLogDataFromId(int fightId, long playerId, Action<BattleLogData> callback)
    {
        // Here the callback runs before this method returns, so callers can't count on a delay.
        if (battleLogDataDict.TryGetValue(fightId, out var known))
        {
            callback(known);
            return;
        }

        if (!chatAbattoirActionDict.TryGetValue(fightId, out var waiting))
            chatAbattoirActionDict.Add(fightId, waiting = []);
        waiting.Add(callback);
        MessageController.Instance.Send(MessageID.pve_arena_fight_record_by_id_req,
            new JsonMap { ["arg1"] = fightId, ["arg2"] = playerId }, C2SMessageType.ActiveWait);
    }

    public void OnAbattoirRecordHandle(BattleLogData log)
    {
        battleLogDataDict.TryAdd(log.id, log);
        // The queue is removed before its callbacks run, so a repeated record doesn't call them
        // again.
        if (!chatAbattoirActionDict.Remove(log.id, out var waiting))
            return;
        foreach (var callback in waiting)
            callback(log);
    }
}
