namespace Harbour.Game;

/// <summary>What a mode offers to the player's own hands: whoever does it in time catches foes unawares, and everybody's blows hurt them more for a moment.</summary>
internal static class Openings
{
    private const float Share = 50, Seconds = 5;

    /// <summary>The hero in the player's own hands; none on auto.</summary>
    public static CharacterState? Steered => CharacterManager.IsSteered && !GameLibrary.autoMode ? CharacterManager.playerCS : null;

    /// <summary>The player has brought about what a foe didn't expect.</summary>
    /// <param name="seconds">How long it leaves them dazed.</param>
    /// <param name="share">By how many per cent more everybody's blows hurt them.</param>
    public static void Surprise(CharacterState foe, CharacterState hero, float seconds = 0, float share = Share)
    {
        var buffs = SkillBuffManager.GetInst();
        if (seconds > 0)
            buffs.AddBuffs(0, (long)SkillBuffType.Dizzy, seconds, foe, hero, null, 1, true);
        buffs.AddBuffs(share, (long)SkillBuffType.WoundDeeper, Seconds, foe, hero, null, 1, true);
    }
}
