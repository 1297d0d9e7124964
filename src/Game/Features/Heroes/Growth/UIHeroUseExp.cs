/*
 * Lets the player browse the owned heroes by attribute. ShowHandler sorts them into arrays,
 * ShowTab puts the chosen array into the first list and starts at page 1, and Turn shifts that
 * list by whole pages without filling it again. currentPage, maxPage and the list's position have
 * to change together.
 */
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>The player's heroes to choose from, by attribute and ten a page.</summary>
public sealed class UIHeroUseExp : GUIBase
{
    private const int Columns = 5;
    private const int RowsPerPage = 2;
    private const int HeroesPerPage = RowsPerPage * Columns;

    public static UIHeroUseExp? instance;

    /// <summary>The chosen tab: all heroes, then those of strength, intelligence and agility.</summary>
    public static int currentLab;

    public GUISingleCheckBoxGroup typeHeroTab;
    public GUISingleButton backBtn;
    public GUISingleButton upPageBtn;
    public GUISingleButton nextPageBtn;

    public int maxPage;
    public int currentPage = 1;

    /// <summary>
    /// Index 0 holds everybody, and 1 to 3 match the attribute number in the hero's row. The same
    /// index is the tab.
    /// </summary>
    private readonly HeroData[][] heroes = [[], [], [], []];
    private GUISingleMultList[] lists = [];
    private SceneObject scrollView;
    private Vector3 scrollViewPlace, listPlace;

    public override UIPanelID GetUIKey() => UIPanelID.none;

    protected override void Init()
    {
        instance = this;
        scrollView = Object.Find("HeroListScrollView")!;
        lists = [List("AllofMultList"), List("PowerMultList"), List("AgileMultList"), List("IntelligenceMultList")];
        (scrollViewPlace, listPlace) = (scrollView.LocalPosition, lists[0].Object.LocalPosition);
        backBtn.onClick = OnBackClick;
        upPageBtn.onClick = () => Turn(-1);
        nextPageBtn.onClick = () => Turn(1);
        typeHeroTab.onClick = (index, _) => ShowTab(index);

        GUISingleMultList List(string name) => scrollView.Find<GUISingleMultList>(name);
    }

    protected override void ShowHandler()
    {
        var own = playerData.GetInstance().herodataList;
        heroes[0] = [.. own];
        // A hero without a row matches no attribute and appears only among all.
        for (var attribute = 1; attribute < heroes.Length; attribute++)
            heroes[attribute] = [.. own.Where(hero => hero.node?.attribute == attribute)];
        ShowTab(0);
    }

    private void ShowTab(int tab)
    {
        currentLab = tab;
        ToStart();
        // Only the first list is ever filled, whatever the tab; the others in the layout stay
        // hidden.
        foreach (var list in lists)
            list.Object.Active = list == lists[0];
        lists[0].InSize(heroes[tab].Length, Columns);
        lists[0].Info([.. heroes[tab]]);
        // Rounds up: 20 heroes make 2 pages, 21 make 3, and none make 0.
        maxPage = (heroes[tab].Length + HeroesPerPage - 1) / HeroesPerPage;
        currentPage = 1;
        ShowPageButtons();
    }

    private void Turn(int pages)
    {
        // The inner Max is needed for an empty tab: maxPage is 0 there, and Clamp throws when its
        // upper bound is below the lower.
        currentPage = Math.Clamp(currentPage + pages, 1, Math.Max(1, maxPage));
        ShowPageButtons();
        // Measured from the starting place, not from the present one, so shifts don't add up. Page
        // 3 lies 4 rows further on.
        lists[0].Object.LocalPosition = listPlace + new Vector3(0, (currentPage - 1) * RowsPerPage * lists[0].colSpace, 0);
    }

    private void ShowPageButtons()
    {
        upPageBtn.Object.Active = currentPage > 1;
        nextPageBtn.Object.Active = currentPage < maxPage;
    }

    private void ToStart() => (scrollView.LocalPosition, lists[0].Object.LocalPosition) = (scrollViewPlace, listPlace);

    private void OnBackClick()
    {
        ToStart();
        Hide();
        Control.ShowGUI(UIPanelID.UIKnapsack, EnumOpenUIType.Fullscreen, false, null);
    }
}
