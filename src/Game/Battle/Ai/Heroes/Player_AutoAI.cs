using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>A hero who fights by itself: bosses first, then the weakest hero, then whoever is nearest. Without foes it goes on along its way.</summary>
public partial class Player_AutoAI : BasePlayerAI
{
    private const float SearchSeconds = 0.3f;
    private const float BareRadius = 0.2f, AtPlace = 0.1f, BesideCart = 0.2f;

    /// <summary>The cart that it escorts.</summary>
    public CharacterState? protectionCs;

    /// <summary>Where it walks when there is nobody to fight.</summary>
    private SceneObject? nextAuto;
    private float foundNextAutoTime = SearchSeconds, foundTime = SearchSeconds;

    /// <summary>Where it steps aside to; zero when it needn't.</summary>
    private Vector3 avoidPos;

    private readonly Predicate<SkillNode> reaches;
    private float targetDistance;

    public Player_AutoAI() => reaches = skill => (skill.dist == 0 || skill.dist > targetDistance) && !Keeps(skill);

    internal override bool HeedsForbiddenSkills => true;

    /// <summary>The points along which it goes on.</summary>
    protected virtual SceneObject[] Way => autoPoints ?? [];

    public override CharacterState? GetAttackTarget(float radius)
    {
        if (SceneBaseManager.instance.Alive() is not { } scene)
            return null;
        CharacterState? weakest = null, nearest = null;
        var least = float.MaxValue;
        foreach (var unit in scene.agents)
        {
            if (!BattleUtil.IsTargeted(thisCs, unit, radius))
                continue;
            if (unit.state == Modestatus.Boss)
                return unit;
            if (unit.state == Modestatus.NpcPlayer)
            {
                if (weakest == null || unit.currentHp < weakest.currentHp)
                    weakest = unit;
                continue;
            }

            var distance = Vector3.DistanceSquared(unit.Object.Position, Object.Position);
            if (distance < least)
                (nearest, least) = (unit, distance);
        }

        return weakest != null ? weakest : nearest;
    }

    /// <summary>A step to where it goes next.</summary>
    public void AutoNav()
    {
        if (nextAuto != null && !BattleUtil.ReachPos(Object.Position, nextAuto.Position, thisCs.pm!.nav.StoppingDistance))
            aiSkillHandler.WalkTo(nextAuto.Position);
        else
            aiSkillHandler.Stand(true);
    }

    /// <summary>Whether it saves a ready skill for a better moment.</summary>
    protected virtual bool Keeps(SkillNode skill) => false;

    protected override void OnFixedUpdate()
    {
        if (GameLibrary.isBossChuChang || thisCs.Rificule)
            return;
        if (!GameLibrary.CanControlSwitch(thisCs.pm))
        {
            aiSkillHandler.Stand(true);
            return;
        }

        ChooseWay();
        ChooseTarget();
        if (LeavesDanger())
            return;
        if (isAttack && IsFoe(targetCs))
            Fight(targetCs!);
        else if (protectionCs == null)
            AutoNav();
        else
            Escort();
    }

    /// <summary>Switched on again, it looks around at once.</summary>
    protected override void OnDisabled()
    {
        (targetCs, nextAuto) = (null, null);
        foundNextAutoTime = foundTime = SearchSeconds;
    }

    private static float RadiusOf(CharacterState unit) => unit.cc is { } body ? body.Radius : BareRadius;

    private void ChooseWay()
    {
        // Who has fallen goes back to the pool, far from here: nobody walks after them.
        if (nextAuto.Alive() is { ActiveInTree: true } && (foundNextAutoTime -= Time.Delta) >= 0)
            return;
        foundNextAutoTime = SearchSeconds;
        if (Way.Length > 0)
            CheckAutos();
        else if (Nearest(SceneBaseManager.instance.Alive()?.enemy) is { } foe)
            nextAuto = foe.Object;
    }

    /// <summary>The point that is nearest to the next foe; without foes the one that follows where it stands.</summary>
    private void CheckAutos()
    {
        if (Nearest(SceneBaseManager.instance.Alive()?.enemy) is { } foe)
        {
            nextAuto = PointNear(foe.Object.Position);
            return;
        }

        nextAuto = PointNear(Object.Position);
        if (Array.IndexOf(Way, nextAuto) is >= 0 and var at && at < Way.Length - 1)
            nextAuto = Way[at + 1];
    }

    private void ChooseTarget()
    {
        if (!IsFoe(targetCs) || (foundTime -= Time.Delta) < 0)
        {
            foundTime = SearchSeconds;
            targetCs = GetAttackTarget(thisCs.TargetRange);
        }

        thisCs.SetAttackTargetTo(targetCs);
        SetMainPlayerRedCircle(targetCs);
    }

    protected void Fight(CharacterState foe)
    {
        if (!StepsAside(foe))
            CastOrStrike();
    }

    /// <summary>Casts the first ready skill that reaches its target, in the order that suits the hero; else it strikes.</summary>
    protected void AttackTarget()
    {
        targetDistance = DistanceTo(targetCs!.Object.Position);
        var first = aiSkillHandler.GetSkillsCanUse(aiSkillHandler.skillsCDOver, reaches, SkillOrderComparer.Instance).FirstOrDefault();
        if (first != null && aiSkillHandler.CanSkill())
            aiSkillHandler.UseSkill(first);
        else if (first != null && aiSkillHandler.CanSkillAfterBlow())
            aiSkillHandler.Hurry();
        else
            aiSkillHandler.NormalAttack();
    }

    /// <summary>Nobody fights inside somebody else.</summary>
    private bool StepsAside(CharacterState foe)
    {
        var contact = RadiusOf(foe) * (foe.CharData?.attrNode?.model_size ?? 1) + RadiusOf(thisCs);
        if (!BattleUtil.ReachPos(thisCs, foe, contact))
            avoidPos = Vector3.Zero;
        else if (avoidPos == Vector3.Zero && (Object.Position - foe.Object.Position) with { Y = 0 } is var away && away != Vector3.Zero)
            avoidPos = BattleUtil.GetCanNavPos(thisCs.pm!.nav, Object.Position + Vector3.Normalize(away) * (2 * contact));
        if (avoidPos == Vector3.Zero)
            return false;
        if (BattleUtil.ReachPos(Object.Position, avoidPos, AtPlace))
        {
            avoidPos = Vector3.Zero;
            return false;
        }

        aiSkillHandler.WalkTo(avoidPos);
        return true;
    }

    /// <summary>Walks beside the cart.</summary>
    private void Escort()
    {
        if (protectionCs!.GetComponent<BullockCarts>() is not { } cart)
            return;
        if (cart.autoPoint != null && cart.autoPoint.Position + new Vector3(0, 0, BesideCart) is var place
            && !BattleUtil.ReachPos(Object.Position, place, AtPlace))
            aiSkillHandler.WalkTo(place);
        else
            aiSkillHandler.Stand(true);
    }

    private CharacterState? Nearest(List<CharacterState>? units)
    {
        CharacterState? nearest = null;
        var least = float.MaxValue;
        foreach (var unit in units ?? [])
        {
            if (unit == null || BattleUtil.V3ToV2Dis(unit.Object.Position, Object.Position) is var distance && distance >= least)
                continue;
            (nearest, least) = (unit, distance);
        }

        return nearest;
    }

    private SceneObject? PointNear(Vector3 place)
    {
        SceneObject? nearest = null;
        var least = float.MaxValue;
        foreach (var point in Way)
        {
            if (point == null || BattleUtil.V3ToV2Dis(point.Position, place) is var distance && distance >= least)
                continue;
            (nearest, least) = (point, distance);
        }

        return nearest;
    }
}
