using Harbour.Engine;

namespace Harbour.Game;

// Nobody ends a part of a guest's fight before they have seen what it is about: whoever is ahead of its time does less and less to him, and never notices. While he is out of breath each blow counts in full, up to his next act.
public partial class Boss_AI
{
    /// <summary>So far ahead, as a share of his health, blows count least.</summary>
    private const float FarAhead = 0.12f, Least = 0.12f, Barely = 0.02f;

    private BossActNode? part;
    private float partSince, partFrom;

    private void BeginPart(BossActNode act) => (part, partSince, partFrom) = (act, Time.Seconds, thisCs.hpPercent);

    /// <summary>Nobody gets past his great blow.</summary>
    private bool HasToWindUp
    {
        get
        {
            foreach (var act in acts)
            {
                if (act.turn == BossTurnKind.WindsUp)
                    return CharacterManager.IsSteered && thisCs.hpPercent * 100 < act.below - 1;
            }

            return false;
        }
    }

    private void KeepPace()
    {
        var now = part is { lasts: > 0 } || !isResting ? part : NextAct; // who is out of breath before his first lesson isn't beaten before it
        if (IsAway || now is not { lasts: > 0 } || HasToWindUp)
        {
            thisCs.Paced = IsAway && !turn!.IsThere ? 0 : IsAway || HasToWindUp ? Barely : 1;
            return;
        }

        var goal = NextAct is { } next ? next.below / 100f : 0;
        var due = isResting ? goal : Maths.Lerp(partFrom, goal, Math.Min(1, (Time.Seconds - partSince) / now.lasts));
        thisCs.Paced = Time.Seconds < gloatsUntil ? Least : Math.Clamp(1 - (due - thisCs.hpPercent) / FarAhead, Least, 1);
    }
}
