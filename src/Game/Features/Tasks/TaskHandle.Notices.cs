using Harbour.Engine;

namespace Harbour.Game;

// Two messages that have nothing to do with tasks: functions that open, and lines for the chat and the marquee.
public sealed partial class TaskHandle
{
    private static bool GetNewUnlockSystem(CReadPacket packet)
    {
        if (!Succeeded(packet) || AscertainUtil.TryGetIntArr(packet.data, "nList", null) is not { Length: > 0 } functions)
        {
            GameDebug.Log("----  服务器返回的解锁系统列表为空", DebugLevel.None);
            return false;
        }

        var waiting = playerData.GetInstance().mUnloc;
        foreach (var id in functions.OrderDescending())
        {
            if (QvDataNodeTable<UnLockFunctionNode>.GetSingleton().FindDataByType(id) is { need_check: 1, unlock_system_type: not 0 } row
                && !waiting.Contains(row))
                waiting.Add(row);
        }

        if (waiting.Count == 0)
            return false;
        if (waiting[0].id == 1)
            Game.Instance.Alive()?.IsShowUnlock();
        return true;
    }

    private static bool ReceiveSystemChannelInfo(CReadPacket packet)
    {
        NotYet.Built("lines of the system for chat and marquee");
        return false;
    }
}
