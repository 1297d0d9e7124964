using CustomDataType;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Keeps the aiming area of each skill message beside it.</summary>
public static class SkillDataExt
{
    private static Dictionary<int, RangenValue> areas = [];

    public static void Init(this PB_Datas.SkillData row, floatArray2? rangens)
    {
        if (rangens != null)
            areas[row.ID] = new RangenValue(rangens.value.ConvertAll(NumberText.Of));
    }

    /// <summary>The area that was read for this skill, or an empty one.</summary>
    public static RangenValue RangenValue(this PB_Datas.SkillData row) => areas.GetValueOrDefault(row.ID) ?? new RangenValue();
}
