using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Makes the effects of one unit: what its strikes and spells become in the world.</summary>
public sealed partial class EffectEmission : Component
{
    /// <summary>What the latest cast became.</summary>
    public EffectTrackBase? et { get; set; }

    /// <summary>The row of a unit's movement: "attack1", "skill2", "skill202".</summary>
    public static SkillNode? GetSkillNodeByKey(string s, CharacterState attackerCS) =>
        NotYet.Built<SkillNode?>("EffectEmission.GetSkillNodeByKey", null);

    /// <summary>Casts the skill of a movement.</summary>
    /// <param name="emissionPoint">Where on the unit it begins; none for the unit itself.</param>
    public void PlayAttackEffect(string id, SceneObject? target, SceneObject? emissionPoint) =>
        NotYet.Built("EffectEmission.PlayAttackEffect");

    /// <summary>A blow arrives.</summary>
    public void HitAction(SkillNode effect, SceneObject? target) => NotYet.Built("EffectEmission.HitAction");

    /// <summary>Shows on its unit that it was hit.</summary>
    public void PlayHitEffect(SkillNode effect, CharacterState targetCs, CharacterState attackerCs) =>
        NotYet.Built("EffectEmission.PlayHitEffect");

    /// <summary>The flash at the weapon.</summary>
    public void PlaySpellEffect(string id) => NotYet.Built("EffectEmission.PlaySpellEffect");

    public void PlayDieEffect() => NotYet.Built("EffectEmission.PlayDieEffect");

    /// <summary>The folder of its unit's effects.</summary>
    public string GetEffectResourceRoot() => NotYet.Built("EffectEmission.GetEffectResourceRoot", "");
}
