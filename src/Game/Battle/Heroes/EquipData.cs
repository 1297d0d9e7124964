namespace Harbour.Game;

/// <summary>One equipment position of a hero. The position carries the strength; what is worn only fills it.</summary>
public sealed class EquipData
{
    private const int FirstName = 101918;
    private const int NamedSites = 8;
    private const int Strengthened = (int)AttrType.magic_resist + 1;

    private const string Frames = "zb_jichu";

    /// <summary>What the frames of empty positions show, by position.</summary>
    private static readonly string[] FramePieces = ["wuqi", "toukui", "kaijia", "tui", "shou", "xie"];

    /// <summary>Frames of positions that no hero has yet stand in the texts.</summary>
    private const int FirstFrameText = 101526 - 7;

    /// <summary>The position's name, and the frame of an empty one.</summary>
    public string? siteDes;
    public string? frameIcon;

    /// <summary>Who wears it, in a preset.</summary>
    public long heroId;
    public int grade;

    /// <summary>The gems by their slot, from 1.</summary>
    public OrderedDictionary<int, EquipSiteItem> gemSite = [];

    /// <summary>What the position gives, by attribute index.</summary>
    public float[] equipSiteTotalAttrs = new float[AttributeList.Length];

    private ItemData? equipItemData;
    private int level;
    private long mEquipSiteId;
    private int mIntensifyLevel;
    private int site;

    public EquipData()
    {
    }

    public EquipData(long equipSiteId) => EquipSiteId = equipSiteId;

    public EquipData(long equipSiteId, int intensifyLevel)
        : this(equipSiteId) => IntensifyLevel = intensifyLevel;

    /// <summary>The item that is worn here; 0 for none.</summary>
    public long EquipId { get; set; }

    /// <summary>The enchanted stone; 0 for none.</summary>
    public int EnchantmentId { get; set; }

    /// <summary>The position's number, from 1.</summary>
    public int Site
    {
        get => site;
        set
        {
            site = value;
            GetInfo(value);
            GetFrameInfo(value);
        }
    }

    /// <summary>The piece that is worn here; null while none ever was.</summary>
    public ItemData? EquipItemData
    {
        get
        {
            if (equipItemData != null)
                equipItemData.Id = EquipId;
            else if (EquipId != 0)
                equipItemData = new ItemData(EquipId);
            return equipItemData;
        }
    }

    /// <summary>The hero's level that the worn piece takes.</summary>
    public int Level => EquipItemData is { } item ? level = item.Node.props_lv : level;

    /// <summary>Who can wear what is worn here.</summary>
    public string Profession_limit => DataHelp.CheckLimit(EquipItemData?.Node.profession_limit);

    /// <summary>The row of what the position gives.</summary>
    public long EquipSiteId
    {
        get => mEquipSiteId;
        set
        {
            if (mEquipSiteId == value)
                return;
            mEquipSiteId = value;
            GetProperty();
        }
    }

    public int IntensifyLevel
    {
        get => mIntensifyLevel;
        set
        {
            if (mIntensifyLevel == value)
                return;
            mIntensifyLevel = value;
            GetProperty();
        }
    }

    /// <summary>Names the position as that of an index.</summary>
    public void GetInfo(int index)
    {
        if (index is >= 1 and <= NamedSites)
            siteDes = TI18N.GetLang(FirstName + index);
    }

    /// <summary>Gives the position the empty frame of an index.</summary>
    public void GetFrameInfo(int index) => frameIcon =
        index >= 1 && index <= FramePieces.Length ? Frames + FramePieces[index - 1]
        : index is > 0 and <= NamedSites ? TI18N.GetLang(FirstFrameText + index)
        : "";

    /// <summary>Works out again what the position gives.</summary>
    public void GetProperty()
    {
        if (Tables.Row<EquipPositionNode>(mEquipSiteId) is not { } row)
            return;
        Array.Clear(equipSiteTotalAttrs);
        if (Tables.Row<EquipPostionLvNode>(mIntensifyLevel) is not { } level)
            return;
        ReadOnlySpan<float> given = [row.hp, row.mp, row.attack, row.magic, row.armor, row.magic_resist];
        for (var i = 0; i < Strengthened; i++)
        {
            var digits = (AttrType)i is AttrType.attack or AttrType.magic ? 1 : 0;
            equipSiteTotalAttrs[i] = (float)Math.Round((double)(given[i] * level.factor), digits, MidpointRounding.AwayFromZero);
        }
    }
}

/// <summary>A gem in one of a position's slots.</summary>
public sealed class EquipSiteItem() : ItemData(0)
{
    /// <summary>The slot, from 1.</summary>
    public int Index;
}
