/*
 * Lists the functions that open by level as rows, and shows the tasks and rewards of the one
 * chosen. ShowHandler builds the rows from FunctionNoteModel; a row hands its data to RefreshData
 * when it is touched or stands at FirstPlace, and RefreshData keeps it in data, on which the award
 * and go buttons act. Functionhandle writes the server's answers into the model, and ReceiveData
 * repaints from there. A new list brings new FunctionData objects, so rows and the chosen function
 * are matched by node id and not by reference.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// What opens in town with the player's level, what it is for, and a present for who has done what leads there.
/// </summary>
public sealed class FunctionNotebook : GUIBase
{
    private const string Row = "Prefab/UIPanel/FunctionItem", Award = "Prefab/UIPanel/AwardItem";

    private static readonly Colour Done = Colour.FromBytes(35, 132, 61), Open = Colour.FromBytes(97, 76, 55);

    /// <summary>Where one tries what a function of the town has opened.</summary>
    private static readonly Dictionary<int, Action> Ways = new()
    {
        [8] = static () => CityWays.Open(UIPanelID.UIPvP),
        [12] = static () => CityWays.Open(UIPanelID.UIFriendPanel),
        [13] = OpenOutings,
        [16] = OpenOutings,
        [17] = static () => CityWays.Open(UIPanelID.UIPvP),
        [18] = OpenOutings,
        [20] = static () => CityWays.Open(SocietyManager.Single().Door),
        [33] = static () => CityWays.Open(UIPanelID.UILottery),
        [34] = static () => CityWays.Open(UIPanelID.UIActivities, 1),
        [37] = static () => CityWays.Open(UIPanelID.UIActivities),
        [40] = OpenOutings,
        [44] = static () => CityWays.Open(UIPanelID.InscriptionPanle),
        [47] = OpenOutings,
        [48] = OpenOutings,
        [50] = static () => UI_HeroDetaill.OpenLead(2),
        [51] = static () => UI_HeroDetaill.OpenLead(4),
        [68] = static () => CityWays.Open(UIPanelID.UIWelfare),
        [71] = static () => CityWays.Open(UIPanelID.EquipSystemModel, 1),
        [76] = static () => CityWays.Open(UIPanelID.EquipSystemModel, 1, 1),
        [80] = static () => CityWays.Open(UIPanelID.UICarnival, 0, 0),
        [91] = static () => CityWays.Open(UIPanelID.UIActivityTeam),
    };

    /// <summary>
    /// OnDoDestroy leaves it set, which is why Instance passes it through Alive.
    /// </summary>
    private static FunctionNotebook? instance;

    public Label taskTitleLabel, titleName, titleName_2, des, titleLabel, awardDes, taskOne, taskTwo, taskThree, taskOneCount,
        taskTwoCount, taskThreeCount;
    public GUISingleCheckBox checkBox1, checkBox2, checkBox3;
    public GUISingleButton awardBtn, backBtn, goBtn;

    private readonly List<FunctionItem> itemList = [];
    private Grid functionUiGrid, uiGrid;
    private Picture bookTex;
    private FunctionData? data;
    private SceneObject? effect;
    private List<ItemData> list = [];

    /// <summary>The notebook on the screen.</summary>
    public static FunctionNotebook? Instance => instance.Alive();

    private static uint[] Replies =>
    [
        MessageID.player_function_unlock_task_list_ret, MessageID.player_function_unlock_task_reward_ret,
        MessageID.player_function_unlock_task_notify_ret,
    ];

    /// <summary>Where a present waits; else the first.</summary>
    internal static int FirstPlace =>
        Math.Max(0, FunctionNoteModel.Instance.functionList.FindIndex(static function =>
            function.isComplete == AwardType.CanAward));

    protected override uint[] HearsOf => Replies;

    public override UIPanelID GetUIKey() => UIPanelID.FunctionNotebook;

    public override void ReceiveData(uint messageID)
    {
        base.ReceiveData(messageID);
        if (messageID == MessageID.player_function_unlock_task_reward_ret)
            Refresh();
        else
            NotifyRefreshData();
    }

    protected override void OnLoad()
    {
        instance = this;
        base.OnLoad();
        functionUiGrid = Object.Find<Grid>("FunctionScrollView/FunctionUiGrid");
        uiGrid = Object.Find<Grid>("Grid");
        bookTex = Object.Find<Picture>("BookTex");
        ShowOrHideModel.ShowEvent?.Invoke(false);
        EventManager.Instance.Trigger(new Evt_ShowOrHideModelControl(false));
    }

    protected override void Init()
    {
        base.Init();
        foreach (var box in Boxes)
            box.ClearListener();
        awardBtn.onClick = AwardBtnClick;
        backBtn.onClick = () => Control.HideGUI(GetUIKey());
        goBtn.onClick = GoBtnClick;
    }

    protected override void OnLoadData() => Show();

    protected override void ShowHandler()
    {
        base.ShowHandler();
        var functions = FunctionNoteModel.Instance.functionList;
        // An empty itemList stands for rows not yet made, at the first show or after OnRelease.
        // Should the prefab not load, the loop at the end has no rows to go through.
        if (itemList.Count == 0 && Resources.Load<SceneObject>(Row) is { } template)
        {
            foreach (var (index, function) in functions.Index())
            {
                // The row's ShowHandler compares index with FirstPlace and invokes call, and that
                // fills the rest of the panel; nothing is chosen here.
                var row = template.Copy(functionUiGrid.Object).GetComponent<FunctionItem>()!;
                (row.index, row.call) = (index, RefreshData);
                row.Object.Name = $"{index}";
                row.Info(function);
                itemList.Add(row);
            }

            functionUiGrid.LayOut();
            return;
        }

        // Pairs by place and stops at the shorter side. Refresh doesn't redraw name or icon, so
        // rows and functions have to stand in the same order.
        foreach (var (row, function) in itemList.Zip(functions))
            row.Refresh(function);
    }

    protected override void OnRelease()
    {
        base.OnRelease();
        itemList.Clear();
    }

    protected override void OnDoDestroy()
    {
        base.OnDoDestroy();
        // Undoes OnLoad. The event goes out in any case, ShowEvent only when no other full-screen
        // panel still needs the model hidden.
        EventManager.Instance.Trigger(new Evt_ShowOrHideModelControl(true));
        if (!HaveOtherFullScreenUI())
            ShowOrHideModel.ShowEvent?.Invoke(true);
    }

    private GUISingleCheckBox[] Boxes => [checkBox1, checkBox2, checkBox3];

    /// <summary>Tells about one function.</summary>
    private void RefreshData(FunctionData item)
    {
        // Put out first, since on a repaint the old effect and the new one may be the same object,
        // which would otherwise end up dark.
        if (effect != null)
            effect.Active = false;
        (data, effect) = (item, item.effect);
        if (effect != null)
            effect.Active = true;
        ShowTask(taskOne, taskOneCount, checkBox1, item.task_des1, item.currentCount1, item.count1, item.task_parameter1);
        ShowTask(taskTwo, taskTwoCount, checkBox2, item.task_des2, item.currentCount2, item.count2, item.task_parameter2);
        ShowTask(taskThree, taskThreeCount, checkBox3, item.task_des3, item.currentCount3, item.count3, item.task_parameter3);
        titleName.Text = $"[312723]{item.node.limit_tip}:[-] [7d2823]{item.node.remark}[-]";
        des.Text = item.node.system_des ?? "";
        bookTex.Texture = Control.GetTexture2D(item.node.map_icon ?? "");
        awardBtn.state = item.isComplete == AwardType.CanAward ? ButtonState.Normal : ButtonState.Disabled;
        ShowRewards(item.node.reward);
    }

    /// <summary>
    /// Empty words mean that there is no such task, and its three controls are hidden. Otherwise
    /// the count is cut off at the goal: 7 of 5 reads as 5 of 5, ticked and in the colour Done.
    /// </summary>
    private static void ShowTask(Label text, Label count, GUISingleCheckBox box, string? words, int now, int goal, int[]? numbers)
    {
        text.Object.Active = count.Object.Active = box.Object.Active = !string.IsNullOrEmpty(words);
        if (string.IsNullOrEmpty(words))
            return;
        box.isSelected = now >= goal;
        text.Text = PaseTaskDes(words, numbers ?? []);
        count.Text = $"{FerrowUtil.Amount(Math.Min(now, goal))}/{FerrowUtil.Amount(goal)}";
        count.Colour = now >= goal ? Done : Open;
    }

    /// <summary>A task's words may name its numbers, "[@$0]", and colours.</summary>
    private static string PaseTaskDes(string words, int[] numbers)
    {
        // Both lookups take a number as a place in the task's parameters. With [30, 5] the
        // calculator turns 1 into 5, while 7 lies past the end and stays 7; text that is no number
        // gives NaN. The string getter gives "30" for the name 0 and an empty string for 7.
        var enricher = new StringEnricher
        {
            calculator = text => !double.TryParse(text, out var number) ? double.NaN
                : number >= 0 && number < numbers.Length ? numbers[(int)number] : number,
        };
        enricher.RegisterStringGetter(name =>
            int.TryParse(name, out var at) && at >= 0 && at < numbers.Length ? $"{numbers[at]}" : "");
        enricher.RegisterFunction("GetColor", SystemNotifyUtil.GetColor);
        return enricher.EnrichString(words);
    }

    private void ShowRewards(object? reward)
    {
        list = [];
        // Only pairs of id and count are taken: [[5, 100], [7]] gives one item, id 5 with a count
        // of 100.
        foreach (var thing in reward as Array ?? Array.Empty<long>())
        {
            if (Json.Numbers<long>(thing) is [var id, var count])
                list.Add(new ItemData(id) { Count = (int)count });
        }

        // Cells are added but not removed. Where three are there and a function has one reward,
        // the loop below turns the other two off.
        while (uiGrid.Object.ChildCount < list.Count && Resources.Load<SceneObject>(Award) is { } template)
            template.Copy(uiGrid.Object);
        foreach (var (at, cell) in uiGrid.Object.Children.Index())
        {
            cell.Active = at < list.Count;
            if (at >= list.Count || cell.GetComponent<AwardItem>() is not { } item)
                continue;
            item.Info(list[at]);
            item.RefreshUI();
        }

        uiGrid.LayOut();
    }

    /// <summary>The player has come further.</summary>
    private void NotifyRefreshData()
    {
        var functions = FunctionNoteModel.Instance.functionList;
        // A row whose function is no longer in the model keeps what it shows.
        foreach (var row in itemList)
        {
            if (functions.Find(function => function.node.id == row.data?.node.id) is { } now)
                row.Refresh(now);
        }

        // Comes after the rows, because row.Refresh hangs the effect on the new data and
        // RefreshData reads it from there. With nothing chosen the id is null and no function
        // matches.
        if (functions.Find(function => function.node.id == data?.node.id) is { } shown)
            RefreshData(shown);
    }

    /// <summary>A present was claimed: on to the next.</summary>
    private void Refresh()
    {
        if (data == null)
            return;
        // The order matters: this fills list with the rewards of the function still on display,
        // and the effect panel gets a copy of them before RefreshData moves on and replaces the
        // list. With no other reward waiting, the display stays where it is.
        NotifyRefreshData();
        if (list.Count > 0)
            Control.ShowGUI(UIPanelID.UIRewardTweenEffectPanel, [list.ToList()]);
        if (FunctionNoteModel.Instance.functionList.Find(static function => function.isComplete == AwardType.CanAward)
            is { } next)
            RefreshData(next);
    }

    private void AwardBtnClick()
    {
        // Only asks the server; isComplete changes when Functionhandle.ReceiveAward reads the
        // answer.
        if (data is { isComplete: AwardType.CanAward })
            MessageController.Instance.Send(MessageID.player_function_unlock_task_reward_req,
                new JsonMap { ["id"] = data.node.id }, C2SMessageType.ActiveWait);
    }

    private static void OpenOutings() => CityWays.Open(UIPanelID.UIExpeditionEnterPanel);

    private void GoBtnClick()
    {
        // With isSkipFunction set, CityWays.Enter isn't asked at all; otherwise it has to agree
        // first. A function without an entry in Ways leads nowhere.
        if (data is { node.id: var id } && (DataDefine.isSkipFunction || CityWays.Enter(id)) && Ways.TryGetValue(id, out var way))
            way();
    }
}
