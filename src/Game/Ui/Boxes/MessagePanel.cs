/*
 * Asks a yes-or-no question inside a panel that already exists. OnCreated wires both buttons once,
 * and SetTishiLabel then shows the object with a new text and a new pair of actions. The buttons
 * read those two fields when pressed, so each call replaces the former question.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>A question inside another panel. A no leaves it open: what follows decides.</summary>
public sealed class MessagePanel : Component
{
    private const string CancelText = "102521";
    private const string SureText = "102522";

    public Label Tishi;
    public GUISingleButton CancelBtn;
    public GUISingleButton SureBtn;

    private Action? call;
    private Action? call1;

    /// <summary>Asks; the first action is the yes.</summary>
    public void SetTishiLabel(string msg, Action? call, Action? call1)
    {
        Object.Active = true;
        Tishi.Text = msg;
        (this.call, this.call1) = (call, call1);
    }

    protected override void OnCreated()
    {
        SetCaption(SureBtn, SureText);
        SetCaption(CancelBtn, CancelText);
        SureBtn.onClick = () =>
        {
            // The yes runs while the question is still shown; hiding comes after it.
            call?.Invoke();
            Object.Active = false;
        };
        CancelBtn.onClick = () => call1?.Invoke();
    }

    private static void SetCaption(GUISingleButton button, string key)
    {
        if (BrevikUtil.FindComponent<Label>(button.Object, "Label") is { } caption)
            caption.Text = FerrowUtil.GetLanguageConfigValue(key);
    }
}
