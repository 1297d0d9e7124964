namespace Harbour.Game;

// What the player has done for a hero between the fights is felt in those of the first three chapters, where time and shares of health would hide it.
public sealed partial class CharacterState
{
    /// <summary>Nobody is further from the others in a fight than this: whoever has never grown can still win by playing well.</summary>
    private const float Weakest = 0.6f, Frailest = 0.75f, Most = 2;

    private (float Harder, float Longer)? growth;

    /// <summary>
    /// So many times as hard as somebody who has grown with the story this hero strikes, and so many times as long they last: what pages of growth promise in percent (<see cref="FightGain"/>) is
    /// as much here.
    /// </summary>
    internal (float Harder, float Longer) Growth => growth ??= Weigh();

    /// <summary>How much faster everything goes in a fight for who steers somebody so strong; 1 where that isn't shared out.</summary>
    internal static float Vigour => StoryRules.GuestsKeepTime && CharacterManager.Steered is { } hero ? hero.Growth.Harder : 1;

    private (float Harder, float Longer) Weigh()
    {
        if (CharData is not HeroData { isUsual: false } hero || Tables.Row<SceneNode>(GameLibrary.dungeonId) is not { grown_lv: > 0 and var level })
            return (1, 1);
        var (own, usual) = (hero.Apart(), HeroData.WhoKeepsUp(hero.id, level).Apart());
        return (Math.Clamp(own.Strength / usual.Strength, Weakest, Most), Math.Clamp(own.Endurance / usual.Endurance, Frailest, Most));
    }
}
