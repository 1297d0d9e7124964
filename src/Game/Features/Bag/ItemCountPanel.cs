using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Base of the panels that ask how many of a stack: to use, to sell, to combine.</summary>
public abstract class ItemCountPanel : GUIBase
{
    public GUISingleSprite goods;
    public GUISingleSprite icon;
    public GUISingleLabel goodsName;
    public GUISingleLabel goodsCount;
    public GUISingleLabel saleCount;
    public GUISingleButton reduceBtn;
    public GUISingleButton addBtn;
    public GUISingleButton cancelBtn;
    public GUISingleButton sureBtn;

    protected ItemData? equipItem;

    /// <summary>How many are chosen, and how many there may be.</summary>
    protected int currentCount = 1;
    protected int maxCount;

    protected SceneObject backObj;

    /// <summary>Marks fragments and the like; not everywhere.</summary>
    protected Sprite? debris;

    public void SetData(ItemData item) => equipItem = item;

    protected override void SetUI(object?[]? uiParams)
    {
        equipItem = uiParams?.ElementAtOrDefault(0) as ItemData;
        base.SetUI(uiParams);
    }

    protected override void Init()
    {
        backObj = Object.Find("Mask")!;
        if (icon == null)
            icon = goods.Object.Find<GUISingleSprite>("Icon");
        debris = goods.Object.Find("Debris")?.GetComponent<Sprite>();
        Notices.Of(backObj).Click = _ => Cancel();
        reduceBtn.onClick = OnReduceBtnClick;
        addBtn.onClick = OnAddBtnClick;
        cancelBtn.onClick = Cancel;
        sureBtn.onClick = OnSureBtnClick;
    }

    protected override void OnLoadData() => Show();

    protected override void ShowHandler()
    {
        if (equipItem is not { } item)
            return;
        maxCount = ItemLook.Owned(item);
        goods.spriteName = ItemData.GetFrameByGradeType(item.GradeTYPE);
        ItemLook.DrawIcon(icon.Sprite, item);
        goodsName.text = ItemLook.ColouredName(item.Node);
        goodsCount.text = FerrowUtil.Amount(maxCount);
        if (debris != null)
            ItemData.ShowCorner(debris, DataHelp.CheckCorner(item.Node.types));
        ShowItem(item);
    }

    /// <summary>Shows what is special to the panel, and chooses the first count.</summary>
    protected abstract void ShowItem(ItemData item);

    /// <summary>What the chosen count comes to.</summary>
    protected virtual void ShowTotal(ItemNodeState row)
    {
    }

    /// <summary>Does it. There are as many as chosen.</summary>
    protected abstract void Confirm(ItemData item);

    protected virtual void Choose(int count)
    {
        currentCount = count;
        saleCount.text = $"{FerrowUtil.Amount(count)}/{FerrowUtil.Amount(maxCount)}";
        if (equipItem != null)
            ShowTotal(equipItem.Node);
    }

    protected virtual void OnReduceBtnClick()
    {
        if (currentCount > 1)
            Choose(currentCount - 1);
    }

    protected void OnMaxCountBtnClick() => Choose(maxCount);

    protected void Close() => Control.HideGUI(GetUIKey());

    protected void SendUse(ItemData item) =>
        ClientSendDataMgr.GetSingle().GetItemSend().SendUseItem(item.Id, item.Uuid, currentCount);

    protected virtual void Cancel() => Close();

    protected virtual void OnSureBtnClick()
    {
        if (equipItem != null && currentCount > 0 && currentCount <= maxCount)
            Confirm(equipItem);
        Close();
    }

    private void OnAddBtnClick()
    {
        if (currentCount < maxCount)
            Choose(currentCount + 1);
    }
}

/// <summary>Base of those that choose with a slider too. They begin with the whole stack.</summary>
public abstract class ItemSliderPanel : ItemCountPanel
{
    public GUISingleSlider progressbar;

    protected override void Init()
    {
        base.Init();
        progressbar.Slider.Changed += _ => ProgressbarOnClick();
    }

    protected override void Choose(int count)
    {
        base.Choose(count);
        progressbar.value = maxCount == 0 ? 0 : (float)count / maxCount;
    }

    /// <summary>The slider was moved, by the player or to show a count.</summary>
    private void ProgressbarOnClick()
    {
        var count = (int)MathF.Round(progressbar.value * maxCount);
        if (count != currentCount)
            Choose(Math.Clamp(count, 1, Math.Max(1, maxCount)));
    }
}
