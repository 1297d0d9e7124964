using System.Globalization;
using Harbour.Engine;
using Harbour.Game;

namespace Harbour.Client;

/// <summary>When a guest's bar stood still although the player went on striking him: the one thing that nobody forgives a fight.</summary>
internal sealed class VainCount
{
    /// <summary>So many blows for at least so many seconds, of which less than this share of his health came.</summary>
    private const int Blows = 3;
    private const float Long = 2, Moves = 0.003f, Pause = 1.5f;

    private readonly List<(float From, float Long, int At)> stretches = [];
    private CharacterState? guest;
    private float from, last, share;
    private int blows;

    public void Look(CharacterState now)
    {
        if (guest != now)
        {
            now.OnBeAttack += Note;
            (guest, share, blows) = (now, now.hpPercent, 0);
        }

        if (share - now.hpPercent < Moves)
            return;
        End();
        (share, blows) = (now.hpPercent, 0);
    }

    /// <param name="start">When the fight began.</param>
    public string Tell(float start)
    {
        End();
        return stretches.Count == 0 ? "no blow at him was in vain"
            : "struck in vain for " + string.Join(", ", stretches.Select(time => string.Create(CultureInfo.InvariantCulture, $"{time.Long:0.0} s from {time.From - start:0} s on (at {time.At} %)")));
    }

    private void End()
    {
        if (blows >= Blows && last - from >= Long)
            stretches.Add((from, last - from, (int)(100 * share)));
        blows = 0;
    }

    private void Note(CharacterState by)
    {
        if (by != CharacterManager.Steered)
            return;
        if (Time.Seconds > last + Pause)
            End(); // they had something else to do
        if (blows++ == 0)
            from = Time.Seconds;
        last = Time.Seconds;
    }
}
