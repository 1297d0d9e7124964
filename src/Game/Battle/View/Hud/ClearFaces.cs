using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// Nothing that stands at the edges of the picture covers who matters. For a guest's face, for what one has to keep one's eyes on and for the player's hero it fades; for foes it pales and its plate nearly goes, so that one still reads it and sees who comes.
/// What there is to do has been read first (<see cref="DeedLine"/>).
/// </summary>
internal sealed class ClearFaces : Component
{
    /// <summary>What is left of it, and before foes of its plate and of all of it; how fast they come and go, in shares of a second.</summary>
    private const float Faded = 0.15f, Thin = 0.2f, Pale = 0.6f, Fades = 6;

    private Part[] parts = [];

    protected override void OnStarted()
    {
        var screen = SceneUIManager.instance.Alive();
        parts = [new Part(Object.Find("PanelUIEffects/ScoreAndCD").Alive()?.GetComponent<Widget>()),
            new Part(Object.Find("PanelUIEffects/EscortNpcHp").Alive()?.GetComponent<Widget>(), () => screen.Alive()?.escoiNpc.Alive() is { HasLost: true }),
            new Part(Object.Find("PanelUIEffects/Kept").Alive()?.GetComponent<Widget>(), () => screen.Alive() is { HasKeptLost: true }),
            new Part(FightTouch._instance.Alive()?.GetComponent<StarNews>().Alive()?.plate),
            new Part(screen == null ? null : screen.Words.Alive()?.plate, static () => FightWords.Standing is { IsUnread: true }),
            new Part(screen == null ? null : screen.Deeds.Alive()?.plate, static () => DeedLine.IsUnread, FadesItself: true)];
    }

    protected override void OnLateFrame()
    {
        foreach (var part in parts)
        {
            if (part.Plate.Alive() is not { Object.ActiveInTree: true, Alpha: > 0 } plate)
                continue; // the clock hides itself
            var (isRead, step) = (part.IsUnread?.Invoke() != true, Fades * Time.Delta);
            var isThin = part.OnFoe.Is(PlateRoom.HidesFace(plate)) && isRead;
            plate.Colour = plate.Colour with { A = Maths.MoveTowards(plate.Colour.A, isThin ? Thin : 1, step) };
            if (!part.FadesItself)
                plate.Alpha = part.Seen = Maths.MoveTowards(part.Seen, part.OnLead.Is(PlateRoom.HidesLead(plate)) && isRead ? Faded : isThin ? Pale : 1, step);
        }
    }

    /// <param name="IsUnread">It has only just come: until it has been read it stays as it is.</param>
    /// <param name="FadesItself">As a whole; see <see cref="DeedLine"/>.</param>
    private sealed record Part(Widget? Plate, Func<bool>? IsUnread = null, bool FadesItself = false)
    {
        public Steady OnLead { get; } = new();

        public Steady OnFoe { get; } = new();

        public float Seen { get; set; } = 1;
    }
}

/// <summary>Something that may change from one frame to the next, for who follows it at most once a second: it is so at once, and no longer so once it hasn't been for a while.</summary>
internal sealed class Steady
{
    private const float Rests = 1;

    private bool last;
    private float restsUntil = float.MinValue;

    public bool Is(bool now)
    {
        if (now != last && Time.Seconds < restsUntil)
            return last;
        if (now || last)
            restsUntil = Time.Seconds + Rests;
        return last = now;
    }
}
