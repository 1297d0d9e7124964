/*
 * Lowers the waiting times kept in the player's ActionData, in milliseconds, and a skill timer of
 * its own, in seconds. Energy only has its times lowered, while vitality and skill points are also
 * added here when their time runs out. EnergyTimeCountDown takes off a fixed 1000 and so must run
 * once a second; the other two measure frames with Time.Delta.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Counts down to the player's next energy, vitality and skill points.</summary>
public sealed class PropertyManager : Singleton<PropertyManager>
{
    private const int MostSkillPoints = 20;
    private const float SkillSeconds = 5;
    private const float SkillPointsFull = -999;
    private const float DareSeconds = 300;

    public OnCDTiming? OnCD;

    /// <summary>Hears the seconds until the next skill point, or -999 when there are enough.</summary>
    public OnCDTiming? OnSkillCD;
    public float DareTime;

    private float vitalityTimer;
    private float skillTime = SkillSeconds;

    public delegate void OnCDTiming(float time);

    public bool isTiming { get; private set; }

    private static ActionData Points => playerData.GetInstance().actionData;

    private static bool IsVitalityFull => Points.maxVitalityCount - playerData.GetInstance().baginfo.vitality < 1;

    /// <summary>Every second. The points themselves come from the server.</summary>
    public void EnergyTimeCountDown()
    {
        if (Points.maxEnergyCount - playerData.GetInstance().baginfo.strength < 1)
        {
            Points.energyTime = Points.allEnergyTime = 0;
            return;
        }

        Points.energyTime -= 1000;
        Points.allEnergyTime -= 1000;
    }

    /// <summary>Every frame.</summary>
    public void VitalityTimeCountDown()
    {
        vitalityTimer += Time.Delta;
        if (IsVitalityFull)
        {
            Points.vitalityTime = Points.allVitalityTime = 0;
            return;
        }

        // Frames add up here until more than a second has passed, so both times fall in whole
        // steps of 1000.
        if (vitalityTimer > 1)
        {
            Points.vitalityTime -= 1000;
            Points.allVitalityTime -= 1000;
            vitalityTimer = 0;
        }

        if (Points.vitalityTime > 0)
            return;
        playerData.GetInstance().ChangeActionPointHandler(ActionPointType.Vitality, 1);
        // With a bucket of 6 minutes this is 360000, or 360 steps; allVitalityTime isn't
        // restarted, as it spans all missing points.
        Points.vitalityTime = (long)(Points.vitalityTimeBucket * 60 * 1000);
    }

    /// <summary>Every frame.</summary>
    public void SkillPointsCountdown()
    {
        var player = playerData.GetInstance();
        if (player.skillPoints >= MostSkillPoints)
        {
            // Refilled while full, so that the first point spent starts a whole 5 seconds.
            skillTime = SkillSeconds;
            OnSkillCD?.Invoke(SkillPointsFull);
            return;
        }

        skillTime -= Time.Delta;
        OnSkillCD?.Invoke(skillTime);
        // Listeners have already heard this frame's value, which can be just below 0 when the
        // point is added.
        if (skillTime >= 0)
            return;
        player.skillPoints++;
        skillTime = SkillSeconds;
    }

    public void StarTiming() => (DareTime, isTiming, OnCD) = (DareSeconds, true, null);

    public void EndTiming() => (DareTime, isTiming, OnCD) = (0, false, null);
}
