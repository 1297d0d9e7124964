/*
 * Offers a gift for each of the player's first days, on a welfare page and in a reminder that
 * share the StartWelfday1 cells. Fill makes one cell per row of StartWelfareModel; days count from
 * 1, so day n is row n - 1. Cells begin as not yet due, and StartWelfareModel.Ask then brings the
 * current day and the states for Refresh. The page also shows a chosen day's things and a hero's
 * skills, while the reminder closes itself after the last waiting gift is claimed in it.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// A gift for each of the first days on which the player comes, and the hero who is in one of them. It lies on the welfare page.
/// </summary>
public sealed class UIStartWelfare : GUIBase
{
    private const int HeroCard = 7;
    /// <summary>
    /// Added to the item id of a hero card to get the hero's id: a card 6,000,000 would give hero
    /// 100,000,000.
    /// </summary>
    private const int CardsToHeroes = 94_000_000;

    public GUISingleSpriteGroup abilityJianSheng;
    public GUISingleButton allBtn;
    public NewPlayerRewards all;

    private StartWelfday1[] days = [];
    private long HeroIndex;

    public override UIPanelID GetUIKey() => UIPanelID.UIGetStartWelfare;

    protected override void Init()
    {
        days = StartWelfday1.Fill(Object.Find("DayGrid")!, Object.Find("day1")!, Look);
        var rows = StartWelfareModel.Rows;
        // Finds the first day whose gift holds a hero card. Without one, Init stops and leaves the
        // label and the skills untouched.
        var day = Array.FindIndex(rows,
            static row => RewardClaim.Things(row.goodsItem).Exists(static thing => thing.Node.types == HeroCard));
        if (day < 0)
            return;
        Object.Find<Label>("BG/DayLabel").Text = FerrowUtil.Amount(day + 1);
        HeroIndex = RewardClaim.Things(rows[day].goodsItem).First(static thing => thing.Node.types == HeroCard).Id
            + CardsToHeroes;
        HeroSkills.Show(abilityJianSheng, HeroIndex, isOwn: false);
    }

    protected override void ShowHandler() => StartWelfareModel.Ask((day, states) =>
    {
        if (this == null)
            return;
        // Asks again at the tap, so that the view of all days gets the states of that moment and
        // not those from when the page was shown.
        allBtn.onClick = () => StartWelfareModel.Ask((_, now) =>
        {
            if (this != null)
                all.Show(now, ShowHandler);
        });
        // A day that the reply doesn't mention counts as not yet due.
        foreach (var cell in days)
            cell.Refresh(states.GetValueOrDefault(cell.Day, GiftState.NotYet));
        // Keeps the day within the cells: with 7 days, day 9 becomes 7 and day 0 becomes 1. The
        // inner Max keeps the upper bound from falling below 1 when there are no days.
        Look(Math.Clamp(day, 1, Math.Max(1, days.Length)));
    });

    /// <summary>Shows what is in a day's gift.</summary>
    private void Look(int day)
    {
        foreach (var cell in days)
            cell.mark.Active = cell.Day == day;
        // The check covers the case without rows, where day 1 is still passed in and there is no
        // row 0 to read.
        var things = day <= days.Length ? RewardClaim.Things(StartWelfareModel.Rows[day - 1].goodsItem) : [];
        foreach (var slot in Object.Find("Item")!.Children)
        {
            // A slot's name is its index in the gift, so the child named 0 shows the first thing.
            // Slots beyond the list are hidden.
            var item = things.ElementAtOrDefault(FerrowUtil.StringToInt(slot.Name));
            slot.Active = item != null;
            if (item == null)
                continue;
            slot.GetComponent<Sprite>()!.SpriteName = ItemData.GetFrameByGradeType(item.GradeTYPE);
            ItemLook.DrawIcon(slot.Find<Sprite>("icon"), item);
            slot.Find<Label>("num").Text = FerrowUtil.Amount(item.Count);
            Notices.Of(slot).Click = _ => ItemLook.Tip(item);
        }
    }
}

/// <summary>The skills of a hero whom the player may not have yet; each tells what it does while it is held.</summary>
internal static class HeroSkills
{
    public static void Show(GUISingleSpriteGroup group, long hero, bool isOwn)
    {
        var (icons, skills) = (group.GetSpriteList(), HeroAttributeData.Instance.GetSkillIconName(new HeroData(hero)));
        for (var i = 0; i < Math.Min(icons.Length, skills.Count); i++)
        {
            // The handler runs after the loop and a for loop has one shared variable, so without
            // this copy every icon would open the skill at the loop's final index.
            var place = i;
            // Draws on the child called Icon if it has a sprite, otherwise on the list's own
            // sprite.
            var icon = icons[i].Object.Find("Icon")?.GetComponent<Sprite>() ?? icons[i].Sprite;
            (icon.Atlas, icon.SpriteName) = (ResourceManager.Instance.GetUIAtlas(skills[i].iconAtlas ?? ""),
                skills[i].iconName ?? "");
            Notices.Of(icons[i].Object).Press = (_, isPressed) =>
            {
                if (isPressed)
                    Control.ShowGUI(UIPanelID.SkillDescribePanel, [hero, place, isOwn]);
                else
                    Control.HideGUI(UIPanelID.SkillDescribePanel);
            };
        }
    }
}

/// <summary>One of the first days, with its gift.</summary>
public sealed class StartWelfday1 : Component
{
    private const int Before = 101305, After = 101306, FirstDay = 101307;
    private const float Dimmed = 0.5f;

    /// <summary>Today, or the day that the player looks at.</summary>
    public SceneObject mark;

    /// <summary>The gift waits; it was taken.</summary>
    public SceneObject fuli, YiLing;

    public GUISingleLabel LbDay, LbName;
    public GUISingleSprite icon, cheek;
    public GUISingleButton GetBtn;

    public int Day { get; private set; }

    /// <summary>The gift was taken here and now.</summary>
    internal Action? Taken;

    /// <summary>Makes a cell for each day.</summary>
    internal static StartWelfday1[] Fill(SceneObject grid, SceneObject pattern, Action<int> looked)
    {
        // ToArray below makes the copies at once and a single time. A lazy Select would leave the
        // grid empty at LayOut and copy the cells again at each pass.
        var cells = StartWelfareModel.Rows.Select((row, at) =>
        {
            var cell = pattern.Copy(grid).GetComponent<StartWelfday1>()!;
            (cell.Object.Name, cell.Object.Active) = ($"{at + 1}", true);
            cell.Init(at + 1, row, looked);
            return cell;
        }).ToArray();
        grid.GetComponent<Grid>()!.LayOut();
        return cells;
    }

    internal void Refresh(GiftState state)
    {
        fuli.Active = state == GiftState.Waits;
        YiLing.Active = state == GiftState.Taken;
        GetBtn.Object.Active = state == GiftState.Waits;
        // Lifts the disabled state that a tap has set, so a claim that failed can be tried again.
        GetBtn.SetState(ButtonState.Normal);
        GetComponent<Widget>()!.Alpha = state == GiftState.Taken ? Dimmed : 1;
    }

    /// <summary>
    /// Expects at least one thing in the row's gift, as the first lends the cell its name, frame
    /// and icon.
    /// </summary>
    private void Init(int day, NewPlayerRewardNode row, Action<int> looked)
    {
        Day = day;
        var things = RewardClaim.Things(row.goodsItem);
        // The texts of the days follow each other from 101307, so day 3 reads 101307 + 3 - 1 =
        // 101309.
        var text = TI18N.GetLang(FirstDay + day - 1);
        LbDay.text = DataDefine.languageType == LanguageType.chinese ? TI18N.GetLang(Before) + text + TI18N.GetLang(After) : text;
        LbName.text = things[0].Node.name ?? "";
        cheek.Sprite.SpriteName = ItemData.GetFrameByGradeType(things[0].GradeTYPE);
        ItemLook.DrawIcon(icon.Sprite, things[0]);
        mark.Active = false;
        Refresh(GiftState.NotYet);
        Notices.Of(Object).Click = _ => looked(day);
        GetBtn.onClick = () =>
        {
            looked(day);
            // Disabled until Refresh runs with the answer, so that a second tap doesn't ask again.
            GetBtn.SetState(ButtonState.Disabled);
            RewardClaim.Ask(MessageID.common_open_login_reward_req, new JsonMap { ["id"] = day }, _ =>
            {
                // The reward is shown even if the cell has gone; what touches the cell comes after
                // the check.
                RewardClaim.Show(things);
                if (this == null)
                    return;
                // Must come before Taken, whose listener looks at fuli to see whether a gift still
                // waits.
                Refresh(GiftState.Taken);
                Taken?.Invoke();
            }, () =>
            {
                if (this != null)
                    Refresh(GiftState.Waits);
            });
        };
    }
}

/// <summary>Reminds players after the login of a gift of their first days.</summary>
public sealed class UIShowTipServerDay : GUIBase
{
    /// <summary>Whoever has taken their gift sees what comes tomorrow, and needn't close the page.</summary>
    private const float Seen = 2.5f;

    public GUISingleButton closeBtn;
    public SceneObject grid;

    public override UIPanelID GetUIKey() => UIPanelID.UIShowTipServerDay;

    public void OnCloseBtnCLick()
    {
        Control.HideGUI(GetUIKey());
        Global._LianxuDengluStartGuide?.Invoke();
    }

    protected override void Init() => closeBtn.onClick = OnCloseBtnCLick;

    protected override void ShowHandler()
    {
        base.ShowHandler();
        // Each show builds new cells, so the old ones go first. ToArray takes a copy, because
        // destroying children may change the list being walked.
        foreach (var old in grid.Children.ToArray())
            old.Destroy();
        // Assigned ahead of Fill because Mark, which is passed to Fill, captures the variable, and
        // C# wants it to have a value by then.
        var cells = Array.Empty<StartWelfday1>();
        cells = StartWelfday1.Fill(grid, Resources.Load<SceneObject>("Prefab/Row/LoginDay")!, Mark);
        StartWelfareModel.Ask((day, states) =>
        {
            if (this == null)
                return;
            foreach (var cell in cells)
            {
                cell.Refresh(states.GetValueOrDefault(cell.Day, GiftState.NotYet));
                // Set before a tap can claim anything, since the claim button stays hidden until
                // the Refresh above finds a waiting gift.
                cell.Taken = GoOn;
            }

            Mark(day);
        });

        void Mark(int day)
        {
            foreach (var cell in cells)
                cell.mark.Active = cell.Day == day;
        }

        void GoOn()
        {
            // An active fuli means a gift still waits. With two waiting, the first claim leaves
            // the page open and the second closes it after the delay.
            if (!Array.Exists(cells, static cell => cell.fuli.Active))
                CallLater(OnCloseBtnCLick, Seen);
        }
    }
}
