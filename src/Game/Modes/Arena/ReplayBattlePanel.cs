/*
 * Lets the watcher of a replay halt it, go on or leave, with one pause held from the halt until
 * GoOn gives it back.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Over a fight that is watched again: halts it, or leaves.</summary>
public sealed class ReplayBattlePanel : Component
{
    private IDisposable? pause;

    protected override void OnStarted()
    {
        var question = Object.Find("Child")!;
        Bind("Pause", () =>
        {
            question.Active = true;
            // A second press keeps the pause already held, so one Dispose is enough.
            pause ??= Time.Pause();
        });
        Bind("Child/ReplayGoon", () =>
        {
            question.Active = false;
            GoOn();
        });
        Bind("Child/ReplayQuit", () =>
        {
            GoOn();
            Object.Active = false;
            UIAbattoirWinPanel.LeaveReplay();
        });
    }

    /// <summary>
    /// Time must not stay halted when the panel goes while the question is open.
    /// </summary>
    protected override void OnDestroyed() => GoOn();

    private void Bind(string button, Action act) => Notices.Of(Object.Find(button)!).Click = _ => act();

    private void GoOn()
    {
        pause?.Dispose();
        pause = null;
    }
}
