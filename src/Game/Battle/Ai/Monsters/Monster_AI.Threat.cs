using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// In the first two chapters no ordinary foe strikes whoever steers without having threatened: one at a time draws itself up, the ground before it is red, and there its blow comes down. Who steps off has
// it stumble, and its friends who stand there fall over; a skill or the last blow of a row comes first (OnCaught). What nobody has seen coming meets nobody.
public partial class Monster_AI
{
    /// <summary>So long the ground is red at least, and so long it draws back before one sees its blow begin. It takes a moment until the movement begins.</summary>
    private const float Warns = 0.75f, Draws = 0.3f, Sets = 0.14f;

    /// <summary>What is red reaches so far past the hero, and is never longer; of those who throw so wide around the hero.</summary>
    private const float Past = 0.5f, Longest = 2.2f, Spot = 0.75f;

    private const long Wedge = 306000044;

    /// <summary>From one threat to the next, whoever it is, and for how long one sees that it came to nothing.</summary>
    private const float BetweenThreats = 0.7f, Stumbles = 2;

    private float drawsUntil, threatLands = float.MinValue, stumblesUntil;
    private bool meetsHero;
    private EffectBossWarn? threat;

    /// <summary>It has missed, and any blow sends it flying.</summary>
    internal bool HasStumbled => Time.Seconds < stumblesUntil;

    /// <summary>Once it has had a go at them.</summary>
    internal bool HasThreatened { get; private set; }

    private bool IsDrawingBack => drawsUntil > 0;

    private bool Warned => StoryRules.FoesThreaten && thisCs.groupIndex != CharacterManager.playerGroupIndex && !BattleKind.Running.HasWard && !BattleUtil.IsBoss(thisCs.CharData);

    /// <summary>Nothing meets the player's hero but on red ground.</summary>
    internal bool Misses(CharacterState hero) => Warned && (threat.Alive() is not { } mark || Time.Seconds > threatLands + Stumbles || !(mark.IsFree ? meetsHero : mark.Meets(hero)));

    /// <summary>Comes up to them and strikes; whoever steers sees it first.</summary>
    private void Strike()
    {
        if (targetCs.Alive() is not { } hero || hero != CharacterManager.Steered || !Warned || !BattleUtil.ReachPos(thisCs, hero, thisCs.AttackRange + GameLibrary.GetExtendDis(hero)))
        {
            aiSkillHandler.NormalAttack();
            return;
        }

        aiSkillHandler.Stand(false);
        if (Team is not { } battle || !battle.MayThreaten || !aiSkillHandler.CanAttack() || !BattleUtil.IsInView(Object.Position))
            return;
        var row = GetComponent<LogicAnimatorSystem>().Alive()?.GetSkillNodeByState("Attack1");
        var way = BattleUtil.Flat(hero.Object.Position - Object.Position);
        var flies = thisCs.IsShooter && row is { flight_speed: > 0 and var speed } ? way.Length() / speed : 0;
        var lands = Sets + (GetComponent<LogicAnimatorSystem>().Alive()?.LandsAfter("Attack1") ?? 0) + flies;
        drawsUntil = Time.Seconds + MathF.Max(Draws, Warns - lands);
        threatLands = drawsUntil + lands;
        battle.NoteThreat(threatLands + BetweenThreats);
        HasThreatened = true;
        meetsHero = false;
        threat = threat.Alive() ?? new SceneObject("Marks", EffectManager.EffectNip).AddComponent<EffectBossWarn>();
        threat.Init(AISkillHandler.GetNode(thisCs.IsShooter ? Boss_AI.Circle : Wedge)!, thisCs, thisCs.IsShooter ? hero.Object.Position : Object.Position, threatLands - Time.Seconds, Maths.Bearing(way),
            LandThreat, new Vector2(thisCs.IsShooter ? Spot : Math.Min(way.Length() + Past, Longest)));
        thisCs.pm!.RotateTo(hero.Object.Position);
    }

    private void LandThreat(EffectBossWarn mark)
    {
        meetsHero = CharacterManager.Steered is { } hero && mark.Meets(hero);
        if (meetsHero || thisCs.isDie || CharacterManager.Steered is not { isDie: false } missed)
            return;
        EndTurn();
        Tumble.OnMark(thisCs, mark);
        stumblesUntil = Time.Seconds + Stumbles;
        thisCs.AddStatesOf(HasMissed, missed);
        FirstTimes.Learn(StepAway);
    }

    /// <summary>Once a frame. Tells whether it has no time for anything else.</summary>
    private bool FollowThreat()
    {
        if (threat.Alive() is not { IsFree: false } mark)
        {
            drawsUntil = 0;
            return false;
        }

        if (thisCs.isDie || !GameLibrary.CanControlSwitch(thisCs.pm) || HomeBell.IsDance || !Warned)
        {
            drawsUntil = 0;
            mark.Cancel();
            return false;
        }

        thisCs.Dye(Hot, 0.5f);
        foreach (var skin in thisCs.GetSkins())
            skin.Alive()?.WindUp(thisCs.IsShooter ? Blow.Throw : Blow.Slam, Object.Forward, threatLands);
        if (IsDrawingBack && Time.Seconds >= drawsUntil)
        {
            drawsUntil = 0;
            thisCs.pm!.ContinuousAttack();
        }

        return true;
    }
}
