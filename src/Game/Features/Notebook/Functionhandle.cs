/*
 * Reads the server's messages about unlocking functions into FunctionNoteModel, the list that the
 * notebook draws from. GetFunctionList builds that list anew; Task_notify and ReceiveAward change
 * its entries in place, found by id, so they have nothing to work on before a list has come.
 * Offers for a limited time don't touch the model and go out as events.
 */
namespace Harbour.Game;

/// <summary>Takes the server's messages about functions that unlock.</summary>
public sealed class Functionhandle(CHandleMgr? mgr) : CHandleBase(mgr)
{
    private const int OpensByLevel = 1;

    public override void RegistAllHandle()
    {
        RegistHandle(MessageID.player_function_unlock_task_list_ret, GetFunctionList);
        RegistHandle(MessageID.player_function_unlock_task_reward_ret, ReceiveAward);
        RegistHandle(MessageID.player_function_unlock_task_notify_ret, Task_notify);
        RegistHandle(MessageID.common_active_unlock_icon_list_ret, CommonFunctionPreOpening);
    }

    /// <summary>The functions with tasks, and how far the player is.</summary>
    private static bool GetFunctionList(CReadPacket packet)
    {
        if (!Succeeded(packet) || Entries(packet) is not { Length: > 0 } entries)
            return false;
        // Read gives null for functions that don't belong in the notebook, and OfType drops them.
        // An empty answer has returned above, so the earlier list stays.
        FunctionNoteModel.Instance.functionList =
        [
            .. entries.Select(Read).OfType<FunctionData>().OrderBy(static f => f.node.condition_parameter),
        ];
        return true;
    }

    private static bool Task_notify(CReadPacket packet)
    {
        if (!Succeeded(packet) || Entries(packet) is not { Length: > 0 } entries)
            return false;
        foreach (var entry in entries)
        {
            if (Find(AscertainUtil.TryGetInt(entry, "id", 0)) is { } function)
                SetProgress(function, entry);
        }

        return true;
    }

    private static bool ReceiveAward(CReadPacket packet)
    {
        if (!Succeeded(packet) || Find(packet.GetInt("id")) is not { } function)
            return false;
        function.isComplete = (AwardType)packet.GetInt("state");
        return true;
    }

    /// <summary>Offers for a limited time: each shows its button in town.</summary>
    private static bool CommonFunctionPreOpening(CReadPacket packet)
    {
        if (!Succeeded(packet))
            return false;
        foreach (var entry in packet.data?.GetValueOrDefault("data") as Array ?? Array.Empty<int>())
        {
            // The first entry that is no int array ends the loop, with the offers before it
            // already announced. A missing number reads as 0: [5, 900] and [7] give the ids 5 and
            // 7, the second with an expireTime of 0.
            if (entry is not int[] numbers)
                break;
            var offer = new TimeLimitData { giftBagID = numbers.ElementAtOrDefault(0),
                expireTime = numbers.ElementAtOrDefault(1) };
            EventManager.Instance.Trigger(new Evt_FunctionID(offer, isShow: true));
        }

        return true;
    }

    private static JsonMap[]? Entries(CReadPacket packet) => packet.data?.GetValueOrDefault("data") as JsonMap[];

    private static FunctionData? Find(int id) => FunctionNoteModel.Instance.functionList.Find(f => f.node.id == id);

    private static FunctionData? Read(JsonMap entry)
    {
        var id = AscertainUtil.TryGetInt(entry, "id", 0);
        if (Tables.Row<UnLockFunctionNode>(id) is not
            { released: 1, unlock_task: 1, unlock_system_type: OpensByLevel } row)
            return null;
        var function = new FunctionData(row);
        SetProgress(function, entry);
        // Progress is read before this, so a function without tasks still has its state; its task
        // words stay null and the notebook hides those lines.
        if (row.unlock_id is not { Length: > 0 } tasks)
            return function;
        (function.task_des1, function.count1, function.task_parameter1) = Describe(tasks, 0);
        (function.task_des2, function.count2, function.task_parameter2) = Describe(tasks, 1);
        (function.task_des3, function.count3, function.task_parameter3) = Describe(tasks, 2);
        return function;
    }

    /// <summary>
    /// The first parameter is the goal, and the whole array goes along for the words: [5, 30] gives
    /// a count of 5. Past the end of tasks, or without a table row, the empty words make ShowTask
    /// hide the line.
    /// </summary>
    private static (string Text, int Count, int[]? Parameter) Describe(int[] tasks, int place) =>
        place < tasks.Length && Tables.Row<FunctionNode>(tasks[place]) is { } task
            ? (task.task_des, task.task_parameter?.FirstOrDefault() ?? 0, task.task_parameter)
            : ("", 0, null);

    /// <summary>
    /// An absent key sets its value to 0, so an entry has to carry the three counts and the state.
    /// The state follows the order of AwardType: 0 is CanNotAward, 1 CanAward, 2 Completed.
    /// </summary>
    private static void SetProgress(FunctionData function, JsonMap entry)
    {
        function.currentCount1 = AscertainUtil.TryGetInt(entry, "taskcompletecount1", 0);
        function.currentCount2 = AscertainUtil.TryGetInt(entry, "taskcompletecount2", 0);
        function.currentCount3 = AscertainUtil.TryGetInt(entry, "taskcompletecount3", 0);
        function.isComplete = (AwardType)AscertainUtil.TryGetInt(entry, "state", 0);
    }
}
