/*
 * Lets the player gather spare gear into places and ask the server to break it down. ReInit
 * tallies the bag into itemNumDic, and FlushEquipList lists what the filters leave; adding or
 * removing a piece moves copies between the tally's two halves, fills or frees a place in
 * ResolveDic, and lists again. OnResolve asks for confirmation, then Quit gathers the places and a
 * routine plays the effect before it sends the request. The tally and the places describe the same
 * choice, so they have to change together.
 */
using System.Collections;
using System.Globalization;
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Breaks spare gear down into what it was made of.</summary>
public sealed class UIResolveModel : GUIBase
{
    private const string EffectTemplate = "Effect/Prefabs/UI/UI_fenjie_wancheng";
    private const float EffectSeconds = 1.2f;

    private const float EffectFades = 2;

    private static readonly (string Label, string Key)[] Captions =
    [
        ("CelerityBtn/CelerityBtnLabel", "UI_ZB_FJ_002"), ("ResolveBtn/ResolveBtnLabel", "UI_ZB_FJ_003"),
        ("FiltrateBtn/FiltrateBtnLabel", "UI_ZB_FJ_011"), ("EquipList/listTitleLabel", "UI_ZB_FJ_004"),
        ("Resolve/LookTip", "UI_ZB_FJ_001"), ("PreviewPanel/PreviewLabel", "UI_ZB_FJ_007"),
        ("EquipList/NoItemTip/tip", "UI_ZB_FJ_009"),
    ];

    public static UIResolveModel? instances;

    public GUISingleButton celerityBtn, resolveBtn, filtrateBtn;
    public SceneObject filtrateBackBtn;
    public GUISingleButton findBtn;
    public SceneObject previewPanel, filtratePanel;
    public CommonWrapLoopList cwl;
    public SceneObject itemPrefab;

    /// <summary>The places for what is to be broken down.</summary>
    public Grid ResolveGrid;

    public GUISingleCheckBoxGroup proGrid, plaGrid;

    /// <summary>What the list shows, and all that could be broken down.</summary>
    [NotContent] public List<ItemData> equipList = [];
    [NotContent] public List<ItemData> allequipList = [];

    /// <summary>The places by their index.</summary>
    [NotContent] public OrderedDictionary<string, ItemResolve> ResolveDic = [];

    /// <summary>
    /// Keyed by the item's id and built anew by FlushNum, which sets every chosen number back to 0.
    /// </summary>
    [NotContent] public Dictionary<long, ItemNum> itemNumDic = [];
    public MessagePanel Meesage;

    /// <summary>For whom, and worn where; 0 for all.</summary>
    [NotContent] public int proIndex, plaIndex;

    [NotContent] public List<SceneObject> uiList = [];

    /// <summary>Takes all touches while gear is being broken down.</summary>
    public SceneObject Mask;

    [NotContent] public bool isFiltrate;
    public SceneObject effectContainer;
    [NotContent] public SceneObject? resolveEffectGo;

    private static List<ItemData> Gear => playerData.GetInstance().GetItemListByItmeType(ItemType.Equip);

    /// <summary>
    /// Evaluated afresh at each use, so it follows the places as they fill and empty.
    /// </summary>
    private IEnumerable<ItemResolve> Filled => ResolveDic.Values.Where(static place => place.data != null);

    public override UIPanelID GetUIKey() => UIPanelID.ResolveModel;

    /// <summary>Destroys all that lies below an object.</summary>
    public static void ClearChildren(SceneObject t)
    {
        // Works on a copy of the children, so the loop does not depend on a list that destroying
        // may change.
        foreach (var child in t.Children.Reverse().ToArray())
            child.Destroy();
    }

    /// <summary>Lists the gear for some heroes and some places; false when there is none.</summary>
    public bool FlushEquipList(int pro, int pla)
    {
        // Gear with no id for breaking down is never offered, whatever the filters say.
        allequipList = Gear.FindAll(static item => item.Node.disassemble_id != 0);
        equipList = [.. allequipList.Where(Fits).OrderBy(static item => item.Node.props_lv)];
        // The visible rows are filled here by hand; cwl also holds SetItemUIData as its callback,
        // set in Init.
        uiList = cwl.OnInitUI(itemPrefab, equipList.Count) ?? [];
        for (var i = 0; i < uiList.Count; i++)
            SetItemUIData(uiList[i], i);
        cwl.SetWrap();
        Object.Find("EquipList/NoItemTip")!.Active = equipList.Count == 0;
        // Depends on the places, so callers change those first and refill afterwards.
        resolveBtn.SetState(Filled.Any() ? ButtonState.Normal : ButtonState.CanClickDisabled);
        return equipList.Count > 0;

        bool Fits(ItemData item) =>
            (pro == 0 || (item.Node.profession_limit ?? []).Contains(pro)) && (pla == 0 || item.Node.place == pla);
    }

    /// <summary>Lists what the ticked filters leave.</summary>
    public void Refill() => FlushEquipList(proIndex, plaIndex);

    /// <summary>Counts again what is in the bag, and lists it.</summary>
    public void ReInit()
    {
        // The tally comes first because the rows read it. It does not empty the places, which
        // HideHandler has done by the time the panel is shown again.
        FlushNum(Gear);
        Refill();
    }

    /// <summary>Puts copies of a piece into its place, or the first free one.</summary>
    public void AddResolveEquipList(ItemData item, int count, bool refresh)
    {
        // Copies of one piece share a place, so a free one is taken only for a piece not yet
        // there.
        var place = Filled.FirstOrDefault(place => place.data!.Id == item.Id)
            ?? ResolveDic.Values.FirstOrDefault(static place => place.data is null);
        // Nothing moves when no place is free, the piece is not tallied, or the count is outside 1
        // to equipNum. Of 5 copies, adding 3 leaves 2 and shows 3; adding 2 more leaves 0 and
        // shows 5; a further 1 is ignored.
        if (place != null && itemNumDic.GetValueOrDefault(item.Id) is { } numbers && count > 0 && count <= numbers.equipNum)
        {
            numbers.equipNum -= count;
            numbers.resolveNum += count;
            place.Show(item, numbers.resolveNum);
        }

        if (refresh)
            Refill();
    }

    /// <summary>Takes out what lies in a place.</summary>
    public void RemoveResolveEquipList(string key)
    {
        if (ResolveDic.GetValueOrDefault(key) is { data: { } item } place)
        {
            // All copies go back at once, not one per touch: 2 left and 3 chosen become 5 and 0.
            if (itemNumDic.GetValueOrDefault(item.Id) is { } numbers)
                (numbers.equipNum, numbers.resolveNum) = (numbers.num, 0);
            place.Show(null, 0);
        }

        Refill();
    }

    /// <summary>Empties all places.</summary>
    public void ClearResolveEquipList()
    {
        // Leaves the tally alone, so the chosen numbers stay until ReInit builds it again.
        foreach (var place in Filled.ToArray())
            place.Show(null, 0);
        ResolveGrid.LayOutLater();
    }

    protected override void Init()
    {
        base.Init();
        instances = this;
        MakePlaces();
        foreach (var (path, key) in Captions)
            Object.Find<Label>(path).Text = TI18N.GetLang(key);
        celerityBtn.onClick = OnCelerity;
        resolveBtn.onClick = OnResolve;
        findBtn.onClick = OnFind;
        filtrateBtn.onClick = OnFiltrate;
        Notices.Of(filtrateBackBtn).Click = _ => OnBackFiltrate();
        // The groups allow several ticks; it is Toggle that keeps them to one or none.
        proGrid.State = plaGrid.State = CheckBoxGroupState.Mult;
        proGrid.onClick = OnProGridClick;
        plaGrid.onClick = OnPlaGridClick;
        cwl.setItemUIData = SetItemUIData;
        resolveEffectGo = ResourceManager.Instance.LoadPrefab(EffectTemplate);
    }

    protected override void ShowHandler()
    {
        base.ShowHandler();
        ReInit();
    }

    protected override void HideHandler()
    {
        base.HideHandler();
        // The choice does not outlive the panel: places are emptied here, and ShowHandler tallies
        // anew.
        ClearResolveEquipList();
        Mask.Active = false;
    }

    private void MakePlaces()
    {
        foreach (var place in ResolveGrid.Object.Children)
        {
            // The count before adding gives the names "0", "1", "2" and so on. The name doubles as
            // the key that ItemResolve sends back when touched.
            place.Name = ResolveDic.Count.ToString(CultureInfo.InvariantCulture);
            ResolveDic.Add(place.Name, place.GetComponent<ItemResolve>()!);
        }
    }

    /// <summary>
    /// Ids must be unique in the list, as ToDictionary throws on a repeated key.
    /// </summary>
    private void FlushNum(List<ItemData> items) =>
        itemNumDic = items.ToDictionary(static item => item.Id, static item => new ItemNum(0, item.Count, item.Count));

    private void SetItemUIData(SceneObject row, int index)
    {
        // The list control may ask for an index past the end; such a row is left as it is.
        if (index >= equipList.Count || row.GetComponent<ItemPrefab>() is not { } view)
            return;
        var item = equipList[index];
        var numbers = itemNumDic.GetValueOrDefault(item.Id) ?? new ItemNum(0, item.Count, item.Count);
        row.Name = item.Id.ToString(CultureInfo.InvariantCulture);
        // Takes the mark from the tally, which also removes one set by a touch that was then
        // cancelled.
        view.mark.Active = numbers.resolveNum > 0;
        view.Show(item, numbers.equipNum);
    }

    private void OnCelerity()
    {
        // Takes only what the filters show, and stops gaining once the places are full. Refilling
        // is held back to one time after the loop; a piece already chosen in full passes 0 and is
        // ignored.
        foreach (var item in equipList)
            AddResolveEquipList(item, itemNumDic.GetValueOrDefault(item.Id)?.equipNum ?? 0, false);
        Refill();
    }

    private void OnProGridClick(int index, bool selected)
    {
        proIndex = Toggle(proGrid, proIndex, index);
        Refill();
    }

    private void OnPlaGridClick(int index, bool selected)
    {
        plaIndex = Toggle(plaGrid, plaIndex, index);
        Refill();
    }

    /// <summary>One box at most is ticked; a second touch takes the tick away.</summary>
    private static int Toggle(GUISingleCheckBoxGroup boxes, int now, int index)
    {
        // Boxes count from 0 but the filter from 1, as 0 stands for all. Touching box 2 while the
        // filter is 0 gives 3 and ticks box 2; touching it again gives 0, and since no index
        // equals -1, every tick goes.
        var next = now == index + 1 ? 0 : index + 1;
        for (var i = 0; i < boxes.GetBoxList().Length; i++)
            boxes.GetBoxList()[i].isSelected = i == next - 1;
        return next;
    }

    private void OnFiltrate()
    {
        isFiltrate = !isFiltrate;
        if (isFiltrate)
            Workshop.Open(filtratePanel);
        else
            filtratePanel.Active = false;
    }

    private void OnBackFiltrate()
    {
        // Kept in step with the panel, or the next touch on the filter button would only flip the
        // flag back.
        isFiltrate = false;
        filtratePanel.Active = false;
    }

    private void OnFind()
    {
        if (Filled.Any())
            previewPanel.GetComponent<PreviewPanel>()!.Show([.. Filled.Select(static place => place.data!.Node.disassemble_id)]);
        else
            Control.Tip(TI18N.GetLang("BreakDownNothing"));
    }

    private void OnResolve()
    {
        // The button still takes touches in its disabled look, so an empty choice is caught here
        // with a tip.
        if (!Filled.Any())
        {
            Control.Tip(TI18N.GetLang("BreakDownNothing"));
            return;
        }

        Workshop.Open(Meesage.Object);
        Meesage.SetTishiLabel(TI18N.GetLang("UI_ZB_FJ_008"), Quit, Cancel);
    }

    private void Cancel() => Meesage.Object.Active = false;

    private void Quit()
    {
        // The ids and counts are copied before the effect starts, so the request holds what was
        // chosen at the confirmation.
        var chosen = new JsonMap();
        foreach (var place in Filled)
            chosen[place.data!.Id.ToString(CultureInfo.InvariantCulture)] = place.count;
        if (chosen.Count > 0)
            StartRoutine(PlayResolveEffect(chosen));
    }

    private IEnumerator PlayResolveEffect(JsonMap chosen)
    {
        // Blocks touches for the whole wait; it is lifted at the end of the routine, or by
        // HideHandler if the panel is hidden earlier.
        Workshop.Open(Mask);
        AudioController.Instance.PlayUISound("forge", false, true);
        var effect = resolveEffectGo == null ? null : resolveEffectGo.Copy(effectContainer);
        yield return Wait.Seconds(EffectSeconds);
        // The copy may be gone after the wait, or may never have been made if the effect did not
        // load; the request is sent either way.
        effect.Alive()?.Destroy(EffectFades);
        MessageController.Instance.Send(MessageID.item_break_down_req, new JsonMap { ["list"] = chosen },
            C2SMessageType.ActiveWait);
        Mask.Active = false;
    }
}
