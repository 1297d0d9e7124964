using Harbour.Engine;

namespace Harbour.Game;

/// <summary>A skill that waits to be cast, and who casts it.</summary>
public readonly record struct SkillAndCharactr(SkillNode node, CharacterState thisCs);

/// <summary>Casts what minds ask for, one skill a frame, first come, first served. Goes with its scene.</summary>
public sealed partial class SkillManager : Component
{
    private static SkillManager? _Instance;

    public static SkillManager Instance =>
        _Instance.Alive() ?? (_Instance = new SceneObject("SkillManager").AddComponent<SkillManager>());

    public List<SkillAndCharactr> SkillList { get; } = [];

    public void PlaySkill(SkillAndCharactr skill)
    {
        var unit = skill.thisCs;
        if (unit == null || skill.node is null)
            return;
        ReplayElementBase.Recorded(unit)?.OnSkill(skill.node.skill_id);
        unit.pm?.Stop(true);
        if (unit.state == Modestatus.Boss)
            unit.SetForward();
        unit.attack?.Attack(AttackOccasion.Natural, skill.node, null);
    }

    protected override void OnFrame()
    {
        if (SkillList.Count == 0 || Time.Scale == 0)
            return;
        var first = SkillList[0];
        SkillList.RemoveAt(0);
        PlaySkill(first);
    }
}
