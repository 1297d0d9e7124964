using Harbour.Engine;
using Harbour.Game;

namespace Harbour.Client;

/// <summary>Opens whatever the town's buttons lead to, and presses there one of each kind of button and tab: so an album has all pages.</summary>
internal sealed class Visitor(Driver driver, Follower follower) : Errand(driver, follower)
{
    private const string Town = "MajorCityDefaultPanle";

    /// <summary>The town's frame; what else stands there belongs to the day.</summary>
    private static readonly string[] Frames = ["/UISetting", "/UIRole", "/UIChat"];

    /// <summary>What leads into a fight, out of the game, or away from what a player has.</summary>
    private static readonly string[] Forbidden =
        ["Battle", "Fight", "Challenge", "Exit", "Quit", "Logout", "LogOut", "Language", "Delete", "Dissolve", "Leave", "Match", "EnterBtn", "Start", "Raid", "Sweep", "Account", "Switch", "Change", "PK", "Shrink", "Replay", "Video", "Watch", "Look", "Duel", "Confirm", "Ensure", "Sure", "Input"];

    private static readonly string[] Ways = ["Cancel", "Close", "Back", "back", "Corner", "Mask", "Sure", "Ensure", "Confirm", "OK"];

    private const string Drawer = "Drawer/Ways";

    private const int MostPresses = 90, MostReturns = 5, Patience = 6;

    private readonly HashSet<string> pressed = [];

    public void SeeAll()
    {
        Follower.GoHome();
        Driver.OpenDrawerFor(Drawer);
        foreach (var door in Buttons().Select(static thing => thing.ToString()).Where(static path => path.Contains(Town) && Array.Exists(Frames, path.Contains)).Distinct().ToList())
        {
            for (var tries = MostReturns; tries > 0 && !Follower.IsHome; tries--)
                Follower.GoHome();
            Driver.OpenDrawerFor(Drawer);
            if (!pressed.Add(door) || Array.Exists(Forbidden, door.Contains) || Buttons().FirstOrDefault(thing => thing.ToString() == door) is not { } button)
                continue;
            Tap(button);
            Driver.Pass(1);
            Console.WriteLine($"       {door}");
            for (var presses = 0; presses < MostPresses && !Follower.IsHome && GameLibrary.IsMajorScene() && Wait() is { } next; presses++)
            {
                Tap(next, 1);
                Driver.Pass(ReadingSeconds);
            }

            Follower.GoHome();
        }
    }

    private static IEnumerable<SceneObject> Buttons() => Driver.Find("UI Root")!.GetComponentsBelow<HitArea>()
        .Where(static area => area.IsActiveAndEnabled).Select(static area => area.Object).Where(static thing => Driver.FreePoint(thing) is not null);

    /// <summary>Some pages take no touch until they have come up.</summary>
    private SceneObject? Wait()
    {
        for (var looks = Patience; looks > 0 && !Follower.IsHome; looks--, Driver.Pass(ReadingSeconds))
        {
            if (Next() is { } next)
                return next;
        }

        return null;
    }

    /// <summary>Something new on the open page; else the way back from it.</summary>
    private SceneObject? Next()
    {
        var things = Buttons().Where(static thing => PanelOf(thing) != Town).ToArray();
        return things.FirstOrDefault(thing => !Array.Exists(Ways, thing.Name.Contains) && !Array.Exists(Forbidden, thing.Name.Contains) && pressed.Add(KindOf(thing)))
            ?? Ways.Select(way => things.LastOrDefault(thing => thing.Name.Contains(way, StringComparison.Ordinal))).FirstOrDefault(static thing => thing is not null);
    }

    /// <summary>Rows are of one kind; tabs aren't.</summary>
    private static string KindOf(SceneObject thing) => thing.GetComponentAbove<GUISingleCheckBoxGroup>() is not null || thing.Parent!.GetComponentAbove<GUISingleItemList>() is null
        ? $"{PanelOf(thing)}/{thing.Parent!.Name}/{thing.Name}"
        : $"{PanelOf(thing)}/{thing.Name.TrimEnd([.. "0123456789"])}";

    private static string PanelOf(SceneObject thing)
    {
        var at = thing;
        while (at.Parent is { } above && above.Name != "UI Root")
            at = above;
        return at.Name.Replace("(Clone)", "", StringComparison.Ordinal);
    }
}
