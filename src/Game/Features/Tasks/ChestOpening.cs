using Harbour.Engine;

namespace Harbour.Game;

/// <summary>A chest comes up, springs open in its own light, and lets out what it held.</summary>
public sealed class ChestOpening : Component
{
    /// <summary>How long it stays closed: long enough to be seen.</summary>
    private const float UntilOpen = 0.22f;

    public Sprite closed, open;
    public SceneObject light;

    /// <summary>What it was for, where the chest itself stands on the square.</summary>
    public SceneObject words;

    private Action? opened;

    /// <summary>Things that don't open, such as a bag, stand in the light as they are.</summary>
    public void Play(string icon, Action opened)
    {
        this.opened = opened;
        var isOpen = $"{icon}-open";
        closed.SpriteName = icon;
        open.SpriteName = open.Atlas.Alive()?.Has(isOpen) == true ? isOpen : icon;
        Object.Active = closed.Object.Active = true;
        open.Object.Active = light.Active = words.Active = false;
        CancelCalls(Open);
        CallLater(Open, UntilOpen);
    }

    /// <summary>One sees it on the square: here are the words.</summary>
    public void PlayOutside(string reason, float opens, Action opened)
    {
        this.opened = opened;
        Object.Active = words.Active = true;
        closed.Object.Active = open.Object.Active = light.Active = false;
        words.Find<Label>("Label").Text = reason;
        CallLater(Spill, opens);
    }

    private void Spill()
    {
        AudioController.Instance.PlayUISound("chest", false, true);
        opened?.Invoke();
    }

    private void Open()
    {
        closed.Object.Active = false;
        open.Object.Active = light.Active = true;
        Spill();
    }
}
