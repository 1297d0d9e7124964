/*
 * Turns a movement's key into a skill row, and the row into an effect object with a track that
 * drives it, or into blows on those nearby. PlayAttackEffect finds the row and picks by skill type
 * whether one target or several get an effect; once there is an effect object, Begin gives it a
 * track and stores that in et. HitAction is the other way in, for melee rows: it reads et, so a
 * target locked by an earlier cast replaces the one passed in.
 */
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Makes the effects of one unit: what its strikes and spells become in the world.</summary>
public sealed partial class EffectEmission : Component
{
    /// <summary>
    /// The highest digit taken after "skill": "skill4" has a place of its own, "skill5" counts as
    /// index 0.
    /// </summary>
    private const int SkillPlaces = 4;

    /// <summary>Second parts of skills that have a row of their own.</summary>
    private static readonly Dictionary<(MobaObjectID Hero, string Key), long> SecondParts = new()
    {
        [(MobaObjectID.HeroDifa, "skill202")] = 3010013051,
        [(MobaObjectID.HeroShiwang, "skill102")] = 3010035041,
        [(MobaObjectID.HeroZhouSi, "skill302")] = 3010039061,
        [(MobaObjectID.HeroLuosa, "skill102")] = 3010033041,
        [(MobaObjectID.HeroPaipaixiong, "skill4")] = 301002407,
    };

    /// <summary>
    /// Filled by the sphere queries of both HitAction and GetMultiTargetByCondition, so it only
    /// holds the results of the latest one.
    /// </summary>
    private readonly List<Collider> around = [];
    private readonly List<CharacterState> struck = [];
    /// <summary>
    /// Found at first use and then kept; OnReturnedToPool clears it so that a reused model looks up
    /// its new unit.
    /// </summary>
    private CharacterState? _cs;
    private Effect_Quartz? eft;

    /// <summary>What the latest cast became; none when that is over.</summary>
    public EffectTrackBase? et { get; set; }

    /// <summary>The same for the one hero whose script comes back to her third skill.</summary>
    public EffectTrackBase? et_record { get; set; }

    /// <summary>Whose effects it makes.</summary>
    public CharacterState? cs => _cs != null ? _cs : _cs = Object.GetComponentAbove<CharacterState>();

    /// <summary>The row of a unit's movement: "attack1", "skill2", "skill202".</summary>
    public static SkillNode? GetSkillNodeByKey(string? s, CharacterState? attackerCS)
    {
        if (string.IsNullOrEmpty(s) || attackerCS == null || GameLibrary.skillNodeList is not { } rows)
            return null;
        // Goes before the general lookup, because a key such as "skill202" has eight characters
        // and would count there as index 0, the first plain blow. If the listed row is missing
        // from the table, the general lookup still runs.
        if (SecondParts.TryGetValue((attackerCS.mCurMobalId, s), out var second) && rows.TryGetValue(second, out var row))
            return row;
        var attacks = GameLibrary.GetAttackCount(attackerCS);
        if (GameLibrary.CheckNeexMultiSegentSkillHero(attackerCS, s))
        {
            // Turns the index back into a skill number from 1: with three plain blows, "skill2"
            // has index 4, and 4 - 3 + 1 = 2.
            var place = GetIndexByStringKey(attackerCS, GameLibrary.GetAnimatorName(s)) - attacks + 1;
            return rows.GetValueOrDefault(GameLibrary.GetMultiSegmentSkillId(attackerCS, place, GameLibrary.GetAnimatorIndex(s)));
        }

        var index = GetIndexByStringKey(attackerCS, s);
        // Plain blows take the first indexes. With three of them, "attack3" is 2 and is read from
        // the unit's own list below, while "skill1" is 3 and is asked for as skill 1.
        if (index > attacks - 1)
            return GameLibrary.GetCurrentSkillNodeByCs(attackerCS, index - attacks + 1);
        return attackerCS.CharData?.attrNode?.skills.ElementAtOrDefault(index);
    }

    /// <summary>
    /// The place of a movement's skill: first the plain blows, then the skills. What has no such name counts as the first.
    /// </summary>
    public static int GetIndexByStringKey(CharacterState cs, string key)
    {
        if (key.StartsWith("attack", StringComparison.Ordinal) && key.Length == 7 && key[6] is >= '1' and <= '5')
            return key[6] - '1';
        return key.StartsWith("skill", StringComparison.Ordinal) && key.Length == 6
            && key[5] - '0' is >= 1 and <= SkillPlaces and var place
            ? GameLibrary.GetAttackCount(cs) + place - 1
            : 0;
    }

    /// <summary>Casts the skill of a movement.</summary>
    /// <param name="emissionPoint">Where on the unit it begins; none for the unit itself.</param>
    public void PlayAttackEffect(string id, SceneObject? target, SceneObject? emissionPoint)
    {
        if (cs is not { } unit || GetSkillNodeByKey(id, unit) is not { } row)
            return;
        // Noted before any effect is made, so a cast whose effect can't be found counts as well.
        unit.LastCast = (row, Time.Seconds);
        switch (row.skill_type)
        {
            case SkillCastType.MultiTrackSkill or SkillCastType.MultiTractionSkill:
                CastAtMany(id, row, unit, emissionPoint);
                break;
            case SkillCastType.MultiTrap:
                // Needs no resource: the track gets an empty, inactive object at the unit's place.
                Begin(row, unit, MakeEmpty("SkillMultiTrap"), target);
                break;
            default:
                CastOne(id, row, unit, target, emissionPoint);
                break;
        }
    }

    /// <summary>A blow arrives: it strikes whoever of those before the unit its row may hit.</summary>
    public void HitAction(SkillNode effect, SceneObject? target)
    {
        if (effect.skill_type != SkillCastType.MeleeEffect || cs is not { } unit)
            return;
        CharacterData? worth = null;
        GameLibrary.SetSkillDamageCharaData(ref worth, effect, unit);
        // The target locked by the running melee track wins while it lives. This matters only for
        // rows with isSingle, which strike nobody but the target.
        if (et.Alive() is EffectMelee blow && blow.mHitTargetCs.Alive() is { isDie: false } locked)
            target = locked.Object;
        struck.Clear();
        var reach = GameLibrary.GetSkillDistBySkillAndTarget(unit, effect);
        Physics.OverlapSphere(unit.Object.Position, reach, GameLibrary.GetAllLayer, around);
        HitShapes.AddSphere(unit.Object.Position, reach);
        foreach (var body in around)
        {
            if (body.GetComponent<CharacterState>() is { } other && GameLibrary.CheckHitCondition(effect, unit, other)
                && (!effect.isSingle || other.Object == target) && IsAhead(unit, other, effect))
                struck.Add(other);
        }

        // Blows fall only after the search is done, so nothing that HitBy sets off can disturb the
        // loop over the colliders.
        for (var i = 0; i < struck.Count; i++)
        {
            if (struck[i] != null)
                struck[i].HitBy(effect, unit, worth!, false, true);
        }
    }

    private void CastOne(string id, SkillNode row, CharacterState unit, SceneObject? target, SceneObject? emissionPoint)
    {
        var effect = AddAttackEffect(id, row, unit, emissionPoint);
        if (effect == null && row.skill_type == SkillCastType.ToSelfCenterSkill)
            effect = MakeEmpty("buff");
        if (effect == null)
        {
            // Without this, HitAction and CastAtMany would take the previous cast's track for this
            // one.
            et = null;
            return;
        }

        Begin(row, unit, effect, target);
        if (unit.mCurMobalId == MobaObjectID.HeroShengTangCiKe && row.site == 3)
            et_record = et;
    }

    /// <summary>Each of several targets gets an effect of its own.</summary>
    private void CastAtMany(string id, SkillNode row, CharacterState unit, SceneObject? emissionPoint)
    {
        // This skill flies to a point and not at a unit: an empty object is set max_fly ahead of
        // the emission point, or of the unit if there is none. It belongs to this cast, so it is
        // destroyed at once if no track came about, and otherwise when the track's effect
        // despawns.
        if (unit.mCurMobalId == MobaObjectID.HeroTufu && row.site == 1)
        {
            var from = emissionPoint.Alive() ?? Object;
            var end = new SceneObject(EffectTrackBase.NullTarget,
                EffectManager.EffectNip) { Position = from.Position + from.Forward * row.max_fly };
            CastOne(id, row, unit, end, emissionPoint);
            if (et == null)
                end.Destroy();
            else
                et.OnEffectDespawn += end.Destroy;
            return;
        }

        // Each Begin overwrites et, so afterwards it holds the track of the last target; with
        // nobody in reach it stays as it was.
        foreach (var target in GetMultiTargetByCondition(row, unit))
        {
            if (AddAttackEffect(id, row, unit, emissionPoint) is { } effect)
                Begin(row, unit, effect, target.Object);
        }
    }

    private void Begin(SkillNode row, CharacterState unit, SceneObject effect, SceneObject? target)
    {
        et = CastBehaviours.Make(row, effect, unit);
        if (et == null)
        {
            EffectPool.Instance.Despawn(effect, true);
            return;
        }

        // Fits the time of a plain melee blow to the attack speed: with efficiency_time 0.6,
        // animatorTime 1 and attackSpeed 2, pace is 2 and the time 0.3. A pace of zero or less is
        // left out, which also avoids dividing by zero.
        if (row is { skill_type: SkillCastType.MeleeEffect, site: 0 } && row.animatorTime * unit.attackSpeed is > 0 and var pace)
            et.destoryTime = row.efficiency_time / pace;
        et.Init(row, target, unit.Object, null);
    }

    private SceneObject? AddAttackEffect(string id, SkillNode row, CharacterState unit, SceneObject? emissionPoint)
    {
        var path = GetEffectResourceRoot() + GetSkillName(id, row);
        // The ending depends on whether the row adds a state: "skill1" becomes "skill1_1_2" with
        // one and "skill1_1_1" without.
        if (unit.mCurMobalId == MobaObjectID.HeroLuosa && row.site == 1)
            path += row.add_state is { Length: > 0 } ? "_1_2" : "_1_1";
        var effect = BattleUtil.AddEffectTo(path, Object, id, row, unit);
        if (effect == null)
        {
            if (!GameLibrary.CheckIsHeroBoss(unit))
                GameDebug.LogError("特效为空，检查路径@@" + path, DebugLevel.Message);
            return null;
        }

        if (emissionPoint != null)
            effect.Position = emissionPoint.Position;
        // Takes the effect out from under the unit, so that it isn't carried along when the unit
        // moves or turns.
        effect.SetParent(EffectManager.EffectNip);
        return effect;
    }

    private SceneObject MakeEmpty(string name) =>
        new(name, EffectManager.EffectNip) { Active = false, Position = Object.Position, Rotation = Object.Rotation };

    /// <summary>Whom a cast for several picks: the unit's own target first, then the nearest.</summary>
    private List<CharacterState> GetMultiTargetByCondition(SkillNode row, CharacterState unit)
    {
        // A list of its own, since CastAtMany walks through it while casting.
        var targets = new List<CharacterState>();
        Physics.OverlapSphere(unit.Object.Position, GameLibrary.GetSkillDistBySkillAndTarget(unit, row), GameLibrary.GetAllLayer,
            around);
        foreach (var body in around)
        {
            if (body.GetComponent<CharacterState>() is { } other && GameLibrary.CheckHitCondition(row, unit, other)
                && GameLibrary.IsInvisiblityCanSetTarget(unit, other) && IsAhead(unit, other, row))
                targets.Add(other);
        }

        // A ceiling of 0 means no limit, and then the order is left as found. Otherwise -1 puts
        // the attack target before any distance: with a ceiling of 2 and others at 1 and 3, an
        // attack target at 5 is picked first, then the one at 1.
        return row.target_ceiling == 0 ? targets
            : [.. targets.OrderBy(other =>
                other == unit.attackTarget ? -1 : Vector3.Distance(unit.Object.Position, other.Object.Position))
                .Take(row.target_ceiling)];
    }

    private static bool IsAhead(CharacterState unit, CharacterState other, SkillNode row) =>
        GroundView.Sees(unit.Object.Position, unit.Object.Forward, other.Object.Position, row.angle);
}
