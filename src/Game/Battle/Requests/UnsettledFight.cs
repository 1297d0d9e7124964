using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// How the last fight ended, until the server has heard it. Whoever loses the connection in that moment keeps the victory: it is
/// told again once the player is back.
/// </summary>
[PerAccount]
public static class UnsettledFight
{
    private const float SecondsToMakeRoom = 10;

    private static (uint Request, JsonMap Values)? told;
    private static Routine? waiting;

    /// <summary>The server has heard it, but had no room for it.</summary>
    private static bool isPutOff;

    public static void Note(uint request, JsonMap values) => (told, isPutOff) = ((request, values), false);

    public static void Forget() => (told, isPutOff) = (null, false);

    /// <summary>Another fight is about to begin: what is owed of the last one can't wait for its moment.</summary>
    public static void SettleFirst()
    {
        if (isPutOff)
            TellAgain();
    }

    /// <summary>The server has answered. Where its disk is full it is told again in a while, as often as it takes.</summary>
    public static bool IsSettled(CReadPacket answer)
    {
        if (AscertainUtil.TryGetInt(answer.data, "ret", 0) != ServerErrorCode.DiskFull)
        {
            Forget();
            return true;
        }

        isPutOff = true;
        CoroutineUtil.Instance.Stop(waiting);
        waiting = CoroutineUtil.Instance.WaitTime(SecondsToMakeRoom, true, TellAgain);
        return false;
    }

    public static void TellAgain()
    {
        if (told is var (request, values))
            ClientSendDataMgr.GetSingle().GetMessageSend().SendAllMessage(request, values, C2SMessageType.Active);
    }
}
