/*
 * Fills one row of a conversation and, separately, one entry about a followed player. InitItem
 * must run before Info: it finds two mirrored sets of parts in the row and wires the clicks. Info
 * then compares the line's sender with the player's own id and gives the line to one Side and null
 * to the other, which hides it. The line stays in chatData because the click handlers are made
 * once and must act on whatever the row shows now. BaiXiaoShengItemView needs none of this and is
 * filled by its Show alone.
 */
using System.Globalization;
using Harbour.Engine;
using PB_Datas;

namespace Harbour.Game;

/// <summary>A line of a conversation: the other player's at the left, the player's own at the right.</summary>
public sealed class FriendChat : GUISingleItemList
{
    /// <summary>
    /// Texts that follow the number of seconds, one for each side and each kind of recording; Info
    /// hands the fitting pair to Side.Show.
    /// </summary>
    private const int OwnVoice = 100661, OwnRead = 100662, Voice = 100663, Read = 100664;
    private const int WidthOfSecond = 30, LongestVoice = 300, VoiceEdge = 100, ReadEdge = 80;

    /// <summary>The parts of each side; those of the player's own have an M before their names.</summary>
    private Side other, own;

    private GUISingleButton addFrendBtn;
    private FriendChatData? chatData;

    public override void Info(object? obj)
    {
        // Null or an object of another type leaves the row and chatData as they were.
        if (obj is not FriendChatData line)
            return;
        chatData = line;
        var isOwn = line.id == playerData.GetInstance().selfData.playerId;
        other.Show(isOwn ? null : line, Voice, Read);
        own.Show(isOwn ? line : null, OwnVoice, OwnRead);

        // Nobody who is no friend yet has to be looked for.
        addFrendBtn.Object.Active = false;
    }

    protected override void InitItem()
    {
        (other, own) = (new Side(Object, ""), new Side(Object, "M"));
        addFrendBtn = Object.Find<GUISingleButton>("AddFrendBtn");
        addFrendBtn.onClick = () =>
        {
            if (chatData is { } line)
                ClientSendDataMgr.GetSingle().GetFriendSend().FriendsAdd(line.id, line.accountId);
        };
        other.Icon.onClick = () =>
        {
            // With this single argument FriendItemInfoTips opens without guild rights, which it
            // takes only from a call with four.
            if (chatData is { } line)
                Control.ShowGUI(UIPanelID.FriendItemInfoTips, [line.id]);
        };
    }

    private sealed class Side
    {
        private readonly SceneObject border, vip, text, voice, read;
        private readonly Label vipLabel, name, time, voiceLabel, readLabel, words;
        private readonly SymbolsLabel content;

        public Side(SceneObject row, string mark)
        {
            // The mark goes before the first name of a path only: the own side finds
            // "MContainerVoice", but "Sprite/Label" below it is called the same on both sides.
            SceneObject Find(string path) => row.Find(mark + path)!;
            (border, vip, text, voice, read) =
                (Find("IconBorder"), Find("vipbg"), Find("Container"), Find("ContainerVoice"), Find("ContainerGV"));
            Icon = Find("Icon").GetComponent<GUISingleButton>()!;
            (vipLabel, name, time) = (vip.Find<Label>("Vip"), Find("PlayerName").GetComponent<Label>()!,
                Find("SendTime").GetComponent<Label>()!);
            content = text.Find<SymbolsLabel>("Label");
            (voiceLabel, readLabel, words) = (Of(voice, "Sprite/Label"), Of(read, "Sprite/Label"), Of(read, "Label"));

            static Label Of(SceneObject part, string path) => part.Find<Label>(path);
        }

        public GUISingleButton Icon { get; }

        /// <summary>Shows a line, or nothing at all.</summary>
        public void Show(FriendChatData? line, int voiceSeconds, int readSeconds)
        {
            foreach (var part in (ReadOnlySpan<SceneObject>)[border, Icon.Object, name.Object, time.Object])
                part.Active = line != null;
            vip.Active = line is { vip: > 0 };
            // A line shows exactly one of the three containers: the two kinds of recording have
            // their own, and other content falls to the text. A null line fails each pattern, so
            // all three are hidden.
            text.Active = line is { contentType: not (ChatContentType.VoiceContent or ChatContentType.GVContent) };
            voice.Active = line is { contentType: ChatContentType.VoiceContent };
            read.Active = line is { contentType: ChatContentType.GVContent };
            if (line == null)
                return;
            vipLabel.Text = line.vip.ToString(CultureInfo.InvariantCulture);
            name.Text = ChatText.Name(line.nickName);
            time.Text = line.time;
            content.faceText = ChatText.Plain(line.chatContent);
            ShowPortrait(line.headId);
            // A second adds 30 until 300 is reached at ten seconds, and the edge comes on top: 4.5
            // seconds give 135, so 235 for voice and 215 for read; 12 seconds give 400 and 380.
            var width = Math.Clamp(line.gvFileTime * WidthOfSecond, 0, LongestVoice);
            ShowVoice(voiceLabel, width + VoiceEdge, voiceSeconds);
            ShowVoice(readLabel, width + ReadEdge, readSeconds);
            words.Text = ChatText.Plain(line.gvFileText);

            void ShowVoice(Label label, float size, int unit)
            {
                // The label sits inside the bar, so its parent is the sprite to stretch.
                label.Object.Parent!.GetComponent<Sprite>()!.Width = (int)size;
                label.Text = line.gvFileTime.ToString("0.0", CultureInfo.InvariantCulture) + TI18N.GetLang(unit);
            }
        }

        /// <summary>The server names a look; older lines name its hero.</summary>
        private void ShowPortrait(long id)
        {
            // The id is tried as a skin first and as a hero only when there is no such skin; if
            // neither gives a look, the icon isn't touched.
            if (DatasManager.Instance.GetData<SkinData>((int)id) is { } skin)
                (Icon.AtlasName, Icon.spriteName) = (ResourceManager.Instance.GetUIAtlas(skin.headIconAtlas), skin.iconName);
            else if (GameLibrary.GetDefaultHeroSkin(DatasManager.Instance.GetData<HeroPbData>(id)) is { } usual)
                (Icon.AtlasName, Icon.spriteName) = (ResourceManager.Instance.GetUIAtlas(usual.headIconAtlas), usual.iconName);
        }
    }
}

/// <summary>Something that a followed player has done.</summary>
public sealed class BaiXiaoShengInfo
{
    public long param1, param2;
    public bool isPraise;

    /// <summary>The row of the notices that says it.</summary>
    public int code;

    public int popularity;

    /// <summary>Seconds since 1970.</summary>
    public int timestamp;

    public string param0 = "";
    public long destId, skinId;
}

/// <summary>Shows what a followed player has done.</summary>
public sealed class BaiXiaoShengItemView : Component
{
    public Label timeLabel, contentLabel, popularityLabel;
    public Sprite icon;
    [NotContent] public long playerId;

    public void Show(BaiXiaoShengInfo info)
    {
        playerId = info.destId;
        FerrowUtil.GetIconAtlasBySindId(icon, info.skinId);
        timeLabel.Text = FerrowUtil.GetTimeDayBeforByTimestamp(info.timestamp);
        popularityLabel.Text = info.popularity.ToString(CultureInfo.InvariantCulture);
        // The code picks the sentence, and param0 to param2 are handed over in that order to fill
        // it. A code without a row gives a single space.
        contentLabel.Text = SystemNotifyUtil.GetCommonNotifyNodeData(info.code, out var row)
            ? ServerErrorCode.GetErrorTipNodeDes(row.chat_describe, ChatText.Name(info.param0), info.param1, info.param2)
            : " ";
    }
}
