using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Lets a filled sprite run to its new share. A level that was gained fills it to the end first.</summary>
public sealed class FillUp : Component
{
    private const float FillsPerSecond = 2.2f;

    private float goal;
    private int laps;
    private Sprite bar;

    public void Show(float share, int levels, bool isMoving)
    {
        bar = GetComponent<Sprite>()!;
        goal = Math.Clamp(share, 0, 1);

        // Many levels are as quick as two.
        laps = isMoving ? Math.Clamp(levels, 0, 2) : 0;
        if (!isMoving || (laps == 0 && goal < bar.Fill))
            bar.Fill = goal;
    }

    protected override void OnFrame()
    {
        if (bar == null || (laps == 0 && bar.Fill >= goal))
            return;
        bar.Fill = Math.Min(laps > 0 ? 1 : goal, bar.Fill + FillsPerSecond * Time.RealDelta);
        if (laps == 0 || bar.Fill < 1)
            return;
        laps--;
        bar.Fill = 0;
    }
}
