/*
 * Shows the next gift for online time and the button that claims it. RefrenshItemUI draws the
 * gift's things at the start and after a claim, while ShowGetBtnOrTipText adjusts the button and
 * countdown every frame. Both read the shared OnlineData, and isAsking links the tap with the
 * frame update.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>The next gift for time played, and how long it takes.</summary>
public sealed class UIOnlineRewardCtrl : GUIBase
{
    private const int Title = 101318, Collected = 100331, AllCollected = 100333, Tomorrow = 100334, NextIn = 100335;

    public Label titleLabel, tipLabel, countDownLabel;
    public GUISingleButton emptyBtn, closeBtn, getBtn;
    public SceneObject grid, itemPrefab;

    /// <summary>
    /// True from the tap until Claim calls back. It hides the button meanwhile, so the same gift
    /// can't be asked for twice.
    /// </summary>
    private bool isAsking;

    public override UIPanelID GetUIKey() => UIPanelID.UIOnlineReward;

    protected override void Init()
    {
        titleLabel.Text = TI18N.GetLang(Title);
        emptyBtn.onClick = closeBtn.onClick = () => Control.HideGUI(GetUIKey());
        getBtn.onClick = OnGetBtnClick;
        RefrenshItemUI();
        ShowGetBtnOrTipText();
    }

    protected override void OnFrame() => ShowGetBtnOrTipText();

    private void ShowGetBtnOrTipText()
    {
        var left = OnlineData.Instance.GetCountDown();
        getBtn.Object.Active = !OnlineData.IsOver && left == 0 && !isAsking;
        countDownLabel.Object.Active = !getBtn.Object.Active;
        // The end of the day's gifts goes before any countdown. At 0 the text is empty, as the
        // button appears or a claim is under way.
        countDownLabel.Text = OnlineData.IsOver ? TI18N.GetLang(Tomorrow) : left > 0
            ? string.Format(TI18N.GetLang(NextIn), FerrowUtil.ToFomatTime(left, 0)) : "";
    }

    private void RefrenshItemUI()
    {
        var (gifts, taken) = (OnlineData.Gifts, OnlineData.currRewardId);
        tipLabel.Text = string.Format(TI18N.GetLang(OnlineData.IsOver ? AllCollected : Collected), taken, gifts.Length);
        // The number taken is also the index of the next gift. Past the last one the list is
        // empty, and every cell is switched off below.
        var things = gifts.ElementAtOrDefault(taken) is { } next ? OnlineData.Things(next) : [];
        var cells = grid.Children.ToList();
        // Cells are reused and copied just when short: with 4 present, 6 things add 2, while 2
        // things leave the last 2 inactive.
        while (cells.Count < things.Count)
            cells.Add(itemPrefab.Copy(grid));
        for (var i = 0; i < cells.Count; i++)
        {
            cells[i].Active = i < things.Count;
            if (i < things.Count)
                cells[i].GetComponent<UIOnlineRewardItemView>()!.Show(things[i]);
        }

        // Laid out last, when it is settled which cells are active.
        grid.GetComponent<Grid>()!.LayOut();
    }

    private void OnGetBtnClick()
    {
        isAsking = true;
        OnlineData.Claim(() =>
        {
            if (this == null)
                return;
            isAsking = false;
            RefrenshItemUI();
        });
    }
}

/// <summary>A thing in the gift for time played. It stands on paper.</summary>
public sealed class UIOnlineRewardItemView : Component
{
    private const int OnPaper = 1;

    public Sprite icon, frame;
    public Label goodName, count;

    public void Show(ItemData item)
    {
        ItemLook.DrawIcon(icon, item);
        frame.SpriteName = ItemData.GetFrameByGradeType(item.GradeTYPE);
        goodName.Text = item.Node.name ?? "";
        goodName.Colour = FerrowUtil.GetRGBAColorByGrade(item.Node.grade, OnPaper);
        count.Text = FerrowUtil.Amount(item.Count);
        Notices.Of(Object).Click = _ => ItemLook.Tip(item);
    }
}
