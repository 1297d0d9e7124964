using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>What battles need again and again.</summary>
public static partial class BattleUtil
{
    private const int Elite = 4, Boss = 5;

    /// <summary>How far from a place one looks for ground, before giving up.</summary>
    private const float FarthestGround = 100;

    /// <summary>So near is who wants to fight a camp.</summary>
    private const float CampSight = 3;

    public static bool IsBoss(CharacterData? cdata) => cdata?.attrNode?.types == Boss;

    /// <summary>The same before anybody is there.</summary>
    public static bool IsBossRow(long id) => Tables.Row<MonsterAttrNode>(id)?.types == Boss;

    public static bool IsElite(CharacterData? cdata) => cdata?.attrNode?.types == Elite;

    /// <summary>The attacker may not turn on this target.</summary>
    public static bool CantBeAttack(CharacterState? attacker, CharacterState? target) =>
        attacker == null || !target.IsStanding() || target == attacker || target.groupIndex == attacker.groupIndex;

    /// <summary>The attacker may turn on the target, and sees it within a radius.</summary>
    public static bool IsTargeted(CharacterState? attacker, CharacterState? target, float radius) =>
        IsTargetedIncludeInvisible(attacker, target, radius) && !target!.Invisible;

    /// <summary>The same for towers, from which nobody can hide.</summary>
    public static bool IsTargetedIncludeInvisible(CharacterState? attacker, CharacterState? target, float radius) =>
        !CantBeAttack(attacker, target) && !target!.Invincible && ReachPos(attacker!, target, radius);

    /// <summary>Players fight a camp that belongs to nobody when they go there: neither a held attack nor a skill leads them away from the road.</summary>
    public static bool IsOffTheRoad(CharacterState attacker, CharacterState target) =>
        Minds.IsCamp(target.groupIndex) && attacker.IsMainHero && !attacker.pm!.isAutoMode && !ReachPos(attacker, target, Math.Max(CampSight, attacker.AttackRange));

    public static bool IsCart(SceneObject what) => what.Tag == "Cart";

    public static bool IsHeroTarget(CharacterData? targetData) => targetData?.state is Modestatus.Player or Modestatus.NpcPlayer;

    public static bool IsHeroTarget(CharacterState? targetCs) => targetCs != null && IsHeroTarget(targetCs.CharData);

    /// <summary>Foes of the player so near to a place whom one can strike.</summary>
    public static IEnumerable<CharacterState> FoesNear(Vector3 place, float reach) => SceneBaseManager.instance.Alive() is not { } scene ? []
        : scene.enemy.Where(foe => foe.IsStanding() && !foe.Invincible && ReachPos(foe.Object.Position, place, reach));

    /// <summary>A way along the ground.</summary>
    public static Vector3 Flat(Vector3 way) => way with { Y = 0 };

    /// <summary>The distance on the ground.</summary>
    public static float V3ToV2Dis(Vector3 selfPos, Vector3 targertPos) =>
        new Vector2(selfPos.X - targertPos.X, selfPos.Z - targertPos.Z).Length();

    public static bool ReachPos(Vector3 selfPos, Vector3 targertPos, float reachDis) => V3ToV2Dis(selfPos, targertPos) < reachDis;

    public static bool ReachPos(CharacterState self, CharacterState target, float reachDis) =>
        ReachPos(self.Object.Position, target.Object.Position, reachDis);

    /// <summary>The model that a record's unit wears: of heroes their outfit.</summary>
    public static ModelNode? GetModelNode(CharacterData? hd) => hd is HeroData { heroSkin: { } skin }
        ? Tables.Row<ModelNode>(skin.model)
        : hd?.attrNode?.modelNode;

    /// <summary>The nearest place to stand on; the object's own when there is none far and wide.</summary>
    public static Vector3 GetNearestNavPos(SceneObject go, float radius)
    {
        for (; radius < FarthestGround; radius++)
        {
            if (Navigation.Nearest(go.Position, out var place, radius))
                return place;
        }

        return go.Position;
    }

    /// <summary>How far towards a place one comes on foot; zero when not at all.</summary>
    public static Vector3 GetCanNavPos(NavigationAgent nma, Vector3 targetPos)
    {
        if (!nma.Enabled || !nma.IsOnSurface)
            return Vector3.Zero;
        var path = new NavigationPath();
        nma.FindPath(targetPos, path);
        return path.Corners.Count > 1 ? path.Corners[^1] : Vector3.Zero;
    }

    /// <summary>An effect out of the pool, still hidden, where its parent is. Heroes who fight as bosses show none for plain blows.</summary>
    public static SceneObject? AddEffectTo(string url, SceneObject parentTrans, string id, SkillNode? skillNode, CharacterState? cs)
    {
        if (cs != null && GameLibrary.CheckIsHeroBoss(cs) && skillNode?.skill_type == SkillCastType.MeleeEffect
            && id.StartsWith("attack", StringComparison.Ordinal))
            return null;
        var made = EffectPool.Instance.Spawn(url, parentTrans.Position, parentTrans.Rotation);
        if (made == null)
            return null;
        made.LocalScale = Vector3.One;
        made.Active = false;
        return made;
    }

    /// <summary>Makes a model a unit that can be met and moved. A unit that it was before is replaced.</summary>
    public static CharacterState? AddMoveComponents(SceneObject? go, ModelNode? modelNode, bool isAuto)
    {
        if (go == null || modelNode is null)
            return null;
        var body = go.GetOrAddComponent<CapsuleCollider>();
        body.Centre = new Vector3(0, modelNode.colliderCenterY, 0);
        (body.Radius, body.Height) = (modelNode.colliderRadius, modelNode.colliderHeight);
        var agent = go.GetOrAddComponent<NavigationAgent>();
        (agent.Radius, agent.Height, agent.AngularSpeed) = (modelNode.navRadius, 0.6f, 360);
        if (go.GetComponent<CharacterState>() is { } old)
            old.DestroyNow();
        var unit = go.AddComponent<CharacterState>();
        go.GetOrAddComponent<PlayerMotion>().isAutoMode = isAuto;
        return unit;
    }
}
