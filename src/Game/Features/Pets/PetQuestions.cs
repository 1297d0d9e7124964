/*
 * Three small dialogs put a question about a pet to the player and hand the answer to a delegate
 * supplied by the opener; none of them sends anything to the server itself. Values arrive by
 * position in SetUI, stay in public fields, and are used when the panel shows or a button is
 * pressed. The two confirmation dialogs also report their check box through a second delegate,
 * while the rename dialog checks the typed text before passing it on.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Asks before a pet awakens: what it costs, and whether to ask again.</summary>
public sealed class PetAwkenPanelCtrl : GUIBase
{
    public GUISingleLabel upTipLabel, diamondTipLabel, needLabel;
    public GUISingleSprite costIcon;
    public GUISingleCheckBox checkBox;
    public GUISingleButton confirmBtn, cancelBtn;

    public PetAwkenNode? node;
    public Action<PetAwkenNode?>? ensureCall;

    /// <summary>The player doesn't want to be asked again.</summary>
    public bool isShowTip;
    public Action<bool>? isShowTipAction;

    public override UIPanelID GetUIKey() => UIPanelID.UIPetAwkenPanel;

    protected override void OnLoad()
    {
        base.OnLoad();
        cancelBtn.onClick = () => Control.HideGUI(GetUIKey());
        confirmBtn.onClick = OnConfirmClick;
        checkBox.onClick = isOn =>
        {
            isShowTip = isOn;
            // Reported on the click itself, so the choice stands even if the player then cancels.
            isShowTipAction?.Invoke(isOn);
        };
    }

    protected override void Init()
    {
        (upTipLabel.text, diamondTipLabel.text) = (PetLook.Words("CW_CW_024"), PetLook.Words("CW_CW_025"));
        checkBox.text = PetLook.Words("CW_CW_026");
        (confirmBtn.text, cancelBtn.text) = (PetLook.Words("CW_CW_028"), PetLook.Words("CW_CW_027"));
    }

    protected override void SetUI(object?[]? uiParams)
    {
        base.SetUI(uiParams);
        node = uiParams?.ElementAtOrDefault(0) as PetAwkenNode;
        // A missing or wrongly typed entry keeps the earlier delegate or flag, here and in the two
        // lines below. The pet above has no such fallback and becomes null.
        ensureCall = uiParams?.ElementAtOrDefault(1) as Action<PetAwkenNode?> ?? ensureCall;
        isShowTip = uiParams?.ElementAtOrDefault(2) as bool? ?? isShowTip;
        isShowTipAction = uiParams?.ElementAtOrDefault(3) as Action<bool> ?? isShowTipAction;
    }

    protected override void ShowHandler()
    {
        base.ShowHandler();
        SetDepthToTop();
        checkBox.isSelected = isShowTip;
        // The pattern needs a first row of at least two numbers, item and then amount: [[7, 3],
        // [9, 1]] gives item 7 and need 3, and the second row is ignored. Without such a row the
        // method ends here, before the icon, the label and the task step.
        if (node?.petAwakenExpend is not [[var item, var need, ..], ..])
            return;
        PetLook.ShowIcon(costIcon, item);
        needLabel.text = PetLook.HaveAndNeed(item, need);
        if (SublineTaskManager.Instance.currTaskId == 13611)
            SublineTaskManager.Instance.GoOn(12);
    }

    private void OnConfirmClick()
    {
        // The delegate runs while the panel is still open and gets the pet as it was passed in, so
        // it has to accept null.
        ensureCall?.Invoke(node);
        SublineTaskManager.Instance.Leave();
        Control.HideGUI(GetUIKey());
    }
}

/// <summary>Asks before a pet goes, and whether to ask again.</summary>
public sealed class UIPetResolveTipPanel : GUIBase
{
    public GUISingleLabel upTipLabel;
    public GUISingleCheckBox checkBox;
    public GUISingleButton confirmBtn, cancelBtn;

    public string des = "";
    public Action? ensureCall;

    /// <summary>The player doesn't want to be asked again.</summary>
    public bool isShowTip;
    public Action<bool>? isShowTipAction;

    public override UIPanelID GetUIKey() => UIPanelID.UIPetResolveTipPanel;

    protected override void OnLoad()
    {
        base.OnLoad();
        cancelBtn.onClick = () => Control.HideGUI(GetUIKey());
        confirmBtn.onClick = () =>
        {
            ensureCall?.Invoke();
            Control.HideGUI(GetUIKey());
        };
        checkBox.onClick = isOn =>
        {
            isShowTip = isOn;
            isShowTipAction?.Invoke(isOn);
        };
    }

    protected override void Init()
    {
        (confirmBtn.text, cancelBtn.text) = (PetLook.Words("CW_FJ_011"), PetLook.Words("CW_FJ_010"));
        checkBox.text = PetLook.Words("CW_FJ_009");
    }

    protected override void SetUI(object?[]? uiParams)
    {
        base.SetUI(uiParams);
        // The order is text, confirm delegate, flag, flag delegate, and PetResolvePanelCtrl builds
        // its array to match. Each entry that is missing or of another type leaves the earlier
        // value in place.
        des = uiParams?.ElementAtOrDefault(0) as string ?? des;
        ensureCall = uiParams?.ElementAtOrDefault(1) as Action ?? ensureCall;
        isShowTip = uiParams?.ElementAtOrDefault(2) as bool? ?? isShowTip;
        isShowTipAction = uiParams?.ElementAtOrDefault(3) as Action<bool> ?? isShowTipAction;
    }

    protected override void ShowHandler()
    {
        base.ShowHandler();
        SetDepthToTop();
        (checkBox.isSelected, upTipLabel.text) = (isShowTip, des);
    }
}

/// <summary>A new name for a pet. Whoever opened it tells the server.</summary>
public sealed class UIPetChangeName : GUIBase
{
    /// <summary>Letters of other alphabets are wider.</summary>
    private const int MostLetters = 14;
    private const int MostWideLetters = 7;
    /// <summary>
    /// The first code past ASCII. The test is made on UTF-16 units, so a character that takes a
    /// surrogate pair counts as two letters.
    /// </summary>
    private const int FirstWide = 128;

    public GUISingleLabel title;
    public GUISingleInput input;
    public GUISingleButton ensureBtn;
    public GUISingleSprite mask;

    public Action<string>? callBack;
    public string currPetName = "";

    public override UIPanelID GetUIKey() => UIPanelID.UIPetChangeName;

    protected override void OnLoad()
    {
        base.OnLoad();
        mask.onClick = OnCloseBtnClick;
        ensureBtn.onClick = OnConfrimBtnClick;
    }

    protected override void Init() =>
        (title.text, ensureBtn.text, input.defaultText) =
        (PetLook.Words("CW_CW_021"), PetLook.Words("CW_CW_023"), PetLook.Words("CW_CW_022"));

    protected override void SetUI(object?[]? uiParams)
    {
        base.SetUI(uiParams);
        // Both values are taken together or not at all: the delegate must come first and a second
        // entry must exist. A null name becomes empty text.
        if (uiParams is [Action<string> callback, var name, ..])
            (callBack, currPetName) = (callback, $"{name}");
    }

    public void OnCloseBtnClick() => Control.HideGUI(GetUIKey());

    public void OnConfrimBtnClick()
    {
        // Trimmed first, so a name of blanks counts as empty and outer spaces don't use up the
        // limit.
        var name = input.text.Trim();
        if (name.Length == 0)
        {
            Control.Tip(PetLook.Words("CW_CW_057"));
            return;
        }

        // One wide letter puts the whole name under the lower limit: "Rex12345" has 8 letters and
        // passes, "Réx12345" also has 8 and is refused.
        if (name.Length > (name.Any(static letter => letter >= FirstWide) ? MostWideLetters : MostLetters))
        {
            Control.Tip(PetLook.Words("CW_CW_048"));
            return;
        }

        // An unchanged name closes the panel without calling back; a change of case alone counts
        // as a new name.
        if (name != currPetName)
            callBack?.Invoke(name);
        OnCloseBtnClick();
    }
}
