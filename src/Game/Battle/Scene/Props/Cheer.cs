using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// A great skill that the player has kept for somebody's tender spot cheers the team on: everybody strikes harder for a while. Auto casts as skills get ready, and
/// gets nothing for it.
/// </summary>
internal static class Cheer
{
    /// <summary>The row that says what it gives.</summary>
    private const int Row = 306000004;
    public const int FirstGreatSkill = 3;
    private const float Great = 2;

    /// <summary>What a hero had let go before the player took over has landed by then.</summary>
    private const float Lands = 1;

    /// <summary>Whether this blow was such a skill.</summary>
    public static bool IsEarned(CharacterState struck, CharacterState? attacker) => struck.DamagePercent > 1 && IsSkill(struck, attacker, FirstGreatSkill);

    /// <summary>Whether it was a skill in the player's hand, this one or a greater.</summary>
    public static bool IsSkill(CharacterState struck, CharacterState? attacker, int first) =>
        struck.LastBlow is { } blow && blow.site >= first && CharacterManager.Steered is { } hero && hero == attacker && Time.Seconds > CharacterManager.instance!.TookOverAt + Lands;

    /// <summary>How much harder such a skill strikes itself: at the end of an ordinary level it is what ends the fight.</summary>
    public static float WorthOf(SkillNode skill, CharacterState struck, CharacterState? attacker) =>
        skill.site >= FirstGreatSkill && struck.DamagePercent > 1 && StoryRules.IsLaterOrdinary && BattleUtil.IsBoss(struck.CharData)
        && CharacterManager.Steered is { } hero && hero == attacker ? Great : 1;

    /// <returns>When it ends.</returns>
    public static float Give(CharacterState hero, IEnumerable<CharacterState> friends, float? seconds = null)
    {
        if (AISkillHandler.GetNode(Row) is not { add_state: [var cheer, ..], buff_add_time: [var usual, ..] } row)
            return 0;
        var (buffs, strength, lasts) = (SkillBuffManager.GetInst(), row.GetBuffBattleValue(0, hero.CharData!), seconds ?? usual);
        foreach (var friend in friends)
        {
            if (buffs.GetSkillBuffByCsAndBuffType(friend, cheer) is { } weaker && weaker.baseValue < strength)
                buffs.RemoveBuffFrom(weaker, friend); // a pet's, which would only last longer
            buffs.AddBuffs(strength, cheer, lasts, friend, null, null, 0, false);
        }

        return Time.Seconds + lasts;
    }
}
