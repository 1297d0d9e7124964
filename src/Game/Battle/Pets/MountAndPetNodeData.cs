using Harbour.Engine;
using PB_Datas;

namespace Harbour.Game;

/// <summary>What can follow or carry the player.</summary>
public enum MountAndPet { Null = 0, Mount = 1, Pet = 2 }

/// <summary>A mount that the player has.</summary>
public sealed class ShoucangData
{
    public long id;
    public string uuid = "";
    public int level;
    public int state;
}

/// <summary>The player's mounts and the pets that are only for show.</summary>
[PerAccount]
public sealed partial class MountAndPetNodeData : Singleton<MountAndPetNodeData>
{
    /// <summary>The chosen row of the older stables.</summary>
    public int seletIndex;

    /// <summary>The older stables show mounts.</summary>
    public bool ShowType = true;

    /// <summary>All mounts that there are.</summary>
    public List<UIMountNode> mplist = [];

    /// <summary>Those that the player has.</summary>
    public Dictionary<long, ShoucangData> haveMountlist = [];

    /// <summary>The mount in use; 0 or less is none.</summary>
    public long currentMountID;
    public long currentPetID;

    /// <summary>The mount that the player sits on; 0 is none.</summary>
    public long goMountID;
    public long godefPetID;

    public bool IsHaveThisMount(long id) => haveMountlist.ContainsKey(id);

    /// <summary>How many of a pet the player has, or whether they have a mount.</summary>
    public int GetMountOrPetCount(long id, MountAndPet type) => type switch
    {
        MountAndPet.Pet => PetModel.Instance.petInfos.Count(pet => pet.petId == id),
        MountAndPet.Mount => IsHaveThisMount(id) ? 1 : 0,
        _ => 0,
    };

    /// <summary>1 when the player owns the hero that an item stands for. Their ids differ in the first three digits.</summary>
    public int GetHeroCount(long itemId)
    {
        var id = $"{itemId}";
        var hero = FerrowUtil.StringToLong("201" + (id.Length > 3 ? id[3..] : ""));
        return playerData.GetInstance().herodataList.Exists(owned => owned.id == hero) ? 1 : 0;
    }

    public List<UIMountNode> GetMPlist()
    {
        mplist.Clear();
        mplist.AddRange(Tables.Rows<UIMountNode>());
        return mplist;
    }

    /// <summary>The heroes who can ride mounts of a type.</summary>
    public List<string> GetHerolist(int mountandpetType) =>
    [
        .. (DatasManager.Instance.GetDatas<HeroPbData>() ?? []).Where(static hero => hero.released == 1)
            .SelectMany(hero => (hero.mountTypes?.value ?? []).Where(type => type == mountandpetType).Select(_ => $"{hero.ID}")),
    ];
}
