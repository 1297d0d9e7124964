namespace Harbour.Game;

/// <summary>
/// How the player's energy and vitality grow back, and what more of them costs. The server owns the totals; the client only
/// counts the times down. Times are in milliseconds unless said otherwise.
/// </summary>
public sealed class ActionData
{
    /// <summary>Server time in seconds since 1970 at which energy is full.</summary>
    public long energyRecoverEndTime;

    /// <summary>Until the next point.</summary>
    public long energyTime;
    public long vitalityTime;

    /// <summary>Until there are as many as grow back.</summary>
    public long allVitalityTime;
    public long allEnergyTime;

    /// <summary>From this total on none may be bought.</summary>
    public int maxCurrentEnerty = 999;

    /// <summary>Points that one purchase gives.</summary>
    public int buyEnergyCount = 120;

    /// <summary>Minutes in which one point grows back.</summary>
    public float energyTimeBucket = 6;

    /// <summary>Points grow back up to this total.</summary>
    public int maxEnergyCount;

    /// <summary>So many purchases are allowed a day.</summary>
    public int maxEnergyBuyTimes;

    /// <summary>Diamonds that the next purchase costs; below, the price of each purchase of a day.</summary>
    public int EnergyNeedJewelCount = 50;
    public int[]? EnergyJewelArray;

    public int maxCurrentVitality = 999;
    public int buyVitalityCount = 120;
    public float vitalityTimeBucket = 6;
    public int maxVitalityCount;
    public int vitalityBuyTimes;
    public int maxVitalityBuyTimes = 5;
    public int vitalityNeedJewelCount = 50;
    public int[]? vitalityJewelArray;

    private int energyBought, energyBuyDay;

    /// <summary>Purchases today. A new day begins with none.</summary>
    public int energyBuyTimes
    {
        get => energyBuyDay == EliteTries.Today ? energyBought : 0;
        set => (energyBought, energyBuyDay) = (value, EliteTries.Today);
    }
}
