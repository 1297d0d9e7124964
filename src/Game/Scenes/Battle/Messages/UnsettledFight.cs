using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// How the last fight ended, until the server has heard it. Whoever loses the connection in that moment keeps the victory: it is
/// told again once the player is back.
/// </summary>
[PerAccount]
public static class UnsettledFight
{
    private static (uint Request, JsonMap Values)? told;

    public static void Note(uint request, JsonMap values) => told = (request, values);

    public static void Forget() => told = null;

    public static void TellAgain()
    {
        if (told is var (request, values))
            ClientSendDataMgr.GetSingle().GetMessageSend().SendAllMessage(request, values, C2SMessageType.Active);
    }
}
