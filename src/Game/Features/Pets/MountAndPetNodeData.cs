using Harbour.Engine;

namespace Harbour.Game;

/// <summary>The player's mounts and the pets that are only for show.</summary>
[PerAccount]
public sealed partial class MountAndPetNodeData : Singleton<MountAndPetNodeData>
{
    /// <summary>The mount in use; 0 or less is none.</summary>
    public long currentMountID;

    /// <summary>The mount that the player sits on; 0 is none.</summary>
    public long goMountID;
    public long godefPetID;
}
