using Harbour.Game;

namespace BattleCore;

/// <summary>
/// What a stage tells an observer outside of it. There is one object a kind, filled anew each time: who keeps it, copies it.
/// </summary>
public abstract class NotifyClientMessage(MsgDef type)
{
    public int Type() => (int)type;
}

/// <summary>Hears what a stage tells: the number of the kind and the message.</summary>
public delegate void MessageCallbackFunc(int msgId, NotifyClientMessage msg);

/// <summary>Hands a stage's messages to the one who asked for them.</summary>
public sealed class MessageDispatcher : Singleton<MessageDispatcher>
{
    private MessageCallbackFunc? m_msgCallback;

    public void SetMsgCallBack(MessageCallbackFunc? cb) => m_msgCallback = cb;

    public void AddMessage(int msgId, NotifyClientMessage msg) => m_msgCallback?.Invoke(msgId, msg);
}

/// <summary>A value of the stage changed.</summary>
public sealed class MessageStarValueChanged() : NotifyClientMessage(MsgDef.Msg_StarValueChange)
{
    private static MessageStarValueChanged ins = new();

    public long m_nEditorId;
    public int m_curValue, m_maxValue;

    public static MessageStarValueChanged Set(long editorId, int curValue, int maxValue)
    {
        (ins.m_nEditorId, ins.m_curValue, ins.m_maxValue) = (editorId, curValue, maxValue);
        return ins;
    }
}

/// <summary>A node of a trigger begins to run.</summary>
public sealed class MessageTriggerNodeExecBegin() : NotifyClientMessage(MsgDef.Msg_TriggerNodeExecBegin)
{
    private static MessageTriggerNodeExecBegin ins = new();

    public long m_TriggerId, m_NodeId, m_CallerNodeId;

    public static MessageTriggerNodeExecBegin Set(long triggerId, long nodeId, long callerNodeId)
    {
        (ins.m_TriggerId, ins.m_NodeId, ins.m_CallerNodeId) = (triggerId, nodeId, callerNodeId);
        return ins;
    }
}

/// <summary>A node of a trigger has run.</summary>
public sealed class MessageTriggerNodeExecFinish() : NotifyClientMessage(MsgDef.Msg_TriggerNodeExecFinish)
{
    private static MessageTriggerNodeExecFinish ins = new();

    public long m_TriggerId, m_NodeId, m_CallerNodeId;

    public static MessageTriggerNodeExecFinish Set(long triggerId, long nodeId, long callerNodeId)
    {
        (ins.m_TriggerId, ins.m_NodeId, ins.m_CallerNodeId) = (triggerId, nodeId, callerNodeId);
        return ins;
    }
}
