using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Knows every unit's buffs. They come and go through here alone.</summary>
public sealed partial class SkillBuffManager
{
    private static SkillBuffManager? inst;

    public static SkillBuffManager GetInst() => inst ??= new SkillBuffManager();

    /// <summary>Gives a unit a buff; none when it is refused, or when one that it has starts anew.</summary>
    /// <param name="needCheck">Immunity and stronger buffs can refuse it.</param>
    public SkillBuff? AddBuffs(float baseVal, long id, float existtime, CharacterState targetCS, CharacterState? attackerCS,
        SkillNode? skillNode, int lvl, bool needCheck) => NotYet.Built<SkillBuff?>("SkillBuffManager.AddBuffs", null);

    /// <summary>Ends a buff: the only way to do so.</summary>
    public void RemoveCalculateCurTargetProp(CharacterState cs, SkillBuff sBuff) =>
        NotYet.Built("SkillBuffManager.RemoveCalculateCurTargetProp");

    /// <summary>Ends all that a unit has: at death, and before its record's battle values are cleared.</summary>
    public void ClearBuffsFrom(CharacterState cs) => NotYet.Built("SkillBuffManager.ClearBuffsFrom");

    /// <summary>The same where the last hero is replaced.</summary>
    public void ClearBuffsDungeon(CharacterState cs) => NotYet.Built("SkillBuffManager.ClearBuffsDungeon");

    /// <summary>The unit's buffs, in the order in which they came.</summary>
    public List<SkillBuff> GetSkillBuffListByCs(CharacterState cs) => NotYet.Built("SkillBuffManager.GetSkillBuffListByCs", new List<SkillBuff>());
}
