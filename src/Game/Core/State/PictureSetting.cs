using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// Brings the picture quality that the player chose into force: 1 low, 2 medium, 3 high, 0 what the device can do.
/// </summary>
public static class PictureSetting
{
    /// <summary>With each choice, and for each scene that has loaded.</summary>
    public static void Apply()
    {
        var chosen = serverMgr.GetInstance().GetVideoNum();
        var scenery = Scenery.Current;
        scenery.HasFog = chosen != 1;
        scenery.Quality = chosen switch
        {
            1 => PictureQuality.Low,
            3 => PictureQuality.High,
            0 when Global.mobileLevel != MobileLevel.High => PictureQuality.Low,
            _ => PictureQuality.Medium,
        };
        if (World.Find("high") is not { } extras)
            return;
        foreach (var extra in extras.Children)
            extra.Active = chosen == 3;
    }
}
