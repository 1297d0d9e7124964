using Harbour.Engine;

namespace Harbour.Game;

/// <summary>While a panel is open, the red points on it that have an id show what the server says.</summary>
public sealed class RedPointsBelow : Component
{
    protected override void OnEnabled()
    {
        RedPointManager.Instance.RefreshRedPointEvent += Show;
        Show(0);
    }

    protected override void OnDisabled() => RedPointManager.Instance.RefreshRedPointEvent -= Show;

    private void Show(int changed)
    {
        foreach (var point in Object.GetComponentsBelow<RedPoint>(withInactive: true).Where(static point => point.CheckID > 0))
            point.IsShow = RedPointManager.Instance.IsShowRedPoint(point.CheckID);
    }
}
