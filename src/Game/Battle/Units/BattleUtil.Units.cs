using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>What battles need again and again.</summary>
public static partial class BattleUtil
{
    private const int Boss = 5;

    public static bool IsBoss(CharacterData? cdata) => cdata?.attrNode?.types == Boss;

    /// <summary>The attacker may not turn on this target.</summary>
    public static bool CantBeAttack(CharacterState attacker, CharacterState target) => NotYet.Built("BattleUtil.CantBeAttack", false);

    /// <summary>The attacker may turn on the target, and sees it within a radius.</summary>
    public static bool IsTargeted(CharacterState attacker, CharacterState target, float radius) => NotYet.Built("BattleUtil.IsTargeted", false);

    public static bool IsHeroTarget(CharacterData? targetData) => targetData?.state is Modestatus.Player or Modestatus.NpcPlayer;

    public static bool IsHeroTarget(CharacterState targetCs) => IsHeroTarget(targetCs.CharData);

    /// <summary>The distance on the ground.</summary>
    public static float V3ToV2Dis(Vector3 selfPos, Vector3 targertPos) =>
        new Vector2(selfPos.X - targertPos.X, selfPos.Z - targertPos.Z).Length();

    public static bool ReachPos(Vector3 selfPos, Vector3 targertPos, float reachDis) => V3ToV2Dis(selfPos, targertPos) <= reachDis;

    /// <summary>The same to the edge of the target's body.</summary>
    public static bool ReachPos(CharacterState self, CharacterState target, float reachDis) => NotYet.Built("BattleUtil.ReachPos", false);

    /// <summary>The model that a record's unit wears.</summary>
    public static ModelNode? GetModelNode(CharacterData hd) => NotYet.Built<ModelNode?>("BattleUtil.GetModelNode", hd.attrNode?.modelNode);

    /// <summary>The nearest place to stand on.</summary>
    public static Vector3 GetNearestNavPos(SceneObject go, float radius) => NotYet.Built("BattleUtil.GetNearestNavPos", go.Position);

    /// <summary>How far towards a place one comes on foot.</summary>
    public static Vector3 GetCanNavPos(NavigationAgent nma, Vector3 targetPos) => NotYet.Built("BattleUtil.GetCanNavPos", targetPos);

    public static SceneObject? AddEffectTo(string url, SceneObject? parentTrans, string id, SkillNode? skillNode, CharacterState? cs) =>
        NotYet.Built<SceneObject?>("BattleUtil.AddEffectTo", null);

    /// <summary>Makes a model a unit that can be met and moved. A unit that it was before is replaced.</summary>
    public static CharacterState? AddMoveComponents(SceneObject? go, ModelNode? modelNode, bool isAuto)
    {
        if (go == null || modelNode is null)
            return null;
        if (go.GetComponent<CapsuleCollider>() is null)
        {
            var body = go.AddComponent<CapsuleCollider>();
            body.Centre = new Vector3(0, modelNode.colliderCenterY, 0);
            (body.Radius, body.Height) = (modelNode.colliderRadius, modelNode.colliderHeight);
        }

        if (go.GetComponent<NavigationAgent>() is null)
        {
            var agent = go.AddComponent<NavigationAgent>();
            (agent.Radius, agent.Height, agent.AngularSpeed) = (modelNode.navRadius, 0.6f, 360);
        }

        if (go.GetComponent<CharacterState>() is { } old)
            old.DestroyNow();
        var unit = go.AddComponent<CharacterState>();
        go.GetOrAddComponent<PlayerMotion>().isAutoMode = isAuto;
        return unit;
    }
}
