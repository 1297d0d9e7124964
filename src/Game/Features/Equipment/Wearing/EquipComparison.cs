using System.Text;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>A piece that could be worn, beside what is worn now.</summary>
public sealed class EquipRightModelContext : EquipPieceTipContext
{
    public DataList<EquipRightTipItemContext> Items { get; } = [];

    /// <summary>The place with what is worn now. Writing <see cref="Data"/> compares with it.</summary>
    public EquipData? ComparEquipData { get; set; }

    protected override void Refresh(EquipBagItemData piece, ItemNodeState row)
    {
        ShowItem(piece, "", 101437, DataHelp.CheckPlace(row.place), DataHelp.CheckLimit(row.profession_limit));
        Items.Clear();
        if (DeedOf(row) is { Length: > 0 } deed)
            Items.Add(new EquipRightTipItemContext { TitleLabel = TI18N.GetLang("GearInFights"), AttributeLabel = deed });
        var worn = ComparEquipData?.EquipId is not (null or 0) ? ComparEquipData.EquipItemData : null;
        Items.Add(new EquipRightTipItemContext
        {
            TitleLabel = TI18N.GetLang(101440), ComparItemarr = worn?.Node.propertylist, AttributeArr = row.propertylist,
        });
        if (HasSet(row))
            Items.Add(new EquipRightTipItemContext { TitleLabel = SetTitle(101441, row, 0), AttributeLabel = SetText(row, 0) });
    }
}

/// <summary>Attributes of one piece, and by how much another is better or worse.</summary>
public sealed class EquipRightTipItemContext : EquipTipPartContext
{
    /// <summary>What the piece gives, by attribute index. Writing it compares.</summary>
    public float[]? AttributeArr
    {
        get;
        set
        {
            if (value is not { Length: > 0 })
                return;
            field = value;
            GetEquipSiteArr(value);
        }
    }

    /// <summary>What the piece that is worn now gives. Without one everything is a gain.</summary>
    public float[]? ComparItemarr
    {
        get;
        set
        {
            if (value is { Length: > 0 })
                field = value;
        }
    }

    /// <summary>All that the piece gives, with the difference; then what only the other one has.</summary>
    private void GetEquipSiteArr(float[] values)
    {
        var (names, text) = (HeroAttributeData.Instance, new StringBuilder());
        var gains = values.Select((value, i) => value - (ComparItemarr?.ElementAtOrDefault(i) ?? 0)).ToArray();
        for (var i = 0; i < values.Length; i++)
        {
            if (values[i] <= 0)
                continue;
            text.Append(text.Length > 0 ? "\n" : "").Append(names.GetHeroAttribute(i)).Append("  +").Append(Shown(values[i], i));

            // A line that is too long breaks before both numbers, not between them.
            if (gains[i] != 0)
                text.Append(gains[i] > 0 ? "\u00A0\u00A0[7BE07A]+" : "\u00A0\u00A0[FF8F82]-").Append(Shown(MathF.Abs(gains[i]), i)).Append("[-]");
        }

        for (var i = 0; i < values.Length; i++)
        {
            if (gains[i] < 0 && values[i] <= 0)
                text.Append(text.Length > 0 ? "\n" : "").Append($"[FF8F82]{names.GetHeroAttribute(i)}  -{Shown(-gains[i], i)}[-]");
        }

        AttributeLabel = text.ToString();

        string Shown(float value, int index) => names.AttributeShowHandle(value, (AttrType)index);
    }
}
