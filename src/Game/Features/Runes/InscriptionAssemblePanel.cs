/*
 * Draws the sites of the current rune page and keeps them in step with the server's replies.
 * Showing the panel asks for the page and at once draws what the shared InscriptionModel already
 * holds; the reply draws it again and asks for the free runes. A click goes to OnSiteClick in the
 * other half of the class, which selects a site in the model, and ReceiveData later redraws that
 * selected site when the reply comes. Init must have found the "Inscription" object before any
 * drawing.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// The sites of the current rune page. A touch opens a site, fills it or looks at its rune; beside the page stands what can be
/// done with the selected site, or else what all runes give together.
/// </summary>
public sealed partial class InscriptionAssemblePanel : GUIBase
{
    /// <summary>
    /// Sites are numbered from 1 to 26, and the scene objects under "Inscription" bear these
    /// numbers as names.
    /// </summary>
    private const int Sites = 26;
    private const int LevelAndMore = 100286;

    /// <summary>The sprites of sites without a rune, by colour.</summary>
    private static readonly Dictionary<long, string[]> Looks = new()
    {
        [SiteCode.Empty] = ["fw_di_hong", "fw_di_lan", "fw_di_lv", "fw_di_huang"],
        [SiteCode.OpensByLevel] = ["fw_hong", "fw_lan", "fw_lv", "fw_huang"],
        [SiteCode.ForSale] = ["fw_s_red", "fw_s_blue", "fw_s_green", "fw_s_yellow"],
        [SiteCode.Locked] = ["fw_suo_red", "fw_suo_blue", "fw_suo_green", "fw_suo_rellow"],
    };

    /// <summary>The panels of which one stands beside the page.</summary>
    private static readonly UIPanelID[] SidePanels =
    [
        UIPanelID.InscriptionAllAttribute, UIPanelID.InscriptionAttributeBag, UIPanelID.InscriptionSelect,
        UIPanelID.InscriptionSelectBag,
    ];

    public GUISingleButton selectInscriptionListBtn;
    public GUISingleLabel openLevelDes;

    /// <summary>
    /// Read by place, which counts from 0: site 5 is looked up at place 4.
    /// </summary>
    private readonly List<Sprite> spritesList = [];
    private SceneObject inscription;

    private static InscriptionModel Model => InscriptionModel.Instance;

    /// <summary>
    /// runes_current_page_info_ret has no case in ReceiveData. It is heard because new free copies
    /// change which sites get a red dot.
    /// </summary>
    protected override uint[] HearsOf =>
    [
        MessageID.runes_change_page_ret, MessageID.runes_change_ret, MessageID.runes_unmount_ret, MessageID.runes_mount_ret,
        MessageID.runes_equipped_list_ret, MessageID.runes_unlock_site_ret, MessageID.runes_edit_page_ret,
        MessageID.runes_current_page_info_ret,
    ];

    public override UIPanelID GetUIKey() => UIPanelID.InscriptionAssemblePanel;

    public override void ReceiveData(uint messageID)
    {
        switch (messageID)
        {
            case MessageID.runes_equipped_list_ret:
                // The page is drawn first; the free runes come in a reply of their own, which then
                // brings the dots up to date.
                InitUI();
                RunePanels.AskForFreeRunes();
                break;
            case MessageID.runes_unlock_site_ret:
                RunePanels.Sound("unlock");
                // Index counts from 1 and DrawSite from 0. If site 5 was opened, place 4 is that
                // site and place 5 is site 6.
                if (Model.selectInscriptionData is { Index: var opened })
                {
                    // The next site can be bought now.
                    DrawSite(opened - 1);
                    DrawSite(opened);
                }

                break;
            case MessageID.runes_mount_ret:
                RunePanels.Sound("equip");
                // The filled site must be drawn before SelectNext moves the selection, or it would
                // keep its empty look.
                DrawSelected();
                SelectNext();
                break;
            case MessageID.runes_unmount_ret:
                RunePanels.Sound("unequip");
                DrawSelected();
                break;
            case MessageID.runes_change_ret:
                RunePanels.Sound("equip");
                DrawSelected();
                // The selection is dropped after drawing, since DrawSelected needs it to know
                // which site changed.
                Model.selectInscriptionData = null;
                break;
            case MessageID.runes_edit_page_ret:
                ShowPageName();
                break;
            case MessageID.runes_change_page_ret:
                // Nothing is drawn yet, because the sites in the model are still those of the old
                // page until the reply to this request arrives.
                Model.Deselect();
                AskForPage();
                break;
        }

        // Any of these replies can change what fits where, so the dots are checked after each one.
        ShowDots();
    }

    protected override void OnLoadData() => AskForPage();

    protected override void Init()
    {
        inscription = Object.Find("Inscription")!;
        Model.selectInscriptionEffect = Object.Find("fuwen_xuanzhong");
        Notices.Of(Object.Find("ChangeName")!).Click = _ => OnRename();
        selectInscriptionListBtn.onClick = OnPageList;
        SublineTaskManager.Instance.GoOn(2);
    }

    protected override void ShowHandler()
    {
        AskForPage();
        InitUI();
    }

    protected override void HideHandler()
    {
        Model.Deselect();
        CloseSidePanels();
    }

    protected override void OnDoDestroy()
    {
        base.OnDoDestroy();
        // The model is reached through a static instance and outlives this panel, so its
        // selection, page and marker are let go here.
        CloseSidePanels();
        (Model.selectInscriptionData, Model.currentInscriptionData, Model.selectInscriptionEffect) = (null, null, null);
    }

    private static void AskForPage() => RunePanels.Send(MessageID.runes_equipped_list_req, []);

    /// <summary>
    /// Without an argument all side panels are closed.
    /// </summary>
    private static void CloseSidePanels(UIPanelID except = UIPanelID.none)
    {
        foreach (var panel in SidePanels.Where(panel => panel != except))
            Control.HideGUI(panel);
    }

    private static void OnPageList()
    {
        if (Model.currentInscriptionData is { } page)
            Control.ShowGUI(UIPanelID.InscriptionPageListPanle, [Inspector.Compile, page.Id]);
    }

    private static void OnRename()
    {
        if (Model.currentInscriptionData is { } page)
            InscriptionPageChangeName.Instance.Rename(page);
    }

    private void InitUI()
    {
        ShowBeside(UIPanelID.InscriptionAllAttribute);
        ShowPageName();
        InitInscriptionUI();
    }

    private void ShowBeside(UIPanelID panel)
    {
        // The panel about to open is spared, so that it is not hidden first when it already stands
        // there.
        CloseSidePanels(except: panel);
        RunePanels.Open(panel, Object);
    }

    private void ShowPageName()
    {
        if (Model.currentInscriptionData is { } page)
            selectInscriptionListBtn.text = page.Name;
    }

    private void InitInscriptionUI()
    {
        spritesList.Clear();
        for (var number = 1; number <= Sites; number++)
        {
            if (inscription.Find($"{number}") is not { } site)
                continue;
            // The loop variable is shared by all click handlers and would be 27 for each of them
            // after the loop; this copy keeps the number of its own site.
            var place = number;
            spritesList.Add(site.GetOrAddComponent<Sprite>());
            Notices.Of(site).Click = _ => OnSiteClick(place);
            DrawSite(number - 1);
        }
    }

    /// <summary>The tab's dot leads on to the sites for which there is something better.</summary>
    private void ShowDots()
    {
        // A site gets its dot only if the model both knows it and finds that it can be improved.
        foreach (var (place, sprite) in spritesList.Index())
            sprite.Object.Find("RedDot")!.Active = Model.SiteOf(place + 1) is { } site && Model.CanImprove(site);
    }

    private void DrawSelected()
    {
        // With a site selected only that one is redrawn; without one, any site may have changed
        // and all are drawn.
        if (Model.selectInscriptionData is { } site)
        {
            DrawSite(site.Index - 1);
            return;
        }

        for (var i = 0; i < spritesList.Count; i++)
            DrawSite(i);
    }

    private void DrawSite(int place)
    {
        // Callers may pass a place past the end: after opening site 26 the next one would be place
        // 26, for which there is no sprite.
        if (Model.SiteOf(place + 1) is not { } site || place >= spritesList.Count)
            return;
        var sprite = spritesList[place];
        var label = sprite.Object.Find<Label>("Label");
        label.Text = " ";
        // Only a site that opens by level shows its label; the text is reset first, so that no old
        // level remains if the row is missing.
        label.Object.Active = site.Id == SiteCode.OpensByLevel;
        if (label.Object.Active && RowOf(site) is { } row)
            label.Text = FerrowUtil.Amount(row.opening_level) + TI18N.GetLang(LevelAndMore);
        sprite.Atlas = Control.GetUIAtlas("RuneIcon");
        // A rune shows its own icon. Otherwise the state picks the row and the colour, counted
        // from 1, the sprite: an empty site of colour 2 gets "fw_di_lan". An unknown state or
        // colour leaves the sprite unchanged.
        if (site.Id > 0)
            sprite.SpriteName = site.IconName;
        else if (Looks.GetValueOrDefault(site.Id)?.ElementAtOrDefault(site.Colour - 1) is { } look)
            sprite.SpriteName = look;
    }

    /// <summary>
    /// The table is keyed by the site's number, and a site without a row gives null, which callers
    /// check.
    /// </summary>
    private static RuneOpen? RowOf(InscriptionData site) => Tables.Row<RuneOpen>(site.Index);
}
