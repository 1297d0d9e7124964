/*
 * Draws one stack: the frame and count come from the stack itself, the name and the grade that
 * colours it from the stack's table row, with a missing name shown as empty.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>An item's icon in its frame, with its name and count.</summary>
public sealed class ShowItemView : Component
{
    public Sprite icon;
    public Sprite iconFrame;
    public Label nameLabel;
    public Label count;

    public void Show(ItemData stack)
    {
        var row = stack.Node;
        ItemLook.DrawIcon(icon, stack);
        iconFrame.SpriteName = stack.GradIconName;
        count.Text = FerrowUtil.Amount(stack.Count);
        nameLabel.Text = row.name ?? "";
        nameLabel.Colour = FerrowUtil.GetRGBAColorByGrade(row.grade, 0);
    }
}
