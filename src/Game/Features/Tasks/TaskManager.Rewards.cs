/*
 * Turns one row of the reward table into a list of item stacks: first the five currencies and
 * kinds of experience, then the things in itemArr. The stacks are built by GoodsDataOperation, and
 * what it can't supply is left out.
 */
namespace Harbour.Game;

public sealed partial class TaskManager
{
    private const int Gold = 114000100, Diamonds = 114000200, AccountExperience = 114000300, HeroExperience = 114000400, BountyNotes = 114000800;

    /// <summary>What a task gives, or a row of rewards, as stacks.</summary>
    public List<ItemData>? GetItemList(int id)
    {
        var rows = QvDataNodeTable<TaskRewardNode>.GetSingleton().DataNodeList;
        // The id is tried as a task first; if no task has it, it is taken as the id of a reward
        // row itself.
        var reward = Tables.Row<TaskDataNode>(id)?.reward_id ?? id;
        // An unknown reward gives an empty list, but a row that is present and null gives null, so
        // callers must handle both.
        if (rows == null || !rows.TryGetValue(reward, out var row))
            return [];
        if (row is null)
        {
            GameDebug.LogError("获取任务奖励列表失败!!!", DebugLevel.Task);
            return null;
        }

        var stacks = new List<ItemData>();
        Add(Gold, row.gold, MailGoodsType.GoldType, static (stack, amount) => stack.Gold = amount);
        Add(Diamonds, row.diamond, MailGoodsType.DiamomdType, static (stack, amount) => stack.Diamond = amount);
        Add(AccountExperience, row.zhanduiExp, MailGoodsType.ExE, static (stack, amount) => stack.Exe = amount);
        Add(HeroExperience, row.heroExp, MailGoodsType.HeroExp, static (stack, amount) => stack.HeroExp = amount);
        Add(BountyNotes, row.xuanshangGold, MailGoodsType.XuanshangGold, static (stack, amount) => stack.XuanshangGold = amount);
        for (var i = 0; i < (row.itemArr?.GetLength(0) ?? 0); i++)
        {
            // Each row holds an id and a count; stacks that end up with no count are skipped.
            if (GoodsDataOperation.Instance.SetItemDataByIdAndCount(row.itemArr![i, 0], row.itemArr[i, 1], "") is { Count: > 0 } thing)
                stacks.Add(thing);
        }

        return stacks;

        void Add(long money, int amount, MailGoodsType kind, Action<ItemData, int> note)
        {
            if (GoodsDataOperation.Instance.SetItemDataByIdAndCount(money, amount, "") is not { } stack)
                return;
            // The kind and the matching amount field are set here.
            stack.GoodsType = kind;
            note(stack, amount);
            stacks.Add(stack);
        }
    }
}
