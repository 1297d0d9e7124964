/*
 * Holds six places for each trial and looks up the hero data through GetDatasFromLocalDict at
 * every read of a property. ParadeKind takes its line-up from actGold, and the three warehouse
 * kinds take theirs from actPower, actAgile and actIntel.
 */
namespace Harbour.Game;

// Line-ups of the five trials: gold, experience, strength, agility, intelligence.
public static partial class Global
{
    public static int[] ed1FightHero = new int[6];
    public static int[] ed2FightHero = new int[6];
    public static int[] ed3FightHero = new int[6];
    public static int[] ed4FightHero = new int[6];
    public static int[] ed5FightHero = new int[6];

    public static HeroData?[] actGold => GetDatasFromLocalDict(ed1FightHero);

    public static HeroData?[] actExpe => GetDatasFromLocalDict(ed2FightHero);

    public static HeroData?[] actPower => GetDatasFromLocalDict(ed3FightHero);

    public static HeroData?[] actAgile => GetDatasFromLocalDict(ed4FightHero);

    public static HeroData?[] actIntel => GetDatasFromLocalDict(ed5FightHero);
}
