using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// Base of panels and list items that count time: calls hooks every half second, second, half minute, minute, half hour and
/// hour of game time while its object is shown. At the end of a period the shorter ones' hooks come too, longest first.
/// </summary>
public abstract class TimeBase : GUIBase
{
    private float halftimecount;
    private float oneSecondCount;
    private float halfMinuteCount;
    private float OneMinuteCount;
    private float halfHourCount;
    private float OneHourCount;

    /// <summary>None: not every part that counts time is a panel.</summary>
    public override UIPanelID GetUIKey() => (UIPanelID)(-1);

    public void halfsecond() => Onhalfsecond();

    public void OneSecondFunc()
    {
        OnOneSecondFunc();
        Onhalfsecond();
        halftimecount = 0;
    }

    public void HalfMinuteFunc()
    {
        OnHalfMinuteFunc();
        OneSecondFunc();
        oneSecondCount = 0;
    }

    public void OneMinuteFunc()
    {
        OnOneMinuteFunc();
        HalfMinuteFunc();
        halfMinuteCount = 0;
    }

    public void HalfHourFunc()
    {
        OnHalfHourFunc();
        OneMinuteFunc();
        OneMinuteCount = 0;
    }

    public void OneHourFunc()
    {
        OnOneHourFunc();
        HalfHourFunc();
        halfHourCount = 0;
    }

    protected virtual void Onhalfsecond()
    {
    }

    protected virtual void OnOneSecondFunc()
    {
    }

    protected virtual void OnHalfMinuteFunc()
    {
    }

    protected virtual void OnOneMinuteFunc()
    {
    }

    protected virtual void OnHalfHourFunc()
    {
    }

    protected virtual void OnOneHourFunc()
    {
    }

    /// <summary>Every frame, after the other hooks.</summary>
    protected virtual void OnBaseUpdate(float deltaTime)
    {
    }

    protected override void OnFrame()
    {
        UpdateRfresh(Time.Delta);
        OnBaseUpdate(Time.Delta);
    }

    /// <summary>The longest period that ends speaks for all; shorter ones don't even count in that frame.</summary>
    protected void UpdateRfresh(float delta)
    {
        if (Ends(ref OneHourCount, 3600, delta))
            OneHourFunc();
        else if (Ends(ref halfHourCount, 1800, delta))
            HalfHourFunc();
        else if (Ends(ref OneMinuteCount, 60, delta))
            OneMinuteFunc();
        else if (Ends(ref halfMinuteCount, 30, delta))
            HalfMinuteFunc();
        else if (Ends(ref oneSecondCount, 1, delta))
            OneSecondFunc();
        else if (Ends(ref halftimecount, 0.5f, delta))
            halfsecond();
    }

    private static bool Ends(ref float count, float period, float delta)
    {
        count += delta;
        if (count <= period)
            return false;
        count = 0;
        return true;
    }
}
