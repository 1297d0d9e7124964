using Harbour.Engine;

namespace Harbour.Game;

/// <summary>A way to another map, for whoever steps into it.</summary>
public sealed class FtpFieldMap : Component, ITriggerListener
{
    /// <summary>The maps that it joins.</summary>
    public int scene, toscene;

    void ITriggerListener.OnTriggerEnter(Collider other)
    {
        // Who has just come home with news doesn't mean to leave again.
        if (Bells.HasNews || StoryWay.Awaiting != 0)
            return;
        if (other.Object != CharacterManager.player || !GameLibrary.ChangeSceneBool || !ClientNetMgr.GetSingle().IsConnect())
            return;
        GameLibrary.ChangeSceneBool = false;
        var senders = ClientSendDataMgr.GetSingle();
        if (toscene != ServerMaps.City)
            senders.GetBattleSend().SendGetHerosBattleAttr([GameLibrary.mainPlayer]);
        senders.GetLoginSend().SendChengeScene(scene, toscene, ServerMaps.ByGate);
    }
}
