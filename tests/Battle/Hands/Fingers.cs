using Harbour.Engine;

namespace Harbour.Battle.Tests;

/// <summary>What fingers do, for tests that play by hand.</summary>
internal static class Fingers
{
    /// <summary>Presses a key, which the game sees, and lets it go.</summary>
    public static void Tap(this Host host, InputDevice hands, Key key)
    {
        hands.Press(key);
        host.Frame();
        hands.Release(key);
        host.Frame();
    }
}
