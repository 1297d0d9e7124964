using Harbour.Engine;

namespace Harbour.Game;

// What the publisher says of sharing.
public sealed partial class SDKMgr
{
    private const int SharingFailed = 110523;

    /// <summary>"true" when the player has shared something, which earns a reward.</summary>
    public void ShareCallback(string result)
    {
        if (result == "true")
        {
            MessageController.Instance.Send(MessageID.game_share_req,
                new JsonMap { ["id"] = WelfareModel.Instance.sharecount + 1 },
                C2SMessageType.ActiveWait);
            return;
        }

        if (!UISharePanel.Tell(SharingFailed))
            Tip(SharingFailed);
    }
}
