using Harbour.Engine;

namespace Harbour.Game;

// Nobody ends a part of a guest's fight before they have seen what it is about: what isn't the player's own blow leaves him enough for it, and on auto and from 3-10 on whoever is ahead of its time does less and less to him.
public sealed partial class GuestHealth
{
    /// <summary>So far ahead, as a share of his health, blows count least.</summary>
    private const float FarAhead = 0.12f, Least = 0.12f;

    /// <summary>That makes no difference to anybody.</summary>
    internal const float Barely = 0.02f;

    /// <summary>In the midst of a trick that is all of his fight blows in a dance bring him no further down than by this share of what it still has to cost him: it is to end with his own joke.</summary>
    private const float LeftForTrick = 0.5f;

    /// <summary>A dance is worth this share of his health at least, if so much is left for it.</summary>
    private const float WorthDancing = 0.15f, WorthABlow = 0.015f;

    /// <summary>So much of his health a dance leaves for his last stand, and so do great skills at whom lies open: what shines is never in vain.</summary>
    private const float DancedTo = 0.1f, StruckTo = 0.15f;

    /// <summary>Where more than usual lies open blows of friends count so much.</summary>
    private const float Harder = 1.5f;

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

    /// <summary>So much of him is left before his last stand for blows at whom his own game has laid low.</summary>
    internal const float BeforeStand = 0.48f;

    /// <summary>So long he keeps it at most, in seconds: whom he can't reach he never marks the ground for.</summary>
    internal const float LongestBreath = 20;

    /// <summary>So long one sees him with it, and longer while his marks lie there.</summary>
    private const float BreathSeconds = 0.5f, LongestWarning = 2;

    /// <summary>The last blow is the player's own. Whoever doesn't strike it for so long leaves it to others.</summary>
    private const float WaitsForPlayer = 5;

    /// <summary>Whoever has begun a fight with their own hands and leaves him to auto sees all his health last so long: nobody is rid of him sooner by not playing his game.</summary>
    private const float LastsOnAuto = 50;

    /// <summary>When auto took over, and what he had left: that is where his fight goes on.</summary>
    private (float At, float Health)? left;

    /// <summary>Nobody wins lying on their face: who takes over from whoever has fallen looks round for so long first.</summary>
    private const float TakesOver = 1;

    private float keeps, pace = 1;
    private CharacterState? endsBy, fights;
    private float atHisEndSince, lastBreathAt, tookOverAt = float.MinValue, partFrom, partShownAt, holdsOutUntil;

    public override float Pace => pace;

    public override float LeftBy(CharacterState? by, bool isBite) => MathF.Max(isBite ? 0 : keeps, endsBy != null && by != endsBy ? LastBite : 0);

    internal void BeginPart(BossActNode act) => (partFrom, partShownAt) = (guest.hpPercent, act.marks.Length > 0 ? float.MaxValue : 0);

    /// <summary>All that belongs to this part will have come down by then.</summary>
    internal void ShowPartBy(float moment) => partShownAt = moment;

    /// <summary>
    /// Nobody gets far past his next act before it begins, before the first one past that after it: his bar slows down, but doesn't stand still under anybody's blows. Nobody beats him
    /// before the marks of his last one have been down.
    /// </summary>
    private float LeastHealth
    {
        get
        {
            if (mind.AwaitsStand)
                return LeastInStand;
            if (!StoryRules.IsPlayed)
                return LeastAtNight;
            if (mind.ToCome.ElementAtOrDefault(mind.Part is { lasts: > 0 } ? 0 : 1) is { } next)
                return MathF.Max(LeastBefore, next.below / 100f - FarAhead);
            return mind.HasMissed ? LeastBefore : HasBreathLeft ? LastBreath : 0;
        }
    }

    /// <summary>Before what he still has to show whoever steers leaves him so much.</summary>
    private float LeastBefore => mind.AwaitsStand ? LeastInStand : StoryRules.BitesAreSeen && CharacterManager.IsSteered && IsGameToCome ? ForHisGame : LastBreath;

    /// <summary>A game of his own is still to come, or comes once more for who has missed it.</summary>
    private bool IsGameToCome => mind.HasMissed || mind.ToCome.Any(static act => act.turn != BossTurnKind.None);

    /// <summary>Before his last stand he keeps all that his next game is about, and in it what the exchanges after this one are worth.</summary>
    private float LeastInStand => mind.Turn is TakesHisStand stand ? stand.LeftByBlows : DancesToStand ? DancedTo : mind.ToCome.First(static act => act.turn != BossTurnKind.None).below / 100f - Barely;

    /// <summary>While he is at his own game blows leave him something for the moment after it, when he lies open to them.</summary>
    private float LeftInGame => mind.AwaitsStand && mind.Turn is not (null or TakesHisStand) && !mind.IsOpened && !mind.IsDancing ? LeastInStand + ForHisGame : guest.Invincible ? BeforeStand : 0;

    /// <summary>He has had only a sliver for a while, and nothing of his own is still to come: the next blow is his last.</summary>
    private bool IsSpent => mind.HasGivenAll || StoryRules.BitesAreSeen && CharacterManager.IsSteered && guest.hpPercent <= LastBreath && mind.Turn == null && LeastBefore == LastBreath && !mind.HasMissed && Time.Seconds > Math.Max(atHisEndSince + LongestWarning, holdsOutUntil);

    private float LeastAtNight => !Global.isFightGuide ? 0 : mind.NextAct is { turn: not BossTurnKind.None } awaited ? (awaited.below - AtOnce) / 100f
        : CharacterManager.IsSteered && Time.Seconds < Math.Min(partShownAt, mind.PartSince + LongestBreath) ? LastBreath : 0;

    /// <summary>One sees that he is at his end before he falls, and he doesn't fall in the midst of what he has begun: his last blow is a moment of its own.</summary>
    private bool HasBreathLeft
    {
        get
        {
            if (Time.Seconds < Math.Min(partShownAt, mind.PartSince + LongestBreath))
                return true;
            if (guest.hpPercent > LastBreath + 0.01f)
                lastBreathAt = Time.Seconds;
            return Time.Seconds < lastBreathAt + (mind.IsWarning ? LongestWarning : BreathSeconds);
        }
    }

    /// <summary>He has something to say first, and keeps his last breath for so long.</summary>
    internal void HoldOut(float seconds) => partShownAt = holdsOutUntil = Time.Seconds + seconds;

    /// <summary>He only keeps his last breath for that: no blow takes anything from him.</summary>
    internal bool IsHeldOut => Time.Seconds < holdsOutUntil && guest.hpPercent <= LastBreath + 0.01f;

    /// <summary>He hears the player's bell: all that a blow can take is open to it, but for what he still has to show.</summary>
    internal void BeginDance()
    {
        pace = 1;
        keeps = MathF.Max(LeastHealth, mind.Turn is not { } turn ? 0 : MathF.Max(turn.LeftInDance, MathF.Min(Maths.Lerp(turn.LeftInDance, guest.hpPercent, LeftForTrick), guest.hpPercent - WorthDancing)));
    }

    /// <summary>Nothing but his last stand is still to come: what a dance takes of that he no longer shows, but for the last of it.</summary>
    private bool DancesToStand => mind.IsDancing && IsStandNext;

    private bool IsStandNext => mind.Turn == null && mind.AwaitsStand && mind.ToCome.First(static act => act.turn != BossTurnKind.None).turn == BossTurnKind.TakesHisStand;

    /// <summary>Blows can take next to nothing more from him while he dances.</summary>
    internal bool HasDancedOut => guest.hpPercent - keeps < WorthABlow;

    /// <summary>Asked in each frame, unless he dances.</summary>
    internal void KeepPace()
    {
        left = SceneBaseManager.IsLeftToAuto ? left ?? (Time.Seconds, guest.hpPercent) : null;
        if (left is var (at, health))
        {
            (endsBy, pace, keeps) = (null, 1, MathF.Max(0, health - (Time.Seconds - at) / LastsOnAuto));
            return;
        }

        if (guest.hpPercent > 2 * LastBreath)
            atHisEndSince = Time.Seconds;
        endsBy = StoryRules.IsPlayed && Time.Seconds < atHisEndSince + WaitsForPlayer && CharacterManager.Steered is { isDie: false } hero ? hero : null;
        if (mind.IsOutwitted && opensTo > 0)
        {
            (keeps, pace) = (opensTo, guest.IsOffGuard ? 1 : Harder); // where more lies open it is to last
            return;
        }

        if (CharacterManager.Steered.Alive() is { } steered && (steered.isDie || fights != null && steered != fights))
            tookOverAt = Time.Seconds;
        fights = CharacterManager.Steered;
        keeps = IsSpent ? 0 : MathF.Max(LeastHealth, mind.Turn?.LeftByBlows ?? 0);
        if (StoryRules.IsPlayed && Time.Seconds < tookOverAt + TakesOver)
            keeps = MathF.Max(keeps, LastBreath);
        var now = mind.Part is { lasts: > 0 } || !mind.IsResting ? mind.Part : mind.NextAct; // who is out of breath before his first lesson isn't beaten before it
        var lasts = now is { lasts: 0 } && StoryRules.LaterGuestsKeepTime ? LaterPart : now?.lasts ?? 0;
        if (mind.IsAway || lasts == 0 || StoryRules.IsPlayed)
        {
            pace = !mind.IsAway ? 1 : mind.Turn!.IsThere ? Least : 0;
            if (Global.isFightGuide && !mind.IsAway)
                keeps = MathF.Max(keeps, guest.hpPercent - AtABlowOfTen);
            return;
        }

        var goal = mind.NextAct is { } next ? next.below / 100f : 0;
        var due = mind.IsResting && !mind.IsOutwitted && !StoryRules.LaterGuestsKeepTime ? goal : Maths.Lerp(partFrom, goal, Math.Min(1, (Time.Seconds - mind.PartSince) * CharacterState.Vigour / lasts));
        var behind = guest.hpPercent - due;
        if (StoryRules.LaterGuestsKeepTime)
            keeps = MathF.Max(0, due - FarAhead); // there some strike down half of him at a blow
        pace = mind.IsGloating ? Least : Math.Clamp(1 + behind / FarAhead, Least, 1);
    }
}
