using Harbour.Engine;

namespace Harbour.Game;

/// <summary>The player's pets, and the one that follows.</summary>
[PerAccount]
public sealed partial class PetModel : Singleton<PetModel>
{
    /// <summary>What hatched is being shown.</summary>
    public bool isShow;

    /// <summary>What hatched last.</summary>
    public List<ItemData> summonItemList = [];

    /// <summary>The name over the pet that follows.</summary>
    public string mainPetName = "";

    /// <summary>The pet that follows; 0 is none.</summary>
    public long mainPetID { get; set; }
}

/// <summary>Shows which pets hatched.</summary>
public abstract partial class UISummonResult : GUIBase
{
    public static UISummonResult? instance;

    public void ShowItem() => NotYet.Built("UISummonResult.ShowItem");
}
