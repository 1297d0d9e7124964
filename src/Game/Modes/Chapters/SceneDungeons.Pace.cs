using Harbour.Engine;

namespace Harbour.Game;

// In the first two chapters a wave lasts long enough to be fought while somebody steers: whoever is ahead of that hurts those who are left less, and never notices.
// Whom the player has caught as they wound up, or a friend holds, is spared less: who chooses well is through sooner.
public partial class SceneDungeons
{
    /// <summary>So long a wave takes at least, and where somebody joins in from afar. So far ahead, as a share of all its health, blows count least.</summary>
    private const float WaveSeconds = 10, JoinedSeconds = 11, FarAhead = 0.3f, Least = 0.3f, LeastOfTender = 0.55f;

    private readonly HashSet<CharacterState> wave = [];
    private float waveSince;

    private void KeepPaceOfWaves()
    {
        if (!StoryRules.IsEarlyOrdinary)
        {
            foreach (var foe in wave) // the player has just let go
                foe.Paced = 1;
            wave.Clear();
            return;
        }

        var (all, left) = (0f, 0f);
        foreach (var foe in enemy)
        {
            if (foe.IsStanding() && foe.state == Modestatus.Monster)
                wave.Add(foe);
        }

        foreach (var foe in wave)
            (all, left) = (all + foe.maxHp, left + (!foe.IsStanding() ? 0 : foe.currentHp));
        if (left == 0)
            wave.Clear();
        if (left == all)
            waveSince = Time.Seconds;
        var due = 1 - (Time.Seconds - waveSince) * CharacterState.Vigour / (distant.Count > 0 ? JoinedSeconds : WaveSeconds);
        foreach (var foe in wave)
            foe.Paced = CharacterManager.IsSteered && !Bell.IsHeard ? Math.Clamp(1 - (due - left / all) / FarAhead, foe.IsTender ? LeastOfTender : Least, 1) : 1;
    }
}
