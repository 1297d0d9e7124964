namespace Harbour.Game;

// What the player has done for a hero between the fights is felt in those of the first three chapters, where time and shares of health would hide it.
public sealed partial class CharacterState
{
    /// <summary>Nobody is further from the others in a fight than this: whoever has never grown can still win by playing well.</summary>
    private const float Weakest = 0.6f, Frailest = 0.75f, Most = 2;

    /// <summary>Who is frail is in need sooner, but falls no sooner by a single blow: so much of all health is left.</summary>
    private const float InNeed = 0.22f;

    private (float Harder, float Longer)? growth;

    /// <summary>
    /// So many times as hard as somebody who has grown with the story this hero strikes, and so many times as long they last: what pages of growth promise in percent (<see cref="FightGain"/>) is
    /// as much here.
    /// </summary>
    internal (float Harder, float Longer) Growth => growth ??= Weigh();

    /// <summary>How much faster everything goes in a fight for who steers somebody so strong; 1 where that isn't shared out.</summary>
    internal static float Vigour => StoryRules.IsPlayed && CharacterManager.Steered is { } hero ? hero.Growth.Harder : 1;

    /// <summary>What a blow costs the player's hero, by how long they last. What was to leave somebody something does so.</summary>
    private int FeltBy(int count)
    {
        var felt = (int)MathF.Ceiling(count / Growth.Longer);
        return felt <= count || count >= currentHp ? felt : Math.Clamp(felt, count, Math.Max(count, currentHp - (int)(InNeed * maxHp)));
    }

    private (float Harder, float Longer) Weigh()
    {
        if (CharData is not HeroData { isUsual: false } hero || Tables.Row<SceneNode>(GameLibrary.dungeonId) is not { grown_lv: > 0 and var level })
            return (1, 1);
        var (own, usual) = (hero.Apart(), HeroData.WhoKeepsUp(hero.id, level).Apart());
        return (Math.Clamp(own.Strength / usual.Strength, Weakest, Most), Math.Clamp(own.Endurance / usual.Endurance, Frailest, Most));
    }
}
