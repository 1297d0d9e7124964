using Harbour.Engine;

namespace Harbour.Game;

/// <summary>What a player is told once after the login, in the city: which gifts wait, and one of the bank's offers.</summary>
[PerAccount]
public sealed class ShowTipMgr
{
    /// <summary>Stands for the gifts that come with the first purchase, and with purchases on several days in a row.</summary>
    private const UIPanelID TopUpGifts = (UIPanelID)10000;

    private const int Taken = 2, DaysBetweenOffers = 7;

    private static ShowTipMgr? instance;

    private readonly List<ShowTipNode> list = [];

    /// <summary>Something that waits was shown: one such window is enough.</summary>
    private bool hasReminded;

    public static ShowTipMgr Instance => instance ??= new();

    public UIPanelID CurentShowingTipsPanel { get; private set; } = UIPanelID.none;

    /// <summary>A tip is open, or another one follows.</summary>
    public bool HasMore => IsOpen || (list.Count > 0 && !Global.IsCloseBranchGuide);

    private static int Today => DateOnly.FromDateTime(Time.Now).DayNumber;

    private static Roledata Role => playerData.GetInstance().selfData;

    /// <summary>Where the day is kept on which the player saw the last offer.</summary>
    private static string OfferSeen => $"offer.{Role.playerId}";

    private bool IsOpen => Control.GetUIObject(CurentShowingTipsPanel) != null || CHandleMgr.GetSingle().m_FirstCharge.IsOpen;

    /// <summary>The player has come to the city for the first time since the login.</summary>
    public void Init()
    {
        if (!Global.isShowTip)
            return;
        Global.isShowTip = false;
        var rows = Tables.Rows<ShowTipNode>()
            .Where(static row => row.levelLimit <= Role.level).ToLookup(static row => IsOffer((UIPanelID)row.showPanelId));
        list.AddRange(rows[false]);

        // One a week, and another one the next: an evening begins in town, not with something to close.
        if (DataDefine.isRecharge && Today - Settings.Get(OfferSeen, 0) >= DaysBetweenOffers
            && rows[true].ToArray() is { Length: > 0 } offers)
            list.Add(offers[Today / DaysBetweenOffers % offers.Length]);
    }

    /// <summary>
    /// The player has gone off to what they were told of: an offer would only meet them on the way home. It comes with another
    /// login.
    /// </summary>
    public void Rest() => list.Clear();

    /// <summary>Shows the next tip, unless one is still open. True while there is one to look at.</summary>
    public bool OncloseHandler()
    {
        if (IsOpen)
            return true;
        CurentShowingTipsPanel = UIPanelID.none;
        while (list is [var row, ..])
        {
            list.RemoveAt(0);
            if (!Show(row))
                continue;
            if (IsOffer((UIPanelID)row.showPanelId))
                Settings.Set(OfferSeen, Today);
            return true;
        }

        return false;
    }

    private static bool IsOffer(UIPanelID panel) =>
        panel is TopUpGifts or UIPanelID.UIShowTipDayCharge or UIPanelID.UIShowTipMonthCard;

    /// <summary>Shows a tip, if it has something to say to this player.</summary>
    private bool Show(ShowTipNode row)
    {
        var panel = (UIPanelID)row.showPanelId;
        switch (panel)
        {
            case TopUpGifts when Role.fRecharge != Taken:
                CHandleMgr.GetSingle().m_FirstCharge.ShowChargePanel();
                return true;
            case TopUpGifts when Role.continueRecharge < Taken:
                panel = UIPanelID.UIContinueChargePanel;
                break;
            case TopUpGifts:
            case UIPanelID.UIShowTipMonthCard when UIChargePanel.DaysLeft > 0:
                return false;
            case UIPanelID.UIShowTipServerDay when UI_Setting.IsQuiet: // first the game: the gift waits behind its red dot
                return false;
            case UIPanelID.UIShowTipServerDay or UIPanelID.UIPostcard:
                if (hasReminded || !(panel == UIPanelID.UIPostcard ? UIPostcard.HasNews
                    : GameRedDot.RedDotMgr?.Module?.GetValue(RedDotEnum.Red_Welfare_Gift_NonLeaf) > 0))
                    return false;
                hasReminded = true;
                break;
        }

        CurentShowingTipsPanel = panel;
        CityWays.OpenBeside(panel, row.checkBoxIndex1 == 0 ? [] : [row.checkBoxIndex1]);
        return true;
    }
}

/// <summary>Tells of the gifts that come with a top-up on each day of a week.</summary>
public sealed class UIShowTipDayCharge : GUIBase
{
    private const int Chest = 30001;

    public GUISingleButton closeBtn;
    public SpinWithMouse spin;

    // The names of the gifts, and when they come, stand in the template.
    public Label timeLabel, itemName1, itemName2;
    public SceneObject item1, item2;

    private bool isOnStage;

    public override UIPanelID GetUIKey() => UIPanelID.UIShowTipDayCharge;

    protected override void Init()
    {
        closeBtn.onClick = () => Control.HideGUI(GetUIKey());
        if (HeroPosEmbattle.Make() is not { } stage)
            return;
        isOnStage = true;
        stage.CreatModelFromModelNodeByIDAsync(null, Chest, PosType.OnlyShowModel, ModelDataType.DailyPrepaid, spin, null);
    }

    protected override void OnRelease()
    {
        base.OnRelease();
        if (isOnStage)
            HeroPosEmbattle.instance.Alive()?.DestryModel();
        isOnStage = false;
    }
}

/// <summary>Tells of the month card, and what it brings each day.</summary>
public sealed class UIShowTipMonthCard : GUIBase
{
    private const int Gifts = 1001;

    public GUISingleButton closeBtn;
    public Grid grid;

    public override UIPanelID GetUIKey() => UIPanelID.UIShowTipMonthCard;

    protected override void Init()
    {
        closeBtn.onClick = () => Control.HideGUI(GetUIKey());
        TopUpPage.Icons(grid, Tables.Row<MessRewardNode>(Gifts)?.reward_client, SovereignWelfareTipPosType.None);
    }
}
