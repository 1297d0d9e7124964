namespace Harbour.Game;

/// <summary>A unit that is drawn towards an effect.</summary>
public sealed partial class HitTractionAction : EffectBase
{
    /// <param name="mCurDeltaTime">Seconds since the pull began.</param>
    public void Init(CharacterState cs, SkillNode mCurSkillNode, float mCurDeltaTime, CharacterState attackerCs, Engine.SceneObject effect) =>
        Engine.NotYet.Built("HitTractionAction.Init");
}
