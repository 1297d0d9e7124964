using Harbour.Engine;

namespace Harbour.Game;

/// <summary>The player's pets, and the one that follows.</summary>
[PerAccount]
public sealed partial class PetModel : Singleton<PetModel>
{
    /// <summary>The name over the pet that follows.</summary>
    public string mainPetName = "";

    /// <summary>The pet that follows; 0 is none.</summary>
    public long mainPetID { get; set; }
}
