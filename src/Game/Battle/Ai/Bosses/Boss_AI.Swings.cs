using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// Up to 3-9 a guest's plain blow at whoever steers is to be feared, and to be seen: he draws himself up, all of him glows, the ground where one stands is red, and then it comes down there
// (HeroTeamScene.Costs says what that takes). One steps off it and he strikes the air, or a skill breaks it off: either way it is one's own turn for a moment.
public partial class Boss_AI
{
    /// <summary>So long he draws back at least, and so long it takes at least until one sees his blow begin.</summary>
    private const float DrawSeconds = 0.55f, Begins = 0.2f;

    /// <summary>So long the ground is red before it, and so far around the hero.</summary>
    private const float SwingShown = 1.1f, SwingWide = 1;

    /// <summary>Their bodies keep him so far from where he would reach them: from there he strikes, too, or he would stand there for ever.</summary>
    private const float Short = 0.1f;

    /// <summary>It takes a moment until the movement begins.</summary>
    private const float Sets = 0.14f;

    /// <summary>From one blow to the next, and after one that came to nothing; the very first guest always takes as long.</summary>
    private const float BetweenSwings = 1.3f, AfterMiss = 2.4f;

    /// <summary>He is there so long after he has set off, and so much his arm reaches.</summary>
    private const float LungeSeconds = 0.16f, Arm = 0.6f;

    /// <summary>His face shows through it, and his outline.</summary>
    private const float Hottest = 0.5f;
    private static readonly Vector3 Hot = new(1, 0.2f, 0.05f);

    private float drawsUntil, swingsSince, swingsAgainAt;
    private bool hasStruck, isLanding;
    private EffectBossWarn? swingMark;

    /// <summary>He is about to strike the player's hero, and one can still do something about it.</summary>
    public bool IsDrawingBack => drawsUntil > 0;

    /// <summary>His blow has begun, and costs whom it meets.</summary>
    internal bool IsSwinging => swingsSince > 0;

    /// <summary>Whoever stands before him will be struck, or has just been missed.</summary>
    public bool IsThreatening => IsDrawingBack || IsSwinging && !hasStruck && !HasLanded;

    private bool HasLanded => Time.Seconds > swingsSince + Begins && GetComponent<LogicAnimatorSystem>().Alive()?.HasLanded($"Attack{thisCs.mCurSkillStatus - SkillStatus.attack1 + 1}") != false;

    private bool HasSwings => StoryRules.IsPlayed && !HasWard;

    /// <summary>He has come for whoever steers: friends don't keep him busy.</summary>
    internal CharacterState? Prey => (HasSwings || Global.isFightGuide) && CharacterManager.Steered is { Invisible: false, Invincible: false } hero && hero.IsStanding() ? hero : null;

    /// <summary>True while he doesn't strike plainly: he draws back, or waits for his next blow.</summary>
    internal bool TakesHisTime()
    {
        if (!HasSwings || Prey is not { } hero)
            return false;
        if (IsDrawingBack)
        {
            aiSkillHandler.Stand(false);
            if (Time.Seconds >= drawsUntil && aiSkillHandler.CanAttack())
                Swing();
            return true;
        }

        if (!BattleUtil.ReachPos(thisCs, hero, thisCs.AttackRange + GameLibrary.GetExtendDis(hero) + Short))
            return false;
        aiSkillHandler.Stand(false);
        if (IsSwinging || AwaitsRound || Time.Seconds < swingsAgainAt || IsMarking || !EffectBossWarn.MayAim || !aiSkillHandler.CanAttack())
            return true;
        var lands = Sets + (GetComponent<LogicAnimatorSystem>().Alive()?.LandsAfter("Attack1") ?? 0);
        drawsUntil = Time.Seconds + MathF.Max(DrawSeconds, SwingShown - lands);
        hasStruck = false;
        MarkSwing(hero, drawsUntil + lands - Time.Seconds);
        thisCs.pm!.RotateTo(hero.Object.Position);
        return true;
    }

    private void MarkSwing(CharacterState hero, float seconds)
    {
        if (AISkillHandler.GetNode(Circle) is not { } row)
            return;
        ground = ground.Alive() ?? new SceneObject("Marks", EffectManager.EffectNip);
        swingMark = swingMark.Alive() ?? ground.AddComponent<EffectBossWarn>();
        swingMark.Init(row, thisCs, hero.Object.Position, seconds, lands: LandSwing, size: new Vector2(SwingWide));
        CallLater(Lunge, seconds - LungeSeconds);
    }

    /// <summary>Wherever he has drawn back, one sees him come down where it is red.</summary>
    private void Lunge()
    {
        const float flat = 0.12f;
        if (thisCs.isDie || swingMark.Alive() is not { IsFree: false } mark || CharacterManager.Steered is not { } hero || GetComponent<ModelRenderer>() is not { } body)
            return;
        var way = BattleUtil.Flat((mark.Meets(hero) && hero.GetComponent<ModelRenderer>() is { } met ? met.Foot : mark.Middle.From) - body.Foot);
        if (way.Length() - Bodies.RoomBetween(thisCs, hero) - Arm is > 0 and var far)
            body.Stagger(Vector3.Normalize(way) * far, 0, flat);
    }

    /// <summary>His blow falls as the red comes down, on whoever steers and stands there, whatever his arm is about.</summary>
    private void LandSwing(EffectBossWarn mark)
    {
        if (thisCs.isDie || CharacterManager.Steered is not { isDie: false } hero || !mark.Meets(hero) || GetComponent<LogicAnimatorSystem>().Alive()?.GetSkillNodeByState("Attack1") is not { } blow)
            return;
        CharacterData? worth = null;
        GameLibrary.SetSkillDamageCharaData(ref worth, blow, thisCs);
        isLanding = true;
        hero.HitBy(blow, thisCs, worth!, false, true);
        isLanding = false;
    }

    /// <summary>None of his plain blows meets whoever steers but as its red comes down.</summary>
    internal bool MissesSteered => StoryRules.IsPlayed && !isLanding;

    private void Swing()
    {
        (drawsUntil, swingsSince) = (0, Time.Seconds);
        thisCs.pm!.ContinuousAttack();
    }

    /// <summary>Once a frame: one sees it coming, and what has become of it.</summary>
    private void FollowSwing()
    {
        if (IsDrawingBack && (!HasSwings || IsAway || IsResting || IsMarking || !GameLibrary.CanControlSwitch(thisCs.pm)))
        {
            drawsUntil = 0;
            swingMark.Alive()?.Cancel();
        }

        if (IsThreatening)
            thisCs.Dye(Hot, Math.Clamp(Hottest - (drawsUntil - Time.Seconds), 0.25f, Hottest));

        if (!IsSwinging || Time.Seconds < swingsSince + Begins || thisCs.mCurSkillStatus is >= SkillStatus.attack1 and <= SkillStatus.attack4)
            return;
        var hasMissed = !hasStruck && CharacterManager.Steered is { isDie: false } && CharacterManager.SteppedAt > swingsSince - DrawSeconds;
        (swingsSince, swingsAgainAt) = (0, Time.Seconds + (hasMissed || StoryRules.IsFirstLevel ? AfterMiss : BetweenSwings));
        if (!hasMissed)
            return;
        Thank(CharacterManager.Steered!);
    }

    /// <summary>His blow has met the player's hero: true the first time.</summary>
    internal bool Lands()
    {
        var isFirst = isLanding && !hasStruck;
        hasStruck = true;
        return isFirst;
    }

    /// <summary>A skill of the player's own meets him while the ground before him is red: nothing comes of it, however far his arm has got.</summary>
    private void BreakOff(CharacterState attacker)
    {
        if (swingMark.Alive() is not { IsFree: false } mark || attacker != CharacterManager.Steered || thisCs.LastBlow is not { site: > 0 })
            return;
        (drawsUntil, swingsAgainAt) = (0, Time.Seconds + AfterMiss);
        mark.Cancel();
        FightSounds.Tell("shield-breaks", thisCs);
    }
}
