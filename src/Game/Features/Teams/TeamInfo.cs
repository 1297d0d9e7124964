namespace Harbour.Game;

/// <summary>A line-up in its formation.</summary>
public sealed partial class TeamInfo
{
    public long formationId;
}
