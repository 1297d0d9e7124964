/*
 * Lets the player choose how many pieces of one food a pet gets and shows the level they lead to.
 * SetUI stores the food, the pet and the callback; ShowHandler then begins with all pieces held.
 * Buttons and slider both go through Choose, which lets CanUpLevel cut the count back before it is
 * displayed. OnSureClick hands item id and count to the callback, which does the feeding.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>How much a pet is fed, and how far it gets with that. Whoever opened it feeds the pet.</summary>
public sealed class UIPetEatPanel : GUIBase
{
    public static UIPetEatPanel? instance;

    public GUISingleSprite goods, icon, mask;
    public GUISingleLabel goodsName, goodsCount, saleCount, currentLevel, upLevel, title;
    public GUISingleButton reduceBtn, addBtn, cancelBtn, sureBtn;

    public ItemData? eatItem;
    public PetInfo? info;
    public Action<long, int>? call;

    /// <summary>Pieces chosen and held.</summary>
    public int currentCount = 1;
    public int maxCount;

    private Slider progressbar;
    private bool isMoving;

    public override UIPanelID GetUIKey() => UIPanelID.UIPetEatPanel;

    /// <summary>The level that the chosen food leads to. Food that would go past the player's own level is left out.</summary>
    public int CanUpLevel()
    {
        // No pet gives 0, and food without experience gives the pet's present level; this also
        // keeps zero out of the division below.
        if (info == null || eatItem?.Node.pet_exp is not (> 0 and var each))
            return info?.lv ?? 0;
        var (total, needed, most) = (info.currExp + info.expPool + currentCount * each, 0,
            playerData.GetInstance().selfData.level);
        for (int level = info.lv; level <= most; level++)
        {
            // Each pass adds the cost of one level, so needed is the sum from the pet's level up
            // to this one. A level without a table row adds nothing and is passed over.
            needed += SumExp(level, level);
            if (total < needed)
                return level;
        }

        // Cuts the count to the fewest pieces that fill the last allowed level, rounding up. With
        // needed 1000, 100 already there and 300 a piece, (900 + 299) / 300 gives 3. At least 1
        // remains, even if the pet needs none.
        currentCount = Math.Max(1, (needed - info.currExp - info.expPool + each - 1) / each);
        return Math.Max(most, info.lv);
    }

    /// <summary>Experience that the levels from one to another take.</summary>
    public int SumExp(int oldLv, int newLv) => Enumerable.Range(oldLv, Math.Max(0, newLv - oldLv + 1))
        .Sum(static level => Tables.Row<PetLevelNode>(level)?.exp ?? 0);

    /// <summary>Experience in so many pieces of food.</summary>
    public int CheckEat(long id, int count) => id switch
    {
        127000100 => 100 * count,
        127000200 => 500 * count,
        127000300 => 2000 * count,
        _ => 0,
    };

    protected override void Init()
    {
        instance = this;
        progressbar = Object.Find<Slider>("Progressbar");
        progressbar.Changed += OnSliderMoved;
        reduceBtn.onClick = () => Choose(Math.Max(currentCount - 1, 1));
        addBtn.onClick = () => Choose(Math.Min(currentCount + 1, maxCount));
        sureBtn.onClick = OnSureClick;
        cancelBtn.onClick = Close;
        mask.onClick = Close;
        (title.text, cancelBtn.text) = (PetLook.Words("CW_CW_053"), PetLook.Words("CW_CW_055"));
        (sureBtn.text, goodsName.text) = (PetLook.Words("CW_CW_056"), PetLook.Words("CW_CW_054"));
    }

    protected override void SetUI(object?[]? uiParams)
    {
        eatItem = uiParams?.ElementAtOrDefault(0) as ItemData ?? eatItem;
        info = uiParams?.ElementAtOrDefault(1) as PetInfo ?? info;
        call = uiParams?.ElementAtOrDefault(2) as Action<long, int> ?? call;
        base.SetUI([]);
    }

    protected override void OnLoadData() => Show();

    protected override void ShowHandler()
    {
        base.ShowHandler();
        if (info == null || eatItem == null)
            return;
        // Has to be set before Choose, which uses it for the text and the slider's share.
        maxCount = eatItem.Count;
        goods.spriteName = eatItem.GradIconName;
        PetLook.ShowIcon(icon, eatItem.Id);
        goodsCount.text = $"{maxCount}";
        currentLevel.text = $"{info.lv}";
        Choose(maxCount);
        if (SublineTaskManager.Instance.currTaskId == 13609)
            SublineTaskManager.Instance.GoOn(10);
    }

    private void Close() => Control.HideGUI(GetUIKey());

    private void Choose(int count)
    {
        if (eatItem == null)
            return;
        currentCount = count;
        // CanUpLevel may lower currentCount, so the count's text and the slider have to be set
        // after this call.
        upLevel.text = $"{CanUpLevel()}";
        saleCount.text = $"{currentCount}/{maxCount}";
        // Marks the slider's move as the panel's own, so that OnSliderMoved doesn't call Choose
        // again from inside Choose.
        isMoving = true;
        progressbar.Value = maxCount == 0 ? 0 : (float)currentCount / maxCount;
        isMoving = false;
    }

    private void OnSliderMoved(float value)
    {
        if (!isMoving)
            Choose(Math.Max(1, (int)MathF.Round(value * maxCount)));
    }

    private void OnSureClick()
    {
        if (currentCount > 0 && eatItem != null)
            call?.Invoke(eatItem.Id, currentCount);
        Close();
        if (currentCount > 0 && SublineTaskManager.Instance.currTaskId == 13610)
            SublineTaskManager.Instance.GoOn(11);
    }
}
