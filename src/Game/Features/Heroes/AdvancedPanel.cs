using Harbour.Engine;

namespace Harbour.Game;

/// <summary>A pair of cards of the chosen hero, which a tap puts away.</summary>
public sealed class AdvancedPanel : Component
{
    protected override void OnCreated()
    {
        if (Object.Find("CloseBtn") is { } close)
            Notices.Of(close).Click = _ => Object.Active = false;
    }
}
