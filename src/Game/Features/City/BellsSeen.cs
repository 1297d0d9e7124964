using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>While somebody speaks of the nine bells over the square one sees them: that is what the whole story is after.</summary>
internal sealed class BellsSeen : Component
{
    /// <summary>A line of the story that has this in its hands has the bells in its picture.</summary>
    public const string Mark = "town_bells";

    /// <summary>The one that has stirred, and how far it swings.</summary>
    private const int Stirs = 1;
    private const float Degrees = 12;

    /// <summary>From there one sees all nine above the fountain and the words, and comes a little nearer.</summary>
    private static readonly Vector3 Eye = new(0.4f, 1.4f, -8.8f), Comes = new(0, -0.1f, 0.7f), Seen = new(0, -1.2f, 0);
    private const float Seconds = 5;

    private static BellsSeen? shown;

    private ThirdCamera camera = null!;
    private Vector3 middle;
    private float begun;

    public static void Show(bool isShown)
    {
        if (!isShown)
            shown.Alive()?.Object.Destroy();
        if (!isShown || shown.Alive() != null || TownBells.Instance.Alive() is not { IsHung: true } bells || ThirdCamera.instance.Alive() is not { } camera)
            return;
        shown = new SceneObject(nameof(BellsSeen)).AddComponent<BellsSeen>();
        (shown.camera, shown.middle, shown.begun) = (camera, bells.PlaceOf((Bells.Count + 1) / 2), Time.RealSeconds);
        camera.Enabled = false;
        if (camera.GetComponent<Camera>() is { } eye)
        {
            (eye.Clearing, eye.Foreground) = (default, 0);
            eye.Shown.Clear();
        }

        bells.Pull(Stirs, Degrees);
    }

    protected override void OnLateFrame()
    {
        camera.Object.Position = middle + Eye + Comes * Maths.Smooth(Math.Min(1, (Time.RealSeconds - begun) / Seconds));
        camera.Object.LookAt(middle + Seen);
    }

    protected override void OnDestroyed()
    {
        if (camera.Alive() == null)
            return;
        camera.Enabled = true;
        camera.Cut();
    }
}
