/*
 * Runs a tabbed screen whose three panels open inside it, one at a time. A requested tab is kept
 * as an index, handed to the check box group when the screen is shown, and replaced by each tab
 * the player picks. Picking a tab hides the other two panels before RunePanels.Open shows or makes
 * the chosen one. Destroying the screen empties the rune lists that its inner panels read from the
 * shared model.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>The rune screen: the page, all runes, and the carving of new ones, each a panel of its own inside.</summary>
public sealed class InscriptionPanle : GUIBase
{
    private const int CarvingCaption = 102475;

    /// <summary>In the order of the tabs.</summary>
    private static readonly UIPanelID[] Tabs =
        [UIPanelID.InscriptionAssemblePanel, UIPanelID.InscriptionBagPanle, UIPanelID.InscriptionLottery];

    public GUISingleButton backBtn;
    public GUISingleCheckBoxGroup checkBoxs;

    private int openIndex;

    public override UIPanelID GetUIKey() => UIPanelID.InscriptionPanle;

    /// <summary>On request with another tab than the first, counted from 1.</summary>
    protected override void SetUI(object?[]? uiParams)
    {
        base.SetUI(uiParams);
        // Tab 2 becomes index 1, while 0 becomes 0 and 9 becomes 2, so the index always fits Tabs.
        // Without a number as first parameter the former index stays.
        if (uiParams?.ElementAtOrDefault(0) is int tab)
            openIndex = Math.Clamp(tab - 1, 0, Tabs.Length - 1);
    }

    protected override void Init()
    {
        backBtn.onClick = OnBackClick;
        checkBoxs.onClick = OnTabClick;
        if (checkBoxs.GetBoxList()[^1].Label is not { } carving)
            return;
        carving.Text = TI18N.GetLang(CarvingCaption);
        FerrowUtil.SetLabelConfig(carving, CarvingCaption);
    }

    protected override void OnLoadData()
    {
        Control.CreatPrefab(UIPanelID.UIMoney, Object,
            [MoneyType.InscriptionHighScroll, MoneyType.InscriptionLowScroll, MoneyType.Rnmk, MoneyType.Diamond]);
        IsFullScreenUI = true;
        ShowOrHideModel.ShowEvent?.Invoke(false);
    }

    /// <summary>
    /// OnTabClick writes the same index, so showing the screen again asks for the tab used last.
    /// </summary>
    protected override void ShowHandler() => checkBoxs.DefauleIndex = openIndex;

    protected override void OnDoDestroy()
    {
        base.OnDoDestroy();
        var model = InscriptionModel.Instance;
        model.m_minBagDataList.Clear();
        model.m_BagDataList.Clear();
        model.m_InscriptionDataList.Clear();
        Control.HideGUI(UIPanelID.InscriptionBagPanle);
        Control.HideGUI(UIPanelID.InscriptionLottery);
        // OnLoadData invoked this event with false; true must wait while another full-screen panel
        // is still open.
        if (!HaveOtherFullScreenUI())
            ShowOrHideModel.ShowEvent?.Invoke(true);
    }

    private static void OnBackClick()
    {
        SublineTaskManager.Instance.Leave();
        Control.HideGUI(false);
    }

    private void OnTabClick(int index, bool isSelected)
    {
        // A box that loses its tick must not count, or the panel being left would open again.
        if (!isSelected)
            return;
        openIndex = index;
        if (Tabs[index] == UIPanelID.InscriptionBagPanle)
            SublineTaskManager.Instance.Leave();
        foreach (var other in Tabs.Where(tab => tab != Tabs[index]))
            Control.Hide(other);
        RunePanels.Open(Tabs[index], Object);
    }
}
