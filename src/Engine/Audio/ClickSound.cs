namespace Harbour.Engine;

/// <summary>Sounds its clip when its object is clicked.</summary>
public sealed class ClickSound : Component
{
    /// <summary>Path of the sound.</summary>
    [Content] public string Clip { get; set; } = "";

    private void OnClick()
    {
        if (IsActiveAndEnabled && Clip.Length > 0)
            NotYet.Built("sounds of clicks");
    }
}
