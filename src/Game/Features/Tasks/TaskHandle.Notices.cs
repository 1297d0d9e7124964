using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// Two messages that have nothing to do with tasks: functions that open, and lines for the chat and the marquee.
public sealed partial class TaskHandle
{
    private static bool GetNewUnlockSystem(CReadPacket packet)
    {
        if (!Succeeded(packet) || AscertainUtil.TryGetIntArr(packet.data, "nList", null) is not { Length: > 0 } functions)
        {
            GameDebug.Log("----  服务器返回的解锁系统列表为空", DebugLevel.None);
            return false;
        }

        var waiting = playerData.GetInstance().mUnloc;
        foreach (var id in functions.OrderDescending())
        {
            if (Tables.Row<UnLockFunctionNode>(id) is { need_check: 1, unlock_system_type: not 0 } row
                && !waiting.Contains(row))
                waiting.Add(row);
        }

        if (waiting.Count == 0)
            return false;
        if (waiting[0].id == 1)
            Game.Instance.Alive()?.IsShowUnlock();
        return true;
    }

    /// <summary>Something that the town talks about: it goes to the chat, across the screen, or is told to the player alone.</summary>
    private static bool ReceiveSystemChannelInfo(CReadPacket packet)
    {
        const int Chat = 1, ChatAndMarquee = 3, Marquee = 4, Tip = 5;
        const int ForAll = 1, ForPlayer = 2;
        if (packet.data is not { } data || !SystemNotifyUtil.GetCommonNotifyNodeData(AscertainUtil.TryGetInt(data, "code", 0), out var notice))
            return false;
        var place = SceneBaseManager.instance.Alive() as SceneField;
        place.Alive()?.Hear(AscertainUtil.TryGetInt(data, "code", 0), AscertainUtil.TryGetLong(data, "boss", 0));
        var text = SystemNotifyUtil.Fill(notice, data);
        if (notice is { chat_type1: Tip, chat_type2: Tip })
            TellOutsideFights(text, playerData.GetInstance().selfData.playerId, AscertainUtil.TryGetInt(data, "code", 0) == SceneField.StrayIsHere ? () => place.Alive() != null && SceneBaseManager.instance.Alive() == place : null);
        if (notice.chat_type1 is Chat or ChatAndMarquee && notice.chat_type2 is ForAll or ForPlayer)
        {
            var line = new ChatData { Type = (int)(notice.chat_type2 == ForAll ? ChatType.SystemChat : ChatType.Personage), ChatContent = text, ContentType = (int)ChatContentType.TextContent };
            line.SpokenAt(Auxiliary.GetNowTime());
            ChatModel.Instance.AddChatInfoToList(line);
        }

        if (notice.chat_type1 is ChatAndMarquee or Marquee)
            CMarqueeHandle.Play(new MarqueeData { opt3 = notice.chat_type2, user1 = text });
        return true;
    }

    /// <summary>Where a message hides none of the town's buttons.</summary>
    private static readonly Vector3 BelowButtons = new(0, -196, 0);

    /// <summary>The end of a fight fills the screen with words of its own, and over a talk it would lie on faces, over a level's card on its title: what is told then waits until the player is back. While the story leads on, the next talk is only a moment away.</summary>
    /// <param name="text">What is told.</param>
    /// <param name="reader">The player who is told.</param>
    /// <param name="isTrue">Whether it still is; null for what doesn't change.</param>
    private static void TellOutsideFights(string text, long reader, Func<bool>? isTrue)
    {
        if (reader != playerData.GetInstance().selfData.playerId || isTrue?.Invoke() == false)
            return; // somebody else plays now, or they have gone on
        if (GameLibrary.IsMajorOrYwScene() && !Company.IsTalking && !HeadBubble.IsHeard && !StoryWay.IsOn && CheckSubline.IsClear)
            Control.ShowGUI(UIPanelID.UITooltips, [text, null, BelowButtons]);
        else
            CoroutineUtil.Instance.WaitTime(1, true, () => TellOutsideFights(text, reader, isTrue));
    }
}
