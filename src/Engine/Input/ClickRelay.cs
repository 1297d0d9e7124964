namespace Harbour.Engine;

/// <summary>Hands the clicks on its object to another one: a close button to the veil that closes its window.</summary>
public sealed class ClickRelay : Component
{
    [Content] public SceneObject? To { get; set; }

    private void OnClick()
    {
        if (To != null)
            To.Send("OnClick");
    }
}
