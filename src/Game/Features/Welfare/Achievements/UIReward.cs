/*
 * Lists the achievement levels that give something and lets each row claim its reward. UIReward
 * puts one ItemContext per level into the bound list, and JiangLi_icons reads its level back from
 * the row's context when it starts. Claim sends the request, records the level in the static
 * UIAchieveData.achvLvReward and then runs the callbacks, so the rows redraw from that shared
 * state.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>The rewards of all achievement levels.</summary>
public sealed class UIReward : GUIBase
{
    public GUISingleButton close;
    public RootContext View;

    private readonly UIAchieveContext m_Context = new();

    public override UIPanelID GetUIKey() => UIPanelID.UIAllReward;

    protected override void OnLoad()
    {
        base.OnLoad();
        View.SetContext(m_Context);
        // Levels without reward items are left out, so the list may skip numbers.
        m_Context.Items_re.Refill(UIAchieveData.Levels.Where(static row => row.itemsItem?.Length > 0)
            .Select(static row => new ItemContext { AchieveId = row.achieve_lv }));
    }

    protected override void Init() => close.onClick = () => Control.HideGUI(GetUIKey());

    public sealed class UIAchieveContext : DataContext
    {
        public DataList<ItemContext> Items_re { get; } = [];
    }
}

/// <summary>What an achievement level gives.</summary>
public sealed class JiangLi_icons : Component
{
    private const int RewardOf = 110054;

    private int level;

    /// <summary>Takes a level's reward and shows it; then the open panel is brought up to date.</summary>
    internal static void Claim(int level, List<ItemData> things, Action? done, Action refused) =>
        RewardClaim.Ask(MessageID.common_player_achievement_level_reward_req, new JsonMap { ["arg1"] = level }, _ =>
        {
            // The level is recorded before done runs, because Refresh looks it up in this list to
            // tell whether the reward was taken.
            UIAchieveData.achvLvReward = [.. UIAchieveData.achvLvReward, level];
            RewardClaim.Show(things);
            done?.Invoke();
            UIAchieveAll.Instance?.Renew();
        }, refused);

    protected override void OnStarted()
    {
        // A row without an ItemContext falls back to level 0, and when no level row matches, the
        // component is left unfilled.
        level = GetComponent<RowContext>()?.Context is ItemContext context ? context.AchieveId : 0;
        if (UIAchieveData.Levels.FirstOrDefault(row => row.achieve_lv == level) is not { } row)
            return;
        var things = RewardClaim.Things(row.itemsItem);
        Object.Find<Label>("Re_Title").Text =
            DataDefine.languageType == LanguageType.chinese ? $"{level}级奖励" : TI18N.GetLang(RewardOf) + level;
        RewardSlot.Fill(Object.Find("Grid_JiangLi")!, "Prefab/UIPanel/JiangLi_1_sp1", things);
        var button = Object.Find("GetBtn")!;
        button.GetComponent<GUISingleButton>()!.onClick = () =>
        {
            // Hiding the button keeps a second press from sending the request again; Refresh
            // decides on either outcome whether it returns.
            button.Active = false;
            Claim(level, things, Refresh, Refresh);
        };
        Refresh();
    }

    private void Refresh()
    {
        // The answer can arrive after the list was closed and this component is gone.
        if (this == null)
            return;
        var isTaken = UIAchieveData.achvLvReward.Contains(level);
        Object.Find("yilingqu")!.Active = isTaken;
        // With jindu_level 5, an untaken level 5 shows the button, and level 6 shows only
        // WeiDaChengLb.
        Object.Find("GetBtn")!.Active = !isTaken && UIAchieveData.jindu_level >= level;
        Object.Find("WeiDaChengLb")!.Active = UIAchieveData.jindu_level < level;
    }
}

/// <summary>Something that an achievement level gives, on the overview.</summary>
public sealed class sp_reward_item() : RewardSlot("reward_icon", "num_reward");

/// <summary>Something that an achievement level gives, in the list of all levels.</summary>
public sealed class JiangLi_item() : RewardSlot("icon", "num");
