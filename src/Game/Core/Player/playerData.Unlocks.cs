namespace Harbour.Game;

/// <summary>Announces newly unlocked functions.</summary>
public delegate void HaveNewUnlock();

// What the player has unlocked and learned.
public sealed partial class playerData
{
    /// <summary>Functions that have been unlocked and not yet announced.</summary>
    public readonly List<UnLockFunctionNode> mUnloc = [];

    /// <summary>Announces unlocked functions once a dialogue or battle is over.</summary>
    public HaveNewUnlock? UnlockSystem;

    /// <summary>Words of the server's, by which guides and unlocked functions know what is done.</summary>
    public readonly uint[] infodata = new uint[1024];
}
