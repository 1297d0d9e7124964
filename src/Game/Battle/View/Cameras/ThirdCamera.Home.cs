using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// Whoever comes home, or stands about there, is seen as on a postcard: large and from before, with the town and its bells behind them. Whoever sets off sees where they run.
public sealed partial class ThirdCamera
{
    /// <summary>Whoever stops on their way stands about after so long, and the picture comes nearer within a moment.</summary>
    private const float StandsAbout = 1.5f, ComesNear = 0.7f;

    /// <summary>Where one looks then, seen from the hero into the picture and up, how much nearer, and from how much lower: the hero's feet are in it, and all nine bells.</summary>
    private const float CardAhead = 0.6f, CardAbove = 0.25f, CardNearer = -2.8f, CardLower = -4;

    /// <summary>Whoever is pushed a little still stands there, and whoever has just been put there, too.</summary>
    private const float Stirs = 0.01f, Leaps = 1;

    private float wentAt = float.NegativeInfinity;

    /// <summary>The player's hero stands about in town, and shows their face.</summary>
    internal bool IsPostcard => GameLibrary.IsMajorScene() && Time.RealSeconds > wentAt + StandsAbout;

    private void LookAtHome(Vector3 went)
    {
        if (went.Length() is > Stirs and < Leaps)
            wentAt = Time.RealSeconds;
        if (IsPostcard)
            Go(IntoPicture * CardAhead + Vector3.UnitY * CardAbove, CardNearer, CardLower, ComesNear);
        else
            Go(Vector3.Zero, 0, 0, RoomSeconds);
    }
}
