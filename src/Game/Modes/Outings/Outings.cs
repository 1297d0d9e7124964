using Harbour.Engine;

namespace Harbour.Game;

/// <summary>A way out of town that opens with a function, whoever leads the player there.</summary>
internal sealed record Outing(int Function, Action Go)
{
    /// <summary>Follows the way, or tells when it opens.</summary>
    public void Enter()
    {
        if (DataDefine.isSkipFunction || CityWays.Enter(Function))
            Go();
    }

    public void Bind(GUISingleButton way, SceneObject cover)
    {
        UIExpeditionFunctionPanel.ShowLock(cover, Function);
        way.onClick = Enter;
    }
}

internal static class Outings
{
    public static readonly Outing Expedition = new(18, static () => UIExpeditionMgr.RequestCharts());
    public static readonly Outing Breakwater = new(47, static () => UIEndlessTrialMgr.Instance.RequestData());
    public static readonly Outing Lighthouse = new(40, static () => UIIceTowerMgr.Instance().Show(false));
    public static readonly Outing Guests = new(48, static () => UIChallengeBossPanelMgr.Instance().SendInfo());
    public static readonly Outing TeamGuest = new(91, static () => CityWays.Open(UIPanelID.UIActivityTeam));

    /// <summary>From anywhere in town: first the hub, to which the player comes back.</summary>
    public static void Open(Outing way)
    {
        CityWays.Open(UIPanelID.UIExpeditionEnterPanel);
        way.Enter();
    }
}
