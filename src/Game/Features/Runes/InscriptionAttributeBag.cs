/*
 * Fills the rows with runes that still have free copies and turns a touch on a row into a mount
 * request. InitUI filters and sorts the model's m_minBagDataList into _itemlist, whose order
 * OnRowClick relies on to map a row index back to its rune. The model's selected site decides both
 * the filter and the site number that is sent. The reply comes back through ReceiveData, which
 * fills the rows again. InscriptionAttributeBagItem draws the single row.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// Runes to put in, the best first: those for the selected site, or all. A touch puts one in; without a selected site it goes
/// into any that it fits.
/// </summary>
public sealed class InscriptionAttributeBag : GUIBase
{
    private const int Yellow = 4;

    // Why a rune finds no site: all are locked, or none is free. Yellow ones have texts of their own.
    private const int YellowLocked = 100303;
    private const int AllLocked = 100304;
    private const int YellowTaken = 100305;
    private const int AllTaken = 100306;

    /// <summary>So many sites of a colour there are.</summary>
    private const int YellowSites = 2;
    private const int OtherSites = 8;

    public GUISingleButton backBtn;
    public GUISingleLabel title;

    private readonly RuneRows rows = new("Prefab/UIPanel/InscriptionAttributeBagItem",
        InscriptionAttributeBagItem.Instance.InitUI);
    private List<InscriptionData> _itemlist = [];

    private static InscriptionModel Model => InscriptionModel.Instance;

    protected override uint[] HearsOf => [MessageID.runes_mount_ret, MessageID.runes_current_page_info_ret];

    public override UIPanelID GetUIKey() => UIPanelID.InscriptionAttributeBag;

    public override void ReceiveData(uint messageID)
    {
        if (messageID == MessageID.runes_current_page_info_ret)
            Show();
        else
            InitUI();
    }

    protected override void Init()
    {
        FerrowUtil.ToLocalization(title.Label!, "UIInscriptionAttributeBagLC");
        rows.Find(Object);
        backBtn.onClick = OnBack;
        SublineTaskManager.Instance.GoOn(3);
    }

    protected override void OnLoadData() => RunePanels.AskForFreeRunes();

    protected override void ShowHandler() => InitUI();

    private void OnBack()
    {
        SublineTaskManager.Instance.Leave();
        RunePanels.LeaveSite(this);
        Control.HideGUI(GetUIKey());
    }

    private void InitUI()
    {
        // Returns before _itemlist is touched, so the rows keep what they had.
        if (Model.m_minBagDataList.Count == 0)
            return;
        // Colour 0 stands for no selected site and lets every colour through.
        var selectColor = Model.selectInscriptionData?.Colour ?? 0;
        // Level outranks colour: a blue rune (2) of level 5 comes before a yellow one (4) of level
        // 4, but after a yellow one of level 5.
        _itemlist = [.. Model.m_minBagDataList.Where(rune =>
            rune.IsNotAssemble > 0 && (selectColor == 0 || rune.Colour == selectColor))
            .OrderByDescending(static rune => rune.Level).ThenByDescending(static rune => rune.Colour)];
        rows.Show(_itemlist, OnRowClick);
    }

    private void OnRowClick(int index)
    {
        if (index >= _itemlist.Count || Model.m_InscriptionDataList.Count == 0)
            return;
        // The task moves on before it is known whether the rune fits, so even a refused touch
        // counts.
        if (index == 0)
            SublineTaskManager.Instance.GoOn(4);
        var rune = _itemlist[index];
        // Sites count from 1, so 0 names none in particular. A selected site that is taken or
        // locked falls through to the second case, where another empty site of the colour will do.
        if (Model.PageId != 0 && Model.selectInscriptionData is { Id: SiteCode.Empty } site)
            Mount(site.Index, rune);
        else if (Model.PageId != 0 && SitesFor(rune).Any(static site => site.Id == SiteCode.Empty))
            Mount(0, rune);
        else
            TellWhyNot(rune);
    }

    private static void Mount(int site, InscriptionData rune) => RunePanels.Send(
        MessageID.runes_mount_req, new JsonMap { ["arg1"] = Model.PageId, ["arg2"] = site, ["arg3"] = rune.Id });

    private static IEnumerable<InscriptionData> SitesFor(InscriptionData rune) =>
        Model.m_InscriptionDataList.Where(site => site.Colour == rune.Colour);

    private static void TellWhyNot(InscriptionData rune)
    {
        var isYellow = rune.Colour == Yellow;
        var all = isYellow ? YellowSites : OtherSites;
        // Locked codes are negative and so also differ from Empty, which is why they are tested
        // first. With yellow sites -1 and -3 the text is YellowLocked; with -1 and a rune it is
        // YellowTaken; with -1 and 0 neither count reaches 2 and nothing is said.
        var text = SitesFor(rune).Count(static site => site.Id < 0) >= all ? (isYellow ? YellowLocked : AllLocked)
            : SitesFor(rune).Count(static site => site.Id != SiteCode.Empty) >= all ? (isYellow ? YellowTaken : AllTaken)
            : 0;
        if (text == 0)
            return;
        RunePanels.Sound("refuse");
        Control.Tip(TI18N.GetLang(text));
    }
}

/// <summary>Shows a rune to put in on its row.</summary>
public sealed class InscriptionAttributeBagItem : Singleton<InscriptionAttributeBagItem>
{
    public void InitUI(SceneObject? row, InscriptionData? rune)
    {
        if (row == null || rune is null)
            return;
        if (BrevikUtil.FindComponent<Sprite>(row, "Icon") is { } icon)
            ItemLook.DrawIcon(icon, rune);
        SetText(row, "Name", rune.Name);
        SetText(row, "Count", "x" + FerrowUtil.Amount(rune.IsNotAssemble));
        SetText(row, "AttributeNameLabel", RunePanels.Flowing(rune));
    }

    /// <summary>
    /// A row without such a label is left as it is. InscriptionItem fills its rows through this
    /// too.
    /// </summary>
    internal static void SetText(SceneObject row, string name, string text)
    {
        if (BrevikUtil.FindComponent<Label>(row, name) is { } label)
            label.Text = text;
    }
}
