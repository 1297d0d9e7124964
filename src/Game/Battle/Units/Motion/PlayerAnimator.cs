/*
 * Plays a unit's movements on its animator and notes beside them what the unit counts as doing.
 * Run, Hit, Prepare and their like start the movement, mostly through the base class, and then
 * write a SkillStatus into cs.mCurSkillStatus. Blows and skills reach that same field through
 * SetSkillIndex, so whoever writes last decides the status. PlayAnimation takes another way: it
 * looks up a state's name by number, fades to it directly and leaves the status as it was.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>The movements that the game names by number.</summary>
public enum ANIM_INDEX
{
    /// <summary>
    /// Unnumbered names count on from the one before, so IDLE is 0, SUMMON 6 and ATT05 15.
    /// PlayAnimation hands these values to the animator, so a name put in between shifts what its
    /// parameter receives.
    /// </summary>
    NONE = -1, TRANSLATED = -1, IDLE, RUN, PREPARE, HIT, DOWN, DEAD, SUMMON,
    ATT = 10, ATT01, ATT02, ATT03, ATT04, ATT05,
    SKILL01 = 21, SKILL02, SKILL03, SKILL04, SKILL05,
    INIT = 30,
}

/// <summary>Names of the states behind the numbers.</summary>
public static class AnimatorHelper
{
    /// <summary>
    /// These names carry their layer, as in Base.Attack1, whereas StepOf compares bare state names
    /// such as Attack1.
    /// </summary>
    public static string att = "Base.Attack", att01 = "Base.Attack1", att02 = "Base.Attack2", att03 = "Base.Attack3",
        att04 = "Base.Attack4", att05 = "Base.Attack5", skill01 = "Base.Skill1", skill02 = "Base.Skill2", skill03 = "Base.Skill3",
        skill04 = "Base.Skill4", skill05 = "Base.Skill5", skill06 = "Base.Skill6", idleString = "Base.Idle", runString = "Base.Run",
        prepareString = "Base.Prepare", hitString = "Base.Hit", deadString = "Base.Die", downString = "Base.Down",
        summonString = "Base.Summon", initString = "Base.Init";

    /// <summary>None for numbers without a state.</summary>
    public static string? GetAnimationName(ANIM_INDEX index) => index switch
    {
        ANIM_INDEX.IDLE => idleString,
        ANIM_INDEX.RUN => runString,
        ANIM_INDEX.PREPARE => prepareString,
        ANIM_INDEX.HIT => hitString,
        ANIM_INDEX.DOWN => downString,
        ANIM_INDEX.DEAD => deadString,
        ANIM_INDEX.SUMMON => summonString,
        ANIM_INDEX.ATT => att,
        ANIM_INDEX.ATT01 => att01,
        ANIM_INDEX.ATT02 => att02,
        ANIM_INDEX.ATT03 => att03,
        ANIM_INDEX.ATT04 => att04,
        ANIM_INDEX.ATT05 => att05,
        ANIM_INDEX.SKILL01 => skill01,
        ANIM_INDEX.SKILL02 => skill02,
        ANIM_INDEX.SKILL03 => skill03,
        ANIM_INDEX.SKILL04 => skill04,
        ANIM_INDEX.INIT => initString,
        _ => null,
    };

    /// <summary>The state is played, not being left, and has come so far.</summary>
    public static bool ShouldPlayNextAnimation(Animator? ani, ANIM_INDEX current, float normalized) =>
        ani != null && GetAnimationName(current) is { } name && !ani.IsInTransition() && ani.Current().Is(name)
        && ani.Current().NormalizedTime >= normalized;
}

/// <summary>A unit's movements, with what it is doing kept up to date for the rules.</summary>
public abstract partial class PlayerAnimator : MonsterAnimator
{
    private const float FadeSeconds = 0.2f;

    public override void Gather()
    {
        base.Gather();
        SetCurCharacterStateStatus(SkillStatus.gather);
    }

    public override void EndGather()
    {
        base.EndGather();
        // 13 has no case of its own in SetSkillIndex, so it falls through to idle.
        SetSkillIndex(13);
    }

    public override void Run()
    {
        PlayRunMusic(true);
        RandomPlayDialogMusic(mRunDlgRatio);
        base.Run();
        SetCurCharacterStateStatus(SkillStatus.run);
    }

    public override void DieToPrepare()
    {
        base.DieToPrepare();
        SetCurCharacterStateStatus(SkillStatus.prepare);
    }

    public override void Prepare(bool isChangeIdle)
    {
        // The dead keep their status; DieToPrepare makes no such check of its own.
        if (cs.isDie)
            return;
        base.Prepare(isChangeIdle);
        SetCurCharacterStateStatus(SkillStatus.prepare);
    }

    /// <summary>
    /// The status changes even when there is no animator to show the hit.
    /// </summary>
    public override void Hit()
    {
        if (ani != null)
            ani.SetTrigger("Hit");
        SetCurCharacterStateStatus(SkillStatus.hit);
    }

    public virtual void PlayAnimation(ANIM_INDEX index)
    {
        // CrossFade is given the fade as a share of the present state's length: at 0.8 seconds,
        // 0.2 becomes 0.25. A length of zero would divide to infinity, so the bare 0.2 is used
        // then.
        var length = ani == null ? 1 : ani.Current().Length;
        PlayAnimation(index, length == 0 ? FadeSeconds : FadeSeconds / length, 0);
    }

    /// <summary>
    /// Standing, running and readiness give way at once, and death never does. Anything else must
    /// have played 95 percent with no transition under way, so without an animator the answer is
    /// false.
    /// </summary>
    public virtual bool ShouldPlayNextAnimation(ANIM_INDEX current) =>
        current is ANIM_INDEX.IDLE or ANIM_INDEX.RUN or ANIM_INDEX.PREPARE
        || (current != ANIM_INDEX.DEAD && AnimatorHelper.ShouldPlayNextAnimation(ani, current, 0.95f));

    public virtual void PlayAnimation(ANIM_INDEX index, float translationDuration, float normalizedTime)
    {
        if (ani == null)
            return;
        ani.CrossFade(AnimatorHelper.GetAnimationName(index), translationDuration, -1, normalizedTime);
        ani.SetInt(CURRENT_ANIMATION, (int)index);
    }

    public void SetCurCharacterStateStatus(SkillStatus skillStatus) => cs.mCurSkillStatus = skillStatus;

    /// <summary>
    /// Skills and blows are counted on from skill1 and attack1, so those SkillStatus members must
    /// stay consecutive. The first blow arrives as 1 + AfterSkills = 5 and gives attack1; 202, a
    /// later segment, still counts as skill2.
    /// </summary>
    public void SetSkillIndex(int index) => SetCurCharacterStateStatus(index switch
    {
        >= 1 and <= 4 => SkillStatus.skill1 + index - 1,
        >= 5 and <= 8 => SkillStatus.attack1 + index - 5,
        9 => SkillStatus.run,
        10 => SkillStatus.hit,
        11 => SkillStatus.prepare,
        12 => SkillStatus.gather,
        202 => SkillStatus.skill2,
        402 => SkillStatus.skill4,
        _ => SkillStatus.idle,
    });
}
