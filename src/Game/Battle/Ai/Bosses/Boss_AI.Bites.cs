using Harbour.Engine;

namespace Harbour.Game;

// What a blow takes from him. While somebody steers a number says how much of his bar has just gone, and nothing else: whoever strikes him sees it go. What can't count yet rings, and has no number.
public partial class Boss_AI
{
    /// <summary>A plain blow takes this share of all his health at least: in a fight, in the midst of his trick, and while he lies open. A skill takes twice as much, a great one three times.</summary>
    private const float Seen = 0.006f, SeenInTrick = 0.004f, SeenInOpen = 0.01f;

    /// <summary>A skill that strikes again and again is felt so often.</summary>
    private const float BetweenBites = 0.3f;

    /// <summary>Of what lies open a plain blow takes no more than this part, a skill and a great one as many times more; one of a friend's leaves it to the player.</summary>
    private const float OfOpen = 0.2f, ByFriend = 0.04f;

    /// <summary>Bites lead so far past what he still wants to show, and no further: then he is on his guard, or gets up.</summary>
    private const float Beyond = 0.07f;

    /// <summary>Whoever leaves the last blow to the player leaves them so much of his health for it.</summary>
    internal const float LastBite = 0.03f;

    private float bittenAt;

    /// <summary>How much of his health a blow takes that would take so much at its pace; nothing where he is as he always was.</summary>
    private int? Bite(SkillNode blow, CharacterState? by, int wanted)
    {
        if (!StoryRules.BitesAreSeen || thisCs.IsOnGuard)
            return null;
        var (all, left) = ((float)thisCs.maxHp, thisCs.hpPercent);
        var room = left - thisCs.Keeps;
        if (by != CharacterManager.Steered)
            return opensTo > 0 ? (int)(all * Math.Clamp(wanted / all, 0, Math.Max(0, room * ByFriend))) : null;
        var weight = (blow.site >= Cheer.FirstGreatSkill ? 3 : blow.site != 0 ? 2 : 1) * CharacterState.Vigour;
        var isNew = Time.Seconds >= bittenAt + BetweenBites;
        var least = isNew ? weight * MathF.Max(gives, thisCs.IsOpen ? SeenInOpen : IsAway ? SeenInTrick : Seen) : 0;
        bittenAt = isNew ? Time.Seconds : bittenAt;
        var bite = MathF.Max(MathF.Min(wanted / all, room * (opensTo > 0 ? Math.Min(1, OfOpen * weight) : 1)), least);
        if (thisCs.Keeps > 0)
            bite = MathF.Min(bite, MathF.Min(left / 2, room + Beyond));
        else if (left - bite < LastBite / 2)
            bite = 1; // nobody sees what would be left
        return Math.Max(0, (int)(all * bite));
    }
}
