namespace Harbour.Game;

// Whose blows count how much: the player's own and those of friends, on auto and beside a player who steers.
public abstract partial class HeroTeamScene
{
    /// <summary>An only friend there does nearly the work of two, on auto a little more.</summary>
    private const int Pair = 2;
    private static readonly (float Auto, float Steered) ForTwo = (2.4f, 1.8f);

    /// <summary>What friends' blows count beside a player who steers, outside the story.</summary>
    protected virtual float HelpElsewhere => 1;

    /// <summary>The player's own hero is down: nobody else wins for them.</summary>
    protected virtual bool IsHoldingOut => false;

    protected override void OnLead() => ShareForce(!CharacterManager.IsSteered);

    private void ShareForce(bool isAuto)
    {
        var (help, own) = (Help(isAuto), OwnForce);
        if (isAuto && Shares is [_, _, _, var alone])
            own *= alone;
        if (!isAuto && isLed && AreTogether && Shares is [_, _, var steered, ..]) // who goes alone needs no more than auto has
            own *= steered;
        if (!isAuto && IsHoldingOut)
            (help, own) = (Company, HeavyForce);
        foreach (var hero in mCurHero)
            hero.Force = hero == Steered ? (own, own) : (help, help);
    }

    /// <summary>Each level of the story has its own numbers: what friends' blows count on auto, theirs beside a player who steers, and the player's own then; in the first two chapters also the
    /// first hero's own on auto, where no hand that has just learnt to play should be slower than none.</summary>
    private static float[]? Shares => Tables.Row<SceneNode>(GameLibrary.dungeonId)?.friends;

    private float Help(bool isAuto)
    {
        if (Shares is not [var auto, var steered, _, ..])
            return isAuto ? 1 : HelpElsewhere;
        if (StoryRules.MustLead && !isLed)
            return Company;
        return (isAuto ? auto : steered) * (StoryRules.IsEarly && mCurHero.Count == Pair ? isAuto ? ForTwo.Auto : ForTwo.Steered : 1);
    }
}
