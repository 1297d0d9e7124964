using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Makes rows of the server's lists of daily tasks and bounties.</summary>
public sealed partial class UIActivitiesManager : Singleton<UIActivitiesManager>
{
    public bool DailyHandler(JsonMap? data)
    {
        NotYet.Built("UIActivitiesManager.DailyHandler");
        return false;
    }

    public bool RewardListHandler(JsonMap? data)
    {
        NotYet.Built("UIActivitiesManager.RewardListHandler");
        return false;
    }

    /// <summary>What is gathered at a place; 0 when there is no such place.</summary>
    public long GetCollectItemID(long place) =>
        QvDataNodeTable<CollectNode>.GetSingleton().FindDataByType(place)?.collectid is { Length: > 0 } things ? things[0, 0] : 0;
}
