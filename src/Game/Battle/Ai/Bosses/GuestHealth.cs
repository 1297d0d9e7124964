using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// What is left of a guest, and what takes how much of it. His mind and his turns only say what he is about: away, open, at his end; nobody but this class sets a number.
/// While somebody steers a number says how much of his bar has just gone, and nothing else: whoever strikes him sees it go, always, whatever he is about. What he keeps, and for what, is in GuestHealth.Pace.cs.
/// </summary>
public sealed partial class GuestHealth(Boss_AI mind, CharacterState guest) : HealthRule
{
    /// <summary>A plain blow takes this share of all his health, from the first to the last, twice that while he lies open or has to dance, and a little less in his last stand, which is to last. A skill takes twice as much each time that it strikes, a great one three times.</summary>
    private const float Plain = 0.007f, InOpen = 2 * Plain, InStand = 0.85f * Plain;

    /// <summary>The first blow after he has begun to lie open takes so much more: one sees at once that it was the moment for it.</summary>
    private const float FirstInOpen = 3 * Plain;

    /// <summary>A skill that strikes again and again is felt so often.</summary>
    private const float BetweenBites = 0.2f;

    /// <summary>Of what lies open a friend's blow takes no more than this part, one of a friend who was called for it no more than that: the rest is the player's.</summary>
    private const float ByFriend = 0.04f, ByCalled = 0.2f;

    /// <summary>However strong they are, a friend's blow takes no more than this share of all his health, and one of a friend who was called for it no more than that.</summary>
    private const float AtOneOfFriend = 0.004f, AtOneOfCalled = 0.15f;

    /// <summary>Whoever leaves the last blow to the player leaves them so much of his health for it.</summary>
    private const float LastBite = 0.03f;

    /// <summary>Whoever is far ahead of his fight leaves him so much for his last stand, and a little less where he lies open before it. Then a blow takes this part of what is left, and at least that of what he has above his last breath: his bar never stands still, and isn't empty before he is beaten. In his last stand a blow keeps most of its weight.</summary>
    private const float ForStand = 0.27f, ForStandInOpen = 0.2f, AtLeast = 0.005f, AtLeastAbove = 0.025f;

    /// <summary>The last guest of a chapter has so much of his bar for the games that end it.</summary>
    private const float ForSummit = 0.3f;

    /// <summary>Whoever outwits him before he has shown all takes as much at once, and may take as much again with their own blows: these shares of his health at least.</summary>
    private const float AtABlow = 0.08f, ByHand = 0.1f;

    /// <summary>Caught off guard more of what it is worth waits for one's own blows.</summary>
    private const float LessAtABlow = 0.4f;

    /// <summary>Whoever has outwitted him has had what that is worth once he is down to this share of his health; 0 where nothing more is to come.</summary>
    private float opensTo;

    private SkillNode? bittenBy;
    private float bittenAt, hardest;

    /// <summary>So much of his health his present trick has cost him already: that is part of what it is worth to outwit him.</summary>
    private float felt;

    /// <summary>The pieces of his bar that his own game has cost him, for those who measure.</summary>
    public List<float> LostByGame { get; } = [];

    /// <summary>A skill takes twice as much as a plain blow, a great one three times.</summary>
    internal static int WeightOf(SkillNode blow) => blow.site >= Cheer.FirstGreatSkill ? 3 : blow.site != 0 ? 2 : 1;

    /// <summary>He has just begun to lie open, and nobody has struck him yet.</summary>
    internal bool IsFresh { get; set; }

    /// <summary>Whatever strikes him now counts in full.</summary>
    private bool IsHisMoment => mind.IsDancing || guest.IsOpen || mind.Turn is { OpenLeft: > 0 };

    /// <summary>In his last stand, and on his guard, all that counts is the blow after it.</summary>
    public override BlowGrade Grade => IsHisMoment ? BlowGrade.Great : mind.IsAtHisStand || guest.IsOnGuard ? BlowGrade.Wasted : BlowGrade.Good;

    /// <summary>How much of his health a blow takes that would take so much at its pace, and what its number says: just that, and for the last one as much as for the hardest before it. Nothing where he
    /// is as he always was.</summary>
    public override (int Costs, int Says)? Bite(SkillNode blow, CharacterState? by, int wanted)
    {
        if (!StoryRules.BitesAreSeen || guest.IsOnGuard && by != CharacterManager.Steered)
            return null;
        var (all, left) = ((float)guest.maxHp, guest.hpPercent);
        if (by != CharacterManager.Steered)
        {
            var help = HelpOf(by, wanted);
            return (help, help);
        }

        if (guest.IsOnGuard)
            guest.PointElsewhere();
        if (mind.Turn is TakesHisStand { IsWorth: > 0 and var piece })
        {
            hardest = MathF.Max(hardest, piece);
            return ((int)MathF.Ceiling(all * piece), (int)(all * (piece < Plain ? hardest : piece))); // it throws him back, however little of its piece was left
        }

        if (blow == bittenBy && Time.Seconds < bittenAt + BetweenBites)
            return default;
        (bittenBy, bittenAt) = (blow, Time.Seconds);
        var weight = WeightOf(blow) * CharacterState.Vigour * (SceneBaseManager.instance.Alive()?.OwnForce ?? 1);
        var bite = weight * (IsHisMoment ? InOpen : mind.IsAtHisStand ? InStand : Plain);
        if (guest.IsOpen && IsFresh)
            (bite, IsFresh) = (bite + FirstInOpen, false);
        var says = bite;
        if ((guest.IsOpen && blow.site >= Cheer.FirstGreatSkill && IsStandNext ? StruckTo : LeastForEnd) is > 0 and var end)
            says = bite = MathF.Min(bite, MathF.Max(left - end, LeastOf(left)));
        else if (left - bite < LastBreath || IsSpent)
            (bite, says) = (1, MathF.Max(mind.HasGivenAll ? left : bite, hardest)); // nobody sees what would be left
        hardest = MathF.Max(hardest, says);
        return ((int)(all * bite), (int)(all * says));
    }

    /// <summary>What a friend's blow takes that would take so much at its pace.</summary>
    private int HelpOf(CharacterState? friend, int wanted)
    {
        var (all, ahead) = ((float)guest.maxHp, guest.hpPercent - MathF.Max(keeps, LeftInGame));
        var isCalled = friend.Alive()?.Master is { IsMainHero: true };
        var most = opensTo > 0 ? ahead * (isCalled ? ByCalled : ByFriend) : MathF.Min(ahead, isCalled ? AtOneOfCalled : AtOneOfFriend);
        return (int)(all * Math.Clamp(wanted / all, 0, MathF.Max(0, most)));
    }

    /// <summary>What a blow takes at least, also of what he keeps for his end.</summary>
    private static float LeastOf(float left) => MathF.Max((left - LastBreath) * AtLeastAbove, left * AtLeast);

    /// <summary>The player's blows and right answers leave him so much for what he still has to show.</summary>
    private float LeastForEnd => mind.Turn switch
    {
        _ when IsSpent => 0,
        TakesHisStand { LeftByBlows: > 0 and var later } => later,
        null when DancesToStand => DancedTo,
        not TakesHisStand when mind.AwaitsStand => guest.IsOpen ? ForStandInOpen : ForStand,
        not WindsUp when StoryRules.IsSummit && IsGameToCome => ForSummit,
        _ => keeps > 0 ? LastBite : 0,
    };

    /// <summary>He begins with a trick.</summary>
    internal void BeginTrick() => felt = 0;

    /// <summary>His own trick costs him this share of all health.</summary>
    /// <param name="number">How its number looks, which stands at him, wherever that has happened.</param>
    internal void Feel(float share, CharacterState hero, HUDType number)
    {
        var (before, isHidden) = (guest.hpPercent, guest.Invisible);
        guest.Invisible = false; // its number is to be seen
        guest.Grade = share < FirstInOpen ? BlowGrade.Good : BlowGrade.Great;
        Take((int)(share * guest.maxHp / guest.DamagePercent), hero, number, LeastForEnd); // what is right always counts
        guest.Invisible = isHidden;
        felt += before - guest.hpPercent;
    }

    /// <summary>Something else than a blow costs him so much of all his health, and may be his end.</summary>
    internal void Lose(float share, CharacterState hero) => Take((int)MathF.Ceiling(share * guest.maxHp / guest.DamagePercent), hero, HUDType.Crit, 0, isShown: false);

    /// <summary>Whoever plays has outwitted him: a part of what that is worth is gone at once, the rest lies open to their blows. If he has nothing more to show all of it goes.</summary>
    /// <param name="forBlows">Then he still has so much of his health left for them.</param>
    /// <returns>The share of his health down to which he lies open; 0 if nothing is still to come.</returns>
    internal float LoseTrick(CharacterState hero, bool isOffGuard, float forBlows)
    {
        var goal = mind.NextAct is { } next ? next.below / 100f : LastBreath;
        var worth = MathF.Max(ByHand, MathF.Max(AtABlow + ByHand, (mind.Part?.below ?? 0) / 100f - goal) - felt); // whoever has been hit before it has more of him left after it
        var opens = mind.GoesOn ? MathF.Max(MathF.Max(isOffGuard ? goal : mind.AfterNext, LeastBefore), guest.hpPercent - worth) : 0;
        var loss = opens > 0 ? (guest.hpPercent - opens) * (isOffGuard ? LessAtABlow : 0.5f) : guest.hpPercent - MathF.Max(goal, forBlows) - Barely;
        if (loss > 0)
            Take((int)(loss * guest.maxHp / guest.DamagePercent), hero, HUDType.Crit, 0);
        return opens;
    }

    /// <summary>He is good for nothing until blows have got him down to this share of his health, or to his end.</summary>
    internal void Open(float to) => opensTo = to;

    /// <summary>As long as he lies open something is still to be had.</summary>
    internal bool HasMoreToGive => guest.hpPercent > opensTo;

    /// <summary>They have taken all that he lies open for, and something is still to come.</summary>
    internal bool IsDownToIt => opensTo > 0 && guest.hpPercent < MathF.Max(opensTo, LeastForEnd) + Barely / 2;

    /// <summary>Blows can take nothing more before his last stand.</summary>
    internal bool HasOnlyStandLeft => mind.AwaitsStand && mind.Turn is not TakesHisStand && guest.hpPercent < LeastForEnd + Plain;

    /// <summary>His own game costs him that in full, whatever blows do to him just now.</summary>
    private void Take(int count, CharacterState hero, HUDType number, float leaves, bool isShown = true)
    {
        var (before, asItWas) = (guest.hpPercent, (pace, keeps));
        (pace, keeps) = (1, leaves);
        guest.Hp(count, number, isShown, hero, false);
        (pace, keeps) = asItWas;
        LostByGame.Add(before - guest.hpPercent);
    }
}
