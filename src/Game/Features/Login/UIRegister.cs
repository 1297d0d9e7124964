/*
 * Creates an account from a name and password that the player types. OnCommit, reached by the
 * button or by submitting the password field, lets FaultIn check the entries and stops at the
 * first fault with a prompt. Otherwise it disables the button and sends the registration through
 * loginTimes, which ends in Take or GiveUp; both free the button again.
 */
using System.Text.RegularExpressions;

namespace Harbour.Game;

/// <summary>Makes a new account with a name and a password of the player's own.</summary>
public sealed partial class UIRegister : GUIBase
{
    /// <summary>
    /// The one refusal with a record of its own; other nonzero codes are recorded together, with
    /// their number as the remark.
    /// </summary>
    private const int NameTaken = -9501;

    public GUISingleInput account;
    public GUISingleInput password;
    public GUISingleButton backBtn;
    public GUISingleButton commitBtn;

    private readonly WebAttempts loginTimes = new();

    public override UIPanelID GetUIKey() => UIPanelID.UIRegister;

    protected override void Init()
    {
        commitBtn.onClick = OnCommit;
        password.onSubmit = OnCommit;
        backBtn.onClick = OnBack;
        account.onClick = static () => Record(ModuleInstructType.Register_UserInputCli);
        password.onClick = static () => Record(ModuleInstructType.Register_PasswordInputCli);
    }

    protected override void OnLoadData() => Show();

    /// <summary>
    /// Only unaccented Latin letters and digits match. The plus sign asks for at least one
    /// character, so empty text fails.
    /// </summary>
    [GeneratedRegex("^[A-Za-z0-9]+$")]
    private static partial Regex LettersAndDigits();

    private static void Record(ModuleInstructType what, string? remark = null) =>
        BuriedPointMgr.BuriedPointCall(ModuleType.LoginAndReg, what, true, remark);

    /// <summary>The first rule that isn't kept: what to tell, and what to record.</summary>
    private static (int Text, ModuleInstructType? Point)? FaultIn(string name, string secret)
    {
        // Lengths 8 and 16 are both accepted. "abc" stops here with 100381, while "player_one" has
        // ten characters, gets past and fails on its underscore with 102137, which has nothing to
        // record.
        if (name.Length is < 8 or > 16)
            return (100381, ModuleInstructType.AchieveRegist_NoneAccount);
        if (!LettersAndDigits().IsMatch(name))
            return (102137, null);
        if (secret.Length is < 8 or > 16)
            return (100382, ModuleInstructType.AchieveRegist_NonePassword);
        if (!LettersAndDigits().IsMatch(secret))
            return (102137, null);
        // The comparison heeds case, so "Harbour1" with "harbour1" is accepted. Null means that no
        // rule is broken.
        return name == secret ? (100383, ModuleInstructType.AchieveRegist_FormatError) : null;
    }

    private void OnCommit()
    {
        var (name, secret) = (account.text, password.text);
        if (FaultIn(name, secret.Trim()) is { } fault)
        {
            Control.ShowGUI(UIPanelID.UIPromptBox, [TI18N.GetLang(fault.Text)]);
            if (fault.Point is { } point)
                Record(point);
            return;
        }

        commitBtn.SetState(ButtonState.Disabled);
        StartRoutine(loginTimes.Ask(() => AccountService.Register(name, secret), Take, GiveUp));

        bool Take(JsonMap reply)
        {
            // Freed before the code is known, even for a success, so the panel is ready if it is
            // shown again.
            commitBtn.SetState(ButtonState.Normal);
            var code = AccountService.Enter(reply, name, secret);
            if (code == 0)
            {
                Record(ModuleInstructType.AchieveRegist_Success);
                Record(ModuleInstructType.AchieveRegister_Success);
                Control.HideGUI(GetUIKey());
            }
            else if (code == NameTaken)
            {
                // Only a success hides the panel; after a refusal the entries stay for another
                // try.
                Record(ModuleInstructType.AchieveRegister_AccountIllegal);
            }
            else
            {
                Record(ModuleInstructType.AchieveRegister_OtherError, $"errorCode: {code}");
            }

            return true;
        }

        void GiveUp()
        {
            commitBtn.SetState(ButtonState.Normal);
            Record(ModuleInstructType.AchieveRegister_OtherError);
            Control.Tip(100385);
        }
    }

    /// <summary>Testers type their word as the password to see hidden servers.</summary>
    private void OnBack()
    {
        Record(ModuleInstructType.RegisterBackBtn);
        // The length test keeps an empty code from matching an empty password field. The flag is
        // set before the servers are filtered again, and nothing in this class clears it.
        if (ServiceKeys.TesterCode.Length > 0 && password.text == ServiceKeys.TesterCode)
        {
            Global.ShowAllServer = true;
            serverMgr.GetInstance().FilterVisibleServer();
        }

        Control.HideGUI(GetUIKey());
        Control.ShowGUI(UIPanelID.UILogin);
    }
}
