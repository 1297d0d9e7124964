/*
 * Shows the notices held by SDKMgr one at a time in a scrolling text. SetUI writes the tab
 * captions, ShowHandler decides which tabs are visible, and a click on a tab goes through Read to
 * the text. Notice ids count from 1 but tabs and captions from 0, so each crossing shifts by one.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>The town's notice board: up to three notices, a tab for each.</summary>
public sealed class UIGameAffiche : GUIBase
{
    private const int CaptionSize = 26;

    public GUISingleButton BackBtn;

    /// <summary>Captions of the tabs.</summary>
    public Label[] boxlab;

    private Label text;
    private ScrollView view;
    private GUISingleCheckBoxGroup tabs;

    public override UIPanelID GetUIKey() => UIPanelID.UIGameAffiche;

    /// <summary>The captions come with the notices.</summary>
    protected override void SetUI(object?[]? uiParams)
    {
        if (SDKMgr.Instance.Alive() is { } publisher)
        {
            // Ids must lie between 1 and the length of boxlab; id 3 captions boxlab[2].
            foreach (var (id, caption) in publisher.allNoticeTypes)
                (boxlab[id - 1].Text, boxlab[id - 1].FontSize) = (caption, CaptionSize);
        }

        base.SetUI(uiParams);
    }

    protected override void Init()
    {
        view = Object.Find<ScrollView>("Panel/GameAffiche/GameAfficheScrollView");
        text = view.Object.Find<Label>("Grid/GameAfficheText");
        tabs = Object.Find<GUISingleCheckBoxGroup>("Panel/CheckBoxs");
        BackBtn.onClick = OnBack;
        tabs.onClick = (index, _) => Read(index + 1);
        SDKMgr.Instance.Alive()?.UploadGameAction("announcement_open|11| ");
    }

    protected override void ShowHandler()
    {
        var notices = SDKMgr.Instance.Alive()?.allNotice;
        // Without a publisher notices is null, and each tab gets false just as if its notice were
        // missing.
        foreach (var tab in tabs.GetBoxList())
            tab.ShowOrHide(notices?.ContainsKey(tab.index + 1) ?? false);
        tabs.GetComponent<Table>()?.LayOut();
        tabs.DefauleIndex = 0;
    }

    private void Read(int id)
    {
        // An id without a notice leaves the previous text standing.
        if (SDKMgr.Instance.Alive() is not { } publisher || !publisher.allNotice.TryGetValue(id, out var notice))
            return;
        text.Text = notice;
        // The new text may differ in length, so the table is laid out before the scroll position
        // is reset.
        text.Object.GetComponentAbove<Table>()?.LayOut();
        view.ResetPosition();
    }

    private void OnBack()
    {
        SDKMgr.Instance.Alive()?.UploadGameAction("announcement_close|11| ");
        Control.HideGUI(GetUIKey());
    }
}
