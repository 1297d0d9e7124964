using Harbour.Engine;

namespace Harbour.Game;

/// <summary>A deed that only takes a word: it is said once what it speaks of is there, for so many seconds at most, and as long as it can be done.</summary>
/// <param name="comes">What it speaks of is in the picture. Without it that is so from the beginning.</param>
/// <param name="isDone">The player has done it: it goes with a tick.</param>
/// <param name="isAboutRed">It asks to leave red ground.</param>
/// <param name="progress">How far they are with it, where each blow counts.</param>
/// <param name="works">Whether doing it helps just now, where that comes and goes.</param>
/// <param name="isSigned">A pink arrow says it.</param>
/// <param name="takesBlows">Whoever strikes is at it. Else it stays there until it is done.</param>
internal sealed class ShortDeed(string words, float seconds, Func<bool> holds, Func<bool>? comes = null, Func<bool>? isDone = null, bool isAboutRed = false, Func<(float Done, int All)>? progress = null,
    Func<bool>? works = null, bool isSigned = false, bool takesBlows = true) : IDeed
{
    private float? until = comes == null ? Time.Seconds + seconds : null;

    public string? Asks
    {
        get
        {
            if (until is null && comes!())
                until = Time.Seconds + seconds;
            return until is null ? null : words;
        }
    }

    public bool Works => works?.Invoke() != false;

    public float DoneAt => takesBlows ? CharacterManager.Steered?.MetAt ?? 0 : float.MinValue;

    public bool IsAboutRed => isAboutRed;

    public bool NeedsRed => isAboutRed;

    public bool IsSigned => isSigned;

    public (float Done, int All) Progress => progress?.Invoke() ?? default;

    public bool IsDone => isDone?.Invoke() == true || Progress is { All: > 0 } whole && whole.Done >= whole.All;

    public bool HasPassed => Time.Seconds >= until || !holds();
}
