/*
 * Runs the pet window and switches between its five pages. OnLoadData shows the window at once if
 * the pet list is known; otherwise it asks the server, and ReceiveData shows it when the answer
 * arrives. SetUI may choose the first tab through currIndex, which ShowHandler passes to the check
 * boxes, and OnTabClick then swaps the pages. Captions and Pages follow the same tab order, so
 * they must be changed together.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Everything about pets, behind five tabs: pets, team, eggs, setting free and the book.</summary>
public sealed class UIPetPanelMgr : GUIBase
{
    private const int Help = 16;

    public static UIPetPanelMgr? Instance;

    private static readonly string[] Captions = ["CW_CW_001", "CW_SZ_001", "CW_ZH_001", "CW_FJ_001", "CW_TJ_001"];

    public int currIndex;

    /// <summary>The currencies at the top.</summary>
    public SceneObject? money;
    public GUISingleCheckBoxGroup checkBoxs;
    public GUISingleLabel titleLabel;
    public Label titleLabel_2;
    public GUISingleButton backBtn, ruleBtn;
    public PetPanelCtrl petPanelCtrl;
    public SetBattlePanelCtrl setBattlePanelCtrl;
    public PetSummonPanelCtrl petSummonPanelCtrl;
    public PetResolvePanelCtrl petResolvePanelCtrl;
    public PetIllustratedPanelCtrl petIllustratedPanelCtrl;

    /// <summary>
    /// The position in this array is the tab's index, so reordering it changes which page a tab
    /// opens.
    /// </summary>
    private GUIBase[] Pages =>
        [petPanelCtrl, setBattlePanelCtrl, petSummonPanelCtrl, petResolvePanelCtrl, petIllustratedPanelCtrl];

    protected override uint[] HearsOf => [MessageID.pets_query_list_ret];

    public override UIPanelID GetUIKey() => UIPanelID.UIPetPanel;

    public override void ReceiveData(uint messageID)
    {
        base.ReceiveData(messageID);
        if (messageID == MessageID.pets_query_list_ret)
            Show();
    }

    /// <summary>Lights a free egg's dot, and with it those that lead there.</summary>
    public void CheckRedPoint(SceneObject obj, int id, bool isShow) =>
        RedPointManager.Instance.CheckSysRPointShow(EnumRedPoint.RD_PET, obj,
        id, isShow, () => RedPointManager.Instance.FreshPerObjRPointState(EnumRedPoint.RD_PET));

    protected override void OnLoad()
    {
        base.OnLoad();
        Instance = this;
        titleLabel_2 = Object.Find<Label>("TitleLabel_2");
        money = Control.CreatPrefab(UIPanelID.UIMoney, Object,
            [MoneyType.PetHighScroll, MoneyType.PetLowScroll, MoneyType.Diamond, MoneyType.Gold]);
        IsFullScreenUI = true;
        // Sends false while this full-screen window is up; OnBackClick and OnDoDestroy send true
        // again when no other full-screen window remains.
        ShowOrHideModel.ShowEvent?.Invoke(false);
    }

    protected override void Init()
    {
        checkBoxs.onClick = OnTabClick;
        // Zip pairs by position and stops at the shorter side, so a box beyond the fifth would
        // keep its own text.
        foreach (var (box, caption) in checkBoxs.GetBoxList().Zip(Captions))
            box.text = PetLook.Words(caption);
        backBtn.onClick = OnBackClick;
        ruleBtn.onClick = static () => CityWays.OpenBeside(UIPanelID.UIPlayerHelp, Help);
    }

    protected override void SetUI(object?[]? uiParams)
    {
        base.SetUI(uiParams);
        // Callers count tabs from 1: a first parameter of 3 becomes index 2, the egg page. Without
        // a leading int, currIndex stays as it was.
        if (uiParams is [int tab, ..])
            currIndex = tab - 1;
    }

    protected override void OnLoadData()
    {
        if (PetModel.Instance.isAreadGetPetList)
            Show();
        else
            PetLook.Send.SendGetPetList();
    }

    protected override void ShowHandler()
    {
        base.ShowHandler();
        // currIndex comes from SetUI or from the last tab chosen, and is 0 if neither has set it.
        checkBoxs.DefauleIndex = currIndex;
        titleLabel.text = PetLook.Words("CW_CW_020");
        titleLabel_2.Text = PetLook.Words("CW_CW_02_2");
        if (SublineTaskManager.Instance.currTaskId == 13601)
            SublineTaskManager.Instance.GoOn(2);
    }

    protected override void OnDoDestroy()
    {
        base.OnDoDestroy();
        if (!HaveOtherFullScreenUI())
            ShowOrHideModel.ShowEvent?.Invoke(true);
    }

    private void OnBackClick()
    {
        HeroPosEmbattle.instance.Alive()?.DestryModel();
        if (!HaveOtherFullScreenUI())
            ShowOrHideModel.ShowEvent?.Invoke(true);
        SublineTaskManager.Instance.Leave();
        Control.HideGUI(true);
    }

    private void OnTabClick(int index, bool boo)
    {
        // A box also reports being switched off; acting on that would hide the pages and open the
        // one being left.
        if (!boo)
            return;
        // Hiding all pages first means the page of the earlier tab needn't be known. An index
        // outside the five then opens none.
        foreach (var page in Pages)
            page.Hide();
        currIndex = index;
        ChangeColor.Instance?.SelectLabel(index);
        Pages.ElementAtOrDefault(index)?.Show();
    }
}
