using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// Nothing that stands at the edges of the picture covers a guest's face, or what one has to keep one's eyes on: it fades for as long as he is there. What there is to do has been read first (<see cref="DeedLine"/>).
/// News of a star aren't seen at all while the hero stands on red ground.
/// </summary>
internal sealed class ClearFaces : Component
{
    /// <summary>What is left of it, and how fast it comes and goes, in shares of a second.</summary>
    private const float Faded = 0.15f, Fades = 6;

    private static readonly string[] Meters = ["ScoreAndCD", "EscortNpcHp", "Kept"];

    private (Widget Part, bool IsNews, float Seen)[] parts = [];

    protected override void OnStarted()
    {
        SceneObject?[] news = [FightTouch._instance.Alive()?.starMissed, Object.Find("PanelUIEffects/GamePromptPanel/StarWon")];
        parts = [.. Of(Meters.Select(name => Object.Find("PanelUIEffects/" + name)), isNews: false), .. Of(news, isNews: true)];

        static IEnumerable<(Widget, bool, float)> Of(IEnumerable<SceneObject?> some, bool isNews) =>
            some.Select(static part => part.Alive()?.GetComponent<Widget>()).OfType<Widget>().Select(part => (part, isNews, 1f));
    }

    protected override void OnLateFrame()
    {
        foreach (ref var one in parts.AsSpan())
        {
            if (one.Part == null || !one.Part.Object.ActiveInTree || one.Part.Alpha == 0 && !one.IsNews)
                continue; // the clock hides itself
            one.Seen = Maths.MoveTowards(one.Seen, one.IsNews && DeedLine.IsUrgent ? 0 : PlateRoom.HidesGuest(one.Part) ? Faded : 1, Fades * Time.Delta);
            one.Part.Alpha = one.Seen;
        }
    }
}
