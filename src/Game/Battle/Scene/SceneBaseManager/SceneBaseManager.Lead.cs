using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// The story wants to be played: whoever only stands and strikes soon has heavy hands, in every kind of level.
public partial class SceneBaseManager
{
    /// <summary>So many seconds of fighting without a skill or a step make hands heavy: their blows come so much more slowly, and count for so much.</summary>
    private const float LeadSeconds = 8, Heavy = 80, HeavySeconds = 1, BeforeFoes = 4;

    /// <summary>Beside somebody who only strikes friends are little more than company.</summary>
    protected const float Company = 0.05f;

    /// <summary>What the blows of heavy hands count.</summary>
    protected const float HeavyForce = 0.3f;

    /// <summary>Who is told that they only strike has done so: so many times since they last did anything else.</summary>
    private const int OnlyBlows = 6;

    private const float ReadsWhy = 5;

    private float unledTime, heavyAt, blowAt;
    private int blows;

    /// <summary>They have read it, or know that there are skills.</summary>
    private bool isTold;

    /// <summary>The player does more than strike, or looks on.</summary>
    protected bool isLed { get; private set; } = true;

    /// <summary>The player uses a skill.</summary>
    public void NoteSkill()
    {
        isTold = true;
        NoteLead();
    }

    private void NoteLead() => (unledTime, blows) = (0, 0);

    /// <summary>The player walks: that counts before a foe, once the fight has begun.</summary>
    public void NoteStep()
    {
        if (IsInFight && IsStepWorth)
            NoteLead();
    }

    protected virtual bool IsInFight => true;

    protected virtual bool IsStepWorth => IsBeforeFoes;

    internal bool HasHeavyHands => OwnForce < 1;

    /// <summary>What the steered hero's blows count.</summary>
    internal float OwnForce => isLed || !StoryRules.MustLead ? 1 : HeavyForce;

    /// <summary>A held blow isn't all that is asked for now: ground is red at their feet, they are wanted somewhere, have to walk on, or learn a skill. Nor is it while one sees what has come of a crowd's joke.</summary>
    public bool AsksForMore => Sight is { IsAnsweredNow: true } || StoryRules.MustLead && !IsBeforeFoes || Errand != null && ToStrike == null || IsAskedToWalk || CharacterManager.Taught != 0
        || CharacterManager.Steered is { } hero && EffectBossWarn.IsMarkedFor(hero, hero.Object.Position, EffectBossWarn.Foot, isSeen: true);

    /// <summary>Only so many seconds are left in which to begin.</summary>
    protected void ExpectLead(float seconds) => unledTime = Math.Max(unledTime, LeadSeconds - seconds);

    /// <summary>The player has begun to lead, or no longer does.</summary>
    protected virtual void OnLead()
    {
        if (CharacterManager.playerCS.Alive() is { } hero)
            hero.Force = (OwnForce, OwnForce);
    }

    /// <summary>Those who march along do no more than friends beside somebody who only strikes.</summary>
    private void ShareLead()
    {
        OnLead();
        var force = isLed || !StoryRules.MustLead ? 1 : Company;
        foreach (var unit in agents)
        {
            if (unit != null && unit.state == Modestatus.Monster && unit.groupIndex == CharacterManager.playerGroupIndex)
                unit.Force = (force, force);
        }
    }

    /// <summary>While a guest plays his own game nothing counts, and no hands are slow: it may well ask for nothing but blows.</summary>
    protected void LookForLead()
    {
        if (GameLibrary.autoMode || AsksForBlows)
            NoteLead(); // nobody's hands grow heavy from what they are asked for
        else if (SteeringKeys.Way != Vector2.Zero)
            NoteStep();
        else if (GuestsMind is not { IsAway: true } && (IsBeforeFoes || IsInFight && IsStriking))
            unledTime += Time.Delta;
        if (isLed != unledTime < LeadSeconds)
        {
            isLed = !isLed;
            ShareLead();
        }

        if (CharacterManager.Steered?.pm is { } own && own.BlowAt != blowAt)
            (blowAt, blows) = (own.BlowAt, blows + 1);
        if (!isLed && StoryRules.MustLead && !isTold && blows >= OnlyBlows && WantsSkill)
        {
            isTold = true;
            DeedLine.Begin(new ShortDeed(TI18N.GetLang("HeavyArms"), ReadsWhy, () => !isFinish, isDone: () => isLed, works: () => WantsSkill, takesBlows: false));
        }

        if (isLed || !StoryRules.MustLead || GuestIsAtTrick || CharacterManager.Steered is not { } hero || Time.Seconds < heavyAt + HeavySeconds / 2)
            return;
        heavyAt = Time.Seconds;
        ShareLead(); // whoever has just come back, too
        SkillBuffManager.GetInst().AddBuffs(Heavy, (long)SkillBuffType.ReduceAtkSpeed, HeavySeconds, hero, null, null, 0, false);
    }

    /// <summary>One is ready, there is somebody for it, and nobody asks for blows or for steps.</summary>
    private bool WantsSkill => FightTouch.HasReadySkill && IsBeforeFoes && !AsksForBlows && !IsAskedToWalk;

    /// <summary>What there is to do is to strike.</summary>
    protected virtual bool AsksForBlows => Sight is { AsksForBlows: true };

    private static bool IsStriking => CharacterManager.Steered?.pm?.CheckPlayerSkillState() == true;

    private bool IsBeforeFoes => CharacterManager.playerCS.Alive() is { } hero && enemy.Exists(foe => foe.IsStanding() && BattleUtil.ReachPos(hero.Object.Position, foe.Object.Position, BeforeFoes));
}
