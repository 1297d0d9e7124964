/*
 * Shows the current time and, for one kind of action point, the recovery times, the purchases made
 * and the recovery interval. The kind comes from SetInfo or from the first opening parameter.
 * OnLoadData marks the panel ready and shows it, after which Refresh runs on showing and again
 * each frame. It reads the shared player data anew each time, so the panel keeps no times of its
 * own.
 */
using System.Globalization;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Tells when energy or vitality grows back, while a finger rests on its icon.</summary>
public sealed class UICountdownPanel : GUIBase
{
    public GUISingleLabel currentTime;
    public GUISingleLabel buyCount;
    public GUISingleLabel nextTime;
    public GUISingleLabel allTime;
    public GUISingleLabel time;

    private static UICountdownPanel? instance;

    private ActionPointType type;
    private Label? singleLabel;
    private Label? allLabel;

    /// <summary>The panel, while it is open.</summary>
    public static UICountdownPanel? Instance => instance.Alive();

    public override UIPanelID GetUIKey() => UIPanelID.UICountdownPanel;

    public void SetInfo(ActionPointType type) => this.type = type;

    protected override void OnLoad()
    {
        instance = this;
        base.OnLoad();
    }

    protected override void Init()
    {
        singleLabel = Object.Find("Empty/SingleRecoverLabel")?.GetComponent<Label>();
        allLabel = Object.Find("Empty/AllRecoverLabel")?.GetComponent<Label>();
    }

    protected override void SetUI(object?[]? uiParams)
    {
        // Without a kind as first parameter the one already set stays, so SetInfo may be called
        // beforehand.
        if (uiParams is [ActionPointType wanted, ..])
            type = wanted;
        base.SetUI(null);
    }

    protected override void OnLoadData()
    {
        State = EnumObjectState.Ready;
        Show();
    }

    protected override void ShowHandler() => Refresh();

    protected override void OnFrame() => Refresh();

    private void Refresh()
    {
        var points = playerData.GetInstance().actionData;
        var times = TimeManager.Instance;
        currentTime.text = times.GetGameTime(times.ConvertIntDateTime(Auxiliary.GetNowTime()));
        // The last argument is the first of three consecutive text keys. Energy uses 100017 to
        // 100019 and vitality 100014 to 100016; those rows must keep their order.
        if (type == ActionPointType.Energy)
            Fill(points.energyTime, points.allEnergyTime, points.energyBuyTimes, points.energyTimeBucket, 100017);
        else if (type == ActionPointType.Vitality)
            Fill(points.vitalityTime, points.allVitalityTime, points.vitalityBuyTimes, points.vitalityTimeBucket, 100014);
    }

    /// <summary>The texts follow each other: the unit of minutes, and the captions of the two times.</summary>
    private void Fill(long next, long all, int bought, float minutes, int firstText)
    {
        nextTime.text = TimeManager.Instance.GetMilliTimeClockText(next);
        allTime.text = TimeManager.Instance.GetMilliTimeClockText(all);
        buyCount.text = bought.ToString(CultureInfo.InvariantCulture);
        time.text = NumberText.Of(minutes) + TI18N.GetLang(firstText);
        // Both captions are optional: Init leaves the field null when the child object or its
        // label isn't found.
        if (singleLabel != null)
            singleLabel.Text = TI18N.GetLang(firstText + 1);
        if (allLabel != null)
            allLabel.Text = TI18N.GetLang(firstText + 2);
    }
}
