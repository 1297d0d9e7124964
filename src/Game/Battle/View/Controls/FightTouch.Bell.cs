using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// The player's bells at home: there is a button as long as one of them can still hum in this fight (HomeBell).
public sealed partial class FightTouch
{
    private const float BellLessonSeconds = 6;

    private FightLine? aboutBell;

    /// <summary>It has its place beside the skills.</summary>
    internal static bool ShowsBell => _instance.Alive() is { HasBell: true };

    private bool HasBell => bellBtn.Alive() is { Object.Active: true };

    private static void OnBellClick() => HomeBell.Current?.Ask();

    private void ShowBell()
    {
        var bell = isLock ? null : HomeBell.Current;
        Show(bellBtn, bell is { Left: > 0 });
        if (!HasBell)
            return;
        var isReady = bell!.IsReady;
        Fade(bellBtn, isReady ? 1 : Waiting);
        bellBtn!.Object.Find("Ready")!.Active = isReady;
        if (aboutBell is null && bell.IsNews && FightWords.IsFree)
            TellOfBell();
    }

    private void TellOfBell()
    {
        aboutBell = FightWords.Ask(TI18N.GetLang("BellLesson"), BellLessonSeconds, static () => HomeBell.Current is { IsNews: true });
        bellBtn!.Object.GetOrAddComponent<NewButton>();
        Resource.CreatPrefabs("yd_guangq", bellBtn.Object, Vector3.Zero, "Effect/Prefabs/UI/").Alive()?.Destroy(BellLessonSeconds);
    }
}
