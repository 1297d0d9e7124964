using Harbour.Engine;

namespace Harbour.Game;

/// <summary>A skill that waits to be cast, and who casts it.</summary>
public readonly record struct SkillAndCharactr(SkillNode node, CharacterState thisCs);

/// <summary>Casts what minds ask for, one skill a frame, first come, first served.</summary>
public sealed partial class SkillManager : Component
{
    private static SkillManager? _Instance;

    public static SkillManager Instance => _Instance.Alive() ?? (_Instance = new SceneObject("SkillManager").AddComponent<SkillManager>());

    public List<SkillAndCharactr> SkillList { get; } = [];
}
