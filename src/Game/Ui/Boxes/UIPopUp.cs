using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Which answers a question allows.</summary>
public enum UIPopupType { EnSureAndCancel = 0, OnlyEnSure = 1, OnlyCancel = 2 }

/// <summary>
/// The usual question with one or two answers. There is one box: a question asked while it is open takes the place of the
/// former, whose answers are then never called.
/// </summary>
public sealed class UIPopUp : Singleton<UIPopUp>
{
    private const int TextLayout = 120031;

    private GUISingleButton ensureBtn;
    private GUISingleButton cancelBtn;
    private GUISingleLabel text;
    private SceneObject? objPanle;
    private UIPopupType _type;
    private Action? ensureCall;
    private Action? cancelCall;

    /// <summary>Where the template has the two buttons.</summary>
    private Vector3 ensurePlace;
    private Vector3 cancelPlace;

    /// <summary>Asks. The text stands in the middle for 0, at the left for 1, else as the template has it.</summary>
    public void InitUI(string? str, UIPopupType type, string ensurelabelDes, string cancellabelDes, Action? ensureCall,
        Action? cancelCall, int leftorcenter)
    {
        if (objPanle == null && !Open(leftorcenter))
            return;
        _type = type;
        this.ensureCall = ensureCall;
        this.cancelCall = cancelCall;
        text.text = FerrowUtil.ToLocalizationRechargeGold(FerrowUtil.ToLocalizationRecharge(str ?? ""));
        ensureBtn.text = FerrowUtil.ToLocalizationNeed(FerrowUtil.ToLocalizationConfrim(ensurelabelDes));
        cancelBtn.text = FerrowUtil.ToLocalizationNoNedd(FerrowUtil.ToLocalizationCancel(cancellabelDes));
        PlaceButtons();
        text.SetLabelConfig(TextLayout);
    }

    public void EnsureBtn()
    {
        Close();
        ensureCall?.Invoke();
    }

    public void CancelBtn()
    {
        Close();
        cancelCall?.Invoke();
    }

    public void Close()
    {
        if (objPanle != null)
            Box.Close(objPanle);
        objPanle = null;
    }

    private bool Open(int leftorcenter)
    {
        var box = Box.Open(GUIManager.GetPrefabPathFromKey(UIPanelID.UIPopUp));
        if (box == null)
            return false;
        objPanle = box;
        ensureBtn = box.Find<GUISingleButton>("EnsureBtn");
        cancelBtn = box.Find<GUISingleButton>("CancelBtn");
        text = box.Find<GUISingleLabel>("Text");
        (ensurePlace, cancelPlace) = (ensureBtn.Object.LocalPosition, cancelBtn.Object.LocalPosition);
        if (text.Label is { } label && leftorcenter is 0 or 1)
            label.Align = leftorcenter == 1 ? TextAlign.Left : TextAlign.Centre;
        ensureBtn.onClick = EnsureBtn;
        cancelBtn.onClick = CancelBtn;
        return true;
    }

    /// <summary>A single button stands in the middle.</summary>
    private void PlaceButtons()
    {
        var middle = new Vector3(0, ensurePlace.Y, 0);
        ensureBtn.Object.Active = _type != UIPopupType.OnlyCancel;
        cancelBtn.Object.Active = _type != UIPopupType.OnlyEnSure;
        ensureBtn.Object.LocalPosition = _type == UIPopupType.OnlyEnSure ? middle : ensurePlace;
        cancelBtn.Object.LocalPosition = _type == UIPopupType.OnlyCancel ? middle : cancelPlace;
    }
}
