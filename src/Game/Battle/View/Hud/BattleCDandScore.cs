/*
 * Rewrites the label only when the seconds left change; a negative count leaves the last text
 * standing.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Shows how much time a battle has left.</summary>
public sealed class BattleCDandScore : Component
{
    public Label? LaCD;

    /// <summary>
    /// Below any count shown, so the first is drawn.
    /// </summary>
    private int shown = int.MinValue;

    protected override void OnFrame()
    {
        if (LaCD == null || SceneBaseManager.instance.Alive() is not { SecondsLeft: >= 0 and var left } || left == shown)
            return;
        shown = left;
        LaCD.Text = CDTimer.FormatToMMSS(left);
    }
}
