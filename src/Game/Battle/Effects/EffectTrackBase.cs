using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Hears of what an effect has hit.</summary>
public delegate void VoidResult(SkillNode skillNode, SceneObject? hit);

/// <summary>The shape in which an area looks for targets.</summary>
public enum AoeType { CircleAoe = 0, RectAoe = 1 }

/// <summary>
/// What a cast becomes in the world: it finds who is hit, and hits them. Each kind of cast derives its own, and stands in
/// <see cref="CastBehaviours"/>.
/// </summary>
public partial class EffectTrackBase : EffectBase
{
    /// <summary>The object that stands for a place instead of a unit.</summary>
    public const string NullTarget = "NullTarget";

    private const int UnitSound = 4;
    private const float BombSeconds = 1.5f;

    /// <summary>Heroes whose free casts begin where they stand, however far they reach.</summary>
    private static readonly MobaObjectID[] CastsFromBody =
    [
        MobaObjectID.HeroZhouSi, MobaObjectID.HeroJunTuan, MobaObjectID.HeroLuosa, MobaObjectID.HeroKulouwang,
        MobaObjectID.HeroHuonv, MobaObjectID.HeroJiansheng,
    ];

    /// <summary>The same for casts without a direction.</summary>
    private static readonly MobaObjectID[] CastsAround = [MobaObjectID.HeroSiwangqishi, MobaObjectID.HeroChenmo];

    private const long CastFromBody = 305004004;

    /// <summary>Where it aims: the target's chest, or a place. Then the caster, and the point around which it strikes.</summary>
    public SceneObject? hit, attackerTrans, pos;
    public CharacterState? mHitTargetCs, attackerCs;
    public SkillNode? mCurSkillNode;

    /// <summary>The caster's worth as of the cast.</summary>
    public CharacterData? characterData;

    /// <summary>What a smaller second hit of the same cast is worth.</summary>
    public CharacterData? onceCharacterData;
    public int groupIndex = -1;

    /// <summary>How far it strikes; how long it lives; how long it works. The cast's row sets them.</summary>
    public float distance = 0.1f, destoryTime = 6, efficiency_time;
    public AoeType aoeType;

    /// <summary>The folder of the caster's effects.</summary>
    protected string mResourceRoot = "";
    protected VoidResult? result;

    private bool isDetectionNavMesh;

    /// <summary>Begins the effect of a cast, and shows it.</summary>
    /// <param name="targetTrans">The target, a mark on the ground, or none.</param>
    public virtual void Init(SkillNode skillNode, SceneObject? targetTrans, SceneObject? thisTrans, VoidResult? action)
    {
        (result, mCurSkillNode) = (action, skillNode);
        if (targetTrans != null)
        {
            mHitTargetCs = targetTrans.GetComponent<CharacterState>();
            hit = mHitTargetCs == null ? targetTrans : mHitTargetCs.mHitPoint.Alive() ?? targetTrans;
        }

        if (thisTrans != null && !TakeCaster(skillNode, thisTrans))
        {
            End();
            return;
        }

        SetLooks(Object, attackerCs, targetTrans);
        SetColliderEnable(Object);
        OnInit();
        Object.Active = true;
    }

    /// <summary>Goes to where the cast begins: to its target, or as far ahead as it reaches or was aimed.</summary>
    public virtual void SetPosition()
    {
        var row = mCurSkillNode!;
        if (row.target == TargetState.Need)
        {
            if (mHitTargetCs != null)
                Object.Position = mHitTargetCs.Object.Position;
        }
        else
        {
            Object.Position = PlaceOfFreeCast(row);
        }

        if (SailOf(attackerCs!, row) is { } sail)
            (Object.Position, Object.Angles) = (WarnedPlace ?? sail.Begin, new Vector3(0, sail.Yaw, 0));
        if (attackerCs!.mCurMobalId == MobaObjectID.HeroChenmo)
            Object.Translate(new Vector3(0, 0, 0.3f));
        BeginLooksHere();
    }

    /// <summary>
    /// The effect was put elsewhere after it was shown: its looks begin anew there, on the target only if that stands there; what the ground has warned of never goes along with them.
    /// </summary>
    protected void BeginLooksHere()
    {
        const float there = 0.01f;
        var isThere = mHitTargetCs != null && WarnedPlace is null && BattleUtil.V3ToV2Dis(Object.Position, mHitTargetCs.Object.Position) < there;
        SetLooks(Object, attackerCs, isThere ? mHitTargetCs!.Object : null);
        if (GetComponent<EffectPlayer>() is not { } player)
            return;
        player.Aside = isThere || attackerCs.Alive()?.IsMainHero != true ? default : AsideOfFoesAt(Object.Position);
        player.Play();
    }

    /// <summary>How far from there one sees the foe who stands nearest to it: what strikes them is seen on them.</summary>
    private Vector3 AsideOfFoesAt(Vector3 place)
    {
        CharacterState? nearest = null;
        var least = MathF.Max(distance, mCurSkillNode!.aoe_long);
        foreach (var unit in SceneBaseManager.instance.Alive()?.agents ?? [])
        {
            if (unit.IsStanding() && unit.groupIndex != attackerCs!.groupIndex && BattleUtil.V3ToV2Dis(unit.Object.Position, place) is var far && far < least)
                (nearest, least) = (unit, far);
        }

        return nearest.Alive()?.GetComponent<ModelRenderer>()?.Aside ?? default;
    }

    /// <summary>Where a foe has warned of this blow, and where it lands although everybody may have left.</summary>
    protected Vector3? WarnedPlace =>
        mCurSkillNode!.alertedType != 0 && attackerCs != null && attackerCs.ThrowBossWarn != Vector3.Zero
        ? attackerCs.ThrowBossWarn : null;

    /// <summary>Whoever it is for, it is seen where it happens: around the caster, or ahead of him.</summary>
    protected void ShowAtCaster() => SetLooks(Object, attackerCs, null);

    /// <summary>How far away the cast was aimed, if the player has aimed it; else its whole reach.</summary>
    public float GetJoystickTargetPosZ(float maxLength) => AimedDistance(attackerCs, mCurSkillNode!, maxLength) ?? maxLength;

    /// <summary>How far the player has aimed a skill of the hero in hand; none when it wasn't aimed.</summary>
    public static float? AimedDistance(CharacterState? caster, SkillNode row, float reach)
    {
        if (caster == null || !caster.IsMainHero
            || FightTouch._instance.Alive()?.GetSkillJoystick(row.site).Alive() is not { CanUse: true } stick)
            return null;
        return stick.GetDistance(reach);
    }

    /// <summary>Shows where the effect bursts, and lets it be heard.</summary>
    /// <param name="boomName">Which of the skill's effects; its hit if not told.</param>
    public virtual SceneObject? Bomb(SceneObject parent, string? boomName = null)
    {
        var boom = MakeBomb(mCurSkillNode!, parent, boomName);
        if (boom != null)
            EffectPool.Instance.Despawn(boom, BombSeconds, true);
        return boom;
    }

    /// <summary>The same for a burst that goes on hurting: at each beat of the row, also when this effect is long over.</summary>
    public virtual SceneObject? Bomb(SkillNode skillnode, SceneObject parent, string? boomName = null)
    {
        var boom = MakeBomb(skillnode, parent, boomName);
        if (boom == null)
            return null;
        EffectPool.Instance.Despawn(boom, skillnode.efficiency_time, true);
        if (skillnode.interval_time is not { } beats || skillnode.damage_ratio is not { } shares || shares.Length != beats.Length)
            return boom;
        var (place, count) = (boom.Position, 0);
        foreach (var beat in beats)
            CDTimer.GetInstance().AddCD(beat, (_, _) => Pulse(place, shares[count++]));
        return boom;
    }

    /// <summary>Finds the point around which it strikes: the first object below called "pos", else the effect itself.</summary>
    public virtual void FindPosTrans(SceneObject parent)
    {
        if (pos == null)
            pos = parent.FindDeep("pos").Alive() ?? Object;
    }

    /// <summary>Seats the unit that the effect will move on the ground anew, once.</summary>
    public void DetectionNavMesh(CharacterState? cs = null)
    {
        var unit = cs.Alive() ?? attackerCs;
        if (isDetectionNavMesh || !unit.IsStanding() || !GameLibrary.CanControlSwitch(unit.pm))
            return;
        SetNavMesh(unit, true);
        isDetectionNavMesh = true;
    }

    /// <summary>Takes a unit off the ground, to be pulled or thrown, or sets it down again.</summary>
    public static void SetNavMesh(CharacterState cs, bool isEnable)
    {
        const int nowhere = 1 << 18;
        if (!cs.IsStanding() || cs.pm is not { } motion)
            return;
        motion.nav.AreaMask = isEnable ? motion.moveAreaMask : nowhere;
        motion.nav.Enabled = false;
        motion.nav.Enabled = isEnable;
    }

    /// <summary>Bodies of an effect notice units, and are in nobody's way.</summary>
    public static void SetColliderEnable(SceneObject parent)
    {
        foreach (var body in parent.GetComponentsBelow<Collider>(withInactive: true))
            body.IsTrigger = true;
    }

    private bool TakeCaster(SkillNode row, SceneObject caster)
    {
        (attackerTrans, attackerCs) = (caster, caster.GetComponent<CharacterState>());
        if (attackerCs == null || attackerCs.emission == null || attackerCs.CharData is not { } data)
            return false;
        (mResourceRoot, groupIndex) = (attackerCs.emission.GetEffectResourceRoot(), (int)attackerCs.groupIndex);
        GameLibrary.SetSkillDamageCharaData(ref characterData, row, attackerCs);
        if (GameLibrary.CheckIsHeroBoss(attackerCs))
            Object.LocalScale = new Vector3(caster.LocalScale.X);
        if (attackerCs.mCurMobalId == MobaObjectID.HeroShenniu && row.site == 4)
        {
            onceCharacterData = characterData!.Clone();
            onceCharacterData.skill_Damage = row.GetSkillBattleValueByRatio(data, 0.2f);
        }

        return true;
    }

    private Vector3 PlaceOfFreeCast(SkillNode row)
    {
        if (WarnedPlace is { } warned)
            return warned;
        var caster = attackerCs!;
        var hasDirection = row.rangenValue.type is RangenType.InnerCube or RangenType.OuterCircle_InnerCube
            or RangenType.OuterCircle_InnerSector;
        if (!hasDirection && mHitTargetCs != null && mHitTargetCs != caster)
            return mHitTargetCs.Object.Position;
        var staysAtBody = hasDirection ? row.skill_id == CastFromBody || CastsFromBody.Contains(caster.mCurMobalId)
            : CastsAround.Contains(caster.mCurMobalId);
        return caster.Object.Position + (staysAtBody ? Vector3.Zero : Object.Forward * GetJoystickTargetPosZ(row.dist));
    }

    /// <summary>
    /// One boss's second skill begins at the edge of the court behind its target, and goes to the other edge: where, which way
    /// and how far.
    /// </summary>
    public static (Vector3 Begin, float Yaw, float Length)? SailOf(CharacterState caster, SkillNode row)
    {
        const float far = 10;
        if (row.site != 2 || !GameLibrary.CheckModelIsBoss006(caster)
            || caster.attackTarget.Alive() is not { pm: { } motion } target)
            return null;
        var count = caster.pm.Alive()?.mCurSkillTime ?? 0;
        var way = count != 0 ? -Vector3.UnitX : Vector3.UnitZ;
        if (!motion.nav.Ray(target.Object.Position + way * far, out var edge))
            return null;
        motion.nav.Ray(target.Object.Position - way * 2 * far, out var other);
        return (edge.Position, count == 1 ? 90 : 180, Vector3.Distance(edge.Position, other.Position));
    }

    private SceneObject? MakeBomb(SkillNode row, SceneObject parent, string? name)
    {
        var boom = BattleUtil.AddEffectTo($"{mResourceRoot}skill{row.site}_{name ?? "hit"}", parent, "", row, attackerCs);
        if (boom == null)
            return null;
        if (attackerCs != null)
            AudioController.Instance.PlayMusic(0, UnitSound, attackerCs.GetMobaName() + "/Boom", attackerCs, true);
        boom.SetParent(EffectManager.EffectNip);
        // What was thrown goes back to the pool, and may be thrown again while this still burns.
        SetLooks(boom, attackerCs, parent.GetComponent<EffectBase>() == null ? parent : null);
        boom.Active = true;
        return boom;
    }

    private void Pulse(Vector3 place, float share)
    {
        if (attackerCs == null)
            return;
        GetCommonDamageRange(place);
        var worth = Worth(share);
        for (var i = 0; i < mCurMonsters.Count; i++)
            HitOne(mCurMonsters[i], worth);
    }
}
