using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Whose voices follow each other.</summary>
public enum VoiceType { voiceType_None, voiceType_World, voiceType_Society, voiceType_Mannual, voiceType_System }

/// <summary>The voice that is playing.</summary>
public sealed class ChatVoiceData
{
    public VoiceType playVoiceType;

    /// <summary>None while there is silence.</summary>
    public ChatData? playChatData;

    /// <summary>What was said before it is passed over.</summary>
    public bool voiceIsBreak;
}

// Which voice comes next. The desktop neither records nor plays any: a player of voices would ask here.
public sealed partial class ChatModel
{
    public ChatVoiceData curChatVoiceData = new();

    public ChatData? _CurChatVoiceData => curChatVoiceData.playChatData;

    public void AutoPlayGameVoiceControl(VoiceType type, ChatData line)
    {
        if (UIChat.Instance.Alive() is { } bar)
            bar.AutoPlayVoice(line, type);
    }

    public void SetCurChatVoiceData(VoiceType type, ChatData? line, bool isBreak)
    {
        if (line == null)
            return;
        line.isPlayed = true;
        SetChatVoicePlayState(line);
        curChatVoiceData = new ChatVoiceData { playVoiceType = type, playChatData = line, voiceIsBreak = isBreak };
    }

    public void SetChatVoicePlayState(ChatData line)
    {
        if (GetChatDataList(line)?.Find(l => ReferenceEquals(l, line)) is { } kept)
            kept.isPlayed = true;
    }

    public void ClearChatVoiceData(ChatVoiceData? record = null)
    {
        record ??= curChatVoiceData;
        (record.playVoiceType, record.playChatData, record.voiceIsBreak) = (VoiceType.voiceType_None, null, false);
    }

    /// <summary>The guild's voices come before the world's. When all are played, the game's own sound is back.</summary>
    public void PlayNextVoice()
    {
        if (_CurChatVoiceData is not { } current)
            return;
        var isBreak = curChatVoiceData.voiceIsBreak;
        var next = GetNextCanPlayChatData(VoiceType.voiceType_Society, current, isBreak)
            ?? GetNextCanPlayChatData(VoiceType.voiceType_World, current, isBreak);
        ClearChatVoiceData();
        if (next == null)
        {
            if (!UIChat.bIsRecordNow)
                WalkieTalkieButton.IsCloseGameSound(isClosed: false);
        }
        else if (next.gvFileId != current.gvFileId)
        {
            AutoPlayGameVoiceControl(VoiceOf(next), next);
        }
    }

    public ChatData? GetNextCanPlayChatData(VoiceType type, ChatData current, bool isBreak) => type switch
    {
        VoiceType.voiceType_Society => GetVoiceChatData(societyChatList, current, isBreak),
        VoiceType.voiceType_World => GetVoiceChatData(worldChatList, current, isBreak),
        _ => null,
    };

    /// <summary>
    /// After a break the newest voice; else the first one unheard, from just after the current one back to the oldest.
    /// </summary>
    public ChatData? GetVoiceChatData(List<ChatData> lines, ChatData current, bool isBreak)
    {
        var at = lines.LastIndexOf(current);
        if (at < 0)
            at = lines.Count - 1;
        return isBreak ? lines.Skip(at + 1).LastOrDefault(IsUnheard) : lines.Take(at + 2).LastOrDefault(IsUnheard);

        static bool IsUnheard(ChatData line) =>
            !line.isPlayed && (ChatContentType)line.ContentType is ChatContentType.VoiceContent or ChatContentType.GVContent;
    }

    private static VoiceType VoiceOf(ChatData line) => (ChatType)line.Type switch
    {
        ChatType.WorldChat => VoiceType.voiceType_World,
        ChatType.SocietyChat => VoiceType.voiceType_Society,
        _ => VoiceType.voiceType_None,
    };
}
