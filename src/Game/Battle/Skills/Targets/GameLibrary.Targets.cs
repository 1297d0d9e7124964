using Harbour.Engine;

namespace Harbour.Game;

// Whom a skill may reach, and whom it picks.
public partial class GameLibrary
{
    /// <summary>The layers of units.</summary>
    public const int GetAllLayer = 0b1110_0000_0000;

    public static bool CanControlSwitch(MonsterAnimator? pm) => pm != null && pm.canControlSwitch == 0;

    /// <summary>The skill's row lets it hit this target.</summary>
    public static bool CheckHitCondition(SkillNode skillNode, CharacterState attackerCs, CharacterState targetCs) =>
        NotYet.Built("GameLibrary.CheckHitCondition", attackerCs.groupIndex != targetCs.groupIndex);

    /// <summary>The radius of a unit's body.</summary>
    public static float GetExtendDis(CharacterState? target) => NotYet.Built("GameLibrary.GetExtendDis", 0f);

    /// <summary>How near the caster must come to the target's middle; 0 for as far as one likes.</summary>
    public static float GetSkillDistBySkillAndTarget(CharacterState cs, SkillNode skillNode) =>
        NotYet.Built("GameLibrary.GetSkillDistBySkillAndTarget", skillNode.dist);

    /// <summary>The unit's skill of a place.</summary>
    public static SkillNode? GetCurrentSkillNodeByCs(CharacterState cs, int site) =>
        NotYet.Built<SkillNode?>("GameLibrary.GetCurrentSkillNodeByCs", null);

    /// <summary>The segment that the skill of a place has come to.</summary>
    public static SkillNode? GetMultiSegmentSkillNodeByCs(CharacterState cs, int site) =>
        NotYet.Built<SkillNode?>("GameLibrary.GetMultiSegmentSkillNodeByCs", null);

    public static long GetMultiSegmentSkillId(CharacterState cs, int site, int index) =>
        NotYet.Built("GameLibrary.GetMultiSegmentSkillId", 0L);

    /// <summary>Whoever strikes is seen.</summary>
    public static void BrokenInvisibility(CharacterState cs) => NotYet.Built("GameLibrary.BrokenInvisibility");
}
