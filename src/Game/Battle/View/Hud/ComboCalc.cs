/*
 * Adds up hits reported through ChangeCombo and shows the total from the second on; each report
 * restarts a countdown, and when OnFrame has run it down the count starts over.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Counts the hits that follow each other without a pause.</summary>
public sealed class ComboCalc : Component
{
    private const float Pause = 3;

    public static ComboCalc? _instance;

    private Label txt = null!;
    private FadeTween fade = null!;
    private GrowTween grow = null!;
    private int count;
    private float timer;

    /// <summary>So many more hits. A single one isn't counted aloud.</summary>
    public void ChangeCombo(int digit)
    {
        (count, timer) = (count + digit, Pause);
        txt.Text = $"{count}";
        if (count < 2)
            return;
        fade.PlayForward();
        // Rewound at each hit so that it plays again; the fade isn't, and goes on from where it
        // stands.
        grow.ResetToStart();
        grow.PlayForward();
    }

    protected override void OnCreated()
    {
        (_instance, txt) = (this, Object.Find("txt")!.GetComponent<Label>()!);
        (fade, grow) = (GetComponent<FadeTween>()!, txt.GetComponent<GrowTween>()!);
    }

    protected override void OnFrame()
    {
        // At zero the timer rests, so the fade-out below starts once per combo, not at each frame.
        if (count == 0 || (timer -= Time.Delta) > 0)
            return;
        count = 0;
        fade.PlayReverse();
    }
}
