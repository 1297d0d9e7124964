using Harbour.Engine;

namespace Harbour.Game;

/// <summary>What a beginner reads beside a button: its name, or which keys walk. Once they have used the key some times it goes; the key itself stays on the button.</summary>
[PerAccount]
public sealed class KeyBadge : Component
{
    private const int Learnt = 3;
    private const float FadeSeconds = 0.4f;

    /// <summary>How often the key of each button was used.</summary>
    private static Dictionary<string, int> uses = [];

    private Widget shown = null!;

    /// <summary>A key was pressed in place of this button.</summary>
    public static void Note(SceneObject button) => uses[button.Name] = uses.GetValueOrDefault(button.Name) + 1;

    public static bool Knows(SceneObject button) => uses.GetValueOrDefault(button.Name) >= Learnt;

    public static bool IsUsed(SceneObject button) => uses.ContainsKey(button.Name);

    protected override void OnCreated() => shown = GetComponent<Widget>()!;

    protected override void OnStarted() => shown.Alpha = Goal;

    protected override void OnFrame()
    {
        if (shown.Alpha != Goal)
            shown.Alpha = Maths.MoveTowards(shown.Alpha, Goal, Time.RealDelta / FadeSeconds);
    }

    private float Goal => Object.Parent is { } button && Knows(button) ? 0 : 1;
}
