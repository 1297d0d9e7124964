using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Knows which skills of its unit are ready, and casts them.</summary>
public partial class AISkillHandler : Component
{
    private readonly float[] skillCd = new float[5];

    public CharacterState thisCs { get; protected set; } = null!;

    /// <summary>Loads skills into their places.</summary>
    public virtual void SetSkills(List<long> skills, List<float>? startCD) => NotYet.Built("AISkillHandler.SetSkills");

    /// <summary>Seconds left by place; place 0 is the restore.</summary>
    public float[] GetSkillCd() => skillCd;

    public void SetRestore(float cdTimer) => NotYet.Built("AISkillHandler.SetRestore");

    /// <summary>Casts a ready skill, or walks up to cast it: true when it did one of them.</summary>
    public virtual bool NormalAISkill(Comparison<SkillNode>? usePriority, Predicate<SkillNode>? filter, float restoreHpRate) =>
        NotYet.Built("AISkillHandler.NormalAISkill", false);

    /// <summary>A plain blow at a target, or at whom the unit is after.</summary>
    public virtual void NormalAttack(CharacterState? target = null) => NotYet.Built("AISkillHandler.NormalAttack");

    public void ForcedUseSkill(SkillNode skillnode) => NotYet.Built("AISkillHandler.ForcedUseSkill");
}
