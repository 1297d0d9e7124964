using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>The shape in which a foe's blow is foretold on the ground; rows have its number.</summary>
public enum BossWarnAoeType
{
    None = 0,
    CircleAoe = 1,
    RectAoe = 2,
    SectorAOe1 = 3,
    SectorAoe2 = 4,
    LadderAoe = 5,
    SprayIceAoe = 6,
    RoundOffAoe = 7,
    ThrowCircleAoe = 8,
}

/// <summary>
/// Shows on the ground where a foe's blow will land, and when. It is wider by the body of the player's hero: who stands outside isn't hit.
/// </summary>
public sealed class EffectBossWarn : EffectBase
{
    private const string mEffectResource = "Effect/Prefabs/Monsters/";
    private const int OnTarget = 1;

    private static readonly string[] Shapes =
        ["", "quan_1", "chang_1", "shan30", "shan60", "tixing_01", "shan30_penbing", "shan30_saowei", "quan_1"];

    private CharacterState? attackerCs;
    private SkillNode? mCurSkillNode;
    private SceneObject? mCurPrefab;

    /// <summary>The blow falls on a place: it goes to where the warning lies, whoever has left that place.</summary>
    private bool ComesDown => mCurSkillNode!.alerted_position == OnTarget
        || mCurSkillNode.skill_type is SkillCastType.ThrowBoom or SkillCastType.JumpChopSkill;

    private BossWarnAoeType aoeType => (BossWarnAoeType)mCurSkillNode!.alertedType;

    /// <summary>Begins the warning of a skill. One that still shows belongs to a blow that is over, or won't come.</summary>
    public void Init(SkillNode skillNode, CharacterState caster)
    {
        TakeAway();
        (mCurSkillNode, attackerCs) = (skillNode, caster);
        if (skillNode.alertedType <= 0 || skillNode.alertedType >= Shapes.Length)
            return;
        caster.ThrowBossWarn = ComesDown ? LandingOf(skillNode, caster) : Vector3.Zero;
        mCurPrefab = BattleUtil.AddEffectTo(mEffectResource + Shapes[skillNode.alertedType], caster.Object, "", null, null);
        if (mCurPrefab == null)
            return;
        mCurPrefab.SetParent(EffectManager.EffectNip);
        mCurPrefab.LocalScale = SizeOf(skillNode);
        if (skillNode.skill_type == SkillCastType.JumpBack)
            mCurPrefab.Rotate(new Vector3(0, 180, 0));
        Place();
        mCurPrefab.Active = true;
        mCurPrefab.GetComponent<EffectPlayer>()?.Foretell(mCurPrefab.LocalScale, skillNode.warn_time);
        WaitFixedUpdate(skillNode.warn_time, TakeAway);
    }

    public override void LogicUpdate()
    {
        if (mCurPrefab == null)
            return;
        if (attackerCs == null || attackerCs.isDie)
            TakeAway();
        else
            Place();
    }

    public override void OnDestroyThis() => TakeAway();

    private void TakeAway()
    {
        EffectPool.Instance.Despawn(mCurPrefab, true);
        mCurPrefab = null;
    }

    /// <summary>Width, height and length, in paces.</summary>
    private Vector3 SizeOf(SkillNode row)
    {
        var body = CharacterManager.playerCS.Alive() is { } hero && hero.cc != null ? hero.Object.LocalScale.Z * hero.cc.Radius : 0;
        return aoeType switch
        {
            BossWarnAoeType.CircleAoe or BossWarnAoeType.ThrowCircleAoe => new Vector3(row.aoe_long + body),
            BossWarnAoeType.RectAoe => new Vector3(
                attackerCs!.GetMobaName() == "boss_029" && row.site == 1 ? row.aoe_wide : row.aoe_long * 2 + body, 1, (row.max_fly + body) / 2),
            BossWarnAoeType.SectorAoe2 when row.skill_type == SkillCastType.FlyEffect => new Vector3(row.max_fly + body),
            BossWarnAoeType.SectorAoe2 => new Vector3(2, 1, row.aoe_long),
            _ => Vector3.One,
        };
    }

    /// <summary>It lies where the blow will land: on its place, or around the foe and what he has cast.</summary>
    private void Place()
    {
        if (ComesDown)
            mCurPrefab!.Position = attackerCs!.ThrowBossWarn;
        else if (aoeType is BossWarnAoeType.CircleAoe or BossWarnAoeType.SprayIceAoe or BossWarnAoeType.RoundOffAoe
            && attackerCs!.emission.Alive()?.et.Alive() is { } cast && cast.pos != null)
            mCurPrefab!.Position = cast.pos.Position;
    }

    /// <summary>At the target's feet, or as far ahead as it goes. Who leaps lands beside whom he wants; one cannoneer can't aim.</summary>
    private static Vector3 LandingOf(SkillNode row, CharacterState caster)
    {
        const float scatter = 2;
        var place = caster.Object.Position;
        if (caster.attackTarget.Alive() is not { } target)
            return place + caster.Object.Forward * row.dist;
        var way = target.Object.Position - place;
        var length = way.Length();
        if (row.skill_type == SkillCastType.JumpChopSkill && length > 0)
            way *= MathF.Max(0, 1 - (target.GetComponent<NavigationAgent>()?.Height ?? 0) / length);
        if (caster.GetMobaName() == "boss_038")
            way += new Vector3(Chance.Range(-scatter, scatter), 0, Chance.Range(-scatter, scatter));
        return place + way;
    }
}
