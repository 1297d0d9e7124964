/*
 * Runs the monthly stamps page: loads the player's stamps, shows them with the boxes and the hero,
 * and sends stamps, make-up stamps and box claims. Load must have stored SignInfo before Build,
 * Refresh, Price or Left are used, as they read it unchecked. Build makes the contexts from the
 * table, and Refresh works out their flags from SignInfo. Successful requests update SignInfo and
 * then refresh; a refused stamp loads everything again. The hero's model stands on a stage shared
 * with others, so shownHero records whether this page has put one there.
 */
using System.Numerics;
using Harbour.Engine;
using PB_Datas;

namespace Harbour.Game;

/// <summary>
/// A stamp for each day of the month. The cells are stamps, not dates: each fills the next one, and whoever missed a day can make
/// up for it after today's stamp. The hero whose tokens the month gives stands beside them.
/// </summary>
public sealed class UIDaySigninViewModel : Component
{
    /// <summary>Rows of a month: its days, then its boxes.</summary>
    internal const int Days = 31;

    private const int TimesDays = 100795, Twice = 102383, Rules = 14;
    private const int NotEnoughDiamonds = 101808, No = 102521, Yes = 102522;
    private const int CardsToHeroes = 94_000_000;

    /// <summary>Stamps that open each box, then the end of the bar, and where on the bar each stands.</summary>
    internal static readonly int[] AccumSignDays = [3, 5, 8, 14, 21, 28, 31];
    /// <summary>
    /// One ratio for each entry of AccumSignDays, at the same index; ProgressAt needs both arrays
    /// to be equally long.
    /// </summary>
    private static readonly float[] AccumSignProgressRatios = [0.062f, 0.227f, 0.392f, 0.557f, 0.722f, 0.887f, 1];

    public RootContext View;
    public Slider pbAccumSigninDays;
    public SpinWithMouse HeroControl;
    public SceneObject StarGroup;

    private readonly UIDaySigninContext m_Context = new();
    private GUISingleButton ResignsBtn = null!;
    /// <summary>
    /// The id of the hero this page put on the stage; 0 when it has put none there.
    /// </summary>
    private long shownHero;

    private static SingnData Data => playerData.GetInstance().singnData;

    /// <summary>
    /// The price rises with the stamps already made up for, and stays at the last entry: with 3
    /// prices and 5 made up, index min(5, 2) picks the third. Without prices it is 0.
    /// </summary>
    private static int Price => Tables.Row<ResetLaterNode>(1)?.retroactiveBuy is { Length: > 0 } prices
        ? prices[Math.Min(Data.SignInfo!.ResignCount, prices.Length - 1)] : 0;

    /// <summary>How many more missed days the player can make up for this month.</summary>
    private static int Left => Math.Max(0, (Tables.Row<VipNode>(playerData.GetInstance().selfData.vip)?.retroactive_limit ?? 0)
        - Data.SignInfo!.ResignCount);

    protected override void OnCreated() => View.SetContext(m_Context);

    protected override void OnStarted()
    {
        ResignsBtn = Object.Find<GUISingleButton>("ResignsBtn");
        ResignsBtn.onClick = ReSignin;
        // Stays disabled until Refresh knows whether a day can be made up for.
        ResignsBtn.SetState(ButtonState.Disabled);
        Object.Find<GUISingleButton>("RuleBtn").onClick = static () => CityWays.OpenBeside(UIPanelID.UIPlayerHelp, Rules);
        Load();
    }

    /// <summary>The day may have changed since the page was last seen, and somebody else may have stood on its stage.</summary>
    protected override void OnEnabled()
    {
        // Not started yet: OnStarted does the first load itself, so loading here too would ask
        // twice.
        if (ResignsBtn == null)
            return;
        if (shownHero != 0)
            HeroPosEmbattle.instance.Alive()?.DestryModel();
        // Forgetting the hero makes ShowHero build the model anew, even when the month's hero is
        // the same.
        shownHero = 0;
        Load();
    }

    protected override void OnDestroyed()
    {
        if (shownHero != 0)
            HeroPosEmbattle.instance.Alive()?.DestryModel();
    }

    private void Load() => Stamps.Ask(() =>
    {
        // The reply may come after the page was destroyed.
        if (this == null)
            return;
        Build();
        ShowHero(Data.SignInfo!.ShowHeroId);
    });

    private void Build()
    {
        var info = Data.SignInfo!;
        var rows = Stamps.Rows;
        // Today packs the date as digits: 20260301 gives year 2026 and month 3, so at most 31
        // cells. Shorter months leave out the last rows.
        var days = Math.Min(rows.Length, DateTime.DaysInMonth(info.Today / 10000, info.Today / 100 % 100));
        m_Context.Items.Refill(rows.Take(days).Select(row =>
        {
            var stamp = new UIDaySigninItemContext(Stamps.RewardOf(row)) { Clicked = OnStampClicked };
            stamp.IsVIPDoubleProperty.Value = row.vip_limit != 0 && !UI_Setting.IsQuiet; // as the crown beside the name
            (stamp.viplevelProperty.Value, stamp.vipdoublenumProperty.Value) = ($"V{row.vip_limit}", TI18N.GetLang(Twice));
            return stamp;
        }));
        // Boxes start after all 31 day rows, even in a shorter month. The last entry of
        // AccumSignDays is only the end of the bar, so it gets no box.
        m_Context.Boxes.Refill(rows.Skip(Days).Take(AccumSignDays.Length - 1).Select((row, at) =>
            new UIDaySigninBoxItemContext(at + 1, Stamps.RewardOf(row)) { Day = FerrowUtil.Count(AccumSignDays[at], TimesDays),
                Clicked = OnBoxClicked }));
        Refresh();
    }

    /// <summary>Shows what is stamped, what can be, and what was opened.</summary>
    private void Refresh()
    {
        var (info, left) = (Data.SignInfo!, Left);
        var stamps = info.SignCount;
        // On day 10 with 7 stamps, today's among them, and 2 left, places 7 and 8 (from 0) can be
        // made up for. Without today's stamp, place 7 is today's, 8 and 9 are marked as missed,
        // and the button stays disabled.
        var canMakeUp = info.IsSignedToday && left > 0 && stamps < info.DayOfMonth;
        for (var i = 0; i < m_Context.Items.Count; i++)
        {
            var stamp = m_Context.Items[i];
            stamp.IsSigned = i < stamps;
            stamp.CanSign = i == stamps && !info.IsSignedToday;

            // Today's stamp comes first, and takes the next place.
            var first = info.IsSignedToday ? stamps : stamps + 1;
            stamp.NeedReSign = i >= first && i < info.DayOfMonth && i < first + left;
        }

        foreach (var box in m_Context.Boxes)
        {
            box.IsOpen = info.AccumSignStatusList[box.AccumCount - 1];
            box.CanOpen = !box.IsOpen && stamps >= AccumSignDays[box.AccumCount - 1];
        }

        pbAccumSigninDays.Value = ProgressAt(stamps);
        ResignsBtn.SetState(canMakeUp ? ButtonState.Normal : ButtonState.Disabled);
        Object.Find<Label>("SigninNum/Label17").Text = string.Concat(
            TI18N.GetLang(101284), TI18N.GetLang(101285), stamps, TI18N.GetLang(101286), TI18N.GetLang(101287),
            TI18N.GetLang(101285), left, TI18N.GetLang(101288));
        Object.Find<Label>("SigninNum/diamondNum").Text = FerrowUtil.Amount(Price);
    }

    /// <summary>
    /// Fills the bar evenly between two boxes. For 10 stamps the next mark is 14 and the last one
    /// 8: 0.392 + (0.557 - 0.392) * 2 / 6 = 0.447. From 31 stamps on it is full.
    /// </summary>
    private static float ProgressAt(int stamps)
    {
        var next = Array.FindIndex(AccumSignDays, days => stamps < days);
        if (next < 0)
            return 1;
        var (from, at) = next == 0 ? (0, 0f) : (AccumSignDays[next - 1], AccumSignProgressRatios[next - 1]);
        return at + (AccumSignProgressRatios[next] - at) * (stamps - from) / (AccumSignDays[next] - from);
    }

    private void OnStampClicked(UIDaySigninItemContext stamp)
    {
        if (stamp.CanSign)
        {
            // Cleared before the request, so that a second tap shows the tip instead of stamping
            // again.
            stamp.CanSign = false;
            Stamp(MessageID.common_everyday_sign_req, isMadeUp: false);
        }
        else
        {
            Control.ShowGUI(UIPanelID.UIgoodstips, [stamp.RawData, new Vector3(-112, 5, 0)]);
        }
    }

    /// <summary>
    /// Stamps.Add has already counted the stamp when the first action runs, so a redraw is enough.
    /// After a refusal the local state may be out of date, so the server is asked again.
    /// </summary>
    private void Stamp(uint request, bool isMadeUp) => Stamps.Add(request, isMadeUp, () =>
    {
        if (this != null)
            Refresh();
    }, () =>
    {
        if (this != null)
            Load();
    });

    private void ReSignin()
    {
        if (!m_Context.Items.Any(static stamp => stamp.NeedReSign))
            return;
        // Checked before the question is put, so that a player who can't pay isn't asked to
        // confirm. The request itself carries no price.
        if (GoodsDataOperation.Instance.GetMoneyCount(MoneyType.Diamond) < Price)
        {
            FerrowUtil.ShowNeedDiamond(HintBox.Instance, TI18N.GetLang(NotEnoughDiamonds));
            return;
        }

        FerrowUtil.SecondaryConfirmation(HintBox.Instance, TI18N.GetLang(102381) + Price + TI18N.GetLang(102382),
            () => Stamp(MessageID.common_everyday_sign_again_req, isMadeUp: true), null, TI18N.GetLang(No), TI18N.GetLang(Yes));
    }

    private void OnBoxClicked(UIDaySigninBoxItemContext box)
    {
        if (!box.CanOpen)
        {
            UIMoreShowPanel.Open([box.RawData]);
            return;
        }

        // A second tap now shows the contents instead of claiming twice. After a refusal, Refresh
        // sets it again, because AccumSignStatusList hasn't changed.
        box.CanOpen = false;
        RewardClaim.Ask(MessageID.common_everyday_sign_reward_req, new JsonMap { ["arg1"] = box.AccumCount }, _ =>
        {
            // Recorded even when the page is gone, as SignInfo belongs to the player and not to
            // the page.
            Data.SignInfo!.AccumSignStatusList[box.AccumCount - 1] = true;
            AudioController.Instance.PlayUISound("chest", false, true);
            RewardClaim.Show([box.RawData]);
            if (this != null)
                Refresh();
        }, () =>
        {
            if (this != null)
                Refresh();
        });
    }

    private void ShowHero(long card)
    {
        var id = card + CardsToHeroes;
        // Everything is looked up before the old model is removed, so a missing hero, skin or
        // stage leaves the page as it was.
        if (shownHero == id || DatasManager.Instance.GetData<HeroPbData>(id) is not { } hero
            || DatasManager.Instance.GetData<SkinData>(hero.skinId?.value.FirstOrDefault() ?? 0) is not { } skin
            || HeroPosEmbattle.Make().Alive() is not { } stage)
            return;
        if (shownHero != 0)
            stage.DestryModel();
        shownHero = id;
        stage.CreatModelFromModelNodeByIDAsync(skin.iconName + "_show", skin.model, PosType.OnlyShowModel, ModelDataType.SignIn,
            HeroControl, _ =>
        {
            // The page was destroyed while the model was loading, so OnDestroyed came too early to
            // remove it.
            if (this == null)
                HeroPosEmbattle.instance.Alive()?.DestryModel();
        });
        m_Context.HeroName = hero.name();
        m_Context.HeroTypeSprite = hero.attribute switch { 1 => "li", 2 => "zhi", 3 => "min", _ => "0" };
        HeroStars.Show(StarGroup, hero.initStar);
        m_Context.HeroSkills.Refill(HeroAttributeData.Instance.GetSkillIconName(new HeroData(id))
            .Select((skill, place) => new UIDaySignHeroSkillContext(skill.iconName ?? "", () =>
        {
            // The panel is opened first, because its mask can only be found among the open ones;
            // if either is missing, nothing more happens.
            Control.ShowGUI(UIPanelID.SkillDescribePanel, [id, place, false]);
            if (GUIManager.Instance.GetAllOpenUI().GetValueOrDefault(UIPanelID.SkillDescribePanel)
                .Alive()?.Find("mask") is { } mask)
                mask.Active = true;
        })));
    }
}

/// <summary>The stars of a hero who isn't the player's yet.</summary>
internal static class HeroStars
{
    /// <summary>
    /// Lights the first sprites and greys the rest: 3 stars in a row of 5 light indexes 0 to 2. No
    /// sprites are added, so stars beyond the row don't show.
    /// </summary>
    public static void Show(SceneObject row, int stars)
    {
        var sprites = row.Children.Select(static star => star.GetComponent<Sprite>()!).ToArray();
        for (var i = 0; i < sprites.Length; i++)
            sprites[i].SpriteName = i < stars ? "xing" : "xing-hui";
    }
}
