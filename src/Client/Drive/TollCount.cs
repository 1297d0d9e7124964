/*
 * Books time and presses to whatever was on the screen between a won fight and the next one that
 * can be steered. Look has to be called again and again: it waits for a win, then charges each
 * span to the cause found the time before, and ends with Tell once the controls are free. Press
 * charges to that same cause. Tell prints the sums and sets all back for the next win.
 */
using System.Globalization;
using Harbour.Engine;
using Harbour.Game;

namespace Harbour.Client;

/// <summary>
/// What lies between two fights of the story: presses and seconds from the last blow until the hero can be steered again, by what was on
/// the screen meanwhile.
/// </summary>
internal sealed class TollCount
{
    private const float LookPeriod = 0.1f;
    private const string Controls = "PanelBtns/Btn/Row/AutoBtn", Walk = "walk", Town = "town", Cheers = "cheers", Entrance = "entrance";

    /// <summary>What lies on top first.</summary>
    private static readonly (string Path, string Cause)[] Causes =
    [
        ("UILoading", "loading"), ("MaskPanel/Hand", "hand"), ("UIDialogue", "lines"), ("UIFubenTaskDialogue", "lines in the fight"), ("UITaskRewardPanel", "task's reward"),
        ("UIUpgrade", "new level"), ("ShowUpgradeEffectPanel", "new function"), ("UILottryHeroEffect", "new hero"), ("UIRewardPanel", "chapter"), ("UIGearChoice", "choice"), ("UIFoundGear", "gear"),
        ("UITheBattlePanel/CloseAnAccount", "loot"), ("UITheBattlePanel", "victory"), ("UIEmbattle", "line-up"), ("SceneEntry", "card"), ("UILevel", "map"), ("UIWaBaoPanel", "errand"),
    ];

    private readonly Dictionary<string, (float Seconds, int Presses)> causes = [];
    /// <summary>
    /// The dungeon that was won; 0 while nothing is being counted.
    /// </summary>
    private long from;
    private float seenAt;
    private string cause = Cheers;

    /// <summary>Time passes.</summary>
    public void Look()
    {
        // A look that comes too early leaves seenAt alone, so its time isn't lost but falls to the
        // next one.
        var passed = Time.RealSeconds - seenAt;
        if (passed < LookPeriod)
            return;
        seenAt = Time.RealSeconds;
        var scene = SceneBaseManager.instance.Alive();
        var isFight = scene != null && !GameLibrary.IsMajorOrYwScene();
        if (from == 0)
        {
            if (isFight && scene is { isDungeonsEnd: true, isWin: true })
                from = GameLibrary.dungeonId;
            return;
        }

        // Booked before the cause changes: if loading was seen at 10.0 and the map at 10.1, the
        // 0.1 s go to loading.
        Add(passed, 0);
        // The first path found wins, so a panel's part must stand before the panel itself, as loot
        // does before victory. If none is found the default's Cause is null, and fight or task
        // decides.
        cause = Causes.FirstOrDefault(static known => Driver.Find(known.Path) is not null).Cause
            ?? (isFight ? scene!.isDungeonsEnd ? Cheers : Entrance : TaskAutoTraceManager._instance.Alive() is { IsTaskOperation: true } ? Walk : Town);
        if (isFight && !scene!.isDungeonsEnd && Driver.FreePoint(Controls) is not null)
            Tell();
    }

    /// <summary>The player presses something.</summary>
    public void Press()
    {
        // Adds no seconds, as Look alone books time; presses outside a count are dropped.
        if (from != 0)
            Add(0, 1);
    }

    private void Add(float seconds, int presses)
    {
        var (before, pressed) = causes.GetValueOrDefault(cause);
        causes[cause] = (before + seconds, pressed + presses);
    }

    private void Tell()
    {
        // Each cause is printed as presses/seconds, such as map 2/3.5.
        Console.WriteLine(string.Create(CultureInfo.InvariantCulture, $"toll {from} to {GameLibrary.dungeonId}: {causes.Values.Sum(static each => each.Presses)} presses, {causes.Values.Sum(static each => each.Seconds):0.0} s: ")
            + string.Join(", ", causes.Select(static each => string.Create(CultureInfo.InvariantCulture, $"{each.Key} {each.Value.Presses}/{each.Value.Seconds:0.0}"))));
        // Cheers again, because the next count also begins in a fight just won.
        causes.Clear();
        (from, cause) = (0, Cheers);
    }
}
