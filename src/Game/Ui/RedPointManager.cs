/*
 * Passes both refresh calls to NotYet.Built under the method's own name; ids and show flag go
 * unread.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Knows which buttons carry a red dot.</summary>
public sealed partial class RedPointManager : Singleton<RedPointManager>
{
    public void RefreshRedPointData(int id, int isShow) => NotYet.Built("RedPointManager.RefreshRedPointData");

    public void DoRefreshRedPoint(int checkID) => NotYet.Built("RedPointManager.DoRefreshRedPoint");
}
