namespace Harbour.Engine;

/// <summary>
/// Texts that belong together have letters of one size: the captions of the buttons or tabs below this object, or each column of
/// its rows. Where one must shrink, the others follow; one that needs much smaller letters is left alone with them.
/// </summary>
public sealed class SameLetters : Component
{
    private const float LeastShare = 0.75f;

    /// <summary>Texts belong together whatever they are called.</summary>
    public bool all;

    /// <summary>What is called alike and asks for the same size.</summary>
    private Label[][] groups = [];
    private int parts = -1;

    protected internal override void OnLateFrame()
    {
        if (parts != Object.ChildCount || groups.Any(static group => group.Any(static text => text == null)))
            FindTexts();
        foreach (var group in groups)
        {
            var smallest = group[0].FontSize;
            foreach (var text in group)
            {
                if (text.Object.ActiveInTree && text.Text.Length > 0 && text.RoomyFontSize >= text.FontSize * LeastShare)
                    smallest = Math.Min(smallest, text.RoomyFontSize);
            }

            foreach (var text in group)
                text.GroupFontSize = smallest;
        }
    }

    private void FindTexts()
    {
        parts = Object.ChildCount;
        groups = Object.GetComponentsBelow<Label>(withInactive: true)
            .Where(text => text.Overflow == Overflow.Shrink && IsOwn(text.Object))
            .GroupBy(text => (text.FontSize, all ? "" : text.Object.Name)).Select(static group => group.ToArray())
            .Where(static group => group.Length > 1).ToArray();
    }

    /// <summary>Not of a group within this one.</summary>
    private bool IsOwn(SceneObject part)
    {
        while (part.GetComponent<SameLetters>() == null)
            part = part.Parent!;
        return part == Object;
    }
}
