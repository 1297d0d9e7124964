using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// What careful hands are worth: a foe whose marked blow the steered hero has just left, or who is held while he prepares one, has a tender spot for
/// a moment, and everybody's blows hurt him more. Nobody looks for that on auto.
/// </summary>
[PerScene]
internal static class Openings
{
    private const float Share = 50, Seconds = 5;

    /// <summary>Several marks that come down together are told as one.</summary>
    private const float Together = 0.5f;

    private static float told;

    /// <summary>The hero in the player's own hands.</summary>
    public static CharacterState? Steered => CharacterManager.playerCS.Alive() is { isDie: false, pm.isAutoMode: false } hero ? hero : null;

    /// <summary>The blow came down where the hero had been.</summary>
    public static void Dodged(CharacterState? foe, CharacterState hero)
    {
        if (foe == null || foe.isDie)
            return;
        Open(foe, hero);
        if (Time.Seconds < told + Together)
            return;
        told = Time.Seconds;
        hero.Hp(0, HUDType.Miss, true, null, false);
        FightSounds.Tell("missed", hero);
    }

    /// <summary>A skill that holds others has reached somebody who was preparing a blow. Bosses can't be held, but it costs them their guard.</summary>
    public static void Disturbed(CharacterState foe, CharacterState? by, SkillNode skill)
    {
        if (Steered is { } hero && (by.Alive()?.Master.Alive() ?? by) == hero && skill.IsControl()
            && EffectBossWarn.Shown.Any(mark => mark.IsOf(foe)))
            Open(foe, hero);
    }

    /// <summary>The player has brought about what a foe didn't expect.</summary>
    /// <param name="seconds">How long it leaves them dazed.</param>
    public static void Surprise(CharacterState foe, CharacterState hero, float seconds = 0)
    {
        if (seconds > 0)
            SkillBuffManager.GetInst().AddBuffs(0, (long)SkillBuffType.Dizzy, seconds, foe, hero, null, 1, true);
        Open(foe, hero);
    }

    private static void Open(CharacterState foe, CharacterState hero) => SkillBuffManager.GetInst()
        .AddBuffs(Share, (long)SkillBuffType.WoundDeeper, Seconds, foe, hero, null, 1, true);
}
