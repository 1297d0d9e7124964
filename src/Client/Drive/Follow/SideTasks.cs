using Harbour.Engine;
using Harbour.Game;

namespace Harbour.Client;

/// <summary>Taps the side tasks beside the story's, once a day each, and lets the hand lead: into a fight, too.</summary>
internal sealed class SideTasks(Driver driver, Follower follower) : Errand(driver, follower)
{
    private const string Rows = "UITaskTracker";

    /// <summary>How often one looks for the hand before one believes that it has led to the end.</summary>
    private const int Patience = 5, MostSteps = 40;

    private readonly HashSet<(string Title, int Day)> tried = [];

    public void Try()
    {
        while (Next() is { } next && tried.Add((next.task_biaoti.Text, Time.UtcNow.DayOfYear)) && Tap(next.bc))
        {
            Console.WriteLine($"       side task {next.task_biaoti.Text}");
            Driver.Pass(2);
            if (LeadsOut())
            {
                Follower.IsOut = true;
                return;
            }

            Follower.GoHome();
        }
    }

    private static bool IsThere => !GameLibrary.IsMajorScene();

    private bool LeadsOut()
    {
        for (var (looks, steps) = (0, 0); looks < Patience && steps < MostSteps && !IsThere; looks++)
        {
            if (Follower.Hand() is { } hand)
            {
                Driver.Touch(hand.Point);
                (looks, steps) = (0, steps + 1);
            }

            Driver.Pass(ReadingSeconds);
        }

        return IsThere;
    }

    private UITaskItemZhuiZong? Next() => Driver.Find(Rows)?.GetComponentsBelow<UITaskItemZhuiZong>()
        .FirstOrDefault(row => row.IsActiveAndEnabled && !row.taskEffect.Active && !tried.Contains((row.task_biaoti.Text, Time.UtcNow.DayOfYear)) && Driver.FreePoint(row.bc) is not null);
}
