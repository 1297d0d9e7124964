using Harbour.Engine;

namespace Harbour.Game;

/// <summary>A chest comes up, springs open in its own light, and lets out what it held.</summary>
public sealed class ChestOpening : Component
{
    /// <summary>How long it stays closed: long enough to be seen.</summary>
    private const float UntilOpen = 0.22f;

    public Sprite closed, open;
    public SceneObject light;

    private Action? opened;

    /// <summary>Things that don't open, such as a bag, stand in the light as they are.</summary>
    public void Play(string icon, Action opened)
    {
        this.opened = opened;
        var isOpen = $"{icon}-open";
        closed.SpriteName = icon;
        open.SpriteName = open.Atlas.Alive()?.Has(isOpen) == true ? isOpen : icon;
        Object.Active = closed.Object.Active = true;
        open.Object.Active = light.Active = false;
        CancelCalls(Open);
        CallLater(Open, UntilOpen);
    }

    private void Open()
    {
        closed.Object.Active = false;
        open.Object.Active = light.Active = true;
        AudioController.Instance.PlayUISound("chest", false, true);
        opened?.Invoke();
    }
}
