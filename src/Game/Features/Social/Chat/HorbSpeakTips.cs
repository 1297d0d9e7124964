/*
 * Sends a message through a horn, and shows a call that has come in. In HorbSpeakTips a touch on
 * the send button runs the checks, Pay asks the server for the horn or the diamonds, and only the
 * reply, through ReceiveData, lets SendChatData send the text and close the panel. BigHorbTopPanel
 * reads the one pending call from playerData's horbData, shows it for 20 seconds and then clears
 * it there.
 */
using System.Globalization;
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Calls a message through a horn: whoever has none left pays diamonds for the call.</summary>
public sealed class HorbSpeakTips : GUIBase
{
    private const int Longest = 30;
    private const int LettersLeft = 100537, LettersLeftEnd = 100538, YourMessage = 100539, WriteFirst = 100540;
    private const int NoHorn = 100541, ForTheCall = 100542, AreYouSure = 100543, Send = 100544, Keep = 100545;
    private const int TooFewDiamonds = 100546, GetSome = 100547, Later = 100548, HowItIsPaid = 100549, SomebodySpeaks = 100556;

    public static HorbSpeakTips? instances;

    public GUISingleButton closeTipsBtn, sendSureBtn, waringBtn;
    public GUISingleSprite horbTypeSP, needHorb;
    public GUISingleLabel ownCount, horbName, limitCount, needHorbNumber, needDiamondNumber, tips, buyContent;
    public GUISingleInput horbInput;
    public SceneObject buyTips;

    /// <summary>
    /// The kind and the item must belong together; these two stand for the small horn when the
    /// panel is opened without parameters.
    /// </summary>
    private UseHorbType useType = UseHorbType.Small;
    private long id = UIChatPanel.SmallHorn;
    private ItemData item;
    /// <summary>
    /// In diamonds, for one call; ShowHandler sets it from the item's row.
    /// </summary>
    private int price;

    /// <summary>Waits for the horn or the diamonds to be taken.</summary>
    private bool isPaying;

    /// <summary>
    /// One reply for each way to pay; both lead to the same sending.
    /// </summary>
    protected override uint[] HearsOf => [MessageID.common_use_diamond_ret, MessageID.common_use_item_ret];

    public override UIPanelID GetUIKey() => UIPanelID.HorbSpeakTips;

    /// <summary>The call is paid.</summary>
    public override void ReceiveData(uint messageID)
    {
        // These replies are not particular to horns, so isPaying keeps one that comes without a
        // call of Pay from sending the text.
        base.ReceiveData(messageID);
        if (isPaying)
            SendChatData();
    }

    protected override void SetUI(object?[]? uiParams)
    {
        // The pattern matches only a boxed int followed by the kind. With anything else, such as a
        // boxed long, both fields keep what they had.
        if (uiParams is [int thing, UseHorbType kind, ..])
            (id, useType) = (thing, kind);
        base.SetUI(uiParams);
    }

    protected override void Init()
    {
        base.Init();
        instances = this;
        buyTips = Object.Find("BuyTips")!;
        closeTipsBtn.onClick = () => Control.HideGUI(GetUIKey());
        // With 12 letters typed, the label says that 18 are left.
        horbInput.onChange = text =>
            limitCount.text = $"[7c868e]{TI18N.GetLang(LettersLeft)}{Longest - text.Length}{TI18N.GetLang(LettersLeftEnd)}";
        // The explanation is seen only as long as the button is held.
        waringBtn.onButtonPress = isPressed =>
        {
            buyContent.text = TI18N.GetLang(HowItIsPaid);
            buyTips.Active = isPressed;
        };
        sendSureBtn.onClick = OnsureSendBtnClick;
        limitCount.text = TI18N.GetLang("110511");
    }

    protected override void OnLoadData() => Show();

    protected override void ShowHandler()
    {
        base.ShowHandler();
        horbInput.defaultText = TI18N.GetLang("110510");
        // The bag is counted at this moment, and OnsureSendBtnClick later goes by this count when
        // it chooses between horn and diamonds.
        item = new ItemData(id) { Count = GoodsDataOperation.Instance.GetItemCountById(id) };
        if (item.Node is not { } row)
            return;
        // The price is the second entry, and the pattern asks for at least three: [1, 50, 0] gives
        // 50, while a shorter list gives 0.
        price = row.cprice is [_, var diamonds, _, ..] ? (int)diamonds : 0;
        horbName.text = row.name + TI18N.GetLang(YourMessage);
        foreach (var picture in (ReadOnlySpan<GUISingleSprite>)[horbTypeSP, needHorb])
            (picture.uiAtlas, picture.spriteName) = (item.UiAtlas, item.IconName);
        tips.text = $"[7c868e]{row.describe}[-]";
        needHorbNumber.text = "[acd5ff]1[-]";
        needDiamondNumber.text = $"[acd5ff]{price}[-]";
        ownCount.text = $"{item.Count}";
    }

    /// <summary>
    /// The first check that fails ends the touch, and nothing is paid by then. A horn in the bag is
    /// used without a question; diamonds are asked about first. With no horn and a price of 50, a
    /// player with 49 diamonds is asked whether to get more, and one with 50 whether to pay.
    /// </summary>
    private void OnsureSendBtnClick()
    {
        // On another channel the touch does nothing and gives no tip.
        if (PlayerDataManager.Single().selectChatChannel != ChatType.WorldChat)
            return;
        if (!ChatModel.Instance.IsSpeakTime)
            Control.Tip(SomebodySpeaks);
        else if (string.IsNullOrWhiteSpace(horbInput.text))
            Control.Tip(WriteFirst);
        else if (DataHelp.isTime)
            Control.Tip(SomebodySpeaks);
        else if (item.Count > 0)
            Pay(MessageID.common_use_item_req, new JsonMap { ["arg1"] = id, ["arg2"] = item.Uuid, ["arg3"] = 1 });
        else if (playerData.GetInstance().baginfo.diamond < price)
            Ask(TI18N.GetLang(TooFewDiamonds), GetSome, Later, GoToCharge);
        else
            Ask($"{TI18N.GetLang(NoHorn)}{price}{TI18N.GetLang(ForTheCall)}\n{TI18N.GetLang(AreYouSure)}", Send, Keep,
                UseDiamondSendMsg);

        static void Ask(string question, int yes, int no, Action then) =>
            UIPopUp.Instance.InitUI(question, UIPopupType.EnSureAndCancel, TI18N.GetLang(yes), TI18N.GetLang(no), then, null, 0);
    }

    private void GoToCharge()
    {
        var role = playerData.GetInstance().selfData;
        role.openChargeType = OpenChargePanelType.Charge;
        UIChargeMgr.ShowChargePanel(OpenChargePanelType.Charge, role.vip);
        Control.HideGUI(GetUIKey());
    }

    /// <summary>
    /// The kind is put into this request's own numbers, 2 for the small horn and 1 for the other,
    /// whereas SendChatData sends the enum's value.
    /// </summary>
    private void UseDiamondSendMsg() =>
        Pay(MessageID.common_use_diamond_req, new JsonMap { ["arg1"] = useType == UseHorbType.Small ? 2 : 1 });

    /// <summary>The message goes out once that is settled.</summary>
    private void Pay(uint request, JsonMap how)
    {
        // Set before the request goes out, so that the reply is sure to find it.
        isPaying = true;
        MessageController.Instance.Send(request, how, C2SMessageType.ActiveWait);
    }

    private void SendChatData()
    {
        // Cleared first, so that a further reply cannot send the same text twice.
        isPaying = false;
        // The text is read now, when the reply is there, and not at the touch. Line breaks are
        // taken out without a blank in their place: "a", a break and "b" become "ab".
        var line = new JsonMap
        {
            ["arg1"] = (int)PlayerDataManager.Single().selectChatChannel,
            ["arg2"] = horbInput.text.Replace("\r", "", StringComparison.Ordinal).Replace("\n", "", StringComparison.Ordinal),
            ["arg3"] = 0, ["arg9"] = (int)useType,
        };
        MessageController.Instance.Send(MessageID.common_player_chat_msg_req, UIChatPanel.WithSender(line),
            C2SMessageType.ActiveWait);
        Control.HideGUI(GetUIKey());
    }
}

/// <summary>What somebody has called through the big horn, for a while on top of the chat.</summary>
public sealed class BigHorbTopPanel : GUIBase
{
    private const float isShowTime = 20;

    public GUISingleSprite icon, chatType, vipbg;
    public GUISingleLabel playerName, showTest, sendTime;

    /// <summary>
    /// The call that this panel has drawn last, as against the pending one in horbData.
    /// </summary>
    private BigHorbData? mBigHorbData;

    public override UIPanelID GetUIKey() => UIPanelID.BigHorbTopPanel;

    protected override void OnLoadData()
    {
        Show();
        Fill();
    }

    private void Fill()
    {
        SetDepthToTop();
        var pending = playerData.GetInstance().horbData.mBigHorbData;
        if (pending == null)
        {
            Control.HideGUI(GetUIKey());
            return;
        }

        // Compared by reference: opening the panel again for the same call lets its time run on,
        // while a new object counts as a new call even with the same text.
        if (pending == mBigHorbData)
            return;

        // Each call has its own time, also one that takes another's place.
        mBigHorbData = pending;
        // Without this, a call that replaces another after 15 seconds would vanish 5 seconds later
        // with the old timer.
        CancelCalls(Play);
        CallLaterInRealTime(Play, isShowTime);
        FerrowUtil.GetIconAtlasBySindId(icon.Sprite, pending.iconNameId);
        playerName.text = ChatText.Name(pending.playerName);
        vipbg.text = $"VIP {pending.vipLevel}";
        vipbg.Object.Active = pending.vipLevel > 0;
        showTest.text = ChatText.Plain(pending.chatText);
        sendTime.text = TimeManager.Instance.ConvertIntDateTime(pending.sendTime).ToString("HH:mm", CultureInfo.InvariantCulture);
    }

    private void Play()
    {
        // Emptied before the panel closes, so that opening it again without a new call ends at the
        // null check in Fill.
        playerData.GetInstance().horbData.mBigHorbData = null;
        Control.HideGUI(GetUIKey());
    }
}
