namespace Harbour.Game;

/// <summary>A skill made of rows alone: its effects reach whoever of its candidates stands in its range.</summary>
public sealed class BattleSkill(SkillNode row, IReadOnlyList<SkillEffectNode> effects)
{
    private const int Never = -1;
    private const float Milliseconds = 0.001f;

    /// <summary>Whom it may reach.</summary>
    public List<BattleAgent> TargetList { get; } = [];

    public void Spell(BattleAgent caster)
    {
        foreach (var effect in effects)
        {
            if (effect.effectTiming == 0)
                DoEffect(effect, caster);
            else if (effect.effectTiming != Never)
                CDTimer.GetInstance().AddCD(effect.effectTiming * Milliseconds, (_, _) => DoEffect(effect, caster));
        }
    }

    public List<BattleAgent> GetEffectTargets(BattleAgent caster) =>
        TargetList.FindAll(target => row.battleRange?.InRange(target.Pos, caster.Pos) == true);

    private void DoEffect(SkillEffectNode effect, BattleAgent caster)
    {
        foreach (var target in GetEffectTargets(caster))
            new ChangeValueEffect(effect).Cast(target, caster);
    }
}
