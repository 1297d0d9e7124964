/*
 * Runs the welfare window: a column of tabs, each with a page inside the window or a panel of its
 * own laid on it. SetUI stores the wanted tab, Init wires the tabs and their badges, and
 * OnLoadData opens the stored tab. From then on presses on the tabs and a finished ClaimAll go
 * through GetTabName, which keeps tabIndex, the tab masks, the bound context and the extra panels
 * in step. In quiet mode most tabs are hidden, and one button takes everything that waits.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// All that costs nothing but a visit, behind one column of tabs. Some pages are panels of their own that lie on it.
/// </summary>
public sealed class UIWelfareViewModel : GUIBase
{
    /// <summary>
    /// Tabs count from 0 here: the numbers index the box list and end the FL_ text keys. Callers
    /// from outside count from 1.
    /// </summary>
    private const int SignIn = 0, Packs = 1, Fund = 2, Meals = 3, Code = 4, Login = 5, Level = 6, Share = 7, Online = 8,
        Likes = 9;
    /// <summary>
    /// The function that must be open before the code page may be entered. It is no tab, though
    /// Likes has the same number.
    /// </summary>
    private const int CodeFunction = 9;
    private const int SignInTitle = 101329, OnlineTitle = 101318;

    public RootContext View;
    public GUISingleCheckBoxGroup CheckBoxGroup;
    public Label TitleLab_2;

    /// <summary>The window behind the pages, and that behind the picture which players share.</summary>
    public SceneObject txBg, FBbg;

    /// <summary>All that is no part of that picture.</summary>
    public SceneObject[] Around;

    /// <summary>
    /// Tabs whose page is a panel of its own. GetTabName hides those that aren't chosen, and
    /// OnRelease closes them with the window.
    /// </summary>
    private static readonly Dictionary<int, UIPanelID> Panels = new()
    {
        [Login] = UIPanelID.UIGetStartWelfare, [Share] = UIPanelID.UIVarniskShare, [Likes] = UIPanelID.UIVarniskLikes,
    };

    /// <summary>Pages with the badges that tell of them; the first that is lit opens first.</summary>
    private static readonly (int Page, string Badge)[] Badges =
    [
        (Login, RedDotEnum.Red_Welfare_Gift_NonLeaf), (SignIn, RedDotEnum.Red_Welfare_Sign_NonLeaf),
        (Meals, RedDotEnum.Red_Welfare_Energy_NonLeaf), (Level, RedDotEnum.Red_Welfare_Level_NonLeaf),
    ];

    /// <summary>Takes all that waits. It is there while something does.</summary>
    public GUISingleButton claimAll;

    /// <summary>A newcomer has the mayor's stamps, and a place for a code that somebody has given them. All other presents come with those, by one press.</summary>
    private static readonly int[] Later = [Packs, Fund, Meals, Login, Level, Share, Online];

    private readonly UIWelfareContext m_Context = new();
    private SceneObject? UIMoney;
    private int tabIndex;
    /// <summary>
    /// Keeps the check that runs again and again from showing claimAll while a claim is still under
    /// way.
    /// </summary>
    private bool isClaiming;

    /// <summary>Where something waits, else the stamps: as the panel is told, from 1 on.</summary>
    public static int FirstPage =>
        1 + Badges.FirstOrDefault(static one => GameRedDot.RedDotMgr is { IsSetUp: true } badges && badges.GetValue(one.Badge) > 0
        && !(UI_Setting.IsQuiet && Later.Contains(one.Page))).Page;

    /// <summary>
    /// This gift ripens by the clock, so Init looks at it repeatedly instead of waiting for a badge
    /// to change.
    /// </summary>
    private static bool IsOnlineGiftDue => !OnlineData.IsOver && OnlineData.Instance.GetCountDown() == 0;

    public override UIPanelID GetUIKey() => UIPanelID.UIWelfare;

    /// <summary>Leaves nothing but the page, for a picture of it.</summary>
    public void HideUIForFBShare() => ShowAround(false);

    public void ShowUIFBShareSuccess() => ShowAround(true);

    /// <summary>Takes the number of the tab, from 1 on.</summary>
    protected override void SetUI(object?[]? uiParams)
    {
        // FirstPage gives 7 when the level badge is the first lit, which becomes 6, Level. A 1, a
        // 0, or no number at all opens the stamps.
        tabIndex = uiParams is [int tab, ..] ? Math.Max(0, tab - 1) : 0;
        base.SetUI(uiParams);
    }

    protected override void OnLoad()
    {
        View.SetContext(m_Context);
        base.OnLoad();
        UIMoney = Control.CreatPrefab(UIPanelID.UIMoney, Object, [MoneyType.Energy, MoneyType.Gold, MoneyType.Diamond]);
        IsFullScreenUI = true;
        // OnRelease undoes this, unless another full-screen panel is still there.
        ShowOrHideModel.ShowEvent?.Invoke(false);
    }

    protected override void Init()
    {
        CheckBoxGroup.onClick = (index, _) => GetTabName(index);
        Object.Find<GUISingleButton>("BackBtn").onClick = () => Control.HideGUI(GetUIKey());
        var tabs = CheckBoxGroup.GetBoxList();
        tabs[Share].Object.Active = Global.IsOpenShare;
        // Must follow the line for Share, which could otherwise light a tab that quiet mode hides.
        KeepItSimple(tabs);
        // The answer comes later, so it looks at tabIndex as it is by then: the tab isn't taken
        // away from a player who is on it. With seven rows, seven taken gifts hide it and six
        // don't.
        StartWelfareModel.Ask((_, gifts) =>
        {
            // Nothing will ever come there again.
            if (this != null && tabIndex != Login
                && StartWelfareModel.Rows.Length <= gifts.Values.Count(static state => state == GiftState.Taken))
                tabs[Login].Object.Active = false;
        });
        var online = tabs[Online].Object.Find("RedDot")!;
        CallEvery(() => online.Active = IsOnlineGiftDue, 0, 1);
        foreach (var (page, badge) in Badges)
            GameRedDot.RedDotMgr?.AddObserver(badge, new CommonRedDotObserver(tabs[page].Object));
    }

    protected override void OnLoadData()
    {
        MessageController.Instance.Send(MessageID.welfare_get_other_data_req, C2SMessageType.Active);
        // Opens the tab that SetUI has stored. It doesn't wait for the answer to the request
        // above.
        GetTabName(tabIndex);
    }

    protected override void OnRelease()
    {
        foreach (var panel in Panels.Values)
            Control.HideGUI(panel);
        if (!HaveOtherFullScreenUI())
            ShowOrHideModel.ShowEvent?.Invoke(true);
        base.OnRelease();
    }

    /// <summary>
    /// The code page has no title of its own and falls through to the empty text.
    /// </summary>
    private static string TitleOf(int tab) => tab switch
    {
        SignIn => string.Format(TI18N.GetLang(SignInTitle),
            TimeManager.Instance.ConvertIntDateTime(Auxiliary.GetNowTime()).Month),
        Packs => TI18N.GetLang(101324),
        Fund => TI18N.GetLang(101325),
        Meals => TI18N.GetLang(101326),
        Login => TI18N.GetLang(101327),
        Level => TI18N.GetLang(101328),
        Share => TI18N.GetLang(102494),
        Online => TI18N.GetLang(OnlineTitle),
        Likes => FerrowUtil.GetLanguageConfigValue("UI_DZ_B_0001"),
        _ => "",
    };

    private void KeepItSimple(IReadOnlyList<GUISingleCheckBox> tabs)
    {
        // Outside quiet mode claimAll gets neither its action nor its check here.
        if (!UI_Setting.IsQuiet)
            return;
        foreach (var tab in Later)
            tabs[tab].Object.Active = false;
        // After the tabs are hidden, so that the column closes its gaps.
        CheckBoxGroup.GetComponent<Layout>()?.LayOut();
        claimAll.onClick = ClaimAll;
        CallEvery(() => claimAll.Object.Active = !isClaiming && DueGifts.Wait, 0, 1);
    }

    /// <summary>
    /// Hides the button at once and raises isClaiming, so that neither a second press nor the
    /// repeated check starts another round. Afterwards the page index passes through -1, which
    /// makes setting the same tab again a change of value.
    /// </summary>
    private void ClaimAll()
    {
        claimAll.Object.Active = false;
        isClaiming = true;
        DueGifts.Take(() =>
        {
            // Lowered before the check for a closed window, so the flag doesn't stay up on either
            // way out.
            isClaiming = false;
            if (this == null)
                return;
            // The open page looks again.
            m_Context.CurrentPanelIndex = -1;
            GetTabName(tabIndex);
        });
    }

    /// <summary>Goes to a tab.</summary>
    private void GetTabName(int index)
    {
        // The box may already look chosen when entry is refused. The mask goes back to tabIndex,
        // which still holds the old tab, and nothing else changes.
        if (index == Code && !DataDefine.isSkipFunction && !CityWays.Enter(CodeFunction))
        {
            CheckBoxGroup.setMaskState(tabIndex);
            return;
        }

        tabIndex = index;
        CheckBoxGroup.setMaskState(index);
        foreach (var (tab, panel) in Panels)
        {
            if (tab != index)
                Control.Hide(panel);
        }

        txBg.Active = index != Share;
        FBbg.Active = index == Share;
        m_Context.CurrentPanelIndex = index;
        m_Context.CurrentTitle = TitleOf(index);
        TitleLab_2.Object.Active = index != Code;
        if (index != Code)
            TitleLab_2.Text = FerrowUtil.GetLanguageConfigValue($"FL_{index}");
        // Laid out only now, since the label has just been shown or hidden and given its text.
        TitleLab_2.Object.GetComponentAbove<Table>()!.LayOut();
        if (index == Share)
            MessageController.Instance.Send(MessageID.query_game_share_info_req, C2SMessageType.ActiveWait);
        if (Panels.TryGetValue(index, out var own))
            ShowPanel(own);
    }

    private void ShowPanel(UIPanelID panel)
    {
        // A panel that is still among the open ones is shown again instead of being opened a
        // second time.
        if (GUIManager.Instance.GetAllOpenUI().GetValueOrDefault(panel).Alive()?.GetComponent<GUIBase>() is { } open)
        {
            open.Show();
            return;
        }

        Game.SetParent(Object);
        CityWays.OpenBeside(panel, 0);
    }

    private void ShowAround(bool isShown)
    {
        foreach (var thing in Around)
            thing.Active = isShown;
        // The money bar is made in OnLoad and not set up with Around, so it is switched
        // separately, if it is there yet.
        if (UIMoney != null)
            UIMoney.Active = isShown;
    }

    /// <summary>
    /// What View is bound to. The plain int and string write through to the properties, so setting
    /// them is enough to change what is bound.
    /// </summary>
    private sealed class UIWelfareContext : DataContext
    {
        public DataProperty<int> CurrentPanelIndexProperty { get; } = new();

        public DataProperty<string> CurrentTitleProperty { get; } = new("");

        public int CurrentPanelIndex { get => CurrentPanelIndexProperty.Value; set => CurrentPanelIndexProperty.Value = value; }

        public string CurrentTitle { get => CurrentTitleProperty.Value; set => CurrentTitleProperty.Value = value; }
    }
}
