using Harbour.Engine;

namespace Harbour.Game;

/// <summary>The older red points: a flag for each button that has news behind it.</summary>
public sealed partial class RedPointManager : Singleton<RedPointManager>
{
    public void RefreshRedPointData(int id, int isShow) => NotYet.Built("RedPointManager.RefreshRedPointData");

    public void DoRefreshRedPoint(int checkID) => NotYet.Built("RedPointManager.DoRefreshRedPoint");
}
