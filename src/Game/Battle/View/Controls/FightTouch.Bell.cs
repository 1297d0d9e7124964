using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// The player's bells at home: there is a button whenever one of them would hum (HomeBell).
public sealed partial class FightTouch
{
    private const float BellLessonSeconds = 6;

    private int toldOf;

    /// <summary>It is told once nothing else has been asked for so long: else something new would cut it off.</summary>
    private const float Settles = 1;
    private float busyAt;
    private bool isUrged;

    /// <summary>It has its place beside the skills.</summary>
    private bool HasBell => bellBtn.Alive() is { Object.Active: true };

    private void OnBellClick()
    {
        if (HomeBell.Current?.Ask() == false)
            Refusal.Begin(bellBtn!);
    }

    private void ShowBell()
    {
        var bell = isLock ? null : HomeBell.Current;
        Show(bellBtn, bell is { IsLoaded: true } && CharacterManager.IsSteered);
        if (!HasBell)
            return;
        bellBtn!.Object.Find<Sprite>("Deed").Alive()?.SpriteName = BellDeed.Icon(bell!.Next);
        bellBtn.Object.Find("Ready")!.Active = bell!.WouldHelp;
        busyAt = FightWords.IsFree ? busyAt : Time.Seconds;
        if (toldOf != bell.Next && bell.IsNews && Time.Seconds > busyAt + Settles && !IsDecided && !SceneBaseManager.GuestBeginsWithTrick)
            TellOfBell(toldOf = bell.Next);
        if (!isUrged && bell.IsNeeded)
            Urge(bell.Next);
        isUrged = HomeBell.IsHeroWeak && (isUrged || bell.IsNeeded);
    }

    /// <summary>It would save them now, and only they can ask for it.</summary>
    private void Urge(int number)
    {
        FightWords.Warn(string.Format(TI18N.GetLang("BellLesson"), BellDeed.Tell(number)), BellLessonSeconds, static () => HomeBell.Current is { IsNeeded: true });
        LightUp();
    }

    private void TellOfBell(int number)
    {
        FightWords.Ask(string.Format(TI18N.GetLang(HomeBell.Current is { IsAsleep: true } ? "BellStirs" : "BellLesson"), BellDeed.Tell(number)), BellLessonSeconds, static () => !IsDecided && HomeBell.Current is { IsNew: true });
        LightUp();
    }

    private void LightUp()
    {
        bellBtn!.Object.GetOrAddComponent<NewButton>();
        Resource.CreatPrefabs("yd_guangq", bellBtn.Object, Vector3.Zero, "Effect/Prefabs/UI/").Alive()?.Destroy(BellLessonSeconds);
    }
}
