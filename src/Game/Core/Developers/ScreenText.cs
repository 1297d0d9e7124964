using Harbour.Engine;

namespace Harbour.Game;

/// <summary>A text for developers above all panels, by its distance from the screen's upper left corner.</summary>
internal sealed class ScreenText(string name, float x, float y, int fontSize)
{
    private const int AboveAll = 5000;

    private Label? label;

    /// <summary>An empty text is not to be seen.</summary>
    public void Show(string text, Colour colour)
    {
        if (label == null && text.Length > 0 && UiRoot.Current is { } root)
            label = MakeIn(root.Object);
        if (label == null)
            return;
        label.Object.Active = text.Length > 0;
        (label.Text, label.Colour) = (text, colour);
    }

    private Label MakeIn(SceneObject root)
    {
        var corner = new SceneObject(name,
            root) { LocalPosition = new(x - Window.DesignWidth / 2, Window.DesignHeight / 2 - y, 0) };
        corner.AddComponent<Panel>().Depth = AboveAll;
        var made = corner.AddComponent<Label>();
        (made.FontSize, made.Pivot, made.Overflow, made.HasOutline) = (fontSize, Pivot.TopLeft, Overflow.Free, true);
        return made;
    }
}
