/*
 * Holds two ways of asking the player something with two buttons. UIEquipPopUp binds one lasting
 * EquipPopUpContext to its view, and RefreshTextAndCB swaps the texts and callbacks inside it; the
 * context's two methods pass a click on. GoldTipPanelCtrl works without a context: Show writes its
 * labels and callbacks directly, and a click hides the panel before the callback runs. Nothing in
 * the first one closes it, so there the callback has to see to that.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>A command of an equipment view was used; the sender is its context.</summary>
public delegate void OnBtnClickedDelegate(object? sender);

/// <summary>A question with two answers.</summary>
public sealed class EquipPopUpContext : DataContext
{
    /// <summary>The right button and the left one.</summary>
    public OnBtnClickedDelegate? m_OnHandleFunc;
    /// <summary>
    /// Gets the leftBtnCB of RefreshTextAndCB, while m_OnHandleFunc gets the right one; mind this
    /// order when assigning them by hand.
    /// </summary>
    public OnBtnClickedDelegate? m_OnCloseBtnClick;

    public DataProperty<string?> LeftBtnLabelProperty { get; } = new();

    public DataProperty<string?> RightBtnLabelProperty { get; } = new();

    public DataProperty<string?> TitleTextProperty { get; } = new();

    public DataProperty<string?> ContentTextProperty { get; } = new();

    public string? LeftBtnLabel { get => LeftBtnLabelProperty.Value; set => LeftBtnLabelProperty.Value = value; }

    public string? RightBtnLabel { get => RightBtnLabelProperty.Value; set => RightBtnLabelProperty.Value = value; }

    public string? TitleText { get => TitleTextProperty.Value; set => TitleTextProperty.Value = value; }

    public string? ContentText { get => ContentTextProperty.Value; set => ContentTextProperty.Value = value; }

    /// <summary>
    /// Without a callback the click does nothing. The callback gets this context as its sender.
    /// </summary>
    public void OnHandleFunc() => m_OnHandleFunc?.Invoke(this);

    public void OnCloseBtnClick() => m_OnCloseBtnClick?.Invoke(this);
}

/// <summary>The two-button question of the workshop's dialogs.</summary>
public sealed class UIEquipPopUp : Component
{
    public static UIEquipPopUp? instance;

    public RootContext View;

    /// <summary>
    /// Never replaced, so the view's binding lasts and new texts reach it through the properties.
    /// </summary>
    private readonly EquipPopUpContext m_Context = new();

    /// <summary>
    /// Set already here, so RefreshTextAndCB can be reached before OnCreated; the texts then wait
    /// in the context until it is bound.
    /// </summary>
    public UIEquipPopUp() => instance = this;

    /// <summary>Asks something else.</summary>
    public void RefreshTextAndCB(
        string title, string textInfo, string btnLabel, string rightbtnLabel, OnBtnClickedDelegate? leftBtnCB,
        OnBtnClickedDelegate? rightBtn)
    {
        (m_Context.m_OnCloseBtnClick, m_Context.m_OnHandleFunc) = (leftBtnCB, rightBtn);
        (m_Context.TitleText, m_Context.ContentText) = (title, textInfo);
        (m_Context.LeftBtnLabel, m_Context.RightBtnLabel) = (btnLabel, rightbtnLabel);
    }

    protected override void OnCreated()
    {
        View.SetContext(m_Context);
        instance = this;
    }
}

/// <summary>Tells something and offers two ways on; either closes it first.</summary>
public sealed class GoldTipPanelCtrl : Component
{
    public Label title;
    public Label content;
    public Label leftBtnTip;
    public Label rightBtnTip;
    public GUISingleButton leftBtn;
    public GUISingleButton rightBtn;

    /// <summary>What follows the left button and the right one.</summary>
    public Action<SceneObject>? onBtnClickedDelegate1;
    public Action<SceneObject>? onBtnClickedDelegate2;

    /// <summary>
    /// Both callbacks are replaced at each call, and null leaves a button that merely closes the
    /// panel.
    /// </summary>
    public void Show(string titleText, string contentText, string leftText, string rightText, Action<SceneObject>? left,
        Action<SceneObject>? right)
    {
        Object.Active = true;
        (title.Text, content.Text, leftBtnTip.Text, rightBtnTip.Text) = (titleText, contentText, leftText, rightText);
        (onBtnClickedDelegate1, onBtnClickedDelegate2) = (left, right);
    }

    public void HideSelf() => Object.Active = false;

    /// <summary>
    /// Wired once: the handlers look up the callbacks at the click, so Show needn't touch the
    /// buttons.
    /// </summary>
    protected override void OnCreated() => (leftBtn.onClick, rightBtn.onClick) = (OnLeftBtnClick, OnRightBtnClick);

    private void OnLeftBtnClick()
    {
        // Hiding comes first, so that a callback may call Show again for a next question; the
        // other way round, that question would vanish at once.
        HideSelf();
        onBtnClickedDelegate1?.Invoke(Object);
    }

    private void OnRightBtnClick()
    {
        HideSelf();
        onBtnClickedDelegate2?.Invoke(Object);
    }
}
