using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// Nothing that stands at the edges of the picture covers a guest's face, or what one has to keep one's eyes on: it fades for as long as he is there. What there is to do has been read first (<see cref="DeedLine"/>).
/// </summary>
internal sealed class ClearFaces : Component
{
    /// <summary>What is left of it, and how fast it comes and goes, in shares of a second.</summary>
    private const float Faded = 0.15f, Fades = 6;

    private static readonly string[] Meters = ["ScoreAndCD", "EscortNpcHp", "Kept"];

    private (Widget Part, float Seen)[] parts = [];

    protected override void OnStarted() =>
        parts = [.. Meters.Select(name => Object.Find("PanelUIEffects/" + name)).Append(FightTouch._instance.Alive()?.GetComponent<StarNews>().Alive()?.plate.Object)
            .Select(static part => part.Alive()?.GetComponent<Widget>()).OfType<Widget>().Select(static part => (part, 1f))];

    protected override void OnLateFrame()
    {
        foreach (ref var one in parts.AsSpan())
        {
            if (one.Part == null || !one.Part.Object.ActiveInTree || one.Part.Alpha == 0)
                continue; // the clock hides itself
            one.Seen = Maths.MoveTowards(one.Seen, PlateRoom.HidesGuest(one.Part) ? Faded : 1, Fades * Time.Delta);
            one.Part.Alpha = one.Seen;
        }
    }
}
