/*
 * Drives one tab button of the ranking window. A click is passed to UIRankingPanelCtrl, which
 * decides the list and calls back InitBtn or OnBtnClickShow on the buttons registered with it, so
 * a button doesn't light itself. The BattleOfTheGods button also folds its group of child tabs in
 * and out.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>The way to one ranking list, or to a group of them that unfolds below.</summary>
public sealed class RankToggleBtnCtrl : Component
{
    public RankingTabBtnType type;
    public GrowTween? childTabPoint;
    public Colour txtColor = Colour.FromBytes(0xFF, 0xE3, 0xC2);

    /// <summary>What makes room for the group.</summary>
    public SceneObject[] trans = [];

    private const float GroupHeight = 216;

    private SceneObject? mask;
    private Label? label;
    private bool isShowChildTab;

    public void InitBtn() => ShowSelected(false);

    public void OnBtnClickShow() => ShowSelected(true);

    public void OnGameObjClick()
    {
        if (UIRankingPanelCtrl.Instance is { } panel)
            panel.OnToggleBtnClick(type);
        if (type != RankingTabBtnType.BattleOfTheGods)
            return;
        // Flipped on each click of the group's button, even when the panel stays on the list it
        // already shows.
        isShowChildTab = !isShowChildTab;
        ShowOrHideChildTab();
    }

    public void ShowOrHideChildTab()
    {
        if (childTabPoint == null)
            return;
        childTabPoint.Object.Active = isShowChildTab;
        if (isShowChildTab)
        {
            childTabPoint.Finished = ShowAll;
            childTabPoint.Replay();
        }

        // The shift is relative: something at y -100 goes to -316 on opening and back to -100 on
        // closing. Calls must therefore alternate between open and closed, or the positions drift.
        foreach (var below in trans)
            below.LocalPosition += new System.Numerics.Vector3(0, isShowChildTab ? -GroupHeight : GroupHeight, 0);
        // Closing has no tween to wait for, so the scroll view is adjusted at once; on opening,
        // Finished does it when the tween ends.
        if (!isShowChildTab)
            ShowAll();
    }

    /// <summary>What has unfolded shall be seen, and no empty room stay.</summary>
    private void ShowAll()
    {
        if (Object.GetComponentAbove<ScrollView>() is not { } view)
            return;
        view.InvalidateBounds();
        if (isShowChildTab)
            view.SetDragAmount(0, 1, false);
        else
            view.RestrictWithinBounds(instant: false);
    }

    protected override void OnCreated()
    {
        mask = Object.Find("mask");
        label = Object.GetComponentBelow<Label>(withInactive: true);
        InitBtn();
        Notices.Of(Object).Click = _ => OnGameObjClick();
        if (GetComponent<MoveTween>() is { } entrance)
            entrance.PlayForward();
    }

    protected override void OnStarted()
    {
        // If the panel has already chosen this list, registering lights the button straight away.
        if (UIRankingPanelCtrl.Instance is { } panel)
            panel.RejesterDic(type, this);
    }

    private void ShowSelected(bool isSelected)
    {
        if (mask != null)
            mask.Active = isSelected;
        if (label != null)
            label.Colour = isSelected ? Colour.White : txtColor;
    }
}
