using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Takes the server's short notices: lines that run across the screen, and news of the task that is on.</summary>
public sealed class CMarqueeHandle(CHandleMgr? mgr) : CHandleBase(mgr)
{
    private const int Line = 1, Counted = 2, Accepted = 3;

    private static readonly EnumSceneID[] Places =
        [EnumSceneID.UI_MajorCity01, EnumSceneID.LGhuangyuan, EnumSceneID.Shiguangsenlin_YW];

    public override void RegistAllHandle() => RegistHandle(MessageID.common_notice_common_ret, MarqueeHandle);

    /// <summary>Lets a text run over the screen when its turn comes. In battles it waits for the way back.</summary>
    public static void Play(MarqueeData notice)
    {
        var queues = playerData.GetInstance().marqueeListDic;
        if (!queues.TryGetValue(notice.opt3, out var queue))
            queues.Add(notice.opt3, queue = []);
        queue.Add(notice);
        if (Places.Contains(SceneManage.Instance.SceneID) && Control.GetUIObject(UIPanelID.UIMarquee) == null)
            Control.ShowGUI(UIPanelID.UIMarquee);
    }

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
                Play(new MarqueeData
                {
                    opt1 = AscertainUtil.TryGetInt(packet.data, "opt1", 0), opt2 = Line,
                    opt3 = AscertainUtil.TryGetInt(packet.data, "opt3", 0),
                    user1 = AscertainUtil.TryGetString(packet.data, "user1", ""),
                    user2 = AscertainUtil.TryGetString(packet.data, "user2", ""),
                    user3 = AscertainUtil.TryGetString(packet.data, "user3", ""),
                });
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
        if (Tables.Row<TaskDataNode>(task) is not { } row)
            return;
        if (row.requiretype == TaskKind.UseItem)
        {
            Control.ShowGUI(UIPanelID.UITaskUseItemPanel, [(long)task, TaskClass.Main]);
            return;
        }

        var tasks = TaskManager.Single();
        if (tasks.CountsOf(row.requiretype) is not { } counts
            || tasks.WantedOf(row.requiretype)?.GetValueOrDefault(task) is not { } wanted)
            return;
        var most = target == wanted.opt4 ? wanted.opt5 : target == wanted.opt6 ? wanted.opt7 : 0;
        if (counts.GetValueOrDefault(target) < most)
            counts[target] = counts.GetValueOrDefault(target) + 1;
    }
}
