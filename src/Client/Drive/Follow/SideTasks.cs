using Harbour.Engine;
using Harbour.Game;

namespace Harbour.Client;

/// <summary>Taps the side tasks beside the story's, once a day each, and lets the hand lead.</summary>
internal sealed class SideTasks(Driver driver, Follower follower) : Errand(driver, follower)
{
    private const string Rows = "UITaskTracker";

    private readonly HashSet<(string Title, int Day)> tried = [];

    public void Try()
    {
        while (Next() is { } next && tried.Add((next.task_biaoti.Text, Time.UtcNow.DayOfYear)) && Tap(next.bc))
        {
            Console.WriteLine($"       side task {next.task_biaoti.Text}");
            Driver.Pass(2);
            Follower.GoHome();
        }
    }

    private UITaskItemZhuiZong? Next() => Driver.Find(Rows)?.GetComponentsBelow<UITaskItemZhuiZong>()
        .FirstOrDefault(row => row.IsActiveAndEnabled && !row.taskEffect.Active && !tried.Contains((row.task_biaoti.Text, Time.UtcNow.DayOfYear)) && Driver.FreePoint(row.bc) is not null);
}
