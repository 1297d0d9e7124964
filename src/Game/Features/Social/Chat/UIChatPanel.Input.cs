using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// The field to write in, emoticons, horns, and the tip that says why a line doesn't go out.
public sealed partial class UIChatPanel
{
    internal const int SmallHorn = 113000100;
    private const int BigHorn = 113000200;
    private const int ToBefore = 100573, ToAfter = 100574;
    private const string WriteHere = "110510";
    private const float TipSeconds = 2;

    /// <summary>Small horns that the player has.</summary>
    public static int smallHorbCount = 10;

    public GUISingleInput inputContent;
    public GUISingleButton sendBtn, faceBtn, bigHorbBtn, smallHorbBtn, faceCloseBtn;

    /// <summary>Says why there is no field.</summary>
    public GUISingleSprite cannotSpeakPrompt;

    public SceneObject faceBg, faceGrid, tipGo;
    public List<FaceItem> Facelist = [];
    public Vector3 tipGoPosition;
    public UseHorbType useHorbType;
    public int bigHorbCount;
    public WalkieTalkieButton walkieTalkie;

    /// <summary>What is on its way to the server.</summary>
    private string? sent;

    /// <summary>The number of the hero's look that stands beside the player's lines.</summary>
    public static JsonMap WithSender(JsonMap line)
    {
        var player = playerData.GetInstance();
        if (player.GetHeroDataByID(GameLibrary.mainPlayer) is { } hero)
            line["arg4"] = (long)hero.skinId;
        line["arg5"] = player.selfData.playeName;
        return line;
    }

    /// <param name="isFight">The text is the number of a fight that the player shows to others.</param>
    public static void Send(ChatType channel, string text, bool isFight = false)
    {
        var line = new JsonMap { ["arg1"] = (int)channel, ["arg2"] = text, ["arg9"] = 0 };
        line["arg3"] = channel switch
        {
            ChatType.SocietyChat => SocietyManager.Single().mySocityID,
            ChatType.PrivateChat => Talk.privateChatPlayerId,
            _ => 0,
        };
        if (isFight)
            line["arg10"] = 1;
        MessageController.Instance.Send(MessageID.common_player_chat_msg_req, WithSender(line), C2SMessageType.ActiveWait);
    }

    public void RefreshHorbCount()
    {
        (smallHorbCount, bigHorbCount) = (GoodsDataOperation.Instance.GetItemCountById(SmallHorn),
            GoodsDataOperation.Instance.GetItemCountById(BigHorn));
        (smallHorbBtn.text, bigHorbBtn.text) = ($"{smallHorbCount}", $"{bigHorbCount}");
    }

    /// <summary>A tip that goes by itself.</summary>
    public void ShowChatTip(ChatData? chatData)
    {
        if (tipGo == null || chatData == null)
            return;
        var tip = tipGo.Copy(tipGo.Parent);
        tip.LocalPosition = tipGoPosition;
        tip.Find<Label>("Label").Text = chatData.ChatContent;
        tip.Active = true;
        CallLaterInRealTime(tip.Destroy, TipSeconds);
    }

    /// <summary>The field, or why there is none.</summary>
    public void RefreshChatUIShow()
    {
        foreach (var part in (ReadOnlySpan<Component>)[sendBtn, faceBtn, inputContent])
            part.Object.Active = Talk.playerCanSpeak;
        smallHorbBtn.Object.Active = bigHorbBtn.Object.Active = Talk.playerCanSpeak
            && Talk.selectChatChannel == ChatType.WorldChat;
        cannotSpeakPrompt.Object.Active = !Talk.playerCanSpeak;
        inputContent.defaultText = Talk.selectChatChannel == ChatType.PrivateChat
            ? $"{TI18N.GetLang(ToBefore)}[{ChatText.Name(Talk.chatingPlayerNickName)}{TI18N.GetLang(ToAfter)}"
            : TI18N.GetLang(WriteHere);
    }

    private void InitInput()
    {
        (faceBg, tipGo) = (Object.Find("FaceBg")!, Object.Find("Panel/Tip")!);
        (faceCloseBtn, faceGrid) = (faceBg.Find<GUISingleButton>("FaceCloseBtn"), faceBg.Find("FaceScrollView/Grid")!);
        walkieTalkie = Object.Find<WalkieTalkieButton>("WalkieTalkie");
        tipGoPosition = tipGo.LocalPosition;
        tipGo.Active = false;
        sendBtn.onClick = OnSendChatClick;
        faceBtn.onClick = faceCloseBtn.onClick = FaceBtnClick;
        smallHorbBtn.onClick = () => OpenHorn(SmallHorn, UseHorbType.Small);
        bigHorbBtn.onClick = () => OpenHorn(BigHorn, UseHorbType.Big);
    }

    private void OpenHorn(int horn, UseHorbType kind)
    {
        useHorbType = kind;
        Control.ShowGUI(UIPanelID.HorbSpeakTips, [horn, kind]);
    }

    private void OnSendChatClick()
    {
        SublineTaskManager.Instance.DestroyAllGuideHand();
        useHorbType = UseHorbType.None;
        var (text, channel) = (inputContent.text, Talk.selectChatChannel);
        if (TakeCommand(text))
            return;
        if (channel == ChatType.WorldChat && !Lines.IsSpeakTime || channel == ChatType.SocietyChat && !Lines.SocietyIsSpeakTime)
        {
            Lines.AddChatInfo(ChatContentType.NotSpeakFast, "");
        }
        else if (string.IsNullOrWhiteSpace(text))
        {
            Lines.AddChatInfo(ChatContentType.NoCharacter, "");
        }
        else
        {
            sent = text;
            Send(channel, text);
        }
    }

    /// <summary>In their own builds developers type commands here.</summary>
    private static bool TakeCommand(string text)
    {
#if DEBUG
        const string Mark = ".gm ";
        if (text.StartsWith(Mark, StringComparison.Ordinal))
        {
            GMCommand.AddCommand(text.Replace(Mark, "", StringComparison.Ordinal));
            return true;
        }
#endif
        return false;
    }

    private void FaceBtnClick()
    {
        faceBg.Active = !faceBg.Active;
        if (faceBg.Active && Facelist.Count == 0)
            Facelist = FaceItem.Fill(faceGrid, code => inputContent.text += code);
    }
}
