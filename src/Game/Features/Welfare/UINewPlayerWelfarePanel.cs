/*
 * Pages through the gifts for new players, with as many on a page as there are awardItems.
 * OnLoadData requests the list, and ReceiveData then shows the panel if time is left or closes it.
 * ShowHandler fills the head and picks the opening page, and Turn draws the cells, arrows and red
 * dots. Cells work on the same RewardDataDetail objects as the list in NewPlayerWelfarePanelModul,
 * so a state changed by a tap counts for the red dots at the next Turn.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Gifts for those who have just moved in, three beside each other.</summary>
public sealed class UINewPlayerWelfarePanel : GUIBase
{
    private const int Rules = 17;
    private const string Place = "110249";

    public SceneObject notActive, isActive;
    public GUISingleButton closeBtn, lastPage, nextPage, tipBtn;
    public Label tipLabel, leftTime;
    public Welfare66AwardItem[] awardItems;

    private int currentPage;
    /// <summary>
    /// Set once the opening page has been chosen, so that later shows keep the page the player has
    /// turned to. It stays false while the list is empty.
    /// </summary>
    private bool isOpened;

    private static List<RewardDataDetail> Gifts => NewPlayerWelfarePanelModul.RewardDataDetails;

    /// <summary>
    /// Stops at zero once the end has passed, and ReceiveData takes zero as the sign to close.
    /// </summary>
    private static TimeSpan Left => NewPlayerWelfarePanelModul.ActivityEndDate > Time.Now
        ? NewPlayerWelfarePanelModul.ActivityEndDate - Time.Now : TimeSpan.Zero;

    /// <summary>
    /// Rounds up: 7 gifts in 3 cells give (7 + 2) / 3 = 3 pages, and no gifts give 2 / 3 = 0.
    /// </summary>
    private int Pages => (Gifts.Count + awardItems.Length - 1) / awardItems.Length;

    protected override uint[] HearsOf => [MessageID.common_noob_66_list_ret];

    public override UIPanelID GetUIKey() => UIPanelID.UINewPlayerWelfarePanel;

    public override void ReceiveData(uint messageID)
    {
        if (Left > TimeSpan.Zero)
            Show();
        else
            Close();
    }

    protected override void Init()
    {
        tipLabel.Text = FerrowUtil.GetLanguageConfigValue("UI_66L_001")!.Replace("&W", FerrowUtil.GetLanguageConfigValue(Place));
        closeBtn.onClick = Close;
        tipBtn.onClick = static () => CityWays.OpenBeside(UIPanelID.UIPlayerHelp, Rules);
        lastPage.onClick = () => Turn(-1);
        nextPage.onClick = () => Turn(1);
    }

    protected override void OnLoadData()
    {
        MessageController.Instance.Send(MessageID.common_noob_66_list_req, C2SMessageType.ActiveWait);
    }

    protected override void ShowHandler()
    {
        isActive.Active = NewPlayerWelfarePanelModul.MapOneIsPassed;
        notActive.Active = !isActive.Active;
        // Days and Hours are parts of the span, not totals: 2 days, 5 hours and 40 minutes show as
        // 2 and 5.
        leftTime.Text = string.Concat(Text("UI_66L_007"), Left.Days, Text("UI_66L_008"), Left.Hours, Text("UI_66L_009"));
        if (!isOpened && Gifts.Count > 0)
        {
            isOpened = true;
            // Opens at the first gift that waits, else at the first still to come, else on page 0,
            // as Max turns the -1 of a failed search into 0. With 3 cells, gift index 4 lies on
            // page 4 / 3 = 1.
            var first = Gifts.FindIndex(static gift => gift.state == GiftState.Waits);
            currentPage = Math.Max(0, first >= 0 ? first
                : Gifts.FindIndex(static gift => gift.state == GiftState.NotYet)) / awardItems.Length;
        }

        Turn(0);
    }

    private static string? Text(string key) => FerrowUtil.GetLanguageConfigValue(key);

    private void Turn(int by)
    {
        // With no gifts Pages - 1 is -1, and Math.Clamp throws if its upper bound is below the
        // lower one, hence the inner Max.
        currentPage = Math.Clamp(currentPage + by, 0, Math.Max(0, Pages - 1));
        lastPage.Object.Active = currentPage > 0;
        nextPage.Object.Active = currentPage < Pages - 1;
        // The page covers the gifts from first up to but not including after. Page 1 of 3 cells
        // has 3 and 6, so the left dot looks at gifts 0 to 2 and the right dot at 6 onwards.
        var (first, after) = (currentPage * awardItems.Length, (currentPage + 1) * awardItems.Length);
        lastPage.Object.Find("RedDot")!.Active = Gifts.Take(first).Any(static gift => gift.state == GiftState.Waits);
        nextPage.Object.Find("RedDot")!.Active = Gifts.Skip(after).Any(static gift => gift.state == GiftState.Waits);
        for (var i = 0; i < awardItems.Length; i++)
        {
            // Past the end of the list this is null, which hides the spare cells of the last page.
            var gift = Gifts.ElementAtOrDefault(currentPage * awardItems.Length + i);
            awardItems[i].Object.Active = gift != null;
            if (gift != null)
                awardItems[i].SetAwardData(gift);
        }
    }

    /// <summary>
    /// Serves both the close button and an activity that has ended, so the guide hook runs after
    /// hiding in either case.
    /// </summary>
    private void Close()
    {
        Control.HideGUI(GetUIKey());
        Global._LianxuDengluStartGuide?.Invoke();
    }
}

/// <summary>A gift for settling in. A tap takes it when its day has come.</summary>
public sealed class Welfare66AwardItem : Component
{
    public Sprite gradeFrame, awardIcon;
    public Label awardNumber, awardCanGetState;
    public SceneObject canGetEffect, GetedMask;

    public void SetAwardData(RewardDataDetail data)
    {
        // The first thing stands for the gift in the cell; a claim shows them all.
        var things = data.Things;
        if (things is [var first, ..])
        {
            gradeFrame.SpriteName = ItemData.GetFrameByGradeType(first.GradeTYPE);
            ItemLook.DrawIcon(awardIcon, first);
            awardNumber.Text = FerrowUtil.Amount(first.Count);
        }

        canGetEffect.Active = data.state == GiftState.Waits;
        GetedMask.Active = data.state == GiftState.Taken;
        // Whole dates are compared, so the hour doesn't matter: from late on the 1st to a gift of
        // the 3rd is 2 days. The count appears from 2 days up, and a nearer gift gets the fixed
        // text.
        awardCanGetState.Text = data.state switch
        {
            GiftState.Waits => TI18N.GetLang(100055),
            GiftState.Taken => TI18N.GetLang(101590),
            _ when (data.dateToGet.Date - Time.Now.Date).Days is > 1 and var days =>
                FerrowUtil.GetLanguageConfigValue("UI_66L_011")!.Replace("&W", $"{days}"),
            _ => FerrowUtil.GetLanguageConfigValue("UI_66L_010")!,
        };
        Notices.Of(Object).Click = _ =>
        {
            if (data.state != GiftState.Waits)
            {
                ItemLook.Tip(things.FirstOrDefault());
                return;
            }

            // A second tap must not ask again.
            data.state = GiftState.Taken;
            RewardClaim.Ask(MessageID.common_noob_66_award_req, new JsonMap { ["id"] = data.id }, _ =>
            {
                RewardClaim.Show(things);
                Refresh();
            }, () =>
            {
                // Undoes the state set ahead of the answer, so that the gift can be tapped again.
                data.state = GiftState.Waits;
                Refresh();
            });
        };

        // A reply may outlive the cell. The gift's state has been changed by then, and just the
        // drawing is skipped.
        void Refresh()
        {
            if (this != null)
                SetAwardData(data);
        }
    }
}
