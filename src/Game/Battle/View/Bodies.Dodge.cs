using Harbour.Engine;

namespace Harbour.Game;

// Getting off red ground is the most important move there is, and looks like one: low, off, over, and down on one's feet. So does the leap to whom a press is for.
public sealed partial class Bodies
{
    /// <summary>Over the shoulder with a skill that carries one along; with a leap on foot.</summary>
    private const string Tumbles = "tumble", Springs = "spring";

    /// <summary>On the way to whom a blow is for they draw back for it, flat over the ground.</summary>
    private const string Lunges = "lunge";

    /// <summary>For so long each of them belongs to the whole body: then whoever does something else has landed.</summary>
    private const float Tumbling = 0.7f, Springing = 0.4f;

    /// <summary>Whoever steps off it so soon before it comes down leaps: earlier there is no hurry.</summary>
    private const float InTheNick = 0.7f;

    private float dodgesUntil = float.MinValue;
    private bool wasOnRed, wasCharging, wasLeaping, wasLunging;

    private bool IsDodging => Time.Seconds < dodgesUntil;

    private void ShowDodge()
    {
        if (CharacterManager.Steered is not { isDie: false } hero || hero.GetComponent<ModelRenderer>() is not { } body)
        {
            (wasOnRed, wasCharging, wasLeaping, wasLunging) = (false, false, false, false);
            return;
        }

        var isOnRed = EffectBossWarn.IsMarkedFor(hero, hero.Object.Position, isSeen: true);
        var isCharging = hero.mCurSkillStatus is >= SkillStatus.skill1 and <= SkillStatus.skill4 && hero.mCurSkillNode is { IsWayOut: true, skill_type: SkillCastType.FrontSprintSkill or SkillCastType.FrontSprintSkill2 };
        var isLeaping = hero.pm is { IsLeaping: true } && hero.mCurSkillStatus == SkillStatus.run;
        var isLunging = hero.pm is { IsLunging: true } && hero.mCurSkillStatus == SkillStatus.run;
        if (isLunging && !wasLunging && !IsDodging)
            body.Do(Lunges, isLeap: true);
        else if (wasLunging && !isLunging)
            body.StopActing(Lunges);
        if (isCharging && !wasCharging && (isOnRed || hero.SavedUntil > Time.Seconds))
            Begin(Tumbles, Tumbling);
        else if (wasOnRed && !isOnRed && !IsDodging && hero.mCurSkillStatus == SkillStatus.run && IsAboutToLand(hero))
            Begin(Springs, Springing);
        else if (isLeaping && !wasLeaping)
            Begin(Springs, Springing);
        else if (!IsDodging && hero.mCurSkillStatus is SkillStatus.run or >= SkillStatus.attack1 and < SkillStatus.skill1)
            StopDodge(body);
        (wasOnRed, wasCharging, wasLeaping, wasLunging) = (isOnRed, isCharging, isLeaping, isLunging);

        void Begin(string how, float seconds)
        {
            if (body.Act(how))
                dodgesUntil = Time.Seconds + seconds;
        }
    }

    private static void StopDodge(ModelRenderer body)
    {
        body.StopActing(Tumbles);
        body.StopActing(Springs);
    }

    private static bool IsAboutToLand(CharacterState hero)
    {
        const float atEdge = 0.5f;
        foreach (var mark in EffectBossWarn.Shown)
        {
            if (mark.IsSeen && mark.Threatens(hero) && mark.Covers(hero.Object.Position, atEdge) && mark.Lands - Time.Seconds < InTheNick)
                return true;
        }

        return false;
    }
}
