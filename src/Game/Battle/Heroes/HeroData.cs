using Oremond;
using PB_Datas;

namespace Harbour.Game;

/// <summary>A hero: the player's own, another player's, or one made up for a preview or a battle.</summary>
public sealed partial class HeroData : CharacterData
{
    public long playerId;

    /// <summary>Stands in the line-up that is being edited.</summary>
    public bool isPlay;

    public int destinyLevel;
    public int star = 1;

    /// <summary>The player owns the hero.</summary>
    public bool isHas;

    /// <summary>Which of the four skills a hero uses who is called into a battle, from 1.</summary>
    public int summonHeroSkillIndex = 4;

    /// <summary>Levels of the passive attributes, by their id.</summary>
    public OrderedDictionary<int, int> skillPassiveArrtDic = [];

    /// <summary>Fighting power as the server counts it.</summary>
    public float fc;

    /// <summary>Experience within the level, and what the level needs.</summary>
    public int exps;
    public int currentToNextAllExps;

    /// <summary>The hero's row; null when the id has none.</summary>
    public HeroPbData? node;

    /// <summary>The level before the last battle was settled.</summary>
    public int settlementPreLevel;

    /// <summary>Skins that the player owns for this hero; true for the one that is worn.</summary>
    public OrderedDictionary<long, bool> haveSkinIDList = [];

    /// <summary>The equipment positions, from 1.</summary>
    public OrderedDictionary<int, EquipData> equipSite = [];

    /// <summary>What the hero gains once all positions reach a level.</summary>
    public List<EquipPositionAddNode> equipSiteAddIdNodeList = [];

    /// <summary>The battle's experience counts for the hero, and the game may add it before the server tells.</summary>
    public bool canAddExp = true;
    public bool canManualAddExp = true;

    /// <summary>The page of runes that the hero uses.</summary>
    public long runeId = 1;

    /// <summary>Ids of rows end in two digits that never count.</summary>
    private const int Family = 100;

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
            SetLevelAndStarData(mId, mLevel, mStar);
    }

    /// <summary>A hero as the server tells it.</summary>
    public HeroData(object? data) => SetData(data);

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
            if (_skinID != 0)
                return _skinID;
            if (node?.skinId?.value is [var first, ..])
                return _skinID = first;
            GameDebug.LogError("皮肤表数据为空", DebugLevel.ConfigurationTable);
            return 0;
        }
        set => _skinID = value;
    }

    /// <summary>They may sit on mounts.</summary>
    public bool CanRide => node?.mountTypes?.value.Contains(1) ?? false;

    public SkinData? heroSkin => _skin?.ID == skinId ? _skin : _skin = DatasManager.Instance.GetData<SkinData>(skinId);

    /// <summary>Experience that the level needs.</summary>
    public int MaxExps
    {
        get
        {
            if (Tables.Row<HeroUpGradeNode>(lvl) is { } level)
                currentToNextAllExps = level.exp;
            return currentToNextAllExps;
        }
    }

    public void SetExps(int value) => exps = value;

    public int GetExps() => exps;

    public float GetFC() => fc;

    /// <summary>Finds the hero's rows and positions. Positions that are there keep what was put into them.</summary>
    public void SetNodeByIdAndGrade(long mId, int mGrade)
    {
        id = mId / Family * Family;
        node = DatasManager.Instance.GetData<HeroPbData>(id);
        foreach (var (i, row) in (node?.equipment?.value ?? []).Index())
        {
            if (equipSite.TryGetValue(i + 1, out var position))
                position.EquipSiteId = row;
            else
                equipSite.Add(i + 1, new EquipData(row) { Site = i + 1 });
        }

        if (node?.equipmentAdd?.value is { Count: > 0 } bonuses)
        {
            var rows = QvDataNodeTable<EquipPositionAddNode>.GetSingleton();
            equipSiteAddIdNodeList =
                [.. bonuses.Select(bonus => rows.FindDataByType(bonus)).OfType<EquipPositionAddNode>()
                    .Where(static b => b.released == 1)];
        }

        attrNode = Tables.Row<HeroAttrNode>(id + mGrade) ?? attrNode;
    }

    /// <summary>Gives the hero all positions anew, strengthened to one level.</summary>
    public void AddFakeEquips(int lvl, int grade)
    {
        if (lvl < 1)
            return;
        if (node?.equipment == null)
        {
            GameDebug.LogError("heroNode.equipment is null", DebugLevel.None);
            return;
        }

        foreach (var (i, row) in node.equipment.value.Index())
            equipSite[i + 1] = new EquipData(row, lvl) { grade = grade, Site = i + 1 };
    }

    /// <summary>Puts an item on a hero's position, or with 0 none. False when there is no such position.</summary>
    public bool ChangeEquipSiteInfo(HeroData? hd, int pos, int equipID)
    {
        if (hd == null || !hd.equipSite.TryGetValue(pos, out var position))
            return false;
        position.Site = pos;
        position.EquipId = equipID;
        return true;
    }

    public bool ChangeEquipSiteInfo(long heroID, int pos, int equipID) =>
        ChangeEquipSiteInfo(playerData.GetInstance().GetHeroDataByID(heroID), pos, equipID);

    public bool ChangeEquipSiteInfo(long heroID, int pos, int equipID, out EquipData? position)
    {
        position = playerData.GetInstance().GetHeroDataByID(heroID)?.equipSite.GetValueOrDefault(pos);
        return ChangeEquipSiteInfo(heroID, pos, equipID);
    }
}
