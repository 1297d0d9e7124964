/*
 * Draws single achievements and claims their rewards. AchieveRows turns a table row into bound
 * fields, a progress bar or a claim, and the components below use it with Reach_reward for the
 * items. Achieve_ItemA is refilled by its table through Refesh, while Achieve1_A1 and Achieve_A2
 * read their achievement once, at start, from the context bound to them. Progress and claimed
 * state come from the shared player data, and a successful claim makes the open panel ask for it
 * again.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>What the rows of achievements have in common.</summary>
internal static class AchieveRows
{
    private const string NotDone = "cj_weiwancheng";

    public static UIAchieveData State => playerData.GetInstance().uiAchieveData;

    /// <summary>How many it takes.</summary>
    public static int WantedBy(AchieveAllNode row) => row.condition_parameter is [var wanted, ..] ? wanted : 0;

    public static ItemContext Describe(AchieveAllNode row)
    {
        var context = new ItemContext { IconAtlas = row.icon_atlas };
        Describe(context, row);
        return context;
    }

    /// <summary>
    /// Overwrites these fields on a context that may have served another achievement, so a reused
    /// one keeps none of their old values.
    /// </summary>
    public static void Describe(ItemContext context, AchieveAllNode row) =>
        (context.sp_handName, context.IconName, context.TitleName, context.Des, context.AchieveId, context.schedule) =
        (NotDone, row.icon_name, row.achievements_name, row.condition_illustrate, (int)row.achievements_id,
            row.achievements_schedule);

    /// <summary>The row of the table behind a row of a bound list.</summary>
    public static AchieveAllNode? Of(Component row) =>
        row.GetComponent<RowContext>()?.Context is ItemContext { AchieveId: var id }
        ? Tables.Row<AchieveAllNode>(id)
        : null;

    public static void ShowProgress(SceneObject bar, AchieveAllNode row)
    {
        var wanted = WantedBy(row);
        // Capped at the goal: 12 of 10 shows as 10/10 with a full bar. A goal of 0 leaves the bar
        // empty.
        var progress = Math.Min(wanted, State.ProgressOf(row));
        bar.GetComponent<Slider>()!.Value = wanted > 0 ? (float)progress / wanted : 0;
        bar.Find<Label>("lb_jindu").Text = $"{FerrowUtil.Amount(progress)}/{FerrowUtil.Amount(wanted)}";
    }

    /// <summary>Takes the reward of an achievement and shows it; then the open panel is brought up to date.</summary>
    public static void Claim(AchieveAllNode row, Action? done, Action refused) =>
        RewardClaim.Ask(MessageID.common_player_achievement_reward_req, new JsonMap { ["arg1"] = (int)row.achievements_id }, _ =>
        {
            // Renew comes last and only sends requests, so the lists change when their answers
            // arrive. Callers that pass no done action rely on it to redraw them.
            RewardClaim.Show(RewardClaim.Things(row.rewardItem));
            done?.Invoke();
            UIAchieveAll.Instance?.Renew();
        }, refused);
}

/// <summary>An achievement of a kind. The table gives it another one when it scrolls.</summary>
public sealed class Achieve_ItemA : Component
{
    public RootContext View;

    private readonly ItemContext m_Context = new();
    private SceneObject getBtn = null!, yiwancheng = null!, jindu = null!;
    /// <summary>
    /// The achievement shown now; scrolling can change it while a claim is on its way.
    /// </summary>
    private AchieveAllNode? row;

    /// <summary>
    /// Leaves just one of three parts visible: the taken mark, the claim button or the progress
    /// bar. An id listed both as taken and as complete counts as taken.
    /// </summary>
    public void Refesh(AchieveAllNode shown)
    {
        row = shown;
        AchieveRows.Describe(m_Context, shown);
        Object.Find<Reach_reward>("Pa_G").Show(shown);
        AchieveRows.ShowProgress(jindu, shown);
        var id = (int)shown.achievements_id;
        var isTaken = AchieveRows.State.achvReward.Contains(id);
        yiwancheng.Active = isTaken;
        getBtn.Active = !isTaken && AchieveRows.State.achvComp.Contains(id);
        jindu.Active = !isTaken && !getBtn.Active;
        // Has to follow Describe, which sets the mark for unfinished ones each time.
        if (isTaken)
            m_Context.sp_handName = "cj_wancheng";
    }

    protected override void OnCreated()
    {
        View.SetContext(m_Context);
        (getBtn, yiwancheng, jindu) = (Object.Find("GetBtn")!, Object.Find("yiwancheng")!, Object.Find("jindu")!);
        getBtn.GetComponent<GUISingleButton>()!.onClick = OnGetBtn;
    }

    private void OnGetBtn()
    {
        if (row is not { } asked)
            return;
        // Hidden at once, so that a second tap can't send the claim again.
        getBtn.Active = false;
        AchieveRows.Claim(asked, null, () =>
        {
            // Redraws what the row shows by now, not what was asked for: if it was given another
            // achievement meanwhile, bringing back the button for the old one would be wrong.
            if (this != null && row is { } shown)
                Refesh(shown);
        });
    }
}

/// <summary>An achievement whose reward waits.</summary>
public sealed class Achieve1_A1 : Component
{
    protected override void OnStarted()
    {
        // Without a bound context or a table row for its id, the item stays as the prefab has it.
        if (AchieveRows.Of(this) is not { } row)
            return;
        Object.Find<Reach_reward>("Pa_G").Show(row);
        var button = Object.Find("GetBtn")!;
        button.GetComponent<GUISingleButton>()!.onClick = () =>
        {
            // Comes back only on refusal. After success the renewed overview rebuilds the list.
            button.Active = false;
            AchieveRows.Claim(row, null, () =>
            {
                if (button != null)
                    button.Active = true;
            });
        };
    }
}

/// <summary>An achievement under way.</summary>
public sealed class Achieve_A2 : Component
{
    protected override void OnStarted()
    {
        if (AchieveRows.Of(this) is not { } row)
            return;
        Object.Find<Reach_reward>("Pa_G").Show(row);
        AchieveRows.ShowProgress(Object.Find("jindu")!, row);
    }
}

/// <summary>The rewards of one achievement.</summary>
public sealed class Reach_reward : Component
{
    public RootContext View;

    private UIAchieveContext? m_Context;

    public void Show(AchieveAllNode row)
    {
        // Made on the first call and bound once; later calls refill the same list.
        if (m_Context == null)
            View.SetContext(m_Context = new UIAchieveContext());
        m_Context.Items_reach.Refill(RewardClaim.Things(row.rewardItem).Select(static thing => new ItemContext
        {
            IconAtlas = thing.Node.icon_atlas ?? "", Reach_icon = thing.IconName, Reach_num = FerrowUtil.Amount(thing.Count),
        }));
    }

    public sealed class UIAchieveContext : DataContext
    {
        public DataList<ItemContext> Items_reach { get; } = [];
    }
}
