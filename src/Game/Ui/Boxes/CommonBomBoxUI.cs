/*
 * Keeps the current two-button notice in a static field. Callers fetch it with Instance, then fill
 * and show it with SetInfo. A click goes through Close, which forgets the notice, destroys its box
 * and runs that side's callback.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>A notice with a title and two answers, from a template of the caller's. Any answer closes it.</summary>
public sealed class CommonBomBoxUI
{
    private static CommonBomBoxUI? _instance;

    private readonly SceneObject? _curObj;
    private CloseUICallBack? _leftCallBack;
    private CloseUICallBack? _rightCallBack;

    private CommonBomBoxUI(string path)
    {
        _curObj = Box.Open(path);
        if (_curObj == null)
            return;
        _curObj.Find<GUISingleButton>("leftBtn").onClick = OnLeftClick;
        _curObj.Find<GUISingleButton>("rightBtn").onClick = OnRightClick;
    }

    public delegate void CloseUICallBack();

    /// <summary>The open notice, or a new one.</summary>
    public static CommonBomBoxUI Instance(string path)
    {
        // The path counts only when a box is made: an open notice comes back whatever its path.
        // One without a box is replaced, so a missing template is tried again.
        if (_instance is null || _instance._curObj == null)
            _instance = new CommonBomBoxUI(path);
        return _instance;
    }

    /// <summary>
    /// Texts come right before left, callbacks left before right. Refilling an open notice replaces
    /// both callbacks, so the earlier ones no longer run.
    /// </summary>
    public void SetInfo(string title, string content, string rightTxt, string leftTxt, CloseUICallBack? leftCallBack,
        CloseUICallBack? rightCallBack)
    {
        (_leftCallBack, _rightCallBack) = (leftCallBack, rightCallBack);
        if (_curObj == null)
            return;
        _curObj.Find<Label>("title").Text = title;
        _curObj.Find<Label>("content").Text = content;
        _curObj.Find<Label>("leftBtn/Label2").Text = leftTxt;
        _curObj.Find<Label>("rightBtn/Label1").Text = rightTxt;
        Show(true);
    }

    public void Show(bool isShow)
    {
        if (_curObj != null)
            _curObj.Active = isShow;
    }

    /// <summary>Darkens what lies behind, or not.</summary>
    public void ShowMask(bool isShow)
    {
        if (_curObj != null && _curObj.Find("maskBg") is { } mask)
            mask.Active = isShow;
    }

    public void OnLeftClick() => Close(_leftCallBack);

    public void OnRightClick() => Close(_rightCallBack);

    /// <summary>
    /// Closes without an answer: neither callback runs.
    /// </summary>
    public void OnDestroy() => Close(null);

    /// <summary>Closes first: the answer may show the next notice.</summary>
    private void Close(CloseUICallBack? answer)
    {
        _instance = null;
        // Without a box there is nothing to destroy, yet the answer still runs.
        if (_curObj != null)
            Box.Close(_curObj);
        answer?.Invoke();
    }
}
