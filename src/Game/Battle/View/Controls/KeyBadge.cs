using Harbour.Engine;

namespace Harbour.Game;

/// <summary>The key that is written on a button, for as long as the player has to read it: once they have used it some times it goes, with the button's name.</summary>
[PerAccount]
public sealed class KeyBadge : Component
{
    private const int Learnt = 3;
    private const float FadeSeconds = 0.4f;

    /// <summary>The button's name, where it has one.</summary>
    public Widget? Word;

    /// <summary>How often the key of each button was used.</summary>
    private static Dictionary<string, int> uses = [];

    private Widget badge = null!;

    /// <summary>A key was pressed in place of this button.</summary>
    public static void Note(SceneObject button) => uses[button.Name] = uses.GetValueOrDefault(button.Name) + 1;

    public static bool Knows(SceneObject button) => uses.GetValueOrDefault(button.Name) >= Learnt;

    protected override void OnCreated() => badge = GetComponent<Widget>()!;

    protected override void OnStarted() => Show(Goal);

    protected override void OnFrame()
    {
        if (badge.Alpha != Goal)
            Show(Maths.MoveTowards(badge.Alpha, Goal, Time.RealDelta / FadeSeconds));
    }

    private float Goal => Object.Parent is { } button && Knows(button) ? 0 : 1;

    private void Show(float alpha)
    {
        badge.Alpha = alpha;
        if (Word != null)
            Word.Alpha = alpha;
    }
}
