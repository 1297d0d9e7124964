using Harbour.Engine;

namespace Harbour.Game;

// One thing after the other: where many strike and fall at once, one can follow none of it.
public sealed partial class Bodies
{
    /// <summary>Whom one stroke has met fall one after the other, so that each is seen; nobody waits longer than this.</summary>
    private const float BetweenFalls = 0.1f, LongestWait = 0.42f;

    /// <summary>Plain blows of friends are drawn so much smaller while the player's hero strikes, and otherwise; so quickly that changes.</summary>
    private const float Modest = 0.5f, Free = 0.2f, Yields = 5;

    private float lastFall = float.NegativeInfinity;

    /// <summary>The one that was seen last stands last.</summary>
    private readonly List<Downfall> ends = [];

    /// <summary>Somebody falls.</summary>
    /// <returns>How long they are seen to stand until then.</returns>
    public float TakeTurnToFall()
    {
        lastFall = Math.Clamp(lastFall + BetweenFalls, Time.Seconds, Time.Seconds + LongestWait);
        return lastFall - Time.Seconds;
    }

    /// <summary>How somebody is beaten, of what fits them: in another way than those before.</summary>
    public Downfall NextEnd(ReadOnlySpan<Downfall> fitting)
    {
        var next = fitting[0];
        foreach (var end in fitting)
            next = ends.IndexOf(end) < ends.IndexOf(next) ? end : next;
        ends.Remove(next);
        ends.Add(next);
        return next;
    }

    /// <summary>One stroke at a time is the one to follow: that of the player's hero. Great skills have their own moment, whoever's they are.</summary>
    private void LeadWithHero()
    {
        var isStriking = friends.Count > 0 && IsStriking(friends[0]);
        for (var i = 0; i < friends.Count; i++)
            friends[i].Restraint = Maths.MoveTowards(friends[i].Restraint, i == 0 || !IsStriking(friends[i]) ? 0 : isStriking ? Modest : Free, Yields * Time.Delta);

        static bool IsStriking(ModelRenderer body) => body.GetComponent<CharacterState>()?.mCurSkillStatus is >= SkillStatus.attack1 and < SkillStatus.skill1;
    }
}
