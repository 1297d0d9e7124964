namespace Harbour.Engine;

/// <summary>
/// The captions of the buttons or tabs below this object have letters of one size: where one must shrink, the others follow. Those that ask for
/// different sizes don't mind each other.
/// </summary>
public sealed class SameLetters : Component
{
    private Label[] captions = [];
    private int buttons = -1;

    protected internal override void OnLateFrame()
    {
        if (buttons != Object.ChildCount)
            FindCaptions();
        foreach (var caption in captions)
        {
            if (caption.Alive() is { Object.ActiveInTree: true })
                caption.GroupFontSize = SmallestBeside(caption);
        }
    }

    private void FindCaptions()
    {
        buttons = Object.ChildCount;
        captions = [.. Object.Children.SelectMany(static button => button.Children).Select(static part => part.GetComponent<Label>())
            .Where(static label => label != null && label.Overflow == Overflow.Shrink)!];
    }

    private int SmallestBeside(Label caption)
    {
        var smallest = caption.FontSize;
        foreach (var other in captions)
        {
            if (other.Alive() is { Object.ActiveInTree: true } && other.FontSize == caption.FontSize && other.Text.Length > 0)
                smallest = Math.Min(smallest, other.RoomyFontSize);
        }

        return smallest;
    }
}
