using PB_Datas;

namespace Harbour.Game;

// What a hero's attributes are made of.
public sealed partial class HeroData
{
    /// <summary>From the equipment positions, and from level and stars; by attribute index.</summary>
    public float[] equipTotalAttrs = new float[AttributeList.Length];
    public float[] levelAndStarTotalAttrs = new float[AttributeList.Length];

    private const int PositionsOfSet = 6;

    /// <summary>Health, attack, magic, armour and magic resistance grow with the level.</summary>
    private static readonly AttrType[] Growing =
        [AttrType.hp, AttrType.attack, AttrType.magic, AttrType.armor, AttrType.magic_resist];

    /// <summary>The attributes before and after the last <see cref="RefreshAttrPeople"/>.</summary>
    private (float[] Told, float[] Shown)? refreshed;

    /// <summary>Works out what level and stars give. Only heroes that the server doesn't tell of need it.</summary>
    public void SetLevelAndStarData(long mId, int mLevel, int mStar)
    {
        id = mId / Family * Family;
        node = DatasManager.Instance.GetData<HeroPbData>(id);
        if (node?.GetStarGrowUpData(mStar) is not { } rates || rates.Length < Growing.Length)
            return;
        foreach (var (i, type) in Growing.Index())
            levelAndStarTotalAttrs[(int)type] = rates[i] * mLevel;
    }

    /// <summary>Adds up what the positions give, and the bonus for all of them at one level.</summary>
    public void CalculateEquipsTotalAttr()
    {
        Array.Clear(equipTotalAttrs);
        foreach (var position in equipSite.Values)
        {
            for (var i = 0; i <= (int)AttrType.magic_resist; i++)
                equipTotalAttrs[i] += position.equipSiteTotalAttrs[i];
        }

        foreach (var bonus in equipSiteAddIdNodeList)
        {
            if (equipSite.Values.Count(position => position.IntensifyLevel == bonus.equipment_lv) < PositionsOfSet)
                continue;
            for (var i = 0; i <= (int)AttrType.skill_hurt; i++)
                equipTotalAttrs[i] += bonus.base_Propers[i];
            equipTotalAttrs[(int)AttrType.reduce_cd] = bonus.reduce_cd;
        }
    }

    /// <summary>Works out the attributes from the tables.</summary>
    public void RefreshAttr()
    {
        var isTold = useServerAttr;
        useServerAttr = false;
        ComputeAttributes();
        useServerAttr = isTold;
    }

    /// <summary>Works out the attributes from what the server told, or from the tables where it tells nothing.</summary>
    public void RefreshAttrPeople()
    {
        // Bonuses count once, however often this is called.
        if (refreshed is { } last && finalAttrs.AsSpan().SequenceEqual(last.Shown))
            last.Told.CopyTo(finalAttrs.AsSpan());
        float[] told = [.. finalAttrs];
        ComputeAttributes();
        refreshed = useServerAttr ? (told, [.. finalAttrs]) : null;
    }

    private void ComputeAttributes()
    {
        CalculateEquipsTotalAttr();
        for (var i = 0; i < finalAttrs.Length; i++)
            Formula.SetAttrTo(ref finalAttrs, (AttrType)i, Formula.GetSingleAttribute(this, (AttrType)i));
    }
}
