/*
 * Moves a player straight to a task by its number, on the main story if taskDetails has that
 * number and otherwise among the side tasks, after refusing on servers that don't obey developers.
 */
namespace Harbour.Server;

/// <summary>What developers may ask for, on servers whose owner allows it.</summary>
internal sealed class Developers : Feature
{
    private const int JumpToTask = 1;

    public override void Answer(Answers on) => on.Message(Ask.Command, static call =>
    {
        if (!call.Server.ObeysDevelopers)
            throw new Refusal("not_open");
        var task = call.Asked.Int("arg2");
        if (call.Asked.Int("arg1") != JumpToTask)
            throw new Refusal("not_found");
        if (call.Tables.Rows<TaskRow>("taskDetails").ContainsKey(task))
            MainTasks.JumpTo(call, task);
        else
            SideTasks.JumpTo(call, task);
    });
}
