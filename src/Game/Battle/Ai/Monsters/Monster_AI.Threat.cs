using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// In the first two chapters no ordinary foe strikes whoever steers without having threatened: one at a time draws itself up, the ground before it is red, and there its blow comes down. Who steps off has
// it stumble, and its friends who stand there fall over; a skill or the last blow of a row comes first (OnCaught). What nobody has seen coming meets nobody.
public partial class Monster_AI
{
    /// <summary>So long the ground is red at least, and so long it draws back before one sees its blow begin. It takes a moment until the movement begins.</summary>
    private const float Warns = 0.75f, Draws = 0.3f, Sets = 0.14f;

    private const string Plain = "Attack1";

    /// <summary>It is red around the hero, so wide, and so much nearer to whose blow it is.</summary>
    private const float Spot = 0.85f, Nearer = 0.25f;

    /// <summary>From one threat to the next, whoever it is, and for who meets red ground for the first time.</summary>
    private const float BetweenThreats = 0.6f, BetweenFirst = 1.8f;

    /// <summary>What is thrown is so wide, flies so high and for so long, bounces so far aside, or whoever stands there would stand in it, and lies there for a moment.</summary>
    private const float ThrownWide = 0.55f, ThrownHigh = 1.3f, InAir = 0.6f, Bounces = 0.9f, BounceHigh = 0.5f, BounceSeconds = 0.3f, LiesFor = 1;

    /// <summary>Whoever is struck has it back in so many seconds: it comes down on nobody.</summary>
    private const float ComesBack = 0.4f;

    /// <summary>Whoever hasn't had a go at them yet keeps so much of their health for one.</summary>
    private const float KeptForGo = 0.08f;

    private float drawsUntil, threatLands;
    private bool hasThreatened, isLanding;
    private EffectBossWarn? threat;
    private SceneObject? thrown;

    private bool IsDrawingBack => drawsUntil > 0;

    private bool IsThreatening => threat.Alive() is { IsFree: false };

    private bool Warned => StoryRules.FoesThreaten && thisCs.groupIndex != CharacterManager.playerGroupIndex && !BattleUtil.IsBoss(thisCs.CharData);

    /// <summary>No plain blow meets the player's hero but where the ground was red for it.</summary>
    internal bool IsUnannounced => Warned && !isLanding;

    /// <summary>Comes up to them and strikes; whoever steers sees it first.</summary>
    private void Strike()
    {
        if (targetCs.Alive() is not { } hero || hero != CharacterManager.Steered || !Warned || !IsWithinReach(hero))
        {
            aiSkillHandler.NormalAttack();
            return;
        }

        aiSkillHandler.Stand(false);
        if (aiSkillHandler.CanAttack() && MayThreaten)
            Threaten(hero);
    }

    private bool MayThreaten => Team is { MayThreaten: true } && BattleUtil.IsInView(Object.Position);

    private bool IsWithinReach(CharacterState hero) => BattleUtil.ReachPos(thisCs, hero, thisCs.AttackRange + GameLibrary.GetExtendDis(hero));

    private void Threaten(CharacterState hero)
    {
        var moves = GetComponent<LogicAnimatorSystem>()!;
        var way = BattleUtil.Flat(hero.Object.Position - Object.Position);
        var flies = thisCs.IsShooter && moves.GetSkillNodeByState(Plain) is { flight_speed: > 0 and var speed } ? way.Length() / speed : 0;
        var lands = Sets + moves.LandsAfter(Plain) + flies;
        drawsUntil = Time.Seconds + MathF.Max(Draws, Warns - lands);
        threatLands = drawsUntil + lands;
        hasThreatened = true;
        Team!.NoteThreat(threatLands + (Team.IsLesson ? BetweenFirst : BetweenThreats));
        threat = threat.Alive() ?? new SceneObject("Marks", EffectManager.EffectNip).AddComponent<EffectBossWarn>();
        var place = hero.Object.Position - way * Math.Min(1, Nearer / MathF.Max(way.Length(), 0.01f));
        threat.Init(AISkillHandler.GetNode(Boss_AI.Circle)!, thisCs, place, threatLands - Time.Seconds, lands: LandThreat, size: new Vector2(Spot));
        thisCs.pm!.RotateTo(hero.Object.Position);
        if (thisCs.IsShooter)
            CallLater(() => Throw(place), threatLands - Time.Seconds - InAir);
    }

    /// <summary>Whoever strikes from afar throws what they have with them: one sees it come, and where it lands, also if nobody stands there any more.</summary>
    private void Throw(Vector3 place)
    {
        if (!IsThreatening || GetComponent<ModelRenderer>().Alive() is not { } body || Spill.ThingOf(body, ThrownWide) is not var (looks, size))
            return;
        var thing = thrown = new SceneObject("Thrown", SceneBaseManager.instance!.Object) { Position = body.Face, LocalScale = new Vector3(size) }.LookLike(looks.Name);
        var aside = place + Object.Right * Bounces;
        Tossed.Begin(thing, () => place, ThrownHigh, InAir, 1, () =>
        {
            thrown = null;
            Rolling.Dust(place);
            Tossed.Begin(thing, () => aside, BounceHigh, BounceSeconds, 1, () => thing.Destroy(LiesFor));
        });
    }

    /// <summary>Nobody falls to plain blows as a mere target: whoever has never threatened does so now, if nobody else does, unless they are at what is guarded: that was their go. Meanwhile the last blow of a row, and any skill, comes first. Where blows are counted (<see cref="CharacterState.Heeds"/>) each counts at once.</summary>
    /// <returns>How much health is left to them.</returns>
    internal int LeftFor(SkillNode? blow)
    {
        if (!Warned || thisCs.Heeds != null || CharacterManager.Steered is not { isDie: false } hero || blow is not { site: 0 } || IsThreatening && blow.IsLastOfRow)
            return 0;
        if (!IsThreatening)
        {
            if (hasThreatened || targetCs.Alive() is { state: Modestatus.Tower } || thisCs.Rificule || thisCs.Keeps > 0 || HasPost || Team is not { Sight: null } || !MayThreaten || !IsWithinReach(hero) || !GameLibrary.CanControlSwitch(thisCs.pm))
                return 0;
            TakeTarget(hero);
            Threaten(hero);
        }

        return (int)(KeptForGo * thisCs.maxHp);
    }

    private void LandThreat(EffectBossWarn mark)
    {
        if (thisCs.isDie || CharacterManager.Steered is not { isDie: false } hero)
            return;
        EndTurn();
        if (mark.Meets(hero) && GetComponent<LogicAnimatorSystem>().Alive()?.GetSkillNodeByState(Plain) is { } blow)
        {
            CharacterData? worth = null;
            GameLibrary.SetSkillDamageCharaData(ref worth, blow, thisCs);
            isLanding = true;
            hero.HitBy(blow, thisCs, worth!, false, true);
            isLanding = false;
            return;
        }

        Tumble.OnMark(thisCs, mark);
        LieOpen(hero);
        FirstTimes.Learn(StepAway);
    }

    /// <summary>Once a frame. Tells whether it has no time for anything else.</summary>
    private bool FollowThreat()
    {
        if (!IsThreatening)
        {
            drawsUntil = 0;
            return false;
        }

        if (thisCs.isDie || thisCs.Rificule || !GameLibrary.CanControlSwitch(thisCs.pm) || HomeBell.IsDance || !Warned)
        {
            drawsUntil = 0;
            threat!.Cancel();
            if (thrown.Alive() is { } thing)
                Tossed.Begin(thing, () => ThirdCamera.FootOf(Object), ThrownHigh, ComesBack, 1, () => thing.Destroy());
            thrown = null;
            return false;
        }

        if (IsDrawingBack && Time.Seconds >= drawsUntil)
        {
            drawsUntil = 0;
            thisCs.pm!.ContinuousAttack();
        }

        return true;
    }
}
