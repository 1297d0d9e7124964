namespace Harbour.Engine;

/// <summary>
/// Sprites below this object come from a set of their own, where it has them: in the set "glass" a widget that names "window"
/// shows "window+glass". The nearest one counts; without a name, things look as usual again.
/// </summary>
public sealed class SpriteSet : Component
{
    [Content]
    public string Set { get; set; } = "";
}
