/*
 * Draws one row of the advice page and handles its button. Info stores the row's data and draws
 * everything from it. A click then reads the same data, so Info must run before Step is read or
 * the button is pressed. A click first asks CityWays whether the function may be entered, then
 * takes the aim if there is one, then the hero step, and last the entry in Ways for the row's id.
 */
using System.Globalization;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>A way to grow stronger: how far the player is, and a button that leads there.</summary>
public sealed class PlayerPromoteItem : Component
{
    private const int Percent = 1, Stars = 2;
    private const int Go = 100524;
    private const string GradeLayout = "100339";

    /// <summary>Two texts each for a rating below 25, 60 and 100 percent, and for all.</summary>
    private const int FirstGrade = 100339;
    /// <summary>
    /// Shown as a tip in place of the charge panel while DataDefine.isRecharge is off.
    /// </summary>
    private const int NoTopUps = 100740;
    private const int EliteChapter = 102;
    /// <summary>
    /// Opened when CanEnterMap holds no chapter.
    /// </summary>
    private const int FirstChapter = 100;

    /// <summary>Where the rows of <c>stronger</c> lead that are no single step of a hero.</summary>
    private static readonly Dictionary<int, Action> Ways = new()
    {
        [3] = static () => UI_HeroDetaill.OpenLead(3),
        [6] = static () => CityWays.Open(UIPanelID.InscriptionPanle),
        [7] = FollowStory,
        [8] = static () => CityWays.Open(UIPanelID.UIActivities),
        [9] = OpenLastChapter,
        [10] = static () => CityWays.Open(UIPanelID.UILottery),
        [11] = static () => CityWays.Open(UIPanelID.UILevel, OpenLevelType.ByIDOpen, EliteChapter),
        [12] = static () => CityWays.Open(UIPanelID.UIShopPanel, 0),
        [13] = static () => CityWays.Open(UIPanelID.UIPvP, UIPVPType.Abattoir),
        [14] = static () => Outings.Open(Outings.Lighthouse),
        [15] = OpenBank,
        [16] = static () => CityWays.Open(UIPanelID.UIExpeditionEnterPanel),
        [17] = static () => CityWays.OpenBeside(UIPanelID.UIGoldHand),
        [18] = static () => CityWays.Open(UIPanelID.UIExpeditionEnterPanel),
        [19] = OpenLastChapter,
        [20] = static () => CityWays.Open(UIPanelID.UIShopPanel, 0),
        [21] = static () => CityWays.Open(SocietyManager.Single().Door, SocietyIndexType.Donate),
        [22] = static () => CityWays.Open(UIPanelID.UIPvP, UIPVPType.Arena),
        [23] = static () => CityWays.Open(UIPanelID.UIPvP, UIPVPType.Abattoir),
    };

    /// <summary>
    /// Null until Info has run; Step and the click read it unchecked.
    /// </summary>
    private PlayerPromoteData ppdata;
    /// <summary>
    /// Stays null for a locked row or when NextAim has nothing for the id. It decides both the
    /// description and where the click leads.
    /// </summary>
    private NextAim? aim;

    /// <summary>The step to which this way leads; none for those that lead out of the town, or to something else.</summary>
    internal NextStep.Kind Step => !ppdata.isOpen ? NextStep.Kind.None : ppdata.strongerNode.id switch
    {
        1 => NextStep.Kind.Wear, 2 => NextStep.Kind.Strengthen, 4 => NextStep.Kind.Grade, 5 => NextStep.Kind.Star, _ => NextStep.Kind.None,
    };

    /// <summary>
    /// Rows are reused from tab to tab, so each part is set both ways here, shown or hidden; one
    /// left out would keep the look of the former advice.
    /// </summary>
    public void Info(PlayerPromoteData data)
    {
        ppdata = data;
        var row = data.strongerNode;
        Text("GoBtn/goLabel").Text = TI18N.GetLang(Go);
        Text("TitleName").Text = row.name ?? "";
        aim = data.isOpen ? NextAim.Of(row.id) : null;
        // The aim's own words win over the table's instructions, so the text fits what the button
        // will do.
        Text("Des").Text = aim?.Words ?? row.instructions ?? "";
        Object.Find<Sprite>("Icon").SpriteName = row.icon_name ?? "";
        ShowRating(row, data.ratingValue);
        Object.Find("LockSprite")!.Active = Object.Find("LockDes")!.Active = !data.isOpen;
        Text("LockDes").Text = data.unlockNode?.limit_tip ?? "";
        Object.Find("GoBtn")!.Active = data.isOpen;
        // Assigned rather than added, so filling the row again doesn't make one click act twice.
        Object.Find<GUISingleButton>("GoBtn").onClick = OnGoBtnClick;
    }

    private static void OpenBank()
    {
        if (!DataDefine.isRecharge)
        {
            Control.Tip(NoTopUps);
            return;
        }

        var role = playerData.GetInstance().selfData;
        role.openChargeType = OpenChargePanelType.Charge;
        UIChargeMgr.ShowChargePanel(OpenChargePanelType.Charge, role.vip);
    }

    /// <summary>
    /// Closes the advice page before the task begins, as the task may lead to another place.
    /// </summary>
    private static void FollowStory()
    {
        UIPlayerPromotePanelMgr.Instance.CloseProMoteUI();
        TaskManager.Single().ExecuteMainTask();
    }

    /// <summary>
    /// Takes the last entry of CanEnterMap; a null or empty list gives chapter 100.
    /// </summary>
    private static void OpenLastChapter() =>
        CityWays.Open(UIPanelID.UILevel, OpenLevelType.ByIDOpen, playerData.GetInstance().CanEnterMap is [.., var last] ? (int)last : FirstChapter);

    private Label Text(string path) => Object.Find<Label>(path);

    /// <summary>
    /// Shows either the bar with its grade or the stars, by rating_display; another value hides
    /// both. The hidden parts are filled as well, which does no harm as they aren't seen.
    /// </summary>
    private void ShowRating(StrongerNode row, float rating)
    {
        Object.Find("GradeLabel")!.Active = Object.Find("ProgressBar")!.Active = row.rating_display == Percent;
        Object.Find("GridStar")!.Active = row.rating_display == Stars;
        // A rating_value of 3 lights the children at 0, 1 and 2.
        foreach (var (at, star) in Object.Find("GridStar")!.Children.Index())
            star.Active = at < row.rating_value;
        Object.Find<Layout>("GridStar").LayOutLater();
        Object.Find<GUISingleProgressBar>("ProgressBar").InValue(rating, 100);
        Text("ProgressBar/Label").Text = rating.ToString("0.00", CultureInfo.InvariantCulture) + "%";
        // The bounds belong to the higher grade: 59.9 gives grade 1 and so texts 100341 and
        // 100342, while 60 gives grade 2 and texts 100343 and 100344.
        var grade = rating switch { < 25 => 0, < 60 => 1, < 100 => 2, _ => 3 };
        Text("GradeLabel").Text = TI18N.GetLang(FirstGrade + 2 * grade) + TI18N.GetLang(FirstGrade + 2 * grade + 1);
        FerrowUtil.SetLabelConfig(Text("GradeLabel"), GradeLayout);
    }

    /// <summary>Each way begins where its function does.</summary>
    private void OnGoBtnClick()
    {
        var row = ppdata.strongerNode;
        // With isSkipFunction set, Enter isn't called at all; otherwise its refusal ends the click
        // here.
        if (!DataDefine.isSkipFunction && !CityWays.Enter(row.unlock_system))
            return;
        if (aim != null)
        {
            aim.Go();
            return;
        }

        // The ids that give a step (1, 2, 4 and 5) have no entry in Ways, so the two never
        // compete. An id known to neither does nothing.
        if (Step != NextStep.Kind.None)
            NextStep.Go(Step);
        else if (Ways.TryGetValue(row.id, out var way))
            way();
    }
}
