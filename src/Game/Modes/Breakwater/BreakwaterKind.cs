/*
 * Answers for the endless trial where it differs from other team battles: its texts, the line-up,
 * the health heroes bring along and the monsters' mind.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Wave after wave, out of the sea.</summary>
public sealed class BreakwaterKind : TeamKind
{
    private const int Goal = 101870, Way = 40103;

    public override int ActsOf => Way;

    /// <summary>They are one wave among many.</summary>
    public override float GuestsLast => 0.62f;

    public override float? CareOnAuto => 0.35f;

    public override HeroData?[] LineUp => Global.endlessTrialFightTeam;

    public override int? HealthLeft(HeroData hero) => hero.currentHp > 0 ? (int)hero.currentHp : null;

    public override string? Sign => "zhanshenggengduo";

    /// <summary>
    /// SceneEndlessTrial.Welcome looks for this very component to give the monster its target.
    /// </summary>
    public override BasePlayerAI MindOfMonster(SceneObject monster, bool isFixed) =>
        monster.GetOrAddComponent<EndlessTrialMonsterAI>();

    public override string? GoalOf(SceneNode? level) => TI18N.GetLang(Goal);
}
