using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// The clock of a battle, on its label. Every ten seconds without automatic fighting it presses the button for it.
/// </summary>
public sealed class CountDown : Component
{
    private const float AutoSeconds = 10;

    /// <summary>Seconds that are left.</summary>
    public float total = 180;

    public Label? label;

    private float autoTimer = AutoSeconds;

    protected override void OnCreated()
    {
        if (label == null)
            label = GetComponent<Label>();
    }

    protected override void OnFrame()
    {
        if (total <= 0)
            return;
        total = Math.Max(0, total - Time.Delta);
        if (label != null)
            label.Text = $"{(int)total / 60}:{(int)total % 60:00}";
        if (GameLibrary.autoMode || GameLibrary.isMoba)
            return;
        autoTimer -= Time.Delta;
        if (autoTimer > 0)
            return;
        autoTimer = AutoSeconds;
        FightTouch._instance.Alive()?.OnAutoClick();
    }
}
