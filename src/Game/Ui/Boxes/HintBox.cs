using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// Asks before something is spent. There is one box; <see cref="FerrowUtil"/> has the usual questions. Each answer closes it
/// first, so that what is called may ask the next question.
/// </summary>
public sealed class HintBox : Singleton<HintBox>
{
    private const string Path = "Prefab/UIPanel/HintBox";

    /// <summary>Long questions whose layout depends on the language.</summary>
    private static readonly int[] OwnLayouts = [100285, 100300, 100277];

    /// <summary>The open box; none when nothing is asked.</summary>
    public SceneObject? objPanle;

    private Label label;
    private Label ensurelabel;
    private Label cancellabel;
    private Action? ensureCall;
    private Action? closeCall;

    /// <summary>Asks. The first action follows a yes, the second any answer.</summary>
    public void InitUI(string? str, Action? call, Action? close, string ensurelabelDes, string cancellabelDes)
    {
        if (objPanle == null && !Open())
            return;
        Refresh(str, call, close, ensurelabelDes, cancellabelDes);
        var layout = string.IsNullOrEmpty(str) ? 0 : Array.Find(OwnLayouts, key => str == TI18N.GetLang(key));
        if (layout != 0)
            FerrowUtil.SetLabelConfig(label, layout.ToString());
    }

    /// <summary>Asks something else in the open box.</summary>
    public void Refresh(string? str, Action? call, Action? close, string ensurelabelDes, string cancellabelDes)
    {
        if (objPanle == null)
            return;
        if (!string.IsNullOrEmpty(str))
            label.Text = str;
        ensurelabel.Text = FerrowUtil.ToLocalizationConfrim(ensurelabelDes);
        cancellabel.Text = FerrowUtil.ToLocalizationCancel(cancellabelDes);
        (ensureCall, closeCall) = (call, close);
    }

    public void CloseSelfPanle() => Close(null);

    private bool Open()
    {
        var box = Box.Open(Path);
        if (box == null)
            return false;
        objPanle = box;
        label = box.Find<Label>("Label");
        ensurelabel = box.Find<Label>("EnsureBtn/Label");
        cancellabel = box.Find<Label>("CancelBtn/Label");
        box.Find<GUISingleButton>("EnsureBtn").onClick = () => Close(ensureCall);
        box.Find<GUISingleButton>("CancelBtn").onClick = CloseSelfPanle;
        return true;
    }

    private void Close(Action? answer)
    {
        if (objPanle == null)
            return;
        var close = closeCall;
        Box.Close(objPanle);
        objPanle = null;
        answer?.Invoke();
        close?.Invoke();
    }
}
