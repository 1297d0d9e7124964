/*
 * Compares two snapshots of a hero that the opener hands over together with the kind of promotion.
 * SetUI stores them and ShowHandler reads them, so the parameters must come first. ShowHandler
 * lays the window out by kind, lets the second head's numbers run up and, for a star, fills in the
 * gains and the passive skill that this star opens. If a FightGain came along while the quiet
 * setting is on, its lines replace the values. CloseUI drops the snapshots before it hides the
 * window.
 */
using System.Globalization;
using System.Numerics;
using Harbour.Engine;
using PB_Datas;

namespace Harbour.Game;

/// <summary>How a hero was promoted.</summary>
public enum HeroAttriUpgradeType { None = 0, BreakThroughType = 1, RisingStar = 2, Other = 3 }

/// <summary>Shows a hero before and after a promotion side by side, and what it brought. A tap closes it.</summary>
public sealed class HeroAttriUpgradeModule : GUIBase
{
    /// <summary>
    /// Language ids. The names follow one another from FirstName, so the row at index 2 reads
    /// 102435. PerLevel is a suffix and lies directly behind five names: a sixth row would read it
    /// as its name.
    /// </summary>
    private const int FirstName = 102433;
    private const int PerLevel = 102438;

    /// <summary>After a higher grade there are no gains to list, so the rest moves to the middle.</summary>
    private static readonly Vector3 Aside = new(54.2f, 0, 0);

    /// <summary>Then the window takes no more room than the page's own, and leaves the hero theirs.</summary>
    private const float PageWidth = 536, TableWidth = 504;
    private static readonly Vector3 ToPage = new(32, 0, 0);

    /// <summary>The hero before, and after.</summary>
    public List<HeroHeadUI>? heroHeadList;

    public Sprite heroAttriTypeSpri;
    public GUISingleButton maskBg;
    public SceneObject? effect;

    /// <summary>Who is new reads what was promised to them in place of the values.</summary>
    public FightGainView gains;
    /// <summary>
    /// Stays null unless the quiet setting is on and the last parameter is a FightGain; ShowGain
    /// then leaves the values in view.
    /// </summary>
    private FightGain? gain;

    // The passive skill that a star opened.
    public SceneObject SkillUnlock;
    public Sprite spcion;
    public Label skillName, des, showDes;

    /// <summary>
    /// attrName and all run in step, one entry for each row of the grid, and changeTra and
    /// changePos pair a part with its place.
    /// </summary>
    private readonly List<Label> attrName = [], all = [];
    private readonly List<SceneObject> changeTra = [];
    /// <summary>
    /// Places as they were at Init. Arrange counts from these and not from where the parts stand,
    /// so their shift by Aside doesn't add up when it runs again.
    /// </summary>
    private readonly List<Vector3> changePos = [];
    private SceneObject grid;
    private HeroAttriUpgradeType curType;
    private HeroAttriGradeData? preHeroAttriList, curHeroAttriList;
    private float delayTime;

    public override UIPanelID GetUIKey() => UIPanelID.UIHeroAttrriPromote;

    public void CloseUI()
    {
        ClearCacheUIData();
        Control.HideGUI(GetUIKey());
    }

    /// <summary>
    /// Without new parameters the next ShowHandler finds no snapshots, logs that and hides the
    /// window.
    /// </summary>
    public void ClearCacheUIData() =>
        (curType, delayTime, preHeroAttriList, curHeroAttriList) = (HeroAttriUpgradeType.None, 0, null, null);

    public void ShowEffect(bool isShow)
    {
        if (effect != null)
            effect.Active = isShow;
    }

    public void DelayShowUI() => Show();

    public string GetTitleSpriNameByType(HeroAttriUpgradeType type) => type switch
    {
        HeroAttriUpgradeType.BreakThroughType => "yx_tupook",
        HeroAttriUpgradeType.RisingStar => "yx_shengjiok",
        _ => "",
    };

    protected override void SetUI(object?[]? uiParams)
    {
        base.SetUI(uiParams);
        // Kind, before and after must come in this order; otherwise the fields keep what they had.
        // A snapshot of another type becomes null, and ShowHandler then gives up.
        if (uiParams is not [HeroAttriUpgradeType type, var before, var after, ..])
            return;
        (curType, preHeroAttriList, curHeroAttriList) = (type, before as HeroAttriGradeData, after as HeroAttriGradeData);
        delayTime = uiParams is [_, _, _, float delay, ..] ? delay : 0;
        // Looked for at the end of the list, whatever stands before it: the star page sends kind,
        // before, after, 1f and the gain.
        gain = UI_Setting.IsQuiet && uiParams is [.., FightGain brought] ? brought : null;
    }

    protected override void Init()
    {
        maskBg.onClick = CloseUI;
        grid = Object.Find("heroAttriGrid")!;
        // The loop counts the children but finds them by name, so the rows must be called
        // AttriData1 up to the number of children.
        for (var i = 1; i <= grid.ChildCount; i++)
        {
            var row = grid.Find($"AttriData{i}")!;
            attrName.Add(row.Find<Label>("AttriName"));
            all.Add(row.Find<Label>("all"));
        }

        // The arrow has to stay first, because Arrange takes changeTra[0] for the part with the
        // tween.
        foreach (var path in new[] { "StaticSprite/HeroArrow", "HeroCurrentData/FightLabel", "HeroCurrentData/atk",
            "HeroNextData/FightLabel" })
        {
            changeTra.Add(Object.Find(path)!);
            changePos.Add(changeTra[^1].LocalPosition);
        }
    }

    protected override void ShowHandler()
    {
        SetDepthToTop();
        // Off while the values are filled in; when a snapshot is missing the method leaves with
        // the effect still off.
        ShowEffect(false);
        // A star's numbers are growth for each level, so the names get the suffix; only a
        // breakthrough goes without it.
        foreach (var (i, label) in attrName.Index())
            label.Text = TI18N.GetLang(FirstName + i)
                + (curType == HeroAttriUpgradeType.BreakThroughType ? "" : TI18N.GetLang(PerLevel));
        Object.Find<Label>("HeroCurrentData/atk").Text = TI18N.GetLang(101535);
        heroAttriTypeSpri.SpriteName = GetTitleSpriNameByType(curType);
        if (preHeroAttriList is not { } before || curHeroAttriList is not { } after)
        {
            GameDebug.LogError("数据为空", DebugLevel.None);
            Control.HideGUI(GetUIKey());
            return;
        }

        // The list must hold the hero before, then after. The heads get their values before RunUp
        // starts counting on the second, and ShowGain comes last because it hides parts that
        // Arrange has placed.
        if (heroHeadList is [var first, var second, ..])
        {
            first.SetHeroAttriValue(before);
            second.SetHeroAttriValue(after);
            Arrange(before, after);
            RunUp(second, before, after);
            ShowGain(after);
        }

        ShowEffect(true);
        if (HeroPosEmbattle.instance.Alive() is { } stage)
        {
            stage.ShowUpLevelEfect();
            stage.Act("Victory");
        }

        AudioController.Instance.PlayUISound("star-up", false, true);
        ShowNewSkill(after);
    }

    private void Arrange(HeroAttriGradeData before, HeroAttriGradeData after)
    {
        // Kinds other than a star and a breakthrough leave the layout as it is.
        var isStar = curType == HeroAttriUpgradeType.RisingStar;
        if (!isStar && curType != HeroAttriUpgradeType.BreakThroughType)
            return;
        foreach (var label in all)
            label.Object.Active = isStar;
        foreach (var (part, place) in changeTra.Zip(changePos))
            part.LocalPosition = isStar ? place : place + Aside;
        grid.LocalPosition = isStar ? new Vector3(21.9f, -35, 0) : new Vector3(77, -35, 0);
        // The tween has ends of its own, which moving the arrow doesn't change. Its x runs from 19
        // to 25 for a star and from 73.2 to 79.2 for a grade.
        if (changeTra[0].GetComponent<MoveTween>() is { } arrow)
        {
            var place = new Vector3(19, 0, 0) + (isStar ? Vector3.Zero : Aside);
            (arrow.From, arrow.To) = (place, place + new Vector3(6, 0, 0));
        }

        if (!isStar)
        {
            // ShowNewSkill returns at once for a grade, so the skill's part has to be hidden here.
            SkillUnlock.Active = false;
            foreach (var value in heroHeadList!.SelectMany(static head => head.attriList ?? []))
                value.Object.LocalPosition += Aside;
            FitPage();
            return;
        }

        // The shortest of the three lists decides, so no index runs past a label or a value.
        for (var i = 0; i < Math.Min(all.Count, Math.Min(before.attriList.Count, after.attriList.Count)); i++)
        {
            var name = TI18N.GetLang(FirstName + i);
            CountUp.Show(all[i], 0, isCounting: false, Gain);
            // Counts on from the zero set just above. Growth from "12.5" to "15" at level 20 gives
            // 2.5 * 20, so the label ends at the name and +50.
            CountUp.Show(all[i], GainOf(before.attriList[i], after.attriList[i], after.lv), isCounting: true, Gain);

            string Gain(long value) => name + "+" + FerrowUtil.Amount(value);
        }
    }

    private void ShowGain(HeroAttriGradeData after)
    {
        gains.Object.Active = gain != null;
        if (gain is not { } brought || playerData.GetInstance().GetHeroDataByID(after.heroid) is not { } hero)
            return;
        gains.Show(hero, brought);
        // Only what shows values is hidden; the heads themselves stay, with the hero's gains
        // beside them.
        IEnumerable<SceneObject> values = [grid, Object.Find("Table")!, .. changeTra, .. heroHeadList!.SelectMany(static head => head.attriList ?? []).Select(static value => value.Object)];
        foreach (var part in values)
            part.Active = false;
    }

    private void FitPage()
    {
        Object.Find<Sprite>("Side").Width = PageWidth;
        Object.Find<Sprite>("Table").Width = TableWidth;
        // The grid keeps the place that Arrange gave it, and its rows are moved in its stead. The
        // mask and the heading stay where they are.
        foreach (var part in Object.Children.Where(part => part != grid && part.Name is not ("MaskBg" or "Header" or "Title"))
            .Concat(grid.Children).ToList())
            part.LocalPosition += ToPage;
    }

    /// <summary>What has grown runs from what it was to what it is.</summary>
    private static void RunUp(HeroHeadUI head, HeroAttriGradeData before, HeroAttriGradeData after)
    {
        Run(head.heroFight, before.fightLabel, after.fightLabel);
        for (var i = 0; i < Math.Min(head.attriList?.Count ?? 0, Math.Min(before.attriList.Count, after.attriList.Count)); i++)
            Run(head.attriList![i], before.attriList[i], after.attriList[i]);

        // Growth of a level has a fraction: it stands still, as it is.
        static void Run(Label label, string? from, string? to)
        {
            // Equal texts, null and numbers with separators such as "1,200" are left alone too,
            // while "100" to "180" counts.
            if (from == to || !long.TryParse(from, CultureInfo.InvariantCulture, out var first)
                || !long.TryParse(to, CultureInfo.InvariantCulture, out var last))
                return;
            // The first call sets the start without counting, and the second counts from there to
            // the end.
            CountUp.Show(label, first, isCounting: false);
            CountUp.Show(label, last, isCounting: true);
        }
    }

    /// <summary>What the growth of each level comes to at the hero's level.</summary>
    internal static long GainOf(string before, string after, int level) =>
        (long)MathF.Round((FerrowUtil.StringToFloat(after) - FerrowUtil.StringToFloat(before)) * level, MidpointRounding.ToEven);

    private void ShowNewSkill(HeroAttriGradeData after)
    {
        if (curType != HeroAttriUpgradeType.RisingStar || DatasManager.Instance.GetData<HeroPbData>(after.heroid) is not { } hero)
            return;
        // The two lists run in parallel: the place of the reached star in one is the place of the
        // skill in the other. With unlock stars 1, 3 and 5, star 3 gives place 1, and star 4 gives
        // -1 and so no skill.
        var at = hero.passiveAttrUnlockStar?.value.IndexOf(after.starCount) ?? -1;
        var skill = at < 0 ? null
            : Tables.Row<HeroPassiveAttrNode>(hero.passiveAttr?.value.ElementAtOrDefault(at) ?? 0);
        // Set before the return, so that a star which opens nothing also hides what an earlier one
        // showed.
        SkillUnlock.Active = skill != null;
        if (skill == null)
            return;
        spcion.SpriteName = skill.passiveAttr_icon;
        skillName.Text = skill.passiveAttr_name;
        des.Text = skill.description;
        showDes.Text = TI18N.GetLang(102282);
        FerrowUtil.SetLabelConfig(showDes, 102282);
    }
}
