using System.Collections;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// Repeats a request that must not get lost, such as a battle's settlement, until its reply comes. A log-out ends it: the next
/// account sends nothing for the last.
/// </summary>
public static class MessageResend
{
    /// <summary>
    /// Repeats up to <paramref name="times"/> times, <paramref name="perTime"/> seconds apart; as long after the last time it
    /// gives up. <paramref name="type"/> is how the reply's handler tells of its arrival.
    /// </summary>
    public static void Execute(MessageMediatType type, Action resendAction, Action? failedAction, float perTime, int times)
    {
        var player = playerData.GetInstance();
        Routine? watch = null;
        MessageMediator.AddListener<CReadPacket>(type, End);
        watch = CoroutineUtil.Instance.StartRoutine(Watch());

        void End(CReadPacket? reply)
        {
            MessageMediator.RemoveListener<CReadPacket>(type, End);
            CoroutineUtil.Instance.Stop(watch);
        }

        IEnumerator Watch()
        {
            for (var i = 0; i <= times; i++)
            {
                yield return Wait.RealSeconds(perTime);
                if (!ReferenceEquals(player, playerData.GetInstance()))
                {
                    End(null);
                    yield break;
                }

                if (i == times)
                    break;
                resendAction();
                GameDebug.Log($"{type} 消息重发 {Time.Seconds}", DebugLevel.None);
            }

            MessageMediator.RemoveListener<CReadPacket>(type, End);
            failedAction?.Invoke();
        }
    }
}
