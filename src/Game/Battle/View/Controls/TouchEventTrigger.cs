/*
 * Turns a widget's press and release into callbacks; a press also starts a one-second routine,
 * which the release stops through its handle.
 */
using System.Collections;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Tells its owner when a widget is pressed, held for a second, and let go.</summary>
public sealed class TouchEventTrigger : Component
{
    [NotContent] public Action? onPressDownEvent, onPressUpEvent, onLongPressEvent;

    private Routine? hold;

    /// <summary>
    /// A hold cut short by disabling never reaches its long press.
    /// </summary>
    protected override void OnDisabled() => StopAllRoutines();

    private void OnPress(bool down)
    {
        if (down)
        {
            onPressDownEvent?.Invoke();
            // Without a listener at the moment of the press, no routine is started.
            if (Object.ActiveInTree && onLongPressEvent != null)
                hold = StartRoutine(LongPress());
            return;
        }

        StopRoutine(hold);
        onPressUpEvent?.Invoke();
    }

    private IEnumerator LongPress()
    {
        yield return Wait.Seconds(1);
        onLongPressEvent?.Invoke();
    }
}
