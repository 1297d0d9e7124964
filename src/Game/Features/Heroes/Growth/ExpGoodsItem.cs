/*
 * Fills one cell with the picture, count, frame and gain of an experience item. A tap marks the
 * cell on the upgrade page and opens the use panel beside it, for whichever item Info stored last.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>A flask of experience in the strip of the level page.</summary>
public sealed class ExpGoodsItem : GUISingleItemList
{
    public GUISingleSprite icon;

    /// <summary>The experience that one flask gives.</summary>
    public GUISingleLabel value;

    private Sprite sprite;
    private Label count;
    private SceneObject xuanZhongIcon;
    private ItemData? item;

    public override void Info(object? obj)
    {
        // Anything but an ItemData leaves item null: the cell keeps its look, but taps on it do
        // nothing.
        item = obj as ItemData;
        if (item == null)
            return;
        icon.uiAtlas = item.UiAtlas;
        icon.spriteName = item.IconName;
        count.Text = FerrowUtil.Amount(item.Count);
        sprite.SpriteName = ItemData.GetFrameByGradeType((int)item.GradeTYPE);
        value.text = FerrowUtil.MoreStringFormat("+", FerrowUtil.Amount((long)item.Node.exp_gain), TI18N.GetLang(100729));
    }

    protected override void InitItem()
    {
        sprite = GetComponent<Sprite>()!;
        count = Object.Find<Label>("Count");
        xuanZhongIcon = Object.Find("XuanZhongIcon")!;
        icon.onClick = OnIconClick;
    }

    private void OnIconClick()
    {
        if (item == null)
            return;
        // Without a living upgrade page the mark is skipped, and the panel opens all the same.
        HeroUpgrade.instance.Alive()?.SetItemSelectEffect(xuanZhongIcon);
        CityWays.OpenBeside(UIPanelID.UIUseExpVialPanel, item);
    }
}
