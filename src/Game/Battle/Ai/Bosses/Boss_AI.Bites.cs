using Harbour.Engine;

namespace Harbour.Game;

// What a blow takes from him. While somebody steers a number says how much of his bar has just gone, and nothing else: whoever strikes him sees it go, always, whatever he is about.
public partial class Boss_AI
{
    /// <summary>A plain blow takes this share of all his health, from the first to the last, and this one while he lies open or has to dance. A skill takes twice as much each time that it strikes, a great one three times.</summary>
    private const float Plain = 0.011f, InOpen = 0.02f;

    /// <summary>A skill that strikes again and again is felt so often.</summary>
    private const float BetweenBites = 0.2f;

    /// <summary>Of what lies open a friend's blow takes no more than this part, one of a friend who was called for it no more than that: the rest is the player's.</summary>
    private const float ByFriend = 0.04f, ByCalled = 0.2f;

    /// <summary>However strong they are, a friend's blow takes no more than this share of all his health, and one of a friend who was called for it no more than that.</summary>
    private const float AtOneOfFriend = 0.02f, AtOneOfCalled = 0.15f;

    /// <summary>Whoever leaves the last blow to the player leaves them so much of his health for it.</summary>
    internal const float LastBite = 0.03f;

    /// <summary>Of what he keeps for what he still has to show half can go, too, to blows that take less and less: his bar never stands still, and isn't empty before he is beaten. The least they take is this part of what is left.</summary>
    private const float AtLeast = 0.01f;

    private SkillNode? bittenBy;
    private float bittenAt, hardest;

    /// <summary>A skill takes twice as much as a plain blow, a great one three times.</summary>
    internal static int WeightOf(SkillNode blow) => blow.site >= Cheer.FirstGreatSkill ? 3 : blow.site != 0 ? 2 : 1;

    /// <summary>How much of his health a blow takes that would take so much at its pace, and what its number says: just that, and for the last one as much as for the hardest before it. Nothing where he
    /// is as he always was.</summary>
    private (int Costs, int Says)? Bite(SkillNode blow, CharacterState? by, int wanted)
    {
        if (!StoryRules.BitesAreSeen || thisCs.IsOnGuard && by != CharacterManager.Steered)
            return null;
        var (all, left) = ((float)thisCs.maxHp, thisCs.hpPercent);
        var keeps = MathF.Max(thisCs.Keeps, LeftInGame); // blows are felt in his own game, too, but nobody beats him that way
        var ahead = left - keeps;
        if (by != CharacterManager.Steered)
        {
            var isCalled = by.Alive()?.Master is { IsMainHero: true };
            var most = opensTo > 0 ? ahead * (isCalled ? ByCalled : ByFriend) : MathF.Min(ahead, isCalled ? AtOneOfCalled : AtOneOfFriend);
            var help = (int)(all * Math.Clamp(wanted / all, 0, MathF.Max(0, most)));
            return (help, help);
        }

        if (thisCs.IsOnGuard)
            thisCs.PointElsewhere();
        if (IsOpenForOne && ahead > 0)
        {
            hardest = MathF.Max(hardest, ahead);
            return ((int)MathF.Ceiling(all * ahead), (int)(all * ahead));
        }

        if (blow == bittenBy && Time.Seconds < bittenAt + BetweenBites)
            return default;
        (bittenBy, bittenAt) = (blow, Time.Seconds);
        var weight = WeightOf(blow) * CharacterState.Vigour * (SceneBaseManager.instance.Alive()?.OwnForce ?? 1);
        var bite = weight * (ahead <= 0 && keeps > 0 ? MathF.Max(Plain * (2 * left / keeps - 1), left * AtLeast) : IsDancing || thisCs.IsOpen ? MathF.Max(gives, InOpen) : Plain);
        var says = bite;
        if (keeps > 0)
            says = bite = MathF.Min(bite, MathF.Max(left - LastBite, left * AtLeast));
        else if (left - bite < LastBreath || IsSpent)
            (bite, says) = (1, MathF.Max(HasGivenAll ? left : bite, hardest)); // nobody sees what would be left
        hardest = MathF.Max(hardest, says);
        return ((int)(all * bite), (int)(all * says));
    }
}
