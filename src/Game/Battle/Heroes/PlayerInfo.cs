namespace Harbour.Game;

/// <summary>How far a hero has come on their own.</summary>
public sealed class PlayerInfo
{
    public int Level { get; set; }

    public int Quality { get; set; }

    public int CurrentStone { get; set; }

    public int NeedStone { get; set; }

    public int CurrentExp { get; set; }
}
