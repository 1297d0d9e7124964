namespace Harbour.Game;

/// <summary>
/// How the first five heroes want to be played. Each has one rule of their own, which the last blow of each row tells without a word. Only whoever is steered has it: on auto, and
/// as friends, they strike as their rows say.
/// </summary>
internal sealed class HeroWays
{
    private static readonly Dictionary<long, Func<CharacterState, HeroWay>> Known = new()
    {
        [201001000] = static rowan => new AllAround(rowan),
        [201001500] = static siskin => new InAndOut(siskin),
        [201001400] = static mira => new SetAlight(mira),
        [201000300] = static berit => new HauledIn(berit),
        [201000900] = static skerry => new BowledOver(skerry),
    };

    private HeroWay? way;

    /// <summary>How much harder or softer this blow is.</summary>
    public float WorthOf(CharacterState struck, CharacterState? attacker, SkillNode blow) => Of(attacker)?.WorthOf(struck, blow) ?? 1;

    /// <summary>A weapon lets go of what it shoots.</summary>
    public void OnShot(CharacterState hero)
    {
        if (hero.mCurSkillNode is { site: 0 } blow)
            Of(hero)?.OnShot(blow);
    }

    /// <summary>A weapon in somebody's hand arrives.</summary>
    public void OnStroke(CharacterState hero, long skill)
    {
        if (AISkillHandler.GetNode(skill) is { } blow && blow.IsLastOfRow)
            Of(hero)?.OnLastStroke(blow);
    }

    /// <summary>A blow has met a foe.</summary>
    public void OnBlow(CharacterState foe, CharacterState? attacker)
    {
        if (foe.LastBlow is { } blow && Of(attacker) is { IsSpreading: false } known)
            known.OnMet(foe, blow);
    }

    /// <summary>In each picture.</summary>
    public void Look() => way?.Look();

    private HeroWay? Of(CharacterState? attacker)
    {
        if (CharacterManager.Steered is not { } hero || hero != attacker)
            return null;
        if (way?.Hero != hero)
            way = Known.GetValueOrDefault(hero.heroId)?.Invoke(hero);
        return way;
    }
}
