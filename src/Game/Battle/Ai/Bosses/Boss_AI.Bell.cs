using Harbour.Engine;

namespace Harbour.Game;

// He hears the player's bell (HomeBell): whatever he is about stands still while he dances, and then goes on.
public partial class Boss_AI
{
    private (bool Invincible, bool Invisible) asHeWas;
    private float heardAt, dancesUntil;

    /// <summary>Friends whom his trick keeps busy: while he dances they strike, too.</summary>
    private readonly List<BasePlayerAI> freed = [];

    /// <summary>Whom one sees during his trick one may strike while he dances.</summary>
    internal bool IsWithinReach => Turn is null or { IsUp: false, IsAtHand: true } or { ComesDownToDance: true };

    /// <summary>He dances, and can be struck: whatever he was about asks for nothing meanwhile.</summary>
    internal bool IsDancing => HomeBell.Leads(thisCs) && IsWithinReach;

    /// <summary>Blows can take next to nothing more from him while he dances: then it is enough, and what he was about goes on.</summary>
    internal bool HasDancedOut => IsDancing && Health.HasDancedOut;

    /// <summary>What he was about is done, and nobody is left to strike: it ends with the dance.</summary>
    internal bool HasPlayedOut => Turn is IDeed { IsDone: true };

    /// <summary>The key of what helps against him now; empty where his own game goes on asking for it.</summary>
    internal string InDance => Turn?.InDance ?? (IsWithinReach ? "BellStrike" : "BellRest");

    internal void HearBell(float seconds)
    {
        (heardAt, dancesUntil, asHeWas, drawsUntil, swingsSince) = (Time.Seconds, Time.Seconds + seconds, (thisCs.Invincible, thisCs.Invisible), 0, 0);
        aiSkillHandler.Stand(true);
        if (Turn is null || !IsWithinReach)
            Fizzle(); // whoever can't strike him has a moment's peace
        if (IsResting)
            TenderSpot?.Renew(MathF.Max(0, restsUntil - Time.Seconds) + seconds);
        if (!IsWithinReach)
            return;
        Relax();
        ComeDown();
        FreeFriends();
        Turn?.BeginDance();
        (thisCs.Invincible, thisCs.Invisible) = (false, false);
        Health.BeginDance();
    }

    internal void ForgetBell()
    {
        (thisCs.Invincible, thisCs.Invisible) = asHeWas;
        var danced = Time.Seconds - heardAt;
        (restsSince, restsUntil) = (restsSince + danced, restsUntil + danced);
        if (marksEnd > heardAt)
            marksEnd = MathF.Max(marksEnd + danced, HomeBell.Current?.SeenBy ?? 0);
        swingsAgainAt = Time.Seconds + BetweenSwings;
        quietUntil = MathF.Max(quietUntil, Time.Seconds + BetweenMarks);
        freed.ForEach(static mind => mind.Alive()?.Enabled = false);
        freed.Clear();
        Turn?.GoOnAfterDance();
    }

    private void FreeFriends()
    {
        if (Turn is not { } turn)
            return;
        foreach (var friend in SceneBaseManager.Friends)
        {
            if (turn.PulledBy(friend.Object) != null || friend.GetComponent<BasePlayerAI>().Alive() is not { Enabled: false } mind)
                continue;
            mind.Enabled = true;
            freed.Add(mind);
        }
    }
}
