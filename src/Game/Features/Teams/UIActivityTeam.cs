using Harbour.Engine;

namespace Harbour.Game;

/// <summary>The way to the team's guest: who that is, who can come, what one may get, and how often today.</summary>
public sealed class UIActivityTeam : TeamPanel
{
    private const int Activity = 3;
    private const int NoneLeft = 102312;

    /// <summary>What is told about the visit: three captions, each with its text.</summary>
    public Label[] words = [];
    public Label CountNum;
    public GUISingleButton BattleBtn, BackBtn;
    public Grid grid;

    /// <summary>How often the player can still take part; 0 until the server has told it.</summary>
    private int left;

    protected override uint[] HearsOf => [MessageID.activity_player_info_response];

    protected override bool IsPage => true;

    private static ActivityopentimeNode? Row => Tables.Row<ActivityopentimeNode>(Activity);

    public override UIPanelID GetUIKey() => UIPanelID.UIActivityTeam;

    public override void ReceiveData(uint messageID)
    {
        if (Row is not { } row)
            return;
        left = Math.Max(0, row.joinAmount_limit - (Team.timearr ?? []).Sum());
        CountNum.Text = $"{left}/{row.joinAmount_limit}";
        BattleBtn.SetState(left > 0 ? ButtonState.Normal : ButtonState.CanClickDisabled);
    }

    protected override void Init()
    {
        base.Init();
        BattleBtn.onClick = OnBattleClick;
        BackBtn.onClick = static () => Control.HideGUI(false);
        Control.CreatPrefab(UIPanelID.UIMoney, Object, [MoneyType.Energy, MoneyType.Gold, MoneyType.Diamond]);
        var told = Row?.describe_time.Split('|') ?? [];
        foreach (var (i, label) in words.Index())
            label.Text = told.Length >= words.Length ? told[i] : "";
        ShowRewards();
    }

    protected override void ShowHandler()
    {
        base.ShowHandler();
        Sender.activity_player_info_request();
    }

    /// <summary>What a visit brings at the player's level.</summary>
    private void ShowRewards()
    {
        var things = Tables.Row<teamBossmonsterNode>(playerData.GetInstance().selfData.level)?.awards;
        var pattern = grid.Object.Children[0];
        pattern.Active = false;
        for (var i = 0; i < (things?.GetLength(0) ?? 0); i++)
            FerrowUtil.CreateIconItem(grid, pattern, new ItemData(things![i, 0]) { Count = (int)things[i, 1] },
                SovereignWelfareTipPosType.None, false);
        grid.LayOut();
    }

    private void OnBattleClick()
    {
        if (left <= 0)
        {
            Control.Tip(NoneLeft);
            return;
        }

        Control.HideGUI(false);
        Control.ShowGUI(UIPanelID.TeamBgPanel, EnumOpenUIType.Fullscreen, false, null);
    }
}
