namespace Harbour.Engine;

/// <summary>An effect that plays among the widgets whenever its object is shown.</summary>
public sealed class EffectView : Widget
{
    /// <summary>Path of the effect.</summary>
    [Content] public string Effect { get; set; } = "";

    /// <summary>Drawn behind the widget on its object instead of before it.</summary>
    [Content] public bool Behind { get; set; }
}
