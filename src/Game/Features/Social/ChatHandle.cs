/*
 * Hands five chat message ids to RegistNotBuilt in a single call, and has no handler methods or
 * state of its own.
 */
namespace Harbour.Game;

/// <summary>Takes the server's messages about chat.</summary>
public sealed class ChatHandle(CHandleMgr? mgr) : CHandleBase(mgr)
{
    public override void RegistAllHandle() => RegistNotBuilt(
        MessageID.common_player_chat_msg_ret, MessageID.common_server_chat_msg_notify,
        MessageID.player_friend_chat_message_ret, MessageID.common_server_chat_friend_msg_notify_push,
        MessageID.chat_content_list_ret);
}
