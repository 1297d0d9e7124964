/*
 * Lists the rune pages and sends what the player picks: the page to edit, the page for a hero, or
 * the purchase of a locked one. SetUI takes in the purpose, the page in use and the hero before
 * the rows are drawn from them. ShowHandler fills one InscriptionPageItem for each page of the
 * model's datalist, and the item looks back at the open list for runeId and heroData. The reply to
 * a choice closes the panel, while a new page list shows it again.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>All rune pages: the player chooses the one to edit, or the one that a hero uses.</summary>
public sealed class InscriptionPageListPanle : GUIBase
{
    private const string Row = "Prefab/UIPanel/InscriptionPageItem";

    public static InscriptionPageListPanle? Instance;

    public GUISingleButton backBtn;

    /// <summary>The page that is in use: for the list's purpose, that of the screen or of the hero.</summary>
    [NotContent] public long runeId;

    /// <summary>Whose page is chosen.</summary>
    [NotContent] public HeroData? heroData;

    [NotContent] public Inspector inspectorType;

    /// <summary>
    /// Row n shows page n of the model's datalist; rows are made once and then filled again.
    /// </summary>
    private readonly List<InscriptionPageItem> _goList = [];
    private Layout grid;

    private static InscriptionModel Model => InscriptionModel.Instance;

    protected override uint[] HearsOf =>
        [MessageID.runes_page_hero_use_ret, MessageID.runes_page_list_ret, MessageID.runes_change_page_ret];

    public override UIPanelID GetUIKey() => UIPanelID.InscriptionPageListPanle;

    public override void ReceiveData(uint messageID)
    {
        if (messageID == MessageID.runes_page_list_ret)
            Show();
        else
            Control.HideGUI(GetUIKey());
    }

    /// <summary>Shows what has become of a page.</summary>
    public void Refresh(InscriptionData? da)
    {
        // Rows are found by page number, so page 1 has to be the first in datalist. A number
        // without a row gives null and is passed over.
        if (da is null || _goList.ElementAtOrDefault((int)da.Id - 1) is not { } row)
            return;
        da.Intype = inspectorType;
        row.RefreshData(da);
    }

    /// <summary>What the list is for, the page in use, and the hero.</summary>
    protected override void SetUI(object?[]? uiParams)
    {
        base.SetUI(uiParams);
        // A parameter that is missing or of another type leaves the former value. The page number
        // must come as a long: a boxed int fails the cast and runeId stays as it was.
        inspectorType = uiParams?.ElementAtOrDefault(0) as Inspector? ?? inspectorType;
        runeId = uiParams?.ElementAtOrDefault(1) as long? ?? runeId;
        heroData = uiParams?.ElementAtOrDefault(2) as HeroData ?? heroData;
    }

    protected override void Init()
    {
        Instance = this;
        grid = Object.Find<Layout>("Scroll View/Grid");
        backBtn.onClick = () => Control.HideGUI(GetUIKey());
    }

    protected override void OnLoadData()
    {
        // Their levels change with every rune.
        RunePanels.Send(MessageID.runes_page_list_req, []);
    }

    protected override void ShowHandler()
    {
        if (ResourceManager.Instance.LoadPrefab(Row) is not { } template)
            return;
        foreach (var (index, page) in Model.datalist.Index())
        {
            // A row is made only when the pages outnumber the rows so far, so showing the panel
            // again adds none for the same pages.
            if (index == _goList.Count)
            {
                var row = GUIManager.Instance.CreatPrefab(template, grid.Object, null)!;
                row.Name = $"{index}";
                _goList.Add(row.GetComponent<InscriptionPageItem>()!);
            }

            // Set before Info, because the row picks its captions and its action by this purpose.
            page.Intype = inspectorType;
            _goList[index].Info(page);
        }

        grid.LayOut();
    }
}

/// <summary>A rune page in the list of pages.</summary>
public sealed class InscriptionPageItem : GUISingleItemList
{
    private const int Unlock = 100317;
    /// <summary>
    /// Edited and Used mark the current page. The text numbered one lower is the button's caption
    /// for the same purpose, so these numbers have to stay in pairs.
    /// </summary>
    private const int Edited = 100319;
    private const int Used = 100321;
    private const int BuyPage = 100323;
    private const int TooPoor = 100324;
    private const int Price = 500;

    public GUISingleLabel nameLabel;
    public GUISingleLabel compileIngLabel;
    public GUISingleButton changeNameBtn;
    public GUISingleButton compileBtn;
    public Sprite suo;
    public GUISingleSprite levelBg;

    private InscriptionData? data;

    private static InscriptionPageListPanle? List => InscriptionPageListPanle.Instance.Alive();

    public override void Info(object? obj)
    {
        if (obj is InscriptionData page)
            RefreshData(page);
    }

    public void RefreshData(InscriptionData? o)
    {
        // Kept even when null, so that the buttons of such a row do nothing instead of acting on
        // the former page.
        data = o;
        if (o is null)
            return;
        // Without an open list runeId is null, which equals no page number, so no row counts as
        // current.
        var isCurrent = o.IsOpenPage && o.Id == List?.runeId;
        var caption = o.Intype == Inspector.Compile ? Edited : Used;
        nameLabel.text = o.Name;
        levelBg.Object.Active = changeNameBtn.Object.Active = o.IsOpenPage;
        levelBg.text = FerrowUtil.Amount(o.Level);
        suo.Object.Active = !o.IsOpenPage;
        compileIngLabel.Object.Active = isCurrent;
        compileIngLabel.text = TI18N.GetLang(caption);
        compileBtn.Object.Active = !isCurrent;
        compileBtn.AtlasName = Control.GetUIAtlas("RuneIcon");
        compileBtn.spriteName = o.IsOpenPage ? "huanganniu" : "lananniu";
        // An open page takes 100318 when the list is for editing and 100320 when it is for a hero;
        // a locked one takes Unlock.
        compileBtn.text = TI18N.GetLang(o.IsOpenPage ? caption - 1 : Unlock);
    }

    protected override void InitItem()
    {
        // The handlers read data when they are clicked, so they are set once and still act on the
        // page that the row shows by then.
        changeNameBtn.onClick = () =>
        {
            if (data is not null)
                InscriptionPageChangeName.Instance.Rename(data);
        };
        compileBtn.onClick = OnClick;
    }

    private void OnClick()
    {
        if (data is null)
            return;
        // Buying comes first, whatever the list is for. A page for a hero is sent only if the list
        // knows the hero; otherwise the click does nothing.
        if (!data.IsOpenPage)
            AskToBuy(data);
        else if (data.Intype == Inspector.Compile)
            RunePanels.Send(MessageID.runes_change_page_req, new JsonMap { ["arg1"] = data.Id });
        else if (List?.heroData is { } hero)
            RunePanels.Send(MessageID.runes_page_hero_use_req, new JsonMap { ["arg1"] = (int)hero.id, ["arg2"] = data.Id });
    }

    private static void AskToBuy(InscriptionData page)
    {
        // The hint box is shared, so a question that is already open isn't replaced.
        if (HintBox.Instance.objPanle != null)
            return;
        // Exactly 500 diamonds are enough.
        if (playerData.GetInstance().baginfo.diamond < Price)
        {
            HintBox.Instance.InitUI(TI18N.GetLang(TooPoor), null, null, "确认", "取消");
            return;
        }

        // The request is sent from the box's callback, not when the box opens. It carries the
        // list's purpose as 0 for editing or 1 for use.
        HintBox.Instance.InitUI(TI18N.GetLang(BuyPage), () => RunePanels.Send(
            MessageID.runes_create_page_req, new JsonMap { ["arg1"] = page.Id, ["arg2"] = (int)page.Intype }), null, "确认", "取消");
    }
}
