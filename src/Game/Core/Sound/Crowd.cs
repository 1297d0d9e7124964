using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// Mixes what units do: the player's own hero and signals stand in front, everybody else stays behind, and the more of them
/// there are the quieter each becomes. What is heard often changes a little each time.
/// </summary>
internal sealed class Crowd
{
    /// <summary>Others beside the player's hero, who is at 1.</summary>
    private const float OthersVolume = 0.6f;

    /// <summary>So many others may sound at once; who comes later isn't heard.</summary>
    private const int MostOthers = 12;

    /// <summary>So many are heard at their full share; so many more halve it.</summary>
    private const float Few = 3;

    /// <inheritdoc cref="Few"/>
    private const float Halving = 4;

    /// <summary>
    /// What began less than so many seconds ago, or has sounded for less than this share, isn't begun again: ten alike would be
    /// one, ten times as loud.
    /// </summary>
    private const float SameMoment = 0.05f;

    /// <inheritdoc cref="SameMoment"/>
    private const float SameShare = 0.35f;

    /// <summary>Within 6 % of each other, in an order that never seems to repeat.</summary>
    private static readonly float[] Pitches = [1, 0.975f, 1.02f, 0.99f, 1.03f, 0.97f, 1.01f];

    /// <summary>Whose turn it is among the clips of a name, and until when the last one is new.</summary>
    private readonly Dictionary<string, (int Turn, float Until)> turns = [];

    private int steps;

    /// <summary>What is played for a name; null when it wouldn't be heard.</summary>
    /// <param name="path">The name. Further clips of the same thing are called like it, "-2", "-3" and so on.</param>
    /// <param name="first">The clip of that name.</param>
    /// <param name="find">Gives the clip of another name.</param>
    /// <param name="isInFront">It is the player's, or a signal.</param>
    public (SoundClip Clip, float Volume, float Pitch)? Choose(string path, SoundClip first, Func<string, SoundClip?> find,
        bool isInFront)
    {
        var (turn, until) = turns.GetValueOrDefault(path);
        var sounding = 0;
        foreach (var voice in Sounds.Playing)
            sounding += voice.IsOver || voice.Loops ? 0 : 1;
        if (Time.RealSeconds < until || (!isInFront && sounding >= MostOthers))
            return null;
        var clip = turn == 0 ? first : find($"{path}-{turn + 1}");
        if (clip == null)
            (clip, turn) = (first, 0);
        turns[path] = (turn + 1, Time.RealSeconds + MathF.Max(SameMoment, SameShare * clip.Seconds));
        var volume = isInFront ? 1 : OthersVolume / (1 + MathF.Max(0, sounding - Few) / Halving);
        return (clip, volume, Pitches[steps++ % Pitches.Length]);
    }
}
