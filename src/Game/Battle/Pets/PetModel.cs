using Harbour.Engine;

namespace Harbour.Game;

/// <summary>The player's pets, the one that follows, and what they need.</summary>
[PerAccount]
public sealed partial class PetModel : Singleton<PetModel>
{
    /// <summary>A pet's row lies this far behind the item that becomes the pet.</summary>
    public const long petIdInterconversionPetItemId = 585000000;

    /// <summary>The place of the skill that was changed last; -1 once it has been shown.</summary>
    public int skillIndex = -1;

    public List<PetInfo> petInfos = [];

    /// <summary>What the pet that was asked about would leave behind.</summary>
    public List<ItemData> consumables = [];

    /// <summary>By pet and star, of the last pet that was asked about.</summary>
    public Dictionary<string, Dictionary<int, PetTrainDetailInfo>> petTrainDetailInfos = [];

    /// <summary>The training that the player neither kept nor gave up yet.</summary>
    public TrainScoreType trainScore = TrainScoreType.None;
    public int[] trainArray = new int[5];

    /// <summary>The pets are known.</summary>
    public bool isAreadGetPetList;

    /// <summary>The player doesn't want to be asked before a pet awakens, or goes.</summary>
    public bool isAwakenTip, isResolveTip;

    /// <summary>What hatched last.</summary>
    public List<ItemData> summonItemList = [];

    /// <summary>Seconds until the next free egg of the harbour (gold) and from afar (diamond).</summary>
    public long goldCountdown, diamondCountdown;
    public byte goldCount, goldMaxCount, diamondCount, diamondMaxCount;
    public string? refreshDay;

    /// <summary>The pet that leads the team.</summary>
    public string mainServerID = "";

    /// <summary>The name over the pet that follows.</summary>
    public string mainPetName = "";

    public int[]? awakenItemNum, awakenItemIDs;
    public int foodGreen, foodBlud, foodPurple;

    /// <summary>Something hatches or is being shown: no further egg yet.</summary>
    public bool isShow;

    private long petID;

    /// <summary>The pet that follows; 0 is none. Whoever sets it has set <see cref="mainPetName"/> before.</summary>
    public long mainPetID
    {
        get => petID;
        set
        {
            petID = value;
            if (CharacterManager.playerCS.Alive() is not { } unit)
                return;
            unit.HidePet();
            unit.CreatePet(value, mainPetName);
        }
    }

    public TrainScoreType TrainScore => trainScore;

    public int TrainScoreInt
    {
        set => trainScore = (TrainScoreType)value;
    }

    public void GetMainServerID()
    {
        if (string.IsNullOrEmpty(mainServerID))
            mainServerID = petInfos.Find(static pet => pet.isTeam)?.serverId ?? mainServerID;
    }

    /// <summary>An attribute at a level.</summary>
    public int PetAtributeCalculate(int level, int aptitude, int baseAtribute) => baseAtribute + level * aptitude / 1000;

    /// <summary>Lets everything be read again that holds texts of the player's language.</summary>
    public void ClearData()
    {
        isAreadGetPetList = false;
        petInfos.Clear();
        consumables.Clear();
        petTrainDetailInfos.Clear();
        summonItemList.Clear();
    }

    internal PetInfo? Find(string? serverId) => petInfos.Find(pet => pet.serverId == serverId);
}
