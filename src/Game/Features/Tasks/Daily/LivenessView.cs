/*
 * Draws the day's points as a bar with four reward boxes above a list of daily tasks, and sends
 * the player's claims to the server. Init looks up the bar, notes the boxes' closed pictures and
 * wires the presses; Refresh then redraws everything from the shared EveryTaskModel. Each row of
 * the list is a UIActivityDailyItem, which gets its task through Info. A claim changes no state
 * here: it only sends EveryDailyRequest, with a second argument that tells a box from a task.
 */
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Today's points with their boxes, and the daily tasks that bring them.</summary>
public sealed class LivenessView : GUIBase
{
    private const int Taken = 100427, TakeBox = 2;

    /// <summary>Where the bar stands at each box, by points.</summary>
    private static readonly (int Points, float Share)[] Marks =
        [(0, 0), (20, 0.2f), (50, 0.4f), (80, 0.6f), (100, 0.8f), (140, 1)];

    private static readonly string[] OpenBoxes = ["baox2_open", "baox3_open", "baox4_open", "baox5_open"];

    /// <summary>As they look when their things come out.</summary>
    private static readonly string[] Chests = ["wooden-chest", "wooden-chest", "silver-chest", "golden-chest"];

    /// <summary>Where the contents of each box are shown.</summary>
    private static readonly float[] TipPlaces = [18, 178, 327, 487];

    public GUISingleLabel count;
    public GUISingleButton boxOneBtn, boxTwoBtn, boxThreeBtn, boxFourBtn;
    public GUISingleMultList everyMultList;
    public SceneObject[] effect;

    private GUISingleProgressBar eXESlider = null!;
    /// <summary>
    /// The box pictures as they were when Init ran, in the order of Boxes; empty until then.
    /// </summary>
    private string?[] closed = [];

    private static EveryTaskModel Day => EveryTaskModel.Instance;

    /// <summary>
    /// The order is a rule: the place of a box here also picks its entry in effect, OpenBoxes,
    /// Chests, TipPlaces, StateOf and BoxOf.
    /// </summary>
    private GUISingleButton[] Boxes => [boxOneBtn, boxTwoBtn, boxThreeBtn, boxFourBtn];

    public override UIPanelID GetUIKey() => (UIPanelID)(-1);

    /// <summary>How full the bar is: the boxes stand at equal distances, their points don't.</summary>
    internal static float ShareOf(int points)
    {
        // Finds the first mark that the points don't pass and goes a proportional way towards it:
        // 35 points lie between 20 and 50, so 0.2 + 0.2 * 15 / 30 = 0.3. The float factor must
        // come before the division, or whole numbers would be divided and the fraction lost.
        for (var i = 1; i < Marks.Length; i++)
        {
            var (from, to) = (Marks[i - 1], Marks[i]);
            if (points <= to.Points)
                return from.Share + (to.Share - from.Share) * Math.Max(0, points - from.Points) / (to.Points - from.Points);
        }

        // More points than the last mark's 140 leave the bar full.
        return 1;
    }

    public void Refresh()
    {
        // UIActivities may call this before Init has run; there is no bar then, and closed has no
        // entries to read.
        if (eXESlider == null)
            return;
        count.text = $"{Day.ActiveIndex}";
        eXESlider.InValue(ShareOf(Day.ActiveIndex), 1);
        for (var i = 0; i < Boxes.Length; i++)
        {
            Boxes[i].text = $"{BoxOf(i).Points}";
            // Reward means already taken and shows the open picture. Complete keeps the closed one
            // and adds the effect, and other states show it plain.
            Boxes[i].spriteName = StateOf(i) == (int)TaskProgress.Reward ? OpenBoxes[i] : closed[i] ?? "";
            effect[i].Active = StateOf(i) == (int)TaskProgress.Complete;
        }

        everyMultList.InSize(Day.itemList.Count, 1);
        everyMultList.Info([.. Day.itemList]);
    }

    protected override void Init()
    {
        eXESlider = Object.Find<GUISingleProgressBar>("EXE");
        everyMultList.ScrollView = Object.Find("ScrollView")!;
        // Must be read before the first Refresh, which may put an open picture on a box that was
        // taken earlier.
        closed = [.. Boxes.Select(static box => box.spriteName)];
        for (var i = 0; i < Boxes.Length; i++)
        {
            // Each handler needs its own copy. They would otherwise share i, which is 4 after the
            // loop, and Chests[4] doesn't exist.
            var box = i;
            Boxes[i].onButtonPress = isPress => OnBox(box, isPress);
        }
    }

    protected override void ShowHandler() => Refresh();

    private static int StateOf(int box) =>
        box switch { 0 => Day.box1State, 1 => Day.box2State, 2 => Day.box3State, _ => Day.box4State };

    /// <summary>
    /// Without a row for today this gives 0 points and no things, so the boxes show 0 and holding
    /// one opens no tip.
    /// </summary>
    private static (int Points, long[,]? Things) BoxOf(int box) => Day.dailyTasks is not { } row ? default : box switch
    {
        0 => (row.Active_value1, row.active_prop1),
        1 => (row.Active_value2, row.active_prop2),
        2 => (row.Active_value3, row.active_prop3),
        _ => (row.Active_value4, row.active_prop4),
    };

    /// <summary>An open box gives its things; one that is still closed shows them while it is held.</summary>
    private static void OnBox(int box, bool isPress)
    {
        // Letting go hides the tip whatever the box's state, so the press needn't remember whether
        // it showed one.
        if (!isPress)
        {
            Control.HideGUI(UIPanelID.UIBoxGoodsTip);
            return;
        }

        var (points, things) = BoxOf(box);
        switch ((TaskProgress)StateOf(box))
        {
            case TaskProgress.Reward:
                Control.Tip(Taken);
                break;
            case TaskProgress.Complete:
                // The chest's picture is noted before the request goes out, so it is in place
                // whenever the answer comes.
                TaskManager.Single().chest = Chests[box];
                ClientSendDataMgr.GetSingle().GetEveryDailyTaskSend().EveryDailyRequest(Day.Id, TakeBox, points);
                break;
            case TaskProgress.CantAccept when things is { Length: > 0 }:
                // Each row of the table holds an item's id in column 0 and its count in column 1.
                var list = Enumerable.Range(0, things.GetLength(0))
                    .Select(i => new ItemData(things[i, 0]) { Count = (int)things[i, 1] }).ToList();
                Control.ShowGUI(UIPanelID.UIBoxGoodsTip, [list, new Vector3(TipPlaces[box], 74, 0)]);
                break;
        }
    }
}

/// <summary>A daily task: what, how far, what it brings, and the way there.</summary>
public sealed class UIActivityDailyItem : GUISingleItemList
{
    /// <summary>
    /// TakeTask is the request's kind, while Victories is compared with the type in the task's
    /// table row; that both are 1 means nothing.
    /// </summary>
    private const int PointsBefore = 100458, TakeTask = 1, Victories = 1;
    private const long Voucher = 110000100, Horn = 113000100;
    private const string LockColour = "[bdbdbd]";

    public GUISingleButton enterBtn, getBtn;
    public GUISingleMultList multList;
    public GUISingleSprite icon, overSprite;
    public GUISingleLabel titleName, lockDes, des, activeNum, count;

    /// <summary>
    /// The buttons read this when pressed, so a row that is filled again acts for the task it was
    /// given last.
    /// </summary>
    private EveryTaskData? vo;

    public override void Info(object? obj)
    {
        vo = obj as EveryTaskData;
        if (vo == null)
            return;
        var state = (TaskProgress)vo.state;
        (icon.spriteName, titleName.text, des.text) = (vo.iconName, vo.taskName, vo.des);
        // The state picks one of four: the way there, the claim, the mark for finished, or the
        // words on what unlocks it.
        enterBtn.Object.Active = state == TaskProgress.NoAccept;
        getBtn.Object.Active = state == TaskProgress.Complete;
        overSprite.Object.Active = state == TaskProgress.Reward;
        lockDes.Object.Active = state == TaskProgress.CantAccept;
        lockDes.text = LockColour + vo.deblockingDes;
        // Progress is capped at the goal, so 7 of 5 reads 5/5; locked tasks and those without a
        // goal show a blank.
        count.text = vo.count != 0 && state != TaskProgress.CantAccept ? $"{Math.Min(vo.countIndex, vo.count)}/{vo.count}" : " ";
        activeNum.text = vo.active != 0 ? TI18N.GetLang(PointsBefore) + vo.active : " ";
        TaskItemOnTaskInfo.Fill(multList, RewardsOf(vo));
    }

    /// <summary>Victories of the day also pay the vouchers and horns of the player's VIP level.</summary>
    private static List<ItemData>? RewardsOf(EveryTaskData task)
    {
        var things = TaskManager.Single().GetItemList(task.scriptId);
        if (Tables.Row<DailyTasksNode>(task.id)?.type != Victories || things is null
            || GameLibrary.GetCurVipNode() is not { } vip)
            return things;
        // The removal comes first, since afterwards it would also take out the voucher that the
        // VIP level adds.
        things.RemoveAll(static thing => thing.Id == Voucher);
        things.AddRange(new[] { (Voucher, vip.sweep), (Horn, vip.horn) }
            .Select(static gift => GoodsDataOperation.Instance.SetItemDataByIdAndCount(gift.Item1, gift.Item2, ""))
            .OfType<ItemData>());
        return things;
    }

    protected override void InitItem()
    {
        enterBtn.onClick = () => UIActivities.DailyTaskUISkip(vo!);

        // One press takes what all tasks give that are done.
        getBtn.onClick = () =>
        {
            playerData.GetInstance().UnlockSystem = null;
            // One request goes out for each finished task, not just this row's. The loop runs over
            // a copy, so a change to itemList meanwhile can't break it.
            foreach (var task in EveryTaskModel.Instance.itemList.Where(static task => task.state == (int)TaskProgress.Complete)
                .ToArray())
                ClientSendDataMgr.GetSingle().GetEveryDailyTaskSend().EveryDailyRequest(task.id, TakeTask, 0);
            SublineTaskManager.Instance.Leave();
        };
    }
}
