using Harbour.Engine;

namespace Harbour.Game;

// Nobody ends a part of a guest's fight before they have seen what it is about: whoever is ahead of its time does less and less to him, and never notices. His bar slows down, but never stands still under one's blows.
// In the first two chapters nobody has to see it for ever either: whoever steers and is behind its time does more and more, if they do more than strike.
public partial class Boss_AI
{
    /// <summary>So far ahead, as a share of his health, blows count least.</summary>
    private const float FarAhead = 0.12f, Least = 0.12f, Barely = 0.02f;

    /// <summary>So far behind blows count twice, and so many times at most.</summary>
    private const float FarBehind = 0.15f, Most = 2.5f;

    /// <summary>That much he keeps until all has been seen: a sliver, which the last blow takes.</summary>
    internal const float LastBreath = 0.05f;

    /// <summary>From the fourth chapter on each part takes so long, if its row doesn't say more.</summary>
    private const float LaterPart = 14;

    /// <summary>In the first night nobody gets further past a turn before it begins, in percent.</summary>
    private const int AtOnce = 4;

    /// <summary>There everybody is as strong as a whole town: one blow takes no more than this of him, or he would be gone before one has struck his last.</summary>
    private const float AtABlowOfTen = 0.06f;

    /// <summary>A game of his own that is still to come has at least so much of his bar for itself: nobody plays it against an empty one.</summary>
    private const float ForHisGame = 0.14f;

    /// <summary>So long he keeps it at most, in seconds: whom he can't reach he never marks the ground for.</summary>
    private const float LongestBreath = 20;

    /// <summary>So long one sees him with it, and longer while his marks lie there.</summary>
    private const float BreathSeconds = 0.5f, LongestWarning = 2;

    /// <summary>The last blow is the player's own. Whoever doesn't strike it for so long leaves it to others.</summary>
    private const float WaitsForPlayer = 5;

    /// <summary>Whoever has begun a fight with their own hands and leaves him to auto sees all his health last so long: nobody is rid of him sooner by not playing his game.</summary>
    private const float LastsOnAuto = 50;

    /// <summary>When auto took over, and what he had left: that is where his fight goes on.</summary>
    private (float At, float Health)? left;

    private BossActNode? part;
    private float atHisEndSince, lastBreathAt, partSince, partFrom, partShownAt, holdsOutUntil;

    private void BeginPart(BossActNode act) => (part, partSince, partFrom, partShownAt) = (act, Time.Seconds, thisCs.hpPercent, act.marks.Length > 0 ? float.MaxValue : 0);

    /// <summary>
    /// Nobody gets far past his next act before it begins, before the first one past that after it: his bar slows down, but doesn't stand still under anybody's blows. Nobody beats him
    /// before the marks of his last one have been down.
    /// </summary>
    private float LeastHealth => AwaitsStand ? LeastInStand : !StoryRules.IsPlayed ? LeastAtNight
        : acts.Where(IsMeant).ElementAtOrDefault(part is { lasts: > 0 } ? 0 : 1) is { } next ? MathF.Max(LeastBefore, next.below / 100f - FarAhead) : HasBreathLeft ? LastBreath : 0;

    /// <summary>Before what he still has to show whoever steers leaves him so much.</summary>
    private float LeastBefore => AwaitsStand ? LeastInStand : StoryRules.BitesAreSeen && CharacterManager.IsSteered && acts.Any(act => IsMeant(act) && act.turn != BossTurnKind.None) ? ForHisGame : LastBreath;

    /// <summary>He has had only a sliver for a while, and nothing of his own is still to come: the next blow is his last.</summary>
    private bool IsSpent => HasGivenAll || StoryRules.BitesAreSeen && CharacterManager.IsSteered && thisCs.hpPercent <= LastBreath && Turn == null && LeastBefore == LastBreath && missed == null && Time.Seconds > Math.Max(atHisEndSince + LongestWarning, holdsOutUntil);

    private float LeastAtNight => !Global.isFightGuide ? 0 : NextAct is { turn: not BossTurnKind.None } awaited ? (awaited.below - AtOnce) / 100f
        : CharacterManager.IsSteered && Time.Seconds < Math.Min(partShownAt, partSince + LongestBreath) ? LastBreath : 0;

    /// <summary>One sees that he is at his end before he falls, and he doesn't fall in the midst of what he has begun: his last blow is a moment of its own.</summary>
    private bool HasBreathLeft
    {
        get
        {
            if (Time.Seconds < Math.Min(partShownAt, partSince + LongestBreath))
                return true;
            if (thisCs.hpPercent > LastBreath + 0.01f)
                lastBreathAt = Time.Seconds;
            return Time.Seconds < lastBreathAt + (IsWarning ? LongestWarning : BreathSeconds);
        }
    }

    /// <summary>He has something to say first, and keeps his last breath for so long.</summary>
    internal void HoldOut(float seconds) => partShownAt = holdsOutUntil = Time.Seconds + seconds;

    private void KeepPace()
    {
        thisCs.HoldsOut = false;
        left = SceneBaseManager.IsLeftToAuto ? left ?? (Time.Seconds, thisCs.hpPercent) : null;
        if (left is var (at, health))
        {
            (thisCs.EndsBy, thisCs.Paced, thisCs.Keeps) = (null, 1, MathF.Max(0, health - (Time.Seconds - at) / LastsOnAuto));
            return;
        }

        if (thisCs.hpPercent > 2 * LastBreath)
            atHisEndSince = Time.Seconds;
        thisCs.EndsBy = StoryRules.IsPlayed && Time.Seconds < atHisEndSince + WaitsForPlayer && CharacterManager.Steered is { isDie: false } hero ? hero : null;
        if (isOutwitted && opensTo > 0)
        {
            (thisCs.Keeps, thisCs.Paced) = (opensTo, thisCs.IsOffGuard ? 1 : Harder); // where more lies open it is to last
            return;
        }

        var least = LeastHealth;
        var isAhead = Turn == null && part is { turn: BossTurnKind.None } && StoryRules.BitesAreSeen && CharacterManager.IsSteered;
        if (isAhead && partFrom <= least + Barely)
            least = MathF.Min(least, MathF.Max(LeastBefore, partFrom / 2)); // he was down to it before this part began: half of what he had then is for its blows, or his bar would stand still
        thisCs.Keeps = IsSpent ? 0 : MathF.Max(least, Turn?.LeftByBlows ?? 0);
        thisCs.HoldsOut = isAhead && !thisCs.IsOpen && thisCs.hpPercent <= thisCs.Keeps + Barely / 4 && thisCs.hpPercent < FarAhead && NextAct is { turn: not BossTurnKind.None };
        var now = part is { lasts: > 0 } || !isResting ? part : NextAct; // who is out of breath before his first lesson isn't beaten before it
        var lasts = now is { lasts: 0 } && StoryRules.LaterGuestsKeepTime ? LaterPart : now?.lasts ?? 0;
        if (IsAway || lasts == 0)
        {
            thisCs.Paced = !IsAway ? 1 : Turn!.IsThere ? Least : 0;
            if (Global.isFightGuide && !IsAway)
                thisCs.Keeps = MathF.Max(thisCs.Keeps, thisCs.hpPercent - AtABlowOfTen);
            return;
        }

        var goal = NextAct is { } next ? next.below / 100f : 0;
        if (NextAct != null && partFrom <= goal + Barely && StoryRules.IsPlayed)
            goal = thisCs.Keeps; // he was down to it before this part began: what lies beyond is shared out over it, or his bar would creep all the while
        var due = isResting && !isOutwitted && !StoryRules.LaterGuestsKeepTime ? goal : Maths.Lerp(partFrom, goal, Math.Min(1, (Time.Seconds - partSince) * CharacterState.Vigour / lasts));
        var behind = thisCs.hpPercent - due;
        if (StoryRules.LaterGuestsKeepTime)
            thisCs.Keeps = MathF.Max(0, due - FarAhead); // there some strike down half of him at a blow
        thisCs.Paced = Time.Seconds < gloatsUntil ? Least
            : !StoryRules.IsPlayed ? Math.Clamp(1 + behind / FarAhead, Least, 1)
            : Math.Clamp(1 + behind / (behind < 0 ? FarAhead : FarBehind), Least, HasOnlyStriker ? 1 : Most);
    }
}
