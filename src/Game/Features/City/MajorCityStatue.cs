using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Honours one of the best of the arena in the main city.</summary>
public sealed partial class MajorCityStatue : Component
{
    public int rank;
    public int playerId;
    public string tempname = "";
    public long heroId;
    public long skinId;

    public void CreatStatue() => NotYet.Built("MajorCityStatue.CreatStatue");
}
