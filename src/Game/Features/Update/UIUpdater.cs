/*
 * Drives an update screen from outside through Instance: callers set titles and progress, and may
 * put a question with two answers. Progress given as a count or a fraction ends in LoadingPercent,
 * which moves the slider. ShowAlert fills the question and hands both answers to AddAlertClick;
 * either click runs Answer, which closes the question before it calls back.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>A screen for updates: two titles, a bar, and a question with two answers.</summary>
public sealed class UIUpdater : Component
{
    /// <summary>The last one made.</summary>
    public static UIUpdater? Instance;

    public SceneObject root;
    public Slider? slider;
    public Label? mainTitleText;
    public Label? subTitleText;

    /// <summary>The question: its text and answers.</summary>
    public SceneObject alert;
    public Label m_Info;
    public GUISingleButton m_Confirm;
    public GUISingleButton m_Cancel;

    /// <summary>Follows an answer.</summary>
    public delegate void ALERT_CALLBACK(object? parameter);

    /// <summary>
    /// Reads 0 without a slider. The setter doesn't clamp; SetSubTitle does that through CheckNum
    /// first.
    /// </summary>
    public float LoadingPercent
    {
        get => slider.Alive()?.Value ?? 0;
        set
        {
            if (slider != null && slider.Value != value)
                slider.Value = value;
        }
    }

    public string MainTitle
    {
        set => Write(mainTitleText, value);
    }

    public string SubTitle
    {
        set => Write(subTitleText, value);
    }

    public static float CheckNum(float percent) => Math.Clamp(percent, 0, 1);

    /// <summary>
    /// Switches root, while ShowLoading turns on the object this component sits on.
    /// </summary>
    public void SetActive(bool active) => root.Active = active;

    public void ShowLoading() => Object.Active = true;

    /// <summary>
    /// The cast keeps the fraction: 3 of 4 gives 0.75, where whole numbers would give 0. A length
    /// of 0 gives an empty bar.
    /// </summary>
    public void SetSubTitle(string subtitle, int nowCount, int length) =>
        SetSubTitle(subtitle, length > 0 ? (float)nowCount / length : 0);

    public void SetSubTitle(string subtitle, float percent)
    {
        SubTitle = subtitle;
        LoadingPercent = CheckNum(percent);
    }

    /// <summary>Asks. A question asked meanwhile takes the place of the former.</summary>
    public void ShowAlert(string info, ALERT_CALLBACK? confirm, ALERT_CALLBACK? cancel, object? confirmParam, object? cancelParam,
        string confirmStr, string cancelStr)
    {
        alert.Active = true;
        m_Info.Text = info;
        m_Confirm.text = FerrowUtil.ToLocalizationConfrim(confirmStr);
        m_Cancel.text = FerrowUtil.ToLocalizationCancel(cancelStr);
        AddAlertClick(confirm, cancel, confirmParam, cancelParam);
    }

    /// <summary>
    /// Assigns rather than adds, so one click runs one callback, that of the latest question.
    /// </summary>
    public void AddAlertClick(ALERT_CALLBACK? confirm, ALERT_CALLBACK? cancel, object? confirmParam, object? cancelParam)
    {
        m_Confirm.onClick = () => Answer(confirm, confirmParam);
        m_Cancel.onClick = () => Answer(cancel, cancelParam);
    }

    public void RemoveAlertClick() => m_Confirm.onClick = m_Cancel.onClick = null;

    protected override void OnCreated() => Instance = this;

    protected override void OnStarted() => SetSubTitle(" ", 0);

    /// <summary>The question is over first, so that what follows may ask the next one.</summary>
    private void Answer(ALERT_CALLBACK? follows, object? parameter)
    {
        // Must precede the callback: a ShowAlert made in it sets new handlers, which a later
        // removal would wipe out. The callback and its parameter are arguments here, so clearing
        // the handlers doesn't lose them.
        RemoveAlertClick();
        alert.Active = false;
        follows?.Invoke(parameter);
    }

    private static void Write(Label? label, string text)
    {
        if (label != null)
            label.Text = text;
    }
}
