using System.Numerics;
using BattleCore;
using Harbour.Engine;
using PB_StageDatas;

namespace Harbour.Game;

// What others tell the unit to do, and whom it is after.
public sealed partial class CharacterState
{
    /// <summary>How the stage's data placed the monster.</summary>
    [NotContent] public MonsterPlaceInfo? monsterInfo;

    /// <summary>The group that the stage placed the monster with.</summary>
    [NotContent] public MonsterGroup? monsterGroup;

    /// <summary>Whom the unit is after.</summary>
    public CharacterState? attackTarget { get; set; }

    /// <summary>How far it sees targets.</summary>
    public float TargetRange => GameLibrary.CheckSceneType(SceneType.PVP3) ? 100 : CharData?.attrNode?.field_distance ?? 0;

    /// <summary>How far its plain blows reach.</summary>
    public float AttackRange => CharData?.attrNode?.skills is [{ } first, ..] ? first.dist : 0;

    public override void StopMove() => pm?.Stop(true);

    /// <summary>Turns on another unit, or on none, and tells the battle so. Who is taunted can't choose.</summary>
    public void SetAttackTargetTo(CharacterState? target)
    {
        if (ridicule || target == attackTarget)
            return;
        attackTarget = target;
        if (target == null)
        {
            EntityExitBattleStateEvent.GetPtr().Set(GetID()).Raise(GetID());
            return;
        }

        EditorEvent_EnterBattleState.GetPtr().Set(EditorID, target.EditorID).Raise(EditorID);
        EntityEnterBattleStateEvent.GetPtr().Set(GetID()).Raise(GetID());
    }

    /// <summary>Turns to its target.</summary>
    public void SetForward() => NotYet.Built("CharacterState.SetForward");

    /// <summary>Turns to its target if the skill wants one.</summary>
    public void AttackSetForward(SkillNode skillNode) => NotYet.Built("CharacterState.AttackSetForward");

    /// <summary>The moment of a movement in which a blow or skill goes off: "attack1", "skill2".</summary>
    public void Attack(string key) => NotYet.Built("CharacterState.Attack");

    /// <summary>The moment in which the weapon flashes.</summary>
    public void QuartzAction(string key) => NotYet.Built("CharacterState.QuartzAction");

    /// <summary>The skills that it can cast, without its plain blow.</summary>
    public List<long> GetSkills() => NotYet.Built("CharacterState.GetSkills", new List<long>());

    // How far a skill of several segments has come, by the skill's place.
    public void SaveMultiSegmentSkill(int index) => NotYet.Built("CharacterState.SaveMultiSegmentSkill");

    public int GetMultiSegmentSkill(int index) => NotYet.Built("CharacterState.GetMultiSegmentSkill", 0);

    public void ClearMultiSegmentSkill(int index) => NotYet.Built("CharacterState.ClearMultiSegmentSkill");

    public bool ChangeStatusTo(STATUS next) => NotYet.Built("CharacterState.ChangeStatusTo", false);
}
