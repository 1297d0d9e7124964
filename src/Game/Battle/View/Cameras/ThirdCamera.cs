using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Keeps the main camera on an orbit around whom it follows, and looks at them. Others steer it by its fields.</summary>
public sealed partial class ThirdCamera : Component
{
    private const float SmoothSeconds = 0.02f;

    public static ThirdCamera? instance;

    /// <summary>Whom it follows; may be none.</summary>
    public SceneObject? _MainPlayer;

    /// <summary>Direction in degrees: 0 is along x, 90 along z.</summary>
    public float _flatAngle = 270;

    /// <summary>Height of the orbit in degrees.</summary>
    public float _angle;
    public float _distanceToPlayer = 2.8f;

    /// <summary>How far the orbit's middle lies above the feet, and the point at which it looks.</summary>
    public float offsetY = 2.6f, _heightOfSet = 0.1f;

    /// <summary>Where linear haze begins and ends while this camera looks; 0 as the place has it.</summary>
    public float newFogStart, newFogEnd;

    private Vector3 currentVeloceity;
    private Camera? m_Camera;
    private LightSetup? placesLight;

    /// <summary>Goes to its place at once.</summary>
    public void Jump()
    {
        if (_MainPlayer == null)
            return;
        (Object.Position, currentVeloceity) = (Goal(_MainPlayer), Vector3.Zero);
        UpdatePosition(_MainPlayer);
    }

    protected override void OnCreated() => (instance, m_Camera) = (this, GetComponent<Camera>());

    protected override void OnStarted()
    {
        BeginZoom();
        Scenery.Current.EasesChanges = true;
        var light = Scenery.Current.Light = Scenery.Current.Light with { FogKind = FogKind.Squared }; // the ground of a fight keeps its colours, the distance its haze
        if (newFogStart == 0 && newFogEnd == 0)
            return;
        placesLight = light;
        Scenery.Current.Light = light with
        {
            FogFrom = newFogStart != 0 ? newFogStart : light.FogFrom, FogTo = newFogEnd != 0 ? newFogEnd : light.FogTo,
        };
    }

    protected override void OnDestroyed()
    {
        foreach (var body in leaving)
        {
            if (body != null)
                body.Presence = 1;
        }

        EndNight();
        if (ReferenceEquals(instance, this)) // the next one may have begun already
            Scenery.Current.EasesChanges = false;
        if (placesLight is not null)
            Scenery.Current.Light = placesLight;
    }

    /// <summary>It stays where its hero fell: the body is put away after a while.</summary>
    protected override void OnLateFrame()
    {
        if (_MainPlayer == null || !_MainPlayer.ActiveInTree)
            return;
        UpdateCameraScale();
        TurnByKeys();
        MakeRoom(_MainPlayer);
        RiseOverHills(_MainPlayer);
        DrawBreath(_MainPlayer);
        if (!ShowInsert())
            UpdatePosition(_MainPlayer);
        Shake();
        ClearTheView(_MainPlayer);
    }

    private void UpdatePosition(SceneObject player)
    {
        var goal = Goal(player);
        if (Time.Frame <= cutUntil)
            (Object.Position, currentVeloceity) = (goal, Vector3.Zero); // in slow motion one would see it fly there, past bare ground
        else
            Object.Position = Maths.SmoothDamp(Object.Position - shaken, goal, ref currentVeloceity, SmoothSeconds, PictureDelta);
        Object.LookAt(Watched(player));
    }

    /// <summary>Where one looks.</summary>
    private Vector3 Watched(SceneObject player) => player.Position + room + Vector3.UnitY * _heightOfSet;

    private Vector3 Goal(SceneObject player) => Goal(player, overHills);

    /// <param name="higher">By how many degrees the eye rises above where it would lie.</param>
    private Vector3 Goal(SceneObject player, float higher)
    {
        var (up, around) = ((_angle + steep + higher) * Maths.Radians, (Facing + pan) * Maths.Radians);
        var way = new Vector3(MathF.Cos(up) * MathF.Cos(around), MathF.Sin(up), MathF.Cos(up) * MathF.Sin(around));
        return Watched(player) + Vector3.UnitY * (offsetY - _heightOfSet) + way * (_distanceToPlayer + back);
    }
}
