using Harbour.Engine;

namespace Harbour.Game;

/// <summary>What every description of a piece of gear begins with: icon, name, and who can wear it where.</summary>
public abstract class EquipTipContext : DataContext
{
    private const string For = "UI_ZB_XX_001";

    /// <summary>So the tables write that a set gives nothing.</summary>
    private const string Nothing = "0";

    public DataProperty<string?> EquipFrameIconProperty { get; } = new();

    public DataProperty<string?> ItemIconProperty { get; } = new();

    public DataProperty<string?> ItemIconAltasProperty { get; } = new();

    public DataProperty<string?> NameLabelProperty { get; } = new();

    public DataProperty<string?> DesLabelProperty { get; } = new();

    public string? EquipFrameIcon { get => EquipFrameIconProperty.Value; set => EquipFrameIconProperty.Value = value; }

    public string? ItemIcon { get => ItemIconProperty.Value; set => ItemIconProperty.Value = value; }

    public string? ItemIconAltas { get => ItemIconAltasProperty.Value; set => ItemIconAltasProperty.Value = value; }

    public string? NameLabel { get => NameLabelProperty.Value; set => NameLabelProperty.Value = value; }

    public string? DesLabel { get => DesLabelProperty.Value; set => DesLabelProperty.Value = value; }

    /// <summary>What a set gives for two, three and four pieces; green as far as so many are worn.</summary>
    internal static string SetText(ItemNodeState row, int worn)
    {
        string?[] gifts = [.. new[] { row._describe2, row._describe3,
            row._describe4 }.Select(static gift => gift == Nothing ? "" : gift)];
        var given = Math.Clamp(worn - 1, 0, gifts.Length);
        var (green, grey) = (string.Join('\n', gifts[..given]), string.Join('\n', gifts[given..]));
        return given == 0 ? $"[bbbbbb]{grey}[-]"
            : given == gifts.Length ? $"[2dd740]{green}[-]"
            : $"[2dd740]{green}[-][bbbbbb]\n{grey}[-]";
    }

    /// <summary>How many pieces of the set are worn, of how many.</summary>
    internal static string SetTitle(int title, ItemNodeState row, int worn) =>
        $"{TI18N.GetLang(title)} ({worn}/{row.suit_id!.Length + 1})";

    /// <summary>What a piece does of its own comes before its numbers; empty where there are only those.</summary>
    internal static string DeedOf(ItemNodeState row) => GearChoice.IsChosen(row) ? $"[F0C878]{GearDeeds.Describe(row)}[-]" : "";

    protected static bool HasSet(ItemNodeState row) => row.suit_id is { Length: > 0 };

    /// <param name="texts">The first of three texts around the level and the place.</param>
    protected void ShowItem(ItemData item, string afterName, int texts, string? place, string trades)
    {
        var row = item.Node;
        NameLabel = GoodsDataOperation.Instance.JointEquipNameColour(row.name, (GradeType)row.grade) + afterName;
        (ItemIconAltas, EquipFrameIcon, ItemIcon) = (row.icon_atlas, item.GradIconName, row.icon_name);
        DesLabel = $"{TI18N.GetLang(texts)}{row.props_lv}{TI18N.GetLang(texts + 1)}{TI18N.GetLang(texts + 2)}{place}"
            + $"\n{FerrowUtil.GetLanguageConfigValue(For)}{trades}";
    }
}

/// <summary>A part of a description: a heading and lines of attributes.</summary>
public abstract class EquipTipPartContext : DataContext
{
    public DataProperty<string?> TitleLabelProperty { get; } = new();

    public DataProperty<string?> AttributeLabelProperty { get; } = new();

    public DataList<EquipSiteTipItemContext> Items { get; } = [];

    public string? TitleLabel { get => TitleLabelProperty.Value; set => TitleLabelProperty.Value = value; }

    public string? AttributeLabel { get => AttributeLabelProperty.Value; set => AttributeLabelProperty.Value = value; }
}

/// <summary>What one piece gives, by itself or strengthened.</summary>
public sealed class EquipSiteTipItemContext : EquipTipPartContext
{
    /// <summary>What a piece gives, by attribute index.</summary>
    public float[]? AttributeArr
    {
        get;
        set
        {
            if (value is not { Length: > 0 })
                return;
            field = value;
            GetEquipSiteArr(value, false);
        }
    }

    /// <summary>What strengthening gives, by attribute index.</summary>
    public float[]? AttributeIntensifyArr
    {
        get;
        set
        {
            if (value is not { Length: > 0 })
                return;
            field = value;
            GetEquipSiteArr(value, true);
        }
    }

    private void GetEquipSiteArr(float[] values, bool isIntensify) =>
        AttributeLabel = (isIntensify ? "[2dd740]" : "[ffffff]") + DataHelp.GetEquipSiteArr(values, isIntensify);
}

/// <summary>A place of a hero and what is worn there.</summary>
public sealed class EquipSiteTipContext : EquipTipContext
{
    public DataList<EquipSiteTipItemContext> Items { get; } = [];

    public EquipData? Data
    {
        get;
        set
        {
            field = value;
            if (value != null)
                Refresh(value);
        }
    }

    /// <summary>How many pieces of a set the hero on the screen wears, this one included.</summary>
    private static int WornOf(ItemNodeState row)
    {
        var places = playerData.GetInstance().GetHeroDataByID(Global.equipSelectHero?.id ?? 0)?.equipSite.Values;
        return 1 + row.suit_id!.Sum(member => places?.Count(place => place.EquipId == member) ?? 0);
    }

    private void Refresh(EquipData place)
    {
        var item = new ItemData(place.EquipId);
        ShowItem(item, place.IntensifyLevel < 1 ? "" : $" [2dd740]+{place.IntensifyLevel}[-]", 101442, place.siteDes,
            place.Profession_limit);
        Items.Clear();
        if (DeedOf(item.Node) is { Length: > 0 } deed)
            Items.Add(new EquipSiteTipItemContext { TitleLabel = TI18N.GetLang("GearInFights"), AttributeLabel = deed });
        Items.Add(new EquipSiteTipItemContext { TitleLabel = TI18N.GetLang(101445), AttributeArr = item.Node.propertylist });
        if (HasSet(item.Node))
        {
            var worn = WornOf(item.Node);
            Items.Add(new EquipSiteTipItemContext { TitleLabel = SetTitle(101446, item.Node, worn),
                AttributeLabel = SetText(item.Node, worn) });
        }

        if (place.IntensifyLevel > 0)
            Items.Add(new EquipSiteTipItemContext { TitleLabel = TI18N.GetLang(101447),
                AttributeIntensifyArr = place.equipSiteTotalAttrs });
        if (place.EnchantmentId != 0 && GameLibrary.Instance().ItemStateList.TryGetValue(place.EnchantmentId, out var stone))
            Items.Add(new EquipSiteTipItemContext { TitleLabel = TI18N.GetLang(101448), AttributeLabel = stone.describe });
    }
}

/// <summary>What describes a piece from the bag: writing <see cref="Data"/> shows it.</summary>
public abstract class EquipPieceTipContext : EquipTipContext
{
    public EquipBagItemData? Data
    {
        get;
        set
        {
            field = value;
            if (value != null)
                Refresh(value, value.Node);
        }
    }

    protected abstract void Refresh(EquipBagItemData piece, ItemNodeState row);
}

/// <summary>A piece that could be worn.</summary>
public sealed class EquipTipModelContext : EquipPieceTipContext
{
    public DataList<EquipSiteTipItemContext> Items { get; } = [];

    protected override void Refresh(EquipBagItemData piece, ItemNodeState row)
    {
        ShowItem(piece, "", 101452, DataHelp.CheckPlace(row.place), DataHelp.CheckLimit(row.profession_limit));
        Items.Clear();
        if (DeedOf(row) is { Length: > 0 } deed)
            Items.Add(new EquipSiteTipItemContext { TitleLabel = TI18N.GetLang("GearInFights"), AttributeLabel = deed });
        Items.Add(new EquipSiteTipItemContext { TitleLabel = TI18N.GetLang(101455), AttributeArr = row.propertylist });
        if (HasSet(row))
            Items.Add(new EquipSiteTipItemContext { TitleLabel = SetTitle(101456, row, 0), AttributeLabel = SetText(row, 0) });
    }
}
