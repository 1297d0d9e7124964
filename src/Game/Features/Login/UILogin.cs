/*
 * Offers the ways to log in that the channel has and carries out the one the player picks. Init
 * wires the buttons and shows or hides them by channel; each showing frees them again and, where
 * players have accounts, fills in the stored name and password. OnLogin and OnGuest both end in
 * Ask, which disables their buttons, sends the request through loginTimes and hands the reply to
 * AccountService.Enter. Code 0 leaves the buttons disabled; any other code, or giving up, frees
 * them.
 */
using System.Collections;
using System.Security.Cryptography;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// Where players say who they are: with name and password, as a guest, or through the publisher, whichever the channel has.
/// </summary>
public sealed class UILogin : GUIBase
{
    /// <summary>
    /// OnLogin turns away anything shorter before a request goes out. OnGuest's generated password
    /// has exactly this length, so it would pass the same check if typed in later.
    /// </summary>
    private const int LeastPassword = 8;
    private const string Letters = "ABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789";
    private const string Digits = "0123456789";

    public GUISingleButton loginBtn;
    public GUISingleButton qQLoginBtn;
    public GUISingleButton wXLoginBtn;
    public GUISingleButton quickLoginBtn;
    public GUISingleButton faceBookLoginBtn;
    public GUISingleButton googleLoginBtn;
    public GUISingleButton iosGameCenterBtn;
    public GUISingleButton thirdLoginBtn;
    public GUISingleButton registerBtn;
    public GUISingleInput account;
    public GUISingleInput passWord;
    public Colour btnNomalColor;
    public Colour btnGrayColor;
    public Colour labelNomalColor;
    public Colour labelGrayColor;

    /// <summary>What surrounds the fields.</summary>
    public SceneObject form;

    /// <summary>In its place where there is nothing to fill in.</summary>
    public SceneObject greeting;

    private readonly WebAttempts loginTimes = new();

    /// <summary>The channel's players have names and passwords here.</summary>
    private static bool HasAccounts =>
        DataDefine.platformType is PLATFOEMTYPE.None or PLATFOEMTYPE.IOS or PLATFOEMTYPE.PellamyEditor;

    public override UIPanelID GetUIKey() => UIPanelID.UILogin;

    /// <summary>
    /// Colours the login button and, if it has one, its label. The button's state is not touched
    /// here; that is SetBusy's part.
    /// </summary>
    public void SetBtnColor(bool isGray)
    {
        loginBtn.Sprite.Colour = isGray ? btnGrayColor : btnNomalColor;
        if (loginBtn.Label is { } label)
            label.Colour = isGray ? labelGrayColor : labelNomalColor;
    }

    protected override void Init()
    {
        loginBtn.onClick = OnLogin;
        quickLoginBtn.onClick = OnGuest;
        registerBtn.onClick = OnRegister;
        // The publisher buttons bypass Ask: nothing is disabled and no reply is awaited here. If
        // Alive() gives null, the press does nothing.
        qQLoginBtn.onClick = static () => SDKMgr.Instance.Alive()?.QQLogin();
        wXLoginBtn.onClick = static () => SDKMgr.Instance.Alive()?.WXLogin();
        faceBookLoginBtn.onClick = static () => SDKMgr.Instance.Alive()?.FBLogin();
        googleLoginBtn.onClick = static () => SDKMgr.Instance.Alive()?.GoogleLogin();
        thirdLoginBtn.onClick = static () => SDKMgr.Instance.Alive()?.Login();
        account.onClick = static () => Record(ModuleInstructType.InputUserCli);
        passWord.onClick = static () => Record(ModuleInstructType.InputPasswordCli);
        account.defaultText = FerrowUtil.GetLanguageConfigValue("UIRegisterLCtips1");
        passWord.defaultText = FerrowUtil.GetLanguageConfigValue("UIRegisterLCtips12");
        loginBtn.text = thirdLoginBtn.text = TI18N.GetLang(100377);
        ArrangeForChannel((int)DataDefine.platformType);
        Resources.ReadAhead<Place>(Engine.Scenes.PlaceFolder + GameLibrary.UI_Major); // most go there next
    }

    protected override void ShowHandler()
    {
        // A successful login leaves the buttons disabled, so a panel that is shown again has to
        // free them first.
        SetBusy(false);
        if (HasAccounts)
            StartRoutine(FillIn());
    }

    protected override void OnLoadData() => SetBusy(false);

    private static void Record(ModuleInstructType what, string? remark = null) =>
        BuriedPointMgr.BuriedPointCall(ModuleType.LoginAndReg, what, true, remark);

    private static void Tell(int text) =>
        Control.ShowGUI(UIPanelID.UIPromptBox, [TI18N.GetLang(text)]);

    /// <summary>Which ways in there are.</summary>
    private void ArrangeForChannel(int channel)
    {
        // These four follow HasAccounts, which reads the platform itself, while the others go by
        // the number passed in. A new channel has to be considered in both places.
        foreach (var part in (GUIComponentBase[])[loginBtn, registerBtn, account, passWord])
            part.ShowOrHide(HasAccounts);
        // Guests may enter on channels below 14 other than 10. Of the buttons arranged from here
        // on, channel 4 gets guest, QQ and WX; 10 gets Facebook and Google; 14 gets Google alone;
        // 15 and 16 get only thirdLoginBtn, with the greeting in place of the form.
        quickLoginBtn.ShowOrHide(channel is not (10 or >= 14));
        qQLoginBtn.ShowOrHide(channel == 4);
        wXLoginBtn.ShowOrHide(channel == 4);
        faceBookLoginBtn.ShowOrHide(channel == 10);
        googleLoginBtn.ShowOrHide(channel is 10 or 14);
        thirdLoginBtn.ShowOrHide(channel is 15 or 16);
        form.Active = channel is not (15 or 16);
        greeting.Active = !form.Active;
    }

    /// <summary>The password may have to wait for the player's keyring.</summary>
    private IEnumerator FillIn()
    {
        var store = serverMgr.GetInstance();
        if (store.GetAccount() is { Length: > 0 } name)
            account.text = name;
        // The read runs as a job and the routine yields until it is done, so the player can
        // already type in the meantime.
        var password = Jobs.Start(store.GetPassword);
        yield return password;
        // Because of that wait, the password goes in only if its field is still empty and the name
        // is still the stored one. Otherwise it would overwrite what was typed or stand beside
        // another account's name. A null result becomes empty text.
        if (passWord.text.Length == 0 && account.text == store.GetAccount())
            passWord.text = password.Result ?? "";
    }

    /// <summary>
    /// Login and guest are switched together, since each starts a request and one could otherwise
    /// be sent while the other is under way.
    /// </summary>
    private void SetBusy(bool isBusy)
    {
        var state = isBusy ? ButtonState.Disabled : ButtonState.Normal;
        loginBtn.SetState(state);
        quickLoginBtn.SetState(state);
        SetBtnColor(false);
    }

    private void OnLogin()
    {
        // Both texts are read once: the request and the later Enter call get this same pair, even
        // if the fields are edited before the reply comes. With both fields empty, only the name
        // is complained about.
        var (name, password) = (account.text, passWord.text);
        if (name.Length == 0)
        {
            Tell(100379);
            Record(ModuleInstructType.LoginBtn_NoneAccountNPassword);
        }
        else if (password.Length < LeastPassword)
        {
            // Reached by passwords of 1 to 7 characters as well as by an empty one.
            Tell(100378);
            Record(ModuleInstructType.LoginBtn_NonePassword);
        }
        else
        {
            Record(ModuleInstructType.LoginBtn_AccountNPasswordDone);
            Ask(() => AccountService.Login(name, password), name, password, 100380, static code =>
            {
                if (code == 0)
                    Record(ModuleInstructType.AchieveLogin_Success);
                else
                    Record(ModuleInstructType.AchieveLogin_OtherError, $"errorCode: {code}");
            });
        }
    }

    /// <summary>Makes an account for somebody who doesn't want to think of a name.</summary>
    private void OnGuest()
    {
        Record(ModuleInstructType.VisitorLoginBtn);
        // Nothing here looks whether the name is free. A refusal comes back as a code in Take,
        // which frees the buttons, and the next press draws a new name and password.
        var name = RandomNumberGenerator.GetString(Letters, 12);
        var password = RandomNumberGenerator.GetString(Digits, 8);
        Ask(() => AccountService.Register(name, password), name, password, 100385, static _ => { });
    }

    private void OnRegister()
    {
        Record(ModuleInstructType.OneRegisterBtn);
        Control.ShowGUI(UIPanelID.UIRegister);
        Control.HideGUI(GetUIKey());
    }

    /// <summary>After a success the buttons stay dead: the list of servers takes the panel's place.</summary>
    private void Ask(Func<WebReply> send, string name, string password, int unreachable, Action<int> end)
    {
        SetBusy(true);
        StartRoutine(loginTimes.Ask(send, Take, GiveUp));

        bool Take(JsonMap reply)
        {
            // Enter gets the name and password that were sent along with the reply, and its code
            // decides what follows. The caller's end runs for success and refusal alike, after the
            // buttons are settled.
            var code = AccountService.Enter(reply, name, password);
            if (code != 0)
                SetBusy(false);
            end(code);
            return true;
        }

        // Here end is not called, so no outcome is recorded. The player only sees the caller's
        // text: 100380 for a login, 100385 for a guest.
        void GiveUp()
        {
            SetBusy(false);
            Control.Tip(unreachable);
        }
    }
}
