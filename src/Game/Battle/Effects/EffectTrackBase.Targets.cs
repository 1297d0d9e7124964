using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// Whom the effect reaches, and how it hits them.
public partial class EffectTrackBase
{
    /// <summary>Whom the last search found, and everybody that the once-only search has ever found.</summary>
    protected List<CharacterState> mCurMonsters { get; } = [];

    protected List<CharacterState> mAllMonsters { get; } = [];

    private readonly List<Collider> around = [];
    private readonly List<CharacterState> found = [];
    private Func<CharacterState, bool>? fits;

    /// <summary>
    /// What its hits have cost each unit. Only one hero's fourth skill, which strikes with it again, keeps count.
    /// </summary>
    protected Dictionary<CharacterState, float> XukongSkill4 { get; } = [];

    /// <summary><see cref="CheckHitCondition"/> for searches in every frame.</summary>
    protected Func<CharacterState, bool> Fits => fits ??= CheckHitCondition;

    /// <summary>Areas reach the edge of a large target's body; what aims at its middle doesn't.</summary>
    private float Extension =>
        mCurSkillNode!.skill_type is SkillCastType.CastSkill or SkillCastType.TrackSkill or SkillCastType.Bounce
        ? 0 : GameLibrary.GetExtendDis(mHitTargetCs);

    /// <summary>
    /// Fills <see cref="mCurMonsters"/> with whom it reaches from an object, each unit once in the effect's life.
    /// </summary>
    public virtual void GetCommonDamageRange(SceneObject target) => FindNew(target.Position, distance + Extension);

    /// <summary>The same for a circle of any size: what spreads or shrinks.</summary>
    protected void FindNew(Vector3 middle, float radius)
    {
        SearchSphere(middle, radius);
        TakeNew();
    }

    /// <summary>The same for a box around an object.</summary>
    protected void FindNew(SceneObject middle, Vector3 half)
    {
        SearchBox(middle, half);
        TakeNew();
    }

    /// <summary>Fills <see cref="mCurMonsters"/> with everybody around a place whom the row allows.</summary>
    public virtual void GetCommonDamageRange(Vector3 place)
    {
        mCurMonsters.Clear();
        SearchSphere(place, distance + Extension);
        foreach (var body in around)
        {
            if (body.GetComponent<CharacterState>() is { } unit && CheckHitCondition_NotNeedCsTar(unit))
                mCurMonsters.Add(unit);
        }
    }

    /// <summary>
    /// Who stands in a circle or in the row's box around an object. The list is filled anew by the next search.
    /// </summary>
    public virtual List<CharacterState> GetTargetByCondition(Func<CharacterState, bool> func, float mCurDist, SceneObject target,
        AoeType aoe)
    {
        var row = mCurSkillNode!;
        if (aoe == AoeType.CircleAoe)
        {
            SearchSphere(target.Position, mCurDist + Extension);
        }
        else
        {
            var half = new Vector3(row.aoe_wide, row.aoe_long, row.aoe_long) / 2;
            half.Z += GameLibrary.GetExtendDis(mHitTargetCs);
            SearchBox(target, half);
        }

        return Choose(func, helpsAll: attackerCs.Alive() is { mCurMobalId: MobaObjectID.HeroJunTuan } && row.site is 2 or 3);
    }

    /// <summary>
    /// Who stands in a box around an object, which reaches <paramref name="length"/> ahead and <paramref name="width"/> aside.
    /// </summary>
    public virtual List<CharacterState> GetTargetByCondition(Func<CharacterState, bool> func, float length, float width,
        SceneObject target)
    {
        var half = new Vector3(width, length, length + GameLibrary.GetExtendDis(mHitTargetCs));
        SearchBox(target, half);
        return Choose(func, helpsAll: false);
    }

    /// <summary>The unit of a body that was touched, if the effect may hit it.</summary>
    public virtual CharacterState? CheckColiderByCondition(Collider col, Func<CharacterState, bool> func) =>
        (GameLibrary.GetAllLayer >> col.Object.Layer & 1) != 0 && col.GetComponent<CharacterState>() is { } unit
        && func(unit) && CheckInView(unit, attackerCs) ? unit : null;

    /// <summary>Hits everybody in a list.</summary>
    public virtual void Hit(List<CharacterState> monsters)
    {
        for (var i = 0; i < monsters.Count; i++)
            HitOne(monsters[i], characterData!);
    }

    /// <summary>The row lets the cast reach this unit. A cast for one reaches nobody but its target.</summary>
    public virtual bool CheckHitCondition(CharacterState cs) =>
        CheckHitCondition_NotNeedCsTar(cs) && (!mCurSkillNode!.isSingle || mHitTargetCs != null && cs == mHitTargetCs);

    public virtual bool CheckHitCondition_NotNeedCsTar(CharacterState cs) =>
        GameLibrary.CheckHitCondition(mCurSkillNode, attackerCs, cs);

    /// <summary>
    /// The unit stands in the angle that the row opens, ahead or behind. A front of some width puts its tip further back.
    /// </summary>
    public virtual bool CheckInView(CharacterState mCurTargetCs, CharacterState? caster)
    {
        const float margin = 0.2f;
        var row = mCurSkillNode!;
        var place = mCurTargetCs.Object.Position;
        if (row.length_base == 0)
        {
            var middle = pos != null && characterData is { state: Modestatus.Boss } ? pos : Object;
            return GroundView.Sees(middle.Position, Object.Forward, place, row.angle);
        }

        if (row.angle is 0 or 360)
            return true;
        var front = pos.Alive() ?? Object;
        var depth = (row.length_base / 2 + margin) / MathF.Tan(row.angle / 2 * Maths.Radians);
        var tip = front.Position - GroundView.Flat(front.Forward) * depth;
        return GroundView.Sees(tip, front.Forward, place, row.angle)
            && GroundView.Sees(front.Position, front.Forward, place, 180);
    }

    /// <summary>The room that a unit takes on the ground.</summary>
    public virtual float GetTargetRadius(CharacterState target) =>
        target.GetComponent<NavigationAgent>() is { } agent ? agent.Radius : target.cc.Alive()?.Radius ?? 0;

    /// <summary>A share of what the cast is worth.</summary>
    protected CharacterData Worth(float share)
    {
        if (share == 1)
            return characterData!;
        var worth = characterData!.Clone();
        worth.skill_Damage *= share;
        return worth;
    }

    /// <summary>Hits one unit, unless it or the caster is gone by now.</summary>
    protected void HitOne(CharacterState? unit, CharacterData worth, bool isFixed = false)
    {
        if (unit == null || attackerCs == null)
            return;
        var keepsCount = attackerCs.mCurMobalId == MobaObjectID.HeroXukong && mCurSkillNode!.site == 4;
        if (keepsCount)
            unit.OnAttackDmg += GetHitValue;
        unit.HitBy(mCurSkillNode!, attackerCs, worth, isFixed, true);
        if (keepsCount)
            unit.OnAttackDmg -= GetHitValue;
    }

    private void GetHitValue(CharacterState cs, CharacterState? attackCs, float damage) => XukongSkill4[cs] = damage;

    private void TakeNew()
    {
        mCurMonsters.Clear();
        foreach (var body in around)
        {
            if (body.GetComponent<CharacterState>() is not { } unit || !CheckHitCondition(unit) || !CheckInView(unit, attackerCs)
                || mAllMonsters.Contains(unit))
                continue;
            mAllMonsters.Add(unit);
            mCurMonsters.Add(unit);
        }
    }

    private void SearchSphere(Vector3 middle, float radius)
    {
        Physics.OverlapSphere(middle, radius, GameLibrary.GetAllLayer, around);
        HitShapes.AddSphere(middle, radius);
    }

    private void SearchBox(SceneObject middle, Vector3 half)
    {
        Physics.OverlapBox(middle.Position, half, middle.Rotation, GameLibrary.GetAllLayer, around);
        HitShapes.AddBox(middle.Position, half, middle.Rotation);
    }

    private List<CharacterState> Choose(Func<CharacterState, bool> func, bool helpsAll)
    {
        found.Clear();
        foreach (var body in around)
        {
            if (body.GetComponent<CharacterState>() is { } unit
                && (helpsAll ? unit.groupIndex == groupIndex : func(unit) && CheckInView(unit, attackerCs)))
                found.Add(unit);
        }

        return found;
    }
}

/// <summary>Who is seen from where, on the ground.</summary>
public static class GroundView
{
    public static Vector3 Flat(Vector3 way)
    {
        way.Y = 0;
        return way.LengthSquared() < 1e-10f ? Vector3.Zero : Vector3.Normalize(way);
    }

    /// <summary>
    /// A place lies in an angle ahead, or behind for one below 0. Without an angle, and from the very place, all is seen.
    /// </summary>
    public static bool Sees(Vector3 from, Vector3 forward, Vector3 place, float angle)
    {
        var way = Flat(place - from);
        if (angle == 0 || way == Vector3.Zero)
            return true;
        var middle = Flat(forward) * MathF.Sign(angle);
        return Vector3.Dot(middle, way) >= MathF.Cos(MathF.Min(MathF.Abs(angle), 360) / 2 * Maths.Radians) - 1e-5f;
    }
}
