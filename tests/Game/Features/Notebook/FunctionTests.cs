/*
 * Checks which functions of the game are open to the player, and how the notebook and its offers
 * follow the server. Add fills the static function table, and Wire delivers framed messages to the
 * handlers registered in the constructor, as the server would. Those handlers change
 * FunctionOpenMng and FunctionNoteModel or raise events, and the tests read the result there.
 * Tables and player data are shared static state, so each test fills in what it needs.
 */
using Oremond;

namespace Harbour.Game.Tests;

/// <summary>What is open to the player, and what the server says about it.</summary>
public sealed class FunctionTests : IDisposable
{
    /// <summary>
    /// The three values of unlock_system_type used here; they decide whether the level in
    /// condition_parameter counts.
    /// </summary>
    private const int ToAll = 0;
    private const int ByLevel = 1;
    private const int ByServer = 2;

    private readonly Wire wire = new();

    /// <summary>
    /// Without this no handler would take the messages that the tests send.
    /// </summary>
    public FunctionTests() => CHandleMgr.GetSingle().RegistAllHandle();

    public void Dispose() => wire.Dispose();

    /// <summary>
    /// The level needed is 20, so 19 is closed and 20 open. The server's word opens a function
    /// below its level, and for ByServer even level 99 doesn't replace it.
    /// </summary>
    [Theory]
    [InlineData(ByLevel, 19, false, false)]
    [InlineData(ByLevel, 19, true, true)]
    [InlineData(ByLevel, 20, false, true)]
    [InlineData(ToAll, 1, false, true)]
    [InlineData(ByServer, 99, false, false)]
    [InlineData(ByServer, 1, true, true)]
    public void A_function_opens_by_level_or_by_the_servers_word(int kind, int level, bool isOpened, bool isOpen)
    {
        Add(7, kind, 20);
        playerData.GetInstance().selfData.level = level;
        if (isOpened)
            FunctionOpenMng.GetInstance().SetValue(7);
        Assert.Equal(isOpen, FunctionOpenMng.GetInstance().GetFunctionOpen(7));
    }

    /// <summary>
    /// Each word holds 32 functions: id 33 gives (33 - 1) / 32 = 1, so word 842, and a remainder of
    /// 0, so bit 0. After three words the count starts over, so 97 shares its bit with 1.
    /// </summary>
    [Theory]
    [InlineData(1, 841, 0)]
    [InlineData(32, 841, 31)]
    [InlineData(33, 842, 0)]
    [InlineData(64, 842, 31)]
    [InlineData(65, 843, 0)]
    [InlineData(96, 843, 31)]
    [InlineData(97, 841, 0)]
    public void Each_function_has_its_bit(int id, int word, int bit)
    {
        // The shift is unsigned because bit 31 must be written as 2147483648, not as a negative
        // number. The unknown word 99999 must not disturb the known one.
        wire.Send(Wire.Frame(MessageID.c_player_buffer_specified_part, $$"""{"bd":[[{{word}},{{1u << bit}}],[99999,1]]}"""));
        Assert.True(FunctionOpenMng.GetInstance().GetValu(id));
        // A word replaces the earlier one, so a cleared bit closes the function again.
        wire.Send(Wire.Frame(MessageID.c_player_buffer_specified_part, $$"""{"bd":[[{{word}},0]]}"""));
        Assert.False(FunctionOpenMng.GetInstance().GetValu(id));
    }

    [Fact]
    public void The_skip_switch_opens_what_the_table_knows()
    {
        Add(7, ByServer, 1);
        DataDefine.isSkipFunction = true;
        // The server has said nothing about 7, so the switch alone opens it; 8 has no row in the
        // table and stays shut.
        Assert.True(FunctionOpenMng.GetInstance().GetFunctionOpen(7));
        Assert.False(FunctionOpenMng.GetInstance().GetFunctionOpen(8));
    }

    [Fact]
    public void The_notebook_lists_functions_by_level_and_follows_their_tasks()
    {
        Add(7, ByLevel, 20, tasks: [71, 72]);
        Add(8, ByLevel, 10);
        Add(9, ToAll, 1);
        // Task 72 is left without a node on purpose, and the list must still be built.
        QvDataNodeTable<FunctionNode>.GetSingleton().AddData(71, new FunctionNode { task_des = "Win", task_parameter = [5] });
        wire.Send(Wire.Frame(MessageID.player_function_unlock_task_list_ret,
            """{"ret":0,"data":[{"id":7,"state":0,"taskcompletecount1":2},{"id":8,"state":1},{"id":9,"state":1},{"id":10,"state":1}]}"""));
        var list = FunctionNoteModel.Instance.functionList;
        // The reply names 7 first, but 8 opens at level 10 and 7 at 20. Function 9, which is open
        // to all, and 10, which the table doesn't know, are left out.
        Assert.Equal([8, 7], list.Select(f => (int)f.node.id));
        Assert.Equal(("Win", 5, 2, ""), (list[1].task_des1, list[1].count1, list[1].currentCount1, list[1].task_des3));

        // The first two messages change one entry each. The empty list that follows must not wipe
        // what is there.
        wire.Send(
            Wire.Frame(MessageID.player_function_unlock_task_notify_ret, """{"ret":0,"data":[{"id":7,"state":1,"taskcompletecount1":5}]}"""),
            Wire.Frame(MessageID.player_function_unlock_task_reward_ret, """{"ret":0,"id":8,"state":2}"""),
            Wire.Frame(MessageID.player_function_unlock_task_list_ret, """{"ret":0,"data":[]}"""));
        Assert.Equal((AwardType.CanAward, 5), (list[1].isComplete, list[1].currentCount1));
        Assert.Equal(AwardType.Completed, list[0].isComplete);
        // Compares the reference: the entries were changed in place and the list was not rebuilt.
        Assert.Same(list, FunctionNoteModel.Instance.functionList);
    }

    [Fact]
    public void Offers_are_told_until_one_makes_no_sense()
    {
        var offers = new List<int>();
        EventManager.Instance.AddListener<Evt_FunctionID>(e => offers.Add(e.iconData!.giftBagID));
        wire.Send(Wire.Frame(MessageID.common_active_unlock_icon_list_ret, """{"ret":0,"data":[[103,5],"?",[102,5]]}"""));
        // The second entry can't be read, so the reading stops there: 103 has already been told,
        // and the good entry 102 after it is not.
        Assert.Equal([103], offers);
    }

    /// <summary>
    /// Writes a row that differs only in id, kind, level and tasks; the other switches are on, so
    /// that none of them keeps a function shut.
    /// </summary>
    internal static void Add(short id, int kind, int level, int[]? tasks = null) =>
        QvDataNodeTable<UnLockFunctionNode>.GetSingleton().AddData(id, new UnLockFunctionNode
        {
            id = id, unlock_system_type = kind, condition_parameter = level, released = 1, unlock_task = 1, need_check = 1,
            unlock_id = tasks, limit_tip = $"From level {level}", icon_name = "", remark = $"Function {id}",
        });
}
