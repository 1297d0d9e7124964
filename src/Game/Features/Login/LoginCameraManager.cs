using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Lets the harbour behind the login sway a little when the player drags on it.</summary>
public sealed class LoginCameraManager : Component
{
    private const float DegreesPerUnit = 0.001f;

    /// <summary>The camera turns no further from where it stands, in degrees.</summary>
    private const float Most = 0.4f;

    public Camera? logincamera;

    private Vector3 rest;
    private Vector2 sway;
    private bool isPress;

    protected override void OnStarted()
    {
        if (logincamera == null)
            logincamera = Camera.Main;
        if (logincamera != null)
            rest = logincamera.Object.Angles;
    }

    protected override void OnFrame()
    {
        if (Input.PointerWentDown)
            isPress = !TouchRouter.IsOverWidget;
        isPress &= Input.IsPointerHeld;
        if (!isPress || logincamera == null || Input.PointerDelta == Vector2.Zero)
            return;
        sway = Vector2.Clamp(sway - Input.PointerDelta * DegreesPerUnit, new Vector2(-Most), new Vector2(Most));
        logincamera.Object.Angles = rest + new Vector3(sway.Y, sway.X, 0);
    }
}
