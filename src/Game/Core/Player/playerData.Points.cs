namespace Harbour.Game;

// The player's energy and vitality, which come back with time.
public sealed partial class playerData
{
    private const float MinutesForPoint = 6;
    private const long PointTime = 6 * 60 * 1000;

    /// <summary>Energy or vitality has changed, while the player is in the city.</summary>
    public event ChangeActionPoint? ChangeActionPoint;

    /// <summary>Another level lets more energy come back.</summary>
    public event Action? ChangeActionPointCeiling;

    private bool IsEnergyFull => baginfo.strength >= actionData.maxEnergyCount;

    /// <summary>Milliseconds until energy is full, by the server's clock.</summary>
    private long UntilFull => (actionData.energyRecoverEndTime - Auxiliary.GetNowTime()) * 1000;

    /// <summary>Sets the total.</summary>
    public void ActionPointHandler(ActionPointType type, int count)
    {
        if (type == ActionPointType.Energy)
            baginfo.strength = count;
        else if (type == ActionPointType.Vitality)
            baginfo.vitality = count;
        else
            return;
        if (GameLibrary.IsMajorScene())
            ChangeActionPoint?.Invoke(type, count);
    }

    /// <summary>Adds points, up to as many as come back by themselves.</summary>
    public void ChangeActionPointHandler(ActionPointType type, int count)
    {
        if (type == ActionPointType.Energy)
            ActionPointHandler(type, Math.Min(baginfo.strength + count, actionData.maxEnergyCount));
        else if (type == ActionPointType.Vitality)
            ActionPointHandler(type, Math.Min(baginfo.vitality + count, actionData.maxVitalityCount));
    }

    /// <summary>Works out limits, prices and the times until the next points.</summary>
    public void InitActionData()
    {
        if (LevelRow(selfData.level) is { } level)
        {
            actionData.maxEnergyCount = level.maxPower;
            actionData.maxVitalityCount = level.maxVitality;
        }
        else
        {
            GameDebug.LogError("PlayerLevelUp找不到key" + selfData.level, DebugLevel.Exception);
        }

        actionData.vitalityTimeBucket = actionData.energyTimeBucket = MinutesForPoint;
        actionData.vitalityTime = PointTime;
        actionData.allVitalityTime = PointTime * (actionData.maxVitalityCount - baginfo.vitality);
        SetEnergyTimes();
        GetJewelArray();
        actionData.buyEnergyCount = 120;
        actionData.maxEnergyBuyTimes = GameLibrary.GetCurVipNode()?.buy_power ?? actionData.maxEnergyBuyTimes;
        actionData.EnergyNeedJewelCount = 50;
        actionData.buyVitalityCount = 50;
        actionData.vitalityBuyTimes = baginfo.todayBuyVitalityCount;
        actionData.maxVitalityBuyTimes = 5;
        actionData.vitalityNeedJewelCount = 50;
    }

    /// <summary>Reads what each purchase of a day costs.</summary>
    public void GetJewelArray()
    {
        var prices = Tables.Row<ResetLaterNode>(1);
        actionData.EnergyJewelArray = prices?.powerBuy;
        actionData.vitalityJewelArray = prices?.vitalityBuy;
    }

    public void ChangeActionPointCeilingHandler()
    {
        actionData.maxEnergyCount = LevelRow(selfData.level == 0 ? 1 : selfData.level)?.maxPower ?? actionData.maxEnergyCount;
        if (GameLibrary.IsMajorScene())
            ChangeActionPointCeiling?.Invoke();
    }

    /// <summary>Works out again how long it is until all points are back.</summary>
    public void UpdateCountdownTime(ActionPointType type)
    {
        if (type == ActionPointType.Energy)
            SetEnergyTimes();
        else if (type == ActionPointType.Vitality && baginfo.vitality < actionData.maxVitalityCount)
            actionData.allVitalityTime = PointTime * (actionData.maxVitalityCount - baginfo.vitality - 1)
                + actionData.vitalityTime;
    }

    private void SetEnergyTimes()
    {
        if (IsEnergyFull)
        {
            actionData.energyTime = actionData.allEnergyTime = 0;
            return;
        }

        var missing = (actionData.maxEnergyCount - baginfo.strength) * PointTime;
        if (missing < UntilFull)
        {
            actionData.energyTime = PointTime;
            actionData.allEnergyTime = missing;
        }
        else
        {
            actionData.energyTime = UntilFull - (missing - PointTime);
            actionData.allEnergyTime = UntilFull;
        }
    }
}
