namespace Harbour.Engine;

/// <summary>A model that stands among the widgets: a hero on a page, a pet on its card.</summary>
public sealed class ModelView : Widget
{
    /// <summary>Path of the model.</summary>
    [Content] public string Model { get; set; } = "";

    /// <summary>Degrees about the vertical axis.</summary>
    [Content] public float Turn { get; set; }
}

/// <summary>An effect that plays among the widgets whenever its object is shown.</summary>
public sealed class EffectView : Widget
{
    /// <summary>Path of the effect.</summary>
    [Content] public string Effect { get; set; } = "";

    /// <summary>Drawn behind the widget on its object instead of before it.</summary>
    [Content] public bool Behind { get; set; }
}
