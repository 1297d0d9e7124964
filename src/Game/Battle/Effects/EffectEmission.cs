using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Makes the effects of one unit: what its strikes and spells become in the world.</summary>
public sealed partial class EffectEmission : Component
{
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

    private readonly List<Collider> around = [];
    private CharacterState? _cs;

    /// <summary>What the latest cast became.</summary>
    public EffectTrackBase? et { get; set; }

    /// <summary>Whose effects it makes.</summary>
    public CharacterState? cs => _cs != null ? _cs : _cs = Object.GetComponentAbove<CharacterState>();

    /// <summary>The row of a unit's movement: "attack1", "skill2", "skill202".</summary>
    public static SkillNode? GetSkillNodeByKey(string? s, CharacterState? attackerCS)
    {
        if (string.IsNullOrEmpty(s) || attackerCS == null || GameLibrary.skillNodeList is not { } rows)
            return null;
        if (SecondParts.TryGetValue((attackerCS.mCurMobalId, s), out var second) && rows.TryGetValue(second, out var row))
            return row;
        var attacks = GameLibrary.GetAttackCount(attackerCS);
        if (GameLibrary.CheckNeexMultiSegentSkillHero(attackerCS, s))
        {
            var place = GetIndexByStringKey(attackerCS, GameLibrary.GetAnimatorName(s)) - attacks + 1;
            return rows.GetValueOrDefault(GameLibrary.GetMultiSegmentSkillId(attackerCS, place, GameLibrary.GetAnimatorIndex(s)));
        }

        var index = GetIndexByStringKey(attackerCS, s);
        if (index > attacks - 1)
            return GameLibrary.GetCurrentSkillNodeByCs(attackerCS, index - attacks + 1);
        return attackerCS.CharData?.attrNode?.skills.ElementAtOrDefault(index);
    }

    /// <summary>The place of a movement's skill: first the plain blows, then the skills. What has no such name counts as the first.</summary>
    public static int GetIndexByStringKey(CharacterState cs, string key)
    {
        if (key.StartsWith("attack", StringComparison.Ordinal) && key.Length == 7 && key[6] is >= '1' and <= '5')
            return key[6] - '1';
        return key.StartsWith("skill", StringComparison.Ordinal) && key.Length == 6 && key[5] - '0' is >= 1 and <= SkillPlaces and var place
            ? GameLibrary.GetAttackCount(cs) + place - 1
            : 0;
    }

    /// <summary>Casts the skill of a movement.</summary>
    /// <param name="emissionPoint">Where on the unit it begins; none for the unit itself.</param>
    public void PlayAttackEffect(string id, SceneObject? target, SceneObject? emissionPoint)
    {
        if (GetSkillNodeByKey(id, cs) is not { skill_type: SkillCastType.MeleeEffect })
            NotYet.Built("EffectEmission.PlayAttackEffect");
    }

    /// <summary>A blow arrives: it strikes whoever of those before the unit its row may hit.</summary>
    public void HitAction(SkillNode effect, SceneObject? target)
    {
        if (effect.skill_type != SkillCastType.MeleeEffect || cs is not { } unit)
            return;
        CharacterData? worth = null;
        GameLibrary.SetSkillDamageCharaData(ref worth, effect, unit);
        foreach (var struck in FindStruck(effect, target, unit))
            struck.HitBy(effect, unit, worth!, false, true);
    }

    /// <summary>Shows on its unit that it was hit.</summary>
    public void PlayHitEffect(SkillNode effect, CharacterState targetCs, CharacterState attackerCs) =>
        NotYet.Built("EffectEmission.PlayHitEffect");

    /// <summary>The flash at the weapon.</summary>
    public void PlaySpellEffect(string id) => NotYet.Built("EffectEmission.PlaySpellEffect");

    public void PlayDieEffect() => NotYet.Built("EffectEmission.PlayDieEffect");

    /// <summary>The folder of its unit's effects.</summary>
    public string GetEffectResourceRoot() => NotYet.Built("EffectEmission.GetEffectResourceRoot", "");

    private List<CharacterState> FindStruck(SkillNode effect, SceneObject? target, CharacterState unit)
    {
        around.Clear();
        Physics.OverlapSphere(unit.Object.Position, GameLibrary.GetSkillDistBySkillAndTarget(unit, effect), GameLibrary.GetAllLayer, around);
        var struck = new List<CharacterState>();
        foreach (var body in around)
        {
            if (body.GetComponent<CharacterState>() is { } other && GameLibrary.CheckHitCondition(effect, unit, other)
                && (!effect.isSingle || other.Object == target) && IsAhead(unit.Object, other.Object.Position, effect.angle))
                struck.Add(other);
        }

        return struck;
    }

    /// <summary>Within a cone before the unit, or behind it for an angle below 0; any direction will do for a row without one.</summary>
    private static bool IsAhead(SceneObject unit, Vector3 place, float angle)
    {
        var way = (place - unit.Position) with { Y = 0 };
        if (angle == 0 || way == Vector3.Zero)
            return true;
        var middle = Vector3.Normalize(unit.Forward with { Y = 0 }) * MathF.Sign(angle);
        return Vector3.Dot(middle, Vector3.Normalize(way)) >= MathF.Cos(MathF.Min(MathF.Abs(angle), 360) / 2 * Maths.Radians);
    }
}
