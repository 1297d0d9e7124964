using Harbour.Engine;

namespace Harbour.Game;

// What a blow takes from him. While somebody steers a number says how much of his bar has just gone, and nothing else: whoever strikes him sees it go, always, whatever he is about.
public partial class Boss_AI
{
    /// <summary>A plain blow takes this share of all his health at least: in a fight, in the midst of his trick, while he lies open, and while he has to dance. A skill takes twice as much, a great one three times.</summary>
    private const float Seen = 0.006f, SeenInTrick = 0.004f, SeenInOpen = 0.01f, SeenInDance = 0.02f;

    /// <summary>A skill that strikes again and again is felt so often.</summary>
    private const float BetweenBites = 0.2f;

    /// <summary>Of what lies open a plain blow takes no more than this part, a skill and a great one as many times more; one of a friend's leaves it to the player, unless they were called for it.</summary>
    private const float OfOpen = 0.2f, ByFriend = 0.04f;

    /// <summary>Bites lead so far past what he still wants to show; then they are small, but never nothing.</summary>
    private const float Beyond = 0.07f;

    /// <summary>Whoever leaves the last blow to the player leaves them so much of his health for it.</summary>
    internal const float LastBite = 0.03f;

    /// <summary>However strong they are, a plain blow takes no more than this share of all his health, a skill and a great one as many times more, a friend's no more than that: one sees him go down blow by blow.</summary>
    private const float AtOneBlow = 0.05f, AtOneOfFriend = 0.02f;

    /// <summary>While he dances, or still holds out (<see cref="HoldOut"/>), what he can lose is shared out among the blows of that time, one in so many seconds; then his bar creeps by this part of what he has left: it never stands still, and isn't empty before he is beaten.</summary>
    private const float Each = 0.45f, Creeps = 0.02f;

    /// <summary>Of what lies before what he keeps for his next game one blow takes no more than this.</summary>
    private const float AtOnceBefore = 0.4f;

    /// <summary>What leaves less than this part of the last bite is the last. While he still draws his last breath a blow takes this part of it.</summary>
    private const float Nearly = 0.9f, OfLastBite = 0.2f;

    /// <summary>However little he has to spare, a blow takes this part at least of what the last ones took: nobody sees theirs grow weak without a reason.</summary>
    private const float OfLately = 0.4f, Forgets = 0.2f;

    /// <summary>While nothing of his lies open a blow scratches him by this share of all his health, the next one by so much of that, and so on, until the player does something better; never by less than this.</summary>
    private const float Scratches = 0.004f, Fades = 0.97f, LeastScratch = 0.001f;

    private SkillNode? bittenBy;
    private float bittenAt, hardest, lately, scratch = Scratches;

    /// <summary>A skill takes twice as much as a plain blow, a great one three times.</summary>
    internal static int WeightOf(SkillNode blow) => blow.site >= Cheer.FirstGreatSkill ? 3 : blow.site != 0 ? 2 : 1;

    /// <summary>How much of his health a blow takes that would take so much at its pace, and what its number says: just that, and for the last one as much as for the hardest before it. Nothing where he
    /// is as he always was.</summary>
    private (int Costs, int Says)? Bite(SkillNode blow, CharacterState? by, int wanted)
    {
        if (!StoryRules.BitesAreSeen || thisCs.IsOnGuard && by != CharacterManager.Steered)
            return null;
        if (by == CharacterManager.Steered && (thisCs.IsOnGuard || thisCs.Invincible))
            return Scratch(blow);
        var (all, left) = ((float)thisCs.maxHp, thisCs.hpPercent);
        var ahead = left - thisCs.Keeps;
        if (by != CharacterManager.Steered)
        {
            var isCalled = by.Alive()?.Master is { IsMainHero: true };
            var most = opensTo > 0 ? ahead * (isCalled ? OfOpen : ByFriend) : MathF.Min(ahead, isCalled ? 3 * AtOneBlow : AtOneOfFriend);
            var help = (int)(all * Math.Clamp(wanted / all, 0, MathF.Max(0, most)));
            return (help, help);
        }

        if (IsOpenForOne && ahead > 0)
        {
            hardest = MathF.Max(hardest, ahead);
            return ((int)MathF.Ceiling(all * ahead), (int)(all * ahead));
        }

        var room = MathF.Max(ahead, left * Creeps);
        var weight = WeightOf(blow) * CharacterState.Vigour;
        var isNew = blow != bittenBy || Time.Seconds >= bittenAt + BetweenBites;
        var force = SceneBaseManager.instance.Alive()?.OwnForce ?? 1; // heavy hands have no share that is theirs in any case
        var least = isNew ? force * weight * MathF.Max(ahead > 0 ? gives : 0, IsDancing ? SeenInDance : thisCs.IsOpen ? SeenInOpen : IsAway ? SeenInTrick : Seen) : 0;
        (bittenBy, bittenAt) = (blow, isNew ? Time.Seconds : bittenAt);
        var bite = MathF.Max(MathF.Min(MathF.Min(wanted / all, weight * AtOneBlow), room * (opensTo > 0 ? Math.Min(1, OfOpen * weight) : 1)), least);
        if (thisCs.Keeps > 0 && (IsDancing || opensTo <= 0)) // who lies open gets up once he has had enough
        {
            var (worth, lasts) = IsDancing ? (room, dancesUntil - Time.Seconds) : (left - LastBite, partShownAt < float.MaxValue ? partShownAt - Time.Seconds : 0);
            bite = MathF.Min(bite, MathF.Max(MathF.Min(worth * Math.Min(1, weight * Each / MathF.Max(Each, lasts)), ahead + Beyond), left * Creeps));
        }

        if (opensTo > 0 && Time.Seconds < staysUntil)
            bite = MathF.Min(bite, MathF.Max(left - opensTo, left * Creeps)); // who stays for longer than he has to lose only creeps on
        if (LeastBefore is > LastBreath and var before)
            bite = MathF.Min(bite, MathF.Max((left - before) * AtOnceBefore, left * Creeps)); // his next game isn't played against an empty bar
        if (isNew)
        {
            bite = MathF.Max(bite, lately * OfLately * weight);
            lately = MathF.Max(bite / weight, Maths.Lerp(lately, bite / weight, Forgets));
        }

        if (thisCs.Keeps > 0 && left - bite < LastBite)
            bite = MathF.Max(left - LastBite, left * OfLastBite);
        var says = bite;
        if (thisCs.Keeps <= 0 && (left - bite < LastBite * Nearly || IsSpent))
            (bite, says) = (1, MathF.Max(HasGivenAll ? left : bite, hardest)); // nobody sees what would be left
        hardest = MathF.Max(hardest, says);
        return (Math.Max(0, (int)(all * bite)), Math.Max(0, (int)(all * says)));
    }

    /// <summary>He is up to something, and it isn't blows that it asks for. They are felt all the same, but nobody beats him that way.</summary>
    private (int Costs, int Says) Scratch(SkillNode blow)
    {
        if (thisCs.IsOnGuard)
            thisCs.PointElsewhere();
        if (blow == bittenBy && Time.Seconds < bittenAt + BetweenBites)
            return default;
        (bittenBy, bittenAt) = (blow, Time.Seconds);
        var costs = (int)MathF.Ceiling(MathF.Min(scratch * thisCs.maxHp, thisCs.currentHp * Creeps));
        scratch = MathF.Max(scratch * Fades, LeastScratch);
        return (costs, costs);
    }
}
