using Harbour.Engine;

namespace Harbour.Game;

/// <summary>How good a training was, or all trainings of a star together.</summary>
public enum TrainScoreType { None = -1, Cultures = 0, Common = 1, Well = 2, Rare = 3, Perfect = 4 }

/// <summary>One of the player's pets, as the server told of it.</summary>
public sealed partial class PetInfo
{
    /// <summary>Its row in the table of pets; 0 for an empty place.</summary>
    public long petId;

    /// <summary>By this the server knows the pet.</summary>
    public string serverId = "";
    public string name = "";
    public short lv;
    public byte renameNum;

    /// <summary>Experience since the last level, and what is left over when no further level can be had.</summary>
    public int currExp, expPool;

    /// <summary>The player keeps it; it is in the team; it leads the team.</summary>
    public bool isLock, isPerch, isTeam;

    /// <summary>The skills that it uses by itself; the first is shown.</summary>
    public long[]? skills;

    /// <summary>The things that it has learned.</summary>
    public List<ItemData> passivitySkills = [];

    /// <summary>What a thousand levels add.</summary>
    public int hpTalent, attackTalent, magicTalent, armorTalent, magicResistTalent;
    public int hp, attack, magic, armor, magicResist;

    /// <summary>What trainings have added.</summary>
    public int hpExt, attackExt, magicExt, armorExt, magicResistExt;
    public int fightScore, star;
    public short trainNum;

    private PetNode? node;
    private Atlas? _uiAtlas;

    /// <summary>What it is called: by the player, or by the table in the player's language.</summary>
    public string Name
    {
        get => FerrowUtil.GetLanguageConfigValue(name) is { Length: > 0 } known ? known : name;
        set => name = value;
    }

    public int Grade => Node?.grade ?? 1;

    public PetNode? Node
    {
        get => petId == 0 ? node : Tables.Row<PetNode>(petId) is { } row ? node = row : node;
        set => node = value;
    }

    public Atlas? UiAtlas
    {
        get
        {
            if (_uiAtlas == null && Node is { icon_atlas.Length: > 0 } row)
                _uiAtlas = ResourceManager.Instance.GetUIAtlas(row.icon_atlas);
            return _uiAtlas;
        }
        set => _uiAtlas = value;
    }

    /// <summary>
    /// The five attributes in the order of the tables: talent, the best one of its kind, base and what was trained.
    /// </summary>
    internal (int Talent, int Limit, int Base, int Trained)[] Attributes =>
    [
        (hpTalent, Node?.hpGrowthRateLimit ?? 0, hp, hpExt),
        (attackTalent, Node?.attackGrowthRateLimit ?? 0, attack, attackExt),
        (magicTalent, Node?.magicGrowthRateLimit ?? 0, magic, magicExt),
        (armorTalent, Node?.armorGrowthRateLimit ?? 0, armor, armorExt),
        (magicResistTalent, Node?.magic_resistGrowthRateLimit ?? 0, magicResist, magicResistExt),
    ];

    /// <summary>The share of a bar; an unknown limit fills nothing.</summary>
    internal static float Share(int value, int limit) => limit > 0 ? Math.Clamp((float)value / limit, 0, 1) : 0;

    /// <summary>An attribute on paper, with what trainings added.</summary>
    internal static string Written(int value, int trained) =>
        $"{FerrowUtil.Amount(value)}{(trained > 0 ? $"[7BE07A]+{FerrowUtil.Amount(trained)}" : "")}";
}

/// <summary>What the kept trainings of one star have brought.</summary>
public sealed class PetTrainDetailInfo
{
    public int Star { get; set; }

    /// <summary>The highest star of any pet.</summary>
    public int MaxStar { get; set; } = 5;

    public int Hp { get; set; }

    public int Attack { get; set; }

    public int Magic { get; set; }

    public int Armor { get; set; }

    public int MagicResist { get; set; }

    /// <summary>How many trainings were kept.</summary>
    public int TrainNum { get; set; }

    internal int[] Gains => [Hp, Attack, Magic, Armor, MagicResist];

    internal void Read(JsonMap told)
    {
        Star = AscertainUtil.TryGetInt(told, "star", 0);
        Hp = AscertainUtil.TryGetInt(told, "hp", 0);
        Attack = AscertainUtil.TryGetInt(told, "attack", 0);
        Magic = AscertainUtil.TryGetInt(told, "magic", 0);
        Armor = AscertainUtil.TryGetInt(told, "armor", 0);
        MagicResist = AscertainUtil.TryGetInt(told, "magicResist", 0);
        TrainNum = AscertainUtil.TryGetInt(told, "trainNum", 0);
    }
}

public static partial class FerrowUtil
{
    /// <summary>What a pet is worth in a fight: its attributes by their weights.</summary>
    public static float GetPetFightScore(PetInfo pet) => Tables.Row<AfcNode>(2) is { } weight
        ? pet.hp * weight.hp + pet.attack * weight.attack + pet.magic * weight.magic + pet.armor * weight.armor
            + pet.magicResist * weight.magic_resist
        : 0;
}
