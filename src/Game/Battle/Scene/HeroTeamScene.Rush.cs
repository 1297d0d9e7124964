using Harbour.Engine;

namespace Harbour.Game;

// In the first two chapters somebody comes for a player who strikes from afar (Monster_AI.Rush), and from 1-4 on for whoever stands in their midst and is asked for nothing but blows. Nobody does so on auto, in 1-1, nor before a guest of the first chapter.
public abstract partial class HeroTeamScene
{
    /// <summary>So often, and first so long after somebody is there who can. In their midst one is asked for nothing but blows for so long before.</summary>
    private const float BetweenRushes = 3.5f, FirstRush = 1.5f, Dull = 1.5f;

    /// <summary>From how near and how far they come, and with how much health a hero is spared who has stepped off the last one.</summary>
    private const float RunUp = 1.1f, RushesFrom = 7, Spared = 0.55f;

    private float nextRush, askedAt;
    private string? lastRush;

    /// <summary>They have something else in mind.</summary>
    internal virtual bool HasCrowdAct => false;

    private void SendSomebody()
    {
        if (AsksForMore)
            askedAt = Time.Seconds;
        if (!HasCompany || StoryRules.IsFirstLevel || HasCrowdAct || isTaskDialoging || Steered is not { isDie: false } hero || hero.hpPercent < Spared && !HasOnlyStood || !hero.IsShooter && (!StoryRules.MustLead || Time.Seconds < askedAt + Dull) || HasGuestCome && !StoryRules.GuestsAreBold)
            return;
        var runner = enemy.Where(foe => foe.Alive() is { isDie: false, state: Modestatus.Monster } && Approach.IsFor(foe) && foe.GetComponent<Monster_AI>() is { HasPost: false } && BattleUtil.ReachPos(foe, hero, RushesFrom) && !BattleUtil.ReachPos(foe, hero, RunUp)
                && GameLibrary.CanControlSwitch(foe.pm) && foe.mCurSkillStatus is < SkillStatus.attack1 or > SkillStatus.skill4 && BattleUtil.IsInView(foe.Object.Position))
            .OrderBy(foe => foe.GetMobaName() == lastRush).ThenByDescending(static foe => foe.currentHp).FirstOrDefault(); // not always the same kind
        if (runner == null)
            nextRush = Math.Max(nextRush, Time.Seconds + FirstRush);
        if (runner == null || Time.Seconds < nextRush)
            return;
        NoteThreat(Time.Seconds + FirstRush); // all others wait for that
        if (!EffectBossWarn.MayAim)
            return;
        nextRush = Time.Seconds + BetweenRushes;
        lastRush = runner.GetMobaName();
        runner.GetComponent<Monster_AI>().Alive()?.RushAt(hero);
    }
}
