using System.Globalization;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Everything that comes with topping up: one page at a time, chosen at the left.</summary>
public sealed class UISovereignWelfarePanel : GUIBase
{
    /// <summary>The tabs by their names: how the server calls them, their pages, and what lights their badges.</summary>
    private static readonly Dictionary<string, (string Key, string Page, string Badge)> Pages = new()
    {
        ["DoubleDaimond"] = ("single_supper", "SingleCharge", RedDotEnum.Red_SuperWelfare_DoubleCharge_NonLeaf),
        ["MonthCard"] = ("card", "Month", RedDotEnum.Red_SuperWelfare_Card_NonLeaf),
        ["Grouth"] = ("growth", "Up", RedDotEnum.Red_SuperWelfare_Foundation_NonLeaf),
        ["DailyCharge"] = ("everyday", "DayCharge", RedDotEnum.Red_SuperWelfare_DayCharge_NonLeaf),
        ["LevelBuy"] = ("", "LevelCharge", RedDotEnum.Red_SuperWelfare_LvBuy_NonLeaf),
        ["ToltalCharge"] = ("total_charge", "Accumulative", RedDotEnum.Red_SuperWelfare_TotalCharge_NonLeaf),
        ["TotalCost"] = ("total_cost", "Accumulative", RedDotEnum.Red_SuperWelfare_TotalConsume_NonLeaf),
        ["Reset"] = ("", "FirstChargeReset", ""),
    };

    public GUISingleButton cancelBtn;
    public GUISingleCheckBoxGroup checkBoxs;

    private JsonMap? states;

    private TopUpPage? shown;

    public override UIPanelID GetUIKey() => UIPanelID.SovereignWelfarePanel;

    /// <summary>Something was bought: the open page asks how it stands now.</summary>
    public static void RefreshOpen()
    {
        if (Control.GetUI<UISovereignWelfarePanel>(UIPanelID.SovereignWelfarePanel)
            is { Object.ActiveInTree: true, shown: { } page })
            page.Refresh();
    }

    /// <summary>Leads to the packs that give twice.</summary>
    public void ShowPacks() => Choose(0);

    protected override void SetUI(object?[]? uiParams)
    {
        base.SetUI(uiParams);
        states = uiParams?.ElementAtOrDefault(0) as JsonMap;
    }

    protected override void Init()
    {
        cancelBtn.onClick = () => Control.HideGUI(GetUIKey());
        checkBoxs.onClick = (index, _) => ChangeToggle(index);
        Control.CreatPrefab(UIPanelID.UIMoney, Object, [MoneyType.Energy, MoneyType.Gold, MoneyType.Coupons, MoneyType.Diamond]);
        if (GameRedDot.RedDotMgr is not { IsSetUp: true } badges)
            return;
        foreach (var tab in checkBoxs.GetBoxList())
        {
            if (Pages.GetValueOrDefault(tab.Object.Name).Badge is { Length: > 0 } key)
                badges.AddObserver(key, new CommonRedDotObserver(tab.Object));
        }
    }

    protected override void ShowHandler()
    {
        base.ShowHandler();
        foreach (var tab in checkBoxs.GetBoxList())
        {
            if (Pages.GetValueOrDefault(tab.Object.Name).Key is { Length: > 0 } key && states?.ContainsKey(key) == true)
                tab.Object.Active = AscertainUtil.TryGetInt(states, key, 1) != 0;
        }

        Choose(Math.Max(0, Array.FindIndex(checkBoxs.GetBoxList(),
            static tab => tab.Object.Active && tab.Object.Find("RedDot") is { Active: true })));
    }

    private void Choose(int tab)
    {
        checkBoxs.setMaskState(tab);
        ChangeToggle(tab);
    }

    private void ChangeToggle(int index)
    {
        var tab = checkBoxs.GetBoxList()[index].Object.Name;
        foreach (var (_, page, _) in Pages.Values)
            Object.Find(page)!.Active = false;
        shown = Object.Find<TopUpPage>(Pages[tab].Page);
        if (shown is AccumulativeObjCtrl sums)
            sums.IsSpending = tab == "TotalCost";
        shown.Object.Active = true;
        shown.Refresh();
    }
}

/// <summary>
/// A page of what comes with topping up. It shows what the server says, and asks again after each purchase and claim.
/// </summary>
public abstract class TopUpPage : Component
{
    public abstract void Refresh();

    /// <summary>Asks the server how things stand.</summary>
    protected void Ask(uint request, Action<JsonMap> show) => RewardClaim.Ask(request, [], reply =>
    {
        if (this != null)
            show(reply);
    });

    /// <summary>Takes a reward, shows it, and asks how things stand now.</summary>
    internal void Take(uint request, JsonMap what) => RewardClaim.Ask(request, what, reply =>
    {
        if (Read(reply) is { Count: > 0 } things)
            RewardClaim.Show(things);
        if (this != null && Object.ActiveInTree)
            Refresh();
    });

    /// <summary>The parts of a list in a reply.</summary>
    internal static IEnumerable<JsonMap> Maps(JsonMap reply, string key) =>
        (reply.GetValueOrDefault(key) as Array)?.OfType<JsonMap>() ?? [];

    /// <summary>As many rows as there are things to show; those that are there are used again.</summary>
    internal static T[] Rows<T>(Grid grid, SceneObject pattern, int count) where T : Component
    {
        while (grid.Object.Children.Count < count)
            pattern.Copy(grid.Object);
        foreach (var (at, row) in grid.Object.Children.ToArray().Index())
            (row.Name, row.Active) = ($"{at}", at < count);
        grid.LayOut();
        return [.. grid.Object.Children.Take(count).Select(static row => row.GetComponent<T>()!)];
    }

    /// <summary>Things in a grid that has a pattern for them.</summary>
    internal static void Icons(Grid grid, long[,]? things, SovereignWelfareTipPosType tip)
    {
        FerrowUtil.HideItem(grid);
        foreach (var thing in RewardClaim.Things(things))
            FerrowUtil.CreateIconItem(grid, grid.Object.Children[0], thing, tip, false);
        grid.LayOut();
    }

    internal static IEnumerable<ReChargeNode> Products(int type) =>
        Tables.Rows<ReChargeNode>().Where(product => product.type == type);

    internal static IEnumerable<RechargeBonusNode> Bonuses(int type) =>
        Tables.Rows<RechargeBonusNode>().Where(bonus => bonus.type == type);

    /// <summary>Rewards are told as pairs, or as maps from things to counts.</summary>
    internal static List<ItemData> Read(JsonMap reply)
    {
        var things = new List<ItemData>();
        foreach (var entry in reply.GetValueOrDefault("rewardLists") as Array ?? Array.Empty<object>())
        {
            if (entry is JsonMap map)
            {
                foreach (var (id, count) in map)
                    Add(id, count);
            }
            else if (entry is Array { Length: 2 } pair)
            {
                Add(pair.GetValue(0), pair.GetValue(1));
            }
        }

        return things;

        void Add(object? id, object? count)
        {
            if (long.TryParse(Json.TextOf(id), out var thing) && Json.TryNumber<int>(count, out var many)
                && GoodsDataOperation.Instance.SetItemDataByIdAndCount(thing, many, "") is { } item)
                things.Add(item);
        }
    }
}

/// <summary>A page whose rewards end with the week or the month: counts the time that is left.</summary>
public abstract class TopUpEvent : TopUpPage
{
    private const string Clock = "yyyy-MM-dd HH:mm:ss";

    private DateTime told;
    private float toldAt, next;
    private int first, days;

    /// <summary>What the server's clock shows now.</summary>
    protected DateTime ServerTime => told.AddSeconds(Time.RealSeconds - toldAt);

    /// <summary>What is left, as a text.</summary>
    protected abstract void ShowLeft(string left);

    protected void Begin(JsonMap reply)
    {
        (first, days) = (AscertainUtil.TryGetInt(reply, "startDate", 0), AscertainUtil.TryGetInt(reply, "duration", 0));
        told = DateTime.TryParse(AscertainUtil.TryGetString(reply, "serverTime", ""), CultureInfo.InvariantCulture, out var time)
            ? time : default;
        (toldAt, next) = (Time.RealSeconds, 0);
    }

    protected override void OnFrame()
    {
        if (told == default || Time.RealSeconds < next)
            return;
        next = Time.RealSeconds + 1;
        ShowLeft(FerrowUtil.DateToCountDown(ServerTime.ToString(Clock, CultureInfo.InvariantCulture), first, out _, days));
    }
}
