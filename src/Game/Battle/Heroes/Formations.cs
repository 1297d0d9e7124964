using Harbour.Engine;
using PB_Datas;

namespace Harbour.Game;

/// <summary>A point of the board: five in front, five at the back, one for whom nobody expects.</summary>
public enum FormationPointIndex { _0, _1, _2, _3, _4, _5, _6, _7, _8, _9, _10, _11 }

/// <summary>The rows of the board.</summary>
public enum FormationPosType { FPT_Front = 0, FPT_Back = 1, FPT_Sneak = 2 }

/// <summary>A named arrangement of up to six seats.</summary>
public sealed class FormationTypeData(FormationData row)
{
    public long typeId => row.ID;

    public string iconName => row.Icon;

    public string name => FerrowUtil.GetLanguageConfigValue(row.Name);

    public string briefDescription => FerrowUtil.GetLanguageConfigValue(row.BriefDescription);

    /// <summary>What the back row, the front row and the hiding place are called.</summary>
    public string[] positionTypeName => [.. row.PositionTypeName.Select(FerrowUtil.GetLanguageConfigValue)];

    /// <summary>The line-ups that may choose it.</summary>
    public List<OpenSourceType> useages { get; } = [.. row.Useage.Select(static use => (OpenSourceType)use)];

    /// <summary>Its seats by their point, first to last.</summary>
    public OrderedDictionary<FormationPointIndex, FormationPointInfo> pointInfo { get; } = FormationPointInfo.Read(row);
}

/// <summary>One seat of a formation: where it is, whom it asks for and what it gives.</summary>
public sealed class FormationPointInfo
{
    /// <summary>The kind of condition that asks for a class.</summary>
    private const int NeedsClass = 2;

    private readonly string normalText, activeText;

    private FormationPointInfo(int ordinal, Seat seat)
    {
        (pointIndex, indexAtFormationPoints, rotation) = (ordinal, (FormationPointIndex)seat.Point, seat.Rotation);
        conditions = new() { [seat.Condition] = seat.Param };
        (normalAddBuffs, activeAddBuffs) = (Buffs(seat.Passive, seat.PassiveValues), Buffs(seat.Active, seat.ActiveValues));
        (normalText, activeText) = (seat.PassiveText, seat.ActiveText);
    }

    /// <summary>The seat's place in the formation, from 0.</summary>
    public int pointIndex { get; }

    public FormationPointIndex indexAtFormationPoints { get; }

    /// <summary>Where who stands there looks.</summary>
    public int rotation { get; }

    public OrderedDictionary<int, int> conditions { get; }

    /// <summary>For a hero who fits the seat; once all seats fit, <see cref="activeAddBuffs"/> take their place.</summary>
    public OrderedDictionary<long, float> normalAddBuffs { get; }

    public OrderedDictionary<long, float> activeAddBuffs { get; }

    public string normalAddEffectDes => FerrowUtil.GetLanguageConfigValue(normalText);

    public string activeAddEffectDes => FerrowUtil.GetLanguageConfigValue(activeText);

    /// <summary>The class that the seat asks for; null when anybody may stand there.</summary>
    public HeroDescribe? Needs => conditions.TryGetValue(NeedsClass, out var type) ? (HeroDescribe)type : null;

    /// <summary>
    /// The seats of a row. The first one without a point ends it; of two on the same point the later one counts.
    /// </summary>
    internal static OrderedDictionary<FormationPointIndex, FormationPointInfo> Read(FormationData row)
    {
        var points = new OrderedDictionary<FormationPointIndex, FormationPointInfo>();
        foreach (var (ordinal, seat) in SeatsOf(row).TakeWhile(static seat => seat.Point != 0).Index())
            points[(FormationPointIndex)seat.Point] = new FormationPointInfo(ordinal, seat);
        return points;
    }

    private static OrderedDictionary<long, float> Buffs(List<long> ids, List<float> values)
    {
        var buffs = new OrderedDictionary<long, float>();
        foreach (var (id, value) in ids.Zip(values))
            buffs[id] = value;
        return buffs;
    }

    private static Seat[] SeatsOf(FormationData row) =>
    [
        new(row.Pos1PointIndex, row.Pos1Rotation, row.Pos1Condition, row.Pos1ConditionParam, row.Pos1PassiveEffect,
            row.Pos1PassiveEffectParam, row.Pos1PassiveEffectDes, row.Pos1ActivatedEffect, row.Pos1ActivatedEffectParam,
            row.Pos1ActivatedEffectDes),
        new(row.Pos2PointIndex, row.Pos2Rotation, row.Pos2Condition, row.Pos2ConditionParam, row.Pos2PassiveEffect,
            row.Pos2PassiveEffectParam, row.Pos2PassiveEffectDes, row.Pos2ActivatedEffect, row.Pos2ActivatedEffectParam,
            row.Pos2ActivatedEffectDes),
        new(row.Pos3PointIndex, row.Pos3Rotation, row.Pos3Condition, row.Pos3ConditionParam, row.Pos3PassiveEffect,
            row.Pos3PassiveEffectParam, row.Pos3PassiveEffectDes, row.Pos3ActivatedEffect, row.Pos3ActivatedEffectParam,
            row.Pos3ActivatedEffectDes),
        new(row.Pos4PointIndex, row.Pos4Rotation, row.Pos4Condition, row.Pos4ConditionParam, row.Pos4PassiveEffect,
            row.Pos4PassiveEffectParam, row.Pos4PassiveEffectDes, row.Pos4ActivatedEffect, row.Pos4ActivatedEffectParam,
            row.Pos4ActivatedEffectDes),
        new(row.Pos5PointIndex, row.Pos5Rotation, row.Pos5Condition, row.Pos5ConditionParam, row.Pos5PassiveEffect,
            row.Pos5PassiveEffectParam, row.Pos5PassiveEffectDes, row.Pos5ActivatedEffect, row.Pos5ActivatedEffectParam,
            row.Pos5ActivatedEffectDes),
        new(row.Pos6PointIndex, row.Pos6Rotation, row.Pos6Condition, row.Pos6ConditionParam, row.Pos6PassiveEffect,
            row.Pos6PassiveEffectParam, row.Pos6PassiveEffectDes, row.Pos6ActivatedEffect, row.Pos6ActivatedEffectParam,
            row.Pos6ActivatedEffectDes),
    ];

    private readonly record struct Seat(int Point, int Rotation, int Condition, int Param, List<long> Passive,
        List<float> PassiveValues,
        string PassiveText, List<long> Active, List<float> ActiveValues, string ActiveText);
}

/// <summary>All formations, and the one that is being edited with the heroes on its points.</summary>
public static class FormationModule
{
    /// <summary>Whoever has no other formation stands in this one.</summary>
    public const long First = 1;

    public static long formationTypeId;
    public static FormationTypeData? curFormationTypeData;

    /// <summary>Who stands where: an entry for each point of the formation, null while it is free.</summary>
    public static OrderedDictionary<FormationPointIndex, HeroData?> formationUserPlayerInfo = [];

    private static List<FormationTypeData>? formationTypeDatas;

    /// <summary>Every formation, as the table has them.</summary>
    public static List<FormationTypeData> GetFormationTypeDatas()
    {
        if (formationTypeDatas is not { Count: > 0 })
            formationTypeDatas = DatasManager.Instance.GetDatas<FormationData>()?.ConvertAll(static row =>
                new FormationTypeData(row)) ?? [];
        return formationTypeDatas;
    }

    public static FormationTypeData? GetFormationTypeData(long typeId) =>
        GetFormationTypeDatas().Find(type => type.typeId == typeId);

    /// <summary>Begins to edit a formation, without heroes; one that no longer exists gives way to the first.</summary>
    public static void SetFormationType(long typeId)
    {
        if (typeId == formationTypeId)
            return;
        Clear();
        if ((GetFormationTypeData(typeId) ?? GetFormationTypeData(First)) is not { } type)
            return;
        foreach (var point in type.pointInfo.Keys)
            formationUserPlayerInfo[point] = null;
        (formationTypeId, curFormationTypeData) = (type.typeId, type);
    }

    public static void Clear() => (formationTypeId, curFormationTypeData, formationUserPlayerInfo) = (0, null, []);

    public static bool PointStandable(FormationPointIndex point) => GetPointInfo(point) != null;

    public static FormationPointInfo? GetPointInfo(FormationPointIndex point) =>
        curFormationTypeData?.pointInfo.GetValueOrDefault(point);

    /// <summary>The first free point; 0 when all are taken.</summary>
    public static FormationPointIndex GetPointIndexStandable() =>
        formationUserPlayerInfo.Where(static seat => seat.Value == null).Select(static seat => seat.Key).DefaultIfEmpty().Min();

    /// <summary>Places a hero, or frees the point. False when somebody else stands there, or nobody can.</summary>
    public static bool SetStandPoint(HeroData? hero, FormationPointIndex point)
    {
        if (!PointStandable(point) || (hero != null && GetStandPointHero(point) is { } other && other != hero))
            return false;
        formationUserPlayerInfo[point] = hero;
        return true;
    }

    public static FormationPointIndex GetStandPoint(HeroData? hero) =>
        hero == null ? FormationPointIndex._0 : formationUserPlayerInfo.FirstOrDefault(seat => seat.Value == hero).Key;

    public static HeroData? GetStandPointHero(FormationPointIndex point) => formationUserPlayerInfo.GetValueOrDefault(point);
}
