using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// News of a fight share one place: a strip below the upper edge, never over those who fight. What calls the player takes it at once, and whoever stood there goes; news, and alarms that
/// go on, wait until it is free.
/// </summary>
internal sealed class Headlines : Component
{
    private SceneObject? standing;
    private float until;

    /// <summary>Nobody has to read them, and no guest makes his entrance.</summary>
    public static bool IsFree => !GameLibrary.isBossChuChang && (SceneUIManager.instance.Alive()?.Headlines is not { } place || Time.Seconds >= place.until);

    /// <summary>These words are about to be shown for so many seconds.</summary>
    public static void Take(SceneObject words, float seconds)
    {
        if (SceneUIManager.instance.Alive()?.Headlines is not { } place)
            return;
        if (place.standing.Alive() is { } last && last != words)
            last.Active = false;
        (place.standing, place.until) = (words, Time.Seconds + seconds);
    }
}
