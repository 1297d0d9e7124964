/*
 * Shows sweep results as rows that appear one after another on a repeating timer. SetUI stores the
 * entries and Init wires the buttons; whichever comes last starts the reveal through AddRaidsItem.
 * From then on itemIndex is the only progress marker: ShowItemRaids advances it until it reaches
 * the entry count, then frees the buttons. Each row is an ItemRaids, which merges its rewards by
 * id before filling its slots. Sweeping again goes back through UISceneEntry.
 */
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>What sweeps have brought, run by run. A tap hurries the runs that are still to come.</summary>
public sealed class UIRaids : GUIBase
{
    private const string Row = "RaidsItem";
    private const float Pause = 0.5f, ShortPause = 0.01f;

    /// <summary>So many runs can be seen at once.</summary>
    private const int Visible = 2;

    public GUISingleButton backBtn, raidsBtn, defineBtn;
    public ScrollView scrollView;
    public Grid itemGrid;

    private SceneObject bgPanel;
    private SceneNode? sceneNode;

    /// <summary>A run is a map; what came beside all of them is a list of things.</summary>
    private List<object> item = [];

    /// <summary>
    /// Scroll position right after a reset; row offsets are added to it, so they don't pile up.
    /// </summary>
    private Vector3 top;
    /// <summary>
    /// raidsCount isn't set back with itemIndex, so a repeated sweep in the same panel goes on
    /// numbering: after runs 1 to 3 comes 4.
    /// </summary>
    private int raidsCount, itemIndex;
    private bool isSetUp;

    public override UIPanelID GetUIKey() => UIPanelID.UIRaids;

    private bool IsRevealing => itemIndex < item.Count;

    /// <summary>The runs, what came beside them, and the level.</summary>
    protected override void SetUI(object?[]? uiParams)
    {
        base.SetUI(uiParams);
        if (uiParams is not [JsonMap[] runs, var other, SceneNode level, ..])
            return;
        item = [.. runs];
        // The whole array becomes one last entry, so it takes a single row; an empty one adds
        // none.
        if (other is JsonMap[] { Length: > 0 } more)
            item.Add(more);
        sceneNode = level;
        if (isSetUp)
            AddRaidsItem();
    }

    protected override void Init()
    {
        base.Init();
        isSetUp = true;
        bgPanel = Object.Find("Panel")!;
        Notices.Of(Object.Find("Panel/Sprite")!).Click = _ => Hurry();
        backBtn.onClick = defineBtn.onClick = OnDefineBtnClick;
        raidsBtn.onClick = OnRaidsBtnClick;
        AddRaidsItem();
    }

    protected override void OnRelease()
    {
        base.OnRelease();
        CancelCalls(ShowItemRaids);
        UISceneEntry.Instance?.RefreshUI();
        Global.isSaoDang = false;
        Global.item_c.Clear();
        if (!Global.isMainCityUpgrade)
            return;
        Global.isMainCityUpgrade = false;
        CityWays.OpenBeside(UIPanelID.UIUpgrade);
    }

    private void AddRaidsItem()
    {
        // Rows are hidden, not destroyed; ShowItemRaids takes the first hidden one before it
        // creates another.
        foreach (var row in itemGrid.Object.Children)
            row.Active = false;
        itemIndex = 0;
        scrollView.ResetPosition();
        top = scrollView.Object.LocalPosition;
        // The panel that catches the hurrying tap is on only when there are more than two entries.
        bgPanel.Active = item.Count > Visible;
        SetBtnStateCollider(false);
        Reveal(Pause);
    }

    private void Reveal(float pause)
    {
        // Hurrying starts a second timer, so the running one must go first. itemIndex stays, and
        // the reveal goes on where it was.
        CancelCalls(ShowItemRaids);
        if (IsRevealing)
            CallEvery(ShowItemRaids, 0, pause);
        else
            SetBtnStateCollider(true);
    }

    /// <summary>Shows the next run.</summary>
    private void ShowItemRaids()
    {
        if (IsRevealing)
        {
            var row = itemGrid.Object.Children.FirstOrDefault(static row => !row.Active) ?? Resource.CreatPrefabs(Row, itemGrid.Object, default, null)!;
            row.Active = true;
            var told = item[itemIndex++];
            // Only maps raise the count; the array of extras gets 0 and leaves the numbering
            // alone.
            row.GetComponent<ItemRaids>()!.RefreshUI(told, sceneNode?.power_cost ?? 0, told is JsonMap ? ++raidsCount : 0);
            itemGrid.LayOut();
            scrollView.InvalidateBounds();
            // From the third entry on, the list moves one row per entry: the third shifts it by
            // one cell height, the fifth by three.
            if (itemIndex > Visible)
                SpringMover.Begin(scrollView.Object, top + new Vector3(0, itemGrid.CellHeight * (itemIndex - Visible), 0));
        }

        // Checked after showing, so the last entry ends the timer in the same call instead of one
        // pause later.
        if (IsRevealing)
            return;
        CancelCalls(ShowItemRaids);
        bgPanel.Active = false;
        SetBtnStateCollider(true);
    }

    private void Hurry()
    {
        if (IsRevealing)
            Reveal(ShortPause);
    }

    private void SetBtnStateCollider(bool isOn)
    {
        // Gray while rows still come. Without a UISceneEntry the comparison with false fails, and
        // the button is Normal.
        raidsBtn.SetState(!isOn ? ButtonState.Gray : UISceneEntry.Instance?.CanSweepAgain == false ? ButtonState.Disabled : ButtonState.Normal);
        defineBtn.SetState(isOn ? ButtonState.Normal : ButtonState.Gray);
    }

    /// <summary>As often again, if there is enough for it.</summary>
    private void OnRaidsBtnClick()
    {
        if (UISceneEntry.Instance is not { } level)
            return;
        // The recount must come first: CleanoutDungeons compares the stored voucher number with
        // the count asked for.
        level.BuySweepVoucher();
        level.CleanoutDungeons(level.CleanoutCount);
    }

    private void OnDefineBtnClick()
    {
        // With one or two entries a click closes the panel even while they are still appearing.
        if (IsRevealing && item.Count > Visible)
            Hurry();
        else
            Control.HideGUI(GetUIKey());
    }
}

/// <summary>What one sweep has brought, or what came beside all of them.</summary>
public sealed class ItemRaids : Component
{
    private const long Gold = 114000100, Experience = 114000300;

    public Label RaidsCount, Vitality;
    public SceneObject Energy;
    public Grid itenGrid;
    public SceneObject[] GoodItem;

    /// <param name="entry">A run with its gold and things, or only things.</param>
    /// <param name="exp">The run's energy, and so what the player learned.</param>
    /// <param name="number">Counts the runs; 0 for what came beside them.</param>
    public void RefreshUI(object entry, int exp, int number)
    {
        var run = entry as JsonMap;
        RaidsCount.Text = run == null ? TI18N.GetLang(101133) : TI18N.GetLang(101131) + number + TI18N.GetLang(101132);
        Vitality.Text = $"-{exp}";
        Vitality.Object.Active = Energy.Active = run != null && exp > 0;
        // Keeps the order of first arrival, so gold and experience, when above zero, take the
        // first slots.
        var things = new OrderedDictionary<long, int>();
        if (run != null)
        {
            Add(Gold, AscertainUtil.TryGetInt(run, "gold", 0));
            Add(Experience, exp);
        }

        // A missing or different "item" value gives an empty list, and elements that aren't maps
        // are skipped.
        foreach (var thing in ((run == null ? entry : run.GetValueOrDefault("item")) as Array)?.OfType<JsonMap>() ?? [])
            Add(AscertainUtil.TryGetLong(thing, "id", 0), AscertainUtil.TryGetInt(thing, "at", 0));
        for (var i = 0; i < GoodItem.Length; i++)
        {
            // Reused rows may hold more slots than are needed now, so the rest are hidden. Things
            // beyond the last slot aren't shown.
            GoodItem[i].Active = i < things.Count;
            if (i < things.Count)
                RefreshItem(GoodItem[i], things.GetAt(i).Key, things.GetAt(i).Value);
        }

        itenGrid.LayOut();

        void Add(long id, int count)
        {
            // The same id twice becomes one slot: counts of 2 and 3 show as 5. Zero or less adds
            // nothing.
            if (count > 0)
                things[id] = things.GetValueOrDefault(id) + count;
        }
    }

    private static void RefreshItem(SceneObject slot, long id, int count)
    {
        var item = new ItemData(id);
        ItemLook.DrawIcon(slot.Find<Sprite>("Icon"), item);
        ItemData.SetAngleMarking(slot.Find<Sprite>("Subscript"), item.Node.types);
        slot.GetComponent<Sprite>()!.SpriteName = ItemData.GetFrameByGradeType(item.Node.grade);
        slot.Find<Label>("Count").Text = FerrowUtil.Amount(count);
        // Assigned anew on each refresh, so a reused slot shows the tip of its present item.
        Notices.Of(slot).Click = _ => ItemLook.Tip(item);
    }
}
