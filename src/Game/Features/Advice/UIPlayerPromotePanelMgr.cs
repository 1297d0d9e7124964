/*
 * Asks the server for advice and shows the answer on a page with tabs. SendInfo sends the request,
 * the result handler sorts the answer into promoteData by type, and Open makes the page if none
 * stands and selects the first tab. That selection comes back through OnCheckBoxClick to
 * CreateItem, which fills the rows. The rows in _list belong to the page that stands now, so both
 * are dropped together.
 */
using System.Globalization;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>A way to grow stronger, and how far the player has come on it.</summary>
public sealed class PlayerPromoteData(StrongerNode row, UnLockFunctionNode? unlock)
{
    public readonly StrongerNode strongerNode = row;
    /// <summary>
    /// Null when the table has no row for the advice's unlock_system. Closed advice without it is
    /// left out before sorting.
    /// </summary>
    public readonly UnLockFunctionNode? unlockNode = unlock;

    /// <summary>In percent.</summary>
    public float ratingValue;
    public bool isOpen;
}

/// <summary>What the player does with the advice.</summary>
public interface IIPlayerPromoteCall
{
    void OnClickBack(SceneObject go);

    void OnCheckBoxClick(int index, bool boo);
}

/// <summary>Asks where the player can grow, and shows the answer: advice under seven tabs.</summary>
[PerAccount]
public sealed class UIPlayerPromotePanelMgr(CHandleMgr? mgr) : CHandleBase(mgr), IIPlayerPromoteCall
{
    private const string Row = "Prefab/UIPanel/PlayerPromoteItem";
    /// <summary>
    /// The unlock_system_type whose condition_parameter is used to sort closed advice.
    /// </summary>
    private const int OpensByLevel = 1;
    private const int Tabs = 7;

    /// <summary>
    /// Keyed by the type in the table, which counts from 1 while the tabs count from 0. A type
    /// without advice has no key.
    /// </summary>
    private readonly Dictionary<int, List<PlayerPromoteData>> promoteData = [];
    /// <summary>
    /// Grows to the longest tab opened so far; shorter tabs hide the rest.
    /// </summary>
    private readonly List<PlayerPromoteItem> _list = [];
    /// <summary>
    /// May still be set after the page itself is gone, so it is used only after asking IsOpen.
    /// </summary>
    private UIPlayerPromoteCall? m_viewInstance;
    /// <summary>
    /// Kept from the request until the answer opens the page. The latest request decides.
    /// </summary>
    private bool isLed;

    public static UIPlayerPromotePanelMgr Instance => CHandleMgr.GetSingle().promote_mgr;

    public override void RegistAllHandle() => RegistHandle(MessageID.common_player_strengthen_list_ret, GetPlayerPromoteResultHandle);

    /// <summary>Asks for the advice; the answer opens its page.</summary>
    /// <param name="isLed">The player wants to win a fight: a hand lies on the way that helps most.</param>
    public void SendInfo(bool isLed = false)
    {
        this.isLed = isLed;
        MessageController.Instance.Send(MessageID.common_player_strengthen_list_req, [], C2SMessageType.ActiveWait);
    }

    /// <summary>The player's power has changed.</summary>
    public void ShowPower()
    {
        if (m_viewInstance is { IsOpen: true } view)
            view.SetPowerValue(playerData.GetInstance().selfData.FightLv);
    }

    /// <summary>
    /// Clears the rows along with the page, since their objects hang below it and are destroyed
    /// with it.
    /// </summary>
    public void CloseProMoteUI()
    {
        promoteData.Clear();
        _list.Clear();
        m_viewInstance?.CloseUI();
        m_viewInstance = null;
    }

    /// <summary>A hero stands in front of the sky, not of this page: it waits until theirs has closed.</summary>
    public void StepAside(bool isAside)
    {
        if (m_viewInstance is { IsOpen: true } view)
            view.Root.Active = !isAside;
    }

    public void OnClickBack(SceneObject go) => CloseProMoteUI();

    /// <summary>
    /// Acts only when a tab is checked, not when it is unchecked. Index 0 shows type 1, index 6
    /// type 7.
    /// </summary>
    public void OnCheckBoxClick(int index, bool boo)
    {
        if (boo && index is >= 0 and < Tabs)
            CreateItem(index + 1);
    }

    /// <summary>
    /// Gives null for an id without a row or a row not released, and the caller drops it. A missing
    /// "ul" means closed, a missing "va" 0 percent.
    /// </summary>
    private static PlayerPromoteData? Read(JsonMap entry)
    {
        if (Tables.Row<StrongerNode>(AscertainUtil.TryGetInt(entry, "id", 0)) is not { released: not 0 } row)
            return null;
        return new PlayerPromoteData(row, Tables.Row<UnLockFunctionNode>(row.unlock_system))
        {
            isOpen = AscertainUtil.TryGetInt(entry, "ul", 0) == 1, ratingValue = AscertainUtil.TryGetFloat(entry, "va", 0),
        };
    }

    /// <summary>What is open comes first, then what tasks open, then what levels do.</summary>
    private static (int, int) Order(PlayerPromoteData advice) =>
        advice.isOpen ? (0, advice.strongerNode.unlock_system)
        : advice.unlockNode!.unlock_system_type != OpensByLevel ? (1, 0)
        : (2, advice.unlockNode.condition_parameter);

    /// <summary>
    /// A failed answer returns before anything is cleared, so the advice shown before stays.
    /// </summary>
    private bool GetPlayerPromoteResultHandle(CReadPacket packet)
    {
        if (!Succeeded(packet))
            return false;
        promoteData.Clear();
        // A value that is no array of maps counts as an empty list, so one odd entry doesn't stop
        // the others.
        var all = (packet.data?.GetValueOrDefault("item") as JsonMap ?? []).Values
            .SelectMany(static list => list as JsonMap[] ?? []).Select(Read).OfType<PlayerPromoteData>();
        // Order reads unlockNode of closed advice unchecked, so entries without it must go first.
        // Open advice with unlock_system 12 sorts as (0, 12), advice opened by a task as (1, 0),
        // and advice opened at level 30 as (2, 30).
        foreach (var tab in all.Where(static advice => advice.isOpen || advice.unlockNode != null).GroupBy(static advice => advice.strongerNode.type))
            promoteData[tab.Key] = [.. tab.OrderBy(Order)];
        Open();
        return true;
    }

    private void Open()
    {
        if (m_viewInstance is not { IsOpen: true })
        {
            // The old rows went with the old page; kept here, they would be counted as ready and
            // no new ones made.
            _list.Clear();
            m_viewInstance = new UIPlayerPromoteCall(this);
        }

        ShowPower();
        // Must come before the search below: it runs CreateItem at once, and only then does _list
        // hold the rows of the first tab.
        m_viewInstance.ShowFirstTab();
        // Rows left over from a longer tab are inactive and still hold old advice, hence the check
        // of Active. Only the first tab is searched; if the step isn't there, no hand is shown.
        if (isLed && NextStep.Find() is { Hero: not null } next && _list.Find(row => row.Object.Active && row.Step == next.Kind) is { } way)
            NextStep.Point(way.Object.Find("GoBtn")!, "HelpsMostNow");
        isLed = false;
    }

    private void CreateItem(int type)
    {
        if (m_viewInstance is not { IsOpen: true } view)
            return;
        var shown = promoteData.GetValueOrDefault(type) ?? [];
        // Makes only the rows that are missing: with 5 at hand and 8 to show, 3 more. If the
        // prefab can't be loaded, the loop ends and the rows at hand are used.
        while (_list.Count < shown.Count && Resources.Load<SceneObject>(Row) is { } template)
        {
            var row = template.Copy(view.Rows);
            row.Name = _list.Count.ToString(CultureInfo.InvariantCulture);
            _list.Add(row.GetComponent<PlayerPromoteItem>()!);
        }

        foreach (var (at, row) in _list.Index())
        {
            // Spare rows are hidden rather than destroyed, ready for a longer tab.
            row.Object.Active = at < shown.Count;
            if (at < shown.Count)
                row.Info(shown[at]);
        }

        view.LayOut();
    }
}

/// <summary>The page with the advice.</summary>
public sealed class UIPlayerPromoteCall
{
    private const string Template = "Prefab/UIPanel/UIPlayerPromotePanel";

    private readonly SceneObject? gameObject;
    private readonly GUISingleCheckBoxGroup checkBoxs;
    private readonly Label powerValue;
    private readonly ScrollView scrollView;
    private readonly Grid bossGrid;

    /// <summary>
    /// If the prefab can't be made, the constructor ends early and the controls stay unset. IsOpen
    /// is then false, and callers must ask it before using Root, Rows or LayOut.
    /// </summary>
    public UIPlayerPromoteCall(IIPlayerPromoteCall caller)
    {
        gameObject = Control.CreatPrefab(Template, Game.UiRoot, null);
        if (gameObject == null)
            return;
        Control.CreatPrefab(UIPanelID.UIMoney, gameObject, [MoneyType.Energy, MoneyType.Gold, MoneyType.Diamond]);
        GUIManager.Instance.CheckTransCover(gameObject.GetComponent<Panel>());
        powerValue = gameObject.Find<Label>("PowerValue");
        scrollView = gameObject.Find<ScrollView>("ScrollView");
        bossGrid = gameObject.Find<Grid>("ScrollView/MultList");
        checkBoxs = gameObject.Find<GUISingleCheckBoxGroup>("CheckBoxs");
        checkBoxs.onClick = caller.OnCheckBoxClick;
        var back = gameObject.Find("BackBtn")!;
        back.GetComponent<GUISingleButton>()!.onClick = () => caller.OnClickBack(back);
    }

    /// <summary>Scenes take their panels with them.</summary>
    public bool IsOpen => gameObject != null;

    public SceneObject Root => gameObject!;

    public SceneObject Rows => bossGrid.Object;

    public void SetPowerValue(long value)
    {
        if (gameObject == null)
            return;
        powerValue.Text = FerrowUtil.Amount(value);
        FerrowUtil.SetLabelConfig(powerValue, 110000);
    }

    public void ShowFirstTab()
    {
        if (gameObject == null)
            return;
        checkBoxs.setMaskState(0);
        // Calls the handler directly, so the rows are filled before this method returns.
        checkBoxs.onClick?.Invoke(0, true);
    }

    public void LayOut()
    {
        // The grid goes first, so that the scroll view is reset with the rows in their new places.
        bossGrid.LayOut();
        scrollView.ResetPosition();
    }

    public void CloseUI()
    {
        if (gameObject == null)
            return;
        // Needs the panel while it still exists, so it comes before Destroy.
        PanelExit.Leave(gameObject);
        gameObject.Destroy();
    }
}

public sealed partial class CHandleMgr
{
    public UIPlayerPromotePanelMgr promote_mgr => Of<UIPlayerPromotePanelMgr>();
}
