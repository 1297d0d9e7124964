using System.Globalization;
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
        ShowLeft(way);
    }

    /// <summary>Says on the way's picture what is left of it today.</summary>
    public void ShowLeft(GUISingleButton way) => Outings.ShowToday(way, UIActivtityModel.Today.GetValueOrDefault(Function) switch
    {
        [Outings.UnderWay, _] => TI18N.GetLang("UI_YZ_011"),
        [var left, 0] => string.Format(CultureInfo.InvariantCulture, TI18N.GetLang("OutingOil"), left),
        [var left, var most] => Outings.LeftOf(left, most),
        _ => "",
    });
}

internal static class Outings
{
    public static readonly Outing Expedition = new(18, static () => UIExpeditionMgr.RequestCharts());
    public static readonly Outing Breakwater = new(47, static () => UIEndlessTrialMgr.Instance.RequestData());
    public static readonly Outing Lighthouse = new(40, static () => UIIceTowerMgr.Instance().Show(false));
    public static readonly Outing Guests = new(48, static () => UIChallengeBossPanelMgr.Instance().SendInfo());
    public static readonly Outing TeamGuest = new(91, static () => CityWays.Open(UIPanelID.UIActivityTeam));

    public static IEnumerable<Outing> Challenges => [Expedition, Breakwater, Lighthouse, Guests, TeamGuest];

    /// <summary>Told instead of a number while a journey or a watch goes on.</summary>
    public const int UnderWay = -1;

    internal static string LeftOf(int left, int most) => left > 0
        ? string.Format(CultureInfo.InvariantCulture, TI18N.GetLang("UILevelLaRemainTimes"), left, most)
        : TI18N.GetLang("OutingDone");

    internal static void ShowToday(GUISingleButton way, string words)
    {
        if (way.Object.Find("Today") is not { } plate)
            return;
        plate.Active = words.Length > 0;
        plate.Find<Label>("Label").Text = words;
    }

    /// <summary>From anywhere in town: first the hub, to which the player comes back.</summary>
    public static void Open(Outing way)
    {
        CityWays.Open(UIPanelID.UIExpeditionEnterPanel);
        way.Enter();
    }
}
