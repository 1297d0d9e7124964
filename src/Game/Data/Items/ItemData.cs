using Harbour.Engine;

namespace Harbour.Game;

/// <summary>What kind of reward a stack stands for.</summary>
public enum MailGoodsType
{
    ItemType = 1,
    GoldType = 101,
    HeroExp = 102,
    XuanshangGold = 103,
    AbattoirGold = 104,
    DiamomdType = 10101,
    PowerType = 10102,
    ExE = 1010101,
}

/// <summary>A stack of an item. Its name, icon and frame come from the item's row when they are first asked for.</summary>
public partial class ItemData
{
    /// <summary>What a reward's row gives: lists of item and count.</summary>
    public long[,]? goodsItem;

    private ItemNodeState? node;
    private string? _iconName, _gradIconName;
    private GradeType _gradeType;
    private Atlas? _uiAtlas, _sMallUiAtlas;

    public ItemData()
    {
    }

    public ItemData(long id) => Id = id;

    public long Id { get; set; }

    public int Count { get; set; }

    /// <summary>Tells stacks of one item apart; empty for plain items.</summary>
    public string Uuid { get; set; } = "";

    /// <summary>As its row has it, unless somebody gives another.</summary>
    public virtual string Name
    {
        get => field.Length > 0 ? field : Node.name ?? "";
        set;
    } = "";

    /// <summary>As <see cref="ItemType"/>.</summary>
    public int Types { get; set; }

    public string Describe { get; set; } = "";

    public int Cprice { get; set; }

    /// <summary>The currency that the stack stands for.</summary>
    public MoneyType MoneyTYPE { get; set; }

    public MailGoodsType GoodsType { get; set; }

    // What a reward gives beside its items.
    public int Diamond { get; set; }
    public long Gold { get; set; }
    public int Power { get; set; }
    public int Exe { get; set; }
    public int HeroExp { get; set; }
    public int XuanshangGold { get; set; }

    /// <summary>The item's row. An unknown item has an empty one.</summary>
    public ItemNodeState Node
    {
        get
        {
            if (node?.props_id == Id)
                return node;
            if (node != null)
                (_iconName, _gradIconName, _gradeType, _uiAtlas) = (null, null, GradeType.None, null);
            return node = GameLibrary.Instance().ItemStateList.GetValueOrDefault(Id) ?? new ItemNodeState { props_id = Id };
        }
    }

    public string IconName
    {
        get
        {
            var row = Node;
            if (string.IsNullOrEmpty(_iconName))
                _iconName = row.icon_name;
            return _iconName ?? "";
        }
        set => _iconName = value;
    }

    public GradeType GradeTYPE
    {
        get => _gradeType = (GradeType)Node.grade;
        set => _gradeType = value;
    }

    /// <summary>The sprite that frames it.</summary>
    public string GradIconName
    {
        get
        {
            var row = Node;
            return _gradIconName = GetFrameByGradeType(_gradeType == GradeType.None ? row.grade : (int)_gradeType);
        }
        set => _gradIconName = value;
    }

    /// <summary>The atlas of its icon; null when the tables name none that exists.</summary>
    public Atlas? UiAtlas
    {
        get
        {
            var row = Node;
            if (_uiAtlas != null)
                return _uiAtlas;
            if (string.IsNullOrEmpty(row.icon_atlas))
            {
                Log.Error($"策划表图集，路径配置是空值,{Id}");
                return null;
            }

            _uiAtlas = ResourceManager.Instance.GetUIAtlas(row.icon_atlas);
            if (_uiAtlas == null)
                Log.Error($"策划表图集，路径配置错了或者是空值吧,{Id}");
            return _uiAtlas;
        }
        set => _uiAtlas = value;
    }

    public Atlas? SMallUiAtlas
    {
        get => _sMallUiAtlas = ResourceManager.Instance.GetUIAtlas("SmallItemIcon");
        set => _sMallUiAtlas = value;
    }

    /// <summary>The sprite that frames an item of a grade.</summary>
    public static string GetFrameByGradeType(int grade) => grade switch
    {
        2 => "lv",
        3 => "lv1",
        4 => "lan",
        5 => "lan1",
        6 => "lan2",
        7 => "zi",
        8 => "zi1",
        9 => "zi2",
        10 => "zi3",
        11 => "jin",
        12 => "jin1",
        13 => "jin2",
        14 => "jin3",
        15 => "jin4",
        16 => "cheng",
        17 => "hong",
        18 => "caijin",
        _ => "bai",
    };

    public static string GetFrameByGradeType(GradeType grade) => GetFrameByGradeType((int)grade);

    /// <summary>Shows the mark in an icon's corner: fragments and soul stones have one.</summary>
    public static void SetAngleMarking(Sprite sprite, int type) =>
        ShowCorner(sprite, type == (int)ItemType.Skin ? "" : DataHelp.CheckCorner(type));

    /// <summary>Shows a mark, or none.</summary>
    internal static void ShowCorner(Sprite corner, string mark)
    {
        corner.Object.Active = mark != "";
        if (mark != "")
            corner.SpriteName = mark;
    }
}
