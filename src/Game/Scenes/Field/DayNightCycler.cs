using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Gives a scene the light of one of four times of day: another one each hour, for all players alike.</summary>
public sealed class DayNightCycler : Component
{
    /// <summary>The time that counts when the clock doesn't.</summary>
    public TimeEnum CurTime;

    public bool UseSystemClock = true;

    /// <summary>What is there at each time, from the day on. An object may stand for several.</summary>
    public SceneObject[] TimeCycles = [];

    public enum TimeEnum { None, Day, Dusk, Night, Dawn }

    public void SetCycle(TimeEnum timeOfDay)
    {
        CurTime = timeOfDay;
        var now = TimeCycles.ElementAtOrDefault((int)timeOfDay - 1);
        foreach (var cycle in TimeCycles)
            cycle.Active = cycle == now;
    }

    /// <summary>How that time of day looks, whatever it is now.</summary>
    public LightSetup? LightAt(TimeEnum timeOfDay) =>
        TimeCycles.ElementAtOrDefault((int)timeOfDay - 1)?.GetComponent<SceneRenderSettings>()?.Light;

    /// <summary>Granny Halfmoon counts the fires on the beach from after 1-7 until somebody has seen to the thirteenth: one sees fires in the evening.</summary>
    private const int BeforeFires = 113, Fires = 115;

    private static bool IsEveningOfFires => GameLibrary.LevelIsPass(BeforeFires) && !GameLibrary.LevelIsPass(Fires);

    protected override void OnStarted() => SetCycle(!UseSystemClock ? CurTime : IsEveningOfFires ? TimeEnum.Dusk : (TimeEnum)(Time.UtcNow.Hour % 4 + 1));
}

/// <summary>Light and haze of a scene, from when its object is shown.</summary>
public sealed class SceneRenderSettings : Component
{
    public bool FogEnabled;

    /// <summary>Also that of the sky.</summary>
    public Colour FogColor;

    public FogKind FogMode = FogKind.Squared;
    public float FogDensity = 0.01f, FogLinearStart, FogLinearEnd = 500;

    /// <summary>From above where no sun comes, and thrown back by the ground.</summary>
    public Colour AmbientLight, GroundLight;

    /// <summary>The sun or the moon, which may be brighter than white, and the way to it.</summary>
    public Vector3 SunLight = Vector3.One, SunWay = Vector3.UnitY;

    public void UpdateRenderSettings() => Scenery.Current.Light = Light;

    /// <summary>The scene's light as it would be with these.</summary>
    public LightSetup Light => Scenery.Current.Light with
    {
        Fog = Of(FogColor), FogKind = FogMode, FogDensity = FogEnabled ? FogDensity : 0, FogFrom = FogLinearStart,
        FogTo = FogLinearEnd, Sky = Of(AmbientLight), Ground = Of(GroundLight), Sun = SunLight,
        SunWay = Vector3.Normalize(SunWay),
    };

    protected override void OnEnabled() => UpdateRenderSettings();

    private static Vector3 Of(Colour colour) => new(colour.R, colour.G, colour.B);
}

/// <summary>Puts a piece into a scene that has a template of its own.</summary>
public sealed class ShowScenePrefab : Component
{
    private const string Pieces = "Prefab/Scenes/";

    public string showScenePrefab = "";
    public Vector3 prefabPos;

    protected override void OnCreated()
    {
        if (ResourceManager.Instance.LoadPrefab(Pieces + showScenePrefab) is { } template)
            template.Copy().Position = prefabPos;
    }
}
