using Harbour.Engine;
using PB_Datas;

namespace Harbour.Game;

/// <summary>A hero: the player's own, another player's, or one made up for a preview or a battle.</summary>
public sealed partial class HeroData : CharacterData
{
    public long playerId;
    public int star = 1;

    /// <summary>The player owns the hero.</summary>
    public bool isHas;

    /// <summary>Fighting power as the server counts it.</summary>
    public float fc;

    /// <summary>The hero's row; null when the id has none.</summary>
    public HeroPbData? node;

    /// <summary>Skins that the player owns for this hero; true for the one that is worn.</summary>
    public OrderedDictionary<long, bool> haveSkinIDList = [];

    /// <summary>The page of runes that the hero uses.</summary>
    public long runeId = 1;

    private int _grade = 1;
    private long _skinID;
    private SkinData? _skin;

    public HeroData()
    {
    }

    public HeroData(long mId) => SetNodeByIdAndGrade(mId, 1);

    public HeroData(long mId, int mLevel)
        : this(mId) => lvl = mLevel;

    public HeroData(long mId, int mLevel, long skinId)
        : this(mId, mLevel) => this.skinId = skinId;

    public HeroData(long mId, int mLevel, int mGrade, int mStar, bool calculateStarAndLevel)
    {
        lvl = mLevel;
        star = mStar;
        _grade = mGrade;
        SetNodeByIdAndGrade(mId, mGrade);
        if (calculateStarAndLevel)
            NotYet.Built("HeroData.SetLevelAndStarData");
    }

    public int grade
    {
        get => _grade;
        set
        {
            _grade = value;
            SetNodeByIdAndGrade(id, value);
        }
    }

    /// <summary>The skin that is worn; at first the hero's first one.</summary>
    public long skinId
    {
        get
        {
            if (_skinID == 0)
                _skinID = node?.skinId?.value.FirstOrDefault() ?? 0;
            return _skinID;
        }
        set => _skinID = value;
    }

    public SkinData? heroSkin => _skin?.ID == skinId ? _skin : _skin = DatasManager.Instance.GetData<SkinData>(skinId);

    /// <summary>Finds the hero's rows. The last two digits of an id never count.</summary>
    public void SetNodeByIdAndGrade(long mId, int mGrade)
    {
        id = mId / 100 * 100;
        node = DatasManager.Instance.GetData<HeroPbData>(id);
        attrNode = QvDataNodeTable<HeroAttrNode>.GetSingleton().FindDataByType(id + mGrade) ?? attrNode;
    }

    /// <summary>Takes over what the server tells of the hero.</summary>
    public void SetData(object? data) => NotYet.Built("HeroData.SetData");

    /// <summary>Works out the attributes from the tables.</summary>
    public void RefreshAttr() => NotYet.Built("HeroData.RefreshAttr");
}
