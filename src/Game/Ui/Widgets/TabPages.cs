using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Beside tabs: shows the page of the selected one and hides the others, however it came to be selected.</summary>
public sealed class TabPages : Component
{
    /// <summary>A page for each tab, in their order.</summary>
    public SceneObject[] pages = [];

    private GUISingleCheckBoxGroup? tabs;
    private int shown = -1;

    protected override void OnStarted() => tabs = GetComponent<GUISingleCheckBoxGroup>();

    protected override void OnFrame()
    {
        var selected = tabs == null ? -1 : Array.FindIndex(tabs.GetBoxList(), static box => box.isSelected);
        if (selected < 0 || selected == shown)
            return;
        shown = selected;
        foreach (var (i, page) in pages.Index())
            page.Active = i == selected;
    }
}
