/*
 * Turns a skill row into a running behaviour on an effect object. Make clears the object's former
 * behaviours, Add picks the component for the row's skill_type, and Take copies lifetime, width,
 * shape and working time from the row into its fields. Make doesn't call Init itself. A new kind
 * needs an arm in Add, and a case in Take if its behaviour relies on those fields.
 */
using Harbour.Engine;
using static Harbour.Game.SkillCastType;

namespace Harbour.Game;

/// <summary>
/// Which behaviour a kind of cast has, and what it takes from the cast's row. Whoever builds a behaviour names it in
/// <see cref="Add"/>; its numbers stand in <see cref="Take"/> already.
/// </summary>
public static class CastBehaviours
{
    private const float Wider = 1.4f;
    /// <summary>
    /// Id of the buff that HasWideCharge looks for.
    /// </summary>
    private const long WidensCharge = 401004300;

    /// <summary>Gives an effect the behaviour of a row's cast; none for kinds without one.</summary>
    public static EffectTrackBase? Make(SkillNode row, SceneObject effect, CharacterState caster)
    {
        // An effect object that is used again may still carry an earlier behaviour, which would
        // run beside the new one. This happens even if the new kind has none and Make returns
        // null.
        foreach (var old in effect.GetComponents<EffectTrackBase>())
            old.DestroyNow();
        var made = Add(row.skill_type, effect);
        if (made != null)
            Take(made, row, caster);
        return made;
    }

    /// <summary>
    /// Some kinds share a class, such as both front sprints; Take still tells them apart by the
    /// row's skill_type.
    /// </summary>
    private static EffectTrackBase? Add(SkillCastType kind, SceneObject effect) => kind switch
    {
        MeleeEffect => effect.AddComponent<EffectMelee>(),
        SummonSkill => effect.AddComponent<EffectSummon>(),
        Recycle => effect.AddComponent<EffectRecycle>(),
        CastSkill => effect.AddComponent<EffectMonomer>(),
        TrackSkill or MultiTrackSkill => effect.AddComponent<EffectTrack>(),
        ShockWaveSkill => effect.AddComponent<EffectStraightFly>(),
        CenterSkill => effect.AddComponent<EffectAOECenter>(),
        AoeSKill => effect.AddComponent<EffectAOE>(),
        MultiZoneAoe => effect.AddComponent<EffectMultiZoneAoe>(),
        AoeSKillMove => effect.AddComponent<EffectAOEMoveCenter>(),
        MultiTrap => effect.AddComponent<EffectMultiTrap>(),
        SnakeSteerSkill => effect.AddComponent<EffectSnakeSteer>(),
        Bounce => effect.AddComponent<EffectBounce>(),
        MultiBounce => effect.AddComponent<EffectMultiBounce>(),
        TargetConnect => effect.AddComponent<EffectTargetConnect>(),
        LinkSkill => effect.AddComponent<EffectLink>(),
        ChainSkill => effect.AddComponent<EffectChain>(),
        SkillCastType.FlyEffect => effect.AddComponent<FlyPropUnit>(),
        MoveShoot => effect.AddComponent<EffectMoveShoot>(),
        ThrowBoom => effect.AddComponent<ThrowEffect>(),
        MultiTractionSkill => effect.AddComponent<EffectTraction>(),
        TractionForward => effect.AddComponent<EffectTractionForward>(),
        JumpBack => effect.AddComponent<EffectBack>(),
        BlinkSkill => effect.AddComponent<EffectBlink>(),
        JumpChopSkill => effect.AddComponent<EffectJumpChop>(),
        GenerateObstacle => effect.AddComponent<EffectGenerateObstacle>(),
        ToSelfCenterSkill => effect.AddComponent<EffectCircle>(),
        ContinueAOE => effect.AddComponent<EffectContinueAOE>(),
        DiffuseSkill => effect.AddComponent<EffectDiffuse>(),
        MoveShrinkSkill => effect.AddComponent<EffectMoveDiffusionShrink>(),
        LaunchDiffuseMeterSkill => effect.AddComponent<EffectLaunchDiffuseMeter>(),
        Around => effect.AddComponent<EffectAround>(),
        Boom => effect.AddComponent<EffectBoom>(),
        FrontSprintSkill or FrontSprintSkill2 => effect.AddComponent<EffectForward>(),
        BounceForward => effect.AddComponent<EffectBounceForward>(),
        BurrowSkill => effect.AddComponent<EffectBurrow>(),
        _ => null,
    };

    /// <summary>
    /// SummonSkill and MoveShrinkSkill have no case here, so their fields stay as the component set
    /// them; EffectMoveDiffusionShrink works out its distance each tick.
    /// </summary>
    private static void Take(EffectTrackBase effect, SkillNode row, CharacterState caster)
    {
        switch (row.skill_type)
        {
            case MeleeEffect:
                (effect.distance, effect.destoryTime) = (row.dist, row.efficiency_time);
                break;
            case CastSkill:
                // A max_fly of 12 at flight_speed 8 lives 1.5 seconds; at speed 0 it lives
                // efficiency_time.
                effect.destoryTime = FlightTime(row, row.max_fly);
                break;
            case SkillCastType.FlyEffect or BlinkSkill or ThrowBoom or MultiBounce:
                effect.destoryTime = row.efficiency_time;
                TakeWidth(effect, row);
                break;
            case FrontSprintSkill or FrontSprintSkill2:
                // The first kind always runs its full max_fly, the second just its charge length:
                // 6 units at speed 20 end after 0.3 seconds.
                effect.destoryTime = FlightTime(row,
                    row.skill_type == FrontSprintSkill ? row.max_fly : ChargeLength(row, caster));
                // An aoe_long of 2 becomes 2.8 with the wide charge. Unlike in TakeWidth, a 0 in
                // the row is written too.
                effect.distance = row.aoe_long * (HasWideCharge(caster) ? Wider : 1);
                TakeWork(effect, row);
                break;
            // Here efficiency_time is copied even when it is 0, while TakeWork would keep the
            // component's own value.
            case ShockWaveSkill or TargetConnect:
                (effect.destoryTime, effect.efficiency_time) = (FlightTime(row, row.max_fly), row.efficiency_time);
                effect.distance = row.aoe_long;
                break;
            // Same lifetime as above, but a row without a working time leaves the component's own
            // in place.
            case JumpBack or TractionForward or BounceForward:
                (effect.destoryTime, effect.distance) = (FlightTime(row, row.max_fly), row.aoe_long);
                TakeWork(effect, row);
                break;
            // No lifetime is set for these; destoryTime stays what the component has.
            case TrackSkill or MultiTrackSkill or Bounce or MultiTractionSkill or SnakeSteerSkill:
                TakeWidth(effect, row);
                break;
            case CenterSkill:
                TakeShape(effect, row);
                TakeWork(effect, row);
                break;
            case AoeSKill or ToSelfCenterSkill or MoveShoot or ContinueAOE or MultiZoneAoe or AoeSKillMove:
                TakeShape(effect, row);
                break;
            // The lifetime comes straight from efficiency_time; flight_speed plays no part.
            case BurrowSkill:
                TakeShape(effect, row);
                effect.destoryTime = row.efficiency_time;
                break;
            case LinkSkill or JumpChopSkill:
                (effect.destoryTime, effect.distance) = (row.efficiency_time, row.aoe_long);
                break;
            // EffectDiffuse, for one, passes this destoryTime to the timer that ends it, so it
            // must be set before Init runs.
            case ChainSkill or GenerateObstacle or DiffuseSkill or LaunchDiffuseMeterSkill:
                effect.destoryTime = row.efficiency_time;
                break;
            // Just the width: EffectBoom, for one, takes its times from the row in its own Init.
            case Recycle or MultiTrap or Boom or Around:
                effect.distance = row.aoe_long;
                break;
        }
    }

    /// <summary>What doesn't fly lives as long as its row says.</summary>
    private static float FlightTime(SkillNode row, float length) =>
        row.flight_speed > 0 ? length / row.flight_speed : row.efficiency_time;

    /// <summary>
    /// A 0 in the row means no width is given, and the component keeps its default.
    /// </summary>
    private static void TakeWidth(EffectTrackBase effect, SkillNode row)
    {
        if (row.aoe_long != 0)
            effect.distance = row.aoe_long;
    }

    private static void TakeWork(EffectTrackBase effect, SkillNode row)
    {
        if (row.efficiency_time != 0)
            effect.efficiency_time = row.efficiency_time;
    }

    /// <summary>
    /// Length and shape go together: 5 by 2 makes a rectangle, 5 by 0 a circle. With aoe_long 0
    /// both stay as they were, whatever aoe_wide says.
    /// </summary>
    private static void TakeShape(EffectTrackBase effect, SkillNode row)
    {
        if (row.aoe_long != 0)
            (effect.distance, effect.aoeType) = (row.aoe_long, row.aoe_wide != 0 ? AoeType.RectAoe : AoeType.CircleAoe);
    }

    /// <summary>A charge goes as far as it was aimed, else up to the target.</summary>
    private static float ChargeLength(SkillNode row, CharacterState caster)
    {
        // Any aimed distance wins, even 0; only null falls through to the target.
        if (EffectTrackBase.AimedDistance(caster, row, row.max_fly) is { } aimed)
            return aimed;
        // Measured once, when the behaviour is made, so a target that moves afterwards doesn't
        // change this length. Without a target the charge gets the full max_fly.
        return caster.attackTarget == null ? row.max_fly
            : System.Numerics.Vector3.Distance(caster.Object.Position, caster.attackTarget.Object.Position);
    }

    /// <summary>
    /// The hero is checked first, so the buff list is searched for that one hero only.
    /// </summary>
    private static bool HasWideCharge(CharacterState caster) => caster.mCurMobalId == MobaObjectID.HeroXiaoxiao
        && SkillBuffManager.GetInst().GetSkillBuffListByCs(caster).Exists(static buff => buff.id == WidensCharge);
}
