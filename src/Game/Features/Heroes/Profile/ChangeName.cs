/*
 * Takes a new name from the player, checks it and sends it to the server. OnSure runs the typed
 * text through FaultOf, then looks at the diamonds, and sends the name once both pass; the random
 * button fills the input with a proposal checked by the same FaultOf. The panel stays open after
 * sending: login_change_name_ret brings control to ReceiveData, which stores the name and closes
 * the panel.
 */
using System.Text.RegularExpressions;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Gives the player another name. The first change is free, later ones cost diamonds.</summary>
public sealed partial class ChangeName : GUIBase
{
    private const int Price = 50;
    private const int ShortestName = 2;
    private const int LongestName = 7;
    private const int LongestOfTwoWords = 14;

    private const int IsFree = 101528;
    private const int Costs = 101529;
    private const int IsBanned = 101530;
    private const int BeginsWithDigit = 101531;
    private const int HasSpace = 101532;
    private const int IsShort = 101533;
    private const int IsLong = 101534;

    public static ChangeName? _instance;

    public GUISingleInput nicknameInput;
    public GUISingleLabel tipsLab;
    public GUISingleSprite diamondSp;
    public GUISingleButton sureBtn;
    public GUISingleButton canCelBtn;
    public GUISingleButton randomBtn;

    private static playerData Player => playerData.GetInstance();

    protected override uint[] HearsOf => [MessageID.login_change_name_ret];

    public override UIPanelID GetUIKey() => UIPanelID.ChangeName;

    public override void ReceiveData(uint messageID)
    {
        if (messageID != MessageID.login_change_name_ret)
            return;
        // The name is read from selfData and not from the input, so selfData has to hold the new
        // name by the time this message is handled.
        var kept = Oremond.serverMgr.GetInstance();
        kept.SetName(Player.selfData.playeName);
        kept.saveData();
        Control.HideGUI(GetUIKey());
    }

    public void OpenChangeNamePanel() => Object.Active = true;

    /// <summary>
    /// The text that says what is wrong with a name; 0 when nothing is. Arabic names may have two words, and room for both.
    /// </summary>
    internal static int FaultOf(string name)
    {
        // The first fault found is the one reported: banned word, leading digit, blank, then
        // length. A banned word is noticed by its mask, so an asterisk in the typed name gives
        // IsBanned too.
        if (new FilterWord { SourctText = name }.Filter('*').Contains('*'))
            return IsBanned;
        if (StartsWithDigit().IsMatch(name))
            return BeginsWithDigit;
        // When mirrored, the plain space is swapped for this test alone: "ab cd" is matched as
        // "ab-cd" and passes, while a tab still gives HasSpace.
        if (AnySpace().IsMatch(Mirroring.CoverUIByHorizontally ? name.Replace(' ', '-') : name))
            return HasSpace;
        // The limits themselves are allowed: 2 to 7 characters pass, or 2 to 14 when mirrored. An
        // empty name gets this far and gives IsShort.
        return name.Length < ShortestName ? IsShort
            : name.Length > (Mirroring.CoverUIByHorizontally ? LongestOfTwoWords : LongestName) ? IsLong : 0;
    }

    protected override void Init()
    {
        base.Init();
        _instance = this;
        sureBtn.onClick = OnSure;
        canCelBtn.onClick = () => Control.HideGUI(GetUIKey());
        randomBtn.onClick = OnRandom;
        nicknameInput.text = Player.selfData.playeName;
    }

    protected override void OnLoadData() => Show();

    protected override void ShowHandler()
    {
        base.ShowHandler();
        var isFree = Player.selfData.changeCount == 0;
        tipsLab.text = TI18N.GetLang(isFree ? IsFree : Costs);
        diamondSp.spriteName = isFree ? "" : "zuanshi";
    }

    [GeneratedRegex(@"^\d")]
    private static partial Regex StartsWithDigit();

    [GeneratedRegex(@"\s+")]
    private static partial Regex AnySpace();

    private void OnRandom()
    {
        var old = Player.selfData.playeName;
        // The present name is answered with a nonzero code, so it counts as faulty and isn't
        // offered again. A null proposal leaves the input as it was.
        if (PlayerNames.Propose(withSign: !Mirroring.CoverUIByHorizontally, name => name == old ? IsShort : FaultOf(name))
            is { } name)
            nicknameInput.text = name;
    }

    private void OnSure()
    {
        var name = nicknameInput.text;
        // The price matters from the second change on, and exactly 50 diamonds are enough. Nothing
        // is deducted here; the name alone is sent.
        if (FaultOf(name) is not 0 and var fault)
            Control.ShowGUI(UIPanelID.UIPromptBox, [TI18N.GetLang(fault)]);
        else if (Player.selfData.changeCount != 0 && Player.baginfo.diamond < Price)
            FerrowUtil.ShowNeedDiamond(HintBox.Instance, "您的[ffbc17]钻石不足[-]，是否需要前往充值？");
        else
            ClientSendDataMgr.GetSingle().GetRoleSend().SendRoleInfo(name);
    }
}
