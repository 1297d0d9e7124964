/*
 * Draws chat lines: ChatItem for the window with two sides, MainChatIem for small lists. In both,
 * InitItem looks up the child objects, and Info then fills them from a ChatData and ignores
 * anything else. ChatItem.Info clears the last line's card, then shows either a notice or one side
 * with its voice, text and, at the end, a shared card. Items can be filled again, so each pass
 * must also switch off what an earlier line switched on.
 */
using System.Globalization;
using System.Numerics;
using Harbour.Engine;
using PB_Datas;

namespace Harbour.Game;

/// <summary>One line of the chat window: other people's at the left, the player's own at the right.</summary>
public sealed class ChatItem : GUISingleItemList
{
    private const int SecondsOfOthers = 100533, OwnSeconds = 100535;
    private const string CardTemplate = "Prefab/UIPanel/ChatAbattoirShareItem";
    /// <summary>
    /// Patience is in seconds: how long SetChat waits for a fight's data.
    /// </summary>
    private const float CardScale = 0.65f, Patience = 10;
    /// <summary>
    /// Height adds these up: a voice takes 42 + 11 + 26 = 79, a card 42 + 11 + 64 = 117. For text
    /// the label's own height stands in the last place. It reads what Info made active, so Info has
    /// to run first.
    /// </summary>
    private const float TextTop = 42, BubbleEdge = 11, CardHeight = 64, VoiceHeight = 26;
    private const int ShortestVoice = 100, LongestVoice = 300, WidthOfSecond = 30;

    private static readonly Vector3 OwnCard = new(198.51f, -89.81f, 0), CardOfOthers = new(288.84f, -89.81f, 0);

    public GUISingleButton otherIcon, otherContainerVoice, mIcon, mContainerVoice;
    public GUISingleLabel otherPlayerName, otherContent, mPlayerName, mVip, mContent;
    public GUISingleSprite otherVipbg, otherSprite, iconBorder, mSprite, mIconBorder;

    public SymbolsLabel otherContentShow, mContentShow;
    public SceneObject otherContentQiPao;
    public GUISingleSprite otherVoice, mVoice;
    public Label? mySpriteLabel, otherSpriteLabel;
    public ChatData? chatData;
    public GUISingleSprite? runIcon;
    public string? fileid;

    /// <summary>
    /// This item's own copy of the template; RemoveCard destroys it.
    /// </summary>
    private SceneObject? card;
    /// <summary>
    /// The running SetChat, or null when there is none to stop.
    /// </summary>
    private Routine? waiting;

    private static playerData Player => playerData.GetInstance();

    public override void Info(object? obj)
    {
        if (obj is not ChatData line)
            return;
        chatData = line;
        // Must come before the new line is shown, or the last line's card would stay on top of it.
        RemoveCard();
        var kind = (ChatContentType)line.ContentType;
        // Any other kind is a notice, such as the tips that AddChatInfo makes.
        if (kind is not (ChatContentType.TextContent or ChatContentType.VoiceContent or ChatContentType.GVContent))
        {
            ShowNotice(line);
            return;
        }

        var isOwn = line.IsLocalPlayer;
        ShowSides(isOwn, !isOwn);
        // An earlier notice may have switched the bubble off.
        otherContentQiPao.Active = true;

        // A voice whose words are known is read.
        var isRead = kind != ChatContentType.VoiceContent;
        mContent.Object.Active = isOwn && isRead;
        otherContent.Object.Active = !isOwn && isRead;
        ShowVoice(line, isOwn, kind == ChatContentType.VoiceContent);
        if (isOwn)
            ShowOwn(line);
        else
            ShowOther(line);
        // Comes last because ShowCard hides the text that was switched on above.
        if (line.ShareType == 1)
            ShowCard(line, isOwn);
    }

    /// <summary>How much room the line takes, with all its text.</summary>
    public float Height => TextTop + BubbleEdge + (chatData?.ShareType == 1 ? CardHeight
        : mContent.Object.Active ? mContentShow.Height : otherContent.Object.Active ? otherContentShow.Height : VoiceHeight);

    protected override void InitItem()
    {
        base.InitItem();
        (otherContentShow, mContentShow) = (otherContent.GetComponent<SymbolsLabel>()!, mContent.GetComponent<SymbolsLabel>()!);
        // The bubble lies under the text's object and is hidden along with it.
        otherContentQiPao = otherContent.Object.Find("QiPao")!;
        (otherVoice, mVoice) = (VoiceOf(otherContainerVoice), VoiceOf(mContainerVoice));
        (otherSpriteLabel, mySpriteLabel) = (LabelOf(otherSprite), LabelOf(mSprite));
        // The click handlers are set once and read chatData when clicked, so they act on the line
        // shown at that moment.
        otherIcon.onClick = OnIconClick;
        otherContent.onClick = () =>
        {
            if (chatData is { IsLocalPlayer: false, NickName.Length: > 0 } line)
                UIPlayerInteractionPort.Open(line);
        };

        static GUISingleSprite VoiceOf(GUISingleButton bubble) => bubble.Object.Find<GUISingleSprite>("voice");

        // A badge may have no label; SetChannel skips the null.
        static Label? LabelOf(GUISingleSprite badge) => badge.Object.Find("Label").Alive()?.GetComponent<Label>();
    }

    /// <summary>
    /// Once forgotten here, the routine is not stopped again by RemoveCard. The card itself stays
    /// until the next Info.
    /// </summary>
    protected override void OnDisabled() => waiting = null;

    /// <summary>One of the game's own tips: nobody says it.</summary>
    private void ShowNotice(ChatData line)
    {
        // Hides the left badge as well, so it has to run before the next line, which may show it
        // again. Tips with showType 1 get neither badge nor bubble.
        ShowSides(own: false, other: false);
        otherSprite.Object.Active = otherContentQiPao.Active = line.showType != 1;
        (mContent.Object.Active, otherContent.Object.Active) = (false, true);
        otherContainerVoice.Object.Active = mContainerVoice.Object.Active = false;
        SetChannel(otherSprite, line);
        // The colour is put around the text after Plain, which would escape the tags along with
        // the rest.
        otherContentShow.faceText = $"[e5a176]{ChatText.Plain(line.ChatContent)}[-]";
    }

    /// <summary>
    /// Texts and voices are not switched here; the callers do that themselves.
    /// </summary>
    private void ShowSides(bool own, bool other)
    {
        foreach (var part in (ReadOnlySpan<Component>)[mIconBorder, mIcon, mPlayerName, mSprite, mVip])
            part.Object.Active = own;
        foreach (var part in (ReadOnlySpan<Component>)[iconBorder, otherIcon, otherPlayerName, otherSprite, otherVipbg])
            part.Object.Active = other;
    }

    private void ShowOwn(ChatData line)
    {
        SetChannel(mSprite, line);
        // Picture, name and VIP come from the player's present data, not from the line, so old
        // lines of their own show them as they are now.
        if (Player.GetHeroDataByID(GameLibrary.mainPlayer)?.heroSkin is { } skin)
            (mIcon.AtlasName, mIcon.spriteName) = (ResourceManager.Instance.GetUIAtlas(skin.headIconAtlas), skin.iconName);
        mPlayerName.text = Label.Escape(Player.selfData.playeName);
        mVip.text = $"VIP {Player.selfData.vip}";
        // ShowSides has switched this on already; at VIP 0 it goes off again.
        mVip.Object.Active = Player.selfData.vip > 0;
        ShowText(mContentShow, mContent, line, "734f41", "734f41");
    }

    private void ShowOther(ChatData line)
    {
        SetChannel(otherSprite, line);
        if (DatasManager.Instance.GetData<SkinData>((int)line.HeadId) is { } skin)
            (otherIcon.AtlasName, otherIcon.spriteName) =
                (ResourceManager.Instance.GetUIAtlas(skin.headIconAtlas), skin.iconName);
        otherPlayerName.text = ChatText.Name(line.NickName);
        otherVipbg.text = $"VIP {line.Vip}";
        otherVipbg.Object.Active = line.Vip > 0;
        ShowText(otherContentShow, otherContent, line, "5C3449", "FFFFFF");
    }

    private static void ShowText(SymbolsLabel label, GUISingleLabel bubble, ChatData line, string colour, string hornColour)
    {
        // A horn counts only in the world channel; elsewhere the plain bubble is used.
        var horn = line.Type == (int)ChatType.WorldChat ? (UseHorbType)line.UseHornType : UseHorbType.None;

        // A picture at the end would stick out of the bubble: blanks there take no room.
        var text = ChatText.Plain(line.ChatContent);
        // Only the small horn changes the colour. A text such as "hi {12}" ends with a brace and
        // gets a no-break space after it, which keeps its room where a blank would not.
        label.faceText = $"[{(horn == UseHorbType.Small ? hornColour : colour)}]{text}[-]{(text.EndsWith('}') ? "\u00a0" : "")}";
        bubble.Object.Find<Sprite>("QiPao").SpriteName = horn switch
        {
            UseHorbType.Small => "liaotian_xiaodi",
            UseHorbType.Big => "liaotian_dadi",
            _ => "qipao",
        };
    }

    private void ShowVoice(ChatData line, bool isOwn, bool isVoice)
    {
        // Both are set before the early return, so that a text line hides the voice of the line
        // before.
        mContainerVoice.Object.Active = isVoice && isOwn;
        otherContainerVoice.Object.Active = isVoice && !isOwn;
        if (!isVoice)
            return;
        var bubble = isOwn ? mContainerVoice : otherContainerVoice;
        (fileid, runIcon) = (line.gvFileId, isOwn ? mVoice : otherVoice);
        // The limit holds for the added part only: 3.5 seconds give 105 + 100 = 205, and from 10
        // seconds on the width stays 300 + 100 = 400.
        bubble.width = (int)Math.Clamp(line.gvFileTime * WidthOfSecond, 0, LongestVoice) + ShortestVoice;
        bubble.text = line.gvFileTime.ToString("0.0", CultureInfo.InvariantCulture)
            + TI18N.GetLang(isOwn ? OwnSeconds : SecondsOfOthers);
    }

    private void SetChannel(GUISingleSprite badge, ChatData line)
    {
        // The case with a horn must stand before the plain world case, which would take its lines
        // otherwise. Nearby lines share the world's badge; troops share the guild's picture but
        // have their own text.
        var (sprite, text) = (ChatType)line.Type switch
        {
            ChatType.SystemChat => ("xitongdi", 102310),
            ChatType.WorldChat when line.UseHornType != 0 => ("labadi", 102307),
            ChatType.WorldChat or ChatType.NearbyChat => ("shijiedi", 102308),
            ChatType.TroopsChat => ("gonghuidi", 102354),
            ChatType.SocietyChat => ("gonghuidi", 102306),
            ChatType.PrivateChat => ("siliaodi", 102309),
            _ => ("", 0),
        };
        badge.spriteName = sprite;
        // Both labels get the text, whichever badge was passed in; the other side's badge is
        // hidden at that time.
        foreach (var label in (ReadOnlySpan<Label?>)[mySpriteLabel, otherSpriteLabel])
        {
            if (label != null && text != 0)
                label.Text = TI18N.GetLang(text);
        }
    }

    private void OnIconClick()
    {
        if (chatData is { IsLocalPlayer: false } line)
            Control.ShowGUI(UIPanelID.FriendItemInfoTips, [line.Id, line.AccountId]);
    }

    private void ShowCard(ChatData line, bool isOwn)
    {
        // Without the template the text stays visible, as it is hidden only further down.
        if (Resources.Load<SceneObject>(CardTemplate) is not { } template)
            return;
        card = template.Copy();
        // The parent is set first, since the scale and position below are relative to it.
        GameObjectExtending.SetObjParent(card, Object);
        (card.LocalScale, card.LocalPosition) = (new Vector3(CardScale), isOwn ? OwnCard : CardOfOthers);
        otherContent.Object.Active = mContent.Object.Active = false;
        // A shared line's content is the number of a fight. If it can't be parsed, the card stays
        // without data.
        if (int.TryParse(line.ChatContent, CultureInfo.InvariantCulture, out var fight)
            && card.GetComponent<UIChatAbattoirItem>() is { } shown)
            waiting = StartRoutine(SetChat(fight, line.Id, shown));
    }

    private static IEnumerator<Wait?> SetChat(int fight, long playerId, UIChatAbattoirItem shown)
    {
        BattleLogData? log = null;
        // The answer may come at once or later through the callback. The loop looks once per step
        // and gives up after 10 real seconds; InitData then gets null.
        ChatAbattoirManager.Instance.GetBattleLogDataFromId(fight, playerId, found => log = found);
        for (var end = Time.RealSeconds + Patience; log == null && Time.RealSeconds < end;)
            yield return null;
        // The card may have been destroyed during the wait.
        if (shown != null)
            shown.InitData(log);
    }

    private void RemoveCard()
    {
        // Stopped before the card goes, so that the routine doesn't fill a destroyed one.
        if (waiting != null)
            StopRoutine(waiting);
        waiting = null;
        if (card != null)
            card.Destroy();
        card = null;
    }
}

/// <summary>A line of the chat for lists with little room.</summary>
public sealed class MainChatIem : GUISingleItemList
{
    /// <summary>
    /// The colour and the text number of each channel's label; lines of other channels start with
    /// the name.
    /// </summary>
    private static readonly Dictionary<ChatType, (string Colour, int Text)> Channels = new()
    {
        [ChatType.WorldChat] = ("fdee03", 100550), [ChatType.SocietyChat] = ("0dd0f7", 100551),
        [ChatType.PrivateChat] = ("db4bff", 100552),
    };

    public Sprite qiPao;
    public Label content, content1;
    public SceneObject contentObj;
    public ChatData? chatData;

    public override void Info(object? obj)
    {
        if (obj is not ChatData line)
            return;
        chatData = line;
        contentObj.Active = false;
        var text = ChatText.Plain(line.ChatContent);
        // Name and text are escaped by ChatText, so only the label is coloured: a world line
        // becomes "[fdee03]", the label, "[-]", the name and the text.
        if (line.ContentType == (int)ChatContentType.TextContent)
            content.Text = content1.Text = GetChannelLabel(line) + ChatText.Name(line.NickName) + text;
        else
            (content.Text, qiPao.Enabled) = (text, false);
    }

    protected override void InitItem()
    {
        base.InitItem();
        // Has to be found first, because qiPao and content are looked up beneath it; content1 lies
        // outside.
        contentObj = Object.Find("Container")!;
        qiPao = contentObj.Find<Sprite>("QiPao");
        content = contentObj.Find<Label>("Label");
        content1 = Object.Find<Label>("Content");
    }

    private static string GetChannelLabel(ChatData line) =>
        Channels.TryGetValue((ChatType)line.Type, out var channel) ? $"[{channel.Colour}]{TI18N.GetLang(channel.Text)}[-]" : "";
}
