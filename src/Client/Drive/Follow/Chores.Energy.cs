using Harbour.Engine;
using Harbour.Game;

namespace Harbour.Client;

// Energy goes to whatever level is open.
internal sealed partial class Chores
{
    /// <summary>The energy that a level of the story takes.</summary>
    public const int CheapestLevel = 6;

    private const int EliteLevel = 12;

    private const string Map = "UISetting/EctypeBtn", Frame = "MapContainer/Frame/";
    private const int FirstChapter = 100, SweepsAtOnce = 10;

    /// <summary>Levels that were fought again today for a star that was missing.</summary>
    private readonly HashSet<string> sought = [];

    /// <summary>The story's next level, else the first elite one, else what was won before, without a fight.</summary>
    private bool SpendEnergy()
    {
        if (!Tap(Map))
        {
            Console.WriteLine("       can't reach the map");
            return false;
        }

        Driver.Pass(2);
        if (Ringed())
            return true;
        if (Player.baginfo.strength >= EliteLevel && Tap(Frame + "BtnElite"))
        {
            while (UIMapContainer.instance is { Page: 2, Chapter: > FirstChapter } && Tap(Frame + "BtnPrev"))
                Driver.Pass(ReadingSeconds);
            for (var last = 0; UIMapContainer.instance is { Page: 2, Chapter: var chapter } && chapter != last; last = chapter)
            {
                if (Ringed())
                    return true;
                Tap(Frame + "BtnNext");
            }

            Tap("UIPromptBox/EnsureBtn");
        }

        Tap(Frame + "BtnNormal");
        Driver.Pass(ReadingSeconds);
        if (Follower.IsStoryTold && SeeksStar())
            return true;
        for (var last = 0; UIMapContainer.instance is { Chapter: var chapter } && chapter != last; last = chapter)
        {
            Tap(Frame + "BtnNext");
            Driver.Pass(ReadingSeconds);
        }

        // The map may have opened at another chapter. Beyond the last one it says why it ends there.
        Tap("UIPromptBox/EnsureBtn");
        if (Ringed())
            return true;
        while (!Swept().Any() && UIMapContainer.instance is { Chapter: > FirstChapter } && Tap(Frame + "BtnPrev"))
            Driver.Pass(ReadingSeconds);
        if (Swept().LastOrDefault() is not { } won || !Tap(won.Object))
            return false;
        var spent = 0;
        for (var more = -1; more != 0 && Player.baginfo.strength >= CheapestLevel; spent += more)
            more = Sweep();
        Console.WriteLine($"       sweeps {won.JYLabel.Text} for {spent} energy");

        // Who has neither vouchers nor diamonds for them fights: the page is open.
        if (spent > 0)
            Follower.GoHome();
        return true;
    }

    /// <summary>Lets the open level's fights pass without looking, and buys vouchers when there are none left.</summary>
    private int Sweep()
    {
        var (before, button) = (Player.baginfo.strength, Player.baginfo.strength < SweepsAtOnce * CheapestLevel ? "SceneEntry/BtnCleanout" : "SceneEntry/BtnCleanout5");
        if (Tap(button) && Tap("UIPopUp/EnsureBtn", 2))
            Tap(button);
        Driver.Pass(1);

        // Not every level that was won can be swept.
        if (before <= Player.baginfo.strength)
            return 0;
        Driver.Pass(4);
        Tap("UIRaids/BackBtn");
        return before - Player.baginfo.strength;
    }

    /// <summary>What was won with a star missing is fought again, the last of them first: afterwards it can be swept.</summary>
    private bool SeeksStar()
    {
        while (sought.Count < Favourites)
        {
            if (Levels().LastOrDefault(level => !sought.Contains(level.JYLabel.Text) && level.Stars.Any(static star => star.SpriteName == "Star1")
                && level.Stars.Any(static star => star.SpriteName != "Star1")) is { } level && Driver.FreePoint(level.Object) is { } point)
            {
                Console.WriteLine($"       seeks a star of {level.JYLabel.Text}");
                sought.Add(level.JYLabel.Text);
                Follower.IsOut = true;
                Driver.Touch(point);
                return true;
            }

            if (UIMapContainer.instance is not { Chapter: > FirstChapter } || !Tap(Frame + "BtnPrev"))
                break;
            Driver.Pass(ReadingSeconds);
        }

        return false;
    }

    private bool Ringed()
    {
        Driver.Pass(1);
        if (UIMapContainer.instance is { Page: 2 } && Player.baginfo.strength < EliteLevel)
            return false;
        if (Levels().FirstOrDefault(level => level.LevelIcon.Object.Find("EffectTarget")?.Children.Any(static ring => ring.Active) ?? false) is not { } next
            || Follower.IsTiredOf(next.JYLabel.Text) || Driver.FreePoint(next.Object) is not { } point)
            return false;
        Console.WriteLine($"       tries {next.JYLabel.Text}");
        Driver.Touch(point);
        return true;
    }

    /// <summary>Those of the page that were won with all stars: their fights may pass without looking.</summary>
    private static IEnumerable<SceneButton> Swept() => Levels().Where(static level => level.Stars.All(static star => star.SpriteName == "Star1"));

    private static IEnumerable<SceneButton> Levels() => Driver.Find("UILevel/MapContainer")?.GetComponentsBelow<SceneButton>().Where(static level => level.IsActiveAndEnabled) ?? [];
}
