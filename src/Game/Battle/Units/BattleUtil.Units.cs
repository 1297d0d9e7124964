using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>What battles need again and again.</summary>
public static partial class BattleUtil
{
    private const int Boss = 5;

    public static bool IsBoss(CharacterData? cdata) => cdata?.attrNode?.types == Boss;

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
