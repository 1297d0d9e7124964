using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// Tells when a press counts: at once, or after it was held for a while. The release of a short press can be kept back.
/// </summary>
internal sealed class HoldTimer
{
    private float time;
    private bool isPress;

    /// <summary>A press is told after so many seconds.</summary>
    public float DownDelay { get; set; }

    /// <summary>A release is told only after a press of so many seconds.</summary>
    public float UpDelay { get; set; }

    /// <summary>True when the press is to be told now.</summary>
    public bool Press()
    {
        isPress = true;
        time = DownDelay > 0 || UpDelay > 0 ? Time.RealDelta : 0;
        return DownDelay == 0;
    }

    /// <summary>True when the release is to be told.</summary>
    public bool Release()
    {
        var isTold = UpDelay == 0 || UpDelay <= time;
        (time, isPress) = (0, false);
        return isTold;
    }

    /// <summary>Once a frame: true when a long press is to be told, which happens once.</summary>
    public bool Hold()
    {
        if (time <= 0)
            return false;
        time += Time.RealDelta;
        if (!isPress || DownDelay <= 0 || time < DownDelay)
            return false;
        isPress = false;
        return true;
    }
}
