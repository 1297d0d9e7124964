/*
 * Lets the player choose how many of a bag item to use, in three panels for chests, energy and
 * experience. In each, ShowItem picks the starting count through Choose, and Confirm sends the use
 * through SendUse. The energy and experience panels also turn currentCount into a total. The
 * experience panel shares the state of SublineTaskManager: it moves a running guide on and ends it
 * on Cancel.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Opens chests, as many as the player likes.</summary>
public sealed class UIUseBagBoxPanel : ItemSliderPanel
{
    public GUISingleLabel bagBoxDescrip;

    public override UIPanelID GetUIKey() => UIPanelID.UIOpenBagBoxPanel;

    protected override void ShowItem(ItemData item)
    {
        bagBoxDescrip.text = FerrowUtil.MoreStringFormat("[bbbbbb]", GoodsDataOperation.Instance.ConvertGoodsDes(item), "[-]");
        // Starts at the most that can be opened, but at one even when maxCount is 0.
        Choose(Math.Max(1, maxCount));
    }

    protected override void Confirm(ItemData item) => SendUse(item);
}

/// <summary>Gives the player energy out of the bag.</summary>
public sealed class UIUseEnergyItemPanel : ItemCountPanel
{
    private const long Lemonade = 109000100;
    private const int Plenty = 600;

    public GUISingleLabel unitExpValue;
    public GUISingleLabel totalExpValue;
    public GUISingleButton maxCountBtn;

    public override UIPanelID GetUIKey() => UIPanelID.UIUseEnergyItemPanel;

    protected override void Init()
    {
        base.Init();
        maxCountBtn.onClick = OnMaxCountBtnClick;
    }

    protected override void ShowItem(ItemData item)
    {
        unitExpValue.text = FerrowUtil.Amount(item.Node.power_add);
        Choose(1);
    }

    /// <summary>
    /// The cast comes before the multiplication, so that the product is worked out in 64 bits.
    /// </summary>
    protected override void ShowTotal(ItemNodeState row) =>
        totalExpValue.text = FerrowUtil.Amount((long)currentCount * row.power_add);

    /// <summary>
    /// For Lemonade with strength at 600 or more, only the prompt appears and the base is not
    /// called. Other items, and a missing equipItem, skip this check.
    /// </summary>
    protected override void OnSureBtnClick()
    {
        if (equipItem?.Id == Lemonade && playerData.GetInstance().baginfo.strength >= Plenty)
            Control.ShowGUI(UIPanelID.UIPromptBox, [FerrowUtil.GetLanguageConfigValue("TS_tl_0001")]);
        else
            base.OnSureBtnClick();
    }

    protected override void Confirm(ItemData item) => SendUse(item);
}

/// <summary>Turns flasks into experience that heroes can be given.</summary>
public sealed class UIUseExpVialPanel : ItemSliderPanel
{
    private const int Experience = 100767;

    // A side task explains this panel with a certain hero.
    private const long GuideHero = 201000900;
    private const int BeforeUse = 10905;
    private const int AfterUse = 10906;

    public GUISingleLabel totalExpValue;

    /// <summary>The experience that is asked for; 0 when the player just looks.</summary>
    private long needed;

    private static SublineTaskManager Guide => SublineTaskManager.Instance;

    public override UIPanelID GetUIKey() => UIPanelID.UIUseExpVialPanel;

    /// <summary>
    /// The second parameter counts only as a boxed long: an int there does not match and leaves
    /// needed at 0. It is set before the base call because ShowItem reads it.
    /// </summary>
    protected override void SetUI(object?[]? uiParams)
    {
        needed = uiParams is [_, long missing, ..] ? missing : 0;
        base.SetUI(uiParams);
    }

    protected override void ShowItem(ItemData item)
    {
        // Rounds up, so that the vials cover what is missing: 250 needed at 100 each gives (250 +
        // 99) / 100 = 3, or 2 if maxCount is 2. Without a need, or with an exp_gain of 0, which
        // must not divide, it is maxCount.
        Choose(needed > 0 && item.Node.exp_gain > 0
            ? (int)Math.Min(maxCount, (needed + item.Node.exp_gain - 1) / item.Node.exp_gain) : maxCount);
        GoOn(BeforeUse, 5);
    }

    protected override void ShowTotal(ItemNodeState row) => totalExpValue.text =
        FerrowUtil.MoreStringFormat(TI18N.GetLang(Experience), "+[2dd740]", FerrowUtil.Amount((long)currentCount * row.exp_gain),
            "[-]");

    /// <summary>Below one there is nothing, and then one again.</summary>
    protected override void OnReduceBtnClick() => Choose(currentCount > 0 ? currentCount - 1 : Math.Min(1, maxCount));

    protected override void Confirm(ItemData item)
    {
        SendUse(item);
        GoOn(AfterUse, 7);
    }

    /// <summary>Who leaves needs no more explanations.</summary>
    protected override void Cancel()
    {
        if (Guide.isSublineGuide)
        {
            // The hands go first; the cleared flag and task then make GoOn do nothing.
            Guide.DestroyAllGuideHand();
            (Guide.isSublineGuide, Guide.currTaskData) = (false, null);
        }

        Close();
    }

    /// <summary>
    /// Moves on only if the guide is running, has this very task and the guide's hero is selected;
    /// otherwise the panel works without it.
    /// </summary>
    private static void GoOn(int task, int step)
    {
        if (Guide.isSublineGuide && Guide.currTaskData is { } current && Guide.currTaskId == task
            && Global.selectHero?.id == GuideHero)
            Guide.BeginSublineGuide(current, step, 0);
    }
}
