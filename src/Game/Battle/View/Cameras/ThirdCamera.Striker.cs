using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// Red on a foe says one thing: in a moment a blow of theirs comes down on the hero who is steered. Marked ground says it of all else.
public sealed partial class ThirdCamera
{
    /// <summary>How red they are as they draw back, and as the blow falls: one still sees who they are.</summary>
    private const float LeastGlow = 0.15f, MostGlow = 0.42f;

    private static readonly Vector3 Hot = new(1, 0.2f, 0.05f);

    /// <summary>The blow that each foe is at, and since when; long ago if something has broken it off.</summary>
    private readonly Dictionary<CharacterState, (SkillStatus Blow, float Since)> blows = [];

    /// <summary>Whose blow comes down next on the hero who is steered, and how much of the way it has come. Never more than one: one steps away from one.</summary>
    private (CharacterState? Foe, float Share) NextToStrike(SceneBaseManager scene)
    {
        (CharacterState? Foe, float Share) next = default;
        var steered = CharacterManager.Steered;
        for (var i = 0; i < scene.agents.Count; i++)
        {
            if (scene.agents[i].Alive() is not { } unit || unit.groupIndex == steered.Alive()?.groupIndex)
                continue;
            var blow = unit.mCurSkillStatus;
            if (steered == null || unit.isDie || unit.attackTarget != steered || blow is < SkillStatus.attack1 or > SkillStatus.attack4)
            {
                blows.Remove(unit);
                continue;
            }

            if (!GameLibrary.CanControlSwitch(unit.pm))
                blows[unit] = (blow, float.NegativeInfinity);
            else if (!blows.TryGetValue(unit, out var last) || last.Blow != blow)
                blows[unit] = (blow, Time.Seconds);
            var share = (Time.Seconds - blows[unit].Since) * Math.Max(unit.attackSpeed, 0.1f) / Monster_AI.Arrives;
            if (share < 1 && (next.Foe == null || share > next.Share))
                next = (unit, share);
        }

        return next;
    }
}
