using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Keeps the main camera on an orbit around whom it follows, and looks at them.</summary>
public sealed partial class ThirdCamera : Component
{
    private const float SmoothSeconds = 0.15f;

    public static ThirdCamera? instance;

    /// <summary>Whom it follows; may be none.</summary>
    public SceneObject? _MainPlayer;

    /// <summary>Direction in degrees: 0 is along x, 90 along z.</summary>
    public float _flatAngle = 270;

    /// <summary>Height above the ground in degrees.</summary>
    public float _angle = 42;
    public float _distanceToPlayer = 2.8f;

    /// <summary>How far above the feet it looks.</summary>
    public float _heightOfSet = 0.55f;

    private Vector3 speed;

    /// <summary>Goes to its place at once.</summary>
    public void Jump()
    {
        if (_MainPlayer == null)
            return;
        Object.Position = Goal(_MainPlayer);
        speed = Vector3.Zero;
        Object.LookAt(_MainPlayer.Position + new Vector3(0, _heightOfSet, 0));
    }

    /// <summary>Shakes the picture, harder and longer the higher the count.</summary>
    public void DoShake(int count) => NotYet.Built("ThirdCamera.DoShake");

    protected override void OnCreated() => instance = this;

    protected override void OnLateFrame()
    {
        if (_MainPlayer == null)
            return;
        Object.Position = Maths.SmoothDamp(Object.Position, Goal(_MainPlayer), ref speed, SmoothSeconds, Time.Delta);
        Object.LookAt(_MainPlayer.Position + new Vector3(0, _heightOfSet, 0));
    }

    private Vector3 Goal(SceneObject player)
    {
        var (up, around) = (_angle * Maths.Radians, _flatAngle * Maths.Radians);
        var way = new Vector3(MathF.Cos(up) * MathF.Cos(around), MathF.Sin(up), MathF.Cos(up) * MathF.Sin(around));
        return player.Position + new Vector3(0, _heightOfSet, 0) + way * _distanceToPlayer;
    }
}
