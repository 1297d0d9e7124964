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
    private const int NoTopUps = 100740;
    private const int EliteChapter = 102;
    private const int FirstChapter = 100;

    private PlayerPromoteData ppdata;
    private NextAim? aim;

    /// <summary>The step to which this way leads; none for those that lead out of the town, or to something else.</summary>
    internal NextStep.Kind Step => !ppdata.isOpen ? NextStep.Kind.None : ppdata.strongerNode.id switch
    {
        1 => NextStep.Kind.Wear, 2 => NextStep.Kind.Strengthen, 4 => NextStep.Kind.Grade, 5 => NextStep.Kind.Star, _ => NextStep.Kind.None,
    };

    public void Info(PlayerPromoteData data)
    {
        ppdata = data;
        var row = data.strongerNode;
        Text("GoBtn/goLabel").Text = TI18N.GetLang(Go);
        Text("TitleName").Text = row.name ?? "";
        aim = data.isOpen ? NextAim.Of(row.id) : null;
        Text("Des").Text = aim?.Words ?? row.instructions ?? "";
        Object.Find("Icon")!.GetComponent<Sprite>()!.SpriteName = row.icon_name ?? "";
        ShowRating(row, data.ratingValue);
        Object.Find("LockSprite")!.Active = Object.Find("LockDes")!.Active = !data.isOpen;
        Text("LockDes").Text = data.unlockNode?.limit_tip ?? "";
        Object.Find("GoBtn")!.Active = data.isOpen;
        Object.Find("GoBtn")!.GetComponent<GUISingleButton>()!.onClick = OnGoBtnClick;
    }

    private static void Tell(int text) => Control.ShowGUI(UIPanelID.UITooltips, EnumOpenUIType.HalfOrChild, false, [TI18N.GetLang(text)]);

    private static void OpenBank()
    {
        if (!DataDefine.isRecharge)
        {
            Tell(NoTopUps);
            return;
        }

        var role = playerData.GetInstance().selfData;
        role.openChargeType = OpenChargePanelType.Charge;
        UIChargeMgr.ShowChargePanel(OpenChargePanelType.Charge, role.vip);
    }

    private Label Text(string path) => Object.Find(path)!.GetComponent<Label>()!;

    private void ShowRating(StrongerNode row, float rating)
    {
        Object.Find("GradeLabel")!.Active = Object.Find("ProgressBar")!.Active = row.rating_display == Percent;
        Object.Find("GridStar")!.Active = row.rating_display == Stars;
        foreach (var (at, star) in Object.Find("GridStar")!.Children.Index())
            star.Active = at < row.rating_value;
        Object.Find("GridStar")!.GetComponent<Layout>()!.LayOutLater();
        Object.Find("ProgressBar")!.GetComponent<GUISingleProgressBar>()!.InValue(rating, 100);
        Text("ProgressBar/Label").Text = rating.ToString("0.00", CultureInfo.InvariantCulture) + "%";
        var grade = rating switch { < 25 => 0, < 60 => 1, < 100 => 2, _ => 3 };
        Text("GradeLabel").Text = TI18N.GetLang(FirstGrade + 2 * grade) + TI18N.GetLang(FirstGrade + 2 * grade + 1);
        FerrowUtil.SetLabelConfig(Text("GradeLabel"), GradeLayout);
    }

    /// <summary>Each way begins where its function does.</summary>
    private void OnGoBtnClick()
    {
        var row = ppdata.strongerNode;
        if (!DataDefine.isSkipFunction && !CityWays.Enter(row.unlock_system))
            return;
        if (aim != null)
        {
            aim.Go();
            return;
        }

        switch (row.id)
        {
            case 1:
                NextStep.Go(NextStep.Kind.Wear);
                break;
            case 2:
                NextStep.Go(NextStep.Kind.Strengthen);
                break;
            case 3:
                UI_HeroDetaill.OpenLead(3);
                break;
            case 4:
                NextStep.Go(NextStep.Kind.Grade);
                break;
            case 5:
                NextStep.Go(NextStep.Kind.Star);
                break;
            case 6:
                CityWays.Open(UIPanelID.InscriptionPanle);
                break;
            case 7:
                UIPlayerPromotePanelMgr.Instance.CloseProMoteUI();
                TaskManager.Single().ExecuteMainTask();
                break;
            case 8:
                CityWays.Open(UIPanelID.UIActivities);
                break;
            case 9 or 19:
                CityWays.Open(UIPanelID.UILevel, OpenLevelType.ByIDOpen, playerData.GetInstance().CanEnterMap is [.., var last] ? (int)last : FirstChapter);
                break;
            case 10:
                CityWays.Open(UIPanelID.UILottery);
                break;
            case 11:
                CityWays.Open(UIPanelID.UILevel, OpenLevelType.ByIDOpen, EliteChapter);
                break;
            case 12 or 20:
                CityWays.Open(UIPanelID.UIShopPanel, 0);
                break;
            case 13 or 23:
                CityWays.Open(UIPanelID.UIPvP, UIPVPType.Abattoir);
                break;
            case 14:
                Outings.Open(Outings.Lighthouse);
                break;
            case 16 or 18:
                CityWays.Open(UIPanelID.UIExpeditionEnterPanel);
                break;
            case 15:
                OpenBank();
                break;
            case 17:
                CityWays.OpenBeside(UIPanelID.UIGoldHand);
                break;
            case 21:
                CityWays.Open(SocietyManager.Single().Door, SocietyIndexType.Donate);
                break;
            case 22:
                CityWays.Open(UIPanelID.UIPvP, UIPVPType.Arena);
                break;
        }
    }
}
