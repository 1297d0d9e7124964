using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Takes the server's short notices: lines that run across the screen, and news of the task that is on.</summary>
public sealed class CMarqueeHandle(CHandleMgr? mgr) : CHandleBase(mgr)
{
    private const int Line = 1, Counted = 2, Accepted = 3;

    public override void RegistAllHandle() => RegistHandle(MessageID.common_notice_common_ret, MarqueeHandle);

    private static bool MarqueeHandle(CReadPacket packet)
    {
        if (AscertainUtil.TryGetInt(packet.data, "ret", 0) != 0)
        {
            GameDebug.Log("跑马灯返回消息失败", DebugLevel.None);
            return false;
        }

        switch (AscertainUtil.TryGetInt(packet.data, "opt2", 0))
        {
            case Line:
                NotYet.Built("lines that run across the screen");
                break;
            case Counted:
                Count(packet.GetInt("opt3"), AscertainUtil.TryGetLong(packet.data, "user1", 0));
                break;
            case Accepted when UITaskEffectPanel.instance.Alive() is { } news:
                news.ShowTaskEffect(TaskEffectType.AcceptTask);
                break;
        }

        return true;
    }

    /// <summary>Something of the task was done once more. Where a thing is to be handed over, the player is asked to.</summary>
    private static void Count(int task, long target)
    {
        if (QvDataNodeTable<TaskDataNode>.GetSingleton().FindDataByType(task) is not { } row)
            return;
        if (row.requiretype == TaskKind.UseItem)
        {
            Control.ShowGUI(UIPanelID.UITaskUseItemPanel, EnumOpenUIType.HalfOrChild, false, [(long)task, TaskClass.Main]);
            return;
        }

        var tasks = TaskManager.Single();
        if (tasks.CountsOf(row.requiretype) is not { } counts || tasks.WantedOf(row.requiretype)?.GetValueOrDefault(task) is not { } wanted)
            return;
        var most = target == wanted.opt4 ? wanted.opt5 : target == wanted.opt6 ? wanted.opt7 : 0;
        if (counts.GetValueOrDefault(target) < most)
            counts[target] = counts.GetValueOrDefault(target) + 1;
    }
}
